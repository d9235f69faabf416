#include "battle/stage/stage_fixture.h"

#include "engine/clock.h"
#include "engine/files/files.h"

#include <filesystem>
#include <fstream>

// Death with revives left, and a server that takes the payment or does not.

class UI_ResurrectionWindow : public Component, public ReviveOffer {
public:
    static inline std::vector<std::string> prices;
    static inline BattleScreen::Action cancel, buy, free;

    void Show(const std::string& price, BattleScreen::Action callcancel, BattleScreen::Action callbuy,
        BattleScreen::Action callfree) override {
        prices.push_back(price);
        cancel = callcancel;
        buy = callbuy;
        free = callfree;
    }
};
COMPONENT(UI_ResurrectionWindow)

class ReviveTest : public StageTest, protected FightServer {
protected:
    bool takesMoney = true;

    void SetUp() override {
        StageTest::SetUp();
        const std::string folder = testing::TempDir() + "revive_test";
        std::filesystem::create_directories(folder + "/windows");
        std::ofstream(folder + "/windows/UI_ResurrectionWindow.window") << "window UI_ResurrectionWindow\n";
        Files::addGameFolder(folder);
        FightServer::current = this;
        UI_ResurrectionWindow::prices.clear();
        gate.reliveLimit = 2;
    }
    void TearDown() override {
        FightServer::current = nullptr;
        StageTest::TearDown();
    }

    void FightSettle(const FightReport&, std::function<void(const ::FightSettle&)>, Action failed) override {
        failed();
    }
    void GateTowerChallengeRewards(int, int, int, Action done, Action) override { done(); }
    void PassMainTZ(int, int, int, int, Action done, Action) override { done(); }
    void ReliveCost(int, Action done, Action failed) override { takesMoney ? done() : failed(); }
    void PvPmatchOnePlayer(std::function<void(const Player&)>, Action failed) override { failed(); }
};

TEST_F(ReviveTest, EachReviveCostsMoreAndThenNoneIsLeft) {
    enter();
    manager().AddHp(-5000);
    EXPECT_EQ(Clock::timeScale(), 0);
    manager().AddHp(-5000);
    manager().AddHp(300);
    EXPECT_EQ(UI_ResurrectionWindow::prices, std::vector<std::string>{"50"}) << "what comes late changes nothing";
    UI_ResurrectionWindow::buy();
    EXPECT_EQ(fighter().hp, 1000);
    EXPECT_EQ(Clock::timeScale(), 1);

    takesMoney = false;
    manager().AddHp(-5000);
    UI_ResurrectionWindow::buy();
    EXPECT_EQ(UI_ResurrectionWindow::prices, (std::vector<std::string>{"50", "100", "100"})) << "asked again";
    UI_ResurrectionWindow::free();
    EXPECT_EQ(fighter().hp, 500);
    manager().AddHp(-5000);
    EXPECT_FALSE(GateManager::startFight());
}

TEST_F(ReviveTest, WhoGivesUpHasLost) {
    enter();
    takeTold();
    manager().AddHp(-5000);
    UI_ResurrectionWindow::cancel();
    pass(1);
    EXPECT_EQ(takeTold(), "lost; ");
}
