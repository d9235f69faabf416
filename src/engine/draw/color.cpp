/*
 * Reads the hex digits as one 32-bit number, red in the top byte and opacity in the lowest. Six
 * digits get ff appended, so `#ff8000` gives 255, 128, 0 and an opacity of 255.
 */
#include "engine/draw/color.h"

#include <charconv>

std::optional<Color> Color::parse(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return {};
    std::uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    // from_chars stops without an error at the first character after the digits that isn't one, so
    // the end is checked as well.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if (text.size() == 7) value = value << 8 | 0xff;
    return Color{std::uint8_t(value >> 24), std::uint8_t(value >> 16), std::uint8_t(value >> 8), std::uint8_t(value)};
}
