#include "ui/growth/treasures/treasure_hunt_window.h"

#include "config/rows/treasures.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "core/texts/time_texts.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "player/views/item_cell.h"
#include "services/activities/active_proc.h"
#include "shell/dialogs/message_box.h"
#include "shell/resources/icon_manager.h"
#include "ui/common/celebrations.h"
#include "ui/common/reward_cards_window.h"
#include "ui/common/unlock_windows.h"
#include "ui/growth/treasures/exchange_window.h"
#include "ui/growth/treasures/star_up_window.h"
#include "ui/growth/treasures/treasure_info_window.h"
#include "ui/growth/treasures/treasure_window.h"
#include "ui/main/home/home_window.h"

COMPONENT(UI_2026XunbaoWindow)

static const std::string tabs = "Panel/TapPanel/", offer = "Panel/BuyPanel", odds = "Panel/GailvPanel";
static constexpr int shownTreasures = 5;
static constexpr Color enough{0xff, 0xf9, 0xd9, 255}, missing{0xba, 0x61, 0x34, 255};

static const Info_UserBase& user() { return UserProxy::player.baseInfo; }
static std::string panelOf(bool limited) { return limited ? "Panel/XianshiPanel/" : "Panel/ChangzhuPanel/"; }
static bool isLimitedOver() { return Player::Active_IsHasEnd(int(E_FunUnlockType::LimitTime_TreasureHunt)); }

void UI_2026XunbaoWindow::OpenPermanent() {
    PanelHelper::Instance().ShowPanel(
        "UI_2026XunbaoWindow", [](Object& window) { window.get<UI_2026XunbaoWindow>()->SwitchTab(2); });
}

void UI_2026XunbaoWindow::created() {
    for (const bool limited : {true, false}) {
        onClick(panelOf(limited) + "OneButton", [this] { press(1); });
        onClick(panelOf(limited) + "TenButton", [this] { press(10); });
        const auto refill = whileAlive([this] { Init(); });
        onClick(panelOf(limited) + "cash",
            [refill] { UI_2026ExchangeWindow::Open(UI_2026ExchangeWindow::Yuanbao, refill); });
        if (!limited)
            onClick(panelOf(limited) + "gold",
                [refill] { UI_2026ExchangeWindow::Open(UI_2026ExchangeWindow::Gold, refill); });
    }
    onClick(tabs + "XianshiButton", [this] { SwitchTab(1); });
    onClick(tabs + "ChangzhuButton", [this] { SwitchTab(2); });
    onClick(tabs + "CloseButton", [this] { Close(); });
    onClick("Panel/Gailv", [this] { OpenGailvPanel(); });
    for (const char* way : {"/CloseButton", "/ClickImage", "/CancelButton"})
        onClick(offer + way, [this] { hide(offer); });
    for (const char* way : {"/CloseButton", "/ClickImage"}) onClick(odds + way, [this] { hide(odds); });
}

// The treasure page may lie below, with what the player had before the hunt.
void UI_2026XunbaoWindow::Close() {
    close();
    if (const auto page = UI_BaseMainWindow::Instance) page->RefreshTips();
    if (const Object* page = PanelHelper::Instance().GetPanelByName("UI_2026FabaoWindow"); page && page->visible())
        page->get<UI_2026FabaoWindow>()->Refresh();
}

// The day may have turned since the last look.
void UI_2026XunbaoWindow::shown() {
    edition = pool(true).orderMo();
    hide(offer);
    Init();
    ActiveProc::Instance().Active_ResetInfo(E_FunUnlockType::LimitTime_TreasureHunt, whileAlive([this] { Init(); }));
}

Treasurehunt_Vo UI_2026XunbaoWindow::pool(bool limited) const {
    if (limited) return limitedtime_treasurehunt_Vo();
    return Permanent_Treasurehunt_Vo();
}

void UI_2026XunbaoWindow::Init() {
    const bool isOver = isLimitedOver();
    if (isOver) WindowType = 2;
    show(tabs + "XianshiButton", !isOver);
    if (!isOver) SetLimitData();
    SetPermanentData();
    SwitchTab(WindowType);
}

