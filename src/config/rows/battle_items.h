#pragma once

#include "config/record.h"

// What lies on the battlefield. For the chicken leg (13) extends is the health it restores, in percent.
struct sm_battleItem : Row<sm_battleItem> {
    int typeId = 0, extends = 0;
    TextCell name, icon, desc, extends_desc;

    COLUMNS(typeId, name, icon, desc, extends, extends_desc)
};

// A box that a draw opens: wood box 101, gold box 102, skill box 103, blueprint bag 301. extends is its drop text.
struct sm_battleBox : Row<sm_battleBox> {
    struct SkillBoxBoomResult {
        int skillNum = 0, gold = 0;
    };

    int typeId = 0;
    TextCell name, icon, desc, extends, extends_desc;

    COLUMNS(typeId, name, icon, desc, extends, extends_desc)

    // What a wood box holds, drawn from the box's own drop text or from another.
    int GetWoodBoxBoomItems(std::string_view dropStr) const;
    int GetEquipBoxItem() const;
    SkillBoxBoomResult GetSkillBoxBoomIds() const;
    std::vector<int> GetGoldBoxBoomItems() const;

    static const sm_battleBox* GetMobyID(int id) { return byId(id); }
    // Draws one of "id:chance,id:chance". Chances are percentages; what they leave over is a draw of 0.
    static int rollDropstr(std::string_view str);
};
