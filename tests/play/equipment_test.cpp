#include "signed_in_play.h"

#include "engine/scene/scene.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/rules/gem_set.h"
#include "services/growth/store_proxy.h"
#include "ui/common/item_info_window.h"
#include "ui/growth/equipment/equipment_window.h"
#include "ui/main/home/tab_bar_window.h"

using namespace Driver;

static const std::string tab = "UI_BottomTabWindow/Panel/BottomPanel/Buttons/EquipButton",
                         page = "UI_EquipmentNewWindow/Panel/", list = page + "ScrollView/Viewport/Content/",
                         detail = page + "EquipInfoPanel/", buttons = detail + "UpgradePanel/ButtonPanel/",
                         recycle = page + "HuishouPanel/", compose = "UI_EquipmentComposeWindow/Panel/",
                         composeList = compose + "ScrollView/Viewport/Content/";

// The equipment tab of a player with some pieces.
class Equipment : public SignedInPlay {
protected:
    void SetUp() override {
        SignedInPlay::SetUp();
        MainScene::chooseTab = ETabEnum::tapGate;
    }

    // A tap that asks the server for something.
    static void order(const std::string& path) {
        tap(path);
        settle();
    }

    static void enter() {
        enterMainScene();
        pass(0.5);
    }

    void openPage(const std::string& belongings) {
        signIn(belongings);
        UserProxy::Instance().CompleteNewbieGuide(4, true); // who has found the way needs no guide
        settle();
        enter();
        tap(tab);
        wait(page + "ScrollView");
        pass(0.5);
    }
};

TEST_F(Equipment, TheGuideLeadsANewPlayerToTheFirstPiece) {
    signIn("1101001,1");
    enter();
    const int power = player.FightPower();
    waitText("空手打妖怪");
    for (const std::string& step : {tab, list + "0/ClickImage", buttons + "WearButton"}) {
        tap(step);
        pass(1.5);
        picture("equip_guide");
    }
    EXPECT_GT(player.FightPower(), power);
}

TEST_F(Equipment, APieceIsWornRaisedAndGivenBack) {
    openPage("1,900000;103,900;1304001,1;1101001,50");
    picture("equip_page");
    const int bare = player.FightPower(), gold = player.baseInfo.gold;
    tap(list + "0/ClickImage");
    order(buttons + "WearButton");
    gone(detail + "TitleText");
    const int worn = player.FightPower();
    EXPECT_GT(worn, bare);
    EXPECT_TRUE(find(list + "0/Already"));

    const std::string glove = page + "EquipmentPanel/EquipItem3/";
    EXPECT_TRUE(find(glove + "Tips"));
    tap(glove + "ItemPrefab/ClickImage");
    order(buttons + "UpgradeButton");
    EXPECT_EQ(read(detail + "LVText"), "等级:2/30");
    pass(0.25);
    picture("equip_raised");
    const int raised = player.FightPower();
    EXPECT_GT(raised, worn);
    pass(0.5);
    order(buttons + "OnekeyButton");
    EXPECT_EQ(read(detail + "LVText"), "等级:30/30");
    EXPECT_FALSE(find(buttons + "UpgradeButton")) << "it cannot rise any higher";
    EXPECT_FALSE(find(glove + "Tips"));
    EXPECT_GT(player.FightPower(), raised);

    tap(detail + "HuishouButton");
    pass(0.5);
    picture("equip_given_back");
    tap(recycle + "TapJiangpinButton");
    EXPECT_TRUE(find(recycle + "JiangpinPanel/WaringText"));
    tap(recycle + "TapJiangjiButton");
    order(recycle + "JiangjiPanel/JiangjiButton");
    wait("UI_GetRewardWindow/Panel/ClickImage");
    picture("equip_reward");
    tap("UI_GetRewardWindow/Panel/ClickImage");
    EXPECT_EQ(read(detail + "LVText"), "等级:1/30");
    EXPECT_EQ(player.baseInfo.gold, gold);
    EXPECT_EQ(player.store.GetItemNum(103), 900);

    order(buttons + "UnWearButton");
    gone(detail + "TitleText");
    EXPECT_EQ(player.FightPower(), bare);
    EXPECT_FALSE(find(glove + "ItemPrefab"));
    tap(list + "1/ClickImage");
    EXPECT_FALSE(find(detail + "shengji")) << "this one has not risen";
}

