/*
 * Checks how table cells, which are plain texts, become numbers, lists, pairs, enums and small
 * fixed arrays. Two manners run through it: the list readers of Parser leave out pieces that do
 * not fit, while Parse throws a DataError and TryParse returns nothing. Lists are kept per text
 * and shared between Parsers. Numbers are read the same way whatever locale the process has set.
 */
#include "core/date_time.h"
#include "core/fixed_arrays.h"
#include "core/formats/data_error.h"
#include "core/texts/enum_names.h"
#include "core/texts/exact_values.h"
#include "core/texts/str_parser.h"

#include <algorithm>
#include <clocale>
#include <gtest/gtest.h>

using StrParser::IntPairs;
using StrParser::Parser;

TEST(Cells, AreReadAsLists) {
    // Left out are the empty piece, x, 12.0, 4a and the number too large for an int. Spaces around
    // a number and a leading plus are accepted.
    EXPECT_EQ(Parser("1,,2,x, 3,12.0,4a,+5,-6,99999999999").CommaInt(), (std::vector{1, 2, 3, 5, -6}));
    EXPECT_EQ(Parser("1.5,2,x,1e2,nan").CommaFloat(), (std::vector{1.5f, 2.f, 100.f}));
    // A piece needs exactly two numbers: 9 has too few and 1:2:3 too many.
    EXPECT_EQ(Parser("3:50,7:20,9,1:2:3").ColonIntTuplesSeperatedWithComma(), (IntPairs{{3, 50}, {7, 20}}));
    EXPECT_EQ(Parser("2,1;5,3;").CommaSemicolon_IntTuples(), (IntPairs{{2, 1}, {5, 3}}));
    EXPECT_EQ(Parser("1_2").UnderScore_int(), (std::vector{1, 2}));
    EXPECT_TRUE(Parser("1_2").CommaInt().empty());
    EXPECT_TRUE(Parser("").CommaInt().empty());
    EXPECT_TRUE(Parser("").CommaSemicolon_IntTuples().empty());
}

TEST(Cells, GiveEveryReaderTheSameList) {
    const std::vector<int>* first = &Parser("8,9").CommaInt();
    Parser("8,9").CommaFloat();
    // A new Parser with a text built at run time gets the very same list. So the text's content is
    // the key, and the list outlives the Parser that first asked for it.
    EXPECT_EQ(&Parser(std::string("8,") + "9").CommaInt(), first);
}

TEST(Cells, AreReadWithAPointWhateverTheLocale) {
    // Copied into a string, because a later setlocale may overwrite what the pointer refers to.
    const std::string before = setlocale(LC_ALL, nullptr);
    // Stops at the first locale that the machine has and leaves it switched on for the checks
    // below.
    const bool hasComma = std::ranges::any_of(std::vector{"de_DE.UTF-8", "fr_FR.UTF-8", "es_ES.UTF-8", "ru_RU.UTF-8"},
        [](const char* name) { return setlocale(LC_ALL, name); });
    EXPECT_EQ(StrParser::TryParse<float>(" 1.5 "), 1.5f);
    EXPECT_EQ(StrParser::TryParse<double>("12,000.25"), 12000.25);
    // Put back before the skip, which leaves the function. The checks have run by then, but
    // without a decimal comma they prove little.
    setlocale(LC_ALL, before.c_str());
    if (!hasComma) GTEST_SKIP() << "this machine has no locale with a decimal comma";
}

TEST(Cells, RefuseWhatIsNoNumber) {
    EXPECT_EQ(StrParser::Parse<int>(" 12 "), 12);
    for (const char* text : {"12.0", "", "1 2", "0x5", "3000000000", "--1", "+-1"})
        EXPECT_THROW(StrParser::Parse<int>(text), DataError) << text;
    EXPECT_EQ(StrParser::TryParse<std::uint8_t>("256"), std::nullopt);
    EXPECT_EQ(StrParser::Parse<bool>(" TRUE "), true);
    // Texts keep their empty pieces, unlike numbers, yet an empty text gives no piece at all.
    EXPECT_EQ(StrParser::Explode<std::string>("a;;b", ';'), (std::vector<std::string>{"a", "", "b"}));
    EXPECT_TRUE(StrParser::Explode<std::string>("", ';').empty());
}

TEST(Cells, AreCutAtSeparatorsOfAnyLength) {
    // The pieces are 1, 2|3, an empty one and 4. A single bar does not separate, so 2|3 is no
    // number and is left out.
    EXPECT_EQ(StrParser::Explode<int>("1||2|3||||4", "||"), (std::vector{1, 4}));
    EXPECT_EQ(Parser("1=>2、3=>4").TuplesX<int>("、", "=>"), (IntPairs{{1, 2}, {3, 4}}));
    // An empty separator would match everywhere, so it yields nothing instead of a loop without
    // end.
    EXPECT_TRUE(StrParser::Explode<int>("1", "").empty());
}

