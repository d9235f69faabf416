/*
 * Checks how structs with FIELDS are read from JSON and written to it, how the JSON parser treats
 * odd and hostile input, and how OrderedMap keeps its order. Gem and Bag carry one field of each
 * kind that the tests need: numbers, text, lists, maps with number and enum keys, optional and
 * shared values, and raw Json. A text passes through Json::parse first and then fromJson, and
 * toJson goes the other way. Both steps report bad input as DataError.
 */
#include "core/formats/data_error.h"
#include "core/formats/fields.h"

#include <gtest/gtest.h>

// As a map key a slot is written as its number, so "2" is Helmet and renumbering would change the
// meaning of stored texts.
enum class Slot { None, Weapon, Helmet };

struct Gem {
    int predicateId = 0;
    bool isNew = true;
    FIELDS(predicateId, isNew)

    bool operator==(const Gem&) const = default;
};

struct Bag {
    int gold = 5;
    float rate = 0;
    std::string name = "nobody";
    std::vector<int> days;
    OrderedMap<int, Gem> gems;
    OrderedMap<Slot, int> worn;
    std::optional<int> price;
    std::shared_ptr<Gem> best;
    Json rest;
    // The order in this list is the order in the written JSON.
    FIELDS(gold, rate, name, days, gems, worn, price, best, rest)
};

TEST(Fields, AreFilledByNameAndKeepTheirOrder) {
    // Unknown names are skipped and absent ones keep the defaults of the struct: gold stays 5, and
    // the gem under "12" is {0, true}.
    const auto bag = fromJson<Bag>(Json::parse(R"({"unknown": [{}], "rate": 2, "days": [3, 1],
        "gems": {"70": {"predicateId": 9}, "12": {}}, "worn": {"2": 70}, "best": {"isNew": false}, "rest": {"a": 1}})"));
    EXPECT_EQ(bag.gold, 5);
    EXPECT_EQ(bag.rate, 2);
    EXPECT_EQ(bag.name, "nobody");
    EXPECT_EQ(bag.days, (std::vector{3, 1}));
    EXPECT_EQ(bag.gems, (OrderedMap<int, Gem>{{70, {9, true}}, {12, {0, true}}}));
    EXPECT_EQ(bag.worn.get(Slot::Helmet), 70);
    EXPECT_FALSE(bag.price);
    ASSERT_TRUE(bag.best);
    EXPECT_FALSE(bag.best->isNew);
    EXPECT_EQ(bag.rest["a"], Json(1));
}

TEST(Fields, AreWrittenInTheirOrderAndReadBack) {
    Bag bag;
    bag.rate = 0.1f;
    bag.name = "悟空 \"\n";
    // The index operator adds a Gem with its defaults, so isNew is written as true without being
    // set here.
    bag.gems[70].predicateId = 9;
    bag.worn[Slot::Weapon] = 70;
    const std::string text = toJson(bag).text();
    EXPECT_EQ(text,
        "{\"gold\":5,\"rate\":0.1,\"name\":\"悟空 \\\"\\n\",\"days\":[],"
        "\"gems\":{\"70\":{\"predicateId\":9,\"isNew\":true}},\"worn\":{\"1\":70},"
        "\"price\":null,\"best\":null,\"rest\":null}");
    // The texts are compared because Bag has no equality. Reading back also shows that null is
    // accepted for price, best and rest, though it is refused for gold.
    EXPECT_EQ(toJson(fromJson<Bag>(Json::parse(text))).text(), text);
}

TEST(Fields, SayWhichValueDoesNotFit) {
    // The complaint names the fields on the way down but not the map key, hence no 70 after gems.
    // The key 4294967297 is 2^32 + 1 and would silently become 1 if it were cut to 32 bits.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"gold": "many"})", "gold: is no number"},
        {R"({"gold": null})", "gold: is no number"},
        {R"({"gold": 3000000000})", "gold: is too large a number"},
        {R"({"gems": {"70": {"isNew": "yes"}}})", "gems: isNew: is neither true nor false"},
        {R"({"gems": {"4294967297": {}}})", "gems: has a key that is too large a number"},
        {R"({"worn": {"-2147483649": 1}})", "worn: has a key that is too large a number"},
        {R"({"days": 5})", "days: is no list"},
        {R"(7)", "is no object"},
    };
    for (const auto& [text, complaint] : cases) {
        try {
            fromJson<Bag>(Json::parse(text));
            // Reached only if nothing was thrown; without it, a value that is wrongly accepted
            // would pass unnoticed.
            ADD_FAILURE() << text;
        } catch (const DataError& error) {
            EXPECT_STREQ(error.what(), complaint);
        }
    }
}

TEST(Json, KeepsLargeWholeNumbers) {
    // The last number is 2^63 - 1, which a double cannot hold exactly, so whole numbers must not
    // pass through one.
    const char* text = "[30000000000,-30000000000,9223372036854775807]";
    EXPECT_EQ(Json::parse(text).text(), text);
}

TEST(Json, ReadsHalfAPairAsAnUnknownCharacter) {
    const std::pair<const char*, const char*> cases[] = {{R"("a\ud83d")", "a\uFFFD"},
        {R"("\ude00\ud83d\n")", "\uFFFD\uFFFD\n"}, {R"("\ud83d\ud83d\ude00")", "\uFFFD😀"}, {R"("\\ud83d")", "\\ud83d"}};
    for (const auto& [json, text] : cases) EXPECT_EQ(Json::parse(json), Json(text)) << json;
}

TEST(Json, RefusesWhatIsNotOneWholeText) {
    // The row of 100,000 open brackets must end in a DataError and not exhaust the stack.
    for (const std::string& text : {std::string(), std::string("{\"a\":1"), std::string("1 2"), std::string("{'a':1}"),
             std::string(100'000, '['), std::string("[1,]")})
        EXPECT_THROW(Json::parse(text), DataError) << text.substr(0, 20);
}

TEST(Json, RefusesMoreValuesThanMemoryHolds) {
    // Valid JSON of 1,000,001 values in about two megabytes, so it is refused for its size and not
    // for its form.
    std::string text = "[0";
    for (int i = 0; i < 1'000'000; ++i) text += ",0";
    EXPECT_THROW(Json::parse(text + "]"), DataError);
}

TEST(OrderedMap, KeepsItsOrderWhenEntriesGo) {
    OrderedMap<int, int> map{{5, 1}, {2, 2}, {9, 3}, {1, 4}};
    EXPECT_TRUE(map.erase(2));
    EXPECT_FALSE(map.erase(2));
    // A new key goes to the end, whatever its value and whatever gap erase left.
    map[7] = 5;
    EXPECT_EQ(map, (OrderedMap<int, int>{{5, 1}, {9, 3}, {1, 4}, {7, 5}}));
    // Key 1 moved from the fourth place to the third, and lookups must follow it there.
    EXPECT_EQ(*map.find(1), 4);
}
