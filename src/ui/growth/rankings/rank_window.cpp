/*
 * Shows two rankings, by stage and by power, and the rewards for those who were first to reach a
 * milestone. type holds the chosen board, and most methods read it to decide what to show or ask
 * for. Answers come later than the taps, so they are checked against type or honourFills before
 * they draw. fill spreads a ranking over podium, list, own row and tips. Claiming one reward or
 * all of them ends in claimed, which loads the honour panel and the tips again.
 */
#include "config/rows/gates.h"
#include "engine/widgets/animator.h"
#include "player/views/item_cell.h"
#include "services/fights/fight_proxy.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/click.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/growth/rankings/other_player_window.h"
#include "ui/main/home/home_window.h"

// The board numbers are sent along with the requests for rankings and for claiming all, so they
// cannot be changed here alone.
static constexpr int byStage = 1, byPower = 2, podiumPlaces = 3;
static const std::string honour = "Panel/RankRewardPanel";

namespace {

// Who has come furthest and who is the strongest. The honour panel gives rewards to all when somebody is the first.
class UI_RankWindow : public Window {
    void created() override;
    void shown() override;

    void InitAin() const { find<Animator>("Panel").play("Open"); }
    void choose(int board);
    void fill(const RankInfo& info);
    void fillPodium(int place, const Ins_rank* entry) const;
    void showTips(const RankInfo& info) const;

    void fillHonour();
    void allowClaimAll(bool isAllowed) const;
    void SetHonourRow(Widget& row, const rankReward& entry);
    void claimed(const std::vector<ItemVo>& rewards);

    int type = byStage;
    int honourFills = 0; // only the answers to the last one count
};
COMPONENT(UI_RankWindow)

}

// The cast makes std::to_string write a whole number, without decimals, whatever kind of number
// the score is.
static std::string scoreOf(const Ins_rank& entry) { return std::to_string(std::int64_t(entry.score)); }

// An entry without a stage row gives an empty text, so callers need no check of their own.
static std::string stageOf(const Ins_rank& entry) {
    return entry.mo ? "第" + std::to_string(entry.mo->gateNum) + "关   " + entry.mo->gateName : "";
}

static void setPortrait(const Ui& panel, const char* path, const std::string& headImg) {
    panel.show(path, !headImg.empty());
    IconManager::Instance().SetIcon(panel.find<Image>(path), IconPrefixConst::RoleIcon, headImg);
}

void UI_RankWindow::created() {
    onClick("Panel/GateButton", [this] { choose(byStage); });
    onClick("Panel/ZhanliButton", [this] { choose(byPower); });
    onClick("Panel/CloseButton", [this] {
        // Rewards may have been claimed here, so the main page, if there is one, refreshes its
        // tips before this window closes.
        if (const auto page = UI_BaseMainWindow::Instance) page->RefreshTips();
        close();
    });
    onClick("Panel/RongyuButton", [this] {
        show(honour);
        fillHonour();
    });
    for (const char* way : {"/CloseButton", "/ClickImage"}) onClick(honour + way, [this] { hide(honour); });
    onClick(honour + "/YijianButton", [this] {
        // Claims all open rewards of the chosen board at once. The button is blocked until an
        // answer says that there is something to claim.
        FightProxy::Instance().ReceiveRankReward(
            type, whileAlive([this](const std::vector<ItemVo>& rewards) { claimed(rewards); }));
    });
    allowClaimAll(false);
}

void UI_RankWindow::shown() {
    hide(honour);
    InitAin();
    choose(byStage);
}

void UI_RankWindow::choose(int board) {
    // Set before the request, because the answer is compared with it.
    type = board;
    // Makes answers for the honour panel of the old board stale: a filling that took number 4
    // finds 5 here and draws nothing.
    ++honourFills;
    show("Panel/GateButton/Active", board == byStage);
    show("Panel/ZhanliButton/Active", board == byPower);
    // List and podium are emptied at once, or the old board's players would stand under the new
    // tab until the answer comes.
    rows("Panel/ScrollView", std::vector<int>(), [](Widget&, int) {});
    for (int place = 1; place <= podiumPlaces; ++place) fillPodium(place, nullptr);
    FightProxy::Instance().GetRankInfo(board, whileAlive([this, board](const RankInfo& info) {
        // After a quick change from stage to power, the late stage answer is dropped here instead
        // of being shown as power.
        if (type == board) fill(info);
    }));
}

void UI_RankWindow::fill(const RankInfo& info) {
    std::vector<Ins_rank> others;
    // Ranks 1 to 3 go to the podium, all others to the list, even a rank below 1. Places nobody
    // holds stay vacant, as choose has left them.
    for (const Ins_rank& entry : info.rankInfo)
        entry.rank >= 1 && entry.rank <= podiumPlaces ? fillPodium(entry.rank, &entry) : others.push_back(entry);
    const auto achievement = [this](const Ins_rank& entry) {
        return type == byStage ? stageOf(entry) : "战斗力:" + scoreOf(entry);
    };
    rows("Panel/ScrollView", others, [&](const Widget& row, const Ins_rank& entry) {
        setPortrait(row, "Role/RoleIcon", entry.headImg);
        row.text("NameText", entry.name);
        row.text("GateText", achievement(entry));
        row.text("RankText", entry.rank);
        // Copied for the tap, since the list it comes from is local to this method.
        row.onClick("ClickImage", [entry] { UI_PlayerInfoWindow::Open(entry.uid, entry.name, entry.headImg); });
    });
    const Ins_rank& own = info.selfRank;
    setPortrait(*this, "Panel/Ziji/RoleIcon", own.headImg);
    text("Panel/Ziji/NameText", own.name);
    // Only the stage board can lack a record. On the power board an own entry without a stage row
    // still shows its score.
    text("Panel/Ziji/GateText", type == byStage && !own.mo ? "没有通关记录" : achievement(own));
    text("Panel/Ziji/RankText", info.isHasRank_self ? std::to_string(own.rank) : "未上榜");
    showTips(info);
}

