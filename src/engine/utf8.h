#pragma once

#include <cstddef>
#include <optional>
#include <string_view>

// Steps over whole characters. Places are counted in bytes.
namespace Utf8 {

inline constexpr char32_t unknown = 0xfffd;

constexpr bool isInside(char byte) { return (byte & 0xc0) == 0x80; } // of a character that began before

// The character that begins at the place, which moves behind it. A byte that begins none is passed over alone.
std::optional<char32_t> take(std::string_view text, std::size_t& at);

std::size_t after(std::string_view text, std::size_t at);
std::size_t before(std::string_view text, std::size_t at);
std::size_t count(std::string_view text);
std::size_t placeOf(std::string_view text, std::size_t character); // the text's end when it has fewer

}
