#include "signed_in_play.h"

#include "config/rows/skills.h"
#include "config/rows/treasure_hunts.h"
#include "engine/app/screen.h"
#include "engine/scene/scene.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/system_proxy.h"
#include "services/fights/fight_proxy.h"
#include "services/growth/skill_books.h"
#include "services/growth/store_proxy.h"
#include "services/growth/treasure_hunts.h"
#include "shell/windows/click.h"
#include "ui/growth/treasures/star_up_window.h"
#include "ui/growth/treasures/treasure_hunt_window.h"
#include "ui/main/home/tab_bar_window.h"

#include <SDL_image.h>

using namespace Driver;

// The windows in which a hero grows, for a player whom no celebration and no guide interrupts.
class Growth : public SignedInPlay {
protected:
    void TearDown() override {
        MainScene::chooseTab = ETabEnum::tapGate;
        PlayTest::TearDown();
    }

    void open(const std::string& belongings, ETabEnum tab) {
        signIn(belongings);
        const UserProxy& proxy = UserProxy::Instance();
        for (const FunUnlockVo& function : UserProxy::GetFunUnlockList()) proxy.ResetUnlockInfo(1, function.id);
        for (const int skill : UserProxy::GetSkillUnlockList()) proxy.ResetUnlockInfo(2, skill);
        if (UserProxy::GetLevelUpgradeVo()) proxy.ResetUnlockInfo(3, player.baseInfo.level);
        settle();
        while (const int guide = player.isTriggerGuide()) {
            proxy.CompleteNewbieGuide(guide, true);
            settle();
        }
        enterMainScene();
        UserProxy::showGuide = [](int, int) {};
        UI_BottomTabWindow::Instance->TabClick(tab);
        pass(0.6);
    }
};

TEST_F(Growth, TreasuresAreWornReplacedAndTakenOff) {
    const std::string page = "UI_2026FabaoWindow/Panel/", choice = page + "EqupReplacePanel/";
    open("10701,1;10702,3;10703,1", ETabEnum::tapFabao);
    picture("growth_fabao");
    tap(page + "FabaoPanel/FabaoSlot3/ADD");
    pass(0.5);
    picture("growth_fabao_choice");
    const int best = player.store.GetFaBao_CanEquip(Enum_FaBaoCategory::zhudong).at(0).type;
    tap(choice + "ScrollView/Viewport/Content/TreasureLine:1/EquipButton");
    settle();
    EXPECT_EQ(player.store.fabao_equip_zhudong.get(3), best);

    pass(0.4);
    tap(page + "FabaoPanel/FabaoSlot3/Fabao");
    pass(0.5);
    picture("growth_fabao_detail");
    tap(page + "FabaoInfoPanel/RePlaceButton");
    pass(0.5);
    picture("growth_fabao_replace");
    tap(choice + "ScrollView/Viewport/Content/TreasureLine:2/RePlaceButton");
    settle();
    const int next = player.store.fabao_equip_zhudong.get(3);
    EXPECT_NE(next, best);
    EXPECT_NE(next, 0);

    tap(page + "FabaoPanel/FabaoSlot3/Fabao");
    pass(0.4);
    tap(page + "FabaoInfoPanel/XiexiaButton");
    settle();
    EXPECT_EQ(player.store.fabao_equip_zhudong.get(3), 0);
}

TEST_F(Growth, ATreasureThatTheTablesDontKnowIsLeftOut) {
    const std::string page = "UI_2026FabaoWindow/Panel/",
                      choice = page + "EqupReplacePanel/ScrollView/Viewport/Content/";
    open("10701,1;10702,1", ETabEnum::tapGate);
    StoreProxy::Instance().FaBao_Equip(Enum_FaBaoCategory::zhudong, 1, 1);
    settle();
    UserProxy::player.store.fabao_star.find(1)->star = 0;
    UI_BottomTabWindow::Instance->TabClick(ETabEnum::tapFabao);
    pass(0.6);
    EXPECT_EQ(read(page + "ScrollView/Viewport/Content/TreasureCard:1/Name"), "孔雀翎扇");
    tap(page + "FabaoPanel/FabaoSlot1/ADD");
    tap(choice + "TreasureLine:1/RePlaceButton");
    settle();
    EXPECT_EQ(player.store.fabao_equip_zhudong.get(1), 2);
}

