#pragma once

#include "engine/world/component.h"
#include "engine/world/entity.h"

class World;

// Changes to the world that are recorded now and happen later, in the order in which they were recorded. Commands to
// no entity, or to one that has gone by then, do nothing.
class Commands {
public:
    explicit Commands(World& world) : world(world) {}
    Commands(const Commands&) = delete;
    Commands& operator=(const Commands&) = delete;
    ~Commands();

    // The reference is final at once: it may stand in component values and in later commands.
    template<class... Values> Entity create(const Values&... values) {
        const Entity made = reserve(Entity{});
        (add(made, values), ...);
        return made;
    }

    // A copy of a template with all it carries and its children; the values given here replace the template's.
    template<class... Values> Entity make(Entity original, const Values&... values) {
        if (!original) return {};
        const Entity made = reserve(original);
        (add(made, values), ...);
        return made;
    }
    template<class Fill> void make(int copies, Entity original, Fill&& fill) {
        for (int i = 0; i < copies; ++i) fill(make(original), i);
    }

    void destroy(Entity entity) { record(Kind::Destroy, entity); }
    void destroyChildren(Entity parent) { record(Kind::DestroyChildren, parent); }

    // Adding a component that is present replaces its value: of several writers in one tick the last one wins.
    template<class T> void add(Entity entity, const T& value) { record(Kind::Add, entity, componentType<T>, &value); }
    // Changes the value where the component is present, and does nothing elsewhere.
    template<class T> void set(Entity entity, const T& value) { record(Kind::Set, entity, componentType<T>, &value); }
    template<class T> void remove(Entity entity) { record(Kind::Remove, entity, componentType<T>, nullptr); }

    // Appends to the entity's Buffer<T>.
    template<class T> void append(Entity entity, const T& value) {
        record(Kind::Append, entity, componentType<Buffer<T>>, &value);
    }
    // Appends to the request queue of this kind: the one Buffer<T> in the world.
    template<class T> void send(const T& request) { record(Kind::Send, {}, componentType<Buffer<T>>, &request); }

    void attach(Entity child, Entity parent) { record(Kind::Attach, child, parent); }
    void activate(Entity entity, bool active) { record(active ? Kind::Wake : Kind::Sleep, entity); }

    void play();
    void forget();

private:
    enum class Kind : unsigned char {
        Create,
        Destroy,
        DestroyChildren,
        Add,
        Set,
        Remove,
        Append,
        Send,
        Attach,
        Wake,
        Sleep
    };
    struct Record {
        Kind kind;
        unsigned payload; // bytes that follow, rounded up to 8
        Entity entity, other;
        ComponentType* type;
    };

    Entity reserve(Entity original);
    void record(Kind kind, Entity entity, Entity other = {});
    void record(Kind kind, Entity entity, ComponentType& type, const void* value);
    Record& write(unsigned payload);

    World& world;
    unsigned char* bytes = nullptr;
    unsigned used = 0, capacity = 0;
};