TEST_F(Equipment, FourPiecesMakeASuit) {
    signIn("1101001,1;1201001,1;1304001,1;1404001,1");
    for (const auto& [uid, piece] : player.store.equip) StoreProxy::Instance().Equiped(uid);
    settle();
    enter();
    tap(tab);
    wait(page + "Suit/1");
    pass(0.5);
    picture("equip_suit");
    EXPECT_TRUE(find(list + "0/Tips"));
    tap("UI_BottomTabWindow/Panel/BottomPanel/Buttons/GateButton");
    pass(0.5);
    settle();
    tap(tab);
    EXPECT_FALSE(find(list + "0/Tips")) << "what was looked at is no longer new";
}

TEST_F(Equipment, ManyPiecesNeedFewCells) {
    openPage("1101001,199;1304001,1");
    EXPECT_TRUE(find(page + "ScrollView/Viewport/EndArrow"));
    order(list + "1/ClickImage");
    tap(detail + "ClickImage");
    wheel(page + "ScrollView", -200);
    wait(list + "199");
    EXPECT_FALSE(find(list + "0"));
    EXPECT_FALSE(find(page + "ScrollView/Viewport/EndArrow"));
    pass(0.2);
    picture("equip_list_end");
    EXPECT_LT(Scenes::find(page + "ScrollView/Viewport/Content")->children().size(), 40u);
    wheel(page + "ScrollView", 200);
    wait(list + "0/Tips");
    EXPECT_FALSE(find(list + "1/Tips")) << "it was looked at, whichever cell shows it now";
    wheel(page + "ScrollView", -200);
    tap(page + "Shaixuan");
    tapText("按部位");
    tap(list + "199/ClickImage");
    EXPECT_EQ(read(detail + "TitleText"), "史诗竹溪布手套") << "gloves come after weapons";
}

// Cells of the list are named alike; the third visible one is the third piece.
static std::string choice(int number) { return composeList + "Prefab:" + std::to_string(number) + "/ClickImage"; }

TEST_F(Equipment, ABetterPieceIsComposedOfOthers) {
    openPage("1304001,4;1404001,1;900403,1;1101001,9");
    tap(page + "HechengButton");
    pass(0.5);
    tap(choice(1));
    EXPECT_EQ(read(compose + "InfoPanel/0/newText"), "35");
    picture("equip_compose");
    tap(compose + "btn_Hecheng"); // deaf until the material is there
    tap(choice(2));
    tap(choice(3)); // one is enough
    pass(0.5);
    picture("equip_compose_ready");

    servers->order("refuse?cmd=6417");
    order(compose + "btn_Hecheng");
    pass(0.6);
    EXPECT_EQ(player.store.equip.size(), 14u);
    order(compose + "btn_Hecheng"); // a refusal is not the end
    pass(0.4);
    picture("equip_composing");
    wait(compose + "InfoPanel/Hint");
    EXPECT_EQ(player.store.GetItemNum(900403), 0) << "the item has stood for a piece";
    EXPECT_EQ(read(composeList + "Prefab:1/LevelNum"), "+1");

    order(compose + "btn_OneKeyHecheng");
    pass(0.5);
    picture("equip_composed_all");
    tap(compose + "GetRewardPanel/ScrollView/Viewport/Content/GemPrefab:1/ClickImage");
    wait("UI_EquipmentInfoWindow/Panel/ItemPanel");
    pass(0.3);
    picture("equip_explained");
    tap("UI_EquipmentInfoWindow/Panel/ItemPanel");
    tap(compose + "GetRewardPanel/Text");
    order(compose + "btn_OneKeyHecheng");
    waitText("没有可一键合成的装备！");
    tap(compose + "btn_Back");
    gone("UI_EquipmentComposeWindow");

    tap(list + "0/ClickImage");
    EXPECT_EQ(read(detail + "TitleText"), "史诗竹溪布手套+1");
    tap(detail + "HuishouButton");
    tap(recycle + "TapJiangpinButton");
    order(recycle + "JiangpinPanel/JiangjiButton");
    EXPECT_EQ(read(detail + "TitleText"), "史诗竹溪布手套");
    EXPECT_EQ(player.store.GetItemNum(900403), 1);
}

