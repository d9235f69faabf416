/*
 * Lets the player look through the heroes, send one to fight, unlock new ones with fragments and
 * raise their stars. The methods share curHero: a tap on a card sets it, the details, both inner
 * panels and the requests read it, and the answers to unlocking and raising replace it. Init sorts
 * the heroes and draws details and cards from curHero and the player's data, so curHero has to be
 * right before it is called. The star panel runs as a routine with a pause, and raising a star
 * redraws that panel alone, so the cards catch up when it is closed.
 */
#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "core/log_helper.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/vo_hero.h"
#include "services/growth/hero_proxy.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/click.h"
#include "shell/windows/pieces.h"
#include "ui/common/scroll_to_middle.h"
#include "ui/common/star_steps.h"
#include "ui/common/unlock_windows.h"
#include "ui/growth/equipment/equipment_window.h"

// Also the number of star markers: the star panel needs the nodes Star/1 to Star/5. From this star
// on the price and the button give way to the text for the maximum.
static constexpr int highestStar = 5;
static const std::string starPanel = "Panel/ShengxingPanel", skillPanel = "Panel/ShuxingPanel",
                         steps = "/ScrollView/Viewport/Content";

namespace {

// All heroes: who fights, what the others can do, and what their fragments are good for.
class UI_SwitchRoleWindow : public Window {
    void created() override;
    void shown() override;

    void Init();
    void SetCard(Widget& card, const Vo_Hero& hero);
    void SetHero(const Vo_Hero& hero);
    void OpenShengxingPanel(bool hasRisen);
    Routine showStars(bool hasRisen);
    void showNextStar() const;
    void OpenShuxingPanel() const;

    void fight();
    void unlock();
    void raise();

    void setPicture(const std::string& path, const char* group, const std::string& icon) const {
        IconManager::Instance().SetIcon(find<Image>(path), group, icon);
    }
    void allow(const std::string& button, bool isAllowed) const {
        EventTriggerListener::Get(find<Widget>(button).object(), 0.5f).setInteractable(isAllowed);
    }

    Vo_Hero curHero; // whom the page shows
};
COMPONENT(UI_SwitchRoleWindow)

}

void UI_SwitchRoleWindow::created() {
    onClick("Panel/BackButton", [this] {
        // The equipment page need not exist. When it does, it is filled anew before this window
        // goes, as another hero may fight now.
        if (const auto page = UI_EquipmentNewWindow::Instance) page->Init();
        close();
    });
    onClick("Panel/ChuzhanButton", [this] { fight(); });
    onClick("Panel/JiesuoButton", [this] { unlock(); });
    onClick("Panel/ShengxingButton", [this] { OpenShengxingPanel(false); });
    onClick("Panel/ShuxingButton", [this] { OpenShuxingPanel(); });
    onClick(starPanel + "/ShengxingButton", [this] { raise(); });
    onClick(starPanel + "/BackButton", [this] {
        hide(starPanel);
        // raise() redraws only the star panel, so the details and cards behind it would still show
        // the old star without this.
        Init();
    });
    onClick(skillPanel + "/ClickImage", [this] { hide(skillPanel); });
}

void UI_SwitchRoleWindow::shown() {
    hide(starPanel);
    hide(skillPanel);
    // Each opening starts with the hero who fights, not with the one looked at last. This comes
    // before Init, which draws the details and marks the selected card from curHero.
    curHero = UserProxy::player.CurHero().value_or(Vo_Hero());
    Init();
}

// Those who can fight come first, the strongest before the others. Negative: `a` is first.
static int HeroCompare(const Vo_Hero& a, const Vo_Hero& b) {
    // Gives -1 when the first value is larger, 1 when the second is, 0 when they are equal. The
    // weight 3 lets being unlocked outweigh power, which adds 1 at the most. An unlocked hero of
    // power 100 against a locked one of 900 gives 3 * -1 + 1 = -2, so the unlocked one is first.
    const auto larger = [](auto first, auto second) { return int(first < second) - int(second < first); };
    return 3 * larger(a.isUnlock == 1, b.isUnlock == 1) + larger(a.fightPower(), b.fightPower());
}

