#pragma once

#include "config/record.h"

// A place that pets explore, at one level.
struct PetAreaColumns {
    int id = 0, areaId = 0, level = 0, isFixedRange = 0, output_num = 0, output_time = 0, dispatchPetNum = 0,
        unlockArea_userLv = 0, unlockArea_gold = 0;
    TextCell name, reward_fixed, reward_extra, icon, etc;

    COLUMNS(id, areaId, name, level, isFixedRange, output_num, output_time, reward_fixed, reward_extra, dispatchPetNum,
        unlockArea_userLv, unlockArea_gold, icon, etc)
};

// All levels of an area.
struct sm_pet_area : Row<sm_pet_area>, PetAreaColumns {};

struct sm_pet_area_level : Row<sm_pet_area_level>, PetAreaColumns {};

// What pets are worth by rarity and quality.
struct sm_pet_attr : Row<sm_pet_attr> {
    int id = 0, rarity = 0, qual = 0, attack = 0, inherit_attack = 0, addNum_attack = 0, hp = 0, inherit_hp = 0,
        addNum_hp = 0;

    COLUMNS(id, rarity, qual, attack, inherit_attack, addNum_attack, hp, inherit_hp, addNum_hp)
};

// How a pet rises from quality qual.
struct sm_pet_compose : Row<sm_pet_compose> {
    int id = 0, qual = 0;
    TextCell compose_condition;

    COLUMNS(id, qual, compose_condition)
};

// An egg. breedTs is in seconds; per lists rarity, quality, type and weight of the pets that may hatch.
struct sm_pet_egg : Row<sm_pet_egg> {
    int id = 0, typeId = 0, breedTs = 0, perItemId = 0;
    TextCell fastBreed_cost, reward, per, desc, icon, fixed_output;

    COLUMNS(id, typeId, breedTs, fastBreed_cost, reward, perItemId, per, desc, icon, fixed_output)
};

// What a pet brings home.
struct sm_pet_exploreoutput : Row<sm_pet_exploreoutput> {
    int id = 0, typeId = 0, qual = 0;
    TextCell exploreOutput;

    COLUMNS(id, typeId, qual, exploreOutput)
};
