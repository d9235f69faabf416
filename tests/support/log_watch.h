#pragma once

#include <string>

// The engine keeps faults small, so a test would never notice them. While a watch lives, every logged error and every
// missing widget, sprite or sound fails the test, unless the test has announced it.
class LogWatch {
public:
    LogWatch();
    LogWatch(const LogWatch&) = delete;
    ~LogWatch();
};

// Lines that hold these words are no fault in this test: at least one must come, or any number may.
void expectLogged(std::string words);
void allowLogged(std::string words);

bool wasLogged(const std::string& words); // in a line of any level, since the watch began
