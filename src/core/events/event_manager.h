#pragma once

#include "core/singleton.h"

#include <any>
#include <array>
#include <cstring>
#include <functional>
#include <list>
#include <map>
#include <typeindex>
#include <vector>

// News for whoever cares. An event is any plain struct; its handlers are methods that take it:
//
//     EventManager::Subscribe(this, &UI_TopMessageWindow::onFightPowerChanged);
//     EventManager::Fire(ChangeFightPowerEvent{E_FightPowerChangeReason::Gem_Set});
//
// Handlers are called once a frame on the main thread, in the order in which they subscribed. They may subscribe and
// unsubscribe handlers meanwhile. An object unsubscribes before it goes.
class EventManager : public SingletonComponent<EventManager> {
public:
    // A second subscription of the same method of the same object is refused with a warning.
    template<class Target, class Event> static void Subscribe(Target* target, void (Target::*method)(const Event&)) {
        Instance().subscribe(typeid(Event), handler(target, method));
    }
    template<class Target, class Event> static void Unsubscribe(Target* target, void (Target::*method)(const Event&)) {
        Instance().unsubscribe(typeid(Event), handler(target, method));
    }
    template<class Target, class Event> static bool Check(Target* target, void (Target::*method)(const Event&)) {
        return Instance().has(typeid(Event), handler(target, method));
    }
    template<class Event> static int Count() { return int(Instance().handlers[typeid(Event)].size()); }

    // Queues an event for this frame's news, or the next one's. From any thread.
    template<class Event> static void Fire(Event event) { Instance().queue(std::move(event)); }
    // Delivers it at once.
    template<class Event> static void FireNow(const Event& event) { Instance().deliver(event); }

private:
    // Two handlers are the same when they call the same method of the same object.
    struct Handler {
        const void* target;
        std::array<char, 2 * sizeof(void*)> method;
        std::function<void(const std::any& event)> call;

        bool operator==(const Handler& other) const { return target == other.target && method == other.method; }
    };
    using Handlers = std::list<Handler>;
    struct Delivery;

    template<class Target, class Event> static Handler handler(Target* target, void (Target::*method)(const Event&)) {
        Handler handler{target, {}, [=](const std::any& event) { (target->*method)(*std::any_cast<Event>(&event)); }};
        static_assert(sizeof method == sizeof handler.method);
        std::memcpy(handler.method.data(), &method, sizeof method);
        return handler;
    }

    void frame() override;
    void DoOnDestroy() override;
    void queue(std::any event);
    void deliver(const std::any& event);
    void subscribe(std::type_index event, Handler handler);
    void unsubscribe(std::type_index event, const Handler& handler);
    bool has(std::type_index event, const Handler& handler);

    std::map<std::type_index, Handlers> handlers;
    std::vector<Delivery*> deliveries; // under way, one within the other
};
