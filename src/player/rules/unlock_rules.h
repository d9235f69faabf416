#pragma once

// When a function or a skill opens to a player.

struct Player;
struct sm_fun_unlock;
struct sm_skills;

// Does a player fulfil one of a function's two conditions?
bool isUnlocked(const Player& player, const sm_fun_unlock& row);
// Does a player fulfil the condition of a skill? Whether it is sealed plays no part.
bool isUnlocked(const Player& player, const sm_skills& row);
