#pragma once

#include "player/records/info_store.h"

struct Player;

// Where a gem would go.
struct GemTarget {
    enum Kind { freeSlot = 1, replace = 2, none = 3 } kind;
    int slot = 0; // the one with a gem of the same kind, which it replaces
};

// The gems of one piece of equipment.
struct Vo_Equip_GemSet {
    struct GemSlotVo {
        int index = 0, slotId = 0;
        Ins_Gem ins_gem;
        bool isUnlock = false, isSetGem = false;
        ItemVo buySlot_Cost;
        bool isRedTip = false;
    };

    static constexpr int firstQualWithGems = 4;

    const Player* player;
    int uid;
    std::string ComposeGemParas = {}; // what the server is asked to compose

    const Ins_Equip* ins_equip() const; // none when the piece is gone
    bool isCanGemSet() const;
    bool isFull_GemSlot() const;
    bool gem_isSet(const ItemVo& gem) const;
    std::vector<gemVo> gems() const;
    bool GetFreeGems() const; // is there a gem that could be set here?
    GemTarget GemSetType(int gemUid) const;

    // The gems that composing takes, best ones first. Fills ComposeGemParas.
    std::vector<gemVo> GemComposeInfo();
    bool isHasCompose() { return !GemComposeInfo().empty(); }

    // The slots have no dot and no list of their own.
    static constexpr bool RedTip_GemSet = false;
    static std::vector<GemSlotVo> GetGemSlotVos() { return {}; }
    static std::vector<std::string> GetGemPredicate() { return {}; }
};
