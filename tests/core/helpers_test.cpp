/*
 * Checks the core helpers against fixed answers: compression, decoding of foreign texts, lists,
 * dates, bits and digits, file headers, base64 and deflated records. There is no shared fixture;
 * the test that reads dates sets the zone of the global Clock itself before it parses anything.
 * Several tests go there and back, so that two functions check each other, and pin exact bytes
 * besides, since a pair could agree on a wrong form. Input that cannot be unpacked must end in a
 * DataError, while broken characters inside a text only turn into U+FFFD.
 */
#include "core/collections.h"
#include "core/date_time.h"
#include "core/dates.h"
#include "core/formats/compress.h"
#include "core/formats/data_error.h"
#include "core/formats/file_header.h"
#include "core/formats/json_helper.h"
#include "core/log_helper.h"
#include "core/numbers.h"
#include "core/shuffle.h"
#include "engine/clock.h"

#include <gtest/gtest.h>
#include <sstream>

using namespace std::string_literals;

TEST(Compression, GivesBackWhatWentIn) {
    // Over three megabytes: the limit of one megabyte that Deflate has must not apply to the gzip
    // pair.
    const std::string text = "悟空 fights " + std::string(3 << 20, 'x');
    EXPECT_EQ(CompressUtil::GZipDecode(CompressUtil::GZipEncode(text)), text);
    const std::string noise = [] {
        std::string bytes;
        // Unsigned overflow wraps by definition, so the bytes are the same on each run. They
        // hardly repeat, which leaves little to compress, and their number is the most that
        // Deflate accepts.
        for (unsigned i = 0, x = 1; i < 1 << 20; ++i) bytes += char((x = x * 1664525 + 1013904223) >> 24);
        return bytes;
    }();
    EXPECT_EQ(CompressUtil::InFlate(CompressUtil::Deflate(noise)), noise);
    // An empty text stays empty both ways instead of becoming a stream with an empty block.
    EXPECT_EQ(CompressUtil::Deflate(""), "");
    EXPECT_EQ(CompressUtil::InFlate(""), "");
}

TEST(Compression, WritesRawDeflateOfAtMostOneMegabyte) {
    // The length is given because the last byte is zero and a plain literal would end before it.
    // Nothing stands before or after the raw stream, neither a header nor a checksum.
    EXPECT_EQ(CompressUtil::Deflate("a"), std::string("\x4B\x04\x00", 3));
    EXPECT_NO_THROW(CompressUtil::Deflate(std::string(1 << 20, 'a')));
    // The limit counts the bytes that go in: this text would pack to a tiny fraction of a megabyte
    // and is refused all the same.
    EXPECT_THROW(CompressUtil::Deflate(std::string((1 << 20) + 1, 'a')), DataError);
}

