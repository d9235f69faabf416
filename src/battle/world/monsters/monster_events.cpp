#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/monsters/monster_spawn.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/templates.h"
#include "engine/world/schedule.h"

// What comes at its time besides the steady stream of a wave: a pack from one corner of the screen, or a ring that
// closes around the hero.

static constexpr Vec3 corners[] = {{-6, 10, 0}, {6, 10, 0}, {6, -10, 0}, {-6, -10, 0}};

// The pack is a chain: each one comes within a step of the one before.
static Vec3 nextOfPack(Vec3 before, Random& random) {
    const float x = random.fraction() * 2 - 1;
    const float y = random.fraction() * 2 - 1;
    return before + Vec3{x, y, 0};
}

static Vec3 placeInRing(float radius, int place, int count) {
    const float angle = 360 / float(count) * float(place) * 3.14f / 180;
    return Vec3{cosine(angle), sine(angle), 0} * radius;
}

static void spawnEvent(Step& step, const WaveEventItem& event) {
    int kinds = 0;
    for (const int id : event.monsterIds) kinds += id > 0;
    if (!kinds) return;
    auto& random = step.world.one<Random>();
    const Vec3 hero = playerAttribute.pos, corner = hero + corners[random.below(4)];
    const int room = roomForMonsters(step.world), count = (event.num < room ? event.num : room) / kinds;
    for (int kind = 1; kind <= kinds; ++kind) {
        const int id = event.monsterIds[kind];
        Vec3 place = corner;
        for (int i = 0; i < count && id > 0; ++i) {
            place = event.eventType == En_EventType::FlowerWall ? hero + placeInRing(event.radius, i, count)
                                                                : nextOfPack(place, random);
            spawnMonster(step, id, place, {.deleteTime = float(event.duration) / 1000});
        }
    }
}

// While the hero is down, events wait.
static void spawnEvents(Step& step) {
    if (BattleSharedData::IsPvPMode() || playerAttribute.HP < 1) return;
    step.world.each([&](Buffer<WaveEventItem>& events) {
        for (const WaveEventItem& event : events) spawnEvent(step, event);
        events.clear();
    });
}

void addMonsterEvents(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterEventCreateSystem", spawnEvents)
        .after("MonsterWaveCreateSystem")
        .after("PlayerCreateSystem")
        .after("MapCreateSystem")
        .after("MonsterDieSystem")
        .needs<MonsterConfigData, PlayerData, MainCameraData, Buffer<WaveEventItem>>();
}
