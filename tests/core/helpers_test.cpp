#include "core/collections.h"
#include "core/compress.h"
#include "core/data_error.h"
#include "core/dates.h"
#include "core/file_header.h"
#include "core/numbers.h"
#include "core/platform.h"

#include <gtest/gtest.h>

TEST(Compression, GivesBackWhatWentIn) {
    const std::string text = "悟空 fights " + std::string(3 << 20, 'x');
    EXPECT_EQ(CompressUtil::GZipDecode(CompressUtil::GZipEncode(text)), text);
    const std::string noise = [] {
        std::string bytes;
        for (unsigned i = 0, x = 1; i < 1 << 20; ++i) bytes += char((x = x * 1664525 + 1013904223) >> 24);
        return bytes;
    }();
    EXPECT_EQ(CompressUtil::InFlate(CompressUtil::Deflate(noise)), noise);
    EXPECT_EQ(CompressUtil::Deflate(""), "");
    EXPECT_EQ(CompressUtil::InFlate(""), "");
}

TEST(Compression, WritesRawDeflateOfAtMostOneMegabyte) {
    EXPECT_EQ(CompressUtil::Deflate("a"), std::string("\x4B\x04\x00", 3));
    EXPECT_NO_THROW(CompressUtil::Deflate(std::string(1 << 20, 'a')));
    EXPECT_THROW(CompressUtil::Deflate(std::string((1 << 20) + 1, 'a')), DataError);
}

TEST(Compression, RefusesDamagedAndCutData) {
    const std::string packed = CompressUtil::GZipEncode(std::string(100'000, 'x') + "end");
    std::string damaged = packed;
    damaged[damaged.size() / 2] ^= 0x55;
    EXPECT_THROW(CompressUtil::GZipDecode(damaged), DataError);
    EXPECT_THROW(CompressUtil::GZipDecode(packed.substr(0, packed.size() - 9)), DataError);
    EXPECT_THROW(CompressUtil::GZipDecode("no gzip at all"), DataError);
    EXPECT_THROW(CompressUtil::InFlate(packed), DataError);
}

TEST(TextsFromOutside, AreWholeCharacters) {
    EXPECT_EQ(CompressUtil::ToUtf8String("\xEF\xBB\xBF悟空"), "悟空");
    EXPECT_EQ(CompressUtil::ToUtf8String("a\xFF"
                                         "b\xE6\x82"),
        "a\uFFFD"
        "b\uFFFD\uFFFD");
    EXPECT_EQ(CompressUtil::ToUtf8String("\xC0\xAF\xED\xA0\x80"), "\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD");
}

TEST(Lists, AreJoinedDrawnAndTakenApart) {
    EXPECT_EQ(Implode(std::vector{3, 5, 8}, ";"), "3;5;8");
    EXPECT_EQ(Implode(std::vector<std::string>{}, ";"), "");
    const std::vector<int> items{1, 2, 3, 4};
    auto shuffled = Random(items);
    std::ranges::sort(shuffled);
    EXPECT_EQ(shuffled, items);
    EXPECT_EQ(Random(items, 2).size(), 2u);
    EXPECT_EQ(Random(items, 10).size(), 4u);
    EXPECT_EQ(Random(items, -1).size(), 0u);
    EXPECT_EQ(Deconstruct<4>(std::vector{0.5f, 2.f}), (std::array{0.5f, 2.f, 0.f, 0.f}));
}

TEST(Days, BeginAtMidnightInBeijing) {
    EXPECT_EQ(tsDay(0), 0);
    EXPECT_EQ(tsDay(16 * 3600), 1);
    const std::int64_t midnight = 1704124800; // 2024-01-01 16:00:00 UTC
    EXPECT_EQ(tsDay(midnight) - tsDay(midnight - 1), 1);
}

TEST(Numbers, RoundHalvesToTheEvenOne) {
    EXPECT_EQ(MathHelper::Round_i4(2.5), 2);
    EXPECT_EQ(MathHelper::Round_i4(-3.5), -4);
    EXPECT_TRUE(BitsUtil::Bit(BitsUtil::SetBitValue(0, 31, true), 31));
    EXPECT_EQ(BitsUtil::SetBitValue(5, 0, false), 4);
}

TEST(FileHeaders, KeepTheirMagicLowestByteFirst) {
    FileHeader header;
    header.setMagicBytes(int(0x84030201));
    EXPECT_EQ(header.mg[0], 1);
    EXPECT_EQ(header.mg[3], 0x84);
    EXPECT_EQ(header.MagicBytes(), int(0x84030201));
}

TEST(Texts, LoseWhatAPatternFinds) { EXPECT_EQ(Utils::RegReplace("牛魔王(三)阶(狂)", "\\(.*\\)", ""), "牛魔王"); }

TEST(Base64, GivesBackTextsAndRefusesOthers) {
    using namespace CompressUtil;
    EXPECT_EQ(ToBase64("悟空"), "5oKf56m6");
    for (const char* text : {"", "a", "ab", "abc", "悟空"})
        for (const bool deflated : {false, true}) EXPECT_EQ(FromBase64(ToBase64(text, deflated), deflated), text);
    for (const char* wrong : {"a", "ab=c", "ab c", "a===", "悟空"}) EXPECT_THROW(FromBase64(wrong), DataError) << wrong;
}

TEST(Digits, AreCutFromEitherEnd) {
    struct Case {
        int number, start, length, digits;
    };
    for (const Case& c : {Case{123456, 1, 2, 23}, Case{123456, -2, 2, 56}, Case{123456, 6, -2, 56}, Case{1201, 0, 1, 1},
             Case{1201, 1, 2, 20}})
        EXPECT_EQ(BitsUtil::XSlice(c.number, c.start, c.length), c.digits) << c.start << " " << c.length;
}
