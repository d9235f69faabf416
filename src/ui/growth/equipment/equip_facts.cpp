/*
 * Writes one piece of equipment into whatever panel it is handed, by looking up fixed widget names
 * below it; a panel that wants one of these views has to carry those names. Nothing is kept
 * between calls: level, powers and suit are asked anew of the owner passed in. The power rows are
 * built by the same clear-then-copy helpers that the windows use for their own lists, while the
 * rest overwrites texts, icons and visibility in place.
 */
#include "ui/growth/equipment/equip_facts.h"

#include "config/rows/equipment.h"
#include "engine/widgets/graphic.h"
#include "player/records/signed_in.h"
#include "player/rules/equip_views.h"
#include "player/views/item_cell.h"
#include "shell/resources/icon_manager.h"

static constexpr Color grey{128, 128, 128, 255};

void SetEquipQuality(const Widget& frames, int quality) { SetQuality(frames.object(), frameOf(quality)); }
void SetGemQuality(const Widget& frames, int quality) { SetQuality(frames.object(), quality); }
void CleanContent(const Widget& group) { group.object().destroyChildren(); }

// The copy is switched on by itself, so the model can stay hidden in the panel. The reference
// holds until the list is cleared with CleanContent.
Widget& addCopy(const Ui& panel, const std::string& model, const std::string& list) {
    Object& made = *panel.find<Widget>(model).object().copy(&panel.find<Widget>(list).object());
    made.setActive(true);
    return *widgetOf(made);
}

// A piece gives either attack or hit points.
void showEquip(const Ui& panel, const Ins_Equip& equip, const Player& owner) {
    const Vo_Equip_levelUpGrade grade = owner.Equip_levelUpGradeVo(equip);
    const int attack = equip.Atk(), hp = equip.Hp();
    SetEquipQuality(panel.find<Widget>("Border"), equip.qual);
    panel.text("ATK/Num", attack);
    panel.text("HP/Num", hp);
    // Hit points win: with attack 10 and hp 50 only HP shows, with attack 10 and hp 0 only ATK,
    // with both at 0 neither.
    panel.show("ATK", attack > 0 && hp <= 0);
    panel.show("HP", hp > 0);
    SetItemData(panel.find<Widget>("ItemPrefab"), equip);
    panel.text("TitleText", equip.qualName() + equip.name() + equip.qualAdd_num());
    panel.text("DescText", equip.desc());
    panel.text("LVText", "等级:" + std::to_string(grade.level()) + "/" + std::to_string(grade.maxLevel()));
}

// What it cannot do yet is grey.
void showEquipPowers(const Ui& panel, const Ins_Equip& equip, const Player& owner) {
    CleanContent(panel.find<Widget>("Quality/Content"));
    for (const auto& [quality, words] : owner.Equip_AttrAdd(equip).qualPredicateDesc()) {
        Widget& row = addCopy(panel, "Quality/SkillPrefab", "Quality/Content");
        // A piece of quality 3 has its rows up to 3 open, and one for 4 grey and locked.
        const bool isUnlocked = equip.qual >= quality;
        SetEquipQuality(row.find<Widget>("BG"), quality);
        row.text("Content", words);
        row.show("Lock", !isUnlocked);
        auto& label = row.find<Text>("Content");
        label.color = isUnlocked ? white : grey;
        // The height follows the words, so it is taken after they are set.
        row.setHeight(label.preferredHeight());
    }
}

void showEquipSuit(const Ui& panel, const Ins_Equip& equip, const Player& owner) {
    const Vo_Equip_Suit suit = owner.store.Equip_Suit(equip);
    const sm_equip_suit* row = suit.Mo();
    panel.show("Suit", row);
    // A piece without a suit row hides the block and stops here, as everything below reads from
    // the row.
    if (!row) return;
    panel.text("Suit/Name", row->name + "(" + std::to_string(suit.cur) + "/" + std::to_string(suit.max()) + ")");
    panel.text("Suit/Desc", row->desc);
    IconManager::Instance().SetIcon(panel.find<Image>("Suit/Icon"), IconPrefixConst::EquipIcon, row->icon);
}
