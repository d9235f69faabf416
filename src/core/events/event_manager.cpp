/*
 * Passes the static calls on to one pool of handlers and queued events, the one that `Instance()`
 * holds. `Fire` leaves an event in the pool's queue until `frame` drains it, while `FireNow` runs
 * the handlers before it returns. Calls that the pool may refuse go through `warnIfRefused`, so
 * their callers see no `EventBusException`.
 */
#include "core/events/event_manager.h"

#include "core/events/event_pool.h"
#include "core/log_helper.h"

using core::EventPoolMode;

template<class Call> static void warnIfRefused(Call call) {
    try {
        call();
    } catch (const core::EventBusException& refusal) {
        LogHelper::LogWarning(refusal.what());
    }
}

// Without `AllowDuplicateHandler` in the mode, a second subscription of an equal handler under the
// same id is refused.
EventManager::EventManager()
    : pool(std::make_unique<core::EventPool<GameEventArgs>>(
          EventPoolMode::AllowNoHandler | EventPoolMode::AllowMultiHandler)) {}

// Defined here, where `EventPool` is complete, as the header only declares it and `unique_ptr`
// must delete it.
EventManager::~EventManager() = default;

void EventManager::frame() {
    warnIfRefused([this] { pool->Update(); });
}

void EventManager::DoOnDestroy() { pool->Clear(); }

void EventManager::Subscribe(int id, const Handler& handler) {
    warnIfRefused([&] { Instance().pool->Subscribe(id, handler); });
}

void EventManager::Unsubscribe(int id, const Handler& handler) {
    warnIfRefused([&] { Instance().pool->Unsubscribe(id, handler); });
}

bool EventManager::Check(int id, const Handler& handler) {
    // Stays false when the pool refuses an empty handler.
    bool isSubscribed = false;
    warnIfRefused([&] { isSubscribed = Instance().pool->Check(id, handler); });
    return isSubscribed;
}

void EventManager::Fire(EventSender sender, std::unique_ptr<const GameEventArgs> event) {
    warnIfRefused([&] { Instance().pool->Fire(sender, std::move(event)); });
}

void EventManager::FireNow(EventSender sender, const GameEventArgs& event) {
    warnIfRefused([&] { Instance().pool->FireNow(sender, &event); });
}

void EventManager::SetDefaultHandler(const Handler& handler) { Instance().pool->SetDefaultHandler(handler); }
int EventManager::Count(int id) { return Instance().pool->Count(id); }
int EventManager::EventHandlerCount() { return Instance().pool->EventHandlerCount(); }
int EventManager::EventCount() { return Instance().pool->EventCount(); }
void EventManager::Shutdown() { Instance().pool->Shutdown(); }
