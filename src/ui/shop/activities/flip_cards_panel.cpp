/*
 * Runs the board as a loop of request, animation and refresh. A tap on the draw button passes the
 * checks in OnLotterButton; the answer then goes through FlipCard, the reward display and
 * IEGrandData to Refresh, which enables the button again. Init and Refresh both end in
 * claimWhatIsDue, which has the board paid or boxes opened, one request at a time. What is shown
 * is read anew from filpCardLottery at each step, so a panel that was hidden midway catches up in
 * Init.
 */
#include "core/log_helper.h"
#include "core/texts/time_texts.h"
#include "engine/files/files.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/activity_rules.h"
#include "player/views/item_cell.h"
#include "services/activities/active_proc.h"
#include "shell/dialogs/message_box.h"
#include "shell/dialogs/tips_window.h"
#include "shell/windows/click.h"
#include "shell/windows/pieces.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/shop/activities/flip_cards_window.h"

namespace {

// The board of the flip-card event: 25 cards, and a reward for each of twelve lines. A turned card shows what it
// brought; then the lines that it completed light up; then boxes are opened, or the board is paid and laid out anew.
class UI_VededivirorizPanel : public Ui {
    void created() override;
    void shown() override { Init(); }

    void Init();
    void showNumbers() const;
    void SetCardData(int card, const std::optional<ItemVo>& reward) const;
    void SetGrandData(const filpCardLottery::grandRward& line) const;
    void SetBoxData();
    void showBox() const;
    void claimWhatIsDue();
    RewardAction claimed(std::function<void()> then, const char* toast = nullptr);
    void setReady(bool isReady) const; // for the next card
    void OnLotterButton();
    Routine FlipCard(int card, ItemVo reward, std::vector<int> lines);
    void OverRewardWindow(const std::vector<int>& lines);
    static std::vector<int> GetListByRewardNum(int line) { return cardsOfLine(line); }
    Routine IEGrandData(std::vector<int> lines);
    Routine RefreshAllCard();
    void Refresh();
    void OpenBuyTicketPanel() const;
    void buyTickets();

    std::weak_ptr<void> claim; // lives until a box or the board is paid, or refused
};
COMPONENT(UI_VededivirorizPanel)

}

using Tickets = filpCardLottery::LotteryTicketItemVo;

static const char* const skipKey = "vededivirorizskipAnimation";
static const std::string shop = "BuyTicketPanel/";

static std::string cardAt(int card) { return "Blocks/" + std::to_string(card); }
static std::string lineAt(int line) { return "Rewards/" + std::to_string(line); }

void UI_VededivirorizPanel::created() {
    onClick("LotterButton", [this] { OnLotterButton(); });
    Toggle& skips = find<Toggle>("SkipAni");
    skips.set(Preferences::getInt(skipKey) == 1);
    skips.changed = [](bool on) { Preferences::set(skipKey, on ? 1 : 0); };

    for (const char* way : {"ClickImage", "CloseButton"}) onClick(shop + way, [this] { hide("BuyTicketPanel"); });
    Slider& amount = find<Slider>(shop + "Slider");
    amount.most = Tickets::maxNum;
    // The value is cut to a whole number just as buyTickets does it, so the count and price shown
    // are those bought: 3.7 shows 3 and buys 3.
    amount.changed = [this](float tickets) {
        text(shop + "Num", int(tickets));
        text(shop + "BuyButton/Num", Tickets{int(tickets)}.costYuanbaoNum());
    };
    onClick(
        shop + "AddButton", [&amount] { amount.set(amount.value() + 1); }, 0);
    onClick(
        shop + "DecButton", [&amount] { amount.set(amount.value() - 1); }, 0);
    onClick(shop + "BuyButton", [this] { buyTickets(); });
}

void UI_VededivirorizPanel::Init() {
    // A draw that was answered while the panel was hidden never reaches Refresh, so the button may
    // still be off here.
    setReady(true);
    hide("BuyTicketPanel");
    UI_VededivirorizWindow::pInit->RefreshTips();
    showNumbers();
    const filpCardLottery view;
    text("CishuTimer",
        "次数刷新时间" + timeLeft(view.dailyFlipCardEndTs() - UserProxy::GetCurrentUnixTimeStamp(), "dh"));
    for (const auto& [card, reward] : view.GetCards()) SetCardData(card, reward);
    for (const filpCardLottery::grandRward& line : view.GetGrandRward()) SetGrandData(line);
    claimWhatIsDue();
}

