#include "battle/mirror/opponent.h"
#include "battle/mirror/slots.h"
#include "battle/stage/gate_manager.h"
#include "battle/world/battle_world.h"
#include "battle/world/hero.h"
#include "config/heroes.h"
#include "config/store.h"
#include "engine/world/world.h"
#include "main_scene.h"
#include "services/fight_proxy.h"
#include "shell/level_manager.h"

using namespace Driver;

// A new player meets the first of the server's rivals.
class DuelPlay : public MainScenePlay {
protected:
    void SetUp() override {
        MainScenePlay::SetUp();
        FightProxy::Instance().StartFight(110011001, 0, E_FightModel::PvP);
        LevelManager::pInit->LoadLevel(E_Level::Battle, "3Battle", {}, {}, SwitchType::Battle);
        wait(card);
        pass(1);
        tap(card);
        passGame(0.5);
    }

    static OpponentData opponent() { return battleWorld().one<OpponentData>(); }

    static inline const std::string card =
        "UI_BattleSelectSkillWindow/Panel/SelectSkillPanel/SkillPanel/Skill0/ClickImage";
};

TEST_F(DuelPlay, WhoWearsTheOpponentDownWins) {
    picture("duel_1_begins");
    const std::int64_t before = opponent().HP;
    EXPECT_EQ(opponent().HPMax, 100 * GameConfigData::GetheroMo(1101)->hp);
    EXPECT_EQ(GateManager::Instance().ai_BattleInfo->skill_zhudong, (std::vector{5001001, 6011001}));
    EXPECT_EQ(battleWorld().one<PvpSkillHuoJianQiangMo>().skillData.damage, 8) << "its attack times the skill's rate";
    passGame(4);
    picture("duel_2_blows");
    EXPECT_LT(opponent().HP, before) << "the hero's skill finds it";
    GateManager::Instance().ai_BattleInfo->hp = 150; // two more blows
    waitUntil([] { return !GateManager::startFight(); }, "for the last blow");
    passGame(0.5);
    picture("duel_3_fallen");
    wait("UI_BattleWinWindow/Panel/OKButton");
    picture("duel_4_won");
    tap("UI_BattleWinWindow/Panel/OKButton");
    wait("UI_BaseMainWindow/Panel");
}

TEST_F(DuelPlay, WhoStandsStillIsBeaten) {
    GateManager::Instance().m_GateBattlingInfo->Initialize(12); // a few blows are left
    wait("UI_ResurrectionWindow");
    picture("duel_5_beaten");
    tap("UI_ResurrectionWindow/Panel/CloseButton");
    wait("UI_BattleFailedWindow/Panel/OKButton");
    picture("duel_6_lost");
    tap("UI_BattleFailedWindow/Panel/OKButton");
    wait("UI_BaseMainWindow/Panel");
}