TEST_F(Growth, TheLampsBesideThePathCostStones) {
    const std::string page = "UI_EvolveWindow/Panel/", buy = page + "BuyInfoWindow/Message/BuyButton",
                      lamp = page + "ScrollView/Viewport/Content/PrefabContent/5/Specifc/";
    open("1,5000;401,3;4,3000", ETabEnum::tapQiling);
    for (int step = 1; step <= 4; ++step) FightProxy::Instance().EvolveUnlock(1, step);
    settle();
    UI_BottomTabWindow::Instance->TabClick(ETabEnum::tapGate);
    UI_BottomTabWindow::Instance->TabClick(ETabEnum::tapQiling);
    pass(0.6);
    picture("growth_evolve_path");
    tap(lamp + "ClickImage");
    pass(0.3);
    picture("growth_evolve_branch");
    EXPECT_EQ(find(buy + "/item")->get<Image>()->sprite, "gem_cyan");
    tap(buy);
    wait("UI_RequiresItemDialogWindow");
    EXPECT_EQ(player.gates.evolveMaxId_right, 0);
    PanelHelper::Instance().ClosePanel("UI_RequiresItemDialogWindow");
    tap(page + "BuyInfoWindow/ClickImage");

    signIn("401,2");
    tap(lamp + "ClickImage");
    tap(buy);
    wait(lamp + "Active");
    EXPECT_EQ(player.store.GetItemNum(401), 0);
    scroll(page + "ScrollView/Viewport/Content/PrefabContent/11");
    pass(1);
    picture("growth_evolve_side_line");
}

// Whether the screen shows some of it in red, whatever colour it was given.
static bool looksRed(const Widget& widget) {
    const std::string file = testing::TempDir() + "looks_red.png";
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> image(
        Screen::savePng(file) ? IMG_Load(file.c_str()) : nullptr, SDL_FreeSurface);
    if (!image) return false;
    const Box box = widget.box();
    for (float x = box.min.x; x < box.max.x; ++x) {
        const Vec2 at = widget.placing()({x, box.center().y}) * Screen::scale();
        const auto* pixel = static_cast<const std::uint8_t*>(image->pixels) +
            (image->h / 2 - int(at.y)) * image->pitch + (image->w / 2 + int(at.x)) * 4;
        if (pixel[0] > 200 && pixel[1] < 80 && pixel[2] < 80) return true;
    }
    return false;
}

TEST_F(Growth, ALampThatCostsTooMuchHasARedPriceOnADeafButton) {
    const std::string page = "UI_EvolveWindow/Panel/", buy = page + "BuyInfoWindow/Message/BuyButton";
    open("4,800", ETabEnum::tapQiling);
    for (const auto& [gold, isEnough] : {std::pair("199", false), {"200", true}}) {
        servers->order(std::string("purse?gold=") + gold);
        signIn("");
        tap(page + "ScrollView/Viewport/Content/PrefabContent/0/Evo/ClickImage");
        pass(0.6);
        picture(std::string("growth_evolve_with_") + gold);
        const Widget& price = *widgetOf(*find(buy + "/Price"));
        EXPECT_NE(looksRed(price), isEnough);
        touch(price.worldPosition());
        settle();
        EXPECT_EQ(player.gates.evolveMaxId_left, int(isEnough));
        if (find(buy)) tap(page + "BuyInfoWindow/ClickImage");
    }
}

TEST_F(Growth, LampsAreLitStepByStep) {
    const std::string page = "UI_EvolveWindow/Panel/", path = page + "ScrollView/Viewport/Content/PrefabContent/";
    open("1,5000;2,500;401,20;4,800", ETabEnum::tapQiling);
    picture("growth_evolve");
    tap(path + "0/Evo/ClickImage");
    pass(0.5);
    picture("growth_evolve_offer");
    const auto gold = player.baseInfo.gold;
    tap(page + "BuyInfoWindow/Message/BuyButton");
    settle();
    EXPECT_EQ(player.gates.evolveMaxId_left, 1);
    EXPECT_LT(player.baseInfo.gold, gold);
    EXPECT_NE(find(path + "0/Evo/Active"), nullptr);
    pass(0.5);
    picture("growth_evolve_lit");
    tap(page + "EvolveType/Button_FaShuShu");
    pass(0.5);
    picture("growth_book");
    EXPECT_EQ(
        read(page + "FaShuShuScrollView/Viewport/Content/32/nameBG/Text"), UI_SkillBooks().skills().back().Mo()->name)
        << "the book has room for all";
    tap(page + "FaShuShuScrollView/Viewport/Content/0/IconBG");
    pass(0.5);
    picture("growth_book_skill");
    tap(page + "SkillInfoPanel/btn_Close");
    tap(page + "FaShuShuScrollView/Viewport/btn_FengYin");
    pass(0.5);
    picture("growth_seals");
    tap("UI_FaShuShuLockWindow/Panel/ScrollView/Viewport/Content/Prefab:2/IconBG");
    waitText("请先增加封印");
    tap("UI_FaShuShuLockWindow/Panel/btn_LvUp");
    pass(0.5);
    tapText("确定");
    settle();
    EXPECT_EQ(player.privateState.skillLockerNumber, 1);
    tap("UI_FaShuShuLockWindow/Panel/ScrollView/Viewport/Content/Prefab:2/IconBG");
    settle();
    EXPECT_EQ(player.privateState.skillReLocked.size(), 1u);
    pass(0.5);
    picture("growth_seals_on");
}

