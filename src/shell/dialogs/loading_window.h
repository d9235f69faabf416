#pragma once

#include "engine/widgets/ui.h"

#include <functional>
#include <string>

// The loading screen: a spinner for downloads (1), or a picture with a bar and tips for a change of scene (2). It lives
// outside of the scenes; whoever arrives in a scene hides it.
class UI_LoadingWindow : public Ui {
public:
    static inline Handle<UI_LoadingWindow> pInit;

    void Show(int type);
    void Hide(int type); // 3 empties the bar but leaves the picture a moment longer
    void SetProgress(float progress, const std::string& content); // percent
    void SetAddProgress(int points);
    // Fills the bar by itself and then calls.
    void SetAutoProgress(float continueTime, std::function<void()> ac);
    void ClosePanel();

protected:
    void created() override;
    void frame() override;

private:
    void useFont() const;
    void showProgress() const;
    void reset();
    void fade(const std::string& path, float alpha) const;

    bool sceneMode = false, uiMode = false, everShown = false, isAuto = false;
    float prog = 0, curt = 0, mSpeed = 0.1f, elips = 2.5f;
    int LoadingWinSmallTipsIndex = 0;
    std::string mCurtBgObj;
    std::function<void()> isAutoOverAction;
};

// The spinner while the game's data come in.
class UI_NetLoadingWindow : public Ui {
public:
    static inline Handle<UI_NetLoadingWindow> pInit;
    void Show() const { show("Root/NetPanel"); }
    void Hide() const { hide("Root/NetPanel"); }

protected:
    void created() override;
    void frame() override;
};
