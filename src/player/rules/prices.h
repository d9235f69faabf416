#pragma once

#include "player/records/player.h"

// What the game server takes for a service, and the client shows.

int revivalPrice(int revivals);                // in yuanbao, after so many revivals in a fight
int namePrice(const Info_PrivateState& state); // in yuanbao, for another name
ItemVo towerSkillsPrice(); // gold (1) or yuanbao (2), for new skills once the free ones of a day are used up
