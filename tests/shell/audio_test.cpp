/*
 * Checks which sounds are let through when many are asked for, and that each listed sound is used.
 * A listener on Audio writes down the names that get through, and the tests compare that list
 * after letting play time pass.
 */
#include "shell/resources/audio.h"
#include "shell/shell_fixture.h"

#include <filesystem>
#include <fstream>
#include <sstream>

class BattleSounds : public ShellTest {
protected:
    // The base has to be set up first; the listener is in place before the first sound can be
    // asked for.
    void SetUp() override {
        ShellTest::SetUp();
        Audio::listen([this](std::string_view sound) { heard.emplace_back(sound); });
        sounds = Object::create("Sounds")->add<AudioManager>();
    }
    void TearDown() override {
        // The listener holds this fixture by its address, so it has to go before the fixture does.
        Audio::listen({});
        ShellTest::TearDown();
    }

    // One after the other, in a twentieth of a second each.
    std::size_t castsHeardOf(int count) {
        heard.clear();
        for (int i = 0; i < count; ++i) {
            sounds->PlaySkillSound(6012);
            pass(0.05);
        }
        return heard.size();
    }

    AudioManager* sounds = nullptr;
    std::vector<std::string> heard;
};

TEST_F(BattleSounds, OneSoundsTenTimesInASecondOfPlay) {
    // Eleven casts fall at 0, 0.05 and so on up to 0.5 seconds, and the eleventh is silent.
    EXPECT_EQ(castsHeardOf(11), 10u);
    pass(0.3);
    EXPECT_EQ(castsHeardOf(1), 0u);
    // With the time scale at 0 these five seconds are no play time, so the cast after them is
    // still silent.
    Clock::setTimeScale(0);
    pass(5);
    EXPECT_EQ(castsHeardOf(1), 0u);
    Clock::setTimeScale(1);
    // Play time is now 0.55 + 0.3 + 0.05 + 0.2 = 1.1 seconds, and the first repeat was at 0.05.
    pass(0.2); // a second after the first that was repeated
    EXPECT_EQ(castsHeardOf(11), 10u);
}

TEST_F(BattleSounds, ABlowThatMeetsManyIsHeardOnce) {
    for (int i = 0; i < 9; ++i) sounds->PlayBeAttackSound(6012);
    EXPECT_EQ(heard.size(), 1u);
    pass(0.05);
    for (int i = 0; i < 2; ++i) sounds->PlayBeAttackSound(6012);
    EXPECT_EQ(heard.size(), 2u);
    pass(0.05);
    // Nine and two calls came before, eleven in all, though just two were heard. Counted by those
    // heard, this one would still sound.
    sounds->PlayBeAttackSound(6012);
    EXPECT_EQ(heard.size(), 2u) << "those that were not heard count too";
}

TEST_F(BattleSounds, OnlyHitsHaveACommonSound) {
    sounds->PlayBeAttackSound(6012);
    sounds->PlayBeAttackSound(4242);
    sounds->PlaySkillSound(4242);
    sounds->PlayDropItemSound(4242);
    EXPECT_EQ(heard, (std::vector<std::string>{"hit_ice", "hit_common"}));
}

TEST_F(BattleSounds, ATuneOfWindowsWaitsUntilTheyAreSilent) {
    Audio::open(true);
    Object::create("Windows")->add<UIAudioManager>();
    // A tune asked for under mute is not made up for when the mute ends, and an unknown one is
    // passed over, so nothing has been heard yet.
    SharedStaticAudioControl::SetMusicMute(1, false);
    UIAudioManager::PlayUIMusic("music_main");
    SharedStaticAudioControl::SetMusicMute(0, false);
    UIAudioManager::PlayUIMusic("no_tune");
    EXPECT_EQ(heard, std::vector<std::string>());
    UIAudioManager::PlayUISound("music_main");
    UIAudioManager::PlayUIMusic("music_login");
    // The name given does not matter: this ends the sound of music_main, which kept music_login
    // from starting. So music_battle can start next, and then keeps music_login out in its turn.
    UIAudioManager::StopUIMusic("music_login"); // whatever plays
    UIAudioManager::PlayUIMusic("music_battle");
    UIAudioManager::PlayUIMusic("music_login");
    EXPECT_EQ(heard, (std::vector<std::string>{"music_main", "music_battle"}));
    Audio::close();
}

TEST_F(ShellTest, EachSoundIsNamedByTheGame) {
    std::ostringstream game;
    // Empty files are skipped for a reason: streaming an empty buffer sets the fail bit of game,
    // and everything written after that would be lost.
    for (const char* folder : {SOURCE_DIR "/src", SOURCE_DIR "/assets/texts"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && entry.file_size()) game << std::ifstream(entry.path()).rdbuf();
    const std::string words = game.str();

    int sounds = 0;
    std::ifstream list(SOURCE_DIR "/assets/sound/SOUNDS.md");
    for (std::string line; std::getline(list, line);) {
        if (!line.starts_with("| ") || !line.ends_with(" s |")) continue;
        // The name runs from the third character to the next space, so "| hit_ice | ..." gives
        // hit_ice.
        const std::string name = line.substr(2, line.find(' ', 2) - 2);
        EXPECT_TRUE(Audio::has(name)) << name;
        EXPECT_TRUE(words.find('"' + name + '"') != words.npos || words.find(' ' + name) != words.npos) << name;
        ++sounds;
    }
    // If no line of the list had the expected form, the loop would check nothing and the test
    // would pass.
    EXPECT_GT(sounds, 0);
}