TEST(Cells, HoldValuesThatNoNumberTypeDoes) {
    using StrParser::TryParse;
    EXPECT_EQ(TryParse<BigInteger>(" -00123456789012345678901 "), (BigInteger{true, "123456789012345678901"}));
    // Zero has no sign, or two equal values would compare as different.
    EXPECT_EQ(TryParse<BigInteger>("-0"), BigInteger());
    // The digits are held as one whole number with a count of decimal places: 101250 with 2 is
    // 1012.50, and the last zero is kept.
    EXPECT_EQ(TryParse<Decimal>("1,012.50"), (Decimal{{false, "101250"}, 2}));
    // More nines than 96 bits hold, so the value is rounded up to 10, held as 10^28 with 27
    // places.
    EXPECT_EQ(TryParse<Decimal>("9.99999999999999999999999999999"), (Decimal{{false, "1" + std::string(28, '0')}, 27}));
    const auto guid = TryParse<Guid>("{00112233-4455-6677-8899-AABBCCDDEEFF}");
    ASSERT_TRUE(guid);
    EXPECT_EQ(guid->bytes[10], 0xAA);
    EXPECT_EQ(guid, TryParse<Guid>("00112233445566778899aabbccddeeff"));
    // No text fits any of the three types; the last has the right digits, but its first hyphen is
    // one place too early.
    for (const char* text : {"", "-", ".", "1e3", "0011223-34455-6677-8899-AABBCCDDEEFF"})
        EXPECT_FALSE(TryParse<BigInteger>(text) || TryParse<Decimal>(text) || TryParse<Guid>(text)) << text;
    EXPECT_FALSE(TryParse<Decimal>("79228162514264337593543950336")) << "one more than 96 bits hold";
    EXPECT_THROW(StrParser::Parse<DateTime>("today"), DataError);
}

TEST(Shares, AreEqualForIdsWithoutOne) {
    // Places count from one.
    const auto at = [](const char* text, int place) { return Fixed16Int2s::Parse(text)[place]; };
    EXPECT_EQ(at("1001:30,1002:70", 2), Int2(1002, 70));
    // Three ids without a share get 100 / 3 each, cut to 33.
    EXPECT_EQ(at("1001,1002,1003", 3), Int2(1003, 33));
    EXPECT_EQ(at("7:x", 1), Int2(7, 0));
    EXPECT_EQ(at("5,,6", 2), Int2(0, 100));
    // The share is 100 / 17 = 5, so the seventeenth id still counts in the division although there
    // is no place for it.
    EXPECT_EQ(at("1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17", 16), Int2(16, 5));
    EXPECT_EQ(at("5", 17), Int2());
}

TEST(FixedArrays, CountFromOneAndIgnoreOtherPlaces) {
    // Seven values for six places: the last one, 8, is dropped.
    Int6 skills = Int6::FromList(std::vector{5, 9, 1, 2, 3, 4, 8});
    skills.set(7, 100);
    skills.set(0, 100);
    EXPECT_EQ(skills[6], 4);
    // Reading outside 1 to 6 gives zero, and the two writes above changed nothing.
    EXPECT_EQ(skills[0] + skills[7], 0);
    EXPECT_EQ(std::vector<int>(skills.begin(), skills.end()), (std::vector{5, 9, 1, 2, 3, 4}));
}

// Windy follows rainy and is 5. The narrow type matters below: 9 has no name but fits, while 300
// does not fit.
ENUM(Weather, std::uint8_t, sunny, rainy = 4, windy);
FLAGS(Target, int, none = 0, hero = 1, monster = 2, boss = 4, all = 7);

TEST(EnumCells, TakeNamesAndNumbers) {
    EXPECT_EQ(parseEnum<Weather>(" windy "), Weather::windy);
    EXPECT_EQ(parseEnum<Weather>("9"), Weather(9));
    // Names must match in case, and a plain enum takes no list, so even a trailing comma is
    // refused.
    for (const char* text : {"300", "Windy", "", "windy,", "12a"}) EXPECT_EQ(parseEnum<Weather>(text), std::nullopt);
    EXPECT_EQ(parseEnum<Target>("hero, boss"), Target::hero | Target::boss);
    EXPECT_EQ(enumText(Target::hero | Target::boss), "hero, boss");
    // A name for the whole value wins over the names of its parts, 1, 2 and 4.
    EXPECT_EQ(enumText(Target::all), "all");
    EXPECT_EQ(enumText(Weather(9)), "9");
    EXPECT_EQ(Parser("Rainy").AsEnum(Weather::windy), Weather::windy);
    EXPECT_EQ(Parser("windy,x,0").CommaEnum<Weather>(), (std::vector{Weather::windy, Weather::sunny}));
    EXPECT_EQ(Enum_Ext::i4(Enum_Ext::ToEnum(200, Weather::rainy)), 200);
    // Cut to eight bits, 300 would turn into 44; the fallback is returned instead.
    EXPECT_EQ(Enum_Ext::ToEnum(300, Weather::rainy), Weather::rainy);
}

TEST(StrParser, TextsComeInPiecesAndPairs) {
    using Texts = std::vector<std::string>;
    EXPECT_EQ(Parser("a,,b").CommaString(), (Texts{"a", "", "b"}));
    // One empty text, whereas Explode gives an empty list for the same input.
    EXPECT_EQ(Parser("").UnderScore_str(), Texts{""});
    // Pieces without exactly two texts are left out, but a lone comma is a valid pair of empty
    // ones.
    EXPECT_EQ(
        Parser("a,b;c;d,e,f;,").CommaSemicolon_StringTuples(), (StrParser::Pairs<std::string>{{"a", "b"}, {"", ""}}));
    EXPECT_EQ(Parser("1.5_x_2").UnderScore_float(), (std::vector<float>{1.5f, 2}));
    EXPECT_EQ(Parser("2.5").Double(), 2.5);
    EXPECT_THROW(Parser("").Float(), DataError);
}
