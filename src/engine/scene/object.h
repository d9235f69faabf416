#pragma once

#include "engine/scene/handle.h"
#include "engine/scene/routine.h"
#include "engine/vec.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Component;

// A thing in the scene: a name, a place among others, and the components that make it do something.
//
// Objects belong to their parent; top ones belong to the scene. Pointers to objects that may die first are `Handle`s.
class Object final : public Mortal {
public:
    // A new, active object as the last child of `parent`, or at the top of the scene.
    static Object* create(std::string name, Object* parent = nullptr);
    // An object outside of any scene: a template to copy, never visible. The caller destroys it.
    static Object* createTemplate(std::string name);

    std::string name;
    std::string tag;

    Vec3 position;      // relative to the parent; a widget's: of its pivot, from its anchor
    float rotation = 0; // degrees about z, counter-clockwise
    Vec2 scale{1, 1};
    Vec3 worldPosition() const;

    Object* parent() const { return above && !above->isRoot ? above : nullptr; }
    const std::vector<Object*>& children() const { return below; }
    int index() const; // place among its parent's children; later ones are drawn in front
    void setIndex(int index);
    void toFront();
    void toBack() { setIndex(0); }
    void setParent(Object* parent); // becomes the last child; none: the top of the scene
    bool isBelow(const Object& ancestor) const;

    // Rises with every change of the children, components and active flags on it and below it. Who keeps something that
    // follows from these sees by it that the time has come to look again.
    unsigned revision() const { return changes; }
    unsigned ownRevision() const { return ownChanges; } // the same, but only for itself and its children
    void touch();                                       // for other changes that such readers must notice

    bool active() const { return isActive; }
    void setActive(bool active);
    bool visible() const { return isVisible; }      // active with all its ancestors, and in the scene
    double visibleSince() const { return shownAt; } // by `Clock::sinceStart`

    // Copies everything below it too; the copy carries no handlers.
    Object* copy(Object* parent) const;
    // Gone at once for everybody who looks; its memory goes at the end of the frame.
    void destroy();
    bool destroyed() const { return isDestroyed; }
    void destroyChildren();
    // Survives scene changes from now on, with all below it. Moves to the top of the scene.
    void keep();

    // "A/B/C" below this object: exact, hidden ones included, the first match on each level; none when absent.
    Object* find(std::string_view path) const;
    std::string path() const; // from the top of the scene, for messages

    template<class T, class... Args> T* add(Args&&... args) {
        return static_cast<T*>(attach(std::make_unique<T>(std::forward<Args>(args)...)));
    }
    // By the name under which its class is registered; none and a logged error when there is no such class.
    Component* add(std::string_view className);
    Component* attach(std::unique_ptr<Component> component);
    void remove(Component& component);

    template<class T> T* get() const;              // its first component of a class
    template<class T> T* inParents() const;        // its own, or that of its nearest ancestor that has one
    template<class T> std::vector<T*> all() const; // of the object and everything below it, hidden included
    const std::vector<std::unique_ptr<Component>>& components() const { return parts; }

private:
    friend class Component;
    friend class SceneTree;

    explicit Object(std::string name) : name(std::move(name)) {}
    ~Object();
    void refreshVisible();
    void setVisible(bool visible);
    void leaveParent();
    void end();
    template<class T> void collect(std::vector<T*>& found) const;

    Object* above = nullptr;
    std::vector<Object*> below;
    std::vector<std::unique_ptr<Component>> parts;
    unsigned changes = 1, ownChanges = 1;
    double shownAt = 0;
    bool isActive = true, isVisible = false, isDestroyed = false, hasEnded = false, isRoot = false;
};

// What an object can do. Derive, override what is needed, `add` it to an object.
//
// An exception that leaves one of these is logged with the object's path; the component lives on.
class Component : public Mortal {
public:
    Component() = default;
    Component(const Component& other) : Mortal(other), enabled(other.enabled) {}
    virtual ~Component();

    Object& object() const { return *owner; }
    Object* find(std::string_view path) const { return owner->find(path); }

    bool enabled = true; // a disabled component gets no frames

    // Starts a routine of this component: it runs at once up to its first wait, and ends for good when the
    // component is hidden or destroyed.
    RoutineRef run(Routine routine);
    void stopRoutines();

    // Calls `action` after some game seconds, hidden or not; only the death of the component prevents it.
    void later(float seconds, std::function<void()> action, std::string name = {});
    bool isWaitingFor(std::string_view name) const;
    void cancel(std::string_view name);

    // Wraps a callback that outlives its maker: once the component has died, it does nothing.
    template<class F> auto whileAlive(F callback) {
        return [self = Handle<Component>(this), callback = std::move(callback)](auto&&... args) {
            if (self) callback(std::forward<decltype(args)>(args)...);
        };
    }

protected:
    virtual void created() {}   // once, when it first is on a visible object
    virtual void shown() {}     // each time the object becomes visible
    virtual void started() {}   // once, before its first frame
    virtual void frame();       // each frame while visible; the base's, once called, ends these calls
    virtual void afterFrame();  // each frame, after the battle has moved
    virtual void hidden() {}    // each time the object stops being visible, and before the end
    virtual void destroyed() {} // once, at the end; the component still tests as alive

    // Managers get their frame before all other components.
    virtual bool isManager() const { return false; }
    // A component that can be copied with its object returns its copy (see `Copied`).
    virtual std::unique_ptr<Component> copy() const { return nullptr; }

private:
    friend class Object;
    friend class SceneTree;

    void begin();
    void show();
    void hide();
    void end();

    Object* owner = nullptr;
    bool wasCreated = false, isShown = false, wasStarted = false, hasEnded = false;
    bool getsFrames = false, waitsForStart = false; // it stands in that list of the tree
    bool wantsFrames = true, wantsAfterFrames = true;
};

// A component whose fields are copied when its object is copied.
template<class Self, class Base = Component> class Copied : public Base {
protected:
    using Base::Base;
    std::unique_ptr<Component> copy() const override { return std::make_unique<Self>(static_cast<const Self&>(*this)); }
};

// Component classes that can be made by name; `COMPONENT(UI_MailWindow)` in a source file makes one known.
void registerComponent(std::string name, std::function<std::unique_ptr<Component>()> make);
std::unique_ptr<Component> makeComponent(std::string_view name); // none when there is no such class

template<class T> struct ClassName {
    explicit ClassName(std::string name) {
        registerComponent(std::move(name), [] { return std::make_unique<T>(); });
    }
};
#define COMPONENT(name) static const ClassName<name> name##ByName(#name);

template<class T> T* Object::get() const {
    for (const auto& part : parts)
        if (T* found = dynamic_cast<T*>(part.get())) return found;
    return nullptr;
}

template<class T> T* Object::inParents() const {
    for (const Object* object = this; object; object = object->above)
        if (T* found = object->get<T>()) return found;
    return nullptr;
}

template<class T> void Object::collect(std::vector<T*>& found) const {
    for (const auto& part : parts)
        if (T* match = dynamic_cast<T*>(part.get())) found.push_back(match);
    for (const Object* child : below) child->collect(found);
}

template<class T> std::vector<T*> Object::all() const {
    std::vector<T*> found;
    collect(found);
    return found;
}
