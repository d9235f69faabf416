#include "ui/battle/challenge/world_boss_window.h"

#include "battle/world/helper.h"
#include "config/rows/monsters.h"
#include "core/texts/time_texts.h"
#include "engine/clock.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/user_proxy.h"
#include "shell/dialogs/message_box.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/pieces.h"
#include "ui/battle/challenge/start_challenge.h"

COMPONENT(UI_WordBossWindow)

std::string UI_WordBossWindow::countdownText() {
    const std::int64_t end = Vo_WorldBoss_Main::turns_endDownTs();
    return end ? "本轮首领刷新倒计时:" + timeLeft(end - UserProxy::GetCurrentUnixTimeStamp(), "dhm") : "";
}

void UI_WordBossWindow::created() {
    pInit = this;
    InitUI();
    AddEvent();
}

void UI_WordBossWindow::InitUI() {
    text("Panel/BossInfoBG/txt_BenLunTime", "");
    RefreshTips();
}

void UI_WordBossWindow::AddEvent() {
    onClick("Panel/LogoBG/btn_Rule", [this] { OnRuleClick(); });
    for (const char* way : {"WordBossRulePanel", "WordBossRulePanel/Close"})
        onClick(way, [this] { hide("WordBossRulePanel"); });
    onClick("Panel/btn_RankPrize", OnRankPrizeClick);
    onClick("Panel/btn_RankList", OnRankListClick);
    onClick("Panel/btn_Prize", OnPrizeClick);
    onClick("Panel/btn_Start", [this] { OnStartClick(); });
    onClick("Panel/Bottom/btn_Close", [this] { OnCloseClick(); });
}

void UI_WordBossWindow::ask(Callback<const Vo_WorldBoss_Main&> done) {
    const auto underWay = std::make_shared<bool>();
    question = underWay;
    FightProxy::Instance().WorldBoss_GetSelfRank(
        whileAlive([underWay, done = std::move(done)](const Vo_WorldBoss_Main& view) { done(view); }));
}

void UI_WordBossWindow::RefreshTips() {
    ask([this](const Vo_WorldBoss_Main& view) { show("Panel/btn_Prize/Tips", view.isRedTip_DamageReward()); });
}

void UI_WordBossWindow::shown() {
    IconManager::Instance().SetIcon(
        find<Image>("Panel/MyIcon/RoleIcon"), IconPrefixConst::RoleIcon, UserProxy::player.baseInfo.headImg);
    showBoss();
    ask([this](const Vo_WorldBoss_Main& view) {
        const Ins_rank& own = view.selfRankInfo;
        const bool isRanked = own.rank != 0;
        text("Panel/MyIconBG/txt_MyName", isRanked ? own.name : "");
        text("Panel/MyIconBG/txt_MyRank", isRanked ? "第" + std::to_string(own.rank) + "名" : "未上榜");
        text("Panel/BestHurtInfoBG/txt_BestHurt", isRanked ? GeneralHelper::GetStringHurt(own.score) : "0");
        show("Panel/btn_Prize/Tips", view.isRedTip_DamageReward());
    });
}

void UI_WordBossWindow::showBoss() {
    bossID = Vo_WorldBoss_Main::curBossId();
    const sm_monster* boss = Vo_WorldBoss_Main::monsterMo();
    text("Panel/BossInfoBG/txt_BossName", boss ? std::string(boss->name) : "");
    show("Panel/BossIcon/img_BossIcon", boss);
    if (boss)
        IconManager::Instance().SetIcon(
            find<Image>("Panel/BossIcon/img_BossIcon"), IconPrefixConst::BossBody, boss->imgBig);
}

// While the network is away one question is enough: more would only be lost with it.
void UI_WordBossWindow::frame() {
    if (!question.expired()) return;
    curTime -= Clock::gameDelta();
    if (curTime > 0) return;
    curTime = 1;
    UpdateTime();
}

void UI_WordBossWindow::UpdateTime() {
    ask([this](const Vo_WorldBoss_Main& view) {
        text("Panel/btn_Start/tip", view.isCanFighting() ? "开始战斗" : "结算中");
        if (view.curBossId() != bossID) showBoss();
        text("Panel/LogoBG/txt_SaiJiTime", countdownText());
    });
}

void UI_WordBossWindow::OnStartClick() {
    ask([](const Vo_WorldBoss_Main& view) {
        if (view.isCanFighting()) return startChallenge(view.gateId(), 0, E_FightModel::WorldBoss);
        if (UI_CueDialog::mInstance) UI_CueDialog::mInstance->OpenTips("结算期间不可战斗!");
    });
}
