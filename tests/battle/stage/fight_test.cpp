/*
 * Plays whole fights through the fixture and checks waves, the clock, snapshots and wood boxes.
 * enter() starts a fight, pass() lets time run, and takeTold() hands over what the screen has been
 * told since it was last asked. A snapshot on disk carries a fight over: leaving the fight deletes
 * it, so the tests that resume one read the file first, write it back and call enterAgain(). Waits
 * often end on half a second, which keeps a look clear of the second on which something changes.
 */
#include "battle/stage/stage_fixture.h"

#include "battle/world/battle_world.h"
#include "battle/world/field/items.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/world/transform.h"
#include "engine/world/world.h"
#include "shell/settings/const.h"

#include <bit>

// The fight from its entry to its end, its waves and its clock.

TEST_F(StageTest, WavesFollowEachOtherAndTheLastOneWins) {
    enter();
    EXPECT_EQ(takeTold(), "first skill; ");
    EXPECT_EQ(wave(), 1);
    pass(10.5);
    EXPECT_EQ(wave(), 2);
    pass(20);
    EXPECT_FALSE(GateManager::startFight());
    EXPECT_EQ(takeTold(), "") << "the field is cleared first";
    pass(2);
    EXPECT_EQ(takeTold(), "won; ");
}

TEST_F(StageTest, AChoiceThatOpensAfterTheEndStillShowsTheLevel) {
    enter(levelRow(1, 10), levelRow(2, 99));
    // 15 points pass the 10 of level 1 but not the 99 of level 2, so the level is 2.
    manager().AddExp(15);
    manager().Win();
    EXPECT_EQ(manager().curExpLv(), 2);
    manager().Init();
    EXPECT_EQ(manager().curExpLv(), 0) << "the next fight hasn't begun";
}

TEST_F(StageTest, AFightIsStartedOnce) {
    enter();
    pass(10.5);
    takeTold();
    manager().StartFight();
    EXPECT_EQ(wave(), 2);
    EXPECT_EQ(takeTold(), "");
}

TEST_F(StageTest, AKilledGameGoesOnAtItsWave) {
    enter(skillRow(coneId, 1), levelRow(1, 10), levelRow(2, 30), levelRow(3, 99),
        predicateRow(1, "extraSkillSelect", "2"), wornTreasure("1"));
    EXPECT_EQ(takeTold(), "first skill; level 1; level 1; ");
    fighter().skill_zhudong = {coneId};
    manager().AddExp(15);
    fighter().killedMonsterNum = 7;
    pass(3);
    manager().AddHp(-300);
    pass(7.5);
    // Read before leave(), which deletes the file. Written back below, it makes the next entry
    // look like one after the game was killed.
    const std::string kept = *Files::read(Const::StatusStorageRecordFileName);
    leave();
    EXPECT_FALSE(Files::exists(Const::StatusStorageRecordFileName)) << "a fight that is left is over";

    Files::write(Const::StatusStorageRecordFileName, kept);
    takeTold();
    enterAgain();
    EXPECT_EQ(takeTold(), "exp 15; first skill; ") << "a treasure's extra skills were chosen already";
    EXPECT_EQ(wave(), 2);
    EXPECT_EQ(TimeManager::Instance().TotalSeconds, 10);
    EXPECT_EQ(fighter().CurrLevel, 2);
    EXPECT_EQ(fighter().ExpNum, 15);
    EXPECT_EQ(fighter().hp, 700);
    EXPECT_EQ(fighter().killedMonsterNum, 7);
    EXPECT_EQ(fighter().skill_zhudong, std::vector{coneId});
    EXPECT_EQ(WaveManager::Instance().LastLayer(), 2) << "lost here, the server hears of this wave";
}

TEST_F(StageTest, OnlyAFightThatBeginsHasAGoldBox) {
    gate.goldBujiBox = 1;
    enter();
    // Later rounds go on from the fight resumed before them. At second 0 the snapshot still counts
    // as a beginning and the box is laid out; after 3 seconds it no longer does.
    for (const auto& [seconds, boxes] : {std::pair(0.0, 1), {3.0, 0}, {10.5, 0}}) {
        SCOPED_TRACE(seconds);
        pass(seconds);
        fighter().save(); // as after a revival
        const std::string kept = *Files::read(Const::StatusStorageRecordFileName);
        leave();
        Files::write(Const::StatusStorageRecordFileName, kept);
        enterAgain();
        int found = 0;
        battleWorld().each([&](Entity, const DroppedItemData&) { ++found; });
        EXPECT_EQ(found, boxes);
    }
}