TEST_F(Growth, HeroesAreUnlockedRaisedAndSentIntoTheFight) {
    const std::string page = "UI_SwitchRoleWindow/Panel/", cards = page + "ScrollView/Viewport/Content/";
    open("50102,150;1,5000", ETabEnum::tapEquip);
    tap("UI_EquipmentNewWindow/Panel/SelectRoleButton");
    pass(0.6);
    picture("growth_heroes");
    scroll(cards + "2");
    pass(0.5);
    tap(cards + "2/ClickImage");
    pass(0.5);
    picture("growth_hero_locked");
    tap(page + "JiesuoButton");
    settle();
    pass(3);
    picture("growth_hero_unlocked");
    tap("UI_UnlockRoleWindow/Panel/ClickImage");
    pass(2.5);
    tap("UI_UnlockSkillWindow/Panel/ClickImage"); // the hero brings a skill along
    pass(0.5);
    tap(page + "ChuzhanButton");
    settle();
    EXPECT_EQ(player.heros.CurrentHeroId, 201);
    EXPECT_EQ(read(page + "ChuzhanButton/Text"), "已出战");
    tap(page + "ShengxingButton");
    pass(1);
    picture("growth_hero_star");
    servers->order("refuse");
    tap(page + "ShengxingPanel/ShengxingButton");
    settle();
    pass(0.6);
    tap(page + "ShengxingPanel/ShengxingButton"); // a refusal leaves it as it was
    settle();
    EXPECT_EQ(player.heros.CurrentHeroId, 202);
    pass(0.3);
    picture("growth_hero_risen");
    pass(1);
    EXPECT_FALSE(find(page + "ShengxingPanel/ShengxingButton")) << "the new star has its moment";
    wait(page + "ShengxingPanel/ShengxingButton");
    EXPECT_EQ(read(page + "ShengxingPanel/Suipian/Cur"), std::to_string(player.store.GetItemNum(50102)));
    EXPECT_EQ(find(page + "ShengxingPanel/Suipian/Icon")->get<Image>()->sprite, "fragment_monkey_boy");
    tap(page + "ShengxingPanel/BackButton");
    pass(0.5);
    tap(page + "ShuxingButton");
    pass(0.5);
    picture("growth_hero_skill");
}

TEST_F(Growth, RankingsRewardWhoeverIsTheFirst) {
    const std::string page = "UI_RankWindow/Panel/", honour = page + "RankRewardPanel/";
    open("10701,6;10702,6", ETabEnum::tapGate);
    for (const int treasure : {1, 2})
        StoreProxy::Instance().FaBao_Equip(Enum_FaBaoCategory::zhudong, treasure, treasure);
    settle();
    ASSERT_GT(player.FightPower(), 500);
    PanelHelper::Instance().ShowPanel("UI_RankWindow");
    settle();
    pass(0.6);
    EXPECT_EQ(read(page + "Ziji/GateText"), "没有通关记录");
    EXPECT_EQ(read(page + "Ziji/RankText"), "未上榜");
    picture("growth_rank_stages");
    tap(page + "Rank1");
    wait("UI_PlayerInfoWindow/Panel/EquipmentPanel/EquipItem6/ItemPrefab");
    pass(0.5);
    picture("growth_rival");
    tap("UI_PlayerInfoWindow/Panel/CloseButton");
    tap(page + "ZhanliButton");
    settle();
    pass(0.6);
    picture("growth_rank");
    EXPECT_EQ(read(page + "Ziji/RankText"), "1");
    EXPECT_EQ(read(page + "Rank1/NameText"), "小桃");
    tap(page + "RongyuButton");
    settle();
    pass(0.5);
    picture("growth_rank_honour");
    const int cash = player.baseInfo.cash;
    tap(honour + "ScrollView/Viewport/Content/Prefab:1/GetButton");
    settle();
    EXPECT_GT(player.baseInfo.cash, cash);
    pass(3);
    tap("UI_GetRewardWindow/Panel/ClickImage");
    pass(0.5);
    EXPECT_EQ(read(honour + "ScrollView/Viewport/Content/Prefab:1/Already"), "已领取");
    tap(honour + "CloseButton");
    tap(page + "Rank1");
    settle();
    pass(0.5);
    picture("growth_player");
    EXPECT_EQ(read("UI_PlayerInfoWindow/Panel/Attack/NumText"), std::to_string(player.Atk()));
}

