// The newbie guides, played as a player does who taps only what the hand points at.

#include "signed_in_play.h"

#include "battle/stage/gate_manager.h"
#include "engine/scene/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/guides.h"
#include "services/fights/fight_proxy.h"
#include "services/shop/shop_proxy.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/main_scene.h"
#include "ui/common/celebrations.h"
#include "ui/main/guide/guide_window.h"
#include "ui/main/home/tab_bar_window.h"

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

    // At home with every tab open, and no guide due.
    void becomeVeteran(const std::string& items) {
        servers->order("pass?stages=10");
        grant(items);
        returnAndFollow();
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

struct LostKey {
    const char* name;
    int afterSteps; // three lead to the first lamp, the fourth into the shop
};

void PrintTo(const LostKey& moment, std::ostream* out) { *out << moment.name; }

class GuideWithoutAKey : public Guide, public testing::WithParamInterface<LostKey> {};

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

// The first lamp calls the shop's guide, whose last tap would buy its box for yuanbao.
TEST_P(GuideWithoutAKey, SpendsNoYuanbao) {
    constexpr int key = 10301, box = 3;
    becomeVeteran("1,5000;2,500;4,200;10301,1");
    const int cash = player.baseInfo.cash;
    UI_GuidWindow::Show(2, 0);
    for (int step = 0; step < GetParam().afterSteps; ++step) {
        wait(overlay + "BG");
        takeStep();
    }
    if (GetParam().afterSteps) wait(overlay + "BG");
    for (int left = player.store.GetItemNum(key); left > 0; --left)
        ShopProxy::Instance().BuyGift(EnumShopGift::EquipBox_Shop, box, 1);
    settle();
    follow();
    EXPECT_EQ(player.gates.evolveMaxId_left, 1);
    EXPECT_EQ(player.baseInfo.cash, cash);
    EXPECT_EQ(player.isTriggerGuide(), 0) << "it would stand in the way of the next ones";

    signInAgain();
    player.privateState.funUnlockRecord_3 = {3, 9}; // as a server names them that doesn't count keys
    returnAndFollow();
    EXPECT_EQ(player.baseInfo.cash, cash);
    EXPECT_TRUE(Driver::find("UI_SwitchRoleWindow")) << "where the next one leads";
}

INSTANTIATE_TEST_SUITE_P(KeySpent, GuideWithoutAKey,
    testing::Values(LostKey{"BeforeTheLamp", 0}, LostKey{"OnTheWayToTheShop", 3}, LostKey{"UnderTheHand", 4}),
    testing::PrintToStringParamName());

TEST_F(Guide, AStepWaitsBehindAPopUpUnlessThePlayerHasRunAhead) {
    const std::string lamps = "UI_EvolveWindow/Panel/", path = lamps + "ScrollView/Viewport/Content/PrefabContent/";
    becomeVeteran("1,5000;4,200");
    tap("UI_BaseMainWindow/Panel/MailButton");
    UI_GuidWindow::Show(2, 0);
    pass(2);
    ASSERT_FALSE(isDark());
    tap("UI_MailWindow/Panel/CloseButton");
    wait(overlay + "BG");
    takeStep();

    tap(path + "1/Evo/ClickImage"); // before the hand has come: the wrong lamp, then the right one
    pass(2);
    ASSERT_FALSE(isDark());
    touch({-500, -600});
    tap(path + "0/Evo/ClickImage");
    wait(overlay + "BG");
    EXPECT_EQ(target(), Driver::find(lamps + "BuyInfoWindow/Message/BuyButton"));
}

// The second of two hasty taps closes the window that the first has opened.
TEST_F(Guide, AFightEndsOneThatLooksForItsStepInVain) {
    becomeVeteran("1,5000;4,200");
    UI_GuidWindow::Show(8, 0);
    wait(overlay + "BG");
    pass(0.6);
    takeStep();
    pass(0.1);
    PanelHelper::Instance().ClosePanel("UI_GateListPrizesWindow");
    pass(2);
    ASSERT_FALSE(isDark());
    LevelManager::pInit->LoadLevel(E_Level::Battle, "3Battle");
    pass(1);
    enterAgain();
    UI_GuidWindow::Show(2, 0);
    wait(overlay + "BG");
}

TEST_F(Guide, TheSkipButtonStaysOnTheScreen) {
    becomeVeteran("");
    PanelHelper::Instance().ShowPanel("UI_SwitchRoleWindow");
    pass(0.5);
    Widget& explained = *widgetOf(*Driver::find("UI_SwitchRoleWindow/Panel/Desc"));
    const Vec2 home = explained.worldPosition();
    const Box screen{canvasSize / -2, canvasSize / 2};
    explained.setWorldPosition(home - middleOf(explained.object()) + screen.max - Vec2{20, 20});
    UI_GuidWindow::Show(9, 3);
    wait(skip);
    const Widget& button = *widgetOf(*Driver::find(skip));
    for (int look = 0; look < 10; ++look) { // it sways with the hand
        pass(0.1);
        ASSERT_TRUE(screen.holds(button.placing()(button.box().max)));
    }
    picture("guide_skip_in_the_corner");
    explained.setWorldPosition(home);
    pass(0.1);
    EXPECT_NEAR(middleOf(button.object()).x, middleOf(explained.object()).x, 1) << "above the hand again";
}