TEST_F(StageTest, AGameThatIsClosedKeepsItsFight) {
    enter();
    // Shutting down is not leaving: the snapshot stays on disk for the next start.
    Scenes::shutDown();
    EXPECT_TRUE(SSR::Exist());
}

TEST_F(StageTest, SnapshotsThatCannotBePlayedAreDeleted) {
    enter(skillRow(coneId, 1));
    const SSR good = fighter().GetSSR();
    leave();
    // Saves a copy of the good snapshot with one thing changed and asks Exist(), which also
    // deletes what it refuses. The first copy is unchanged and has to pass, or the refusals would
    // prove nothing.
    const auto altered = [&](auto change) {
        SSR snapshot = good;
        change(snapshot);
        snapshot.Save();
        return SSR::Exist();
    };
    EXPECT_TRUE(altered([](SSR&) {}));
    EXPECT_TRUE(altered([](SSR& snapshot) { snapshot.skillZhudong.set(1, coneId); }));
    EXPECT_FALSE(altered([](SSR& snapshot) { snapshot.ClientVer[2] += 1; }));
    EXPECT_FALSE(Files::exists(Const::StatusStorageRecordFileName));
    EXPECT_FALSE(altered([](SSR& snapshot) { snapshot.gateId = 5; }));
    EXPECT_FALSE(altered([](SSR& snapshot) { snapshot.waveId = 9; }));
    EXPECT_FALSE(altered([](SSR& snapshot) { snapshot.skillBeidong.set(6, 1234567); }));
    good.Save();
    Files::write(Const::StatusStorageRecordFileName, Files::read(Const::StatusStorageRecordFileName)->substr(0, 60));
    EXPECT_FALSE(SSR::Exist()) << "cut short";
}

TEST_F(StageTest, ASnapshotOfAnotherStageIsNotUsed) {
    sm_gate other = gate;
    other.gateId = 110011002;
    // Wave 3 exists for the other stage, so the snapshot is sound in itself and is passed over
    // because this fight is for a different gate.
    sm_waves late = waveRow(3);
    late.gateId = other.gateId;
    enter(other, late);
    SSR snapshot = fighter().GetSSR();
    leave();
    snapshot.gateId = other.gateId;
    snapshot.waveId = 3;
    snapshot.Save();
    enterAgain();
    EXPECT_EQ(wave(), 1);
}

TEST_F(StageTest, ConditionsEndWaves) {
    struct Case {
        const char* condition;
        int kills;
        int id;
        bool ends;
    };
    // KillMonsterNumber:30 asks for more than 30: the 30th kill is not enough, the 31st is. Kills
    // of id 1 leave the count for 2001 at 0, so five of them end nothing, and without a condition
    // even 500 don't. At second 110, 10 after the 100 the state is made with, the limit of 60 has
    // not run out.
    for (const Case& c : {Case{"KillMonsterNumber:30", 30, 1, false}, {"KillMonsterNumber:30", 31, 1, true},
             {"KillMonsterId:2001", 5, 1, false}, {"KillMonsterId:2001", 1, 2001, true},
             {"KillBossIdInTime:60,2001", 1, 2001, true}, {"", 500, 1, false}}) {
        SCOPED_TRACE(std::string(c.condition) + " " + std::to_string(c.kills));
        const sm_waves row = waveRow(1, c.condition);
        WaveState state = WaveState::of(row, 100, 3);
        const bool isId = c.id == 2001;
        state.curKilledMonsterNums = c.kills;
        state.curKilldSpecifiedMonsterCount = isId ? c.kills : 0;
        EXPECT_EQ(state.HasFinishWave(110), c.ends);
        EXPECT_FALSE(state.IsWaveFail(110));
    }
}