void UI_SwitchRoleWindow::Init() {
    std::vector<Vo_Hero> heroList;
    // Heroes without a config row are left out here, because SetCard dereferences Mo() without
    // asking.
    for (const auto& [id, hero] : UserProxy::player.heros.Dic)
        if (hero.Mo()) heroList.emplace_back(hero);
    // Stable, so heroes who compare equal keep the order of the dictionary and do not change
    // places from one refresh to the next.
    std::ranges::stable_sort(heroList, [](const Vo_Hero& a, const Vo_Hero& b) { return HeroCompare(a, b) < 0; });
    SetHero(curHero);
    rows("Panel/ScrollView", heroList, [this](Widget& card, const Vo_Hero& hero) { SetCard(card, hero); });
}

void UI_SwitchRoleWindow::SetCard(Widget& card, const Vo_Hero& hero) {
    const sm_hero& row = *hero.Mo();
    card.object().name = std::to_string(row.typeID);
    card.show("Active", hero.Id == UserProxy::player.heros.CurrentHeroId);
    card.show("RoleGrey", hero.isUnlock != 1);
    card.show("Select", hero.Id == curHero.Id);
    card.show("Tips", hero.isCanUnlock() || hero.isCanStrengthenStar());
    showOnly(card.find<Widget>("Rarity").object(), row.rarity);
    IconManager::Instance().SetIcon(card.find<Image>("Role/IconImage"), IconPrefixConst::RoleBody, row.imgBig);
    // Moves the mark by hand, from all cards of the list to this one, so the list need not be
    // filled again. The hero is captured by value, since the list in Init is gone by the time of a
    // tap.
    card.onClick("ClickImage", [this, &card, hero] {
        for (const Object* other : card.object().parent()->children()) widgetOf(*other)->hide("Select");
        card.show("Select");
        SetHero(hero);
    });
}

void UI_SwitchRoleWindow::SetHero(const Vo_Hero& hero) {
    curHero = hero;
    const sm_hero* row = hero.Mo();
    // curHero has changed already. Without a row the page keeps the details it had, while fight,
    // unlock and raise work with the new hero.
    if (!row) return;
    const bool isUnlocked = hero.isUnlock == 1, fights = hero.Id == UserProxy::player.heros.CurrentHeroId;
    show("Panel/ShuxingButton", row->specific_skillId != 0);
    text("Panel/ShuxingButton/Name", hero.SpecificSkillName());
    setPicture("Panel/ShuxingButton/IconImage", IconPrefixConst::SkillIcon, hero.SpecificSkillIcon());
    // An unlocked hero has stars and the buttons to raise and to fight, a locked one has the
    // unlock button in their place.
    for (const char* part : {"Panel/Star", "Panel/ShengxingButton", "Panel/ChuzhanButton"}) show(part, isUnlocked);
    show("Panel/JiesuoButton", !isUnlocked);
    showOnly(find<Widget>("Panel/Rarity").object(), row->rarity);
    text("Panel/HP/NumText", hero.hp());
    text("Panel/Attack/NumText", hero.atk());
    text("Panel/Name/NameText", row->name);
    setPicture("Panel/IconImage", IconPrefixConst::RoleBody, row->imgBig);
    SetStar(*this, "Panel/Star", hero.starLv());
    text("Panel/Desc/DescText", hero.spectialPredicateDesc());
    text("Panel/Proprety/PropretyText", row->desc);

    const std::string owned = std::to_string(hero.heroDebris_self()),
                      need = std::to_string(hero.heroDebris_UnlockNeed());
    const bool isEnough = hero.heroDebris_self() >= hero.heroDebris_UnlockNeed();
    // Only the owned number turns red: 7 fragments of 10 give a red 7 before a plain /10 and a
    // blocked button, while 10 of 10 are plain and can be paid.
    text("Panel/JiesuoButton/Num", (isEnough ? owned : "<color=#d95e51>" + owned + "</color>") + "/" + need);
    allow("Panel/JiesuoButton", isEnough);
    show("Panel/ShengxingButton/Tips", hero.isCanStrengthenStar());
    text("Panel/ChuzhanButton", fights ? "已出战" : "出战");
    allow("Panel/ChuzhanButton", !fights);
}

void UI_SwitchRoleWindow::fight() {
    // curHero can stay as it is: who fights is read from CurrentHeroId, which Init compares with
    // each hero for the marks and the fight button.
    HeroProxy::Instance().SwithHero(curHero.Id, whileAlive([this] { Init(); }));
}

void UI_SwitchRoleWindow::unlock() {
    HeroProxy::Instance().UnlockHero(curHero.Id, whileAlive([this](const Vo_Hero& hero) {
        // Comes before Init, which would otherwise draw the details from the hero as it was while
        // still locked.
        curHero = hero;
        PanelHelper::Instance().ShowPanel(
            "UI_UnlockRoleWindow", [&hero](Object& window) { window.get<UI_UnlockRoleWindow>()->Init(hero, {}); });
        Init();
    }));
}

