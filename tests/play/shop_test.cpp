#include "signed_in_play.h"

#include "config/rows/shops.h"
#include "player/proxies/user_proxy.h"
#include "services/shop/shop_proxy.h"
#include "ui/common/reward_cards_window.h"
#include "ui/main/guide/guide_window.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/shop/store/shop_window.h"

using namespace Driver;

static const std::string shop = "UI_ShopWindow/Panel/", page = shop + "ScrollView/Viewport/Content/",
                         daily = page + "meirishangdian/", reward = "UI_GetRewardWindow/Panel/ClickImage",
                         missing = "UI_RequiresItemDialogWindow/Panel/";

class ShopPlay : public MainScenePlay {
protected:
    Player& player = UserProxy::player;

    void receive(const std::string& order) {
        servers->order(order);
        UserProxy::Instance().UserLogin(player.uid, player.zoneid, "", {}); // brings what was given
        settle();
    }

    void open(const std::string& belongings) {
        receive("grant?items=" + belongings);
        UI_BottomTabWindow::Instance->TabClick(ETabEnum::tabShop);
        wait(shop + "ScrollView");
        pass(0.5);
    }

    // A tap that asks the server for something.
    static void order(const std::string& path) {
        scroll(path);
        pass(0.4);
        tap(path);
        settle();
    }
};

TEST_F(ShopPlay, OffersOfTheDayAreTakenAndBought) {
    open("1,9000;2,900");
    picture("shop_page");
    const int cash = player.baseInfo.cash;
    order(daily + "Item0/ClickImage");
    EXPECT_EQ(player.baseInfo.cash, cash + 20);
    pass(0.5);
    EXPECT_EQ(read(daily + "Item0/Price/Num"), "广告免费");
    order(daily + "Item0/ClickImage"); // where nobody shows adverts, nobody has to see one
    EXPECT_EQ(player.baseInfo.cash, cash + 40);
    pass(0.5);
    EXPECT_TRUE(read(daily + "Item0/Price/Num").starts_with("剩余:")) << read(daily + "Item0/Price/Num");

    // Not a piece of equipment: the first one opens another tab.
    int place = 1;
    while (ShopUIData().shopUIData_DailyList()[std::size_t(place)].prize().ItemType() == EnumItemType::Equip) ++place;
    const std::string offer = daily + "Item" + std::to_string(place) + "/";
    const std::string buy = shop + "BuyItemPanel/BuyItemPanel/BuyButton";
    scroll(offer + "ClickImage");
    pass(0.4);
    tap(offer + "ClickImage");
    pass(0.2);
    touch(middleOf(*find(buy)));
    settle();
    ASSERT_TRUE(find(buy)) << "a double tap on an offer has bought it unseen";
    picture("shop_buy");
    order(buy);
    wait(reward);
    tap(reward);
    gone(shop + "BuyItemPanel");
    EXPECT_TRUE(find(offer + "duigou"));
    EXPECT_FALSE(find(offer + "Price"));
    picture("shop_daily");
    tap(offer + "ClickImage");
    waitText("该商品已购完");
}

TEST_F(ShopPlay, WhoIsShortOfMoneyIsLedToMore) {
    open("2,1");
    player.baseInfo.gold = player.baseInfo.cash = 0;
    UI_ShopWindow::pInit->Refresh();
    for (int place = 1; place < 6; ++place) {
        const std::string offer = daily + "Item" + std::to_string(place);
        const ShopUIData_Daily sold = ShopUIData().shopUIData_DailyList()[std::size_t(place)];
        const bool isGold = sold.costType() == EnumShopCost::Gold;
        order(offer + "/ClickImage");
        pass(0.3);
        picture("shop_missing");
        const std::string name = isGold ? "金币" : "元宝";
        EXPECT_EQ(read(missing + "TitleImage/TitleText"), name + "不足");
        EXPECT_NE(read(missing + "ContentText").find(">" + std::to_string(sold.costNum()) + "<"), std::string::npos);
        tap(missing + "GoButton");
        gone(missing + "GoButton");
        pass(1.2);
        picture(isGold ? "shop_gold" : "shop_yuanbao");
        tap(page + (isGold ? "tongqian/Box1" : "yuanbao/Item1")); // it is in sight
    }
    const int gold = player.baseInfo.gold;
    order(page + "tongqian/Box0/BuyButton");
    EXPECT_EQ(player.baseInfo.gold - gold, 1000 + 2000) << "what the server knew of, and the free gold";
}

