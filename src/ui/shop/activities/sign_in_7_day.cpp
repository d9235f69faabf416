/*
 * Shows the days through the base class, and above them a row of boxes with a bar each. A tap on a
 * reached box claims through one request that names no box, then the row is redrawn; a tap on an
 * earlier one opens a window with its contents.
 */
#include "core/texts/time_texts.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/user_proxy.h"
#include "services/activities/active_proc.h"
#include "shell/windows/pieces.h"
#include "ui/common/box_contents_window.h"
#include "ui/common/celebrations.h"
#include "ui/common/show_reward_panel.h"
#include "ui/shop/activities/sign_in_days.h"

#include <algorithm>

namespace {

// The activity hub's tab of the sign-in: seven days, and boxes for all the days on which the player has signed in.
class SignIn7Day : public SignInDays {
public:
    void ShowRewardListWindow(Vec2 worldPosition, const std::vector<ItemVo>& rewards) const {
        find<ShowRewardPanel>("ShowRewardPanel").Open(worldPosition, rewards, true);
    }

private:
    void shown() override;

    void SetHuoyuedu();
    void openBoxes();
};
COMPONENT(SignIn7Day)

}

void SignIn7Day::shown() {
    showDays(true);
    text("TimerText", "剩余:" + timeLeft(Day7_SignUI().endTs() - UserProxy::GetCurrentUnixTimeStamp(), "hm"));
    SetHuoyuedu();
}

void SignIn7Day::SetHuoyuedu() {
    const Day7_SignUI view;
    text("Top/Huoyuedu/Num", std::to_string(view.day7_accumulate()) + "天");
    // Boxes and bars are matched to the milestones by their order in the list, from 0. The layout
    // needs a Box and a bar for each, as nothing is skipped here.
    int number = 0;
    for (const Day7_SignUI::active_accumulate& milestone : view.accumulateList()) {
        const std::string place = std::to_string(number++);
        const Widget& box = find<Widget>("Top/Box" + place);
        // A taken box is open and no longer takes taps. Until then it is closed, with a mark once
        // it is reached.
        const bool isReached = milestone.isCanReceived(), isTaken = milestone.isReceived();
        box.show("Close", !isTaken);
        box.show("Open", isTaken);
        box.show("Tips", isReached && !isTaken);
        box.show("ClickImage", !isTaken);
        box.text("NumText", std::to_string(milestone.day) + "日");
        // A progress of 1.4 fills the bar to 1, and a negative one leaves it empty.
        find<Image>("Top/jindutiao/" + place).amount = std::clamp(milestone.progress, 0.f, 1.f);
        // Capturing by value copies the milestone, which the handler needs after the list is gone.
        // isReached is copied as well, so it holds only until the next redraw.
        box.onClick("ClickImage", [=, this, anchor = &box.find<Widget>("ClickImage").object()] {
            if (isReached) return openBoxes();
            PanelHelper::Instance().ShowPanel("UI_IncludeItemsWindow",
                [=](Object& window) { window.get<UI_IncludeItemsWindow>()->Init(milestone.price(), anchor); });
        });
    }
}

void SignIn7Day::openBoxes() {
    ActiveProc::Instance().Day7_AccumulateDrawReward_All(whileAlive([this](const std::vector<ItemVo>& won) {
        showRewards(won);
        SetHuoyuedu();
    }));
}
