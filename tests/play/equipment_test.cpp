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

static const std::string page = "UI_EquipmentNewWindow/Panel/", list = page + "ScrollView/Viewport/Content/",
                         detail = page + "EquipInfoPanel/", buttons = detail + "UpgradePanel/ButtonPanel/",
                         recycle = page + "HuishouPanel/", compose = "UI_EquipmentComposeWindow/Panel/";

// The equipment tab of a player of the sample game, with the game's servers beside it.
class Equipment : public PlayTest {
protected:
    const Player& player = UserProxy::player;

    // Frames pass until the servers have said all.
    static void settle() {
        for (int quiet = 0; quiet < 4; quiet = Http::busy() ? 0 : quiet + 1) {
            Driver::frame();
            if (Http::busy()) std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
    }

    void open(const std::string& belongings) {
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
        defineScenes();
        Scenes::load("2Main");
        wait("UI_BottomTabWindow/Panel");
        UI_BottomTabWindow::Instance->TabClick(ETabEnum::tapEquip);
        wait(page + "ScrollView");
        pass(0.5);
    }

    const Servers servers;
};

TEST_F(Equipment, PiecesAreWornAndForged) {
    open("1,50000;101,99;102,99;1101001,1;1101001,2;1203001,1;1304001,4;1404001,1;1501001,1;1603001,1;900403,3;2,5");
    picture("equip_1_page");
    tap(list + "0/ClickImage");
    pass(0.5);
    picture("equip_2_detail");
}
