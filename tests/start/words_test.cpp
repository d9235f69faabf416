/*
 * Checks the search for forbidden words and the random names. Init() loads the words,
 * DetectIllegalWords() maps the start of each find to its length, and Filter() masks the finds.
 */
#include "start/illegal_word_detection.h"
#include "start/sens_word_filter.h"

#include "engine/files/files.h"

#include <gtest/gtest.h>

using Found = std::map<int, int>;

TEST(IllegalWords, AreFoundWhateverStandsBetweenTheirCharacters) {
    // This must come before Init(), since the list is static and stays loaded.
    EXPECT_EQ(IllegalWordDetection::DetectIllegalWords("ab"), Found{}) << "no list yet";
    IllegalWordDetection::Init({"ab", "abc", "cd", "x", "", "坏人", "e f", "0123456789", "Up"});
    struct Case {
        const char* text;
        Found found;
    };
    // Positions and lengths are in UTF-16 units, so the emoji takes two and 坏人 after it starts at
    // 2. Signs between the letters are skipped but counted: "a b" has length 3. A digit breaks the
    // word, as in "a1b", and case does not matter.
    for (const Case& c : {
             Case{"xaby", {{0, 1}, {1, 2}}},
             Case{"a b", {{0, 3}}},
             Case{"A-B", {{0, 3}}},
             Case{"a1b", {}},
             Case{"abc", {{0, 2}}}, // the shorter word
             Case{"e f", {}},       // a listed word with a sign in it is never found
             Case{"他是坏★人", {{2, 3}}},
             Case{"😀坏人", {{2, 2}}},
             Case{"-0123456789-", {{1, 10}}},
             Case{"uP", {{0, 2}}},
             Case{"", {}},
         })
        EXPECT_EQ(IllegalWordDetection::DetectIllegalWords(c.text), c.found) << c.text;
    EXPECT_EQ(IllegalWordDetection::Filter("yaby😀坏人", "*"), "y**y😀**");
    EXPECT_EQ(IllegalWordDetection::Filter("Good", "*"), "Good");
}

TEST(Names, AreJoinedFromThreeLists) {
    Files::setFolders(testing::TempDir(), ASSETS_DIR);
    NameHelper::Init();
    for (int i = 0; i < 50; ++i) {
        const std::string name = NameHelper::GetRandomName();
        // Nine bytes are three Chinese characters in UTF-8, one from each list at the least.
        EXPECT_GE(name.size(), 9u);
        EXPECT_EQ(name.find("、"), name.npos);
    }
}
