#include "battle/stage/stage_fixture.h"

#include "engine/clock.h"
#include "engine/files/files.h"
#include "shell/windows/panel_helper.h"

#include <filesystem>
#include <fstream>

// Death with revives left, and a server that takes the payment or does not.

class UI_ResurrectionWindow : public Component, public ReviveOffer {
public:
    // Static because the panel code makes the window, so a test has no object of it at hand.
    // SetUp() empties the prices; the callbacks are overwritten by the next Show().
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
// Makes the class known under the name that the .window file written in SetUp() asks for.
COMPONENT(UI_ResurrectionWindow)

class ReviveTest : public StageTest, protected FightServer {
protected:
    bool takesMoney = true;
    int bills = 0;

    void SetUp() override {
        StageTest::SetUp();
        const std::string folder = testing::TempDir() + "revive_test";
        std::filesystem::create_directories(folder + "/windows");
        std::ofstream(folder + "/windows/UI_ResurrectionWindow.window") << "window UI_ResurrectionWindow\n";
        // Has to come after StageTest::SetUp(), which sets the game folders anew.
        Files::addGameFolder(folder);
        FightServer::current = this;
        UI_ResurrectionWindow::prices.clear();
        gate.reliveLimit = 2;
    }
    void TearDown() override {
        FightServer::current = nullptr;
        StageTest::TearDown();
    }

    // The stage hears of both at once.
    void fallWithTheBoss() {
        enter(bossRow(2001, 500));
        takeTold();
        BattleEventAcceptor::ReceiveECSEvent(eBattleEventType::Hp, -5000, 0);
        BattleEventAcceptor::ReceiveECSKillMonster(2001, 1, 6012, true, 0);
        // All three reports arrive before the next frame, so the death and the end of the boss are
        // dealt with together.
        BattleEventAcceptor::ReceiveECSEvent(eBattleEventType::BossHp, 0, 0);
        pass(3);
    }

    void FightSettle(const FightReport&, std::function<void(const ::FightSettle&)>, Failure failed) override {
        failed(true);
    }
    void GateTowerChallengeRewards(int, int, int, Action done, Failure) override { done(); }
    void PassMainTZ(int, int, int, int, Action done, Failure) override { done(); }
    void ReliveCost(int, Action done, Action failed) override {
        ++bills;
        takesMoney ? done() : failed();
    }
    void PvPmatchOnePlayer(std::function<void(const Player&)>, Action failed) override { failed(); }
};

TEST_F(ReviveTest, EachReviveCostsMoreAndThenNoneIsLeft) {
    enter();
    manager().AddHp(-5000);
    // The battle stands still while the window is open. Later blows and heals must neither open a
    // second window nor bring the hero back.
    EXPECT_EQ(Clock::timeScale(), 0);
    manager().AddHp(-5000);
    manager().AddHp(300);
    EXPECT_EQ(UI_ResurrectionWindow::prices, std::vector<std::string>{"50"}) << "what comes late changes nothing";
    UI_ResurrectionWindow::buy();
    // A paid revive restores all 1000 hit points, a free one half of them.
    EXPECT_EQ(fighter().hp, 1000);
    EXPECT_EQ(Clock::timeScale(), 1);

    takesMoney = false;
    manager().AddHp(-5000);
    UI_ResurrectionWindow::buy();
    // The refused payment uses up no revive: the window comes again with the same second price.
    EXPECT_EQ(UI_ResurrectionWindow::prices, (std::vector<std::string>{"50", "100", "100"})) << "asked again";
    UI_ResurrectionWindow::free();
    EXPECT_EQ(fighter().hp, 500);
    manager().AddHp(-5000);
    // Two revives were used and reliveLimit is 2, so this death is final.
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

TEST_F(ReviveTest, NobodyPaysForAFightThatIsWon) {
    waves = {bossWaveRow(1, 2001)};
    fallWithTheBoss();
    EXPECT_EQ(takeTold(), "no boss; won; ");
    // The boss was the last one, so the victory closes the offer.
    EXPECT_FALSE(PanelHelper::Instance().GetPanelShowState("UI_ResurrectionWindow"));
    SSR::Clear(); // as the result does
    // Callbacks kept from the closed window may still be called. They must neither charge the
    // player nor save the fight that the result has just cleared.
    UI_ResurrectionWindow::buy();
    UI_ResurrectionWindow::free();
    EXPECT_EQ(bills, 0);
    EXPECT_FALSE(SSR::Exist()) << "nor does it begin again at the next start";
}

TEST_F(ReviveTest, TheNextWaveWaitsForWhoFellWithABoss) {
    waves = {bossWaveRow(1, 2001), waveRow(2)};
    fallWithTheBoss();
    // Three seconds have passed, yet the wave has not changed, because time stands still until the
    // hero is back.
    EXPECT_EQ(wave(), 1);
    EXPECT_EQ(Clock::timeScale(), 0);
    UI_ResurrectionWindow::free();
    EXPECT_EQ(wave(), 2);
    // The snapshot is written with the revived hero, so a new start would go on from 500 hit
    // points.
    EXPECT_EQ(SSR::Value().hp, 500);
}

TEST_F(ReviveTest, WithoutAPriceTheFreeReviveIsLeft) {
    gate.reliveLimit = 3;
    enter();
    // Relive_cost lists two prices, 50 and 100. The third revive is allowed by the limit but has
    // no price, so the window gets no callback to buy.
    fighter().reliveNum = 2;
    manager().AddHp(-5000);
    ASSERT_TRUE(GateManager::startFight());
    EXPECT_FALSE(UI_ResurrectionWindow::buy);
    UI_ResurrectionWindow::free();
    EXPECT_EQ(fighter().hp, 500);
}