TEST_F(Growth, OneRankingNeverShowsWhatBelongsToTheOther) {
    const std::string page = "UI_RankWindow/Panel/", honour = page + "RankRewardPanel/",
                      first = honour + "ScrollView/Viewport/Content/Prefab:1";
    open("", ETabEnum::tapGate);
    PanelHelper::Instance().ShowPanel("UI_RankWindow");
    pass(0.5);
    settle();
    const auto choose = [&](const char* tab) { // within one frame, before any answer
        Object& button = *find(page + tab);
        button.get<EventTriggerListener>()->onClick(button);
    };
    choose("ZhanliButton");
    choose("GateButton");
    waitUntil([&] { return !read(page + "Rank1/NameText").empty(); }, "the first place");
    EXPECT_EQ(read(page + "Rank1/Type"), "第14关");
    tap(page + "RongyuButton");
    wait(first + "/GetButton");
    tap(honour + "CloseButton");
    tap(page + "ZhanliButton");
    servers->order("refuse?cmd=6814");
    pass(0.5);
    tap(page + "RongyuButton");
    settle();
    EXPECT_FALSE(find(first));
    tap(honour + "CloseButton");

    tap(page + "GateButton");
    pass(0.5);
    tap(page + "RongyuButton");
    wait(first + "/GetButton");
    const int gold = player.baseInfo.gold, cash = player.baseInfo.cash;
    tap(honour + "ScrollView/Viewport/Content/Prefab:2/GetButton");
    wait(honour + "ScrollView/Viewport/Content/Prefab:2/Already");
    EXPECT_EQ(player.baseInfo.cash, cash + 50);
    pass(3);
    tap("UI_GetRewardWindow/Panel/ClickImage");
    EXPECT_TRUE(find(page + "GateButton/Tips")) << "the first one still waits";
    tap(honour + "YijianButton");
    wait(first + "/Already");
    settle();
    EXPECT_EQ(player.baseInfo.gold, gold + 2000);
    EXPECT_FALSE(find(page + "GateButton/Tips"));
}

TEST_F(Growth, ThePlayerTakesAnotherNameAndPortrait) {
    const std::string page = "UI_RoleInfoWindow/Panel/", rename = page + "RenamePanel/",
                      bar = "UI_TopMessageWindow/Panel/TopPanel/Role/";
    open("2,500;50202,1", ETabEnum::tapGate); // and a hero
    tap(bar + "ClickImage");
    pass(0.5);
    picture("growth_profile");
    type(page + "InputField", "LIHUA");
    tap(page + "DuihuanButton");
    waitText("没有这个兑换码");
    pass(0.5);
    type(page + "InputField", "taohua "); // as people type it
    tap(page + "DuihuanButton");
    waitText("兑换成功");
    EXPECT_EQ(player.privateState.redTip_Mail, 1);
    tap(page + "RenameButton");
    pass(0.5);
    EXPECT_EQ(read(rename + "CostText"), "本次改名免费");
    tap(rename + "RenameButton");
    waitText("输入名称不能为空！");
    type(rename + "InputField", "桃之夭夭灼灼其华也");
    picture("growth_rename");
    pass(0.5);
    tap(rename + "RenameButton");
    settle();
    EXPECT_EQ(player.baseInfo.name, "桃之夭夭灼灼其华也");
    EXPECT_EQ(read(bar + "RoleName"), "桃之夭夭灼灼其华也");
    tap(page + "RenameButton"); // a name is kept for a while
    pass(0.5);
    EXPECT_EQ(find(rename + "RenameButton"), nullptr);
    picture("growth_rename_wait");
    tap(rename + "CloseButton");
    EXPECT_TRUE(find(page + "Tips") && find(bar + "Tips")) << "for the new hero";
    tap(page + "Role/RoleIcon");
    pass(0.5);
    EXPECT_FALSE(find(page + "Tips") || find(bar + "Tips"));
    EXPECT_TRUE(find(page + "ChangImgPanel/ScrollView/Viewport/Content/Prefab:1/Active")) << "the first hero's";
    tap(page + "ChangImgPanel/ScrollView/Viewport/Content/Prefab:3/ClickImage");
    pass(0.5);
    picture("growth_portraits");
    tap(page + "ChangImgPanel/OKButton");
    settle();
    EXPECT_EQ(player.baseInfo.headImg, "gulouIcon");
}

