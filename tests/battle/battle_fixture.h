#pragma once

#include "battle/world/battle_world.h"
#include "battle/world/field/items.h"
#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"
#include "support/log_watch.h"

#include <gtest/gtest.h>
#include <string>
#include <vector>

// A field with a hero on it and nothing that moves by itself. What the stage would hear is written down.
class BattleTest : public testing::Test, public BattleReports {
protected:
    BattleTest();
    ~BattleTest() override;

    LogWatch logWatch;
    World world;
    Schedule schedule;
    std::vector<std::string> news;

    void tick(int times = 1, float dt = 1 / 60.0f);
    void pass(float seconds) { tick(int(seconds * 60 + 0.5f)); }

    // The hero has 100 of 100 hit points; the next ones change it.
    void props(EcsPlayerProps props);
    static EcsPlayerProps strong() { return {.atk = 10, .hp = 100, .hpMax = 100, .speed = 1}; }

    Entity monster(MonsterData data, Vec3 place = {5, 0, 0});
    const MonsterData& at(Entity monster) { return *world.get<MonsterData>(monster); }
    void hit(Entity monster, SkillHitData hit);
    void hit(Entity monster, int damage) {
        hit(monster, {.skillDamageInfo = {.damage = damage, .bossDamage = damage}});
    }

    // The kinds of things that lie on the ground, in the order in which they came.
    std::vector<int> items();
    std::string heard() {
        std::string all;
        for (const std::string& line : news) all += line + "; ";
        news.clear();
        return all;
    }

private:
    void ReceiveECSEvent(eBattleEventType type, std::int64_t val, int playerID) override;
    void ReceiveECSItemEvent(int id, int num, int playerID) override;
    void ReceiveECSKillMonster(int id, int num, int skillType, bool isBoss, int playerID) override;
};
