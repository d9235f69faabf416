#include "core/events/event_manager.h"

#include "core/log_helper.h"
#include "core/work_queue.h"

#include <algorithm>

static WorkQueue<std::any> events("the news of the frame");

// An event on its way to its handlers. The one that would be called next may go meanwhile.
struct EventManager::Delivery {
    Delivery(std::vector<Delivery*>& all, Handlers::iterator first) : next(first), all(all) { all.push_back(this); }
    ~Delivery() { all.pop_back(); }

    Handlers::iterator next;

private:
    std::vector<Delivery*>& all;
};

static void refuse(const char* why, std::type_index event) {
    LogHelper::LogWarning("Event '" + std::string(event.name()) + "' " + why);
}

void EventManager::frame() {
    events.drain([this](const std::any& event) { deliver(event); });
}

void EventManager::DoOnDestroy() { events.clear(); }
void EventManager::queue(std::any event) { events.add(std::move(event)); }

bool EventManager::has(std::type_index event, const Handler& handler) {
    const Handlers& known = handlers[event];
    return std::ranges::find(known, handler) != known.end();
}

void EventManager::subscribe(std::type_index event, Handler handler) {
    if (has(event, handler)) return refuse("not allow duplicate handler.", event);
    handlers[event].push_back(std::move(handler));
}

void EventManager::unsubscribe(std::type_index event, const Handler& handler) {
    Handlers& known = handlers[event];
    const auto gone = std::ranges::find(known, handler);
    if (gone == known.end()) return refuse("not exists specified handler.", event);
    for (Delivery* delivery : deliveries)
        if (delivery->next == gone) ++delivery->next;
    known.erase(gone);
}

// A handler that comes while the last one is running has missed this event.
void EventManager::deliver(const std::any& event) {
    Handlers& known = handlers[event.type()];
    Delivery delivery(deliveries, known.begin());
    while (delivery.next != known.end()) {
        const auto call = (delivery.next++)->call; // a handler that unsubscribes itself still runs to its end
        call(event);
    }
}
