#include "ui/battle/fight/pause_window.h"

#include "battle/stage/gate_manager.h"
#include "battle/stage/strength/skill_offer.h"
#include "battle/stage/waves/time_manager.h"
#include "core/log_helper.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/pointer.h"
#include "engine/widgets/widget.h"
#include "ui/battle/fight/fight_window.h"
#include "ui/battle/fight/skill_cards.h"

COMPONENT(UI_BattlePauselWindow)

static constexpr std::size_t slots = 6;

void UI_BattlePauselWindow::created() {
    runInRealTime(object());
    object().add<BackKey>()->pressed = [this] { CloseWindow(); };
    onClick("Panel/CloseButton", [this] { CloseWindow(); });
    onClick("Panel/ReturnToMain", [this] { ReturnToMain(); });
}

void UI_BattlePauselWindow::Init() {
    const auto fill = [this](const char* row, const char* ground, const std::vector<SkillItemVo>& skills) {
        for (std::size_t i = 0; i < slots; ++i)
            fillSlot(row + std::to_string(i), ground, i < skills.size() ? &skills[i] : nullptr);
    };
    if (const GateBattlingInfo* fighter = GateManager::Instance().m_GateBattlingInfo.get()) {
        fill("Panel/ZhudongSkills/Skill", "ZhudongBG", GateBattlingSkill::GetFightSkill_Zhudong(*fighter));
        fill("Panel/BeidongSkills/Skill", "BeidongBG", GateBattlingSkill::GetFightSkill_Beidong(*fighter));
    }
    TimeManager::Instance().Pause(false);
}

void UI_BattlePauselWindow::fillSlot(const std::string& slot, const char* ground, const SkillItemVo* skill) const {
    const bool isSuper = skill && skill->isTupo();
    show(slot + "/IconImage", skill);
    show(slot + "/" + ground, skill);
    show(slot + "/Star", skill && !isSuper);
    if (has(slot + "/SuperStar")) show(slot + "/SuperStar", isSuper);
    if (!skill) return;
    setSkillIcon(*this, slot + "/IconImage", skill->icon());
    showStars(slot + "/Star", skill->lv(), skill->maxLv());
}

void UI_BattlePauselWindow::showStars(const std::string& star, int lv, int maxlv) const {
    LogHelper::Log("zuida" + std::to_string(maxlv) + "   xzai" + std::to_string(lv));
    Object& panel = find<Widget>(star + "/StarPanel").object();
    panel.destroyChildren();
    for (int i = 0; i < maxlv; ++i) {
        Object* one = find<Widget>(star + "/StarPrefab").object().copy(&panel);
        if (Object* active = one->find("Active")) active->setActive(i < lv);
        one->setActive(true);
    }
}

void UI_BattlePauselWindow::CloseWindow() {
    close();
    if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->ResumeFight();
}

void UI_BattlePauselWindow::ReturnToMain() {
    TimeManager::Instance().Resume(false);
    GateManager::Instance().Fail(true);
    close();
}
