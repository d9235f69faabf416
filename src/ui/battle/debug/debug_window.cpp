#include "battle/stage/battle_entry.h"
#include "battle/stage/gate_manager.h"
#include "battle/world/shared_data.h"
#include "config/rows/skills.h"
#include "core/ordered_map.h"
#include "core/texts/str_parser.h"
#include "engine/files/files.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "services/fights/fight_proxy.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/panel_helper.h"

namespace {

// For whoever works on the game: any stage, with any skills in hand, and nothing that hurts the hero if so wished. A
// fight with skills of one's own begins without story and opening offer.
class UI_TiaoShiWindow : public Window {
protected:
    void created() override;
    void started() override;

private:
    struct ToggleInfo {
        int id;
        Handle<Toggle> toggle;
    };
    void addHero(Widget& row, const std::vector<const sm_skills*>& levels);
    void OnStartClick();
    void OnCloseClick() const { object().setActive(false); }

    std::vector<ToggleInfo> heroSkills;
};
COMPONENT(UI_TiaoShiWindow)

}

static constexpr int togglesInRow = 8;
static constexpr const char *lastGate = "testGateID", *gateField = "Panel/InputField_GateID";

void UI_TiaoShiWindow::created() {
    BattleSharedData::wudi = false;
    find<Toggle>("Panel/wudiToggle").changed = [](bool on) { BattleSharedData::wudi = on; };
    onClick("Panel/btn_Start", [this] { OnStartClick(); });
    onClick("Panel/btn_Close", [this] { OnCloseClick(); });
}

void UI_TiaoShiWindow::started() {
    find<InputField>(gateField).set(Preferences::getText(lastGate));
    OrderedMap<int, std::vector<const sm_skills*>> families;
    for (const SkillItemVo& skill : GateManager::DebugUsebaleSkills())
        families[skill.mo()->typeId].push_back(skill.mo());
    rows("Panel/ScrollView/Viewport/Content", families,
        [this](Widget& row, const auto& family) { addHero(row, family.second); });
}

void UI_TiaoShiWindow::addHero(Widget& row, const std::vector<const sm_skills*>& levels) {
    row.text("HeroName", levels.front()->name);
    for (std::size_t i = 0; i < togglesInRow; ++i) {
        const std::string place = "skills/" + std::to_string(i);
        row.show(place, i < levels.size());
        if (i >= levels.size()) continue;
        row.text(place, levels[i]->name + " " + std::to_string(levels[i]->starLv) + "星");
        Toggle& toggle = row.find<Toggle>(place);
        toggle.set(false);
        heroSkills.push_back({levels[i]->skillId, &toggle});
    }
}

void UI_TiaoShiWindow::OnStartClick() {
    const std::string typed = find<InputField>(gateField).text();
    if (typed.empty()) return;
    std::vector<int> skills;
    for (const ToggleInfo& skill : heroSkills)
        if (skill.toggle && skill.toggle->on()) skills.push_back(skill.id);
    Preferences::set(lastGate, typed);
    const int gateId = StrParser::number<int>(typed);
    if (!gateId) return;
    FightProxy::Instance().selectGate(gateId, [gateId, skills](const GateInfoVo&) {
        BattleEntry::skillsInHand = skills;
        FightProxy::Instance().StartFight(gateId, 0, E_FightModel::MainPlot);
        LevelManager::pInit->toBattle();
    });
}
