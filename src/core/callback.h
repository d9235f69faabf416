#pragma once

#include <concepts>
#include <functional>
#include <utility>

// What somebody wants to hear later. Nobody has to: calling an empty one does nothing.
template<class... Args> class Callback {
public:
    Callback() = default;
    template<std::invocable<Args...> Function> Callback(Function function) : call(std::move(function)) {}

    void operator()(Args... args) const {
        if (call) call(std::forward<Args>(args)...);
    }

private:
    std::function<void(Args...)> call;
};
