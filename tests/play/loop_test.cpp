#include "signed_in_play.h"

#include "battle/stage/gate_manager.h"
#include "player/proxies/user_proxy.h"
#include "ui/main/guide/guide_window.h"

#include <algorithm>
#include <cmath>

using namespace Driver;

static const std::string mainScreen = "UI_BaseMainWindow/Panel/",
                         gates = "UI_GateListWindow/Panel/ScrollView/Viewport/Content/",
                         battle = "UI_BattleMainWindow/Panel/", victory = "UI_BattleWinWindow/Panel/OKButton";

// A new player and the game's servers: from the first look at the sky islands to the second stage.
class Loop : public MainScenePlay {
protected:
    static bool tapIfSeen(const std::string& path) {
        if (!Driver::find(path)) return false;
        tap(path);
        pass(0.4);
        return true;
    }

    // Windows that celebrate something let the player look at it first.
    static void tapAway(const std::string& path) {
        wait(path);
        tap(path);
        pass(1.2);
    }

    // Runs in circles, takes the skills on offer, and opens what is found.
    void fight(double seconds) const {
        static const char* const answers[]{"UI_TaskDialogWindow/Panel/CloseButton",
            "UI_BattleGoodsBoxWindow/Panel/StartButton", "UI_BattleGetRewardWindow/Panel/ClickImage",
            "UI_2026JinnangWindow/Panel/Tap"};
        for (double passed = 0; passed < seconds && !Driver::find(victory); passed += 0.5) {
            if (std::ranges::any_of(answers, tapIfSeen) || pickSkill()) continue;
            const float angle = float(passed) * 0.7f;
            try {
                pull(battle + "Joystick", {200 * std::cos(angle), 200 * std::sin(angle)}, 0.5);
            } catch (const StepFailed&) {
                pass(0.1); // something has opened above it meanwhile
            }
        }
    }

    bool pickSkill() const {
        const std::string cards = "UI_BattleSelectSkillWindow/Panel/SelectSkillPanel/SkillPanel/Skill";
        if (!Driver::find(cards + "0")) return false;
        pass(1);
        if (Driver::find("ForeverUI/UI_GuidWindow/BG")) picture("loop_3_skill");
        for (int card = 0; card < 3; ++card)
            if (Object* title = Driver::find(cards + std::to_string(card) + "/TitleText"))
                if (title && read(cards + std::to_string(card) + "/TitleText") == "冰凌锥")
                    return tapIfSeen(cards + std::to_string(card) + "/ClickImage");
        return tapIfSeen(cards + "0/ClickImage");
    }
};

TEST_F(Loop, AWonStageLeadsOnToTheNextOne) {
    picture("loop_1_new");
    tap(mainScreen + "GateChoosePanel/GatePanel/Rect/Gates/1");
    pass(0.5);
    picture("loop_2_stages");
    tap(gates + "0/StartButton");
    wait("UI_BattleMainWindow");
    fight(12);
    GateManager::Instance().Win(); // the whole stage takes three minutes
    fight(20);
    wait(victory);
    picture("loop_4_won");
    tap(victory);

    // What the win has unlocked, in its order; then the guide leads to the boxes.
    wait("UI_UnlockWindow/Panel");
    pass(1.5);
    picture("loop_5_function");
    while (!Driver::find("UI_UnlockSkillWindow")) tapAway("UI_UnlockWindow/Panel/ClickImage");
    pass(1);
    picture("loop_6_skill");
    tapAway("UI_UnlockSkillWindow/Panel/ClickImage");
    wait("ForeverUI/UI_GuidWindow/tipText");
    pass(0.5);
    picture("loop_7_guide");
    EXPECT_THROW(step("tap " + mainScreen + "MailButton"), StepFailed) << "only what the guide points at can be tapped";
    tap(mainScreen + "TiaoZhanPrizeButton");
    wait("ForeverUI/UI_GuidWindow/tipText");
    pass(0.5);
    picture("loop_8_boxes");
    const int yuanbao = UserProxy::player.baseInfo.cash;
    tap("UI_GateListPrizesWindow/Panel/btnGetAll");
    wait("UI_GetRewardWindow/Panel/ClickImage");
    picture("loop_9_rewards");
    EXPECT_GT(UserProxy::player.baseInfo.cash, yuanbao);
    tapAway("UI_GetRewardWindow/Panel/ClickImage");

    // The next guide waits for the end of that. Whoever closes it can sweep, and go on to the second stage alone.
    wait("ForeverUI/UI_GuidWindow/tipText");
    UI_GuidWindow::CloseGuid();
    const int gold = UserProxy::player.baseInfo.gold;
    tap(mainScreen + "NewSaodangButton");
    wait("UI_GetRewardWindow/Panel/ClickImage");
    pass(1);
    picture("loop_9_sweep");
    EXPECT_GT(UserProxy::player.baseInfo.gold, gold);
    tapAway("UI_GetRewardWindow/Panel/ClickImage");
    wait("ForeverUI/UI_GuidWindow/tipText");
    UI_GuidWindow::CloseGuid();
    EXPECT_FALSE(Driver::find(mainScreen + "TiaoZhanPrizeButton/Tips"));
    tap(mainScreen + "GateChoosePanel/GatePanel/Rect/Gates/1");
    pass(0.5);
    picture("loop_11_stages");
    EXPECT_TRUE(Driver::find(gates + "0/Passed"));
    tap(gates + "1/StartButton");
    wait("UI_BattleMainWindow");
    EXPECT_EQ(UserProxy::player.gates.CurrentGateId, 110011002);
}
