#include "engine/scene/object.h"

#include <charconv>

namespace {

// Ends its object after some game seconds. A template sets them as the object's tag: with=DestroySelfDelayed tag=2.5
// No template uses it yet.
class DestroySelfDelayed : public Copied<DestroySelfDelayed> {
    void started() override {
        const std::string& seconds = object().tag;
        std::from_chars(seconds.data(), seconds.data() + seconds.size(), m_Delay);
        later(m_Delay, [this] { DestroyObject(); });
    }

    void DestroyObject() { object().destroy(); }

    float m_Delay = 5;
};
COMPONENT(DestroySelfDelayed)

}
