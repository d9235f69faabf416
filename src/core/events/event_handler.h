#pragma once

#include "core/events/event_args.h"
#include "engine/scene/handle.h"

#include <array>
#include <cstring>
#include <type_traits>

// A method of an object that takes events of the base class T, with or without their sender. Two handlers are equal
// when they call the same method of the same object.
//
// The handler of a `Mortal` dies with it. Any other object unsubscribes before it goes.
template<class T> class EventHandler {
public:
    EventHandler() = default;
    template<class Target, class Event> EventHandler(Target* target, void (Target::*method)(const Event&)) {
        bind<Event>(target, method);
    }
    template<class Target, class Event>
    EventHandler(Target* target, void (Target::*method)(EventSender, const Event&)) {
        bind<Event>(target, method);
    }

    explicit operator bool() const { return target; }
    bool isAlive() const { return target && (!isMortal || life); }
    void operator()(EventSender sender, const T& event) const { call(*this, sender, event); }

    // A new object in the place of a dead one is another.
    bool operator==(const EventHandler& other) const {
        return target == other.target && method == other.method && life == other.life;
    }

private:
    template<class Event, class Target, class Method> void bind(Target* object, Method bound) {
        static_assert(sizeof bound == sizeof method);
        target = object;
        std::memcpy(method.data(), &bound, sizeof bound);
        if constexpr (std::is_convertible_v<Target*, const Mortal*>) {
            isMortal = true;
            life = object;
        }
        call = [](const EventHandler& self, EventSender sender, const T& event) {
            Method called;
            std::memcpy(&called, self.method.data(), sizeof called);
            auto* listener = static_cast<Target*>(self.target);
            if constexpr (std::is_invocable_v<Method, Target*, const Event&>)
                (listener->*called)(dynamic_cast<const Event&>(event));
            else
                (listener->*called)(sender, dynamic_cast<const Event&>(event));
        };
    }

    void* target = nullptr;
    std::array<char, 2 * sizeof(void*)> method{};
    void (*call)(const EventHandler& self, EventSender sender, const T& event) = nullptr;
    Handle<const Mortal> life;
    bool isMortal = false;
};
