#pragma once

#include "core/callback.h"
#include "services/fights/world_boss.h"
#include "shell/windows/panel_helper.h"

#include <memory>

// The world boss of these days: who it is, how long it stays, how the player stands, and the way into the fight.
class UI_WordBossWindow : public Window {
public:
    static inline Handle<UI_WordBossWindow> pInit;
    static UI_WordBossWindow* Instance() { return pInit.get(); }
    static std::string countdownText(); // to the next boss; empty when there is none

    void RefreshTips();

protected:
    void created() override;
    void shown() override;
    void frame() override;

private:
    void InitUI();
    void AddEvent();
    void ask(Callback<const Vo_WorldBoss_Main&> done);
    void UpdateTime();
    void showBoss();
    void OnRuleClick() const { show("WordBossRulePanel"); }
    static void OnRankPrizeClick() { PanelHelper::Instance().ShowPanel("UI_WordBossRankRewardWindow"); }
    static void OnRankListClick() { PanelHelper::Instance().ShowPanel("UI_WordBossRankWindow"); }
    static void OnPrizeClick() { PanelHelper::Instance().ShowPanel("UI_WordBossPrizeWindow"); }
    void OnStartClick();
    void OnCloseClick() const { object().setActive(false); }

    float curTime = 0; // until the server is asked again
    int bossID = 0;
    std::weak_ptr<void> question; // the last one: lives until it is answered or refused, or its retry is declined
};