void UI_RankWindow::fillPodium(int place, const Ins_rank* entry) const {
    const Widget& node = find<Widget>("Panel/Rank" + std::to_string(place));
    // A vacant place is drawn from an empty entry, so the same lines that fill a place also clear
    // it.
    const Ins_rank shown = entry ? *entry : Ins_rank();
    const bool isStage = type == byStage;
    setPortrait(node, "Role/RoleIcon", shown.headImg);
    node.show("Vacant", !entry);
    node.text("NameText", shown.name);
    if (isStage) {
        node.text("Type", shown.mo ? "第" + std::to_string(shown.mo->gateNum) + "关" : "");
        node.text("GateText", shown.mo ? std::string(shown.mo->gateName) : "");
    } else {
        node.text("Type", entry ? "战斗力" : "");
        node.text("GateText", entry ? scoreOf(shown) : "");
    }
    node.onClick([shown] {
        if (!shown.uid.empty()) UI_PlayerInfoWindow::Open(shown.uid, shown.name, shown.headImg);
    });
}

void UI_RankWindow::showTips(const RankInfo& info) const {
    const bool isStage = type == byStage;
    show("Panel/RongyuButton/Tips", info.isExistFinishReward);
    // The flags are told from the view of the board asked for, so they swap with it: on the power
    // board, isExistFinishReward lights the power tab and the _other flag the stage tab. type must
    // therefore still be the board that info belongs to.
    show("Panel/GateButton/Tips", isStage ? info.isExistFinishReward : info.isExistFinishReward_other);
    show("Panel/ZhanliButton/Tips", isStage ? info.isExistFinishReward_other : info.isExistFinishReward);
}

void UI_RankWindow::allowClaimAll(bool isAllowed) const {
    EventTriggerListener::Get(find<Widget>(honour + "/YijianButton").object(), 0.5f).setInteractable(isAllowed);
}

// Until the answer is there nothing can be claimed: the old rows may be the other board's, or claimed already.
void UI_RankWindow::fillHonour() {
    const FightProxy& server = FightProxy::Instance();
    // Each filling takes a new number and both answers below compare it with the latest, so of
    // several fillings only the last one draws.
    const int number = ++honourFills;
    rows(honour + "/ScrollView", std::vector<int>(), [](Widget&, int) {});
    allowClaimAll(false);
    const auto told = whileAlive([this, number](const std::vector<rankReward>& list, bool isAnyClaimable) {
        if (number != honourFills) return;
        allowClaimAll(isAnyClaimable);
        rows(honour + "/ScrollView", list, [this](Widget& row, const rankReward& entry) { SetHonourRow(row, entry); });
        // The tips are asked for again because a claim may have used up the last reward. As choose
        // raises honourFills too, an unchanged number also means an unchanged board.
        FightProxy::Instance().GetRankInfo(type, whileAlive([this, number](const RankInfo& info) {
            if (number == honourFills) showTips(info);
        }));
    });
    type == byStage ? server.GetMainGateRankRewardInfo(told) : server.GetFightPowerRankRewardInfo(told);
}

void UI_RankWindow::SetHonourRow(Widget& row, const rankReward& entry) {
    // There are three states: not reached shows a vacant row, Finish the name and the button to
    // claim, Draw the name and the mark for already claimed.
    const bool isReached = entry.type != Enum_RankRewardReceiveType::NotCompleted;
    row.show("ClickImage", isReached);
    row.show("NoImage", !isReached);
    row.show("GetButton", entry.type == Enum_RankRewardReceiveType::Finish);
    row.show("Already", entry.type == Enum_RankRewardReceiveType::Draw);
    row.text("NameText", isReached ? entry.name : "虚位以待");
    row.text("TitleText", entry.conditionName);
    setPortrait(row, "Role/RoleIcon", isReached ? entry.headImg : "");
    row.show("ItemPrefab", !entry.reward.empty());
    // The row has room for one item, so only the first of the rewards is shown.
    if (!entry.reward.empty()) showItem(row.find<Widget>("ItemPrefab"), entry.reward[0]);
    row.onClick("ClickImage", [entry] { UI_PlayerInfoWindow::Open(entry.uid, entry.name, entry.headImg); });
    // passGateId names the milestone on both boards, although on the power board it is no stage.
    row.onClick("GetButton", [this, milestone = entry.passGateId] {
        const FightProxy& server = FightProxy::Instance();
        const auto done = whileAlive([this](const std::vector<ItemVo>& rewards) { claimed(rewards); });
        type == byStage ? server.ReceiveRankReward_MainGate(milestone, done)
                        : server.ReceiveRankReward_FightPower(milestone, done);
    });
}

void UI_RankWindow::claimed(const std::vector<ItemVo>& rewards) {
    showRewards(rewards);
    // Empties the rows and blocks the button for all until the new state is known, so what was
    // just claimed is not offered again meanwhile.
    fillHonour();
}
