#pragma once

// Pets, their eggs and their areas as a window would show them. No window uses them yet.

#include "player/records/ins_pet.h"
#include "player/records/item_vo.h"

struct sm_pet_area_level;
struct sm_pet_egg;

// A place where an egg is hatched. Yuanbao opens it, and ends the waiting.
struct Vo_Pet_BreedInfo {
    int slotId = 0, isUnlock = 0, eggId = 0, endTs = 0;

    Vo_Pet_BreedInfo(const Ins_BreedEggSlot& slot)
        : slotId(slot.uid)
        , isUnlock(slot.unlock)
        , eggId(slot.eggId)
        , endTs(slot.endTs) {}

    const sm_pet_egg* Mo() const;
    ItemVo buySlotCost() const;
    bool isCompleteBreed() const;
    std::string eggIcon() const;
    int GetFastBreedCash() const;
};

// How likely a kind of pet is, in percent.
struct Vo_PetAttr {
    int rarity = 0, qual = 0, petType = 0;
    double per = 0;
};

// What an egg may bring.
struct Vo_Pet_BreedPreviewInfo {
    int eggId = 0;

    const sm_pet_egg* Mo() const;
    std::optional<ItemVo> reward() const;
    std::optional<ItemVo> perCardItem() const;
    int breedTs() const; // minutes
    std::vector<Vo_PetAttr> per() const;
};

struct Vo_Pet_Output {
    int areaId = 0, output_num = 0, output_time = 0;

    const sm_pet_area_level* mo() const;
    std::string areaName() const;
};

// An area now and at its next level.
struct Vo_Pet_AreaUpgrade {
    int areaId = 0;
    std::string areaName;
    int areaLevel = 0;
    int output_num_cur = 0;
    ItemVo output_num_cur_ItemVo;
    int output_ts_cur = 0;
    int output_num_next = 0;
    ItemVo output_num_next_ItemVo;
    int output_ts_next = 0;
    std::vector<ItemVo> reward_extra;
    bool isUnlock_dispatchPetNum = false;
    int dispatchPetNum = 0, userLv = 0, gold = 0;
    bool isSatisfy_upgrade = false;
};
