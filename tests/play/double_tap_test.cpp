// Whoever taps a paying button again pays once: while its answer is on the way, or lost, and by the tap that was to
// close the reward.

#include "signed_in_play.h"

#include "engine/widgets/pointer.h"
#include "shell/windows/click.h"
#include "ui/growth/treasures/exchange_window.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/shop/activities/activity_hub_window.h"

using namespace Driver;

namespace {

struct Purchase {
    const char* name;
    std::string belongings;
    std::function<void()> open; // leads to the button
    std::string button;
    std::function<int(const Player&)> count; // something that each purchase changes,
    int change;                              // and by how much
    std::string second = {};                 // where the later taps go, if not to the same button
    int stages = 0;                          // passed before
};

void PrintTo(const Purchase& purchase, std::ostream* out) { *out << purchase.name; }

auto window(const char* name) {
    return [name] { PanelHelper::Instance().ShowPanel(name); };
}
auto tab(ETabEnum which) {
    return [which] { UI_BottomTabWindow::Instance->TabClick(which); };
}
// A window, and one tap in it.
auto behind(const char* name, const std::string& path) {
    return [=] {
        window(name)();
        tap(path);
    };
}

int cash(const Player& player) { return player.baseInfo.cash; }
auto owned(int item) {
    return [item](const Player& player) { return player.store.GetItemNum(item); };
}
auto entries(std::vector<int> Info_PrivateState::*record) {
    return [record](const Player& player) { return int((player.privateState.*record).size()); };
}
int spins(const Player& player) { return player.privateState.lotteryNum; }

const std::string shop = "UI_ShopWindow/Panel/ScrollView/Viewport/Content/", wheel = "UI_LuckTurntableWindow/",
                  gear = "UI_EquipmentNewWindow/Panel/", cards = "UI_VededivirorizWindow/Panel/",
                  lamps = "UI_EvolveWindow/Panel/", list = "ScrollView/Viewport/Content/";

const Purchase purchases[] = {
    {"FreeOfferOfTheDay", "2,1", tab(ETabEnum::tabShop), shop + "meirishangdian/Item0/ClickImage", cash, 20},
    {"OfferOfTheDay", "1,90000;2,900",
        [] {
            tab(ETabEnum::tabShop)();
            scroll(shop + "meirishangdian/Item1");
            pass(0.5);
            tap(shop + "meirishangdian/Item1/ClickImage");
        },
        "UI_ShopWindow/Panel/BuyItemPanel/BuyItemPanel/BuyButton", entries(&Info_PrivateState::dailyShopReceived), 1},
    {"FreeGold", "2,900", tab(ETabEnum::tabShop), shop + "tongqian/Box0/BuyButton",
        entries(&Info_PrivateState::goldShopReceived), 1},
    {"Gold", "2,900", tab(ETabEnum::tabShop), shop + "tongqian/Box1/BuyButton", cash, -100},
    {"OneBox", "10301,30", tab(ETabEnum::tabShop), shop + "zhuangBeiXiang/Box0/BuyOneButton", owned(10301), -1},
    {"TenBoxes", "10304,30", tab(ETabEnum::tabShop), shop + "baoshixiang/Box1/BuyTenButton", owned(10304), -10},
    {"Supplies", "10301,30", tab(ETabEnum::tabShop), shop + "bujixiang/Box0/BuyButton", owned(10301), -1},
    {"OneArmament", "2,9000", tab(ETabEnum::tabShop), shop + "sjunbei/BuyOneButton", cash, -280},
    {"TenArmaments", "2,9000", tab(ETabEnum::tabShop), shop + "sjunbei/BuytTenButton", cash, -2520},
    {"PackOfAStage", "2,900", tab(ETabEnum::tabShop), shop + "zhangjielibao/BuyButton", cash, -60, "", 10},
    {"GoldForYuanbao", "2,900", [] { UI_2026ExchangeWindow::Open(UI_2026ExchangeWindow::Gold); },
        "UI_2026ExchangeWindow/Panel/GoldPanel/Box0/BuyButton", cash, -20},
    {"TenHunts", "804,30", window("UI_2026XunbaoWindow"), "UI_2026XunbaoWindow/Panel/XianshiPanel/TenButton",
        owned(804), -10},
    {"MissingTicketsOfAHunt", "2,9000",
        behind("UI_2026XunbaoWindow", "UI_2026XunbaoWindow/Panel/XianshiPanel/TenButton"),
        "UI_2026XunbaoWindow/Panel/BuyPanel/OKButton",
        [](const Player& player) { return player.active.limitTime_treasure_hunt_lotteryNum; }, 10},
    {"StarOfAHero", "50101,900", behind("UI_SwitchRoleWindow", "UI_SwitchRoleWindow/Panel/ShengxingButton"),
        "UI_SwitchRoleWindow/Panel/ShengxingPanel/ShengxingButton",
        [](const Player& player) { return player.heros.CurrentHeroId; }, 1},
    {"Lamp", "1,90000;4,800",
        [] {
            tab(ETabEnum::tapQiling)();
            pass(0.6);
            tap(lamps + list + "PrefabContent/0/Evo/ClickImage");
        },
        lamps + "BuyInfoWindow/Message/BuyButton", [](const Player& player) { return player.gates.evolveMaxId_left; },
        1},
    {"Sweep", "3,100", tab(ETabEnum::tapGate), "UI_BaseMainWindow/Panel/NewSaodangButton",
        [](const Player& player) { return player.gates.fightSweepNum; }, 1, "", 5},
    {"LevelOfAPiece", "1,90000;103,900;1304001,1",
        [] {
            tab(ETabEnum::tapEquip)();
            tap(gear + list + "0/ClickImage");
        },
        gear + "EquipInfoPanel/UpgradePanel/ButtonPanel/UpgradeButton",
        [](const Player& player) { return player.store.equip.begin()->second.level; }, 1},
    {"Stamina", "2,900", window("UI_BuyTiliWindow"), "UI_BuyTiliWindow/Panel/BuyButton",
        [](const Player& player) { return player.privateState.buyTiliNum; }, 1},
    {"LittleShop", "2,900", window("UI_YuanBaoShopWindow"),
        "UI_YuanBaoShopWindow/Panel/shop/" + list + "Prefab:2/BuyButton", cash, -90},
    {"PackOnSale", "1,90000;2,9000",
        [] {
            UI_AllActiveWindow::Open(E_FunUnlockType::Happy_7Day);
            UI_AllActiveWindow::pInit->SelectContent(E_SubFunUnlockType::LimitTsSale);
        },
        "UI_AllActiveWindow/Panel/Content/LimitedTimeShop/" + list + "SalePack:1/BuyButton",
        entries(&Info_PrivateState::limitTsBuy_RewardRecord), 1},
    {"TenSpins", "801,30", window("UI_LuckTurntableWindow"), wheel + "Panel/btn_Start10", spins, 10},
    {"OneSpinThenTen", "801,30", window("UI_LuckTurntableWindow"), wheel + "Panel/btn_Start1", spins, 1,
        wheel + "Panel/btn_Start10"},
    {"ShopOfTheWheel", "601,900", behind("UI_LuckTurntableWindow", wheel + "Panel/btn_Buy"),
        wheel + "ExchangePanel/" + list + "ExchangeRow:5/btnExchange", entries(&Info_PrivateState::lotteryExchange), 1},
    {"Card", "802,5", window("UI_VededivirorizWindow"), cards + "LotteryPanel/LotterButton",
        [](const Player& player) { return player.privateState.flipCardNum_all; }, 1},
    {"CardTickets", "2,900", behind("UI_VededivirorizWindow", cards + "LotteryPanel/LotterButton"),
        cards + "LotteryPanel/BuyTicketPanel/BuyButton", owned(802), 1},
    {"ShopOfTheCards", "602,900", behind("UI_VededivirorizWindow", cards + "TabPanel/RewardButton"),
        cards + "RewardPanel/" + list + "ExchangeRow:5/btnExchange",
        entries(&Info_PrivateState::flipCardLottery_exchange), 1},
};

class DoubleTap : public SignedInPlay, public testing::WithParamInterface<Purchase> {
protected:
    const Purchase& purchase = GetParam();
    int before = 0;