// Shows only the first item of a line's reward, and skips a line that has no place on the board.
void UI_VededivirorizPanel::SetGrandData(const filpCardLottery::grandRward& line) const {
    if (!has(lineAt(line.id))) return;
    const Widget& place = find<Widget>(lineAt(line.id));
    const std::vector<ItemVo> reward = line.reward();
    place.show("ItemPrefab", !reward.empty());
    if (!reward.empty()) showItem(place.find<Widget>("ItemPrefab"), reward[0]);
    place.show("Lock", !line.isUnlock());
    place.show("huodetishi", line.isUnlock());
}

void UI_VededivirorizPanel::showNumbers() const {
    const filpCardLottery view;
    text("Ticket/Num", view.lotteryTicketNum());
    text("ExchangeItem/Num", view.lotteryActiveItemNum());
    text("Cishu", view.dailyCanFlipCardNum());
}

// Without a reward the card lies on its back and nothing is played. With one the opening animation
// runs, also for cards turned earlier when Init draws the board.
void UI_VededivirorizPanel::SetCardData(int card, const std::optional<ItemVo>& reward) const {
    const Widget& place = find<Widget>(cardAt(card));
    place.show("Back", !reward);
    place.show("ItemPrefab", reward.has_value());
    if (!reward) return;
    showItem(place.find<Widget>("ItemPrefab"), *reward);
    place.find<Animator>().play("ui_fanfanle_open");
}

void UI_VededivirorizPanel::setReady(bool isReady) const {
    EventTriggerListener::Get(locate("LotterButton"), 0.5f).setInteractable(isReady);
}

// Hides the whole box display when no box is left. A progress of 1.2 fills the bar to 1.
void UI_VededivirorizPanel::showBox() const {
    const auto next = ActiveProc::GetAccumulateBox_FlipCardLottery();
    show("Box", next.has_value());
    show("Num", next.has_value());
    show("Slider", next.has_value());
    if (!next) return;
    const std::vector<ItemVo> reward = next->reward();
    if (!reward.empty()) showItem(find<Widget>("Box/ItemPrefab"), reward[0]);
    text("Num/NumText", std::to_string(next->lotteryNum()) + "/" + std::to_string(next->numId));
    find<Image>("Slider/Fill").amount = std::min(next->progress, 1.f);
}

// Makes the callback for a claim. The callback owns underWay while the member claim only watches
// it, so a request that drops its callback without calling it frees the way for the next claim by
// itself.
RewardAction UI_VededivirorizPanel::claimed(std::function<void()> then, const char* toast) {
    const auto underWay = std::make_shared<bool>();
    claim = underWay;
    return whileAlive([this, underWay, then = std::move(then), toast](const std::vector<ItemVo>& won) {
        // The callback still holds underWay while it runs. Without this reset, a claim started
        // from then would find the old one unfinished and give up.
        claim.reset();
        if (toast) UI_TipsWindow::InitFloatDialog(toast);
        showRewards(won, whileAlive(then));
    });
}

// Boxes open by themselves, one after the other.
void UI_VededivirorizPanel::SetBoxData() {
    showBox();
    const auto next = ActiveProc::GetAccumulateBox_FlipCardLottery();
    // Stops when no box is left, when the next is not yet reached, or when a claim is under way.
    // With two boxes ready, the first is claimed, goOn claims the second, and the third pass ends
    // here.
    if (!next || !next->isCanReceived() || !claim.expired()) return;
    const auto goOn = [this] {
        showNumbers();
        SetBoxData();
    };
    ActiveProc::Instance().FlipCardLottery_DrawAccumulateReward(claimed(goOn, "自动领取累计宝箱成功!"));
}

// A board with enough lines is paid before any box, also when the player has left it in between.
void UI_VededivirorizPanel::claimWhatIsDue() {
    if (!filpCardLottery().isRefersh()) return SetBoxData();
    // SetBoxData, which would otherwise draw the box, is not reached on this path.
    showBox();
    if (!claim.expired()) return;
    ActiveProc::Instance().FlipCardLottery_DrawGrandReward(claimed([this] {
        // A hidden panel is left alone, because shown runs Init again. Otherwise Init sets the new
        // board first, and the closing animation then runs over it.
        if (!object().visible()) return;
        Init();
        run(RefreshAllCard());
    }));
}

