#include "battle/mirror/opponent.h"
#include "battle/mirror/slots.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/world/battle_world.h"
#include "battle/world/hero/hero.h"
#include "config/rows/heroes.h"
#include "config/store.h"
#include "engine/widgets/pointer.h"
#include "engine/world/world.h"
#include "services/fights/fight_proxy.h"
#include "shell/windows/level_manager.h"
#include "signed_in_play.h"

using namespace Driver;

// A new player meets the first of the server's rivals.
class DuelPlay : public MainScenePlay {
protected:
    void SetUp() override {
        MainScenePlay::SetUp();
        FightProxy::Instance().StartFight(110011001, 0, E_FightModel::PvP);
        LevelManager::pInit->toBattle();
        wait(card);
        pass(1);
        tap(card);
        passGame(0.5);
    }

    static OpponentData opponent() { return battleWorld().one<OpponentData>(); }

    // Plays until one of the two has fallen, and tells the battle clock's seconds then.
    static int fightItOut(bool walksInCircles) {
        static constexpr Vec2 thumb{0, -600}; // where the joystick is held
        const GateManager& gate = GateManager::Instance();
        for (int step = 0; step < 1000 && gate.m_GateBattlingInfo->hp > 0 && gate.ai_BattleInfo->hp > 0; ++step) {
            if (walksInCircles) {
                pointerDown(1, thumb);
                pointerMove(1, thumb + direction(3.5f * float(step)).xy() * 90);
            }
            pass(0.1);
            if (walksInCircles) pointerUp(1, thumb);
        }
        return TimeManager::Instance().TotalSeconds;
    }

    static inline const std::string card =
        "UI_BattleSelectSkillWindow/Panel/SelectSkillPanel/SkillPanel/Skill0/ClickImage";
};

TEST_F(DuelPlay, WhoWearsTheOpponentDownWins) {
    picture("duel_1_begins");
    const std::int64_t before = opponent().HP;
    const int level = playerAttribute.lv;
    EXPECT_EQ(opponent().HPMax, 100 * GameConfigData::GetheroMo(1101)->hp);
    EXPECT_EQ(GateManager::Instance().ai_BattleInfo->skill_zhudong, (std::vector{5001001, 6011001}));
    EXPECT_EQ(battleWorld().one<PvpSkillHuoJianQiangMo>().skillData.damage, 8) << "its attack times the skill's rate";
    passGame(4);
    picture("duel_2_blows");
    EXPECT_LT(opponent().HP, before) << "the hero's skill finds it";
    const int seconds = fightItOut(true);
    EXPECT_TRUE(30 <= seconds && seconds <= 90) << seconds;
    EXPECT_EQ(playerAttribute.lv, level) << "its wounds pay nothing";
    waitUntil([] { return !GateManager::startFight(); }, "for the last blow");
    passGame(0.5);
    picture("duel_3_fallen");
    wait("UI_BattleWinWindow/Panel/OKButton");
    picture("duel_4_won");
    tap("UI_BattleWinWindow/Panel/OKButton");
    wait("UI_BaseMainWindow/Panel");
}

TEST_F(DuelPlay, WhoStandsStillIsBeaten) {
    const int seconds = fightItOut(false);
    EXPECT_TRUE(30 <= seconds && seconds <= 90) << seconds;
    wait("UI_ResurrectionWindow");
    picture("duel_5_beaten");
    tap("UI_ResurrectionWindow/Panel/CloseButton");
    wait("UI_BattleFailedWindow/Panel/OKButton");
    picture("duel_6_lost");
    for (const char* kept : {"Comfort", "Best"})
        EXPECT_FALSE(find(std::string("UI_BattleFailedWindow/Panel/") + kept)) << "a duel keeps nothing";
    tap("UI_BattleFailedWindow/Panel/OKButton");
    wait("UI_BaseMainWindow/Panel");
}
