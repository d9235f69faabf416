#pragma once

#include "battle/monsters_fixture.h"
#include "battle/skills/skill.h"

// A hero who learns skills, among monsters that stand still and hardly ever die.
class SkillsTest : public MonstersTest {
protected:
    SkillsTest();

    static constexpr int still = 1001;
    static constexpr std::int64_t health = 1000000000;

    Entity bringStill(Vec3 place) { return bring(still, place); }
    std::int64_t lost(Entity monster) { return health - data(monster).hp; }

    // 100 damage, one bullet that flies 10 units a second for two seconds and hits five times.
    static EcsSkillMo skill(eSkillType type, int star = 1);
    template<class Slot> Slot& learn(const EcsSkillMo& skill) {
        Slot slot;
        slot.skillData = skill;
        return *world.get<Slot>(world.create(slot));
    }

    // Where those bullets head for, in whole degrees, in the order of their casting.
    template<class Bullet> std::vector<int> ways() {
        std::vector<int> found;
        world.each([&](const Bullet& bullet) { found.push_back(rounded(bullet.angle)); });
        return found;
    }

    // The bullets in flight, of whatever family: where they are, and where they point, in tenths of degrees and sorted.
    std::vector<Transform> flying();
    std::vector<int> headings();
    // What a monster loses, blow by blow, in so many seconds.
    std::vector<int> blows(Entity monster, double seconds);
};
