#pragma once

#include "core/singleton.h"

#include <functional>

// Brings work back to the main thread: actions from any thread run there once a frame, in their order.
class MainThreadDispatcher : public SingletonComponent<MainThreadDispatcher> {
public:
    static void RunInMainThread(std::function<void()> action);
    void Enqueue(std::function<void()> action) { RunInMainThread(std::move(action)); }
    // Once, after the first scene: Scenes::afterFirst(MainThreadDispatcher::InitAfterLoad).
    static void InitAfterLoad();

private:
    void frame() override;
};