TEST_F(Equipment, ComposingGoesOnWhenItsWindowIsLeft) {
    openPage("1101001,3;1203001,3");
    tap(page + "HechengButton");
    pass(0.5);
    tap(choice(4));
    picture("equip_compose_black");
    pass(0.5);
    tap(choice(1));
    pass(0.5);
    for (const int cell : {1, 2, 3}) tap(choice(cell));
    picture("equip_compose_blue");
    pass(0.5);
    tap(choice(2)); // taken out again
    EXPECT_FALSE(find(compose + "EquipmentPanel/EquipItem3/ItemPrefab"));
    EXPECT_TRUE(find(compose + "EquipmentPanel/EquipItem4/ItemPrefab"));
    EXPECT_TRUE(find(compose + "btn_Hecheng")->get<Group>()->grey);
    pass(0.5);
    tap(choice(2));
    order(compose + "btn_Hecheng");
    tap(compose + "btn_Back");
    pass(0.1);
    EXPECT_TRUE(find(list + "3"));
    EXPECT_FALSE(find(list + "4")) << "three have become one";
}

TEST_F(Equipment, ALostComposeIsSentOnce) {
    const std::string network = "UI_NetWorkErrorWindow/Panel/";
    const auto composeInVain = [&] {
        for (const int cell : {1, 2, 3}) tap(choice(cell));
        servers->order("status?cmd=6417");
        order(compose + "btn_Hecheng");
        wait(network + "OKButton");
        pass(0.6);
    };
    openPage("1101001,6");
    tap(page + "HechengButton");
    pass(0.5);
    composeInVain();
    servers->holdBackAnswers([&] {
        tap(network + "OKButton");
        tap(compose + "btn_Hecheng");
    });
    pass(0.5);
    EXPECT_FALSE(find("UI_TipsWindow/ParentPanel/FloatWaringPrefab")) << "the refusal of a second one";
    wait(compose + "InfoPanel/Hint");
    EXPECT_EQ(player.store.equip.size(), 4u);

    composeInVain();
    tap(network + "CloseButton");
    tap(choice(1));
    EXPECT_TRUE(find(compose + "InfoPanel/Hint")) << "who gives it up may choose anew";
}

TEST_F(Equipment, ThreeGemsMakeABetterOne) {
    signIn("1104001,1;20101,7");
    Vo_Equip_GemSet weapon{&player, player.store.equip.begin()->first};
    ASSERT_TRUE(weapon.isHasCompose());
    std::vector<int> made, owned;
    StoreProxy::Instance().gemCompose(weapon.ComposeGemParas, [&](const std::vector<Ins_Gem>& gems) {
        for (const Ins_Gem& gem : gems) made.push_back(gem.typeId);
    });
    settle();
    for (const auto& [uid, gem] : player.store.gemStore) owned.push_back(gem.typeId);
    EXPECT_EQ(made, (std::vector{20201, 20201}));
    EXPECT_EQ(owned, (std::vector{20101, 20201, 20201}));
}