TEST_F(Growth, WhoLeavesComesBackToTheStageMap) {
    const std::string page = "UI_RoleInfoWindow/Panel/";
    open("1101001,1", ETabEnum::tapEquip);
    tap("UI_TopMessageWindow/Panel/TopPanel/Role/ClickImage");
    tap(page + "DelButton");
    pass(0.5);
    picture("growth_farewell");
    tap(page + "DelUserPanel/CancelButton");
    pass(0.4);
    tap(page + "LogoutButton");
    wait("UI_LoginWindow");
    EXPECT_EQ(MainScene::chooseTab, ETabEnum::tapGate);
}

TEST_F(Growth, TheHuntBringsTreasures) {
    const std::string page = "UI_2026XunbaoWindow/Panel/", limited = page + "XianshiPanel/";
    open("1,200000;2,3000;804,2", ETabEnum::tapFabao);
    PanelHelper::Instance().ShowPanel("UI_2026XunbaoWindow");
    settle();
    pass(0.5);
    picture("growth_hunt");
    EXPECT_EQ(read(limited + "OneButton/Mianfei"), "抽奖免费");
    tap(page + "Gailv");
    pass(0.5);
    picture("growth_hunt_odds");
    tap(page + "GailvPanel/CloseButton");
    tap(limited + "TenButton");
    pass(0.5);
    picture("growth_hunt_offer");
    EXPECT_EQ(read(page + "BuyPanel/Content"), "缺少8张至尊宝牒，是否消耗1200元宝购买?");
    const int cash = player.baseInfo.cash;
    tap(page + "BuyPanel/OKButton");
    settle();
    EXPECT_EQ(player.baseInfo.cash, cash - 1200);
    EXPECT_EQ(player.store.GetItemNum(804), 0);
    EXPECT_EQ(player.active.limitTime_treasure_hunt_lotteryNum, 10);
    pass(4);
    picture("growth_hunt_prizes");
    tap("UI_GetRewardWindow/Panel/ClickImage");
    pass(1);
    picture("growth_hunt_new");
}

TEST_F(Growth, AnOpenHuntFillsItselfAnewWhenTheNextOneBegins) {
    const std::string page = "UI_2026XunbaoWindow/Panel/", prize = page + "XianshiPanel/Name/Text";
    open("2,5000", ETabEnum::tapGate);
    PanelHelper::Instance().ShowPanel("UI_2026XunbaoWindow");
    pass(0.6);
    const std::string before = read(prize);
    tap(page + "XianshiPanel/TenButton");
    wait(page + "BuyPanel");
    const auto left = limitedtime_treasurehunt_Vo().endTs() - UserProxy::GetCurrentUnixTimeStamp();
    servers->order("clock?seconds=" + std::to_string(left + 1));
    SystemProxy::Instance().Heartbeat({});
    settle();
    pass(0.5);
    EXPECT_FALSE(find(page + "BuyPanel")) << "it was asked for the treasures of before";
    EXPECT_NE(read(prize), before);
}

