#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Raw DEFLATE, which the game server speaks, and gzip, in which the game's data come.
namespace CompressUtil {

constexpr std::size_t MaxDataLenght = 1 << 20;

// Without header and checksum. Throws a DataError for more than MaxDataLenght bytes. Nothing gives nothing.
std::string Deflate(std::string_view data);
// These throw a DataError when the data are damaged or cut off, or become longer than the limit.
std::string InFlate(std::string_view data, std::size_t limit = 64 << 20);
std::string GZipDecode(std::string_view data);
std::string GZipEncode(std::string_view data);

// Texts as Base64, deflated before when asked for. Decoding throws a DataError for anything else.
std::string ToBase64(std::string_view text, bool deflated = false);
std::string FromBase64(std::string_view base64, bool deflated = false);

// UTF-8 from outside: without its byte-order mark, and with U+FFFD for whatever is no character.
std::string ToUtf8String(std::string_view bytes);

}
