/*
 * Takes a play test from a cold start to the main scene and keeps the servers it talks to. SetUp
 * makes the servers before any scene loads, defines the scenes, signs in through the login form
 * and waits until the main window is up and the loading screen is gone. enterAgain ends with the
 * same wait.
 */
#include "main_scene.h"

#include "battle/stage/battle_entry.h"
#include "engine/scene/scene.h"
#include "shell/level_manager.h"
#include "shell/main_scene.h"
#include "start/scenes.h"

using namespace Driver;

static void arrive() {
    wait("UI_BaseMainWindow/Panel/GateChoosePanel");
    gone("ForeverUI/UI_LoadingWindow/Root/LoadScene");
}

void MainScenePlay::fillInLogin() {
    const std::string form = "SoftCanvas/ActionLayer/LoginPanel/BackPanel/";
    wait(form + "LoginButton");
    type(form + "AccountInput", "13800138000");
    type(form + "PassWordInput", "taohua88");
    tap(form + "LoginButton");
}

void MainScenePlay::SetUp() {
    PlayTest::SetUp();
    MainScene::chooseTab = ETabEnum::tapGate;
    servers.emplace();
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

// The scenes shut down while the servers still exist; only then are the servers destroyed.
void MainScenePlay::TearDown() {
    PlayTest::TearDown();
    servers.reset();
}

void MainScenePlay::enterAgain() {
    LevelManager::pInit->LoadLevel(E_Level::Main, "2Main", {}, {}, SwitchType::LoadingScreen);
    pass(0.1);
    arrive();
}
