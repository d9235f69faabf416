/*
 * Gives a test one skill at a time: the constructor adds the skills to the schedule and clears
 * what they share, skill() builds data with known numbers, and hold() puts a slot with that data
 * into the world. Afterwards headings() and lost() show what came of it.
 */
#pragma once

#include "battle/battle_fixture.h"
#include "battle/skills/skill.h"

#include <algorithm>

// A hero with a skill in hand, and demons that stand still.
class SkillTest : public BattleTest {
protected:
    SkillTest() {
        addSkills(schedule);
        // This table is static and outlives a test, so entries from the one before are dropped.
        SharedStaticTool::skillInfo.clear();
        playerAttribute.nearMonsterInfo = {};
    }

    static EcsSkillMo skill(int bullets, int star = 1) {
        return {.damage = 100,
            .starLv = star,
            .supperLv = 99,
            .bullet_num = bullets,
            .bullet_size = 1,
            .bullet_speed = 6,
            .bullet_sustainTime = 1,
            .bullet_damageTimes = 1,
            .coolTime = 10};
    }
    template<class Slot> Slot& hold(const EcsSkillMo& skill) {
        Slot slot;
        slot.skillData = skill;
        return *world.get<Slot>(world.create(slot));
    }

    // Where the bullets in flight head for, in degrees.
    std::vector<int> headings() {
        std::vector<int> all;
        world.each<PlayerData>([&](const Triggers&, const Transform& place) {
            // Multiplied by ten before rounding, which keeps one decimal of the angle in an int.
            if (place.scale > 0 && place.position.z > -10) all.push_back(rounded(angleOf(place.rotation.right()) * 10));
        });
        std::ranges::sort(all);
        return all;
    }
    int lost(Entity monster) { return int(at(monster).maxHP - at(monster).hp); }
};
