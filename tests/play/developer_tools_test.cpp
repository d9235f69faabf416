#include "battle/stage/battle_entry.h"
#include "battle/stage/fight_film.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/strength/skill_offer.h"
#include "battle/world/battle_world.h"
#include "battle/world/hit.h"
#include "battle/world/monsters/monster.h"
#include "battle/world/shared_data.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/formats/json.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/world/transform.h"
#include "engine/world/world.h"
#include "shell/settings/const.h"
#include "shell/settings/settings.h"
#include "signed_in_play.h"
#include "start/scenes.h"

#include <filesystem>

using namespace Driver;

// What the makers of the game measure and film in a stage. The hero's only skill is a passive one.
class DeveloperTools : public PlayTest {
protected:
    static inline const std::string statistics = "UI_BattleMainWindow/Panel/TopPanel/TestButton2";

    void enterStage() {
        defineScenes();
        defineBattleScene();
        Settings::set("stage", "110011001");
        Settings::set("skills", "7006001");
        ASSERT_TRUE(tryStage());
        waitUntil([] { return GateManager::startFight(); }, "for the fight to begin");
        pass(0.5);
    }
    void TearDown() override {
        for (const char* name : {"debug", "skills"}) Settings::set(name, "");
        PlayTest::TearDown();
    }

    static void strike(eSkillType skill, int damage) {
        battleWorld().create(Transform{}, MonsterData{.hp = 5000},
            SkillHitData{.skillDamageInfo = {.damage = damage}, .skillType = skill});
        pass(0.1);
    }
};

TEST_F(DeveloperTools, TheStatisticsTellEachSkillsShareOfTheDamage) {
    Settings::set("debug", "1");
    enterStage();
    strike(eSkillType::BingZhui, 999);
    tap(statistics);
    EXPECT_EQ(read(statistics + "/Text"), "停止采集");
    strike(eSkillType::BingZhui, 100);
    strike(eSkillType::ShanDian, 700);
    strike(eSkillType::BingZhui, 200);
    picture("developer_buttons");
    pass(0.5);
    tap(statistics);
    EXPECT_EQ(read(statistics + "/Text"), "开始采集");

    const Json file = Json::parse(Files::read("SkillInfo.json").value_or("{}"));
    EXPECT_EQ(file["totalDamage"], Json(1000));
    const auto entry = [](int family, int hits, int damage, const char* share) {
        return Json(JsonObject{{"skillName", std::string(sm_skills::GetSkillListByTypeId(family).front()->name)},
            {"skillId", family}, {"damageCount", hits}, {"damage", damage}, {"damagePercentage", share},
            {"bigHitCount", 0}});
    };
    ASSERT_EQ(file["infos"].size(), 2u);
    for (const Json& expected : {entry(6012, 2, 300, "30.0000%"), entry(6009, 1, 700, "70.0000%")})
        EXPECT_EQ(std::ranges::count(*file["infos"].list(), expected), 1) << file.text();
}

TEST_F(DeveloperTools, PlayersSeeNoneOfTheButtons) {
    enterStage();
    EXPECT_EQ(tappable().find("TestButton"), std::string::npos);
}

TEST_F(DeveloperTools, ATrialLeavesThePlayersOwnFightAlone) {
    enterStage();
    SSR own = GateManager::Instance().m_GateBattlingInfo->GetSSR();
    own.killNum = 77;
    for (const int stage : {110011001, 110011002}) {
        Scenes::shutDown();
        own.gateId = stage;
        own.Save();
        const auto kept = Files::read(Const::StatusStorageRecordFileName);
        ASSERT_TRUE(kept);
        enterStage();
        EXPECT_EQ(GateManager::Instance().GetMonsterNum(), 0);
        EXPECT_EQ(Files::read(Const::StatusStorageRecordFileName), kept) << stage;
        GateManager::Instance().Fail(true);
        tap("UI_BattleFailedWindow/Panel/OKButton");
        gone("UI_BattleMainWindow");
        EXPECT_EQ(SSR::Value().killNum, 77) << stage;
    }
}

class DebugWindow : public MainScenePlay {
protected:
    DebugWindow() { Settings::set("debug", "1"); }
    ~DebugWindow() override { Settings::set("debug", ""); }
};

TEST_F(DebugWindow, StartsTheTypedStageWithTheTickedSkill) {
    const std::string panel = "UI_TiaoShiWindow/Panel/", third = panel + "ScrollView/Viewport/Content/hero:1/skills/2";
    tap("UI_BaseMainWindow/Panel/ButtonLeftPanel/TiaoShi");
    tap(third);
    tap(panel + "wudiToggle");
    const std::string ticked = read(third + "/Text");
    type(panel + "InputField_GateID", "110011001");
    picture("developer_window");
    tap(panel + "btn_Start");
    waitUntil([] { return GateManager::startFight(); }, "for the fight to begin");
    const auto skills = GateBattlingSkill::GetFightSkill_Zhudong(*GateManager::Instance().m_GateBattlingInfo);
    ASSERT_EQ(skills.size(), 1u);
    EXPECT_EQ(skills[0].mo()->name + " " + std::to_string(skills[0].mo()->starLv) + "星", ticked);
    EXPECT_TRUE(BattleSharedData::wudi);

    enterAgain();
    EXPECT_FALSE(BattleSharedData::wudi) << "the next fight is a real one";
    tap("UI_BaseMainWindow/Panel/ButtonLeftPanel/TiaoShi");
    waitText("110011001");
}

TEST_F(DeveloperTools, AFilmHasAPictureAFrameInAFolderOfItsOwn) {
    enterStage();
    for (const char* taken : {"/ParticlePng", "/ParticlePng1"})
        std::filesystem::create_directories(Files::dataFolder() + taken);
    const double before = Clock::gameTime();
    auto camera = Object::create("Capture")->add<AnimFrame>();
    camera->animationName = "cones";
    camera->frameRate = 10;
    camera->framesToCapture = 3;
    for (int i = 0; i < 10; ++i) frame();
    const std::vector<std::string> pictures = Files::list("ParticlePng2");
    ASSERT_EQ(pictures.size(), 3u);
    EXPECT_TRUE(pictures[0].starts_with("cones") && pictures[0].ends_with(".png")) << pictures[0];
    EXPECT_NEAR(Clock::gameTime() - before, 3 / 10.0 + 7 / 60.0, 0.001) << "then time runs as before";
}
