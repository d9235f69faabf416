#include "engine/utf8.h"

#include <algorithm>
#include <cstdint>

namespace Utf8 {

std::optional<char32_t> take(std::string_view text, std::size_t& at) {
    const unsigned first = std::uint8_t(text[at++]);
    if (first < 0x80) return first;
    const std::size_t more = first < 0xe0 ? 1 : first < 0xf0 ? 2 : 3;
    if (first < 0xc2 || first > 0xf4 || at + more > text.size()) return {};
    char32_t code = first & (0x3f >> more);
    for (const char byte : text.substr(at, more)) {
        if (!isInside(byte)) return {};
        code = code << 6 | (byte & 0x3f);
    }
    // Longer forms than needed, halves of pairs, and what lies beyond the last character.
    constexpr char32_t least[] = {0x80, 0x800, 0x10000};
    if (code < least[more - 1] || (code >= 0xd800 && code < 0xe000) || code > 0x10ffff) return {};
    at += more;
    return code;
}

std::size_t after(std::string_view text, std::size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && isInside(text[at])) ++at;
    return at;
}

std::size_t before(std::string_view text, std::size_t at) {
    if (at > 0) --at;
    while (at > 0 && isInside(text[at])) --at;
    return at;
}

std::size_t count(std::string_view text) { return text.size() - std::size_t(std::ranges::count_if(text, isInside)); }

std::size_t placeOf(std::string_view text, std::size_t character) {
    std::size_t at = 0;
    while (character-- > 0) at = after(text, at);
    return at;
}

}
