/*
 * Draws the steps of evolution as a column of lamps and lets the player unlock the next ones for
 * gold or for an item. Create has to run first: it makes one node per step, named by its index,
 * and sets ready. RefreshUI finds the nodes by those names and can rewrite their state as often as
 * needed. A tap opens a box with the description, or one with a price as well; an unlock goes
 * through FightProxy, whose answer leads back to RefreshUI. That also sets showIndex, the lamp to
 * scroll to.
 */
#include "ui/growth/heroes/evolve_window.h"

#include "config/rows/buffs.h"
#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "core/log_helper.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/click.h"
#include "shell/windows/pieces.h"
#include "ui/common/not_enough_window.h"
#include "ui/common/scroll_to_middle.h"
#include "ui/growth/equipment/equip_facts.h"
#include "ui/main/home/tab_bar_window.h"

COMPONENT(UI_EvolveWindow)

static const std::string path = "Panel/ScrollView", column = path + "/Viewport/Content/PrefabContent",
                         info = "Panel/InfoWindow", offer = "Panel/BuyInfoWindow",
                         button = offer + "/Message/BuyButton";
static constexpr Color missing{255, 0, 0, 255}, enough{0, 0, 0, 255};

void UI_EvolveWindow::created() {
    pInit = this;
    onClick("Panel/EvolveType/Button_QiLing", [this] { openTab(false); });
    onClick("Panel/EvolveType/Button_FaShuShu", [this] { openTab(true); });
    onClick(info + "/ClickImage", [this] { hide(info); });
    onClick(offer + "/ClickImage", [this] { hide(offer); });
}

void UI_EvolveWindow::shown() {
    // The window may be shown before Create has built the nodes; Create then does the first
    // drawing itself.
    if (ready) BaseRefresh();
}

void UI_EvolveWindow::BaseRefresh() {
    // The pointer form of the cast gives null when the parameter is empty or of another type, and
    // the window then opens on the path. Any number but 0 opens the other tab.
    const int* page = std::any_cast<int>(&GetParameter());
    Init(page ? *page : 0);
}

// The first lamp stands at the bottom, and there is some room before the first and after the last.
void UI_EvolveWindow::Create(const std::function<void()>& callback) {
    CleanContent(find<Widget>(column));
    addCopy(*this, "Panel/StaticImage", column);
    // New nodes go to the end of the column, so the steps are added backwards: three steps become
    // nodes 2, 1, 0 from top to bottom.
    for (std::size_t left = FightProxy::GetEvolveUIs().size(); left > 0; --left)
        addCopy(*this, path + "/Viewport/prefab", column).object().name = std::to_string(left - 1);
    addCopy(*this, "Panel/StaticImage", column);
    // The refresh comes before the scrolling, because it works out showIndex.
    RefreshUI();
    scrollToLastLit();
    ready = true;
    if (callback) callback();
}

void UI_EvolveWindow::Init(int windowsType) {
    // This only logs and goes on; RefreshUI passes over steps that have no node.
    if (!ready) LogHelper::LogError("未准备好就开始了.");
    hide(info);
    hide(offer);
    openTab(windowsType != 0);
    RefreshTips();
    RefreshUI();
    // showIndex is read when the delay is over, so the scrolling follows the latest refresh.
    later(0.2f, [this] { scrollToLastLit(); });
}

void UI_EvolveWindow::scrollToLastLit() const {
    // With no steps there is no node called 0 either, and the list stays where it is.
    if (const Object* last = object().find(column + "/" + std::to_string(showIndex)))
        Nevigate(find<ScrollView>(path), *last);
}

void UI_EvolveWindow::openTab(bool isBook) const {
    show(path, !isBook);
    show("Panel/FaShuShuScrollView", isBook);
    show("Panel/EvolveType/Button_QiLing/Select", !isBook);
    show("Panel/EvolveType/Button_FaShuShu/Select", isBook);
}

