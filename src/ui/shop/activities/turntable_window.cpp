/*
 * Runs the wheel from the tap to the prize. draw checks the limit and the tickets, and either
 * sends the request or has offerTickets sell what is missing and try again. The answer goes to
 * spin, which turns the wheel to the first prize, shows all prizes and calls UpdateInfo to redraw
 * texts, wheel and boxes. Two things guard a draw: drawing blocks another from the request to the
 * end of the turn, and IsRolling keeps the close button from working while the wheel moves.
 */
#include "ui/shop/activities/turntable_window.h"

#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/scene/tween.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "player/views/item_cell.h"
#include "services/activities/active_proc.h"
#include "shell/dialogs/message_box.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/text_colors.h"
#include "ui/common/celebrations.h"
#include "ui/main/home/home_window.h"
#include "ui/main/home/top_bar_window.h"
#include "ui/shop/store/shop_window.h"

#include <chrono>
#include <cmath>

COMPONENT(UI_LuckTurntableWindow)

static constexpr int itemCount = 12;
// With 12 places this is 30 degrees. created and spin must both use it, or the wheel stops beside
// its prize.
static constexpr float itemAangle = 360.f / itemCount;
// One entry for each box that can be shown; boxes beyond the fifth are left out.
static constexpr float boxPlaces[]{0.33f, 0.5f, 0.66f, 0.83f, 1}; // on the bar

static void openTips(const std::string& text) {
    if (UI_CueDialog::mInstance) UI_CueDialog::mInstance->OpenTips(text);
}

// The places of the wheel are those of the first, turned about its middle.
void UI_LuckTurntableWindow::created() {
    pInit = this;
    const Vec2 top = find<Widget>("Panel/BG/pan/0").localPosition();
    for (int place = 0; place < itemCount; ++place) {
        Widget& slot = find<Widget>("Panel/BG/pan/" + std::to_string(place));
        // Turns the first place's position about the origin. For place 3 the angle is 90 degrees,
        // and (0, 100) becomes (-100, 0).
        const float angle = float(place) * itemAangle, turn = angle * 3.14159265f / 180;
        slot.setLocalPosition(
            {top.x * std::cos(turn) - top.y * std::sin(turn), top.x * std::sin(turn) + top.y * std::cos(turn)});
        // The slot leans by its own angle, so that it stands upright once the wheel has turned
        // back by as much.
        slot.object().rotation = angle;
    }
    onClick("Panel/btn_Start1", [this] { draw(1); });
    onClick("Panel/btn_Start10", [this] { draw(10); });
    onClick("Panel/btn_Buy", [this] { show("ExchangePanel"); });
    onClick("Panel/btn_GaiLv", [this] { show("LuckTurntableRulePanel"); });
    onClick("Panel/btn_Close", [this] {
        if (IsRolling) return;
        if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->RefreshTips();
        // Counterpart of the Jiandan call in shown; the way to the store in offerTickets makes it
        // too.
        if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->Fuza();
        close();
    });
}

void UI_LuckTurntableWindow::shown() {
    if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->Jiandan();
    UpdateInfo();
}

// The zone offset is added before the time is cut to whole days, so the date is the local one.
// With an offset of 28800 seconds, a ts of 57600 becomes 86400 and gives 1970/1/2.
static std::string dateOf(std::int64_t ts) {
    const std::chrono::sys_seconds local{std::chrono::seconds(ts + Clock::zoneOffset())};
    const std::chrono::year_month_day date{std::chrono::floor<std::chrono::days>(local)};
    return std::to_string(int(date.year())) + "/" + std::to_string(unsigned(date.month())) + "/" +
        std::to_string(unsigned(date.day()));
}

