/*
 * Packs and unpacks bytes with zlib, as raw deflate or gzip, turns them into Base64 and back, and
 * makes UTF-8 of decoded text. `pack` and `unpack` set up a stream and leave the loop to `run`,
 * which both directions share. Empty input skips zlib and gives an empty result. Damaged or
 * oversized data end in a `DataError`, a stream that can't be set up in `bad_alloc`.
 */
#include "core/formats/compress.h"

#include "core/formats/data_error.h"
#include "core/texts/utf16.h"
#include "engine/utf8.h"

#include <algorithm>
#include <memory>
#include <new>
#include <openssl/evp.h>
#include <zlib.h>

namespace CompressUtil {

// How zlib is told the form of a stream, and its usual memory.
static constexpr int raw = -15, gzip = 15 + 16, memoryLevel = 8;

// Runs a stream to its end. Input is handed over in pieces, as zlib counts bytes in 32 bits.
static std::string run(
    z_stream& stream, int (*step)(z_stream*, int), std::string_view data, std::size_t limit = std::string::npos) {
    std::string result;
    int state = Z_OK;
    do {
        // The next piece is due only when zlib has used up the last one. At most 1 GiB goes in at
        // once, so 3 GiB take three rounds.
        if (!stream.avail_in) {
            const std::size_t size = std::min<std::size_t>(data.size(), 1 << 30);
            stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
            stream.avail_in = uInt(size);
            data.remove_prefix(size);
        }
        char piece[1 << 16];
        stream.next_out = reinterpret_cast<Bytef*>(piece);
        stream.avail_out = sizeof piece;
        // `Z_FINISH` may come only with the last piece, when `data` has become empty; `deflate`
        // doesn't close its stream without it.
        state = step(&stream, data.empty() ? Z_FINISH : Z_NO_FLUSH);
        result.append(piece, sizeof piece - stream.avail_out);
        // Checked after each piece of 64 KiB, so a small input that unpacks to a huge result is
        // stopped at most one piece beyond the limit.
        if (result.size() > limit) throw DataError("the data are longer than anybody expects");
    } while (state == Z_OK || (state == Z_BUF_ERROR && !stream.avail_out));
    // `Z_BUF_ERROR` with a full `piece` only asks for more room and keeps the loop going. With
    // room left it means that the input ended before the stream did, which arrives here.
    if (state != Z_STREAM_END) throw DataError("the compressed data are damaged or cut off");
    return result;
}

static std::string pack(std::string_view data, int form) {
    if (data.empty()) return {};
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, form, memoryLevel, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    // Frees zlib's memory on every way out, also when `run` throws.
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, deflateEnd);
    return run(stream, deflate, data);
}

static std::string unpack(std::string_view data, int form, std::size_t limit) {
    if (data.empty()) return {};
    z_stream stream{};
    if (inflateInit2(&stream, form) != Z_OK) throw std::bad_alloc();
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    std::string result = run(stream, inflate, data, limit);
    // A gzip stream may have several members, and zeros behind the last.
    while (form == gzip) {
        // `total_in` is what the finished member took up. `inflateReset` sets it back to 0, so
        // each round cuts off just its own member.
        data.remove_prefix(stream.total_in);
        if (data.find_first_not_of('\0') == data.npos) break;
        inflateReset(&stream);
        // Makes `run` fetch its input from the shortened `data` instead of going on with the old
        // piece.
        stream.avail_in = 0;
        // All members share one limit: with 100 allowed and 60 used by the first, the second may
        // yield 40.
        result += run(stream, inflate, data, limit - result.size());
    }
    return result;
}

std::string Deflate(std::string_view data) {
    if (data.size() > MaxDataLenght) throw DataError("传入的数据过大(不接受超过1M的数据)!");
    return pack(data, raw);
}

std::string InFlate(std::string_view data, std::size_t limit) { return unpack(data, raw, limit); }
std::string GZipDecode(std::string_view data, std::size_t limit) { return unpack(data, gzip, limit); }
std::string GZipEncode(std::string_view data) { return pack(data, gzip); }

std::string ToBase64(std::string_view text, bool deflated) {
    const std::string packed = deflated ? Deflate(text) : std::string(text);
    // Four letters for every three bytes begun, and one more for the zero that `EVP_EncodeBlock`
    // puts at the end. Four bytes need 6 / 3 * 4 + 1 = 9; the call returns 8, and `resize` drops
    // the zero.
    std::string base64((packed.size() + 2) / 3 * 4 + 1, '\0');
    const auto* bytes = reinterpret_cast<const unsigned char*>(packed.data());
    base64.resize(
        std::size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(base64.data()), bytes, int(packed.size()))));
    return base64;
}

