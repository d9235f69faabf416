#include "battle/stage/stage_fixture.h"
#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/hit.h"
#include "battle/world/monsters/monster.h"
#include "battle/world/stage_requests.h"
#include "config/rows/plots.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/world/world.h"

#include <filesystem>
#include <fstream>

// What waves bring beside their crowds: bosses and their stories, events, and words.

class UI_TaskDialogWindow : public Component, public StoryDialog {
public:
    static inline int stage = 0;
    static inline BattleScreen::Action end;

    void Init(int, int stageIndex, BattleScreen::Action closeAC) override {
        EXPECT_EQ(stage, 0) << "the scene before is still being told";
        stage = stageIndex;
        end = std::move(closeAC);
    }
};
COMPONENT(UI_TaskDialogWindow)

namespace {

// Picks up a gold box in the very frame in which the fight's end is due.
struct LateFinder : Component {
    double at = 0;
    void frame() override {
        if (Clock::gameTime() < at) return;
        at = 1e9;
        GateManager::Instance().AddItem(102, 1);
    }
};

class StoryTest : public StageTest {
protected:
    void SetUp() override {
        StageTest::SetUp();
        const std::string folder = testing::TempDir() + "story_test";
        std::filesystem::create_directories(folder + "/windows");
        std::ofstream(folder + "/windows/UI_TaskDialogWindow.window") << "window UI_TaskDialogWindow\n";
        Files::addGameFolder(folder);
        UI_TaskDialogWindow::stage = 0;
    }
    void TearDown() override {
        showSpeech = {};
        Preferences::remove("kovu_storySkip");
        StageTest::TearDown();
    }

    static sm_plot closingLine() {
        sm_plot line;
        line.gateId = gateId;
        line.stage = 2;
        line.order = 1;
        return line;
    }
    // Until the stage has heard of the blow.
    static void strike(int monsterId, int damage) {
        battleWorld().each([&](Entity self, const MonsterData& monster) {
            if (monster.monsterTypeID == monsterId)
                battleWorld().next.add(self, SkillHitData{.skillDamageInfo = {.bossDamage = damage}});
        });
        pass(0.4);
    }
    // Goes through the scene that is being told; 0 when there is none.
    static int readStory() {
        const int stage = std::exchange(UI_TaskDialogWindow::stage, 0);
        EXPECT_EQ(Clock::timeScale() == 0, stage != 0) << "the fight waits for a story, and only then";
        if (stage) std::exchange(UI_TaskDialogWindow::end, {})();
        return stage;
    }
};

}

TEST_F(StoryTest, ABossIsHeldTellsItsStoryAndFallsInItsSecondForm) {
    waves = {bossWaveRow(1, 2001), bossWaveRow(2, 2002)};
    waves[0].condition = "BossHpLittleThanX:30";
    waves[0].plots = "3,4,0";
    waves[0].isBianshen = 1;
    waves[1].plots = "0,0,5";
    waves[1].isBianshen = 2;
    enter(bossRow(2001, 500), bossRow(2002, 800));
    screen.waits = true;
    pass(3.5);
    takeTold();
    strike(2001, 10);
    EXPECT_EQ(readStory(), 3);

    strike(2001, 1000);
    EXPECT_EQ(manager().GetBossHp(), 150);
    strike(2001, 1000);
    EXPECT_EQ(readStory(), 4);
    EXPECT_EQ(takeTold(), "transformation; ");
    strike(2001, 1000);
    EXPECT_EQ(readStory(), 0);
    EXPECT_EQ(wave(), 2);
    pass(3);
    screen.asked.at(0)();
    EXPECT_EQ(manager().GetBossHp(), 800);
    EXPECT_EQ(battleWorld().count<MonsterData>(), 1u);

    pass(0.5);
    strike(2002, 799);
    EXPECT_EQ(readStory(), 0);
    takeTold();
    strike(2002, 1);
    EXPECT_EQ(readStory(), 5);
    pass(3.5);
    EXPECT_EQ(readStory(), 0);
    EXPECT_TRUE(takeTold().ends_with("no boss; won; "));
    EXPECT_EQ(fighter().killedBossNum(), 1);
}

TEST_F(StoryTest, ADeadBossTakesNeitherBarNorFenceOfTheNextOne) {
    waves = {bossWaveRow(1, 2001), bossWaveRow(2, 2002)};
    sm_monster first = bossRow(2001, 300);
    first.death_repulse_distance = 4; // it takes its time to go
    enter(first, bossRow(2002, 500));
    pass(3.5);
    strike(2001, 300);
    ASSERT_EQ(wave(), 2);
    strike(2001, 50);
    pass(4);
    EXPECT_EQ(manager().GetBossHp(), 500);
    EXPECT_TRUE(BossFenceSystem::FenceInfo.bCreate);
    strike(2002, 100);
    EXPECT_EQ(manager().GetBossHp(), 400);
}