// Redraws everything but the wheel's rotation, so it can follow a purchase or an opened box
// without moving the wheel.
void UI_LuckTurntableWindow::UpdateInfo() {
    const LotteryTree_PrizeItem view;
    const auto times = [](int number) {
        return WindowsTextColorConst::GetColorText(
            WindowsTextColorConst::mQuality_Green, std::to_string(number) + "次");
    };
    text("Panel/btn_Start1/tip", view.buyType() == E_ShopBuyType::MianFei ? "本次免费" : "抽奖一次");
    show("Panel/btn_Start1/Tips", view.Lottery_RedTip());
    show("Panel/btn_Buy/Tips", UserProxy::isHasRedTip_SubFun(E_SubFunUnlockType::Lottory_Exchange));
    text("Panel/HaseBG/quan/txt_HasCount", "x" + std::to_string(view.cost_self().count));
    text("Panel/UsedBG/txt_UsedCount", view.lotteryNum_already());
    text("Panel/txt_ResidueCount", "");
    text("Panel/txt_Time", "活动结束时间:" + dateOf(view.ts()));
    text("Panel/txt_Tps",
        "最大抽奖次数：" + times(GameConfigData::Ins().globalsettings().activity_lottery_allNum) + "，还剩余：" +
            times(view.lotteryNum_can()));
    showWheel();
    showBoxes();
}

// Puts the prizes on the places in list order and ignores any after the twelfth. spin turns by a
// prize's index, so index and list order have to agree. With fewer prizes the remaining places
// keep what they showed.
void UI_LuckTurntableWindow::showWheel() {
    int place = 0;
    for (const RewardItem& prize : LotteryTree_PrizeItem().reward(0)) {
        if (place == itemCount) return;
        const Widget& slot = find<Widget>("Panel/BG/pan/" + std::to_string(place++));
        if (const sm_item* row = prize.item.itemMo())
            IconManager::Instance().SetIcon(slot.find<Image>("Icon"), IconPrefixConst::ItemIcon, row->icon);
        slot.text("count", "x" + std::to_string(prize.item.count));
        SetQuality(slot.find<Widget>("Border").object(), prize.item.qual());
    }
}

// The bar reaches each box when it can be opened, and lies between two in proportion.
void UI_LuckTurntableWindow::showBoxes() {
    const std::vector<LotteryNumRewardBox> boxes = LotteryTree_PrizeItem().boxList();
    const int drawn = LotteryTree_PrizeItem().lotteryNum_already();
    float filled = 0;
    for (std::size_t number = 0; number < std::min(boxes.size(), std::size(boxPlaces)); ++number) {
        const LotteryNumRewardBox& info = boxes[number];
        const Widget& box = find<Widget>("Panel/progressBG/Items/" + std::to_string(number));
        const std::vector<ItemVo> reward = info.reward();
        // A box counts as taken only if it is also reached, so one that is not reached is grey and
        // shows neither mark.
        const bool isReached = info.isCanReceived(), isTaken = isReached && info.isHasReceived();
        box.text("count", reward.empty() ? "" : "x" + std::to_string(reward[0].count));
        box.text("txt_count", std::to_string(info.numId) + "次");
        box.find<Image>("icon").grey = !isReached;
        box.show("Tips", isReached && !isTaken);
        box.show("Geted", isTaken);
        box.onClick([=, this, id = info.numId] {
            if (isReached && !isTaken) openBox(id);
        });
        // An unreached box does not move the bar, which therefore stays empty until the first box
        // is reached.
        if (!isReached) continue;
        filled = boxPlaces[number];
        // The last box has no successor to measure towards, so the bar ends at its place.
        if (number + 1 == boxes.size() || number + 1 == std::size(boxPlaces)) continue;
        const int next = boxes[number + 1].numId;
        // With boxes at 10 and 20 draws and 15 drawn, the first box gives 0.33 + 0.17 * 5 / 10 =
        // 0.415. The numbers must rise from box to box: their gap is the divisor, and each later
        // reached box replaces the value of the one before.
        filled +=
            (boxPlaces[number + 1] - filled) * std::min(float(drawn - info.numId) / float(next - info.numId), 1.f);
    }
    find<Image>("Panel/progressBG/img_progressBar").amount = filled;
}

// The box is named by the number of draws it asks for, not by its place on the bar.
void UI_LuckTurntableWindow::openBox(int draws) {
    ActiveProc::Instance().LotteryNumBox_RewardReceived(draws, whileAlive([this](const std::vector<ItemVo>& won) {
        showRewards(won);
        UpdateInfo();
    }));
}

