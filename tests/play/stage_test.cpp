#include "play.h"

#include "battle/stage/battle_entry.h"
#include "stages/stage_player.h"
#include "start/scenes.h"

#include <cstdio>

using namespace Stages;

// Stages of the sample game, played to their end.
class Stage : public PlayTest {
protected:
    void SetUp() override {
        PlayTest::SetUp();
        defineScenes();
        defineBattleScene();
    }

    // With a picture every 20 seconds.
    PlayedStage play(int stage, const Habits& habits) {
        enterStage(stage);
        const std::string name = "stage_" + std::to_string(stage) + (habits.thinks ? "_good_" : "_");
        const PlayedStage played = playStage(habits, [&](int second) {
            if (habits.walks && second % 20 == 19) picture(name + std::to_string(second));
        });
        std::printf("stage %d %s\n", stage, played.text().c_str());
        return played;
    }
};

TEST_F(Stage, ANewPlayerWinsTheFirstOne) {
    const PlayedStage played = play(1, {});
    EXPECT_TRUE(played.won);
    EXPECT_GE(played.level, 5);
    EXPECT_GE(played.seconds, 150);
    EXPECT_LE(played.seconds, 300);
}

TEST_F(Stage, WhoStandsStillLosesIt) {
    const PlayedStage played = play(1, {.walks = false});
    EXPECT_FALSE(played.won);
    EXPECT_EQ(played.health, 0);
}

TEST_F(Stage, GoodChoicesWinTheThirdOne) {
    const PlayedStage played = play(3, {.thinks = true});
    EXPECT_TRUE(played.won);
    EXPECT_GE(played.level, 8);
}
