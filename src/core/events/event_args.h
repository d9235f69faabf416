#pragma once

#include <typeinfo>

namespace core {

// The root of all events. Those of one class share an id.
struct BaseEventArgs {
    virtual ~BaseEventArgs() = default;

    int Id() const { return idOf(typeid(*this)); }

protected:
    static int idOf(const std::type_info& type) { return int(type.hash_code()); }
};

}

// What the game's event bus carries.
struct GameEventArgs : core::BaseEventArgs {};

// The base of one class of events, which tells their id without an event at hand.
template<class Self> struct GameEvent : GameEventArgs {
    static int Id() { return idOf(typeid(Self)); }
};

// Whoever fires an event. Handlers can tell senders apart and pass them on.
using EventSender = const void*;
