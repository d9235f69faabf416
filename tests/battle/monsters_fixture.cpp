/*
 * Prepares a battle that runs the same way each time and gives tests small tables and helpers to
 * fill it. The constructor sets up what lasts for a whole test, enter() starts a fresh fight, and
 * pass() drives it in ticks of a sixtieth of a second. Reports of the battle come back to the
 * fixture itself, where tests count them.
 */
#include "battle/monsters_fixture.h"

#include "battle/world/monsters/monster_spawn.h"

#include <algorithm>

MonstersTest::MonstersTest() {
    Files::setFolders(testing::TempDir() + "monsters_test", ASSETS_DIR);
    if (!Sprites::any()) Sprites::open(ASSETS_DIR "/art/index.txt"); // how long a death lasts
    // A fixed moment instead of the machine's clock, so no result depends on when the tests run.
    Clock::drive(1'700'000'000'123);
    prepareWorld(world);
    addBattleSystems(schedule);
    battleReports = this;
}

void MonstersTest::enter() {
    world.reset();
    world.one<Random>() = Random(7);
    playerAttribute = {};
    // From here to the fence these are statics, which the reset of the world does not reach; a
    // former fight would leak into this one.
    BattleSharedData::GameMode = E_FightModel::MainPlot;
    BattleSharedData::isFightStarted = true;
    BattleSharedData::gatewave_MonsterRate = {1, 1};
    BattleSharedData::gateBuff_Monster = {};
    MonsterWaveUpdateSystem::waveInfo.Clear();
    BossFenceSystem::FenceInfo.bCreate = false;
    world.create(HeroActorData{});
    world.create(MainCameraData{-4.5f, 4.5f, -10, 10});
    world.create(MapBorderData{-100, 100, 100, -100});
    world.create(EcsPlayerProps{.hp = 1000, .hpMax = 1000, .level = 1, .speed = 1});
    pass(0.05);
}

void MonstersTest::pass(double seconds) {
    // The small margin absorbs the rounding of the sum, so half a second is 30 ticks and not 31.
    for (double passed = 0; passed < seconds - 1e-6; passed += 1. / 60) tick();
}

sm_monster MonstersTest::monster(int id, int type) {
    sm_monster row;
    row.id = id;
    row.monsterResID = 1101;
    row.monsterType = type;
    row.scale = 1;
    row.attack = 10;
    row.hp = 100;
    row.speed = 1;
    row.atkRange = 0.5f;
    row.repulse_distance = 1;
    return row;
}

sm_monster_Skill MonstersTest::fan(int id, int bullets) {
    sm_monster_Skill row;
    row.skillId = id;
    row.skillType = 1;
    row.atkRate = 1;
    row.bullet_res = 11001;
    row.bullet_num = bullets;
    row.bullet_size = row.bullet_speed = 1;
    row.bullet_sustainTime = 3;
    row.bullet_hitType = "Dispear";
    row.bullet_damageTimes = row.waves = 1;
    row.waveInterval = 0.5f;
    row.coolTime = 2;
    return row;
}

void MonstersTest::begin(WaveComponent wave, std::vector<int> pool) {
    auto& places = MonsterWaveUpdateSystem::waveInfo.MonsterPool;
    // Clears all places first, since a shorter pool would leave old monsters behind it. The pool
    // must fit into the array.
    std::fill(std::begin(places), std::end(places), 0);
    std::copy(pool.begin(), pool.end(), places);
    // Zero counts as not given, so a wave cannot ask for it.
    if (!wave.frequency) wave.frequency = 100;
    if (!wave.bornOffset) wave.bornOffset = 1;
    world.create(wave);
}

Entity MonstersTest::bring(int id, Vec3 place) {
    Step step{world, world.next, world.afterSimulation, 0, world.time};
    const Entity made = spawnMonster(step, id, place, {});
    // Spawning only queues its changes; played at once, they make the monster ready for the caller
    // without a tick.
    world.next.play();
    return made;
}

int MonstersTest::count(int id) {
    int found = 0;
    world.each([&](const MonsterData& monster) { found += monster.monsterTypeID == id; });
    return found;
}

int MonstersTest::countReports(eBattleEventType type) const {
    return int(
        std::count_if(reports.begin(), reports.end(), [&](const Report& report) { return report.type == type; }));
}

void MonstersTest::hit(Entity monster, int damage, float push) {
    world.add(monster,
        SkillHitData{.skillDamageInfo = {.damage = damage, .bossDamage = damage},
            .skillType = eSkillType::BingZhui,
            .skillRepulseDistance = push});
}
