/*
 * Fills a ranking window in two passes: once with no players as soon as it is shown, and again
 * when the ranking arrives in a callback. Players ranked 1 to 3 go to fixed places and the others
 * into list rows, and both kinds share the same filling and tap handling. The player's own line is
 * filled apart from them, out of the same answer.
 */
#include "battle/world/helper.h"
#include "engine/widgets/graphic.h"
#include "services/fight_proxy.h"
#include "shell/icon_manager.h"
#include "shell/panel_helper.h"
#include "ui/growth/ui_player_info_window.h"

// Who has hurt the world boss most: three of them on the stairs, the others in a list.
class UI_WordBossRankWindow : public Window {
    void created() override {
        for (const char* way : {"Panel/CloseButton", "Panel/ClickImage"}) onClick(way, [this] { close(); });
    }

    void shown() override {
        showPlaces({});
        // The answer comes later and its callback uses `this`, so it is wrapped in whileAlive and
        // not handed over bare.
        FightProxy::Instance().WorldBoss_RankInfo(whileAlive([this](const RankInfo& ranking) {
            showPlaces(ranking.rankInfo);
            const Widget& own = find<Widget>("Panel/Ziji");
            fill(own, "RoleIcon", ranking.selfRank);
            own.text("RankText", ranking.isHasRank_self ? std::to_string(ranking.selfRank.rank) : "未上榜");
        }));
    }

    static void fill(const Widget& place, const char* head, const Ins_rank& player) {
        IconManager::Instance().SetIcon(place.find<Image>(head), IconPrefixConst::RoleIcon, player.headImg);
        place.text("NameText", player.name);
        place.text("GateText", std::string("本轮成绩:") + GeneralHelper::GetStringHurt(player.score));
    }

    // The servers' own rivals have no profile.
    static void bindProfile(const Widget& place, const char* path, const Ins_rank& player) {
        // The player is captured by value: the tap comes when the list it was read from may be
        // gone.
        place.onClick(path, [player] {
            if (!player.uid.empty()) UI_PlayerInfoWindow::Open(player.uid, player.name, player.headImg);
        });
    }

    // Stairs on which nobody stands are empty.
    void showPlaces(const std::vector<Ins_rank>& players) const {
        constexpr int stairs = 3;
        for (int rank = 1; rank <= stairs; ++rank) hide("Panel/Rank" + std::to_string(rank));
        std::vector<Ins_rank> others;
        for (const Ins_rank& player : players) {
            // Rank 0 goes to the list just as rank 4 does. The others keep the order of the
            // answer, as nothing is sorted here.
            if (player.rank < 1 || player.rank > stairs) {
                others.push_back(player);
                continue;
            }
            const Widget& stair = find<Widget>("Panel/Rank" + std::to_string(player.rank));
            stair.show("");
            fill(stair, "Role/RoleIcon", player);
            stair.text("Type", "本轮成绩");
            // Replaces what fill has just written there: on a stair the label stands in Type, so
            // this text holds the number alone.
            stair.text("GateText", GeneralHelper::GetStringHurt(player.score));
            bindProfile(stair, "", player);
        }
        rows("Panel/ScrollView", others, [](const Widget& row, const Ins_rank& player) {
            fill(row, "Role/RoleIcon", player);
            row.text("RankText", player.rank);
            bindProfile(row, "ClickImage", player);
        });
    }
};
COMPONENT(UI_WordBossRankWindow)
