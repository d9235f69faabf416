#pragma once

#include "core/enums.h"
#include "core/events/event_handler.h"
#include "core/events/multi_dictionary.h"
#include "core/log_helper.h"
#include "core/work_queue.h"

#include <vector>

namespace core {

// What a pool puts up with: an event that nobody hears, several handlers of one id, the same one twice.
FLAGS(EventPoolMode, unsigned char, Default = 0, AllowNoHandler = 1, AllowMultiHandler = 2, AllowDuplicateHandler = 4);

// Handlers by the ids of their events, and the events that wait for them. What its mode doesn't allow is refused with
// an EventBusException. Only Fire is for other threads than the main one.
template<class T> class EventPool {
public:
    using Handler = EventHandler<T>;

    explicit EventPool(EventPoolMode mode) : mode(mode) {}

    // How many ids have a handler.
    int EventHandlerCount() const {
        return int(std::ranges::count_if(handlers, [this](const auto& entry) { return Count(entry.first) > 0; }));
    }
    int EventCount() const { return int(events.size()); }
    int Count(int id) const {
        return handlers.Contains(id) ? int(std::ranges::count_if(handlers[id], &Handler::isAlive)) : 0;
    }

    bool Check(int id, const Handler& handler) const {
        demand(handler);
        return handlers.Contains(id, handler);
    }

    void Subscribe(int id, const Handler& handler) {
        demand(handler);
        dropDead(id);
        if (handlers.Contains(id) && !has(mode, EventPoolMode::AllowMultiHandler))
            refuse(id, "not allow multi handler.");
        if (Check(id, handler) && !has(mode, EventPoolMode::AllowDuplicateHandler))
            refuse(id, "not allow duplicate handler.");
        handlers.Add(id, handler);
    }

    void Unsubscribe(int id, const Handler& handler) {
        demand(handler);
        const Range range = handlers[id];
        const Node* node = range.Find(handler);
        if (!node) refuse(id, "not exists specified handler.");
        for (Node** next : deliveries)
            if (*next == node) *next = range.After(node);
        handlers.Remove(id, handler);
    }

    // It hears the events of ids without a handler.
    void SetDefaultHandler(Handler handler) { defaultHandler = std::move(handler); }

    void Fire(EventSender sender, std::unique_ptr<const T> event) {
        demand(event.get());
        events.add({sender, std::move(event)});
    }
    void FireNow(EventSender sender, const T* event) {
        demand(event);
        deliver(sender, *event);
    }
    // Delivers all that wait, also those that their handlers fire.
    void Update() {
        events.drain([this](const Event& event) { deliver(event.Sender, *event.EventArgs); });
    }

    void Clear() { events.clear(); }
    void Shutdown() {
        Clear();
        for (Node** next : deliveries) *next = nullptr;
        handlers.Clear();
        defaultHandler = {};
    }

private:
    using Node = LinkedListNode<Handler>;
    using Range = LinkedListRange<Handler>;

    struct Event {
        EventSender Sender;
        std::unique_ptr<const T> EventArgs;
    };

    static void demand(const Handler& handler) {
        if (!handler) throw EventBusException("Event handler is invalid.");
    }
    static void demand(const T* event) {
        if (!event) throw EventBusException("Event is invalid.");
    }
    [[noreturn]] static void refuse(int id, const char* why) {
        throw EventBusException("Event '" + std::to_string(id) + "' " + why);
    }

    void dropDead(int id) {
        while (handlers.Contains(id)) {
            const Range range = handlers[id];
            const auto dead = std::ranges::find_if_not(range, &Handler::isAlive);
            if (dead == range.end()) return;
            Unsubscribe(id, Handler(*dead));
        }
    }

    // The handler is a copy, as it may unsubscribe while it runs. No other one notices when it fails.
    static void call(Handler handler, EventSender sender, const T& event) {
        try {
            if (handler.isAlive()) handler(sender, event);
        } catch (const EventBusException& refusal) {
            LogHelper::LogWarning(refusal.what());
        } catch (const std::exception& error) {
            logError("A handler of the event '" + std::to_string(event.Id()) + "': " + error.what());
        } catch (...) {
            logError("A handler of the event '" + std::to_string(event.Id()) + "' has failed");
        }
    }

    // A handler that comes while the last one is running has missed this event.
    void deliver(EventSender sender, const T& event) {
        const int id = event.Id();
        dropDead(id);
        const Range range = handlers[id];
        if (!range.IsValid()) {
            if (defaultHandler.isAlive()) return call(defaultHandler, sender, event);
            if (!has(mode, EventPoolMode::AllowNoHandler)) refuse(id, "not allow no handler.");
            return;
        }
        Node* next = range.First();
        deliveries.push_back(&next);
        while (next) call(std::exchange(next, range.After(next))->Value, sender, event);
        deliveries.pop_back();
    }

    const EventPoolMode mode;
    MultiDictionary<int, Handler> handlers;
    Handler defaultHandler;
    WorkQueue<Event> events{"the news of the frame"};
    std::vector<Node**> deliveries; // whose turn is next in each one that is under way, one within the other
};

}
