#include "engine/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

static void writeToStandardError(LogLevel level, std::string_view text) {
    static std::mutex oneLineAtATime;
    static const char* names[] = {"info", "warning", "error"};
    std::lock_guard lock(oneLineAtATime);
    std::fprintf(stderr, "%s: %.*s\n", names[int(level)], int(text.size()), text.data());
}

static std::atomic<LogSink> currentSink = writeToStandardError;

void logInfo(std::string_view text) { currentSink.load()(LogLevel::Info, text); }
void logWarning(std::string_view text) { currentSink.load()(LogLevel::Warning, text); }
void logError(std::string_view text) { currentSink.load()(LogLevel::Error, text); }
void setLogSink(LogSink sink) { currentSink = sink ? sink : writeToStandardError; }
