#pragma once

#include <string>
#include <string_view>

// Texts as UTF-16 units, for rules that count in them.
std::u16string toUtf16(std::string_view text);
std::string toUtf8(const std::u16string& units);
// The beginning of a text, so many units long. A character of two units is never cut.
std::string firstUnits(const std::u16string& text, std::size_t number);