// Also called again by offerTickets after a purchase, so all checks are made a second time with
// the new tickets.
void UI_LuckTurntableWindow::draw(int draws) {
    if (!drawing.expired()) return;
    const LotteryTree_PrizeItem view;
    if (view.lotteryNum_can() < draws) return openTips("已达到最高抽奖次数!");
    // Only a single draw can be free. Ten draws need ten tickets even when a free one is waiting.
    const bool isFree = draws == 1 && view.buyType() == E_ShopBuyType::MianFei;
    if (!isFree && view.cost_self().count < draws) return offerTickets(draws);
    // Holds no object, only a deleter, which runs for a null pointer too. The request's callback
    // and then the turning wheel keep copies; when the last is gone, also after a refusal, the
    // effect is hidden and drawing expires.
    const std::shared_ptr<void> underWay(nullptr, whileAlive([this](auto) { hide("Panel/xinchun_effect"); }));
    drawing = underWay;
    show("Panel/xinchun_effect");
    ActiveProc::Instance().Lottery_Tree(
        draws, whileAlive([this, underWay](const std::vector<RewardItem>& prizes) { spin(prizes, underWay); }));
}

// Asks before anything is spent. If the yuanbao do not suffice, it names the shortfall and leads
// to the store; otherwise it offers to exchange them for the missing tickets and then draws.
void UI_LuckTurntableWindow::offerTickets(int draws) {
    const auto missing = LotteryTree_PrizeItem().GetExchangeLotteryInfo(draws);
    const auto ask = [](const std::string& question, const std::string& title, std::function<void()> yes) {
        if (UI_CueDialog::mInstance)
            UI_CueDialog::mInstance->Open(question, title, E_DialogType::TwoBntton, std::move(yes));
    };
    if (!missing.isCanExchange())
        return ask("元宝还差<color=#ff0000>" + std::to_string(missing.cash_miss()) + "</color>,是否前往商店购买!", "",
            whileAlive([this] {
                close();
                if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->Fuza();
                UI_ShopWindow::Open(E_ShopIndex::yuanbao);
            }));
    const std::string colour = draws == 1 ? "<color=#358059>" : "<color=#00ff00>";
    ask("是否消耗" + colour + std::to_string(missing.cash) + "</color>元宝兑换" + colour +
            std::to_string(missing.lotteryItemNum) + "</color>张奖券!",
        draws == 1 ? "提示" : "", whileAlive([this, draws] {
            ActiveProc::Instance().Lottery_cashExchange(draws, whileAlive([this, draws] {
                // The new ticket count is shown before the draw starts.
                UpdateInfo();
                draw(draws);
                openTips("购买成功!");
            }));
        }));
}

// The wheel comes to rest with the first prize on top.
void UI_LuckTurntableWindow::spin(const std::vector<RewardItem>& prizes, const std::shared_ptr<void>& underWay) {
    // Without a prize there is nowhere to stop. Returning lets go of underWay, which ends the
    // draw.
    if (prizes.empty()) return UpdateInfo();
    std::vector<ItemVo> items;
    for (const RewardItem& prize : prizes) items.push_back(prize.item);
    IsRolling = true;
    const bool skips = find<Toggle>("Panel/SkipToggle").on();
    const int turns = skips ? 0 : Chance::range(3, 6);
    Object& wheel = locate("Panel/BG/pan");
    // Brings the rotation into the range from 0 to below 360. fmod keeps the sign, so -90 stays
    // -90 after the first call; adding 360 and taking the remainder again gives 270.
    const float from = std::fmod(std::fmod(wheel.rotation, 360.f) + 360.f, 360.f);
    // Turning back by the prize's own angle brings it to the top. Index 3 with 4 turns gives 1440
    // - 90 = 1350. When skipping there are no full turns, so the target is -90 and the wheel goes
    // straight there.
    const float to = float(turns) * 360 - itemAangle * float(prizes[0].index);
    tween(wheel, from, to, skips ? 0.5f : 2.5f, [&wheel](float angle) { wheel.rotation = angle; })
        .ease(Ease::QuartOut)
        .onEnd(whileAlive([this, items, underWay] {
            IsRolling = false;
            showRewards(items);
            UpdateInfo();
        }));
}