TEST_F(StageTest, TheTowersBarShowsWhatTheLayerAsksFor) {
    currentFight.model = E_FightModel::Tower;
    waves = {waveRow(1, "KillMonsterNumber:8"), waveRow(2, "CountSeconds:8")};
    enter();
    // 4 of 8 is 0.5; 5 more make 9, which fills the bar but does not overfill it. In the second
    // layer, 6 of 8 seconds show as 0.75.
    WaveManager::Instance().OnKillMonster(1001, 4, 0, false);
    pass(2.5);
    EXPECT_EQ(screen.progress, 0.5f);
    WaveManager::Instance().OnKillMonster(1001, 5, 0, false);
    pass(1);
    EXPECT_EQ(screen.progress, 1);
    pass(2);
    EXPECT_EQ(screen.progress, 0.75f) << "seconds that are left";
}

TEST_F(StageTest, ABossHoldsTheClockUntilItIsDead) {
    waves = {waveRow(1, "KillMonsterId:2001"), waveRow(2)};
    waves[0].bossId = 2001;
    sm_monster boss;
    boss.id = 2001;
    boss.monsterType = 3;
    boss.hp = 500;
    // GetBossName() drops the part in brackets, so the name expected below is shorter.
    boss.name = "牛王(精英)";
    enter(boss);
    pass(5);
    EXPECT_EQ(takeTold(), "boss; first skill; ");
    EXPECT_EQ(TimeManager::Instance().TotalSeconds, 0);
    EXPECT_EQ(manager().GetBossName(), "牛王");
    EXPECT_EQ(manager().GetBossHpMax(), 500);
    TimeManager::Instance().Pause(false);
    TimeManager::Instance().Resume(false);
    EXPECT_TRUE(TimeManager::Instance().Pausing) << "a menu does not end the hold";

    // The death of 2001 fulfils the wave's condition, and the clock, at 0 until now, begins to
    // count: 2 after another 2.5 seconds.
    BattleEventAcceptor::ReceiveECSKillMonster(2001, 1, 6012, true, 0);
    BattleEventAcceptor::ReceiveECSEvent(eBattleEventType::BossHp, 0, 0);
    pass(0.5);
    EXPECT_EQ(takeTold(), "no boss; ");
    EXPECT_EQ(wave(), 2);
    pass(2);
    EXPECT_EQ(TimeManager::Instance().TotalSeconds, 2);
}

TEST_F(StageTest, AWarningWithoutABossHoldsNothing) {
    waves[0].warning = 2;
    enter();
    pass(3.5);
    EXPECT_EQ(TimeManager::Instance().TotalSeconds, 3);
}

TEST_F(StageTest, ThePortalLeadsToTheLastWave) {
    waves.push_back(waveRow(4));
    enter();
    BattleEventAcceptor::ReceiveECSEvent(eBattleEventType::ToEndWave, 0, 0);
    pass(1.5);
    EXPECT_EQ(wave(), 4);
    EXPECT_EQ(WaveManager::Instance().LastLayer(), 1) << "a fight that is lost there counts as lost before";
}

TEST_F(StageTest, WoodBoxesComeInBatches) {
    waves = {waveRow(1, "CountSeconds:999")};
    enter();
    int requests = 0;
    // count() gives the requests so far, so the difference is what this call brought. The results
    // fit a period of 90 seconds, with a batch whenever the rounded quotient rises: 45 / 90 = 0.5
    // rounds to 0 and 46 / 90 to 1; 135 / 90 = 1.5 rounds to 2; 225 / 90 = 2.5 stays at 2 and 226
    // / 90 gives 3.
    const auto batch = [&](int secs) {
        const int before = requests;
        WaveManager::Instance().CheckWaves(secs);
        requests = int(battleWorld().count<WoodBoxWave>());
        return requests - before;
    };
    EXPECT_EQ(batch(45), 0) << "half a period goes to the even number";
    EXPECT_EQ(batch(46), 3);
    EXPECT_EQ(batch(134), 0);
    EXPECT_EQ(batch(135), 3);
    EXPECT_EQ(batch(225), 0);
    EXPECT_EQ(batch(226), 3);
}