TEST_F(ShopPlay, BoxesShowWhatTheyHold) {
    open("2,9000;10301,12;10302,6");
    UserProxy::Instance().CompleteNewbieGuide(4, true); // who knows how to wear equipment needs no guide
    const std::string boxes = page + "zhuangBeiXiang/";
    order(boxes + "Box0/BuyTenButton");
    EXPECT_EQ(player.store.equip.size(), 10u);
    pass(1.6);
    picture("shop_ten_turning");
    wait("UI_RewardShowWindow/Panel/ClickImage");
    picture("shop_ten");
    tap("UI_RewardShowWindow/Panel/ClickImage");
    gone("UI_RewardShowWindow");
    EXPECT_EQ(read(boxes + "Box0/keyImage/Text"), "2");

    order(boxes + "Box1/FreeButton");
    pass(0.8);
    picture("shop_one_opening");
    wait("UI_BoxRewardShowWindow/Panel/ClickImage");
    pass(0.5);
    picture("shop_one");
    tap("UI_BoxRewardShowWindow/Panel/ClickImage");
    gone("UI_BoxRewardShowWindow");
    wait("UI_UnlockWindow/Panel/ClickImage"); // the first pieces open the tab where they are worn
    tap("UI_UnlockWindow/Panel/ClickImage");
    gone("UI_UnlockWindow");
    EXPECT_TRUE(read(boxes + "Box1/FreeText").starts_with("免费倒计时:0"));
    order(boxes + "Box1/Tips");
    pass(0.2);
    picture("shop_odds");
    tap(shop + "GailvPanel/CloseButton");
    order(page + "bujixiang/Box0/BuyButton");
    EXPECT_EQ(read(page + "bujixiang/Box0/BuyButton/NumText"), "1/1");
    wait(reward);
    pass(0.5);
    picture("shop_supplies");
}

TEST_F(ShopPlay, ABoxWithSeveralThingsShowsThemAsAnyReward) {
    expectLogged("中奖数量报错!!");
    UI_BoxRewardShowWindow::Open({ItemVo(1, 5), ItemVo(2, 5)}, 0);
    pass(1);
    tap(reward);
    gone(reward);
    EXPECT_FALSE(find("UI_BoxRewardShowWindow"));
}

TEST_F(ShopPlay, ABoxWithoutASurePrizePromisesNone) {
    const std::string boxes = page + "baoshixiang/";
    const_cast<sm_shop_box*>(ShopUIData().ShopBoxList()[0].Mo())->bichu1 = TextCell("0,3");
    open("2,1");
    for (const std::string promise : {"CishuText", "SureText"}) {
        EXPECT_FALSE(find(boxes + "Box0/" + promise));
        EXPECT_TRUE(find(boxes + "Box1/" + promise));
    }
}

TEST_F(ShopPlay, AFreeOfferIsTakenWhereverItStands) {
    open("2,1");
    std::swap(player.privateState.dailyShopRandItems[0], player.privateState.dailyShopRandItems[4]);
    UI_ShopWindow::pInit->Refresh();
    EXPECT_EQ(read(daily + "Item4/Price/Num"), "免费");
    EXPECT_FALSE(find(daily + "Item0/Tips"));
    const int cash = player.baseInfo.cash;
    order(daily + "Item4/ClickImage");
    EXPECT_EQ(player.baseInfo.cash, cash + 20);
}

TEST_F(ShopPlay, ArmamentIsDrawnForKeysOrYuanbao) {
    open("10302,1");
    const std::string armament = page + "sjunbei/", cards = "UI_RewardShowWindow/Panel/ClickImage";
    EXPECT_EQ(read(armament + "BuyOneButton/NumText"), "1/1");
    order(armament + "BuytTenButton");
    waitText("还缺");
    EXPECT_TRUE(read(missing + "ContentText").find(">" + std::to_string(2520 - player.baseInfo.cash) + "<") !=
        std::string::npos);
    tap(missing + "CloseButton");
    const int cash = player.baseInfo.cash;
    order(armament + "BuyOneButton");
    wait(cards);
    EXPECT_EQ(player.store.equip.size(), 1u);
    EXPECT_EQ(player.baseInfo.cash, cash);
    EXPECT_EQ(read(armament + "BuyOneButton/NumText"), "X280") << "no key is left";
}

TEST_F(ShopPlay, PacksOfStagesArePagedAndBought) {
    servers->order("pass?stages=30");
    open("2,2000");
    const std::string pack = page + "zhangjielibao/";
    const int& recorded = player.privateState.shop_gateGift_showGateId;
    EXPECT_FALSE(find(pack + "Left"));
    picture("shop_pack");
    servers->holdBackAnswers([&] {
        tap(pack + "Right");
        tap(pack + "Left");
    });
    EXPECT_EQ(recorded, 110011003) << "the one that was seen last";
    for (int turn = 0; turn < 6; ++turn) {
        pass(0.2);
        order(pack + "Right");
    }
    EXPECT_EQ(recorded, 110013010);
    EXPECT_FALSE(find(pack + "Right"));
    EXPECT_TRUE(find(pack + "Item5"));
    picture("shop_pack_of_six");
    const int cash = player.baseInfo.cash;
    order(pack + "BuyButton");
    wait(reward);
    EXPECT_EQ(player.baseInfo.cash, cash - 880);
    EXPECT_EQ(read(pack + "TitleText"), "下山第一步") << "the first that is left";
    EXPECT_FALSE(find(pack + "Item4"));
}

