/*
 * Puts a hero among motionless targets and measures what his skills do to them. The constructor
 * starts a fight with the one still monster row; tests bring such monsters, learn a skill built by
 * skill(), and read the bullets through flying() and headings() or the damage through blows().
 */
#include "battle/skills/skills_fixture.h"

#include <algorithm>

SkillsTest::SkillsTest() {
    sm_monster row = monster(still);
    row.speed = 0;
    row.hp = int(health);
    row.repulse_distance = 0;
    fight(row);
    playerAttribute.nearMonsterInfo = {};
}

EcsSkillMo SkillsTest::skill(eSkillType type, int star) {
    return {.damage = 100,
        .skillId = int(type) * 1000 + star,
        .typeId = int(type),
        .starLv = star,
        .supperLv = 6,
        .bullet_num = 1,
        .bullet_size = 1,
        .bullet_speed = 10,
        .bullet_sustainTime = 2,
        .bullet_explodeRange = 1,
        .bullet_damageTimes = 5,
        .coolTime = 100,
        .hitBoxDelay = 0.5f};
}

std::vector<Transform> SkillsTest::flying() {
    std::vector<Transform> all;
    world.each<PlayerData>([&](const Triggers&, const Transform& place) {
        if (place.scale > 0 && place.position.z > -10) all.push_back(place);
    });
    return all;
}

std::vector<int> SkillsTest::headings() {
    std::vector<int> all;
    for (const Transform& place : flying()) all.push_back(rounded(angleOf(place.rotation.right()) * 10));
    std::ranges::sort(all);
    return all;
}

// Runs int(seconds * 60) ticks, 30 for half a second, and notes the loss of a tick that changed
// it; two hits within one tick make one entry.
std::vector<int> SkillsTest::blows(Entity monster, double seconds) {
    std::vector<int> all;
    for (int i = 0; i < int(seconds * 60); ++i) {
        const std::int64_t before = lost(monster);
        tick();
        if (lost(monster) != before) all.push_back(int(lost(monster) - before));
    }
    return all;
}
