/*
 * Changes scenes behind a cover. `LoadLevel` notes the wanted scene in members and `NewSwitch`
 * reads them to load it, at once or, for a battle, after the gate has had 0.7 seconds to shut.
 * `LateHideLoading` opens the gate some time after the scene has loaded and starts the fight. A
 * new request overwrites the notes, so it also has to stop whatever the former one left waiting.
 */
#include "shell/windows/level_manager.h"

#include "core/log_helper.h"
#include "engine/scene/scene.h"
#include "engine/widgets/animator.h"
#include "shell/dialogs/loading_window.h"
#include "shell/dialogs/message_box.h"
#include "shell/resources/resource_helper.h"

COMPONENT(UI_SwitchSceneWindow)

void LevelManager::create() {
    if (pInit) return;
    Object* object = Object::create("LevelManager");
    // The object has to outlive the scenes that it changes.
    object->keep();
    object->add<LevelManager>();
}

void LevelManager::LoadLevel(E_Level levelType, const std::string& levelName, const std::string& windowName,
    std::any parameter, SwitchType isloadtype) {
    mCurLevel = levelType;
    mCurLevelResName = levelName;
    mWindowName = windowName;
    mParameter = std::move(parameter);
    switchtype = isloadtype;
    if (switchtype == SwitchType::Battle) {
        if (UI_SwitchSceneWindow::pInit) UI_SwitchSceneWindow::pInit->Show();
        // An opening left over from the former battle would lift the gate in the middle of this
        // switch.
        gateOpening.stop();
        return later(
            0.7f, [this] { NewSwitch(); }, "NewSwitch");
    }
    if (switchtype == SwitchType::LoadingScreen && UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Show(2);
    // A battle switch that still waits would otherwise run `NewSwitch` a second time, with the
    // notes of this request.
    cancel("NewSwitch");
    gateOpening.stop();
    if (UI_SwitchSceneWindow::pInit) UI_SwitchSceneWindow::pInit->Hide();
    NewSwitch();
}

void LevelManager::LoadLevelFromBundle(E_Level levelType, const std::string& levelName) {
    // Fails before anything is noted, so the present level and a waiting switch stay as they are.
    if (!ResourceHelper::Instance().load(levelName)) return;
    mCurLevel = levelType;
    mCurLevelResName = levelName;
    cancel("NewSwitch");
    gateOpening.stop();
    Scenes::define(levelName, [levelName] { ResourceHelper::Instance().make(levelName); });
    Scenes::load(levelName, whileAlive([this] { gateOpening = run(LateHideLoading(2)); }));
}

void LevelManager::NewSwitch() {
    if (!Scenes::exists(mCurLevelResName)) {
        LogHelper::LogError("there is no scene " + mCurLevelResName);
        // The covers have to go first, or they would stay up although no scene follows.
        if (UI_SwitchSceneWindow::pInit && switchtype == SwitchType::Battle) UI_SwitchSceneWindow::pInit->Hide();
        if (UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Hide(2);
        if (!UI_CueDialog::mInstance) return;
        return UI_CueDialog::mInstance->OpenAndReplace("场景加载失败，请重新登录。", "提示", E_DialogType::OneButton,
            [this] { LoadLevel(E_Level::Login, "1Login"); });
    }
    Scenes::load(mCurLevelResName, whileAlive([this] {
        // The type is read when the scene has loaded, not when it was asked for. Other switches
        // have already hidden the gate in `LoadLevel`.
        if (switchtype == SwitchType::Battle) gateOpening = run(LateHideLoading(1));
    }));
}

// In real time: a resumed climb of the tower already stands still for its first choice.
Routine LevelManager::LateHideLoading(float seconds) {
    co_await realSeconds(seconds);
    if (UI_SwitchSceneWindow::pInit) UI_SwitchSceneWindow::pInit->Hide();
    // Scenes from a bundle pass here as well, so the level decides whether there is a fight to
    // start.
    if ((mCurLevel == E_Level::Battle || mCurLevel == E_Level::PvPBattle) && startFight) startFight();
}

void LevelManager::SDKLogout(const std::string&) {
    LoadLevel(E_Level::HotUpdate, "UpdateRes", {}, {}, SwitchType::LoadingScreen);
}

void UI_SwitchSceneWindow::created() {
    pInit = this;
    object().keep();
    runInRealTime(object()); // a story may hold the fight before the gate is open
}

void UI_SwitchSceneWindow::Show() {
    isShut = true;
    find<Animator>("Panel").play("SwitchSceneShow");
}

void UI_SwitchSceneWindow::Hide() {
    // Callers hide the gate without knowing whether it is shut; the flag lets the animation play
    // just once after a `Show`.
    if (std::exchange(isShut, false)) find<Animator>("Panel").play("SwitchSceneHide");
}
