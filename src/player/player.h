#pragma once

#include "player/info_active.h"
#include "player/info_gates.h"
#include "player/info_heros.h"
#include "player/info_private_state.h"
#include "player/info_store.h"
#include "player/info_task.h"
#include "player/info_user_base.h"

// All that belongs to one player. The game server owns it: a login brings the whole, later replies bring new parts.
struct Player {
    std::string uid;
    int zoneid = 0;
    std::string TK; // goes with every command
    int ageRange = -1;
    Info_UserBase baseInfo;
    Info_PrivateState privateState;
    Info_Active active;
    Info_Store store;
    Info_Gates gates;
    Info_Heros heros;
    Info_Task task;

    FIELDS(uid, zoneid, TK, ageRange, baseInfo, privateState, active, store, gates, heros, task)
};

// Puts a part of a reply in place of the player's own. A reply without it leaves the old one.
template<class Part> void take(Part& own, const std::optional<Part>& sent) {
    if (sent) own = *sent;
}
