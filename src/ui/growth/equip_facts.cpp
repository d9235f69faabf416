#include "ui/growth/equip_facts.h"

#include "config/equipment.h"
#include "engine/widgets/graphic.h"
#include "player/equip_views.h"
#include "player/item_cell.h"
#include "player/signed_in.h"
#include "shell/icon_manager.h"

static constexpr Color grey{128, 128, 128, 255};

Widget& addCopy(const Ui& panel, const std::string& model, const std::string& list) {
    Object& made = *panel.find<Widget>(model).object().copy(&panel.find<Widget>(list).object());
    made.setActive(true);
    return *widgetOf(made);
}

// A piece gives either attack or hit points.
void showEquip(const Ui& panel, const Ins_Equip& equip, const Player& owner) {
    const Vo_Equip_levelUpGrade grade = owner.Equip_levelUpGradeVo(equip);
    const int attack = equip.Atk(), hp = equip.Hp();
    SetQuality(panel.find<Widget>("Border").object(), frameOf(equip.qual));
    panel.text("ATK/Num", attack);
    panel.text("HP/Num", hp);
    panel.show("ATK", attack > 0 && hp <= 0);
    panel.show("HP", hp > 0);
    SetItemData(panel.find<Widget>("ItemPrefab"), equip);
    panel.text("TitleText", equip.qualName() + equip.name() + equip.qualAdd_num());
    panel.text("DescText", equip.desc());
    panel.text("LVText", "等级:" + std::to_string(grade.level()) + "/" + std::to_string(grade.maxLevel()));
}

// What it cannot do yet is grey.
void showEquipPowers(const Ui& panel, const Ins_Equip& equip, const Player& owner) {
    panel.find<Widget>("Quality/Content").object().destroyChildren();
    for (const auto& [quality, words] : owner.Equip_AttrAdd(equip).qualPredicateDesc()) {
        Widget& row = addCopy(panel, "Quality/SkillPrefab", "Quality/Content");
        const bool isUnlocked = equip.qual >= quality;
        SetQuality(row.find<Widget>("BG").object(), frameOf(quality));
        row.text("Content", words);
        row.show("Lock", !isUnlocked);
        auto& label = row.find<Text>("Content");
        label.color = isUnlocked ? white : grey;
        row.setHeight(label.preferredHeight());
    }
}

void showEquipSuit(const Ui& panel, const Ins_Equip& equip, const Player& owner) {
    const Vo_Equip_Suit suit = owner.store.Equip_Suit(equip);
    const sm_equip_suit* row = suit.Mo();
    panel.show("Suit", row);
    if (!row) return;
    panel.text("Suit/Name", row->name + "(" + std::to_string(suit.cur) + "/" + std::to_string(suit.max()) + ")");
    panel.text("Suit/Desc", row->desc);
    IconManager::Instance().SetIcon(panel.find<Image>("Suit/Icon"), IconPrefixConst::EquipIcon, row->icon);
}