void UI_VededivirorizPanel::OnLotterButton() {
    if (!claim.expired()) return; // its reward and the card's would push each other off the screen
    const filpCardLottery view;
    // The daily limit comes before the tickets, so that nobody is offered tickets for draws that
    // today no longer allows.
    if (view.dailyCanFlipCardNum() < 1) {
        if (UI_CueDialog::mInstance) UI_CueDialog::mInstance->OpenTips("已达到最高抽奖次数!");
        return;
    }
    if (view.lotteryTicketNum() < 1) return OpenBuyTicketPanel();
    // Stays off until Refresh, the second callback or the next Init turns it on, so that no other
    // draw starts during the animations.
    setReady(false);
    ActiveProc::Instance().FlipCardLottery_DrawReward(
        whileAlive([this](int card, const ItemVo& reward, const std::vector<int>& lines) {
            UI_VededivirorizWindow::pInit->RefreshTips();
            UI_VededivirorizWindow::pInit->askForTasks();
            // Nobody sees the board, so the reward is shown at once without the card and line
            // animations.
            if (!object().visible()) return showRewards({reward});
            run(FlipCard(card, reward, lines));
        }),
        whileAlive([this] { setReady(true); }));
}

// The reward and the lines are taken by value, since a coroutine that waits outlives the
// references its caller was given. The pause lets the card open before the rewards come up.
Routine UI_VededivirorizPanel::FlipCard(int card, ItemVo reward, std::vector<int> lines) {
    SetCardData(card, reward);
    co_await seconds(0.3);
    showRewards({reward}, whileAlive([this, lines] { OverRewardWindow(lines); }));
}

void UI_VededivirorizPanel::OverRewardWindow(const std::vector<int>& lines) {
    showNumbers();
    // If the panel was hidden meanwhile, lighting the lines and enabling the button are left to
    // the next Init.
    if (object().visible()) run(IEGrandData(lines));
}

// Lights the completed lines one after the other and then refreshes. With no lines only the
// closing half second passes. The toggle is read again for each line, so switching it midway
// counts from the next line on; a line of five cards takes about half a second when it is off.
Routine UI_VededivirorizPanel::IEGrandData(std::vector<int> lines) {
    for (const int line : lines) {
        const std::string place = lineAt(line);
        if (!has(place)) {
            LogHelper::LogError("错误:Rewards.transform.Find(i.ToString())");
            continue;
        }
        if (!find<Toggle>("SkipAni").on()) {
            for (const int card : GetListByRewardNum(line)) {
                find<Animator>(cardAt(card)).play("ui_fanfanle_shan");
                co_await seconds(0.1);
            }
        }
        hide(place + "/Lock");
        // Off and on again, so that it is shown afresh even if it was on before.
        hide(place + "/huodetishi");
        show(place + "/huodetishi");
    }
    co_await seconds(0.5);
    // Comes last because it may have the board paid, and Init would then lay out new cards over
    // the lines just lit.
    Refresh();
}

void UI_VededivirorizPanel::Refresh() {
    showNumbers();
    setReady(true);
    claimWhatIsDue();
}

Routine UI_VededivirorizPanel::RefreshAllCard() {
    for (int card = 1; card <= cardsOnBoard; ++card) {
        find<Animator>(cardAt(card)).play("ui_fanfanle_close");
        co_await seconds(0.03);
    }
}

void UI_VededivirorizPanel::OpenBuyTicketPanel() const {
    show("BuyTicketPanel");
    SetItemData(find<Widget>(shop + "ItemPrefab"), Tickets{1}.TicketItemVo());
    Slider& amount = find<Slider>(shop + "Slider");
    amount.set(1);
    // Called directly, so that the count and the price for one ticket are written wherever the
    // slider stood before.
    amount.changed(1);
}

// The purchase panel stays open until the rewards have been shown, and so also when the purchase
// brings no answer.
void UI_VededivirorizPanel::buyTickets() {
    const int tickets = int(find<Slider>(shop + "Slider").value());
    ActiveProc::Instance().FlipCardLottery_BuyTickets(tickets, whileAlive([this](const std::vector<ItemVo>& won) {
        showRewards(won, whileAlive([this] {
            showNumbers();
            hide("BuyTicketPanel");
        }));
    }));
}
