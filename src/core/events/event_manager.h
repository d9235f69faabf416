#pragma once

#include "core/events/event_handler.h"
#include "core/singleton.h"

#include <concepts>
#include <memory>

namespace core {
template<class T> class EventPool;
}

// News for whoever cares. An event is a `GameEvent`; its handlers are methods that take it:
//
//     EventManager::Subscribe(this, &UI_TopMessageWindow::ShowPower);
//     EventManager::Fire(this, ChangeFightPowerEvent(E_FightPowerChangeReason::Gem_Set));
//
// Handlers are called once a frame on the main thread, in the order in which they subscribed. They may subscribe and
// unsubscribe handlers meanwhile. What the bus refuses, such as the same handler twice, becomes a warning in the log.
class EventManager : public SingletonComponent<EventManager> {
public:
    using Handler = EventHandler<GameEventArgs>;

    EventManager();
    ~EventManager() override;

    static void Subscribe(int id, const Handler& handler);
    static void Unsubscribe(int id, const Handler& handler);
    static bool Check(int id, const Handler& handler);
    // It hears the events that nobody else does.
    static void SetDefaultHandler(const Handler& handler);

    // The same under the id of the event that a method takes.
    template<class Target, class Method> static void Subscribe(Target* target, Method method) {
        Subscribe(idOf(method), {target, method});
    }
    template<class Target, class Method> static void Unsubscribe(Target* target, Method method) {
        Unsubscribe(idOf(method), {target, method});
    }
    template<class Target, class Method> static bool Check(Target* target, Method method) {
        return Check(idOf(method), {target, method});
    }

    // Queues an event for this frame's news, or the next one's. From any thread.
    static void Fire(EventSender sender, std::unique_ptr<const GameEventArgs> event);
    template<std::derived_from<GameEventArgs> Event> static void Fire(EventSender sender, Event event) {
        Fire(sender, std::make_unique<const Event>(std::move(event)));
    }
    template<std::derived_from<GameEventArgs> Event> static void Fire(Event event) { Fire(nullptr, std::move(event)); }
    // Delivers it at once.
    static void FireNow(EventSender sender, const GameEventArgs& event);

    static int Count(int id);       // its handlers
    static int EventHandlerCount(); // the ids that have any
    static int EventCount();        // the events that wait
    static void Shutdown();         // drops all events and handlers

private:
    template<class Target, class Event> static int idOf(void (Target::*)(const Event&)) { return Event::Id(); }
    template<class Target, class Event> static int idOf(void (Target::*)(EventSender, const Event&)) {
        return Event::Id();
    }

    void frame() override;
    void DoOnDestroy() override;

    const std::unique_ptr<core::EventPool<GameEventArgs>> pool;
};