    void SetUp() override;
    // Another window lies there.
    bool isCovered(Vec2 place) const {
        const Object* top = hit(place);
        return top && !top->path().starts_with(purchase.button.substr(0, purchase.button.find('/')));
    }
    void expectOnePurchase() const { EXPECT_EQ(purchase.count(player) - before, purchase.change); }
};

void tapAt(Vec2 place) {
    pointerDown(1, place);
    frame();
    pointerUp(1, place);
}

void tapElsewhere() {
    Object* other = Object::create("Other");
    auto& taps = EventTriggerListener::Get(*other, 0);
    taps.onClick = [](Object&) {};
    taps.hear(TouchEvent::Click, {});
    other->destroy();
}

}

void DoubleTap::SetUp() {
    SignedInPlay::SetUp();
    signIn(purchase.belongings);
    if (purchase.stages) {
        servers->order("pass?stages=" + std::to_string(purchase.stages));
        signIn("");
    }
    if (UserProxy::GetLevelUpgradeVo()) UserProxy::Instance().ResetUnlockInfo(3, 0);
    settle();
    while (const int guide = player.isTriggerGuide()) {
        UserProxy::Instance().CompleteNewbieGuide(guide, true);
        settle();
    }
    enterMainScene();
    pass(2);
    purchase.open();
    wait(purchase.button);
    scroll(purchase.button);
    pass(0.5);
    before = purchase.count(player);
}

TEST_P(DoubleTap, PaysOnce) {
    const Vec2 again = middleOf(*find(purchase.second.empty() ? purchase.button : purchase.second));
    servers->holdBackAnswers([&] {
        tap(purchase.button);
        for (const double pause : {0.25, 0.75}) { // within the pause between two taps, and after it
            pass(pause);
            tapAt(again);
        }
        tapElsewhere();
        pass(2);
        tapAt(again);
    });
    pass(1);
    int taps = 0;
    for (; isCovered(again) && taps < 100; ++taps) { // what was won is tapped away at the same place,
        tapAt(again);
        pass(0.2);
    }
    if (taps) tapAt(again); // and a quick hand taps once too often
    settle();
    expectOnePurchase();
}

// The first answer is lost, and the player doesn't let the network window send the command again.
TEST_P(DoubleTap, PaysOnceAfterALostAnswer) {
    servers->order("status");
    tap(purchase.button);
    wait("UI_NetWorkErrorWindow/Panel/CloseButton");
    pass(2);
    tap("UI_NetWorkErrorWindow/Panel/CloseButton");
    pass(0.5);
    tap(purchase.button);
    settle();
    expectOnePurchase();
}

INSTANTIATE_TEST_SUITE_P(Buttons, DoubleTap, testing::ValuesIn(purchases), testing::PrintToStringParamName());
