// The panels of the equipment page: a piece in detail, its upgrade, and giving it back.

#include "config/rows/items.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/user_proxy.h"
#include "player/views/item_cell.h"
#include "services/growth/store_proxy.h"
#include "shell/resources/audio.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/click.h"
#include "ui/common/get_reward_window.h"
#include "ui/growth/equipment/equip_facts.h"
#include "ui/growth/equipment/equipment_window.h"
#include "ui/main/home/tab_bar_window.h"

// Two of these prefixes already end in a slash, the others do not; what is appended to them has to
// fit.
static const std::string detail = "Panel/EquipInfoPanel", upgrade = detail + "/UpgradePanel/",
                         buttons = upgrade + "ButtonPanel/", tabs = detail + "/TAB", recycle = "Panel/HuishouPanel";
static constexpr Color missing{0xbd, 0x5b, 0x63, 255}, enough{0x56, 0x9b, 0x58, 255};

// The two ways of giving back, each on a page of its own.
static constexpr struct {
    E_DownGradingType type;
    const char *tab, *page;
} ways[]{
    {E_DownGradingType::DownGrading_Level, "/TapJiangjiButton", "/JiangjiPanel"},
    {E_DownGradingType::DownGrading_Qual, "/TapJiangpinButton", "/JiangpinPanel"},
};

static void makeClickable(const Ui& window, const std::string& path, bool isClickable) {
    EventTriggerListener::Get(window.find<Widget>(path).object(), 0.5f).setInteractable(isClickable);
}

// The two entries differ in type, so exactly one page and its tab mark are visible afterwards.
static void openPage(const Ui& window, E_DownGradingType chosen) {
    for (const auto& way : ways) {
        window.show(recycle + way.tab + "/Active", way.type == chosen);
        window.show(recycle + way.page, way.type == chosen);
    }
}

static void markTab(const Ui& window, bool isUpgrade) {
    window.show(tabs + "/UpgradeActive", isUpgrade);
    window.show(tabs + "/XiangqianActive", !isUpgrade);
}

// Binds what is the same for every piece, once, when the window is created. Buttons that act on a
// certain piece are bound anew each time their panel is filled.
void UI_EquipmentNewWindow::bindPanels() {
    hide(detail);
    hide(recycle);
    onClick(detail + "/ClickImage", [this] { closeDetail(); });
    for (const char* way : {"/ClickImage", "/CloseButton"}) onClick(recycle + way, [this] { hide(recycle); });
    for (const auto& way : ways) onClick(recycle + way.tab, [this, type = way.type] { openPage(*this, type); });
}

// Else the next piece would be celebrated for this one's new level.
void UI_EquipmentNewWindow::closeDetail() const {
    CloseUpgradeEffect();
    hide(detail);
}

// The tabs stay hidden as long as the one for gems has no page.
void UI_EquipmentNewWindow::ShowEquipInfoPanel(const Ins_Equip& equip) {
    // The tab button keeps this after the method has returned, so it holds its own copy of the
    // piece. A reference could point into the list or the store, whose contents change with the
    // next refresh.
    const auto openUpgrade = [this, equip] {
        markTab(*this, true);
        UpgradePanel(equip);
    };
    show(detail);
    hide(tabs);
    showEquip(find<Widget>(detail), equip);
    onClick(tabs + "/UpgradeButton", openUpgrade);
    onClick(tabs + "/XiangqianButton", [this] { markTab(*this, false); });
    onClick(detail + "/HuishouButton", [this, equip] { ShowHuishouPanel(equip); });
    // The detail panel opens on the upgrade page, which also binds the buttons to this piece;
    // leaving this out would let them act on the one shown before.
    openUpgrade();
}

void UI_EquipmentNewWindow::refreshAll() {
    Init();
    if (const auto bar = UI_BottomTabWindow::Instance) bar->Refresh();
}

// The page and the open panel after something was done with the piece.
void UI_EquipmentNewWindow::refreshPiece(int uid) {
    refreshAll();
    // The piece is looked up again by its uid, because copies made earlier still have the old
    // level and quality. If it is gone from the store the panel closes. If it is there, the panel
    // is filled again without stopping the upgrade effect, which can play on.
    const Ins_Equip* equip = UserProxy::player.store.equip.find(uid);
    equip ? ShowEquipInfoPanel(*equip) : closeDetail();
}

void UI_EquipmentNewWindow::UpgradePanel(const Ins_Equip& equip) {
    const int uid = equip.uidNumber();
    const Player& player = UserProxy::player;
    const bool isWorn = player.store.Equip_isEquipped(uid);
    const auto& panel = find<Widget>(detail + "/UpgradePanel");
    show(detail + "/UpgradePanel");
    hide(detail + "/XiangqianPanel");
    showEquipPowers(panel, equip);
    showEquipSuit(panel, equip);
    showCosts(player.Equip_levelUpGradeVo(equip));
    show(buttons + "WearButton", !isWorn);
    show(buttons + "UnWearButton", isWorn);

    const StoreProxy& store = StoreProxy::Instance();
    // Wearing or taking off closes the panel, while raising keeps it open and shows the new state
    // through refreshPiece. Both run only when the store answers, long after this method has
    // returned, hence the copied uid.
    const auto changed = whileAlive([this] {
        closeDetail();
        refreshAll();
    });
    const auto raised = whileAlive([this, uid] { refreshPiece(uid); });
    // The store is the one shared instance, so it may be captured by reference; uid and the
    // callbacks are copied because they are locals.
    onClick(buttons + "WearButton", [=, &store] {
        UIAudioManager::PlayUISound("zhuangbei");
        store.Equiped(uid, [=] {
            changed();
            // The guide is checked after the page has been redrawn, so it meets the new state.
            UserProxy::CheckGuide();
        });
    });
    onClick(buttons + "UnWearButton", [=, &store] { store.RemoveEquiped(uid, changed); });
    onClick(buttons + "UpgradeButton", [=, this, &store] {
        // The effect starts with the tap and does not wait for the answer.
        OpenUpgradeEffect();
        store.EquipLevelUpgrade(uid, raised);
    });
    onClick(buttons + "OnekeyButton", [=, this, &store] {
        OpenUpgradeEffect();
        store.EquipLevelUpgrade_MaxLevel(uid, raised);
    });
}

