#include "signed_in_play.h"

#include "engine/scene/scene.h"
#include "start/game_data.h"
#include "start/scenes.h"

void SignedInPlay::signIn(const std::string& belongings) {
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

void SignedInPlay::enterMainScene() {
    defineScenes();
    Scenes::load("2Main");
    Driver::wait("UI_BottomTabWindow/Panel");
}
