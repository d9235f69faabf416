#pragma once

#include <cstdint>
#include <functional>
#include <string>

// What a stage shows. The battle screen is one: it writes itself into `current` when it is made.
//
// Without a screen nothing is shown, and whoever waits for the player's answer is answered at once. A screen keeps to
// that: each `picked` and `done` is called exactly once, also when the window that should ask cannot be opened.
class BattleScreen {
public:
    using Action = std::function<void()>;

    static inline BattleScreen* current = nullptr;
    static BattleScreen& Instance();

    virtual ~BattleScreen() {
        if (current == this) current = nullptr;
    }

    virtual void SetLV(int) {}
    virtual void IncreasesExp(std::int64_t /*addExp*/) {}
    // Asks for a skill after a level-up, in its turn.
    virtual void UpGradeExp(int /*lv*/, Action picked) { picked(); }
    // The same at the start of a fight, which waits for it.
    virtual void ShowSelectOneSkill(Action picked) { picked(); }
    virtual void PickupNormalBox() {}
    virtual void PickupSkillBox() {}
    virtual void BoomFlash() {}

    virtual void EnterBoss() {}
    virtual void ExitBoss() {}
    virtual void BossBianShen(Action done) { done(); }

    virtual void ChallengeLevel(int /*lv*/) {}
    virtual void UpdateTimeText(int /*tsnow*/) {}
    virtual void UpdateTimeProgress(float) {}
    virtual void ShowTianQi(int /*weather*/) {}

    // The first call counts: the window of the result, which asks for the settlement.
    virtual void GameOver(bool /*win*/) {}
};

inline BattleScreen& BattleScreen::Instance() {
    static BattleScreen nothing;
    return current ? *current : nothing;
}

// Windows that the stage opens by name. The component of each is also one of these, beside being a window:
//
//     class UI_BattleWarningWindow : public Window, public WaveBanner { ... };
//
// "UI_BattleWarningWindow", "UI_BattleBossWarningWindow"
class WaveBanner {
public:
    virtual ~WaveBanner() = default;
    virtual void Init(int itype) = 0;
};

// "UI_ResurrectionWindow": the battle stands still until one of the three has been called. The window closes itself
// before. Without `callbuy` there is nothing to be bought.
class ReviveOffer {
public:
    virtual ~ReviveOffer() = default;
    virtual void Show(const std::string& price, BattleScreen::Action callcancel, BattleScreen::Action callbuy,
        BattleScreen::Action callfree) = 0;
};

// "UI_TaskDialogWindow": plays a scene of a gate and calls when the player has gone through it.
class StoryDialog {
public:
    virtual ~StoryDialog() = default;
    virtual void Init(int gateId, int stageIndex, BattleScreen::Action closeAC) = 0;
};

// Short lines that do not stop the fight. UI_PlotDialogWindow puts itself here.
inline std::function<void(const std::string& icon, const std::string& name, const std::string& content)> showSpeech;
// A step of the beginners' guide. UI_GuidWindow puts itself here.
inline std::function<void(int guidId, int step)> showGuide;
