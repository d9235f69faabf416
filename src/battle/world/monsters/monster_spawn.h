#pragma once

#include "battle/world/monsters/monster.h"

class World;
struct Step;

// How a monster comes to the field, where its row in the table does not say it.
struct Arrival {
    bool isBoss = false;
    float deleteTime = 1800;
    float waitTime = 0;
    float birthTime = 0; // until then it is not to be seen
};

// What a kind of monster lives unless it is killed: runners are soon gone.
float lifeTime(const MonsterComponent& kind);

// How many more the field holds, whatever a wave asks for.
int roomForMonsters(World& world);

// Brings a monster of the table to the field, with its shield and its marks. None when it has no template.
Entity spawnMonster(Step& step, int id, Vec3 place, const Arrival& arrival);
