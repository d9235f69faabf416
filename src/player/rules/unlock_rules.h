#pragma once

// When a function or a skill opens to a player.

struct Player;
struct sm_fun_unlock;
struct sm_skills;

// Does a player fulfil one of a function's two conditions?
bool isUnlocked(const Player& player, const sm_fun_unlock& row);
// What opens a skill: the stage, the hero, the defeats or the level of this number. Given ones are open to everybody;
// the spell book shows those with a 1, as which an empty cell counts.
struct SkillCondition {
    enum Kind { Given, Stage, Hero, Defeats, Never, Level };
    int kind = Given, value = 1;
};
SkillCondition conditionOf(const sm_skills& row);
// Does a player fulfil the condition of a skill? Whether it is sealed plays no part.
bool isUnlocked(const Player& player, const sm_skills& row);
