#pragma once

#include <utility>

// Something that others may still point at after its end. They hold a `Handle`, which then tests as none.
class Mortal {
public:
    Mortal() = default;
    Mortal(const Mortal&) {}
    Mortal& operator=(const Mortal&) { return *this; }

protected:
    ~Mortal() { die(); }

    // All handles test as none from now on.
    void die() {
        if (!life) return;
        life->who = nullptr;
        life->drop();
        life = nullptr;
    }

private:
    template<class T> friend class Handle;

    struct Life {
        const Mortal* who;
        int holders;

        void drop() {
            if (--holders == 0) end();
        }
        // Not inlined: gcc 12 takes the last holder's farewell for everybody's and warns of uses after it.
        [[gnu::noinline]] void end() { delete this; }
    };

    Life* grip() const {
        if (!life) life = new Life{this, 1};
        ++life->holders;
        return life;
    }

    mutable Life* life = nullptr;
};

// A weak pointer for the main thread: it never keeps anything alive and never dangles.
template<class T> class Handle {
public:
    Handle() = default;
    Handle(T* thing) : life(thing ? static_cast<const Mortal*>(thing)->grip() : nullptr), thing(thing) {}
    Handle(const Handle& other) : life(other.life), thing(other.thing) {
        if (life) ++life->holders;
    }
    Handle(Handle&& other) noexcept : life(other.life), thing(other.thing) { other.life = nullptr; }
    Handle& operator=(Handle other) noexcept {
        std::swap(life, other.life);
        std::swap(thing, other.thing);
        return *this;
    }
    ~Handle() {
        if (life) life->drop();
    }

    T* get() const { return life && life->who ? thing : nullptr; }
    explicit operator bool() const { return get(); }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    friend bool operator==(const Handle& a, const Handle& b) { return a.get() == b.get(); }
    friend bool operator==(const Handle& a, const T* b) { return a.get() == b; }

    // Calls `action` with the thing, or does nothing when it has died.
    template<class Action> void then(Action&& action) const {
        if (T* alive = get()) action(*alive);
    }

private:
    Mortal::Life* life = nullptr;
    T* thing = nullptr;
};
