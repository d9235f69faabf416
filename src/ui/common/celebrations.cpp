/*
 * Opens windows for gained levels and unlocked heroes, functions and skills, and sees to it that a
 * continuation follows. Each of the four steps fetches what is waiting and hands it to its window
 * together with `next`; when there is nothing, or the window cannot be shown, the step runs `next`
 * itself. Callers build a chain by passing the following step as `next`.
 */
#include "ui/common/celebrations.h"

#include "player/proxies/user_proxy.h"
#include "services/growth/hero_proxy.h"
#include "ui/common/get_reward_window.h"
#include "ui/common/level_up_window.h"
#include "ui/common/unlock_windows.h"

#include <algorithm>

// Hands all entries to a window, which shows them one after the other. Without the window the player goes on.
template<class Window, class Entry>
static void celebrate(const char* name, const std::vector<Entry>& entries, const Celebrations::Next& next) {
    // Init runs once per entry on the same window, each time with a copy of `next`. It is up to
    // the window to run it just once, after the last entry.
    const auto hand = [&](Object& window) {
        for (const Entry& entry : entries) window.get<Window>()->Init(entry, next);
    };
    if (entries.empty() || !PanelHelper::Instance().ShowPanel(name, hand)) next();
}

void Celebrations::level(Next next) {
    const auto risen = UserProxy::GetLevelUpgradeVo();
    const auto greet = [&](Object& window) {
        // Stands inside greet so that nothing is reset when no level was gained.
        UserProxy::Instance().ResetUnlockInfo(3, 0);
        window.get<UI_LevelUPWindow>()->Init(risen->oldLevel, risen->newLevel, risen->reward, next);
    };
    // greet dereferences `risen`, so the test for it has to stay ahead of ShowPanel.
    if (!risen || !PanelHelper::Instance().ShowPanel("UI_LevelUPWindow", greet)) next();
}

void Celebrations::heroes(Next next) {
    celebrate<UI_UnlockRoleWindow>("UI_UnlockRoleWindow", HeroProxy::GetRoleCardUnlockHero(), next);
}

void Celebrations::functions(Next next) {
    celebrate<UI_UnlockWindow>("UI_UnlockWindow", UserProxy::GetFunUnlockList(), next);
}

void Celebrations::skills(Next next) {
    celebrate<UI_UnlockSkillWindow>("UI_UnlockSkillWindow", UserProxy::GetSkillUnlockList(), next);
}

bool Celebrations::underWay() {
    static constexpr const char* windows[]{
        "UI_GetRewardWindow", "UI_LevelUPWindow", "UI_UnlockRoleWindow", "UI_UnlockWindow", "UI_UnlockSkillWindow"};
    return begins ||
        std::ranges::any_of(windows, [](const char* name) { return PanelHelper::Instance().GetPanelShowState(name); });
}

void showRewards(const std::vector<ItemVo>& items, Celebrations::Next after) {
    PanelHelper::Instance().ShowPanel(
        "UI_GetRewardWindow", [&](Object& window) { window.get<UI_GetRewardWindow>()->Init(items, std::move(after)); });
}
