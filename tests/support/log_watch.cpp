/*
 * Turns logged faults into test failures. The constructor clears the static lists and installs
 * watch() as the log's sink, which stores each line and judges it at once; the destructor removes
 * the sink and then looks for the announced lines that never came. Since the state is static, one
 * watch can live at a time, and announcements belong after its start.
 */
#include "support/log_watch.h"

#include "engine/log.h"

#include <algorithm>
#include <cstdio>
#include <gtest/gtest.h>
#include <mutex>
#include <vector>

static std::mutex mutex; // any thread may log
static std::vector<std::string> expected, allowed;
static std::string lines;

// An error is a fault, and so is a line of any level with one of these phrases, unless an allowed
// phrase occurs in it. It reads `allowed`, so the caller must hold the mutex.
static bool isFault(LogLevel level, std::string_view line) {
    const auto says = [&](std::string_view words) { return line.find(words) != line.npos; };
    static constexpr std::string_view missing[] = {"there is no widget", "no row to copy", "no sprite", "no sound "};
    return (level == LogLevel::Error || std::ranges::any_of(missing, says)) && std::ranges::none_of(allowed, says);
}

static void watch(LogLevel level, std::string_view line) {
    const std::lock_guard lock(mutex);
    lines.append(line) += '\n';
    if (isFault(level, line))
        ADD_FAILURE() << "logged, and not announced by expectLogged: " << line;
    else if (level != LogLevel::Info)
        std::fprintf(stderr, "logged: %.*s\n", int(line.size()), line.data());
}

LogWatch::LogWatch() {
    expected.clear();
    allowed.clear();
    lines.clear();
    // Installed last: the lists above are cleared without the lock, before any thread can reach
    // watch().
    setLogSink(watch);
}

LogWatch::~LogWatch() {
    setLogSink(nullptr);
    for (const std::string& words : expected) EXPECT_TRUE(wasLogged(words)) << "never logged: " << words;
}

void expectLogged(std::string words) {
    // Needs no lock, because watch() reads `allowed` but not `expected`.
    expected.push_back(words);
    allowLogged(std::move(words));
}

void allowLogged(std::string words) {
    const std::lock_guard lock(mutex);
    allowed.push_back(std::move(words));
}

bool wasLogged(const std::string& words) {
    const std::lock_guard lock(mutex);
    return lines.find(words) != lines.npos;
}
