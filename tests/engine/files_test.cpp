/*
 * Checks files, preferences and secrets against a real folder below the temporary directory, made
 * afresh for each test and removed after it. Files::setFolders decides where the data goes, and
 * preferences and secrets follow that choice.
 */
#include "engine/files/files.h"

#include <filesystem>
#include <gtest/gtest.h>

class FilesTest : public testing::Test {
protected:
    const std::string folder = testing::TempDir() + "files_test";
    void SetUp() override {
        // Clears what a run that broke off may have left, since the tests count on an empty
        // folder.
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Files::setFolders(folder, SOURCE_DIR);
    }
    void TearDown() override { std::filesystem::remove_all(folder); }
};

TEST_F(FilesTest, ANameNeverLeavesItsFolder) {
    for (const char* name : {"", "/etc/passwd", "..", "a/../../b", "a//b", "./a", "a\\..\\b", "a/"})
        EXPECT_FALSE(Files::isPlainName(name)) << name;
    // The name ..a passes because a part is refused for being exactly two dots, not for beginning
    // with them.
    for (const char* name : {"a", "a/b.txt", "..a", "祥云 (1).txt"}) EXPECT_TRUE(Files::isPlainName(name)) << name;
    EXPECT_FALSE(Files::write("../outside", "x"));
    // This path would lead back into the same folder, yet it is refused: the name is judged as
    // written, not by where it ends.
    EXPECT_FALSE(Files::read("../files_test/x"));
}

TEST_F(FilesTest, AWrittenFileReplacesTheOldOneWhole) {
    EXPECT_TRUE(Files::write("deep/er/file", "long old text"));
    // A null byte in front and a shorter length show that the size comes from the view, not from a
    // terminator, and that no tail of the old text remains.
    EXPECT_TRUE(Files::write("deep/er/file", std::string_view("\0n", 2)));
    EXPECT_EQ(Files::read("deep/er/file"), std::string("\0n", 2));
    EXPECT_EQ(Files::list("deep/er"), std::vector<std::string>{"file"}) << "nothing is left beside it";
    std::filesystem::create_directories(folder + "/taken");
    EXPECT_FALSE(Files::write("taken", "x")) << "a folder of that name stays";
    EXPECT_FALSE(Files::read("absent"));
}

TEST_F(FilesTest, PreferencesKeepWhatWasSet) {
    EXPECT_EQ(Preferences::getInt("mute"), 0);
    EXPECT_EQ(Preferences::getText("name"), "");
    Preferences::set("mute", -1);
    // A tab, a backslash followed by n, and a real line end: whatever form is stored has to tell
    // the last two apart.
    Preferences::set("name", "悟空\t\\n\n");
    Files::setFolders(folder + "/other", SOURCE_DIR);
    EXPECT_EQ(Preferences::getText("name"), "") << "another data folder has its own";
    Files::setFolders(folder, SOURCE_DIR);
    EXPECT_EQ(Preferences::getInt("mute"), -1);
    EXPECT_EQ(Preferences::getText("name"), "悟空\t\\n\n");
}

TEST_F(FilesTest, SecretsAreReadableByTheirOwnerAlone) {
    EXPECT_TRUE(Secrets::set("account", "s3cret"));
    EXPECT_EQ(Secrets::get("account"), "s3cret");
    const auto allowed = std::filesystem::status(folder + "/secrets/account").permissions();
    EXPECT_EQ(allowed, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    Secrets::clear("account");
    EXPECT_EQ(Secrets::get("account"), "");
}