TEST_F(ShopPlay, TheGuideLeadsToTheFirstBox) {
    open("10301,1");
    UI_BottomTabWindow::Instance->TabClick(ETabEnum::tapGate);
    UI_GuidWindow::Show(3, 0);
    pass(2);
    EXPECT_FALSE(findText("集市开张了")) << "the tab is still locked to this player";
    UI_BottomTabWindow::Instance->TabClick(ETabEnum::tabShop);
    waitText("用桃木钥匙打开它");
    picture("shop_guide");
    tap(page + "zhuangBeiXiang/Box0/BuyOneButton");
    settle();
    wait("UI_BoxRewardShowWindow/Panel/ClickImage");
    EXPECT_EQ(player.store.GetItemNum(10301), 0);
}

// What is paid with real money is given by the server here, with all that follows from it.
TEST_F(ShopPlay, TopUpsBringTheirThanks) {
    const auto show = [this](const char* window) {
        PanelHelper::Instance().ShowPanel(window);
        settle();
        pass(0.5);
        picture(std::string("shop_") + window);
    };
    show("UI_FirstRechargeWindow");
    tap("UI_FirstRechargeWindow/Panel/QianwangButton");
    gone("UI_FirstRechargeWindow");
    pass(1.2);
    const int cash = player.baseInfo.cash;
    order(page + "yuanbao/Item0/BuyButton");
    EXPECT_EQ(player.baseInfo.cash, cash) << "the price is only shown";
    receive("topup?pack=1");
    EXPECT_EQ(player.baseInfo.cash, cash + 120);
    UI_ShopWindow::pInit->Refresh();
    EXPECT_FALSE(find(page + "yuanbao/Item0/zhekou"));

    show("UI_FirstRechargeWindow");
    tap("UI_FirstRechargeWindow/Panel/LingquButton");
    settle();
    pass(1);
    tap(reward);
    wait("UI_UnlockRoleWindow/Panel/ClickImage"); // the first day's card brings a friend
    tap("UI_UnlockRoleWindow/Panel/ClickImage");
    gone("UI_UnlockRoleWindow");
    picture("shop_thanks");
    EXPECT_TRUE(find("UI_FirstRechargeWindow/Panel/Day1/Item0/Duigou"));
    EXPECT_TRUE(find("UI_FirstRechargeWindow/Panel/YilingquButton"));
    tap("UI_FirstRechargeWindow/Panel/CloseButton");

    receive("monthcard?card=2");
    show("UI_MonthlyCardWindow");
    EXPECT_EQ(read("UI_MonthlyCardWindow/Panel/yuanbaoyueka/BuyButton"), "30元购买");
    EXPECT_EQ(read("UI_MonthlyCardWindow/Panel/jinbiyueka/BuyButton"), "68元续费");
    picture("shop_card");
    tap("UI_MonthlyCardWindow/Panel/CloseButton");

    UI_ShopWindow::pInit->Refresh();
    tap(shop + "TabPanel/MoonCardButton");
    const std::string resources = shop + "MoonCardPanel/ziyuanyueka/", honour = shop + "MoonCardPanel/tequanyueka/";
    EXPECT_EQ(read(resources + "BuyButton"), "30元");
    EXPECT_TRUE(find(resources + "Weishengxiao") && find(honour + "Yishengxiao"));
    EXPECT_FALSE(find(resources + "Yishengxiao") || find(honour + "Weishengxiao") || find(honour + "BuyButton"));
    picture("shop_card_tab");
    tap(resources + "SongItem0/ClickImage");
    wait("UI_EquipmentInfoWindow/Panel/ItemPanel");
}

TEST_F(ShopPlay, StaminaAndLittleThingsAreSoldSoOftenADay) {
    open("2,5000");
    const std::string stamina = "UI_BuyTiliWindow/Panel/", mall = "UI_YuanBaoShopWindow/Panel/shop/ScrollView/";
    const int before = player.CurTili();
    tap("UI_TopMessageWindow/Panel/TopPanel/Tili/AddButton");
    pass(0.5);
    picture("shop_stamina");
    EXPECT_EQ(read(stamina + "tili1/Text"), "X15");
    EXPECT_EQ(read(stamina + "tili2/Text"), "X30");
    for (int left = 4; left >= 0; --left) {
        tap(stamina + "BuyButton");
        settle();
        pass(0.6);
        EXPECT_EQ(read(stamina + "BuyNumText"), "剩余" + std::to_string(left) + "次");
    }
    tap(stamina + "MianfeiButton");
    settle();
    wait(stamina + "TimerText");
    EXPECT_EQ(player.CurTili(), before + 5 * 30 + 15);
    tap(stamina + "BuyButton");
    waitText("购买次数用完");
    picture("shop_stamina_bought");
    tap(stamina + "CloseButton");

    PanelHelper::Instance().ShowPanel("UI_YuanBaoShopWindow");
    pass(0.5);
    picture("shop_mall");
    const std::string first = mall + "Viewport/Content/Prefab";
    tap(first + "/BuyButton");
    settle();
    pass(1);
    tap(reward);
    gone(reward);
    picture("shop_mall_bought");
    waitText("已售罄");
}
