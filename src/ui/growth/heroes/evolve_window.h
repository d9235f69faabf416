#pragma once

#include "services/growth/evolve_ui.h"
#include "shell/windows/panel_helper.h"

// The page of the qiling tab: lamps along a path, each of which makes the hero a little stronger for ever, and the book
// of battle skills.
class UI_EvolveWindow : public ParameterWindow {
public:
    static inline Handle<UI_EvolveWindow> pInit;

    // Makes the path. It is long, so the main scene has it made before anybody looks.
    void Create(const std::function<void()>& callback);
    void Init(int windowsType); // 0 opens the path, any other number the book
    void RefreshTips() const;
    void RefreshUI();            // fills the lamps anew, without scrolling
    void BaseRefresh() override; // its tab was opened once more

protected:
    void created() override;
    void shown() override;

private:
    enum class Kind { Main = 1, Specific }; // as the server counts them

    void openTab(bool isBook) const;
    void scrollToLastLit() const;
    void fill(const Widget& node, const EvolveUI& step, int number);
    void open(const Widget& node, const EvolveUI& step, Kind kind);
    void showPrice(const Widget& node, const EvolveUI& step, Kind kind);
    void unlock(const Widget& node, Kind kind, int id);

    bool ready = false;
    int showIndex = 0; // the last lamp that burns
};
