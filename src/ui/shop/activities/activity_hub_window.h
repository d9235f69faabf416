#pragma once

#include "config/enums.h"
#include "shell/windows/panel_helper.h"

#include <functional>

// The activity hub: one tab for each activity that is open under a button of the main screen.
class UI_AllActiveWindow : public Window {
public:
    static inline Handle<UI_AllActiveWindow> pInit;

    static void Open(E_FunUnlockType function); // at its first activity

    // The main scene makes it before the player asks for it: `callback` closes it again.
    void Create(std::function<void()> callback);
    void Init(E_FunUnlockType type, E_SubFunUnlockType subtype);
    void RefreshTips() const;
    void SelectContent(E_SubFunUnlockType subtype) const;
    void Refresh(E_SubFunUnlockType subtype) const; // a battle pass has changed
    void RefreshSub(E_SubFunUnlockType subtype) const { Refresh(subtype); }
    void Close();

protected:
    void created() override;

private:
    struct Tab;
    static const Tab tabs[];

    void RefreshUI() const;
    void open(const Tab& tab) const;

    E_FunUnlockType activeType = E_FunUnlockType::ActiveTask;
};
