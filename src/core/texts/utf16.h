#pragma once

#include <string>
#include <string_view>

// Texts as UTF-16 units, for rules that count in them.
constexpr bool isHighSurrogate(char32_t unit) { return unit >= 0xd800 && unit < 0xdc00; } // the first of a pair
constexpr bool isLowSurrogate(char32_t unit) { return unit >= 0xdc00 && unit < 0xe000; }
void appendUnits(std::u16string& units, char32_t character);
std::u16string toUtf16(std::string_view text);
std::string toUtf8(const std::u16string& units);
// The beginning of a text, so many units long. A character of two units is never cut.
std::string firstUnits(const std::u16string& text, std::size_t number);