void UI_EquipmentNewWindow::showCosts(const Vo_Equip_levelUpGrade& grade) const {
    // At level 20 of 20 both buttons disappear. At 19 of 20 they stay, and isOpen decides whether
    // they respond and carry their tips.
    const bool isOpen = grade.isCanLevelUp(), isLast = grade.level() >= grade.maxLevel();
    for (const std::string button : {"UpgradeButton", "OnekeyButton"}) {
        show(buttons + button, !isLast);
        show(buttons + button + "/Tips", isOpen);
        makeClickable(*this, buttons + button, isOpen);
    }
    hide(tabs + "/XiangqianTips");
    show(tabs + "/UpgradeTips", isOpen);
    // With 3 owned and 5 needed it reads 3 and /5, the 3 in the colour for missing. Owning exactly
    // 5 already counts as enough.
    const auto showCost = [this](const std::string& name, int owned, int needed) {
        text(upgrade + name + "/MyNum", owned);
        text(upgrade + name + "/NeedNum", "/" + std::to_string(needed));
        find<Text>(upgrade + name + "/MyNum").color = owned < needed ? missing : enough;
    };
    const ItemVo blueprint = grade.self_ItemVo();
    showCost("Tuzhi", blueprint.count, grade.need_ItemVo().count);
    showCost("Gold", grade.self_Gold(), grade.need_Gold());
    // A blueprint without a config row has no icon name to read, so the row is checked before it
    // is used.
    IconManager::Instance().SetIcon(find<Image>(upgrade + "Tuzhi/Icon"), IconPrefixConst::ItemIcon,
        blueprint.itemMo() ? std::string_view(blueprint.itemMo()->icon) : "");
}

// Hidden and shown again, it plays from its start.
void UI_EquipmentNewWindow::OpenUpgradeEffect() const {
    UIAudioManager::PlayUISound("shengji");
    CloseUpgradeEffect();
    show(detail + "/shengji");
}

void UI_EquipmentNewWindow::CloseUpgradeEffect() const { hide(detail + "/shengji"); }

void UI_EquipmentNewWindow::ShowHuishouPanel(const Ins_Equip& equip) {
    show(recycle);
    openPage(*this, E_DownGradingType::DownGrading_Level);
    // Both pages are first set to the state in which nothing can be given back; then each option
    // that is possible overwrites its own page. A page without such an option keeps its warning
    // and a button that does not respond.
    for (const auto& way : ways) SetPanelNoneData(recycle + way.page, equip);
    for (const Vo_Equip_DownGrading& option : UserProxy::player.Equip_DownGrading(equip))
        if (!option.isNotDownGrading) showDownGrading(option, equip);
}

void UI_EquipmentNewWindow::SetPanelNoneData(const std::string& page, const Ins_Equip& equip) const {
    show(page + "/WaringText");
    makeClickable(*this, page + "/JiangjiButton", false);
    SetItemData(find<Widget>(page + "/ItemPrefab"), equip);
    // showDownGrading only appends cells, so what an earlier piece left has to go first.
    CleanContent(find<Widget>(page + "/Content"));
}

// What the piece becomes, and what comes back for it.
void UI_EquipmentNewWindow::showDownGrading(const Vo_Equip_DownGrading& option, const Ins_Equip& equip) {
    // The comparison serves as an index: false is 0, the level entry, and true is 1, the quality
    // entry. The order of the entries in ways must stay as it is.
    const auto& way = ways[option.type == E_DownGradingType::DownGrading_Qual];
    const std::string page = recycle + way.page;
    const auto addCell = [&]() -> Widget& { return addCopy(*this, page + "/ContentItemPrefab", page + "/Content"); };
    Ins_Equip left = option.equip;
    // What remains is still the same piece, so the preview carries its uid.
    left.uid = equip.uid;
    SetItemData(addCell(), left);
    // The list starts with the piece itself, because the reward window shows it too. Its cell has
    // already been drawn as equipment above, which is why the loop below begins at 1 and adds only
    // the materials and blueprints.
    std::vector<ItemVo> rewards{left};
    if (option.composeMaterial) rewards.push_back(*option.composeMaterial);
    // Blueprints with a count of 0 get neither a cell nor a place among the rewards.
    if (option.tuzhiItem.count > 0) rewards.push_back(option.tuzhiItem);
    for (std::size_t i = 1; i < rewards.size(); ++i) SetItemData(addCell(), rewards[i]);

    hide(page + "/WaringText");
    makeClickable(*this, page + "/JiangjiButton", true);
    // The option and the piece are references that may be gone by the time of the tap, so the
    // rewards, the type and the uid are copied into the handler.
    onClick(page + "/JiangjiButton", [=, this, type = option.type, uid = equip.uidNumber()] {
        const auto done = whileAlive([=, this] {
            showRewards(rewards);
            hide(recycle);
            // The detail panel is still open below, so it is filled again with the lowered piece,
            // or closed if the store has it no longer.
            refreshPiece(uid);
        });
        const StoreProxy& store = StoreProxy::Instance();
        type == E_DownGradingType::DownGrading_Level ? store.Equip_DownGradingLevel(uid, done)
                                                     : store.Equip_DownGradingQual(uid, done);
    });
}
