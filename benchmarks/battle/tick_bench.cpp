/*
 * Times whole ticks of a crowded battle, and the building of its view without a tick. The two
 * ticking benchmarks make a world and a schedule of their own, run the battle warm, then time a
 * fixed number of ticks and print which systems took the time. viewCrowd uses the shared
 * battleWorld() instead and clears it on both sides. The battle also reads the globals
 * playerAttribute and BattleSharedData::GameMode, so these are set before the crowd is filled in,
 * and playerAttribute is emptied again after the ticks.
 */
#include "battle/skills/slots.h"
#include "battle/world/battle_world.h"
#include "battle/world/field/battlefield.h"
#include "battle/world/field/items.h"
#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/templates.h"
#include "engine/draw/sprite.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/world/schedule.h"

#include <algorithm>
#include <benchmark/benchmark.h>
#include <cstdio>
#include <vector>

// A battle at its fullest: a hero in the middle of 3,000 monsters, 1,000 bullets that hit them, 300 things on the
// ground. A tick has 3 ms on one core.

static constexpr int monsters = 3000, bullets = 1000, things = 300;
static constexpr float tick = 1 / 60.0f;

// With fraction() from 0 to 1, the point lies in a box from -7 to 7 across and -12 to 12 up.
// Braces evaluate from left to right, so x takes the first random number and y the second.
static Vec3 somewhere(Random& random) { return {(random.fraction() * 2 - 1) * 7, (random.fraction() * 2 - 1) * 12, 0}; }

// Bullets turn back at the end of the crowd, and hit whom they reach.
static void strike(Step& step) {
    // A corner of the box, such as (7, 12), is 13.9 from the middle, so some bullets can be beyond
    // 12 at the start and are turned by the first tick. The velocity is replaced, not bent:
    // whatever it was, it becomes 8 straight towards the hero.
    step.world.each([&](const Transform& place, Motion& motion, const Triggers& contacts) {
        if (distance(place.position, playerAttribute.pos) > 12)
            motion.velocity = unit(playerAttribute.pos - place.position) * 8;
        // Only the beginning of a contact counts, otherwise a bullet would hit again in each tick
        // it spends inside a monster. The hit goes through step.next, since the world is being
        // walked here.
        for (const Contact& contact : contacts)
            if (contact.state == Contact::Enter)
                step.next.add(contact.other, SkillHitData{.skillDamageInfo = {.damage = 1, .bossDamage = 1}});
    });
}

// The parameter hides the constant of the same name, hence ::bullets in the default. castInCrowd
// passes 0 and leaves the shooting to the skills.
static void fill(World& world, int bullets = ::bullets) {
    Random random(1);
    world.create(MapBorderData{-100, 100, 100, -100});
    world.create(MainCameraData{-4.5f, 4.5f, -10, 10});
    world.create(HeroActorData{});
    world.create(EcsPlayerProps{.atk = 10, .hp = 1000, .hpMax = 1000, .speed = 1, .defaultCollectRadius = 1});
    for (int i = 0; i < monsters; ++i) {
        const Vec3 place = somewhere(random);
        const Entity made =
            world.make(GeneralHelper::GetEntityFormMonsterID(1100), Transform{place}, RoleAnimationData{});
        // Added in a second step because MonsterData holds its own entity, which is known only
        // once make has returned. With 1 << 30, over a billion, hit points, hits of one point each
        // do not thin out the crowd.
        world.add(made,
            MonsterData{.monsterEntity = made,
                .moveSpeed = 1,
                .hp = 1 << 30,
                .maxHP = 1 << 30,
                .damage = 1,
                .pos = place,
                .initScale = 1,
                .monsterType = MonsterKind::Boss,
                .repulse_distance = 1});
    }
    // strike visits what has Transform, Motion and Triggers, so a bullet made without Triggers
    // would neither turn back nor hit anything.
    for (int i = 0; i < bullets; ++i)
        world.create(Transform{somewhere(random)}, Motion{.velocity = direction(random.fraction() * 360) * 8},
            Body{.trigger = true, .size = {0.25f, 0.25f}, .belongsTo = 4, .collidesWith = 2}, Triggers{});
    // The shift of 5 both ways puts the heap's centre about 7 from the middle of the crowd, with x
    // from -2 to 12 and y from -7 to 17. The world must already hold its DroppedItemConfigData, as
    // fill does not make one.
    for (int i = 0; i < things; ++i)
        world.make(world.one<DroppedItemConfigData>().ExpGem1Entity, Transform{somewhere(random) + Vec3{5, 5, 0}},
            DroppedItemData{.itemType = eDroppedItemType::ExpGem1});
}