void UI_EvolveWindow::RefreshTips() const {
    const bool wantsSeals = UserProxy::Instance().isQilingRedTip_Fashushu_FengYin();
    show("Panel/EvolveType/Button_QiLing/Tips", FightProxy::isHasRedTip_Qiling());
    show("Panel/EvolveType/Button_FaShuShu/Tips", wantsSeals);
    show("Panel/FaShuShuScrollView/Viewport/btn_FengYin/Tips", wantsSeals);
}

void UI_EvolveWindow::RefreshUI() {
    const std::vector<EvolveUI> steps = FightProxy::GetEvolveUIs();
    // fill raises this to each unlocked step in turn, so the highest one wins. If none is unlocked
    // it stays 0, the lamp at the bottom.
    showIndex = 0;
    bool isBranched = false; // from the first specific step on, a second line runs beside the path
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const std::string place = column + "/" + std::to_string(i);
        // The nodes are as many as there were steps when Create ran; a step added since then is
        // skipped until it runs again.
        if (!has(place)) continue;
        const Widget& node = find<Widget>(place);
        fill(node, steps[i], int(i));
        // This is set before LUP is shown, so the branching step counts itself: if the first
        // specific one is step 2 of 0 to 4, the line shows on 2, 3 and 4.
        isBranched = isBranched || steps[i].specifcEvolveId();
        // The last step has nothing above it to connect to.
        node.show("UP", i + 1 < steps.size());
        node.show("LUP", isBranched);
    }
}

void UI_EvolveWindow::fill(const Widget& node, const EvolveUI& step, int number) {
    // The steps are a local list of RefreshUI, so each handler keeps a copy. The node is kept by
    // reference, as it stays in the column until Create clears it. Binding again on each refresh
    // gives the taps the new state.
    node.onClick("Evo/ClickImage", [this, &node, step] { open(node, step, Kind::Main); });
    node.onClick("Specifc/ClickImage", [this, &node, step] { open(node, step, Kind::Specific); });
    if (const sm_predicate* gift = step.predicateMo())
        for (const char* look : {"Evo/Icon", "Evo/Active"})
            showOnly(node.find<Widget>(look).object(), gift->actionType);
    if (const sm_evolve* row = step.evolveMo(); row && step.specifcEvolveId())
        for (const char* look : {"Specifc/Icon", "Specifc/Active/Sign"})
            IconManager::Instance().SetIcon(node.find<Image>(look), IconPrefixConst::SkillIcon, row->specificIcon);
    if (step.isUnlock()) showIndex = number;
    node.show("Level", step.level >= 1);
    node.text("Level/NumText", step.level);
    // The line marks only steps of exactly the player's level. At level 12, with steps for 10 and
    // 15, none shows it.
    node.show("LvlLine", UserProxy::player.baseInfo.level == step.level);
    node.show("Specifc", step.specifcEvolveId() != 0);
    node.show("Evo/Next", step.isExistGoldUnlockButton);
    node.show("Specifc/Next", step.isExistItemUnlockButton);
    node.show("Evo/UP", step.redMark);
    node.show("Specifc/UP", step.redMark_specifcEvolve);
    node.show("UP/Active", step.isUnlock());
    node.show("Evo/Active", step.isUnlock());
    node.show("Specifc/Active", step.isUnlock_specifcEvolve());
    node.show("LUP/Active", step.ShuTiao_brightState);
}

// The box stands above the lamp, or below it where there is no room.
static void placeBeside(Widget& box, Vec2 lamp) {
    constexpr float distance = 100, highest = 900, edge = 20;
    const Vec2 half = box.size() / 2;
    // On a canvas 1080 wide, a box of 400 may have its middle at most 540 - 200 - 20 = 320 from
    // the centre, so for a lamp at 450 it stops at 320. The box must be at least 40 narrower than
    // the canvas, or the clamp would get its bounds in the wrong order.
    const float sideRoom = canvasSize.x / 2 - half.x - edge, way = distance + half.y;
    // For a box 300 high the way is 100 + 150 = 250 and the top edge lies 400 above the lamp. A
    // lamp at 400 has the box above it, at 650; one at 600 would reach 1000, so the box goes
    // below, to 350.
    const bool fitsAbove = lamp.y + way + half.y < highest;
    box.setWorldPosition({std::clamp(lamp.x, -sideRoom, sideRoom), lamp.y + (fitsAbove ? way : -way)});
}

