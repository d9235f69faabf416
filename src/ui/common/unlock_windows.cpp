#include "ui/common/unlock_windows.h"

#include "config/rows/heroes.h"
#include "config/rows/skills.h"
#include "config/rows/treasures.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/growth/hero_proxy.h"
#include "shell/resources/audio.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/pieces.h"
#include "ui/main/home/top_bar_window.h"

#include <algorithm>

COMPONENT(UI_UnlockWindow)
COMPONENT(UI_UnlockSkillWindow)
COMPONENT(UI_UnlockRoleWindow)
COMPONENT(UI_UnlockFabaoWindow)

static void setPicture(const Ui& window, const char* path, const char* group, const std::string& icon) {
    IconManager::Instance().SetIcon(window.find<Image>(path), group, icon);
}

void UI_UnlockWindow::created() {
    UnlockCelebration::created();
    runInRealTime(object());
    orgPos = find<Widget>("Panel/Icon").worldPosition();
}

// The button that a function of the game is opened with.
static Object* buttonOf(const sm_fun_unlock& row) {
    const Object* window = Scenes::find(row.moduleName);
    if (!window) {
        LogHelper::LogError("找不到目标窗口");
        return nullptr;
    }
    Object* button = window->find(row.cmptPath);
    if (button && button->get<Image>()) return button;
    LogHelper::LogError("找不到具体目标");
    return nullptr;
}

void UI_UnlockWindow::fill(const FunUnlockVo& function) {
    UserProxy::Instance().ResetUnlockInfo(1, function.id);
    UIAudioManager::PlayUISound("jiesuo");
    Widget& icon = find<Widget>("Panel/Icon");
    stopTweens(icon.object());
    icon.setWorldPosition(orgPos);
    const sm_fun_unlock* row = function.Mo();
    if (!row) return;
    targetImage = buttonOf(*row);
    image("Panel/Icon", targetImage ? targetImage->get<Image>()->sprite : std::string(row->iconName));
    text("Panel/UnlockName/Name", row->name);
}

void UI_UnlockWindow::tapped() {
    hide("Panel/ClickImage");
    const Widget* button = targetImage ? widgetOf(*targetImage) : nullptr;
    if (!button) return goOn();
    Widget& icon = find<Widget>("Panel/Icon");
    const Vec2 from = icon.worldPosition(), to = button->placing()(button->box().center());
    tween(icon.object(), 0, 1, 1, [&icon, from, to](float way) {
        icon.setWorldPosition(from + (to - from) * way);
    }).realTime();
    later(1, [this] { goOn(); });
}

void UI_UnlockSkillWindow::created() {
    UnlockCelebration::created();
    runInRealTime(object());
}

void UI_UnlockSkillWindow::handedOver() { UIAudioManager::PlayUISound("gongxihuode"); }

// The hero's window and the chain behind it hand over the same skills, before the server has heard of the first.
bool UI_UnlockSkillWindow::isKnown(const int& skillId) const { return std::ranges::count(entries, skillId); }

void UI_UnlockSkillWindow::fill(const int& skillId) {
    UserProxy::Instance().ResetUnlockInfo(2, skillId);
    const sm_skills* skill = GameConfigData::GetskillsMo(skillId);
    if (!skill) return;
    setPicture(*this, "Panel/Icon", IconPrefixConst::SkillIcon, skill->icon);
    text("Panel/UnlockName/Name", skill->name);
    text("Panel/UnlockName/Desc", skill->desc);
}

void UI_UnlockRoleWindow::fill(const Vo_Hero& hero) {
    HeroProxy::Instance().ResetUnlockHero(hero.Id);
    const sm_hero* row = hero.Mo();
    if (!row) return;
    setPicture(*this, "Panel/IconImage", IconPrefixConst::RoleBody, row->imgBig);
    text("Panel/DescText", row->desc);
    text("Panel/Name/NameText", row->name);
    text("Panel/Border/DescText", hero.spectialPredicateDesc());
    showOnly(find<Widget>("Panel/Rarity").object(), row->rarity);
}

void UI_UnlockRoleWindow::finish() {
    Celebrations::skills([] {});
    leave();
    close();
    if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->RefreshTips();
}

void UI_UnlockFabaoWindow::handedOver() { UIAudioManager::PlayUISound("gongxihuode"); }

void UI_UnlockFabaoWindow::fill(const Ins_FaBao& treasure) {
    const sm_fabao* row = treasure.Mo();
    if (!row) return;
    setPicture(*this, "Panel/IconImage", IconPrefixConst::FabaoBody, row->image);
    text("Panel/Name/NameText", row->name);
    text("Panel/Border/DescText", treasure.desc());
    showOnly(find<Widget>("Panel/Rarity").object(), "");
}

void UI_UnlockFabaoWindow::finish() {
    leave();
    close();
}
