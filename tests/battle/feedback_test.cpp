#include "battle/battle_fixture.h"
#include "battle/monsters_fixture.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "shell/resources/audio.h"

#include <filesystem>
#include <fstream>

// What the player sees and hears of the battle beside those who fight.

TEST_F(BattleTest, OnlyWhatIsOutOfSightIsPointedAt) {
    struct : BoxTips {
        std::string shown;

        static std::string way(Vec3 dir) { return dir.x > 0.99f ? "right" : dir.y < -0.99f ? "down" : "elsewhere"; }
        void HideAll() override { shown.clear(); }
        void Show(int index, int type, int iconID, Vec3 dir, Vec3) override {
            shown += std::to_string(index) + ": kind " + std::to_string(type) + " of " + std::to_string(iconID) + " " +
                way(dir) + "; ";
        }
        void ShowEndWave(Vec3, Vec3 dir) override { shown += "portal " + way(dir) + "; "; }
    } tips;
    addScreenFeedback(schedule);
    world.create(SceenTipData{102, 0}, Transform{{4, 0, 0}});
    world.create(SceenTipData{103, 1}, Transform{{5, 0, 0}});
    world.create(EndWaveJiGuanTag{}, Transform{{0, -11, 0}});
    boxTips = &tips;
    tick(2);
    boxTips = nullptr;
    EXPECT_EQ(tips.shown, "0: kind 1 of 103 right; portal down; ");
}

// None of these sounds exists, so the log tells which ones were to be played.
TEST_F(MonstersTest, EachKindOfSoundIsPlayedFromItsOwnList) {
    fight(monster(1));
    const std::string folder = testing::TempDir() + "feedback_test";
    std::filesystem::create_directories(folder + "/texts");
    std::ofstream(folder + "/texts/battle_sounds.txt") << "skill 6012 cast\nhit 6012 blow\ndrop 7 fall\npick 7 take\n"
                                                          "pick 11 pull\npick 12 bang\n";
    Files::setFolders(folder, folder);
    Audio::open(true);
    Object::create("Sounds")->add<AudioManager>();
    BattleSharedData::bBattle = true;
    using enum eAudioType;
    for (const auto& [kind, sound] :
        {std::pair(PlaySkill, "cast"), {BeAttack, "blow"}, {DropItem, "fall"}, {PutupItem, "take"}}) {
        takeLog();
        AudioSystem::PlaySound({eDroppedItemType::ExpGem1, eSkillType::BingZhui, kind}, world.next);
        tick();
        EXPECT_EQ(takeLog(), std::string("no sound ") + sound + "\n");
    }
    for (const auto& [thing, sound] : {std::pair(eDroppedItemType::Magnet, "pull"), {eDroppedItemType::Bomb, "bang"}}) {
        world.create(Transform{}, DroppedItemData{.itemType = thing});
        pass(0.1);
        EXPECT_EQ(takeLog(), std::string("no sound ") + sound + "\n");
    }
    BattleSharedData::bBattle = false;
    Scenes::shutDown();
    Audio::close();
}

TEST_F(BattleTest, SomeEffectsLastAsLongAsTheirDrawingAndOthersAsAskedFor) {
    const struct {
        eEffectType type;
        float seconds, scale;
    } cases[] = {{eEffectType::Common, 0.4f, 1}, {eEffectType::BaoZhu, 2, 1}, {eEffectType::YanHuoZhu, 5, 2}};
    for (const auto& [type, seconds, scale] : cases) {
        EffectCreateSystem::EffectCreate({{3, 0, 0}, type, 5, 2}, world.next);
        pass(seconds - 0.1f);
        const Transform* place = world.get<Transform>(world.entityWith<EffectDeletData>());
        ASSERT_TRUE(place) << int(type);
        EXPECT_EQ(place->scale, scale) << int(type);
        pass(0.2f);
        EXPECT_EQ(world.count<EffectDeletData>(), 0u) << int(type);
    }
}

TEST_F(BattleTest, ABigOneFlashesAndShakesTheCameraAndBothComeToRest) {
    const Entity big = monster({.hp = 1, .monsterType = MonsterKind::Big});
    hit(big, 1);
    tick();
    tick(2, 0);
    EXPECT_EQ(ShakeCameraSystem::offset, Vec2{}) << "nothing trembles in a pause";
    float brightest = 0, farthest = 0;
    for (int i = 0; i < 30; ++i) {
        tick();
        brightest = std::max(brightest, world.get<Look>(big)->addColor[0]);
        farthest = std::max(farthest, std::abs(ShakeCameraSystem::offset.x));
    }
    EXPECT_EQ(brightest, 1);
    EXPECT_EQ(world.get<Look>(big)->addColor[0], 0);
    EXPECT_GT(farthest, 0);
    EXPECT_LE(farthest, 0.15f);
    EXPECT_EQ(ShakeCameraSystem::offset, Vec2{});
}

TEST_F(MonstersTest, WhatShakesComesBackToItsPlaceButAHitMonsterStaysWhereItGot) {
    sm_monster row = monster(1);
    row.speed = 0;
    fight(row);
    const Vec3 place{5, 3, 0};
    const Entity stone = world.create(Transform{place}), demon = bring(1, place);
    pass(1);
    world.add(stone, ShakeData{.Duration = 0.05f, .Intensity = 0.5f});
    world.add(demon, MonsterHitData{.Duration = 0.05f, .Intensity = 0.5f});
    tick();
    for (const Entity shaken : {stone, demon}) EXPECT_NEAR(distance(placeOf(shaken), place), 0.5f, 0.001f);
    pass(0.1);
    EXPECT_EQ(placeOf(stone), place);
    const Vec3 end = placeOf(demon);
    EXPECT_NE(end, place);
    pass(0.1);
    EXPECT_EQ(placeOf(demon), end);
}
