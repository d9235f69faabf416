#include "ui/battle/fight/select_skill_window.h"

#include "account/sdk_call_back.h"
#include "battle/stage/gate_manager.h"
#include "core/log_helper.h"
#include "engine/clock.h"
#include "engine/scene/tween.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/pointer.h"
#include "shell/windows/display.h"
#include "ui/battle/fight/fight_window.h"
#include "ui/battle/fight/skill_cards.h"

#include <algorithm>

COMPONENT(UI_BattleSelectSkillWindow)

static constexpr std::size_t cards = 3;
static constexpr int ownedMost = 6, starsMost = 9;
static constexpr const char* refreshButton = "Panel/SelectSkillPanel/SkipButton";

static std::string cardPath(std::size_t place) {
    return "Panel/SelectSkillPanel/SkillPanel/Skill" + std::to_string(place);
}

// Bound once: a control that is bound anew forgets its last tap, so a double one would count for the next offer too.
void UI_BattleSelectSkillWindow::created() {
    runInRealTime(object());
    for (std::size_t i = 0; i < cards; ++i) onClick(cardPath(i) + "/ClickImage", [this, i] { takeCard(i); });
    onClick(refreshButton, [this] {
        if (GateManager::Instance().skillRefershType() == E_SkillRefershType::NoGuanggaoRefersh) return refresh();
        SDKCallBack::GuangGao(whileAlive([this](const std::string&) { refresh(); }));
    });
}

// The next offer may have fewer cards or more, so that another one stands under the finger.
void UI_BattleSelectSkillWindow::takeCard(std::size_t place) {
    const double now = Clock::sinceStart();
    if (now < takenAt + 0.5) return;
    takenAt = now;
    SelectSkill(FightSkillVo.randomSkillList[place].typeId);
}

void UI_BattleSelectSkillWindow::Init(std::function<void()> picked) {
    callback = std::move(picked);
    FightSkillVo = GateManager::Instance().GetFightSelectSkill();
    text("Panel/ExpSlider/ExpSlider/LvText", GateManager::Instance().curExpLv());
    showOwned();
    LogHelper::Log("skillRefershType " + std::to_string(int(GateManager::Instance().skillRefershType())));
    showOffer();
}

void UI_BattleSelectSkillWindow::ShanShuoImage(const std::string& path, bool flickers) const {
    Image& image = find<Image>(path);
    stopTweens(image.object());
    image.color = white;
    if (!flickers) return;
    tween(image.object(), 0, 1, 0.5f, [&image](float alpha) { image.setAlpha(std::clamp(alpha, 0.0f, 1.0f)); })
        .ease(Ease::BackInOut)
        .repeat(-1)
        .realTime();
}

void UI_BattleSelectSkillWindow::showOwned() const {
    const auto fill = [this](const char* kind, const std::vector<SkillItemVo>& skills) {
        for (int i = 0; i < ownedMost; ++i) {
            const std::string icon =
                std::string("Panel/SelectSkillPanel/") + kind + "/Skills/Icon" + std::to_string(i) + "/IconImage";
            const bool isOwned = std::size_t(i) < skills.size();
            show(icon, isOwned);
            if (!isOwned) continue;
            setSkillIcon(*this, icon, skills[std::size_t(i)].icon());
            ShanShuoImage(icon, skills[std::size_t(i)].isFlicker);
        }
    };
    fill("Zhudong", FightSkillVo.zhudongSkill());
    fill("Beidong", FightSkillVo.beidongSkill());
}

void UI_BattleSelectSkillWindow::showOffer() {
    for (std::size_t i = 0; i < cards; ++i) {
        const bool isOffered = i < FightSkillVo.randomSkillList.size();
        show(cardPath(i), isOffered);
        if (isOffered) fillCard(cardPath(i), FightSkillVo.randomSkillList[i]);
    }
    showRefresh();
}

void UI_BattleSelectSkillWindow::showRefresh() {
    const E_SkillRefershType type = GateManager::Instance().skillRefershType();
    const bool canChange = !FightSkillVo.isAll && type != E_SkillRefershType::NotRefersh;
    show(refreshButton, canChange);
    text(refreshButton, type == E_SkillRefershType::NoGuanggaoRefersh ? "刷新" : "广告刷新");
    if (FightSkillVo.randomSkillList.empty() && !canChange) CloseWindow();
}

void UI_BattleSelectSkillWindow::refresh() {
    FightSkillVo = GateManager::Instance().GetFightSelectSkill_Refersh();
    showOffer();
}

void UI_BattleSelectSkillWindow::fillCard(const std::string& card, const SkillItemVo& skill) {
    auto& touch = find<Touch>(card + "/ClickImage");
    Object& whole = find<Widget>(card).object();
    whole.scale = {1, 1};
    touch.pressed = [&whole](const Pointer&) { whole.scale = {0.95f, 0.95f}; };
    touch.released = [&whole](const Pointer&) { whole.scale = {1, 1}; };

    const bool isActive = skill.skillType() == 1;
    text(card + "/TitleText", skill.name());
    text(card + "/DescText", skill.desc());
    setSkillIcon(*this, card + "/Mask/IconImage", skill.icon());
    show(card + "/BGImage/BeidongImage", !isActive);
    show(card + "/BGImage/ChaoWuImage", isActive && skill.isTupo());
    show(card + "/BGImage/ZhudongImage", isActive && !skill.isTupo());
    fillPartners(card, skill);
    fillStars(card, skill);
}

void UI_BattleSelectSkillWindow::fillPartners(const std::string& card, const SkillItemVo& skill) const {
    const std::vector<ComposeSkillVo> partners = skill.composeSkill();
    show(card + "/staticText", !partners.empty());
    for (const std::size_t i : {0, 1}) {
        const std::string partner = card + "/ComboxSkill" + std::to_string(i + 1);
        show(partner, i < partners.size());
        if (i >= partners.size()) continue;
        setSkillIcon(*this, partner + "/IconImage", partners[i].icon());
        ShanShuoImage(partner + "/IconImage", partners[i].isFlicker());
    }
}

// The newest star flickers.
void UI_BattleSelectSkillWindow::fillStars(const std::string& card, const SkillItemVo& skill) const {
    show(card + "/SuperStar", skill.isTupo());
    show(card + "/Star", !skill.isTupo());
    for (int n = 1; n <= starsMost; ++n) {
        const std::string star = card + "/Star/star" + std::to_string(n);
        show(star, n <= skill.maxLv());
        show(star + "/Active", n <= skill.lv());
        ShanShuoImage(star + "/Active", n == skill.lv());
    }
    auto& arc = find<CircleLayoutGroup>(card + "/Star"); // below the icon, and as wide
    arc.startDirection = 3;
    arc.radius = 230;
    arc.angleDelta = std::min(12.f, 56.f / float(std::max(skill.maxLv() - 1, 1)));
    arc.controlChildSize = false;
    arc.RefreshLayout();
}

void UI_BattleSelectSkillWindow::SelectSkill(int id) {
    GateManager::Instance().SelectOneSkill(id);
    CloseWindow();
}

void UI_BattleSelectSkillWindow::CloseWindow() {
    if (const auto picked = std::exchange(callback, {})) picked();
    if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->CloseUILstWindow();
    object().setActive(false); // it may still be on its way into the registry
}