TEST_F(StageTest, TreasuresChangeTheWoodBoxes) {
    waves = {waveRow(1, "CountSeconds:999")};
    enter(sm_battleBox{.typeId = int(eDroppedItemType::woodBox), .extends = "7:100"},
        predicateRow(1, "mulBoxRefreshTS", "0.5"), predicateRow(2, "addBoxRefreshNum", "2"),
        predicateRow(3, "addBoxRefreshItems", "12:100"), wornTreasure("1,2,3"));
    std::vector<int> drops;
    // The period of 90 grows by half to 135, so 67 / 135 rounds to 0 and 68 / 135 to 1. The batch
    // is 3 + 2 boxes, and they hold item 12 instead of the row's 7.
    for (const int second : {67, 68}) {
        EXPECT_TRUE(drops.empty());
        WaveManager::Instance().CheckWaves(second);
        battleWorld().each([&](const WoodBoxWave& box) { drops.push_back(box.dropId); });
    }
    EXPECT_EQ(drops, std::vector(5, 12));
}

// Where everybody is after half a minute of a crowd that chases a hero who runs in squares.
TEST_F(StageTest, TheSameHandPlaysTheSameBattle) {
    waves = {waveRow(1, "CountSeconds:12"), waveRow(2, "CountSeconds:99")};
    for (sm_waves& row : waves) {
        row.minnum = 20;
        row.maxnum = 40;
        row.frequency = 300;
        row.monsterIds = "1001:60,1002:40";
    }
    sm_monster slow, fast;
    slow.id = 1001;
    fast.id = 1002;
    for (sm_monster* row : {&slow, &fast}) {
        row->monsterType = 1;
        row->monsterResID = 1100;
        row->hp = 150;
        row->attack = 1;
        row->scale = 1;
        row->speed = row == &slow ? 1.0f : 2.0f;
    }
    sm_skills cone = skillRow(coneId, 1, 2);
    cone.bullet_speed = 8;
    cone.bullet_damageTimes = 2;
    cone.coolTime = 0.5f;
    const auto fight = [&] {
        // Clock and chance are set before the fight is entered, so both runs draw the same from
        // the first moment on.
        Clock::drive(1'700'000'000'000);
        Chance::seed(7);
        enterAgain();
        manager().SelectOneSkill(coneId);
        const Vec3 ways[] = {{1, 0, 0}, {0, 1, 0}, {-1, 0, 0}, {0, -1, 0}};
        for (int i = 0; i < 30; ++i) {
            BattleSharedData::joystickInput = ways[i % 4];
            pass(1);
        }
        // Takes in the exact bits of position and scale, xor and then multiply, so a difference in
        // the last bit or in the order of the entities shows in the result.
        std::uint64_t state = 14695981039346656037u;
        battleWorld().each([&](const Transform& place) {
            for (const float value : {place.position.x, place.position.y, place.scale})
                state = (state ^ std::bit_cast<std::uint32_t>(value)) * 1099511628211u;
        });
        return std::pair(manager().GetMonsterNum(), state);
    };
    // Puts the rows in place; both fights then come in through enterAgain() and start alike.
    enter(slow, fast, cone);
    leave();
    const auto first = fight();
    // Two battles without a crowd would agree as well and show nothing.
    EXPECT_GT(first.first, 10);
    leave();
    EXPECT_EQ(fight(), first);
}

TEST_F(StageTest, SecondsReachEveryListenerAndPlayTakesBackOnePause) {
    enter();
    TimeManager& clock = TimeManager::Instance();
    std::vector<int> heard;
    const int listener = clock.SecondElapsed.subscribe([&](int second) { heard.push_back(second); });
    TimeScale::Pause();
    TimeScale::Pause();
    // Two pauses need two calls of Play(): after this first one, 2.5 seconds pass unheard.
    TimeScale::Play();
    pass(2.5);
    EXPECT_TRUE(heard.empty());
    TimeScale::Play();
    pass(2.5);
    clock.SecondElapsed.unsubscribe(listener);
    // With the listener gone, 2.5 + 8 seconds reach 10.5 and so wave 2, while heard stays at 1 and
    // 2.
    pass(8);
    EXPECT_EQ(heard, (std::vector{1, 2}));
    EXPECT_EQ(wave(), 2) << "the waves hear them as before";
}
