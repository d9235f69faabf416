#include "signed_in_play.h"

#include "battle/stage/battle_entry.h"
#include "engine/scene/scene.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/main_scene.h"
#include "start/game_data.h"
#include "start/scenes.h"

using namespace Driver;

static void arrive() {
    wait("UI_BaseMainWindow/Panel/GateChoosePanel");
    gone("ForeverUI/UI_LoadingWindow/Root/LoadScene");
}

void SignedInPlay::fillInLogin() {
    const std::string form = "SoftCanvas/ActionLayer/LoginPanel/BackPanel/";
    wait(form + "LoginButton");
    type(form + "AccountInput", "13800138000");
    type(form + "PassWordInput", "taohua88");
    tap(form + "LoginButton");
}

void SignedInPlay::SetUp() {
    PlayTest::SetUp();
    MainScene::chooseTab = ETabEnum::tapGate;
    servers.emplace();
}

void SignedInPlay::signInByHand() {
    defineScenes();
    defineBattleScene();
    Scenes::load("UpdateRes");
    fillInLogin();
    wait("UI_LoginWindow/Panel/LoginPanel/Enter");
    pass(0.5);
    tap("UI_LoginWindow/Panel/BanHaoPanel/Toggle");
    tap("UI_LoginWindow/Panel/LoginPanel/Enter");
    arrive();
    pass(2);
}

void SignedInPlay::TearDown() {
    PlayTest::TearDown();
    servers.reset();
}

void SignedInPlay::enterAgain() {
    LevelManager::pInit->toMain();
    pass(0.1);
    arrive();
}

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
    servers->order("grant?items=" + belongings);
    proxy.UserLogin("own-1", zone, "", {}); // brings what was given
    settle();
}

void SignedInPlay::enterMainScene() {
    defineScenes();
    Scenes::load("2Main");
    wait("UI_BottomTabWindow/Panel");
}
