#include "battle/world/helper.h"
#include "engine/widgets/widget.h"
#include "services/fights/fight_proxy.h"
#include "ui/battle/challenge/world_boss_window.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/top_bar_window.h"

#include <algorithm>

// What the places of the ranking and the damage to the world boss bring.

static const std::string prizeList = "Panel/ScrollView";

static void fillCells(const Widget& row, const std::vector<ItemVo>& items) {
    const std::size_t cells = row.find<Widget>("Items").object().children().size();
    for (std::size_t i = 0; i < std::max(cells, items.size()); ++i) {
        Widget& cell = row.find<Widget>("Items/" + std::to_string(i));
        cell.show("", i < items.size());
        if (i < items.size()) showItem(cell, items[i]);
    }
}

namespace {

class UI_WordBossRankRewardWindow : public Window {
    void created() override {
        for (const char* way : {"Panel/btn_Close", "Panel/ClickImage"}) onClick(way, [this] { CloseWindow(); });
    }

    void CloseWindow() { close(); }

    void shown() override { Init(); }

    void Init() {
        FightProxy::Instance().WorldBoss_GetSelfRank(whileAlive([this](const Vo_WorldBoss_Main& view) {
            text("Panel/MyInfo/Text", view.selfRankInfo.rank);
            fillCells(find<Widget>("Panel/MyInfo"), view.selfRankRewardList);
            rows(prizeList, view.rankRewardList, SetPrefabData);
        }));
    }

    static void SetPrefabData(const Widget& row, const Vo_WorldBoss_RankReward& band) {
        std::string places = std::to_string(band.rank_start);
        if (band.rank_end != band.rank_start) places += "-" + std::to_string(band.rank_end);
        row.text("count", places);
        fillCells(row, band.reward);
    }
};
COMPONENT(UI_WordBossRankRewardWindow)

class UI_WordBossPrizeWindow : public Window {
    using Threshold = Vo_WorldBoss_DamegeReward::damageRewardInfo;

    void created() override {
        for (const char* way : {"Panel/btn_Close", "Panel/ClickImage"}) onClick(way, [this] { CloseWindow(); });
    }

    void CloseWindow() { close(); }

    void shown() override { Init(); }

    void Init() {
        FightProxy::Instance().WorldBoss_GetSelfRank(whileAlive([this](const Vo_WorldBoss_Main& view) {
            const Vo_WorldBoss_DamegeReward prizes = view.GetDamageRewardInfo();
            text("Panel/MyInfo/IconBG/count", GeneralHelper::GetStringHurt(prizes.curDamageNum));
            text("Panel/MyInfo/txt_BenLunTime", UI_WordBossWindow::countdownText());
            rows(prizeList, prizes.damageReward(),
                [this](const Widget& row, const Threshold& threshold) { SetPrefabData(row, threshold); });
        }));
    }

    void SetPrefabData(const Widget& row, const Threshold& threshold) {
        row.show("btnExchange", threshold.type == Enum_RewardReceiveType::Finish);
        row.show("Geted", threshold.type == Enum_RewardReceiveType::Draw);
        row.text("IconBG/count", GeneralHelper::GetStringHurt(threshold.damageNum));
        fillCells(row, threshold.reward);
        row.onClick("btnExchange", [this, damage = threshold.damageNum] { claim(damage); });
    }

    void claim(int damage) {
        FightProxy::Instance().WorldBoss_ClaimRewards(damage, whileAlive([this](const std::vector<ItemVo>& items) {
            if (UI_WordBossWindow::pInit) UI_WordBossWindow::pInit->RefreshTips();
            showRewards(items);
            Init();
            if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->RefreshRES();
        }));
    }
};
COMPONENT(UI_WordBossPrizeWindow)

}