std::string FromBase64(std::string_view base64, bool deflated) {
    std::string bytes(base64.size() / 4 * 3, '\0');
    const auto* letters = reinterpret_cast<const unsigned char*>(base64.data());
    const std::size_t end = std::min(base64.find('='), base64.size()), padding = base64.size() - end;
    // `EVP_DecodeBlock` skips blanks around the text, which would upset the count of bytes, so
    // they are ruled out beforehand. Padding may only be one or two signs at the very end.
    const bool isWhole = base64.size() % 4 == 0 && padding <= 2 && base64.find_first_not_of('=', end) == base64.npos &&
        base64.find_first_of(" \t\r\n") == base64.npos;
    auto* decoded = reinterpret_cast<unsigned char*>(bytes.data());
    const int length = isWhole ? EVP_DecodeBlock(decoded, letters, int(base64.size())) : -1;
    if (length < 0) throw DataError("this is no Base64");
    // The decoder counts padding as zero bytes. "QQ==" yields 3, of which 3 - 2 = 1 is real.
    bytes.resize(std::size_t(length) - padding);
    return deflated ? InFlate(bytes, Encoding::UTF8) : ToUtf8String(bytes);
}

std::string ToUtf8String(std::string_view bytes) {
    if (bytes.starts_with("\xEF\xBB\xBF")) bytes.remove_prefix(3);
    std::string text;
    text.reserve(bytes.size());
    for (std::size_t at = 0; at < bytes.size();) {
        if (Utf8::take(bytes, at)) continue;
        // The byte just before `at` is the bad one. What precedes it is copied as it is, U+FFFD
        // takes its place, and the scan starts anew behind it.
        text.append(bytes.substr(0, at - 1)).append("\uFFFD");
        bytes.remove_prefix(at);
        at = 0;
    }
    return text.append(bytes);
}

// A text whose units have two or four bytes.
static std::string fromUnits(std::string_view bytes, std::size_t size, bool isLowestFirst) {
    const auto unitAt = [&](std::size_t at) {
        std::uint32_t unit = 0;
        // A unit that is cut off reads as 0xFFFFFFFF. That is beyond 0x10FFFF, so the loop below
        // turns it into U+FFFD.
        if (at + size > bytes.size()) return ~unit;
        for (std::size_t i = 0; i < size; ++i)
            unit = unit << 8 | std::uint8_t(bytes[at + (isLowestFirst ? size - 1 - i : i)]);
        return unit;
    };
    std::u16string units;
    for (std::size_t at = 0; at < bytes.size(); at += size) {
        const std::uint32_t unit = unitAt(at);
        // Only two-byte units can form a pair, and the second half is then skipped by the extra
        // `at += 2`. A half on its own becomes U+FFFD, as does any surrogate among four-byte
        // units.
        if (size == 2 && isHighSurrogate(unit) && isLowSurrogate(unitAt(at + 2)))
            units += {char16_t(unit), char16_t(unitAt(at += 2))};
        else if (isHighSurrogate(unit) || isLowSurrogate(unit) || unit > 0x10FFFF)
            units += u'\uFFFD';
        else
            appendUnits(units, unit);
    }
    return toUtf8(units);
}

// A mark at the start of the inflated bytes overrules `encoder`, which counts only when there is
// none. Marks with zero bytes need the `sv` suffix: as a plain literal, the one of UTF32BE would
// end at its first zero, be empty and match any text.
std::string InFlate(std::string_view data, Encoding encoder) {
    using namespace std::string_view_literals;
    using enum Encoding;
    // One mark begins with another, so the longer ones come first.
    static constexpr std::pair<std::string_view, Encoding> marks[] = {{"\xFF\xFE\0\0"sv, UTF32LE},
        {"\0\0\xFE\xFF"sv, UTF32BE}, {"\xEF\xBB\xBF", UTF8}, {"\xFF\xFE", UTF16LE}, {"\xFE\xFF", UTF16BE}};
    const std::string inflated = InFlate(data);
    std::string_view bytes = inflated;
    const auto* mark = std::ranges::find_if(marks, [&](const auto& known) { return bytes.starts_with(known.first); });
    if (mark != std::end(marks)) {
        bytes.remove_prefix(mark->first.size());
        encoder = mark->second;
    }
    if (encoder == UTF8) return ToUtf8String(bytes);
    return fromUnits(bytes, encoder == UTF16LE || encoder == UTF16BE ? 2 : 4, encoder == UTF16LE || encoder == UTF32LE);
}

}
