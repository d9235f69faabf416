/*
 * Turns the text of single values into numbers, pairs, colours, easings and places in a list. A
 * value that does not fit is thrown as WrongValue with the text in it, so callers need no check of
 * their own.
 */
#include "engine/templates/template_values.h"

#include "engine/split.h"

#include <algorithm>
#include <charconv>
#include <cmath>

float readNumber(std::string_view text) {
    float value = 0;
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, value);
    // The whole text has to be used up, so `12px` is refused; from_chars also reads `inf` and
    // `nan`, which isfinite turns away.
    if (error != std::errc() || rest != end || !std::isfinite(value))
        throw WrongValue("\"" + std::string(text) + "\" is no number");
    return value;
}

std::vector<float> readNumbers(std::string_view text, std::size_t least, std::size_t most) {
    std::vector<float> numbers;
    for (std::string_view part : split(text, ",")) numbers.push_back(readNumber(part));
    if (numbers.size() >= least && numbers.size() <= most) return numbers;
    const std::string wanted =
        least == most ? std::to_string(least) : std::to_string(least) + " to " + std::to_string(most);
    throw WrongValue("\"" + std::string(text) + "\" should be " + wanted + " numbers");
}

Vec2 readPair(std::string_view text) {
    const auto numbers = readNumbers(text, 1, 2);
    // With one number, front and back are the same.
    return {numbers.front(), numbers.back()};
}

Color readColor(std::string_view text) {
    std::string full(text);
    // Doubles each digit: #fc0 becomes #ffcc00.
    if (text.size() == 4 && text[0] == '#') full = {'#', text[1], text[1], text[2], text[2], text[3], text[3]};
    if (const auto color = Color::parse(full)) return *color;
    throw WrongValue("\"" + std::string(text) + "\" is no colour like #ffcc00 or #ffcc0080");
}

Ease readEase(std::string_view text) {
    if (text == "linear") return Ease::Linear;
    int way = 1;
    // `inout` also ends with `out`, so it is tried first.
    if (text.ends_with("inout")) {
        way = 2;
        text.remove_suffix(5);
    } else if (text.ends_with("in")) {
        way = 0;
        text.remove_suffix(2);
    } else if (text.ends_with("out")) {
        text.remove_suffix(3);
    }
    // Needs Ease to list three values for each curve after Linear, in, out and inout: `backinout`
    // is 1 + 3 * 4 + 2 = 15.
    return Ease(1 + 3 * readChoice(text, {"quad", "cubic", "quart", "sine", "back", "bounce"}) + way);
}

// Callers cast the place to an enum, so the order of their choices must be that of the enum.
int readChoice(std::string_view text, std::initializer_list<std::string_view> choices) {
    const auto found = std::find(choices.begin(), choices.end(), text);
    if (found != choices.end()) return int(found - choices.begin());
    std::string all;
    for (std::string_view choice : choices) all += (all.empty() ? "" : ", ") + std::string(choice);
    throw WrongValue("\"" + std::string(text) + "\" is none of " + all);
}
