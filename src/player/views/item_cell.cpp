/*
 * Fills an item cell with a piece of equipment, a gem or a plain item. The ItemVo overload chooses
 * by item type and hands equipment to the Ins_Equip overload, which in turn passes compose
 * materials back as plain ItemVo. The helpers skip child widgets that a cell doesn't have, so
 * differently built cells can share this code. Each path hides the parts it has no use for, since
 * a cell may have held something else before.
 */
#include "player/views/item_cell.h"

#include "config/rows/equipment.h"
#include "config/rows/items.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/records/signed_in.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/pieces.h"

// The children of frames are named by number, and the one with this number is shown.
void SetQuality(Object& frames, int quality) { showOnly(frames, std::to_string(quality)); }

// Several qualities share a frame: 6 gives 4, 7 gives 5 and 15 gives 6. Below 5 and above 16 the
// number is passed on unchanged.
int frameOf(int equipQuality) {
    if (equipQuality == 5 || equipQuality == 6) return 4;
    if (equipQuality >= 7 && equipQuality <= 10) return 5;
    if (equipQuality >= 11 && equipQuality <= 15) return 6;
    return equipQuality == 16 ? 7 : equipQuality;
}

static void show(const Widget& cell, std::initializer_list<const char*> names, bool visible) {
    for (const char* name : names)
        if (cell.has(name)) cell.show(name, visible);
}

static void setText(const Widget& cell, const char* name, const std::string& value) {
    if (cell.has(name)) cell.text(name, value);
}

static void setFrame(const Widget& cell, const char* name, int quality) {
    if (Object* frames = cell.object().find(name)) SetQuality(*frames, quality);
}

// Drawings differ in size; the cell has room for one, and keeps its shape.
static void setIcon(const Widget& cell, const char* name, const char* group, const std::string& icon) {
    if (cell.has(name)) IconManager::Instance().SetIcon(cell.find<Image>(name), group, icon);
}

static void bindClick(Widget& cell, CellAction callback) {
    if (!cell.has("ClickImage")) return;
    // The handler keeps a reference to the cell and no copy, so the Widget object must stay at its
    // address for as long as it can be clicked. The callback is moved in and may be empty, in
    // which case a click does nothing.
    cell.onClick("ClickImage", [&cell, callback = std::move(callback)] {
        if (callback) callback(cell);
    });
}

// The small mark of the position that a piece or a gem belongs to.
static std::string positionIcon(int frame, int position) {
    return "Position-" + std::to_string(frame) + "-" + std::to_string(position);
}

void SetItemData(Widget& cell, const Ins_Equip& piece, CellAction callback) {
    // The cast picks the other overload; without it this function would call itself.
    if (piece.isComposeMaterial()) return SetItemData(cell, static_cast<const ItemVo&>(piece), std::move(callback));
    const sm_equip* row = piece.Mo();
    const int frame = frameOf(piece.qual);
    const std::string steps = piece.qualAdd_num();
    show(cell, {"Pet", "Lock", "rarity"}, false);
    // A plain item hides Position, so it must be shown again when the cell is reused.
    show(cell, {"Position", "Num", "ClickImage"}, true);
    setFrame(cell, "Border", frame);
    setText(cell, "Num", std::to_string(piece.level) + "级");
    // Without steps both the label and its background disappear.
    show(cell, {"LevelBG", "LevelNum"}, !steps.empty());
    setFrame(cell, "LevelBG", frame);
    setText(cell, "LevelNum", steps);
    // Rarity 2 replaces the position mark; a piece without a row keeps the mark.
    setIcon(cell, "Position", IconPrefixConst::EquipIcon,
        row && row->rarity == 2 ? "Rarity-S" : positionIcon(frame, piece.posId()));
    setIcon(cell, "IconImage", IconPrefixConst::ItemIcon, piece.icon());
    bindClick(cell, std::move(callback));
}

static void setGem(const Widget& cell, const ItemVo& item) {
    // A temporary gem with nothing but the type is enough here, as quality, icon and position are
    // asked of it and no uid or owner is.
    Ins_Gem gem;
    gem.typeId = item.typeId;
    show(cell, {"Pet", "Taozhuang", "GemSlot", "LevelBG", "LevelNum", "Lock"}, false);
    show(cell, {"Position", "Num", "ClickImage"}, true);
    setFrame(cell, "Border", gem.qual());
    setText(cell, "Num", "");
    setIcon(cell, "IconImage", IconPrefixConst::ItemIcon, gem.icon());
    setIcon(cell, "Position", IconPrefixConst::EquipIcon, positionIcon(gem.qual(), gem.position()));
}

static void setItem(const Widget& cell, const ItemVo& item) {
    const sm_item* row = item.itemMo();
    show(cell, {"Taozhuang", "Position", "GemSlot", "LevelBG", "LevelNum", "Lock", "Pet", "rarity"}, false);
    setFrame(cell, "Border", item.qual());
    setText(cell, "Num", "X" + std::to_string(item.count));
    setIcon(cell, "IconImage", IconPrefixConst::ItemIcon, row ? row->icon : "");
}

void SetItemData(Widget& cell, const ItemVo& item, CellAction callback) {
    if (item.ItemType() == EnumItemType::Equip) {
        const Ins_Equip* owned = SignedIn::player.store.equip.find(item.uidNumber());
        // The uid alone isn't enough: the piece found must also be of the item's type, or the cell
        // would show the level and quality of another piece.
        if (owned && owned->typeId == item.typeId) return SetItemData(cell, *owned, std::move(callback));
        // Not in the signed-in player's store, as with a preview: a temporary piece of level 1
        // stands in, so the cell reads "1级".
        Ins_Equip piece;
        piece.typeId = item.typeId;
        piece.level = 1;
        piece.qual = item.qual();
        return SetItemData(cell, piece, std::move(callback));
    }
    item.ItemType() == EnumItemType::Gem ? setGem(cell, item) : setItem(cell, item);
    // Equipment has returned above with its callback already moved on; only gems and plain items
    // are bound here.
    bindClick(cell, std::move(callback));
}
