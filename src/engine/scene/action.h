#pragma once

#include <functional>
#include <type_traits>
#include <utility>

// A callback that belongs to one object: copying the object leaves it behind.
template<class... Args> class Action {
public:
    Action() = default;
    Action(const Action&) {}
    Action& operator=(const Action&) { return *this; }
    template<class F>
    requires(!std::is_same_v<std::decay_t<F>, Action>) Action& operator=(F&& callback) {
        call = std::forward<F>(callback);
        return *this;
    }

    explicit operator bool() const { return bool(call); }

    // The callback may replace or clear itself while it runs.
    void operator()(Args... args) const {
        if (const auto running = call) running(args...);
    }

private:
    std::function<void(Args...)> call;
};
