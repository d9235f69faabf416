// Ends its object after some game seconds, which a template sets as its tag: with=DestroySelfDelayed tag=2.5
// No template uses it yet.
#include <charconv>

namespace {

// Ends its object after some game seconds. No template uses it yet. One would set the seconds as the object's tag:
// with=DestroySelfDelayed tag=2.5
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