void UI_2026XunbaoWindow::fillPool(bool limited) {
    const Treasurehunt_Vo hunt = pool(limited);
    const std::string panel = panelOf(limited);
    text(panel + "SelfNum", user().cash);
    text(panel + "RemainTimes", hunt.lotteryNum());
    for (const int draws : {1, 10}) {
        const std::string price = panel + (draws == 1 ? "OneButton" : "TenButton") + "/Need/Num";
        text(price, "X" + std::to_string(hunt.lotteryTicket(draws)));
        find<Text>(price).color = hunt.isEnoughLotteryTicket(draws) ? enough : missing;
    }
    showFreeDraw(limited);
    const std::vector<Ins_FaBao> common = hunt.commonFaBao();
    for (int i = 0; i < shownTreasures; ++i) {
        const std::string cell = panel + "Reward" + std::to_string(i);
        show(cell, std::size_t(i) < common.size());
        if (std::size_t(i) >= common.size()) continue;
        const Ins_FaBao& treasure = common[std::size_t(i)];
        SetItemData(find<Widget>(cell), treasure, [treasure](Widget&) { UI_2026FabaoInfoWindow::Open(treasure); });
        text(cell + "/Num", "");
    }
}

void UI_2026XunbaoWindow::SetPermanentData() {
    fillPool(false);
    text(panelOf(false) + "SelfNum1", user().gold);
    text(panelOf(false) + "SelfNum2", pool(false).tickets());
}

void UI_2026XunbaoWindow::SetLimitData() {
    const Treasurehunt_Vo hunt = pool(true);
    const std::string panel = panelOf(true);
    fillPool(true);
    text(panel + "SelfNum1", hunt.tickets());
    const std::int64_t left = hunt.endTs() - UserProxy::GetCurrentUnixTimeStamp();
    text(panel + "EndTimer", "活动剩余时间:" + timeLeft(left, "dh"));
    const std::vector<Ins_FaBao> special = hunt.upFaBao();
    for (const char* part : {"IconImage", "Name"}) show(panel + part, !special.empty());
    if (special.empty()) return;
    IconManager::Instance().SetIcon(
        find<Image>(panel + "IconImage"), IconPrefixConst::FabaoBody, special[0].Mo()->image);
    text(panel + "Name/Text", special[0].Mo()->name);
    onClick(panel + "IconImage", [treasure = special[0]] { UI_2026FabaoInfoWindow::Open(treasure); });
}

void UI_2026XunbaoWindow::SwitchTab(int index) {
    WindowType = index;
    hide(odds);
    show("Panel/XianshiPanel", isLimited());
    show("Panel/ChangzhuPanel", !isLimited());
    for (const bool limited : {true, false}) {
        const std::string tab = tabs + (limited ? "XianshiButton" : "ChangzhuButton");
        show(tab + "/Normal", limited != isLimited());
        show(tab + "/Active", limited == isLimited());
    }
}

void UI_2026XunbaoWindow::frame() {
    if (!clock.isDue()) return;
    if (edition != pool(true).orderMo()) shown(); // what was on offer is over
    for (const bool limited : {true, false}) showFreeDraw(limited);
}

void UI_2026XunbaoWindow::showFreeDraw(bool limited) const {
    const std::string button = panelOf(limited) + "OneButton";
    const Treasurehunt_Vo hunt = pool(limited);
    const bool isFree = hunt.lotteryType_one() == E_LotteryType::MianFei;
    show(button + "/Need", !isFree);
    if (isFree) return text(button + "/Mianfei", "抽奖免费");
    const std::int64_t left = hunt.coolTs() - UserProxy::GetCurrentUnixTimeStamp();
    if (left <= 0) return;
    text(button + "/Mianfei", (limited ? "免费倒计时:" : "免费:") + timeLeft(left, left < daySeconds ? "hms" : "dhms"));
}

void UI_2026XunbaoWindow::press(int draws) {
    const Treasurehunt_Vo hunt = pool(isLimited());
    const int lacking = hunt.lotteryTicket(draws) - hunt.tickets();
    const bool isFree = draws == 1 && hunt.lotteryType_one() == E_LotteryType::MianFei;
    lacking > 0 && !isFree ? OpenBuyPanel(lacking, draws) : draw(draws);
}

