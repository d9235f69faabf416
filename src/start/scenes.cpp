#include "start/scenes.h"

#include "account/soft_sdk_instance.h"
#include "core/main_thread_dispatcher.h"
#include "engine/scene/scene.h"
#include "engine/widgets/template.h"
#include "shell/audio.h"
#include "shell/click.h"
#include "shell/level_manager.h"

// What lives as long as the process and is not made by whoever needs it first.
static void makeKept() {
    useClickListeners();
    SharedStaticAudioControl::load();
    if (!LevelManager::pInit) LevelManager::create();
    SoftSDKInstance::GetInstance();
    Object* windows = Templates::make("ForeverUI");
    windows->keep();
    Templates::make("PIantou", windows, false);
    Templates::make("UI_SwitchSceneWindow");
    Object* audio = Object::create("UIAudioManager");
    audio->keep();
    audio->add<UIAudioManager>();
}

static void play(const std::string& music) {
    Object* player = Object::create("Music");
    player->setActive(false);
    player->add<BackgroundMusicControl>()->musicClips = {music};
    player->setActive(true);
}

void defineScenes() {
    Scenes::beforeFirst(makeKept);
    Scenes::afterFirst(MainThreadDispatcher::InitAfterLoad);
    Scenes::define("UpdateRes", [] { Templates::make("StartScreen"); });
    Scenes::define("1Login", [] {
        play("music_login");
        Object::create("LoginLauncher")->add("LoginLauncher");
    });
    Scenes::define("2Main", [] {
        play("music_main");
        Templates::make("MainLauncher");
    });
}
