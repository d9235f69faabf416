#include "battle/stage/gate_manager.h"
#include "core/log_helper.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/widget.h"
#include "shell/resources/audio.h"
#include "ui/battle/boxes/box_prizes_window.h"
#include "ui/battle/fight/fight_window.h"
#include "ui/battle/fight/skill_cards.h"

#include <algorithm>

namespace {

// The skill bag: pictures of skills whirl in one, three or five bags until these open. What they hold was the hero's
// from the start. A tap shortens the wait.
class UI_2026JinnangWindow : public Window {
protected:
    void created() override;
    void shown() override;
    void frame() override;
    void hidden() override;

private:
    struct Bags {
        int number;
        float tapLock, openDelay; // one after the other
    };
    void Refresh();
    void OpenJinNang(const Bags& bags);
    void SetJinNangData(float openDelay, float tapLock);
    void ShowJinNangSkill();
    std::string bagAt(std::size_t number) const { return group + "/JinnangPrefab" + std::to_string(number); }

    SkillBoxVo skillBox;
    std::string group;
    std::size_t bagNumber = 0;
    bool canClose = false, mutesMusic = false;
    float waiteTime = 0, canCloseTime = 0;
};
COMPONENT(UI_2026JinnangWindow)

}

static constexpr int bagSlots = 11;

void UI_2026JinnangWindow::created() {
    runInRealTime(object());
    onClick("Panel", [this] {
        if (canClose && waiteTime > 0.1f) waiteTime = 0.1f;
    });
}

void UI_2026JinnangWindow::shown() {
    mutesMusic = !SharedStaticAudioControl::GetMusicMute();
    if (mutesMusic) SharedStaticAudioControl::SetMusicMute(1, false);
    Refresh();
}

void UI_2026JinnangWindow::hidden() {
    if (std::exchange(mutesMusic, false)) SharedStaticAudioControl::SetMusicMute(0, false);
}

// Two skills lie in a group of three bags; more than five show the first five.
void UI_2026JinnangWindow::Refresh() {
    static constexpr Bags layouts[] = {{1, 1, 1}, {3, 2, 3}, {5, 3, 7}};
    skillBox = GateManager::Instance().GetFightSkillBoxOpen();
    const std::size_t prizes = skillBox.prizeList.size();
    if (skillBox.boxList.empty()) skillBox.boxList = skillBox.prizeList;
    for (const Bags& bags : layouts) hide("Panel/Bag/Reward/Reward" + std::to_string(bags.number));
    canClose = false;
    canCloseTime = waiteTime = 0;
    if (prizes == 0) {
        LogHelper::LogError("技能锦囊里没有技能");
        if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->CloseUILstWindow();
        return object().setActive(false);
    }
    OpenJinNang(layouts[prizes == 1 ? 0 : prizes <= 3 ? 1 : 2]);
}

void UI_2026JinnangWindow::OpenJinNang(const Bags& bags) {
    UIAudioManager::PlayUISound("kaibaoxiang");
    group = "Panel/Bag/Reward/Reward" + std::to_string(bags.number);
    show(group);
    bagNumber = std::min(skillBox.prizeList.size(), std::size_t(bags.number));
    for (std::size_t i = 0; i < std::size_t(bags.number); ++i) show(bagAt(i), i < bagNumber);
    if (has(group + "/Active")) find<Animator>(group + "/Active").play("choujiang");
    SetJinNangData(bags.openDelay, bags.tapLock);
}

void UI_2026JinnangWindow::SetJinNangData(float openDelay, float tapLock) {
    canCloseTime = tapLock;
    waiteTime = openDelay;
    for (std::size_t i = 0; i < bagNumber; ++i) {
        const std::string bag = bagAt(i);
        show(bag + "/Items");
        hide(bag + "/Reward");
        find<Animator>(bag + "/BG").play("choujiang");
        for (int slot = 0; slot < bagSlots; ++slot) {
            const auto some = std::size_t(Chance::range(0, int(skillBox.boxList.size())));
            setSkillIcon(
                *this, bag + "/Items/JingnangItem" + std::to_string(slot) + "/Icon", skillBox.boxList[some].icon());
        }
    }
}

void UI_2026JinnangWindow::frame() {
    if (canCloseTime > 0) {
        canCloseTime -= Clock::realDelta();
        canClose = canCloseTime <= 0;
        return;
    }
    if (waiteTime <= 0) return;
    waiteTime -= Clock::realDelta();
    if (waiteTime <= 0) ShowJinNangSkill();
}

void UI_2026JinnangWindow::ShowJinNangSkill() {
    std::vector<Vec2> places;
    for (std::size_t i = 0; i < bagNumber; ++i) {
        const std::string bag = bagAt(i), icon = bag + "/Reward/JingnangItem/Icon";
        hide(bag + "/Items");
        show(bag + "/Reward");
        setSkillIcon(*this, icon, skillBox.prizeList[i].icon());
        places.push_back(find<Widget>(icon).worldPosition());
    }
    const bool isOpen = PanelHelper::Instance().ShowPanel("UI_BattleGetRewardWindow",
        [&](Object& window) { window.get<UI_BattleGetRewardWindow>()->Init(skillBox.prizeList, places); });
    if (isOpen) return;
    if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->CloseUILstWindow();
    close();
}
