#pragma once

#include "core/texts/text_form.h"
#include "engine/scene/object.h"
#include "engine/scene/scene.h"

#include <atomic>
#include <mutex>
#include <stdexcept>
#include <string>
#include <typeinfo>

namespace ISingleton {

// The object below which the managers stand; it outlives the scenes.
Object& Container();

}

// A manager: the first who asks for it brings it to life, on an object of its own, for the rest of the process.
//
// Any thread may ask, but the first must be the main thread. While the process ends no new one comes to life: who asks
// then gets one that is in no scene and never does anything.
template<class Self> class SingletonComponent : public Component {
public:
    static Self& Instance() {
        const std::lock_guard guard(lock());
        if (Self* known = instance) return *known;
        if (Scenes::isShuttingDown()) {
            static Self* const late = Object::createTemplate(className(typeid(Self)))->template add<Self>();
            return *late;
        }
        if (awaking) throw std::logic_error(className(typeid(Self)) + " asks for its own Instance in OnAwake");
        awaking = true;
        Self* created = Object::create(className(typeid(Self)), &ISingleton::Container())->template add<Self>();
        awaking = false;
        instance = created;
        return *created;
    }
    static bool IsInstanceValid() { return instance; }

protected:
    virtual void OnAwake() {}
    virtual void DoOnDestroy() {}

private:
    static std::recursive_mutex& lock() {
        static std::recursive_mutex mutex;
        return mutex;
    }

    void created() final { OnAwake(); }
    void destroyed() final {
        const std::lock_guard guard(lock());
        if (instance) DoOnDestroy();
        if (instance == this) instance = nullptr;
    }
    bool isManager() const final { return true; }

    static inline std::atomic<Self*> instance = nullptr;
    static inline bool awaking = false;
};