TEST_F(StoryTest, WhoClosesTheGameDuringTheLastStoryFightsTheLastWaveAgain) {
    enter(closingLine());
    manager().AddGold(7);
    manager().AddItem(1005, 1);
    pass(20.5);
    manager().AddGold(5);
    manager().AddItem(1006, 1);
    pass(12);
    ASSERT_EQ(UI_TaskDialogWindow::stage, 2);
    Scenes::shutDown();
    UI_TaskDialogWindow::stage = 0;
    Clock::setTimeScale(1);

    enterAgain();
    EXPECT_EQ(wave(), 3);
    EXPECT_EQ(manager().GetGold(), 7) << "the last wave pays once";
    ASSERT_EQ(fighter().item_Cache.size(), 1u);
    EXPECT_EQ(fighter().item_Cache[0].ToString(), "1005,1");
    takeTold();
    pass(12.5);
    EXPECT_EQ(readStory(), 2);
    EXPECT_EQ(takeTold(), "won; ");
    EXPECT_TRUE(SSR::Exist()) << "until the result is answered";
}

TEST_F(StoryTest, ABoxThatIsPickedUpLateIsOpenedBeforeTheLastStory) {
    enter(closingLine());
    takeTold();
    manager().Win();
    Object::create("Finder")->add<LateFinder>()->at = Clock::gameTime() + 2;
    pass(2.5);
    EXPECT_EQ(takeTold(), "box; ");
    EXPECT_EQ(UI_TaskDialogWindow::stage, 0);
    TimeManager::Instance().Resume(false);
    pass(0.5);
    EXPECT_EQ(readStory(), 2);
    EXPECT_EQ(takeTold(), "won; ");
}

TEST_F(StoryTest, EventsComeInTheirRhythmWhichCountsFromTheStartOfTheFight) {
    const auto secondsOf = [&](int waveId, int delay, int repeat, int chance) {
        waves = {waveRow(1, "CountSeconds:12"), waveRow(2, "CountSeconds:999")};
        waves[std::size_t(waveId - 1)].events = "7";
        enter(sm_wave_event{.eventId = 7, .delay = delay, .repeat = repeat, .chance = chance},
            sm_wave_event{.eventId = 8, .repeat = 9});
        std::vector<int> seconds;
        for (int second = 1; second <= 40; ++second) {
            WaveManager::Instance().CheckWaves(second);
            battleWorld().next.play();
            auto& sent = *battleWorld().find<Buffer<WaveEventItem>>();
            seconds.insert(seconds.end(), sent.size(), second);
            sent.clear();
        }
        leave();
        return seconds;
    };
    EXPECT_EQ(secondsOf(1, 5000, 3, 0), (std::vector{5, 10, 15})) << "it outlasts its wave";
    EXPECT_EQ(secondsOf(2, 5000, 2, 100), (std::vector{12, 17}));
    EXPECT_EQ(secondsOf(1, 5000, 0, 100), std::vector<int>{});
    const std::vector<int> byChance = secondsOf(1, 1000, 99, 50);
    EXPECT_NEAR(double(byChance.size()), 20, 15);
    EXPECT_EQ(secondsOf(1, 1000, 2, 50).size(), 2u) << "a miss uses up none of its times";
}

TEST_F(StoryTest, WordsAreSaidOnceInTheirWaveUnlessStoriesAreSkipped) {
    const auto line = [](int id, int stage, int waveId, int order, const char* words) {
        sm_plots row;
        row.id = id;
        row.gateId = gateId;
        row.stage = stage;
        row.fireTs = waveId;
        row.order = order;
        row.dialogue = words;
        return row;
    };
    std::string said;
    showSpeech = [&](const std::string&, const std::string& name, const std::string& words) {
        said += std::to_string(wave()) + "[" + name + "]" + words + " ";
    };
    for (const int skips : {0, 1}) {
        Preferences::set("kovu_storySkip", skips);
        enter(line(1, 3, 1, 2, "乙:到了:快"), line(2, 3, 1, 1, "甲:走"), line(3, 4, 2, 1, "风起"),
            line(4, 2, 1, 1, "甲:赢了"));
        pass(13);
        EXPECT_EQ(std::exchange(said, ""), skips ? "" : "1[甲:]走 1[乙:]到了:快 2[]风起 ");
        leave();
    }
}

TEST_F(StoryTest, TheBattleHearsOfAllMonstersAndOfHiddenTreasures) {
    waves[0].monsterIds = "1:60,2:40";
    waves[1].monsterIds = "2:70,1:30";
    waves[2].events = "7";
    waves[2].bossId = 3;
    enter(bossRow(1, 1), bossRow(2, 1), bossRow(3, 1), bossRow(4, 1),
        sm_wave_event{.eventId = 7, .num = 12, .monsterIds = "4"},
        sm_wave_event{.eventId = 8, .num = 99, .monsterIds = "1"});
    EXPECT_EQ(WaveManager::MonsterSummary(gateId), (OrderedMap<int, int>{{1, 60}, {2, 70}, {3, 1}, {4, 12}}));

    WaveManager::NotifyECS(SecretBox::of({.stype = 2, .posX = 3, .posY = -4, .sboxId = "5:0,6:10"}));
    const SecretBox* box = battleWorld().find<SecretBox>();
    ASSERT_TRUE(box);
    EXPECT_EQ(std::tuple(box->PosX, box->PosY, box->sboxId, box->stype), std::tuple(3.0f, -4.0f, 6, 2));
    EXPECT_EQ(box->entity, battleWorld().entityWith<SecretBox>());
}
