#include "play.h"

#include "engine/clock.h"
#include "engine/scene/object.h"
#include "shell/windows/click.h"
#include "shell/windows/panel_helper.h"

#include <set>
#include <string>

using namespace Driver;

// The window in which the wheel of the boxes is tried out.
class WheelTrial : public PlayTest {
protected:
    const std::string window = "UI_TestWindowtest3", panel = window + "/Panel";

    void SetUp() override {
        PlayTest::SetUp();
        useClickListeners();
        ASSERT_TRUE(PanelHelper::Instance().ShowPanel(window));
    }

    std::set<int> cellsWith(const char* mark) const {
        std::set<int> cells;
        int number = 0;
        for (const Object* cell : find(panel + "/ChouJiang")->children()) {
            if (cell->find(mark)->active()) cells.insert(number);
            ++number;
        }
        return cells;
    }
};

TEST_F(WheelTrial, TheLightStopsOnThreeCellsInTurnAndCanRunAgain) {
    pass(0.5);
    picture("wheel_trial_rest");
    for (int draw = 0; draw < 2; ++draw) {
        tap(panel + "/Button");
        pass(1);
        EXPECT_TRUE(cellsWith("Active").empty()) << "it sets out after three seconds";
        picture("wheel_trial_shine");
        std::size_t won = 0;
        for (const std::size_t next : {1, 2, 3}) {
            waitUntil([&] { return (won = cellsWith("Reward").size()) >= next; }, "for the next prize");
            EXPECT_EQ(won, next);
            const std::string counted = read(panel + "/RollText/NumText");
            picture("wheel_trial_" + std::to_string(next));
            pass(0.5);
            EXPECT_EQ(counted == read(panel + "/RollText/NumText"), next == 3) << "it counts until the draw ends";
        }
        const std::set<int> light = cellsWith("Active");
        pass(3);
        EXPECT_EQ(cellsWith("Active"), light);
    }
}

TEST_F(WheelTrial, APauseHoldsItAndAResetOrClosingEndsTheDraw) {
    tap(panel + "/Button");
    pass(4);
    const std::string counted = read(panel + "/RollText/NumText");
    EXPECT_NE(counted, "0");
    Clock::setTimeScale(0);
    pass(2);
    EXPECT_EQ(read(panel + "/RollText/NumText"), counted);
    Clock::setTimeScale(1);
    for (const double later : {0., 1.}) { // in the midst of a draw, and before its light sets out
        tap(panel + "/Button");
        pass(later);
        tap(panel + "/ResetButton");
        pass(5);
        EXPECT_EQ(read(panel + "/RollText/NumText"), "0") << later;
        EXPECT_TRUE(cellsWith("Active").empty()) << later;
    }
    tap(panel + "/Button");
    pass(4);
    tap(panel + "/CloseButton");
    PanelHelper::Instance().ShowPanel(window);
    pass(1);
    EXPECT_EQ(read(panel + "/RollText/NumText"), "0") << "closing it ends the draw too";
}
