#pragma once

// Reads the values in a template's words.

#include "engine/draw/color.h"
#include "engine/scene/tween.h"

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// A value that cannot be read; the text says what was expected.
struct WrongValue : std::runtime_error {
    using std::runtime_error::runtime_error;
};

float readNumber(std::string_view text);
// "1,2,3"; fewer than `least` or more than `most` are wrong.
std::vector<float> readNumbers(std::string_view text, std::size_t least, std::size_t most);
Vec2 readPair(std::string_view text); // "3,4", or one number for both
// "#rgb", "#rrggbb" or "#rrggbbaa"
Color readColor(std::string_view text);
Ease readEase(std::string_view text); // "back" slows down at the end, "backin" starts slowly, "backinout" does both
// The place of the text among the choices.
int readChoice(std::string_view text, std::initializer_list<std::string_view> choices);