TEST_F(Growth, TheStandingHuntTakesGoldThenYuanbaoAndCelebratesInOrder) {
    const std::string cave = "UI_2026FabaoWindow/Panel/", card = cave + "ScrollView/Viewport/Content/TreasureCard:1/",
                      page = "UI_2026XunbaoWindow/Panel/", stars = "UI_2026ShengxingWindow/Panel/";
    open("", ETabEnum::tapFabao);
    const auto askForTen = [&] {
        pass(0.5);
        tap(page + "ChangzhuPanel/TenButton");
        EXPECT_EQ(read(page + "BuyPanel/Content"), "缺少10张普通宝牒，是否消耗30000金币购买?");
        tap(page + "BuyPanel/OKButton");
    };
    tap(card + "ClickImage");
    tap(cave + "FabaoInfoPanel/GetButton");
    tap(page + "TapPanel/ChangzhuButton");
    askForTen();
    tap("UI_2026ExchangeWindow/Panel/CashPanel/CloseButton"); // neither is enough

    signIn("1," + std::to_string(29500 - player.baseInfo.gold) + ";2,500");
    const int cash = player.baseInfo.cash;
    askForTen();
    waitText("金币不足,是否消耗500元宝补足?");
    pass(0.3);
    tapText("确定");
    settle();
    EXPECT_EQ(player.baseInfo.cash, cash - 500);

    int gained = 0;
    for (const auto& [type, treasure] : player.store.fabao_star) gained += treasure.star - 1;
    ASSERT_GT(gained, 0) << "ten draws among five treasures";
    EXPECT_FALSE(find("UI_UnlockFabaoWindow"));
    tap("UI_GetRewardWindow/Panel/ClickImage");
    for (std::size_t i = 0; i < player.store.fabao_star.size(); ++i) {
        EXPECT_FALSE(find("UI_2026ShengxingWindow"));
        tap("UI_UnlockFabaoWindow/Panel/ClickImage");
    }
    for (int i = 0; i < gained; ++i) {
        pass(0.7);
        picture("growth_hunt_star");
        tap(stars + "ClickImage");
    }
    EXPECT_FALSE(find("UI_2026ShengxingWindow"));
    tap(page + "TapPanel/CloseButton");
    EXPECT_FALSE(find(card + "RoleGrey")) << "the page below knows what was won";
}

TEST_F(Growth, TheHuntSeesGoldThatComesAfterItsExchangeWasClosed) {
    const std::string standing = "UI_2026XunbaoWindow/Panel/ChangzhuPanel/", exchange = "UI_2026ExchangeWindow/Panel/";
    open("2,500", ETabEnum::tapFabao);
    UI_2026XunbaoWindow::OpenPermanent();
    pass(0.6);
    tap(standing + "gold");
    pass(0.6);
    servers->holdBackAnswers([&] {
        tap(exchange + "GoldPanel/Box0/BuyButton");
        tap(exchange + "ClickImage");
    });
    EXPECT_EQ(read(standing + "SelfNum1"), std::to_string(player.baseInfo.gold));
}

TEST_F(Growth, AHuntWithoutAFeaturedTreasureShowsNone) {
    const std::string limited = "UI_2026XunbaoWindow/Panel/XianshiPanel/";
    open("", ETabEnum::tapFabao);
    PanelHelper::Instance().ShowPanel("UI_2026XunbaoWindow");
    EXPECT_TRUE(find(limited + "IconImage"));
    const_cast<sm_limitedtime_treasurehunt*>(limitedtime_treasurehunt_Vo().mo())->up_fabao = {};
    settle(); // the answer fills it anew
    EXPECT_FALSE(find(limited + "IconImage") || find(limited + "Name"));
}

TEST_F(Growth, AStarThatWaitsAlreadyIsCelebratedOnce) {
    open("10701,1", ETabEnum::tapFabao);
    Ins_FaBao treasure = player.store.fabao_star.begin()->second;
    PanelHelper::Instance().ShowPanel("UI_2026ShengxingWindow", [&](Object& window) {
        for (const int star : {2, 3, 3}) {
            treasure.star = star;
            window.get<UI_2026ShengxingWindow>()->Init(treasure);
        }
    });
    for (int star = 2; star <= 3; ++star) {
        pass(0.7);
        tap("UI_2026ShengxingWindow/Panel/ClickImage");
    }
    EXPECT_FALSE(find("UI_2026ShengxingWindow"));
}

TEST_F(Growth, GoldCanBeHadForYuanbao) {
    const std::string page = "UI_2026ExchangeWindow/Panel/";
    open("2,500", ETabEnum::tapGate);
    tap("UI_TopMessageWindow/Panel/TopPanel/Gold/AddButton");
    pass(0.5);
    picture("growth_exchange");
    const int gold = player.baseInfo.gold;
    tap(page + "GoldPanel/Box0/BuyButton");
    settle();
    EXPECT_EQ(player.baseInfo.gold, gold + 2000);
    pass(3);
    tap("UI_GetRewardWindow/Panel/ClickImage");
    tap(page + "ClickImage");
    tap("UI_TopMessageWindow/Panel/TopPanel/Yuanbao/AddButton");
    pass(0.5);
    picture("growth_exchange_yuanbao");
}