TEST_F(Equipment, TheTooltipCanShowAPieceInDetail) {
    const std::string panel = "UI_EquipmentInfoWindow/Panel/EquipInfoPanel/";
    openPage("1304001,1");
    PanelHelper::Instance().ShowPanel("UI_EquipmentInfoWindow", [&](Object& window) {
        window.get<UI_EquipmentInfoWindow>()->ShowEquipPanel(player.store.equip.begin()->second);
    });
    pass(0.5);
    picture("equip_tooltip_detail");
    for (const auto& [part, words] :
        {std::pair("TitleText", "史诗竹溪布手套"), {"LVText", "等级:1/30"}, {"Suit/Name", "竹溪(0/4)"},
            {"Gem/Content/GemPrefab:1/Content", "初始槽位:3个"}, {"Gem/Content/GemPrefab:2/Content", "可解锁槽位:2个"}})
        EXPECT_EQ(read(panel + part), words);
    EXPECT_FALSE(find(panel + "Quality/Content/SkillPrefab:1/Lock"));
    EXPECT_TRUE(find(panel + "Quality/Content/SkillPrefab:2/Lock"));
    tap(panel + "ClickImage");
    EXPECT_FALSE(find(panel + "TitleText"));
}

TEST_F(Equipment, WhatIsNewStaysSoWhenTheSceneEnds) {
    openPage("1101001,1");
    MainScene::chooseTab = ETabEnum::tapGate;
    enter();
    settle();
    EXPECT_TRUE(player.store.equip.begin()->second.isNew);
}

TEST_F(Equipment, WashingAGemShowsItsOutcomeOnlyAfterTheAnswer) {
    openPage("1304001,1;20101,2");
    UI_EquipmentNewWindow& window = *UI_EquipmentNewWindow::Instance;
    const Ins_Gem gem = player.store.gemStore.begin()->second;
    const Ins_Equip piece = player.store.equip.begin()->second;
    window.show("Panel/XilianPanel");
    window.XilianStr = "新的词条";
    const RoutineRef washing = window.run(window.StarXilian(gem));
    pass(5);
    EXPECT_TRUE(washing.running());
    window.overXilian = true;
    pass(0.2);
    EXPECT_EQ(read(page + "XilianPanel/ContentText"), "新的词条");
    window.hide("Panel/XilianPanel");

    window.SetEquipObjDataold(piece, window.find<Widget>("Panel/ScrollView/Viewport/Content/0"));
    window.ShowEquipInfoPanel(piece);
    window.ShowShuxingtongjiPanel(piece);
    wait(detail + "ShuxingtongjiPanel/NONE");
    picture("equip_gem_summary");
    tap(detail + "ShuxingtongjiPanel/CloseButton");
    window.ShowGetReward({gem});
    tap(detail + "GetRewardPanel/ScrollView/Viewport/Content/GemPrefab/ClickImage");
    EXPECT_EQ(read("UI_EquipmentInfoWindow/Panel/ItemPanel/MessageWindow/Parent/DescText"), gem.predicateDesc());
    picture("equip_gem_reward");
}

TEST_F(Equipment, TheBagTellsWhatIsInIt) {
    signIn("101,7;102,9;900403,3;20101,2");
    enter();
    const std::string bag = "UI_PacketageWindow/Panel/", name = bag + "InfoWindow/txt_InfoName";
    tap("UI_BaseMainWindow/Panel/BeiBao");
    EXPECT_EQ(read(name), "史诗护手胚");
    tap(bag + "ScrollView/Viewport/Content/ItemCell:4/ClickImage");
    EXPECT_NE(read(name), "史诗护手胚");
    pass(0.3);
    picture("bag");
    tap(bag + "ButtonsPanel/baoshi");
    EXPECT_FALSE(find(bag + "ScrollView/Viewport/Content/ItemCell:3"));
    EXPECT_TRUE(find(bag + "ScrollView/Viewport/Content/ItemCell:1/Select"));
    tap(bag + "Title/btn_Close");
    gone("UI_PacketageWindow");
}