TEST(Compression, RefusesDamagedAndCutData) {
    const std::string packed = CompressUtil::GZipEncode(std::string(100'000, 'x') + "end");
    std::string damaged = packed;
    damaged[damaged.size() / 2] ^= 0x55;
    EXPECT_THROW(CompressUtil::GZipDecode(damaged), DataError);
    // A gzip member ends with eight bytes of checksum and length, so cutting nine also takes the
    // last byte of the packed data.
    EXPECT_THROW(CompressUtil::GZipDecode(packed.substr(0, packed.size() - 9)), DataError);
    EXPECT_THROW(CompressUtil::GZipDecode("no gzip at all"), DataError);
    // InFlate expects raw deflate. The first byte of gzip, 0x1F, would announce block type 3
    // there, which does not exist.
    EXPECT_THROW(CompressUtil::InFlate(packed), DataError);
}

TEST(Compression, ReadsEveryMemberOfAGzipStream) {
    using namespace CompressUtil;
    const std::string first = GZipEncode("悟空"), second = GZipEncode(std::string(100'000, 'x'));
    // Compared inside EXPECT_TRUE, so that a failure does not print a hundred thousand characters.
    EXPECT_TRUE(GZipDecode(first + second + first) == "悟空" + std::string(100'000, 'x') + "悟空");
    EXPECT_EQ(GZipDecode(first + "\0\0\0"s), "悟空") << "zeros only fill a block";
    EXPECT_THROW(GZipDecode(first + second.substr(0, 30)), DataError);
    EXPECT_THROW(GZipDecode(first + "no member"), DataError);
    // Each member unpacks to 100,000 bytes and would pass alone; the sum of 200,000 is over the
    // limit.
    EXPECT_THROW(GZipDecode(second + second, 150'000), DataError) << "the limit is for all together";
}

TEST(Compression, StopsAtTheLimitOfWhatIsUnpacked) {
    const std::string text(100'000, 'x');
    // The limit is inclusive: exactly 100,000 bytes pass, and one less in the limit throws.
    EXPECT_EQ(CompressUtil::GZipDecode(CompressUtil::GZipEncode(text), text.size()), text);
    EXPECT_THROW(CompressUtil::GZipDecode(CompressUtil::GZipEncode(text), text.size() - 1), DataError);
    EXPECT_THROW(CompressUtil::InFlate(CompressUtil::Deflate(text), text.size() - 1), DataError);
}

TEST(TextsFromOutside, AreReadInTheEncodingThatTheirMarkNames) {
    using enum Encoding;
    // A mark at the start beats the assumed encoding, which counts only without one: 9F 60 is then
    // read as 0x609F. FF FE 00 00 has to be tried before FF FE, or UTF-32 would pass for UTF-16
    // that begins with a zero. The last case is 0x110000, one past the highest code point. The
    // suffix s keeps the zero bytes inside the literals.
    const struct {
        std::string bytes;
        Encoding assumed;
        const char* text;
    } cases[] = {
        {"\xEF\xBB\xBF悟", UTF16LE, "悟"},
        {"\x9F\x60"s, UTF16LE, "悟"},
        {"\xFE\xFF\x60\x9F\xD8\x3D\xDE\x00"s, UTF8, "悟😀"},
        {"\xFF\xFE\x3D\xD8\x41\x00\x42"s, UTF8, "\uFFFDA\uFFFD"}, // half a pair, and half a unit
        {"\xFF\xFE\x00\x00\x00\xF6\x01\x00"s, UTF8, "😀"},
        {"\x00\x11\x00\x00"s, UTF32BE, "\uFFFD"},
    };
    for (const auto& [bytes, assumed, text] : cases)
        EXPECT_EQ(CompressUtil::InFlate(CompressUtil::Deflate(bytes), assumed), text);
    EXPECT_EQ(CompressUtil::FromBase64("Yf8="), "a\uFFFD");
}

TEST(TextsFromOutside, AreWholeCharacters) {
    EXPECT_EQ(CompressUtil::ToUtf8String("\xEF\xBB\xBF悟空"), "悟空");
    // The literal is split because a hex escape swallows all hex digits that follow, and b is one.
    // The cut character at the end gives one U+FFFD for each of its two bytes.
    EXPECT_EQ(CompressUtil::ToUtf8String("a\xFF"
                                         "b\xE6\x82"),
        "a\uFFFD"
        "b\uFFFD\uFFFD");
    // An overlong slash and an encoded surrogate: none of the five bytes is accepted, so five
    // marks come out.
    EXPECT_EQ(CompressUtil::ToUtf8String("\xC0\xAF\xED\xA0\x80"), "\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD");
}

TEST(Lists, AreJoinedDrawnAndTakenApart) {
    EXPECT_EQ(Implode(std::vector{3, 5, 8}, ";"), "3;5;8");
    EXPECT_EQ(Implode(std::vector<std::string>{}, ";"), "");
    EXPECT_EQ(Implode(std::vector{65.5f, 66.f}, ";"), "65.5;66");
    // An empty optional keeps its place between the separators.
    EXPECT_EQ(Implode(std::vector<std::optional<int>>{1, {}, 3}, ";"), "1;;3");
    EXPECT_EQ(RandomItem(std::vector{7}), 7);
    EXPECT_THROW(RandomItem(std::vector<int>()), std::logic_error);
    const std::vector<int> items{1, 2, 3, 4};
    auto shuffled = Random(items);
    // The order is random, so sorting shows that no item was lost or doubled.
    std::ranges::sort(shuffled);
    EXPECT_EQ(shuffled, items);
    // The count is held between zero and the size of the list: of four items, 2 gives two, 10
    // gives four and -1 gives none.
    EXPECT_EQ(Random(items, 2).size(), 2u);
    EXPECT_EQ(Random(items, 10).size(), 4u);
    EXPECT_EQ(Random(items, -1).size(), 0u);
    EXPECT_EQ(Deconstruct<4>(std::vector{0.5f, 2.f}), (std::array{0.5f, 2.f, 0.f, 0.f}));
}

TEST(Lists, AreChangedInPlace) {
    std::vector<int> items{7, 1, 7};
    // items[0] is itself overwritten with 9 first. If Replace compared with the reference
    // afterwards, it would miss the 7 at the end.
    EXPECT_EQ(Replace(items, items[0], 9), (std::vector{9, 1, 9})) << "the old item may be one of the list";
    // Items match where the comparer returns 0: 11 and 1 share their last digit, so the 1 becomes
    // 2.
    EXPECT_EQ(Replace(items, 11, 2, [](int a, int b) { return a % 10 - b % 10; }), (std::vector{9, 2, 9}));
    ForEachRefRW(items, [&](int& item) {
        // The increment is done before AddRange, which may move the vector's storage and leave
        // item dangling. The walk goes on into the added items, hence 21 and 31.
        if (item++ == 2) AddRange(items, std::vector{20, 30});
    });
    EXPECT_EQ(items, (std::vector{10, 3, 10, 21, 31}));
}

TEST(Dates, AreReadInTheirOwnZoneOrThatOfTheDevice) {
    Clock::drive(0, 8 * 3600);
    constexpr std::int64_t midnight = 1704124800; // of the 2nd of January 2024 in Beijing
    // The first two texts name no zone and take the eight hours set above. The last is 11:00 plus
    // five hours, 16:00 UTC, and its fraction of a second is dropped.
    for (const char* text : {"2024-01-02", "2024/1/2 0:00", "2024-01-01T16:00:00Z", "2024-01-01 11:00:00.9-05:00"}) {
        const auto date = DateTime::TryParse(text);
        ASSERT_TRUE(date) << text;
        EXPECT_EQ(DateTimeExtension::ToUnixTimeStamp(*date), midnight) << text;
    }
    for (const char* text : {"", "2023-02-29", "2024-01-02 25:00", "2024-01-02 soon"})
        EXPECT_FALSE(DateTime::TryParse(text)) << text;
    const DateTime local = DateTimeExtension::FromUnixStamp(midnight);
    EXPECT_EQ(local.offset, 8 * 3600);
    EXPECT_EQ(DateTimeExtension::tsDay(local), tsDay(midnight));
}

TEST(Days, BeginAtMidnightInBeijing) {
    EXPECT_EQ(tsDay(0), 0);
    // Days are counted with eight hours added: 16 hours after the epoch in UTC is the first
    // midnight in Beijing.
    EXPECT_EQ(tsDay(16 * 3600), 1);
    const std::int64_t midnight = 1704124800; // 2024-01-01 16:00:00 UTC
    EXPECT_EQ(tsDay(midnight) - tsDay(midnight - 1), 1);
}

TEST(Numbers, RoundHalvesToTheEvenOne) {
    EXPECT_EQ(MathHelper::Round_i4(2.5), 2);
    EXPECT_EQ(MathHelper::Round_i4(-3.5), -4);
    // Bit 31 is the sign bit of an int, so it has to be read back correctly from a negative
    // number.
    EXPECT_TRUE(BitsUtil::Bit(BitsUtil::SetBitValue(0, 31, true), 31));
    EXPECT_EQ(BitsUtil::SetBitValue(5, 0, false), 4);
}

TEST(FileHeaders, KeepTheirMagicLowestByteFirst) {
    FileHeader header;
    header.setMagicBytes(int(0x84030201));
    EXPECT_EQ(header.mg[0], 1);
    EXPECT_EQ(header.mg[3], 0x84);
    EXPECT_EQ(header.MagicBytes(), int(0x84030201));
    header.verYear = 24, header.prereseved = 0x80;
    // The magic fills the low four bytes, verYear 24 is 0x18 in the fifth and prereseved is the
    // highest.
    EXPECT_EQ(std::uint64_t(header.asLong()), 0x80000018'84030201u);
    EXPECT_EQ(FileHeader::fromLong(header.asLong()), header);
}

TEST(Base64, GivesBackTextsAndRefusesOthers) {
    using namespace CompressUtil;
    EXPECT_EQ(ToBase64("悟空"), "5oKf56m6");
    for (const char* text : {"", "a", "ab", "abc", "悟空"})
        for (const bool deflated : {false, true}) EXPECT_EQ(FromBase64(ToBase64(text, deflated), deflated), text);
    // In turn: an incomplete group, padding before a letter, a space, a single letter that holds
    // just six bits, and bytes outside the alphabet.
    for (const char* wrong : {"a", "ab=c", "ab c", "a===", "悟空"}) EXPECT_THROW(FromBase64(wrong), DataError) << wrong;
}

TEST(Digits, AreCutFromEitherEnd) {
    struct Case {
        int number, start, length, digits;
    };
    // Positions count from zero at the highest digit, and a negative start counts from the end. A
    // negative length takes the digits before the start: from 6, -2 gives the fifth and sixth
    // digit, 56.
    for (const Case& c : {Case{123456, 1, 2, 23}, Case{123456, -2, 2, 56}, Case{123456, 6, -2, 56}, Case{1201, 0, 1, 1},
             Case{1201, 1, 2, 20}})
        EXPECT_EQ(BitsUtil::XSlice(c.number, c.start, c.length), c.digits) << c.start << " " << c.length;
}

namespace notes {

struct Note {
    std::string text;
    FIELDS(text)

    std::string ToString() const { return text; }
};

}

TEST(Records, TravelAsDeflatedJson) {
    const notes::Note note{"悟空"};
    EXPECT_EQ(CompressUtil::InFlate(JsonHelper::Serialize(note)), R"({"text":"悟空"})");
    std::stringstream stream;
    JsonHelper::Serialize(stream, note);
    EXPECT_EQ(JsonHelper::Deserialize<notes::Note>(stream).text, "悟空");
    // Deserialize takes deflated input, so readable JSON is refused.
    EXPECT_THROW(JsonHelper::Deserialize<notes::Note>(R"({"text":"plain"})"), DataError);
    EXPECT_EQ(LogHelper::FormatValue(note), "notes::Note: 悟空");
}