void UI_SwitchRoleWindow::raise() {
    HeroProxy::Instance().StrengthenStar(curHero.Id, whileAlive([this](const Vo_Hero& hero) {
        curHero = hero;
        // On a hidden page only curHero is brought up to date. Otherwise the star panel is opened
        // again, this time with the motion of a new star.
        if (object().visible()) OpenShengxingPanel(true);
    }));
}

void UI_SwitchRoleWindow::OpenShengxingPanel(bool hasRisen) {
    const sm_hero* row = curHero.Mo();
    if (!row) return LogHelper::LogError("当前英雄为kong");
    show(starPanel);
    setPicture(starPanel + "/IconImage", IconPrefixConst::RoleBody, row->imgBig);
    // An earlier showStars may still be in its pause. Left running, it would wake up during the
    // new one and bring the button back too early.
    stopRoutines();
    run(showStars(hasRisen));
}

// The way to the next star comes last, so that a new one has its moment and no hasty tap pays for another.
Routine UI_SwitchRoleWindow::showStars(bool hasRisen) {
    const int star = curHero.starLv();
    for (const char* part : {"/Suipian", "/ShengxingButton", "/MaxStarText"}) hide(starPanel + part);
    for (int i = 1; i <= highestStar; ++i) {
        const std::string marker = starPanel + "/Star/" + std::to_string(i) + "/Active";
        // Only the star just won gets the Active part, the others the plain one. After rising to
        // 3, markers 1 and 2 are plain, 3 is the new one, 4 and 5 stay hidden.
        const bool isNew = hasRisen && i == star;
        hide(marker);
        show(marker + "/Active", isNew);
        show(marker + "/Star", !isNew);
        show(marker, i <= star);
    }
    showStarSteps(*this, starPanel + steps, curHero.GetHeroStarPredicateInfo(), star);
    ScrollView& list = find<ScrollView>(starPanel + "/ScrollView");
    // The steps are found by their star number, so showStarSteps must have filled the list before.
    // If no step has this number, there is neither scrolling nor motion.
    if (const Object* step = object().find(starPanel + steps + "/" + std::to_string(star))) {
        Nevigate(list, *step, 0.5f);
        if (hasRisen)
            for (Animator* part : step->all<Animator>()) part->play("shengxing");
    }
    co_await seconds(hasRisen ? 1.67 : 0.67);
    // After a plain opening the list leaves the current step again. After a rise it stays at the
    // star just won.
    if (!hasRisen) list.setVertical(1);
    showNextStar();
}

void UI_SwitchRoleWindow::showNextStar() const {
    const int owned = curHero.heroDebris_self(), need = curHero.heroDebris_UpStarNeed();
    const bool isHighest = curHero.starLv() >= highestStar;
    if (const sm_item* fragment = curHero.heroDebris().itemMo())
        setPicture(starPanel + "/Suipian/Icon", IconPrefixConst::ItemIcon, fragment->icon);
    text(starPanel + "/Suipian/Cur", owned);
    text(starPanel + "/Suipian/Need", "/" + std::to_string(need));
    // With 20 fragments of 30 the 20 is red and the button below stays blocked. At the highest
    // star the whole line is hidden, and the button is blocked whatever is owned.
    find<Text>(starPanel + "/Suipian/Cur").color = owned < need ? Color{255, 0, 0, 255} : white;
    show(starPanel + "/Suipian", !isHighest);
    show(starPanel + "/ShengxingButton", !isHighest);
    show(starPanel + "/MaxStarText", isHighest);
    allow(starPanel + "/ShengxingButton", !isHighest && owned >= need);
}

void UI_SwitchRoleWindow::OpenShuxingPanel() const {
    // Checked before the panel is shown, so a hero without a row opens nothing. Unlike the star
    // panel this one is filled at once, without a routine.
    if (!curHero.Mo()) return LogHelper::LogError("当前英雄为kong");
    show(skillPanel);
    text(skillPanel + "/Top/Name", curHero.SpecificSkillName());
    text(skillPanel + "/Top/Desc", curHero.Specific_SkillDesc());
    setPicture(skillPanel + "/Top/IconImage", IconPrefixConst::SkillIcon, curHero.SpecificSkillIcon());
    showStarSteps(*this, skillPanel + steps, curHero.GetSpecificSkillInfo(), curHero.starLv());
}
