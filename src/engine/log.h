#pragma once

#include <string_view>

// The platform log: three levels, written from any thread. Never pass it a token, password, digest or code.
void logInfo(std::string_view text);
void logWarning(std::string_view text);
void logError(std::string_view text);

// Where lines go; tests and the debug screen put their own in. None restores standard error.
enum class LogLevel { Info, Warning, Error };
using LogSink = void (*)(LogLevel level, std::string_view text);
void setLogSink(LogSink sink);
