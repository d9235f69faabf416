#include "battle/world/helper.h"
#include "engine/widgets/graphic.h"
#include "services/fights/fight_proxy.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/panel_helper.h"
#include "ui/growth/rankings/other_player_window.h"

namespace {

// Who has hurt the world boss most: three of them on the stairs, the others in a list.
class UI_WordBossRankWindow : public Window {
public:
    void RefreshTips() {} // this ranking has nothing to claim

private:
    static constexpr int stairs = 3;

    void created() override {
        for (const char* way : {"Panel/CloseButton", "Panel/ClickImage"}) onClick(way, [this] { close(); });
    }

    void shown() override { Init(); }

    void Init() {
        showPlaces({});
        FightProxy::Instance().WorldBoss_RankInfo(whileAlive([this](const RankInfo& ranking) {
            showPlaces(ranking.rankInfo);
            SetZijiData(ranking.selfRank, ranking.isHasRank_self);
            show("Panel/RongyuButton/Tips", ranking.isExistFinishReward);
        }));
    }

    // Stairs on which nobody stands are empty.
    void showPlaces(const std::vector<Ins_rank>& players) const {
        for (int rank = 1; rank <= stairs; ++rank) hide("Panel/Rank" + std::to_string(rank));
        std::vector<Ins_rank> others;
        for (const Ins_rank& player : players)
            player.rank >= 1 && player.rank <= stairs ? SetRank(player.rank, player) : others.push_back(player);
        rows("Panel/ScrollView", others, SetPrefabData);
    }

    void SetRank(int index, const Ins_rank& player) const {
        const Widget& stair = find<Widget>("Panel/Rank" + std::to_string(index));
        stair.show("");
        fill(stair, "Role/RoleIcon", player);
        stair.text("Type", "本轮成绩");
        stair.text("GateText", GeneralHelper::GetStringHurt(player.score));
        bindProfile(stair, "", player);
    }

    static void SetPrefabData(const Widget& row, const Ins_rank& player) {
        fill(row, "Role/RoleIcon", player);
        row.text("RankText", player.rank);
        bindProfile(row, "ClickImage", player);
    }

    void SetZijiData(const Ins_rank& player, bool isRanked) const {
        const Widget& own = find<Widget>("Panel/Ziji");
        fill(own, "RoleIcon", player);
        own.text("RankText", isRanked ? std::to_string(player.rank) : "未上榜");
    }

    static void fill(const Widget& place, const char* head, const Ins_rank& player) {
        IconManager::Instance().SetIcon(place.find<Image>(head), IconPrefixConst::RoleIcon, player.headImg);
        place.text("NameText", player.name);
        place.text("GateText", std::string("本轮成绩:") + GeneralHelper::GetStringHurt(player.score));
    }

    static void bindProfile(const Widget& place, const char* path, const Ins_rank& player) {
        place.onClick(path, [player] { UI_PlayerInfoWindow::Open(player.uid, player.name, player.headImg); });
    }
};
COMPONENT(UI_WordBossRankWindow)

}
