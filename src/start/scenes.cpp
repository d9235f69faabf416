/*
 * Registers how three scenes are built and what surrounds the first of them. defineScenes itself
 * builds nothing: it hands over functions, which run when Scenes calls for them. makeKept goes in
 * ahead of the first scene, so the scene builders can count on the managers and shared windows
 * that it creates.
 */
#include "start/scenes.h"

#include "account/soft_sdk_instance.h"
#include "core/main_thread_dispatcher.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "shell/host/game_center_manager.h"
#include "shell/resources/audio.h"
#include "shell/resources/font_manager.h"
#include "shell/windows/click.h"
#include "shell/windows/level_manager.h"
#include "start/login_launcher.h"

// What lives as long as the process and is not made by whoever needs it first.
static void makeKept() {
    useClickListeners();
    SharedStaticAudioControl::load();
    // LevelManager may have been created earlier; a second one would compete for pInit.
    if (!LevelManager::pInit) LevelManager::create();
    SoftSDKInstance::GetInstance();
    LoginLauncher::create();
    Object::create("FontManager")->add<FontManager>();
    Object::create("GameCenterManager")->add<GameCenterManager>();
    Object* windows = Templates::make("ForeverUI");
    windows->keep();
    // Hangs below ForeverUI, so that one has to be made first, and keeping the parent covers this
    // child too.
    Templates::make("PIantou", windows, false);
    Templates::make("UI_SwitchSceneWindow");
    Object* audio = Object::create("UIAudioManager");
    audio->keep();
    audio->add<UIAudioManager>();
}

void defineScenes() {
    Scenes::beforeFirst(makeKept);
    Scenes::afterFirst(MainThreadDispatcher::InitAfterLoad);
    Scenes::define("UpdateRes", [] { Templates::make("StartScreen"); });
    Scenes::define("1Login", [] {
        BackgroundMusicControl::addToScene({"music_login"});
        LoginLauncher::addToScene();
    });
    Scenes::define("2Main", [] {
        BackgroundMusicControl::addToScene({"music_main"});
        Templates::make("MainLauncher");
    });
}
