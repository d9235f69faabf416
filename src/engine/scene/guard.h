#pragma once

// Faults stay small: an exception that leaves a callback is logged with where it came from, and nobody else notices.

#include <string_view>

class Component;

// Inside a catch block: logs the exception that is being handled.
void logFailure(const Component& component, std::string_view what);
void logFailure(std::string_view where, std::string_view what);

// `where` is a component, whose path the log names, or a text.
template<class Where, class Call> void guarded(const Where& where, std::string_view what, Call&& call) {
    try {
        call();
    } catch (...) {
        logFailure(where, what);
    }
}
