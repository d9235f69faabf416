#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// How the bytes of a text from outside stand for its characters. Texts of the game itself are UTF-8.
enum class Encoding { UTF8, UTF16LE, UTF16BE, UTF32LE, UTF32BE };

// Raw DEFLATE, which the game server speaks, and gzip, in which the game's data come.
namespace CompressUtil {

constexpr std::size_t MaxDataLenght = 1 << 20;
// A few kilobytes can unpack to gigabytes. Nothing of the game comes near this.
constexpr std::size_t longestUnpacked = 64 << 20;

// Without header and checksum. Throws a DataError for more than MaxDataLenght bytes. Nothing gives nothing.
std::string Deflate(std::string_view data);
// These throw a DataError when the data are damaged or cut off, or become longer than the limit.
std::string InFlate(std::string_view data, std::size_t limit = longestUnpacked);
std::string GZipDecode(std::string_view data, std::size_t limit = longestUnpacked);
// As a text, with U+FFFD for whatever is no character. A byte-order mark goes before the encoding, and is dropped.
std::string InFlate(std::string_view data, Encoding encoder);
std::string GZipEncode(std::string_view data);

// Texts as Base64, deflated before when asked for. Decoding throws a DataError for anything else.
std::string ToBase64(std::string_view text, bool deflated = false);
std::string FromBase64(std::string_view base64, bool deflated = false);

// UTF-8 from outside: without its byte-order mark, and with U+FFFD for whatever is no character.
std::string ToUtf8String(std::string_view bytes);

}

namespace Base64Util {

inline constexpr auto& Encode = CompressUtil::ToBase64;
inline constexpr auto& Decode = CompressUtil::FromBase64;

}

namespace BytesUtil {

using CompressUtil::ToUtf8String;
inline std::string ToUtf8Bytes(std::string_view value) { return std::string(value); }
inline std::string ToBase64String(std::string_view data) { return CompressUtil::ToBase64(data); }

}
