#include "battle/skills/skills_fixture.h"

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
