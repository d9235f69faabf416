#pragma once

#include "battle/stage/battle_screen.h"
#include "shell/windows/frame_counter.h"
#include "shell/windows/panel_helper.h"

#include <deque>

// What stands around the fight, and the one queue of its pop-ups: one is open at a time, in the order in which they
// were asked for, and the fight stands still meanwhile.
class UI_BattleMainWindow : public Window, public BattleScreen {
public:
    static inline Handle<UI_BattleMainWindow> pInit;

    struct WindowLstElement {
        std::string Name;
        Action callback; // of a skill choice
    };

    void Init(); // the gate has opened: the fight begins

    void SetLV(int lv) override;
    void IncreasesExp(std::int64_t addExp) override;
    void UpGradeExp(int lv, Action picked) override;
    void ShowSelectOneSkill(Action picked) override;
    void PickupNormalBox() override;
    void PickupSkillBox() override;
    void BoomFlash() override { flash("zhadan"); }
    void EnterBoss() override;
    void ExitBoss() override { hide("Panel/TopPanel/BossBG"); }
    void BossBianShen(Action done) override;
    void ChallengeLevel(int lv) override;
    void UpdateTimeText(int tsnow) override;
    void UpdateTimeProgress(float value) override { SetExpSlider(value); }
    void ShowTianQi(int weather) override;
    void GameOver(bool win) override;

    // Kills and gold are read from the stage, and a death is the stage's to deal with.
    void KillMonster() {}
    void PickupGold(int) {}
    void RoleDie() {}

    void SetExpSlider(float value);
    void AfterUpGradeExp() { SetExpSlider(0); }
    void CloseUILstWindow(); // a pop-up is done: the next one may come
    // A window beside the queue has closed. The fight goes on unless another one still holds it.
    void ResumeFight();
    void HideAllPanel();               // the player leaves
    Vec3 GetJoystickDirection() const; // 1 long, or zero

protected:
    void created() override;
    void shown() override;
    void frame() override;
    void hidden() override;

private:
    void bindTestButtons();
    void OnPauseButtonClick();
    void flash(std::string_view effect) const;
    void countBanner();
    void refresh();
    void openNext();
    void open(const WindowLstElement& element);
    void showCount(const char* path, int& shown, int now);
    void showHurt();

    std::deque<WindowLstElement> windowLst;
    bool openWindow = false, openGameOverWindow = false, isLeaving = false;
    FrameCounter counts;
    int curGold = 0, curMonter = 0;
    float bianShenTime = 0;
    Action bianShenAC;
    double wordBossHurt = 0;
};
