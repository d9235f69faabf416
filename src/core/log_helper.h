#pragma once

#include "core/texts/text_form.h"
#include "engine/log.h"

#include <string_view>

// The game's own way to the log. One sink decides what gets there, from any thread; at first only errors do, and
// all with the setting "log = all". Game code writes here; only the engine writes to engine/log.h, which drops nothing.
// A line begins with the fraction of the current second: "[05012] text".
namespace LogHelper {

void Log(std::string_view text);
void LogWarning(std::string_view text);
void LogError(std::string_view text);
// Logs the text as an error when the condition doesn't hold; gives the condition back.
bool Assert(bool holds, std::string_view text);

// "int: 5"
template<class T> std::string FormatValue(const T& value) { return className(typeid(T)) + ": " + textForm(value); }

void EmputyLogger(LogLevel level, std::string_view text);   // errors only
void DefaultLogger(LogLevel level, std::string_view text);  // everything
void ColorfulLogger(LogLevel level, std::string_view text); // everything, each level in its colour

void SetLogger(LogSink sink); // none restores the first one

}