void UI_EvolveWindow::open(const Widget& node, const EvolveUI& step, Kind kind) {
    const bool isMain = kind == Kind::Main;
    // Only a step that can be bought now opens the box with the price; others, unlocked or still
    // far off, open the plain one.
    const bool isNext = isMain ? step.isExistGoldUnlockButton : step.isExistItemUnlockButton;
    const std::string window = isNext ? offer : info, box = window + "/Message";
    show(window);
    text(box + "/TitleText", isMain ? step.citiaoName() : step.specifcEvolveName());
    text(box + "/Desc1Text", isMain ? step.citiaoDesc1() : step.specifcEvolveDesc1());
    text(box + "/Desc2Text", isMain ? step.citiaoDesc2() : step.specifcEvolveDesc2());
    placeBeside(find<Widget>(box), node.find<Widget>(isMain ? "Evo" : "Specifc").worldPosition());
    if (isNext) showPrice(node, step, kind);
}

void UI_EvolveWindow::showPrice(const Widget& node, const EvolveUI& step, Kind kind) {
    const bool isMain = kind == Kind::Main;
    // Gold is put into the same form as an item, so that the amount, the colour and the button
    // need no second path. What is owned still comes from two places, the gold of the player or
    // the count in the store.
    const ItemVo cost = isMain ? ItemVo(1, step.unlockNeedGold()) : step.specifcEvolveCost().value_or(ItemVo());
    const auto owned = isMain ? UserProxy::player.baseInfo.gold : UserProxy::player.store.GetItemNum(cost.typeId);
    const bool isPayable = owned >= cost.count;
    show(button + "/gold", isMain);
    show(button + "/item", !isMain);
    if (const sm_item* item = isMain ? nullptr : cost.itemMo())
        IconManager::Instance().SetIcon(find<Image>(button + "/item"), IconPrefixConst::ItemIcon, item->icon);
    text(button + "/Price", cost.count);
    find<Text>(button + "/Price").color = isPayable ? enough : missing;
    // Price and stock are those of the moment the box was opened. If 5 items are needed and 2
    // owned, the tap opens the dialog for the missing 3 instead of unlocking.
    onClick(button, [=, this, &node, id = isMain ? step.typeId : step.specifcEvolveId()] {
        if (isPayable) return unlock(node, kind, id);
        UI_RequiresItemDialogWindow::Open({cost.typeId, cost.count - owned});
    });
    // Too little gold disables the button. Too few items leave it enabled, since the tap then
    // leads to the dialog.
    const bool isEnabled = isPayable || !isMain;
    auto& taps = EventTriggerListener::Get(find<Widget>(button).object(), 0.5f);
    taps.setInteractable(isEnabled);
    // Only the button's ground turns grey, so that the price on it stays red.
    setGrey(taps.object(), false);
    find<Image>(button).grey = !isEnabled;
}

void UI_EvolveWindow::unlock(const Widget& node, Kind kind, int id) {
    // The animations start at once and do not wait for the answer; the node is not needed after
    // this, so the callback does not hold it.
    node.find<Animator>(kind == Kind::Main ? "Evo/shengji" : "Specifc/shengji").play("shengji");
    find<Animator>("Panel/shengji").play("shengji");
    FightProxy::Instance().EvolveUnlock(int(kind), id, whileAlive([this, kind] {
        RefreshTips();
        if (const auto tabs = UI_BottomTabWindow::Instance) tabs->Refresh();
        // The box still has the handler for the step just unlocked, so it is closed before the
        // nodes are redrawn and bound to their new state.
        hide(offer);
        RefreshUI();
        if (kind == Kind::Main) UserProxy::CheckGuide();
    }));
}
