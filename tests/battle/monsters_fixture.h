/*
 * Sets up a small battle for monster tests: it loads tables, enters a world, lets a test place
 * monsters by hand and moves the time on in steps of a sixtieth of a second. The fixture is itself
 * the receiver of battle reports and keeps them in lists that a test reads afterwards. fight has
 * to come before bring or begin, because it loads the rows that their ids refer to.
 */
#pragma once

#include "battle/world/battle_world.h"
#include "battle/world/field/traps.h"
#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"
#include "battle/world/monsters/monster_skills.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/static_tool.h"
#include "config/loaded.h"
#include "config/rows/monsters.h"
#include "config/rows/settings.h"
#include "engine/clock.h"
#include "engine/draw/sprite.h"
#include "engine/files/files.h"
#include "engine/world/schedule.h"

#include <vector>

// A main-plot fight on an open map of 200 by 200, with a hero of 1000 hit points in its middle and no monsters yet.
class MonstersTest : public LoadedConfig, protected BattleReports {
protected:
    struct Report {
        eBattleEventType type;
        std::int64_t val;
    };
    World world;
    Schedule schedule;
    std::vector<Report> reports;
    // One id for each reported kill in order of arrival, so a death told twice would show up
    // twice.
    std::vector<int> kills;
    sm_monster_Skill skill;

    MonstersTest();
    ~MonstersTest() override { battleReports = nullptr; }

    // Begins the fight with these monsters and skills in the tables.
    template<class... Rows> void fight(Rows... rows) {
        // The rows go in before the shared tools are built, and the world is entered last, when
        // both are ready.
        load(sm_glc2{}, rows...);
        SharedStaticTool::Build();
        enter();
    }
    void enter();
    void pass(double seconds);
    void tick() { schedule.tick(world, 1 / 60.0f); }

    static sm_monster monster(int id, int type = MonsterKind::Normal);
    static sm_monster_Skill fan(int id, int bullets = 1);
    void begin(WaveComponent wave, std::vector<int> pool = {});

    // A monster at once, outside all waves.
    Entity bring(int id, Vec3 place);
    MonsterData& data(Entity monster) { return *world.get<MonsterData>(monster); }
    Vec3 placeOf(Entity thing) { return world.get<Transform>(thing)->position; }
    int count(int id);
    template<class T> int count() { return int(world.count<T>()); }
    int countReports(eBattleEventType type) const;

    void hit(Entity monster, int damage, float push = 0);

private:
    void ReceiveECSEvent(eBattleEventType type, std::int64_t val, int) override { reports.push_back({type, val}); }
    // An item joins the other reports with its id as the value; the other two numbers are dropped.
    void ReceiveECSItemEvent(int id, int, int) override { reports.push_back({eBattleEventType::GetItem, id}); }
    void ReceiveECSKillMonster(int id, int, int, bool, int) override { kills.push_back(id); }
};
