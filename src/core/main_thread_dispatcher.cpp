/*
 * Actions wait in one static queue until the component's frame() drains it, so they can be added
 * before the component exists.
 */
#include "core/main_thread_dispatcher.h"

#include "core/log_helper.h"
#include "core/work_queue.h"

static WorkQueue<std::function<void()>> actions("the queue of the main thread");

void MainThreadDispatcher::RunInMainThread(std::function<void()> action) { actions.add(std::move(action)); }

void MainThreadDispatcher::InitAfterLoad() {
    // Asking for the instance creates it.
    Instance();
    LogHelper::Log("MainThreadDispatcher Initialized.");
}

void MainThreadDispatcher::frame() {
    actions.drain([](const std::function<void()>& action) { action(); });
}
