#pragma once

#include "config/record.h"
#include "core/ordered_map.h"

#include <map>
#include <optional>

// A kind of equipment. Odd positions give attack, even ones hit points.
// qual_predicateId lists qualities and the predicate that each unlocks.
struct sm_equip : Row<sm_equip> {
    int id = 0, typeId = 0, type = 0, qual = 0, rarity = 0, position = 0, suitId = 0, mark = 0;
    TextCell name, desc, icon, qual_predicateId, etc;

    COLUMNS(id, typeId, type, name, qual, rarity, position, desc, icon, qual_predicateId, etc, suitId, mark)
};

// How a piece rises from quality qual: type, quality and number of the pieces it takes. Type 1 wants the same piece.
struct sm_equip_compose : Row<sm_equip_compose> {
    struct Materials {
        int type = 0, qual = 0, count = 0;
    };

    int id = 0, qual = 0;
    TextCell compose_condition;

    COLUMNS(id, qual, compose_condition)

    std::optional<Materials> materials() const; // none unless the cell holds three numbers
};

// What a piece is worth by rarity, quality and position, and what each level adds.
struct sm_equip_levelup : Row<sm_equip_levelup> {
    int id = 0, rarity = 0, qual = 0, posId = 0, level_max = 0, base_attck = 0, base_hp = 0, add_attck = 0, add_hp = 0;

    COLUMNS(id, rarity, qual, posId, level_max, base_attck, base_hp, add_attck, add_hp)
};

// What one level costs, by the level that a piece has.
struct sm_equip_levelup_material : Row<sm_equip_levelup_material> {
    int id = 0, level = 0, needGold = 0, needItem = 0;

    COLUMNS(id, level, needGold, needItem)
};

// One of the six positions of equipment, and the blueprint that levels its pieces.
struct sm_equip_position : Row<sm_equip_position> {
    int id = 0, position = 0, costTuzhiId = 0, upgradeType = 0;
    TextCell name, desc, icon;

    COLUMNS(id, name, position, desc, icon, costTuzhiId, upgradeType)
};

// What a worn piece adds to the factor of the fight power.
struct sm_equip_power : Row<sm_equip_power> {
    int id = 0, rarity = 0, position = 0, qual = 0;
    float power = 0;

    COLUMNS(id, rarity, position, qual, power)
};

// A suit. num worn pieces grant the predicate that effect names.
struct sm_equip_suit : Row<sm_equip_suit> {
    int id = 0, typeId = 0, num = 0;
    TextCell name, effect, desc, icon;

    COLUMNS(id, typeId, name, num, effect, desc, icon)
};

// A kind of gem. synthesis is the recipe position_quality_count, empty when it can't be composed.
struct sm_gem : Row<sm_gem> {
    int id = 0, typeId = 0, position = 0, qual = 0, isfixed_predicateId = 0, predicateId = 0;
    TextCell synthesis;

    COLUMNS(id, typeId, position, qual, synthesis, isfixed_predicateId, predicateId)

    // The gems of a position that can be composed, by quality.
    static std::map<int, const sm_gem*> GetGemConfInfo(int posId);
    // Those of all positions, by quality and then by position.
    static std::map<int, OrderedMap<int, const sm_gem*>> GetGemConfInfo();
};

// How many gem slots a piece of this quality has, and how many more can be bought.
struct sm_gem_slotposition : Row<sm_gem_slotposition> {
    int id = 0, qual = 0, initNum_slot = 0, buyNum_slot = 0;
    TextCell cost;

    COLUMNS(id, qual, initNum_slot, buyNum_slot, cost)
};

// A record without a table: the document holds no rows of it.
struct sm_equip_levelupgrade : Row<sm_equip_levelupgrade> {
    int level = 0, rarity = 0, qual = 0, posId = 0, needGold = 0, needItemNum = 0, attckNum = 0, hpNum = 0;

    COLUMNS(level, rarity, qual, posId, needGold, needItemNum, attckNum, hpNum)
};
