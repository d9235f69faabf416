#include "play.h"

#include "config/store.h"
#include "core/events/event_manager.h"
#include "core/formats/compress.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/user_proxy.h"
#include "shell/resources/bundle.h"
#include "start/scenes.h"
#include "support/test_day.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/main/home/top_bar_window.h"

#include <fstream>
#include <iterator>

using namespace Driver;

static const std::string top = "UI_TopMessageWindow/Panel/TopPanel/",
                         tabs = "UI_BottomTabWindow/Panel/BottomPanel/Buttons/";

// The bars of the main scene with a player of the sample game.
class Bars : public PlayTest {
protected:
    Player& player = UserProxy::player;

    void SetUp() override {
        PlayTest::SetUp();
        if (!GameConfigData::IsReady()) {
            std::ifstream file(testGameFile(), std::ios::binary);
            const std::string packed(std::istreambuf_iterator<char>(file), {});
            GameConfigData::InitMsgp(CompressUtil::GZipDecode(packed));
        }
        player = {};
        defineScenes();
        MainScene::chooseTab = ETabEnum::tapQiling; // the stage map would ask a server
        Scenes::load("2Main");
        wait("UI_BottomTabWindow/Panel");
    }
    void TearDown() override {
        PlayTest::TearDown();
        player = {};
        MainScene::chooseTab = ETabEnum::tapGate;
    }

    float experience() const { return Driver::find(top + "Role/BGImage/SliderImage")->get<Image>()->amount; }
};

TEST_F(Bars, TheTopOneFollowsWhatThePlayerHas) {
    EXPECT_EQ(experience(), 0) << "there is no limit yet";
    player.baseInfo.gold = 12345;
    player.baseInfo.cash = 678;
    player.baseInfo.level = 9;
    player.baseInfo.xp = 30;
    player.baseInfo.maxXp = 120;
    pass(0.6);
    EXPECT_EQ(read(top + "Gold/Num"), "12345");
    EXPECT_EQ(read(top + "Yuanbao/Num"), "678");
    EXPECT_EQ(read(top + "Role/LVText"), "9");
    EXPECT_EQ(experience(), 0.25f);

    UI_TopMessageWindow& bar = *UI_TopMessageWindow::Instance;
    bar.SetTopMessageType(TopMessageType::LingLi);
    for (const int count : {7, 0, 7}) {
        player.store.items.erase(6);
        if (count) player.store.items[6] = count;
        pass(0.6);
        EXPECT_EQ(read(top + "Lingzhi/Num"), std::to_string(count));
    }
    EXPECT_FALSE(Driver::find(top + "Tili"));
    bar.Jiandan();
    EXPECT_FALSE(Driver::find(top + "Role"));
    bar.Fuza();
    EXPECT_TRUE(Driver::find(top + "Role"));
}

TEST_F(Bars, WhatWasReceivedFliesIn) {
    UI_TopMessageWindow& bar = *UI_TopMessageWindow::Instance;
    bar.ResetBeibao();
    for (int slot = 1; slot <= 10; ++slot) bar.SetBeibaoEffect(slot, "gem_red");
    bar.GetBeibaoEffect();
    bar.GetGoldEffect();
    bar.GetYuanbaoEffect();
    bar.GetTiliEffect();
    pass(0.4);
    picture("bars_effects");
    EXPECT_TRUE(Driver::find("UI_TopMessageWindow/Panel/ItemPanel/beibao/9"));

    EventManager::Fire(FightPowerChangedEvent{{}, 1000, 900});
    pass(0.1);
    EXPECT_FALSE(Driver::find("UI_PowerUpWindow/Panel/bg"));
    EventManager::Fire(FightPowerChangedEvent{{}, 1000, 1200});
    wait("UI_PowerUpWindow/Panel/bg");
}

TEST_F(Bars, EachTabHasItsWindow) {
    for (const std::string window : {"UI_ChallengeWindow", "UI_2026FabaoWindow"}) {
        if (Templates::exists(window)) continue;
        const std::string text = "window " + window + " order=page";
        Files::write("Res/" + window + ".bundle", Bundle{window, {{window + ".window", text}}}.packed());
        Templates::provide(window, text);
    }
    UI_BottomTabWindow& bar = *UI_BottomTabWindow::Instance;
    bar.Refresh();
    EXPECT_TRUE(Driver::find(tabs + "ShopButton/Lock"));
    EXPECT_FALSE(Driver::find(tabs + "FabaoButton/Lock"));
    tap(tabs + "FabaoButton");
    wait("UI_2026FabaoWindow");
    EXPECT_TRUE(Driver::find(tabs + "FabaoButton/ActiveImage"));
    EXPECT_FALSE(Driver::find(tabs + "GateButton/ActiveImage"));
    EXPECT_EQ(MainScene::chooseTab, ETabEnum::tapFabao);

    // From code, locked ones open too, and the challenges open where the caller says.
    MainScene::subWindow = eChallengeSubWindow::ZhuXian;
    bar.TabClick(ETabEnum::tapChallenge);
    wait("UI_ChallengeWindow");
    gone("UI_2026FabaoWindow");
    EXPECT_EQ(MainScene::subWindow, eChallengeSubWindow::ZhuXian);
    bar.TabClick(ETabEnum(9));
    gone("UI_ChallengeWindow");
    EXPECT_EQ(MainScene::subWindow, eChallengeSubWindow::None);
    EXPECT_EQ(MainScene::chooseTab, ETabEnum::tapGate);
}
