// The newbie guides, played as a player does who taps only what the hand points at.

#include "signed_in_play.h"

#include "battle/stage/gate_manager.h"
#include "engine/scene/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/guides.h"
#include "services/fights/fight_proxy.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/main_scene.h"
#include "ui/common/celebrations.h"
#include "ui/main/guide/guide_window.h"

using namespace Driver;

namespace {

const std::string overlay = "ForeverUI/UI_GuidWindow/", skip = overlay + "Arrow/jiantou/btn_Ignore";

struct Career {
    const char* name;
    std::string gift; // before the third stage
    std::vector<int> finished;
    std::string firstGift = {}; // before the first
    bool isPoor = false, swipes = false, fightsFirstStage = false;
};

void PrintTo(const Career& career, std::ostream* out) { *out << career.name; }

Vec2 middleOf(const Object& object) { return widgetOf(object)->placing()(widgetOf(object)->box().center()); }

class Guide : public MainScenePlay {
protected:
    Player& player = UserProxy::player;
    std::vector<int> finished; // as the server has confirmed them
    bool swipes = false;
    std::string pictures;
    int steps = 0;

    static bool isDark() { return Driver::find(overlay + "BG"); }

    static Object* target() {
        for (Canvas* canvas : canvasesInOrder())
            if (canvas->order == Layer::lifted && canvas->takesHits) return &canvas->object();
        return nullptr;
    }

    // Flings the list that lies there, if any.
    static bool swipe(Vec2 from) {
        const Object* under = hit(from);
        const ScrollView* list = under ? under->inParents<ScrollView>() : nullptr;
        if (!list) return false;
        const Vec2 way = list->vertical ? Vec2{0, -150} : Vec2{-150, 0};
        pointerDown(1, from);
        for (float part = 1; part <= 6; ++part) {
            pointerMove(1, from + way * part);
            frame();
        }
        pointerUp(1, from + way * 6);
        return true;
    }

    void takeStep() {
        pass(0.6);
        if (swipes && swipe(middleOf(*target()))) {
            pass(2);
            wait(overlay + "BG");
        }
        if (!pictures.empty()) picture(pictures + std::to_string(++steps));
        tap(Driver::find(skip) ? skip : target()->path());
        ASSERT_FALSE(isDark()) << read(overlay + "tipText/Text");
        if (!swipes) return;
        pass(0.2);
        if (!swipe({0, 0})) swipe({0, -830});
    }

    static bool tapAwayNews() {
        for (const std::string window : {"UI_UnlockSkillWindow", "UI_UnlockWindow", "UI_UnlockRoleWindow",
                 "UI_LevelUPWindow", "UI_GetRewardWindow", "UI_BoxRewardShowWindow"}) {
            if (!Driver::find(window)) continue;
            if (Driver::find(window + "/Panel/ClickImage")) tap(window + "/Panel/ClickImage");
            pass(0.5);
            return true;
        }
        return false;
    }

    // Until nothing has asked for a tap for a while.
    void follow() {
        for (int calm = 0; calm < 12 && !HasFailure(); ++calm) {
            pass(0.25);
            const int last = player.baseInfo.guide_type;
            if (last && !std::ranges::count(finished, last)) finished.push_back(last);
            if (isDark())
                takeStep();
            else if (!tapAwayNews())
                continue;
            calm = 0;
        }
    }

    void signInAgain() {
        UserProxy::Instance().UserLogin(player.uid, player.zoneid, "", {});
        settle();
    }

    void grant(const std::string& items) {
        if (!items.empty()) servers->order("grant?items=" + items);
        signInAgain();
    }

    // The server hears of a won stage without the minutes of its fight.
    static void win(int stage) {
        const int gateId = 110011000 + stage;
        if (!Driver::find("UI_BattleMainWindow")) FightProxy::Instance().StartFight(gateId, 0, E_FightModel::MainPlot);
        FightReport report{};
        report.resultType = true;
        report.gateId = gateId;
        FightProxy::Instance().FightSettle(
            report, [](const FightSettle&) {}, [](bool) {});
        settle();
    }

    void returnAndFollow() {
        MainScene::chooseTab = ETabEnum::tapGate;
        enterAgain();
        follow();
    }

    void reachFirstSkill() {
        tap("UI_BaseMainWindow/Panel/GateChoosePanel/GatePanel/Rect/Stages/FightButton");
        tap("UI_GateListWindow/Panel/ScrollView/Viewport/Content/0/StartButton");
        for (int waited = 0; waited < 40 && !isDark(); ++waited) {
            pass(0.5);
            if (Driver::find("UI_TaskDialogWindow/Panel/CloseButton"))
                tap("UI_TaskDialogWindow/Panel/CloseButton");
            else if (waited > 6 && !Driver::find("UI_BattleSelectSkillWindow") &&
                GateManager::Instance().curExpLv() < 2)
                GateManager::Instance().AddExp(5);
        }
        follow();
    }
};

class GuidedCareer : public Guide, public testing::WithParamInterface<Career> {};

}

TEST_P(GuidedCareer, EachGuideThatComesIsPlayedToItsEnd) {
    const Career& career = GetParam();
    swipes = career.swipes;
    if (career.fightsFirstStage) pictures = "guide_";
    grant(career.firstGift);
    if (career.fightsFirstStage) reachFirstSkill();
    for (int stage = 1; stage <= 2; ++stage) {
        win(stage);
        returnAndFollow();
    }
    win(3);
    if (career.isPoor) servers->order("purse?gold=199");
    grant(career.gift);
    returnAndFollow();
    EXPECT_EQ(finished, career.finished);
    if (career.fightsFirstStage) {
        EXPECT_EQ(finished.size(), Player::GetGuides().size()) << "all that the table has";
    }
    signInAgain();
    EXPECT_EQ(player.isTriggerGuide(), 0) << "none waits for a step that cannot be done";
}

INSTANTIATE_TEST_SUITE_P(Sample, GuidedCareer,
    testing::Values(
        Career{
            .name = "AllOfThem", .gift = "50202,1", .finished = {1, 8, 6, 4, 5, 7, 2, 3, 9}, .fightsFirstStage = true},
        Career{.name = "SwipingEveryList", .gift = "50202,1", .finished = {8, 6, 4, 5, 7, 2, 3, 9}, .swipes = true},
        Career{.name = "TooLittleGold", .gift = "", .finished = {8, 6, 4, 5, 7}, .isPoor = true},
        Career{.name = "AnotherHeroAndNoWeapon",
            .gift = "50205,1",
            .finished = {8, 6, 4, 5, 2, 3},
            .firstGift = "1303001,1"}),
    [](const auto& info) { return info.param.name; });

// The client's list of due guides may be older than the purse.
TEST_F(Guide, AStepThatCannotBeDoneLeavesTheScreenToThePlayer) {
    servers->order("pass?stages=10");
    grant("4,200;50205,1");
    servers->order("purse?gold=0");
    signInAgain();
    for (const auto& [guide, lastSeen] : {std::pair(2, "UI_EvolveWindow/Panel/BuyInfoWindow/Message/BuyButton"),
             std::pair(9, "UI_SwitchRoleWindow/Panel/JiesuoButton")}) {
        UI_GuidWindow::CloseGuid();
        returnAndFollow();
        UI_GuidWindow::Show(guide, 0);
        follow();
        EXPECT_TRUE(Driver::find(lastSeen)) << guide;
        EXPECT_FALSE(isDark()) << guide;
    }
    EXPECT_TRUE(finished.empty());
}
