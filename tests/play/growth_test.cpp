#include "play.h"
#include "servers.h"

#include "engine/app/loop.h"
#include "engine/http/http.h"
#include "engine/scene/scene.h"
#include "player/user_proxy.h"
#include "start/game_data.h"
#include "start/scenes.h"
#include "ui/main/ui_bottom_tab_window.h"

#include <thread>

using namespace Driver;

// The windows in which a hero grows, with the game's servers beside them.
class Growth : public PlayTest {
protected:
    const Player& player = UserProxy::player;

    // Frames pass until the servers have said all.
    static void settle() {
        for (int quiet = 0; quiet < 4; quiet = Http::busy() ? 0 : quiet + 1) {
            Driver::frame();
            if (Http::busy()) std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
    }

    void open(const std::string& belongings, ETabEnum tab) {
        bool isReady = false;
        GameCfg::Init([&] { isReady = true; });
        settle();
        ASSERT_TRUE(isReady);
        UserProxy& proxy = UserProxy::Instance();
        int zone = 0;
        proxy.GetZoneList("own-1", false, [&](const auto& ret) { zone = ret.userZoneInfo.lastZone.id; });
        settle();
        proxy.UserLogin("own-1", zone, "小桃", {});
        settle();
        servers.order("grant?items=" + belongings);
        proxy.UserLogin("own-1", zone, "", {}); // brings what was given
        settle();
        for (const FunUnlockVo& function : UserProxy::GetFunUnlockList()) proxy.ResetUnlockInfo(1, function.id);
        for (const int skill : UserProxy::GetSkillUnlockList()) proxy.ResetUnlockInfo(2, skill);
        if (UserProxy::GetLevelUpgradeVo()) proxy.ResetUnlockInfo(3, player.baseInfo.level);
        settle();
        defineScenes();
        Scenes::load("2Main");
        wait("UI_BottomTabWindow/Panel");
        UserProxy::showGuide = [](int, int) {};
        UI_BottomTabWindow::Instance->TabClick(tab);
        pass(0.6);
    }

    const Servers servers;
};

TEST_F(Growth, TreasuresAreWornReplacedAndTakenOff) {
    const std::string page = "UI_2026FabaoWindow/Panel/", choice = page + "EqupReplacePanel/";
    open("10701,1;10702,3;10703,1", ETabEnum::tapFabao);
    picture("growth_fabao");
    tap(page + "FabaoPanel/FabaoSlot3/ADD");
    pass(0.5);
    picture("growth_fabao_choice");
    const int best = player.store.GetFaBao_CanEquip(Enum_FaBaoCategory::zhudong).at(0).type;
    tap(choice + "ScrollView/Viewport/Content/TreasureLine:1/EquipButton");
    settle();
    EXPECT_EQ(player.store.fabao_equip_zhudong.get(3), best);

    tap(page + "FabaoPanel/FabaoSlot3/Fabao");
    pass(0.5);
    picture("growth_fabao_detail");
    tap(page + "FabaoInfoPanel/RePlaceButton");
    pass(0.5);
    picture("growth_fabao_replace");
    tap(choice + "ScrollView/Viewport/Content/TreasureLine:2/RePlaceButton");
    settle();
    const int next = player.store.fabao_equip_zhudong.get(3);
    EXPECT_NE(next, best);
    EXPECT_NE(next, 0);

    tap(page + "FabaoPanel/FabaoSlot3/Fabao");
    tap(page + "FabaoInfoPanel/XiexiaButton");
    settle();
    EXPECT_EQ(player.store.fabao_equip_zhudong.get(3), 0);
}

TEST_F(Growth, LampsAreLitStepByStep) {
    const std::string page = "UI_EvolveWindow/Panel/", path = page + "ScrollView/Viewport/Content/PrefabContent/";
    open("1,5000;2,500;401,20;4,800", ETabEnum::tapQiling);
    picture("growth_evolve");
    tap(path + "0/Evo/ClickImage");
    pass(0.5);
    picture("growth_evolve_offer");
    const auto gold = player.baseInfo.gold;
    tap(page + "BuyInfoWindow/Message/BuyButton");
    settle();
    EXPECT_EQ(player.gates.evolveMaxId_left, 1);
    EXPECT_LT(player.baseInfo.gold, gold);
    EXPECT_NE(find(path + "0/Evo/Active"), nullptr);
    pass(0.5);
    picture("growth_evolve_lit");
    tap(page + "EvolveType/Button_FaShuShu");
    pass(0.5);
    picture("growth_book");
    tap(page + "FaShuShuScrollView/Viewport/Content/SpellSlot:1/IconBG");
    pass(0.5);
    picture("growth_book_skill");
    tap(page + "SkillInfoPanel/btn_Close");
    tap(page + "FaShuShuScrollView/Viewport/btn_FengYin");
    pass(0.5);
    picture("growth_seals");
    tap("UI_FaShuShuLockWindow/Panel/btn_LvUp");
    pass(0.5);
    tapText("确定");
    settle();
    EXPECT_EQ(player.privateState.skillLockerNumber, 1);
    tap("UI_FaShuShuLockWindow/Panel/ScrollView/Viewport/Content/Prefab:2/IconBG");
    settle();
    EXPECT_EQ(player.privateState.skillReLocked.size(), 1u);
    pass(0.5);
    picture("growth_seals_on");
}

TEST_F(Growth, HeroesAreUnlockedRaisedAndSentIntoTheFight) {
    const std::string page = "UI_SwitchRoleWindow/Panel/", cards = page + "ScrollView/Viewport/Content/";
    open("50102,90;1,5000", ETabEnum::tapEquip);
    tap("UI_EquipmentNewWindow/Panel/SelectRoleButton");
    pass(0.6);
    picture("growth_heroes");
    scroll(cards + "2");
    pass(0.5);
    tap(cards + "2/ClickImage");
    pass(0.5);
    picture("growth_hero_locked");
    tap(page + "JiesuoButton");
    settle();
    pass(3);
    picture("growth_hero_unlocked");
    tap("UI_UnlockRoleWindow/Panel/ClickImage");
    pass(1);
    tap(page + "ChuzhanButton");
    settle();
    EXPECT_EQ(player.heros.CurrentHeroId, 201);
    EXPECT_EQ(read(page + "ChuzhanButton/Text"), "已出战");
    tap(page + "ShengxingButton");
    pass(1);
    picture("growth_hero_star");
    tap(page + "ShengxingPanel/ShengxingButton");
    settle();
    EXPECT_EQ(player.heros.CurrentHeroId, 202);
    pass(0.3);
    picture("growth_hero_risen");
    pass(1.5);
    tap(page + "ShengxingPanel/BackButton");
    pass(0.5);
    tap(page + "ShuxingButton");
    pass(0.5);
    picture("growth_hero_skill");
}
