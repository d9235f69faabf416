#pragma once

#include "engine/app/host.h"
#include "engine/widgets/ui.h"

#include <any>
#include <functional>
#include <string>

enum class E_Level { HotUpdate, Login, Main, Battle, PvPBattle };

// What covers a change of scene.
enum class SwitchType {
    Plain = 1,
    LoadingScreen = 2, // stays until the arriving scene hides it
    Battle = 3,        // the gate that falls shut, opens again and lets the fight begin
};

// The only way to another scene. A later wish replaces one that still waits.
class LevelManager : public Component, public HostListener {
public:
    static inline Handle<LevelManager> pInit;
    static void create(); // once, on an object of its own that outlives the scenes

    void LoadLevel(E_Level levelType, const std::string& levelName, const std::string& windowName = {},
        std::any parameter = {}, SwitchType isloadtype = SwitchType::Plain);
    void toMain(const std::string& windowName = {}) {
        LoadLevel(E_Level::Main, "2Main", windowName, {}, SwitchType::LoadingScreen);
    }
    void toBattle() { LoadLevel(E_Level::Battle, "3Battle", {}, {}, SwitchType::Battle); }
    // As `LoadLevel`, for a scene that is kept in a bundle, as its template; without the bundle nothing happens. Its
    // cover stays two seconds. No scene is kept that way yet.
    void LoadLevelFromBundle(E_Level levelType, const std::string& levelName);
    void SDKLogout(const std::string& msg);
    void hostSays(const std::string& method, const std::string& text) override {
        if (method == "SDKLogout") SDKLogout(text);
    }

    E_Level mCurLevel = E_Level::HotUpdate;
    std::string mCurLevelResName;
    std::string mWindowName; // what the main scene opens last, once
    std::any mParameter;
    SwitchType switchtype = SwitchType::Plain;

    std::function<void()> startFight; // the battle screen's: called when the gate has opened

protected:
    void created() override { pInit = this; }

private:
    void NewSwitch();
    Routine LateHideLoading(float seconds);

    RoutineRef gateOpening;
};

// The gate that hides the change to a battle.
class UI_SwitchSceneWindow : public Ui {
public:
    static inline Handle<UI_SwitchSceneWindow> pInit;
    void Show();
    void Hide(); // nothing when it is open

protected:
    void created() override;

private:
    bool isShut = false;
};