// Sorts a copy, slowest first, and leaves out systems with a thousandth of the sum or less. A
// system with 0.3 of 1.2 seconds prints as 25.0 %. If all times are zero nothing is printed, so
// there is no division by zero.
static void printShares(const Copies<SystemTime>& times) {
    std::vector<SystemTime> slowest(times.begin(), times.end());
    std::sort(slowest.begin(), slowest.end(), [](auto& a, auto& b) { return a.seconds > b.seconds; });
    double all = 0;
    for (const SystemTime& system : slowest) all += system.seconds;
    for (const SystemTime& system : slowest)
        if (system.seconds > all / 1000) std::printf("%5.1f %%  %s\n", system.seconds / all * 100, system.name);
}

static void tickCrowd(benchmark::State& state) {
    setLogSink([](LogLevel, std::string_view) {});
    Files::setFolders("/tmp", ASSETS_DIR);
    World world;
    Schedule schedule;
    prepareWorld(world);
    addBattleSystems(schedule);
    schedule.add(Schedule::Physics, "strike", strike);
    playerAttribute = {};
    BattleSharedData::GameMode = E_FightModel::MainPlot;
    fill(world);
    // 120 ticks are 2 seconds of battle, run before the clock starts so that the first ticks after
    // filling are not measured.
    for (int i = 0; i < 120; ++i) schedule.tick(world, tick);
    schedule.times();
    for (auto _ : state) schedule.tick(world, tick);
    printShares(schedule.times());
    playerAttribute = {};
}
// Ticks change the world, so the count is fixed: each run then measures the same stretch of
// battle. It also keeps the library from calling the function several times in search of a count,
// which would print the shares each time.
BENCHMARK(tickCrowd)->Unit(benchmark::kMillisecond)->Iterations(1000);

// Makes one entity for each type in Slots, all with the same skill numbers.
template<class... Slots> static void learn(World& world) {
    const EcsSkillMo skill{.damage = 1,
        .starLv = 6,
        .supperLv = 6,
        .bullet_num = 6,
        .bullet_size = 1,
        .bullet_speed = 10,
        .bullet_sustainTime = 4,
        .bullet_damageTimes = 8,
        .coolTime = 1,
        .hitBoxDelay = 0.5f};
    (world.create(Slots{{.skillData = skill}}), ...);
}

// All skills at once in their super form, in the same crowd: more than any hero can carry.
static void castInCrowd(benchmark::State& state) {
    setLogSink([](LogLevel, std::string_view) {});
    Files::setFolders("/tmp", ASSETS_DIR);
    World world;
    Schedule schedule;
    prepareWorld(world);
    addBattleSystems(schedule);
    playerAttribute = {};
    BattleSharedData::GameMode = E_FightModel::MainPlot;
    fill(world, 0);
    learn<SkillJGBMo, SkillQingZhuanMo, SkillZuanXinDingMo, SkillShenHuoZhaoMo, SkillQianKunQuanMo, SkillZhanLongJueMo,
        SkillYanHuoZhuMo, SkillFengHuoLunMo, SkillShanDianMo, SkillMoZhangMo, SkillHuoJianQiangMo, SkillBingZhuiMo,
        SkillXiGuaZhaDanMo, SkillLiuShaManTianMo, SkillShanDianLianMo, SkillShuangDongXinXingMo, SkillYaoHuYiHuoMo,
        SkillNewQingYunJianMo, SkillFeiJianMo, SkillXinYueFeiWuMo, SkillNewJGBMo, SkillZhongJiFengBaoCreate>(world);
    for (int i = 0; i < 300; ++i) schedule.tick(world, tick);
    schedule.times();
    for (auto _ : state) schedule.tick(world, tick);
    printShares(schedule.times());
    playerAttribute = {};
}
BENCHMARK(castInCrowd)->Unit(benchmark::kMillisecond)->Iterations(600);

// What it takes to tell the screen what it shows, before a single pixel is drawn. It has 1 ms.
static void viewCrowd(benchmark::State& state) {
    setLogSink([](LogLevel, std::string_view) {});
    Files::setFolders("/tmp", ASSETS_DIR);
    Sprites::open(Files::gameFolder() + "/art/index.txt");
    // The world is shared and no iteration count is fixed, so the library may call this function
    // more than once. Without the clearing, each call would put another 3,000 monsters on top of
    // the last.
    clearBattleWorld();
    fill(battleWorld());
    BattleView view;
    Painter painter;
    for (auto _ : state) {
        // The origin goes to the middle of the 540 x 1200 picture, at half size and with y turned
        // over: (100, 200) lands on (320, 500).
        painter.begin(Placing::of({270, 600}, 0, {0.5f, -0.5f}), 540, 1200);
        view.draw(painter, {}, {}, 1, false);
    }
    clearBattleWorld();
}
BENCHMARK(viewCrowd)->Unit(benchmark::kMillisecond);
