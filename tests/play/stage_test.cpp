#include "play.h"
#include "stage_player.h"

#include "battle/stage/battle_entry.h"
#include "start/scenes.h"

#include <cstdio>

// Stages of the sample game, played to their end.
class Stage : public PlayTest {
protected:
    void SetUp() override {
        PlayTest::SetUp();
        defineScenes();
        defineBattleScene();
    }

    static PlayedStage play(int stage, const Habits& habits) {
        enterStage(stage);
        const PlayedStage played = playStage(habits);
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
