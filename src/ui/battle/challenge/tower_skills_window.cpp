#include "battle/stage/gate_manager.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "ui/battle/fight/skill_cards.h"

#include <memory>

namespace {

// The skills that the tower lends. Locked ones stay when the others are drawn again. Closing the window begins the
// fight.
class UI_ChallengeSkillWindow : public Window {
    void created() override;
    void shown() override { RefreshSkill(FightProxy::Instance().GetTowerGateSkillInfo()); }
    void hidden() override;

    void RefreshSkill(const ChallengeStateSkillInfo& skills);
    void SetSkill(const Widget& slot, const SkillItemVo& skill);
    void drawAgain();
    template<class Command, class Wish> void ask(Command command, Wish wish);

    ChallengeStateSkillInfo curSkillInfo;
    std::weak_ptr<void> change; // lives through every retry, until it is made or given up
};
COMPONENT(UI_ChallengeSkillWindow)

}

void UI_ChallengeSkillWindow::created() {
    runInRealTime(object());
    onClick("Panel/EnterButton", [this] {
        if (change.expired()) object().setActive(false);
    });
    onClick("Panel/RefreshButton", [this] { drawAgain(); });
}

// When the scene ends, it hides its windows as well.
void UI_ChallengeSkillWindow::hidden() {
    if (!object().active()) GateManager::Instance().StartFight();
}

void UI_ChallengeSkillWindow::RefreshSkill(const ChallengeStateSkillInfo& skills) {
    curSkillInfo = skills;
    const std::string count = "Panel/RefreshButton/count";
    const int free = skills.remainTime();
    text(count, free > 0 ? "今日免费次数:" + std::to_string(free) : std::to_string(skills.CostNum()));
    show("Panel/RefreshButton/Tips", free > 0);
    show(count + "/1", skills.CostType() == 1);
    show(count + "/2", skills.CostType() == 2);
    const auto fill = [this](const char* row, const std::vector<SkillItemVo>& list) {
        constexpr std::size_t slots = 6;
        for (std::size_t i = 0; i < slots; ++i) {
            const Widget& slot = find<Widget>(row + std::to_string(i));
            slot.show("", i < list.size());
            if (i < list.size()) SetSkill(slot, list[i]);
        }
    };
    fill("Panel/ZhuDong/skill", skills.zhudongSkillList);
    fill("Panel/BeiDong/skill", skills.beidongSkillList);
}

// One change at a time, and the fight waits for it: it is fought with the skills that are shown and paid for.
template<class Command, class Wish> void UI_ChallengeSkillWindow::ask(Command command, Wish wish) {
    if (!change.expired()) return;
    const auto underWay = std::make_shared<bool>();
    change = underWay;
    const auto changed = [this, underWay](const ChallengeStateSkillInfo& skills) { RefreshSkill(skills); };
    (FightProxy::Instance().*command)(wish, whileAlive(changed));
}

void UI_ChallengeSkillWindow::SetSkill(const Widget& slot, const SkillItemVo& skill) {
    setSkillIcon(slot, "Icon", skill.icon());
    slot.text("Name", skill.name());
    slot.show("ChaoWu", skill.isTupo());
    slot.show("UnChaoWu", !skill.isTupo());
    slot.show("lockButton/Lock", skill.isLock > 0);
    slot.show("lockButton/unLock", skill.isLock <= 0);
    slot.onClick([this, id = skill.typeId] { ask(&FightProxy::ChangeTowerGateSkillLock, id); });
}

void UI_ChallengeSkillWindow::drawAgain() {
    const int price = curSkillInfo.CostType();
    const bool isFree = price != 1 && price != 2; // only gold and yuanbao are paid
    if (!isFree && !curSkillInfo.isCanRefersh())
        return UI_TipsWindow::InitFloatDialog(price == 1 ? "金币不足!" : "元宝不足!");
    ask(&FightProxy::TowerRefreshSkills, isFree);
}
