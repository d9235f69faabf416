// A skill box on the lucky train. No fight opens it yet: a skill box that is picked up opens the skill bag, and that is
// also what the reward window closes after skills. Whoever opens this one must close it.
#include "battle/stage/gate_manager.h"
#include "core/log_helper.h"
#include "ui/battle/boxes/box_prizes_window.h"
#include "ui/battle/boxes/box_wheel.h"
#include "ui/battle/fight/skill_cards.h"

namespace {

class UI_BattleSkillBoxWindow : public BoxWheel {
public:
    void Init() override {
        skillBox = GateManager::Instance().GetFightSkillBoxOpen();
        givegold = skillBox.gold;
        const std::size_t prizes = skillBox.prizeList.size();
        if (!hasOwnDraw(prizes)) LogHelper::LogError("奖励列表出现错误  : " + std::to_string(prizes));
        begin(skillBox.boxList.size(), prizes);
        if (prizes == 1) logPrize(skillBox.prizeList[0].typeId);
    }

    void LateReward() override {
        BoxWheel::LateReward();
        handOver(
            [this](UI_BattleGetRewardWindow& window, const auto& places) { window.Init(skillBox.prizeList, places); });
    }

private:
    void showOffer(const std::string& cell, std::size_t offer) const override {
        showSkill(cell, skillBox.boxList[offer]);
    }
    void showPrize(const std::string& cell, std::size_t prize) const override {
        showSkill(cell, skillBox.prizeList[prize]);
    }

    void showSkill(const std::string& cell, const SkillItemVo& skill) const {
        setSkillIcon(*this, cell + "/IconImage", skill.icon());
        show(cell + "/Reward/ZhudongImage", skill.skillType() == 1);
        show(cell + "/Reward/BeidongImage", skill.skillType() != 1);
    }

    SkillBoxVo skillBox;
};
COMPONENT(UI_BattleSkillBoxWindow)

}
