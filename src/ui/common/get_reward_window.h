#pragma once

#include "shell/windows/panel_helper.h"
#include "ui/common/celebrations.h"

// Shows what the player has just received, one cell after the other. Once it is tapped away, it catches up on all that
// this may have unlocked.
class UI_GetRewardWindow : public Window {
public:
    void Init(const std::vector<ItemVo>& lst, Celebrations::Next callback);
    void Close(); // what was received flies to the resource bar first
    void CloseWindow();

protected:
    void created() override;

private:
    using Next = Celebrations::Next;

    void noteKinds(const std::vector<ItemVo>& items);
    Routine reveal();

    // In this order. Each carries the caller's callback along: the window may show other rewards meanwhile.
    static void LevelUP(const Next& after);
    static void UnlockRole(const Next& after);
    static void UnlockFunc(const Next& after);
    static void UnlockSkill(const Next& after);
    static void OtherCallback(const Next& after);

    Next gCallback;
    bool displayGold = false, displayYuanbao = false, displayTili = false, displayItem = false; // ever received here
};
