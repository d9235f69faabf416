#pragma once

#include "engine/scene/tween.h"
#include "shell/windows/panel_helper.h"

#include <functional>
#include <string>

// Short notices. Anybody may post one; those posted before the window exists wait for it.
class UI_TipsWindow : public Window {
public:
    using Done = std::function<void()>;
    static inline Handle<UI_TipsWindow> pInit;

    static void InitFloatDialog(const std::string& content);       // one every 0.75 s
    static void InitFloatWaringDialog(const std::string& content); // at once, unless plain ones wait
    // A titled notice that stays some seconds or until it is tapped; the next one follows it.
    static void InitStaticDialog(const std::string& title, const std::string& content, float showTime);
    static void InitAutoCloseDialog(const std::string& content, float sec, Done closeAC = {});

    void AutoCloseWindow(const std::string& content, float sec, Done closeAC);
    void floatDialog(const std::string&, Done) const { hide("Panel"); } // makes room for toasts
    Routine IE_FloatTIPSWindow(Done = {}); // shows the plain toasts that wait at a quicker pace, and ends

protected:
    void created() override;
    void shown() override;
    void frame() override;

private:
    static void open(const std::function<void(UI_TipsWindow&)>& then);
    Routine showToasts();
    void showToast(
        const std::string& prefab, const std::string& content, Vec2 at, float fromY, float seconds, Ease ease);
    Routine closeLater(float sec, Done closeAC);
    void nextNotice();

    bool noticeShown = false;
    float showTime = 0, runTime = 0;
    RoutineRef toasts;
};
