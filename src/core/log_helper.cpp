/*
 * Passes each text with its level to one sink, held in an atomic so that it can be changed while
 * other threads log. The sinks below differ in what they let through and how they dress it;
 * write() puts the time in front and picks the engine's function for the level.
 */
#include "core/log_helper.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <string>

namespace LogHelper {

static std::atomic<LogSink> currentSink = EmputyLogger;

void Log(std::string_view text) { currentSink.load()(LogLevel::Info, text); }
void LogWarning(std::string_view text) { currentSink.load()(LogLevel::Warning, text); }
void LogError(std::string_view text) { currentSink.load()(LogLevel::Error, text); }
// A null sink becomes the first one, so the loads above have a function to call.
void SetLogger(LogSink sink) { currentSink = sink ? sink : EmputyLogger; }

bool Assert(bool holds, std::string_view text) {
    if (!holds) LogError(text);
    return holds;
}

static void write(LogLevel level, const std::string& text) {
    using Step = std::chrono::duration<long long, std::ratio<1, 100'000>>;
    // Steps of 1/100000 second: 0.05012 s past a second leaves 5012, padded to "[05012] ".
    const auto now = std::chrono::floor<Step>(std::chrono::system_clock::now().time_since_epoch());
    char fraction[16];
    std::snprintf(fraction, sizeof fraction, "[%05d] ", int(now.count() % 100'000));
    const std::string line = fraction + text;
    if (level == LogLevel::Info)
        logInfo(line);
    else if (level == LogLevel::Warning)
        logWarning(line);
    else
        logError(line);
}

void EmputyLogger(LogLevel level, std::string_view text) {
    if (level == LogLevel::Error) write(level, std::string(text));
}

void DefaultLogger(LogLevel level, std::string_view text) { write(level, std::string(text)); }

void ColorfulLogger(LogLevel level, std::string_view text) {
    // The level is the index, so the colours must stand in the order of LogLevel.
    static const char* const colours[] = {"#3cd070", "#FFC300", "#FF0000"};
    write(level, "<color=" + std::string(colours[int(level)]) + ">" + std::string(text) + "</color>");
}

}
