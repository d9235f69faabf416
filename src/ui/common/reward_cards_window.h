#pragma once

#include "player/records/item_vo.h"
#include "shell/windows/panel_helper.h"

// What many draws at once have brought: cards that are dealt, then turned over one by one.
class UI_RewardShowWindow : public Window {
public:
    using Next = std::function<void()>;
    static void Open(const std::vector<ItemVo>& lst, Next callback = {});

    void Init(const std::vector<ItemVo>& lst, Next callback); // it runs when the player goes on

protected:
    void created() override;

private:
    Routine ShowReward();

    std::vector<ItemVo> rewardList;
    Next GCallback;
};

// What one box held: it opens, then its content shows itself. All that this may have unlocked follows.
class UI_BoxRewardShowWindow : public Window {
public:
    static void Open(const std::vector<ItemVo>& lst, int type);

    void Init(const std::vector<ItemVo>& lst, int type); // the box by its place in the shop: 0 or 1

protected:
    void created() override;

private:
    void OverOpenBox();
    // One after the other.
    static void UnlockFunc();
    static void UnlockRole();
    static void OtherCallback();
};