void UI_2026XunbaoWindow::draw(int draws, bool isBought) {
    const auto drawn = whileAlive([=, this](const std::vector<ItemVo>& items, const FaBaoUnlock_UpSatr_Vo& changes) {
        hide(offer);
        unlockupstarvo = changes;
        const auto next = whileAlive([this] { UnlockFabao(); });
        draws > 1 && !isBought ? UI_RewardShowWindow::Open(items, next) : showRewards(items, next);
        Init();
    });
    const ActiveProc& server = ActiveProc::Instance();
    isLimited() ? server.TreasureHunt_LotteryReward(E_FunUnlockType::LimitTime_TreasureHunt, draws, drawn)
                : server.PermanentTreasureHunt_LotteryReward(draws, drawn);
}

void UI_2026XunbaoWindow::OpenBuyPanel(int missingTickets, int draws) {
    const int price = pool(isLimited()).exchangeTicket(draws).count;
    show(offer);
    text(offer + "/Content",
        "缺少" + std::to_string(missingTickets) + (isLimited() ? "张至尊宝牒，是否消耗" : "张普通宝牒，是否消耗") +
            std::to_string(price) + (isLimited() ? "元宝购买?" : "金币购买?"));
    onClick(offer + "/OKButton", [this, draws] { buy(draws); });
}

// Missing gold is paid with yuanbao, if the player agrees.
void UI_2026XunbaoWindow::buy(int draws) {
    const auto needYuanbao = [this] {
        UI_2026ExchangeWindow::Open(UI_2026ExchangeWindow::Yuanbao, whileAlive([this] { Init(); }));
    };
    if (isLimited()) return user().cash < pool(true).exchangeTicket(draws).count ? needYuanbao() : draw(draws, true);
    hide(offer);
    const int cash = Permanent_Treasurehunt_Vo().cash_exchangeTicket(draws).count;
    if (cash == 0) return draw(draws, true);
    if (user().cash < cash) return needYuanbao();
    UI_CueDialog::mInstance->Open("金币不足,是否消耗" + std::to_string(cash) + "元宝补足?", "金币不足",
        E_DialogType::TwoBntton, whileAlive([this, draws] { draw(draws, true); }));
}

void UI_2026XunbaoWindow::OpenGailvPanel() {
    const Treasurehunt_Vo hunt = pool(isLimited());
    std::vector<Ins_FaBao> treasures = hunt.upFaBao();
    for (const Ins_FaBao& treasure : hunt.commonFaBao()) treasures.push_back(treasure);
    show(odds);
    text(odds + "/Desc", hunt.rules_desc);
    const auto lines = StrParser::Split(StrParser::Trim(hunt.per_desc), ';');
    for (std::size_t i = 0; i < 3; ++i)
        text(odds + "/Attr" + std::to_string(i), i < lines.size() ? std::string(lines[i]) : "");
    rows(odds + "/ScrollView", treasures, [](Widget& cell, const Ins_FaBao& treasure) {
        SetItemData(cell, treasure, [treasure](Widget&) { UI_2026FabaoInfoWindow::Open(treasure); });
        cell.text("Num", "");
        cell.text("Name", treasure.name());
    });
    find<ScrollView>(odds + "/ScrollView").setVertical(1);
}

void UI_2026XunbaoWindow::UnlockFabao() const {
    if (unlockupstarvo.unlockFabao.empty()) return Shengxing();
    PanelHelper::Instance().ShowPanel("UI_UnlockFabaoWindow", [this](Object& window) {
        for (const Ins_FaBao& treasure : unlockupstarvo.unlockFabao)
            window.get<UI_UnlockFabaoWindow>()->Init(treasure, [this] { Shengxing(); });
    });
}

void UI_2026XunbaoWindow::Shengxing() const {
    if (unlockupstarvo.upStarFabao.empty()) return;
    PanelHelper::Instance().ShowPanel("UI_2026ShengxingWindow", [this](Object& window) {
        for (const Ins_FaBao& record : unlockupstarvo.upStarFabao) window.get<UI_2026ShengxingWindow>()->Init(record);
    });
}
