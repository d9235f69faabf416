#include "signed_in_play.h"

#include "services/store_proxy.h"
#include "ui/main/ui_bottom_tab_window.h"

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
    tap(page + "FabaoInfoPanel/XiexiaButton");
    settle();
    EXPECT_EQ(player.store.fabao_equip_zhudong.get(3), 0);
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
    tap(page + "FaShuShuScrollView/Viewport/Content/SpellSlot:1/IconBG");
    pass(0.5);
    picture("growth_book_skill");
    tap(page + "SkillInfoPanel/btn_Close");
    tap(page + "FaShuShuScrollView/Viewport/btn_FengYin");
    pass(0.5);
    picture("growth_seals");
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
    open("50102,90;1,5000", ETabEnum::tapEquip);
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
    tap(page + "ShengxingPanel/ShengxingButton");
    settle();
    EXPECT_EQ(player.heros.CurrentHeroId, 202);
    pass(0.3);
    picture("growth_hero_risen");
    pass(1.5);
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

TEST_F(Growth, ThePlayerTakesAnotherNameAndPortrait) {
    const std::string page = "UI_RoleInfoWindow/Panel/", rename = page + "RenamePanel/";
    open("2,500", ETabEnum::tapGate);
    tap("UI_TopMessageWindow/Panel/TopPanel/Role/ClickImage");
    pass(0.5);
    picture("growth_profile");
    type(page + "InputField", "TAOHUA");
    tap(page + "DuihuanButton");
    waitText("兑换成功");
    EXPECT_EQ(player.privateState.redTip_Mail, 1);
    tap(page + "RenameButton");
    pass(0.5);
    EXPECT_EQ(read(rename + "CostText"), "本次改名免费");
    tap(rename + "RenameButton");
    waitText("输入名称不能为空！");
    type(rename + "InputField", "桃小夭");
    picture("growth_rename");
    pass(0.5);
    tap(rename + "RenameButton");
    settle();
    EXPECT_EQ(player.baseInfo.name, "桃小夭");
    EXPECT_EQ(read("UI_TopMessageWindow/Panel/TopPanel/Role/RoleName"), "桃小夭");
    tap(page + "RenameButton"); // a name is kept for a while
    pass(0.5);
    EXPECT_EQ(find(rename + "RenameButton"), nullptr);
    picture("growth_rename_wait");
    tap(rename + "CloseButton");
    tap(page + "Role/RoleIcon");
    pass(0.5);
    tap(page + "ChangImgPanel/ScrollView/Viewport/Content/Prefab:3/ClickImage");
    pass(0.5);
    picture("growth_portraits");
    tap(page + "ChangImgPanel/OKButton");
    settle();
    EXPECT_EQ(player.baseInfo.headImg, "gulouIcon");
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
