// The commands that put magic treasures on and take them off.

#include "config/rows/treasures.h"
#include "server/command.h"

namespace StandIn {

static OrderedMap<int, int>& slotsOf(Player& player, int category) {
    require(category == 1 || category == 2, ErrCode::paras_err);
    return Enum_FaBaoCategory(category) == Enum_FaBaoCategory::zhudong ? player.store.fabao_equip_zhudong
                                                                       : player.store.fabao_equip_beidong;
}

// Puts a treasure into one of six slots of its kind, also in place of another one.
static Answer wearTreasure(Call& call) {
    constexpr int slotCount = 6;
    const int category = call.arg(0), slot = call.arg(1), type = call.arg(2);
    OrderedMap<int, int>& slots = slotsOf(call.player, category);
    const Ins_FaBao* treasure = call.player.store.fabao_star.find(type);
    require(treasure && treasure->Mo(), ErrCode::user_store_NoItem);
    require(treasure->Mo()->category == category && slot >= 1 && slot <= slotCount, ErrCode::paras_err);
    for (const auto& [other, worn] : slots) require(worn != type || other == slot, ErrCode::ope_err);
    slots[slot] = type;
    return {{"store"}};
}

static Answer takeOffTreasure(Call& call) {
    slotsOf(call.player, call.arg(0)).erase(call.arg(1));
    return {{"store"}};
}

void addTreasureCommands(Commands& commands) {
    commands[CmdCode::store_fabao_equip] = wearTreasure;
    commands[CmdCode::store_fabao_replace] = wearTreasure;
    commands[CmdCode::store_fabao_remove] = takeOffTreasure;
}

}
