#pragma once

#include "engine/scene/handle.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

// What a routine waits for. A wait that is shorter than a frame takes one frame.
struct Wait {
    enum class Until { NextFrame, EndOfFrame, GameTime, RealTime, Condition };
    Until until = Until::NextFrame;
    double time = 0; // seconds to wait, then the moment of waking
    std::function<bool()> condition;

    bool await_ready() const noexcept { return false; }
    template<class Promise> void await_suspend(std::coroutine_handle<Promise> handle) {
        handle.promise().rest(std::move(*this));
    }
    void await_resume() const noexcept {}
};

inline Wait nextFrame() { return {}; }
inline Wait endOfFrame() { return {Wait::Until::EndOfFrame, 0, {}}; }
inline Wait seconds(double game) { return {Wait::Until::GameTime, game, {}}; }
inline Wait realSeconds(double real) { return {Wait::Until::RealTime, real, {}}; }
inline Wait until(std::function<bool()> condition) { return {Wait::Until::Condition, 0, std::move(condition)}; }

// A function that takes its time: `co_await seconds(0.5);`, or `co_await` another routine. A component runs it.
//
// Make it a member function or a free one; a lambda's captures are gone after its first wait.
class Routine {
public:
    struct promise_type;
    using Code = std::coroutine_handle<promise_type>;

    struct promise_type {
        promise_type* root = this;
        Code leaf;   // of the root: the innermost routine, the one to wake
        Code caller; // who waits for this one
        Wait wait;   // of the root: what the leaf waits for
        std::exception_ptr failure;

        Routine get_return_object() {
            leaf = Code::from_promise(*this);
            return Routine(leaf);
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        auto final_suspend() noexcept {
            struct BackToCaller {
                bool await_ready() const noexcept { return false; }
                std::coroutine_handle<> await_suspend(Code ended) noexcept {
                    promise_type& promise = ended.promise();
                    if (!promise.caller) return std::noop_coroutine();
                    promise.root->leaf = promise.caller;
                    return promise.caller;
                }
                void await_resume() const noexcept {}
            };
            return BackToCaller{};
        }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
        void rest(Wait what) { root->wait = std::move(what); }
    };

    Routine(Routine&& other) noexcept : code(std::exchange(other.code, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(code, other.code);
        return *this;
    }
    ~Routine() {
        if (code) code.destroy();
    }

    bool await_ready() const noexcept { return false; }
    std::coroutine_handle<> await_suspend(Code waiting) noexcept {
        promise_type& promise = code.promise();
        promise.caller = waiting;
        promise.root = waiting.promise().root;
        promise.root->leaf = code;
        return code;
    }
    void await_resume() const {
        if (code.promise().failure) std::rethrow_exception(code.promise().failure);
    }

    bool done() const { return !code || code.done(); }
    const Wait& waitsFor() const { return code.promise().wait; }
    void resume() { code.promise().leaf.resume(); }
    std::exception_ptr failure() const { return code.promise().failure; }

private:
    explicit Routine(Code code) : code(code) {}
    Code code;
};

// A running routine, to be asked or stopped from outside.
class RoutineRef {
public:
    RoutineRef() = default;
    explicit RoutineRef(std::weak_ptr<bool> stopped) : stopped(std::move(stopped)) {}
    bool running() const {
        const auto state = stopped.lock();
        return state && !*state;
    }
    void stop() {
        if (const auto state = stopped.lock()) *state = true;
    }

private:
    std::weak_ptr<bool> stopped;
};
