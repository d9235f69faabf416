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

static const std::string tab = "UI_BottomTabWindow/Panel/BottomPanel/Buttons/EquipButton",
                         page = "UI_EquipmentNewWindow/Panel/", list = page + "ScrollView/Viewport/Content/",
                         detail = page + "EquipInfoPanel/", buttons = detail + "UpgradePanel/ButtonPanel/",
                         recycle = page + "HuishouPanel/", compose = "UI_EquipmentComposeWindow/Panel/",
                         composeList = compose + "ScrollView/Viewport/Content/";

// The equipment tab of a player of the sample game, with the game's servers beside it.
class Equipment : public PlayTest {
protected:
    const Player& player = UserProxy::player;

    void SetUp() override {
        PlayTest::SetUp();
        MainScene::chooseTab = ETabEnum::tapGate;
    }

    // Frames pass until the servers have said all.
    static void settle() {
        for (int quiet = 0; quiet < 4; quiet = Http::busy() ? 0 : quiet + 1) {
            Driver::frame();
            if (Http::busy()) std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
    }

    void logIn(const std::string& belongings) {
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
    }

    static void enter() {
        defineScenes();
        Scenes::load("2Main");
        wait(tab);
    }

    void openPage(const std::string& belongings) {
        logIn(belongings);
        UserProxy::Instance().CompleteNewbieGuide(4, true); // who has found the way needs no guide
        settle();
        enter();
        tap(tab);
        wait(page + "ScrollView");
        pass(0.5);
    }

    const Servers servers;
};

TEST_F(Equipment, TheGuideLeadsANewPlayerToTheFirstPiece) {
    logIn("1101001,1");
    enter();
    const int power = player.FightPower();
    waitText("空手打妖怪");
    for (const std::string& step : {tab, list + "0/ClickImage", buttons + "WearButton"}) {
        tap(step);
        pass(1.5);
        picture("equip_guide");
    }
    EXPECT_GT(player.FightPower(), power);
}

TEST_F(Equipment, PiecesAreWornAndForged) {
    openPage(
        "1,50000;101,99;102,99;1101001,1;1101001,2;1203001,1;1304001,4;1404001,1;1501001,1;1603001,1;900403,3;2,5");
    picture("equip_1_page");
    tap(list + "0/ClickImage");
    pass(0.5);
    picture("equip_2_detail");
    tap(detail + "HuishouButton");
    pass(0.5);
    picture("equip_3_recycle");
    tap(recycle + "CloseButton");
    tap(detail + "ClickImage");
    tap(page + "HechengButton");
    pass(0.5);
    picture("equip_4_compose");
    tap(composeList + "Prefab:1/ClickImage");
    pass(0.5);
    picture("equip_5_target");
    tap(composeList + "Prefab:2/ClickImage");
    pass(0.5);
    tap(compose + "btn_Hecheng");
    for (int i = 0; i < 5; ++i) {
        pass(0.4);
        picture("equip_6_composing_" + std::to_string(i));
    }
    pass(1);
    picture("equip_7_composed");
    pass(0.5);
    tap(compose + "btn_OneKeyHecheng");
    pass(0.7);
    picture("equip_8_all");
}

TEST_F(Equipment, TheBagTellsWhatIsInIt) {
    logIn("101,7;102,9;900403,3;20101,2;20202,1");
    enter();
    tap("UI_BaseMainWindow/Panel/BeiBao");
    pass(0.5);
    picture("bag_1");
}
