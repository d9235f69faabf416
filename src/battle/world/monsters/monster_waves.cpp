#include "battle/world/battle_world.h"
#include "battle/world/field/drawing.h"
#include "battle/world/field/items.h"
#include "battle/world/field/view.h"
#include "battle/world/helper.h"
#include "battle/world/monsters/monster_spawn.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"
#include "engine/draw/sprite.h"

// A wave keeps its least number of monsters on the field, each kind at its share. Between the least and the most,
// monsters come one by one from a shuffled pool. Bosses come first, and while one lives nobody else does.

static bool isFightOn() { return BattleSharedData::isFightStarted && !BattleSharedData::IsPvPMode(); }

// The new wave's monsters join those of the old one.
static void beginWave(Step& step) {
    if (!isFightOn()) return;
    using namespace MonsterWaveUpdateSystem;
    step.world.each([&](Entity self, const WaveComponent& wave) {
        waveInfo.intervalTime = float(wave.frequency) / 1000;
        waveInfo.remainingTime = 0;
        waveInfo.minMonsterCount = wave.minnum;
        waveInfo.maxMonsterCount = wave.maxnum;
        waveInfo.offsetDis = wave.bornOffset;
        waveInfo.bossIds[0] = wave.bossId;
        waveInfo.bossIds[1] = wave.bossId2;
        waveInfo.poolIndex = 0;
        waveInfo.MonsterWaveInfos.clear();
        for (const Int2 share : wave.monsterIds)
            if (share.x > 0 && !waveInfo.MonsterWaveInfos.find(share.x))
                waveInfo.MonsterWaveInfos[share.x] = truncated(float(share.y) / 100 * float(wave.minnum));

        isEndWave = wave.isFinalWave;
        MonsterWaveCreateSystem::bBossing = false;
        bossBianshen = wave.isBianshen;
        if (bossBianshen) bossBianHpPer = float(wave.BianshenHpPer) / 100;
        if (wave.mechanism > 0) step.next.send(JiGuanCreateRequest{wave.mechanism});
        step.next.destroy(self);
    });
}

// In front of the hero. The maps that scroll or have rails keep the boss on their middle line or on the screen.
static Vec3 bossPlace(float ahead) {
    const Vec3 hero = playerAttribute.pos;
    switch (MapCreateSystem::mapTye) {
    case 2:
        return {0, hero.y + ahead, 0};
    case 3:
        return {0, ahead, 0};
    case 4:
    case 5: {
        float y = hero.y > 0 ? hero.y - ahead : hero.y + ahead;
        if (MonsterWaveUpdateSystem::bossBianshen == 2) y += y <= 2.1f ? 4 : -4;
        return {hero.x, y, 0};
    }
    default:
        return {hero.x, hero.y + ahead, hero.z};
    }
}

static int fenceSize() {
    switch (MapCreateSystem::mapTye) {
    case 2:
    case 4:
        return 10;
    case 5:
        return 20;
    default:
        return 7;
    }
}

// All small ones blow up before a boss, and the arena closes.
static void clearArena(Step& step, Vec3 place) {
    step.next.create(BombItemData{});
    if (MonsterWaveUpdateSystem::bossBianshen != 2)
        step.next.send(EffectCreateRequest{place, eEffectType::BOSSCreate, 2, 1});
    const auto& fence = BossFenceSystem::FenceInfo;
    if ((!fence.bCreate || fence.isFalling) && MapCreateSystem::mapTye != 3)
        step.next.send(BossFenceRequest{place, 1, fenceSize()});
}

static bool spawnBoss(Step& step, int id, float ahead) {
    Arrival arrival{.isBoss = true, .deleteTime = lifeTime(MonsterCfg::GetMoById(id)), .waitTime = 1};
    Vec3 place;
    if (MonsterCfg::GetMoById(id).monsterType == MonsterKind::Boss) {
        MonsterWaveCreateSystem::bBossing = true;
        const bool isSecondForm = MonsterWaveUpdateSystem::bossBianshen == 2;
        arrival.waitTime = isSecondForm ? 2.85f : 1;
        arrival.birthTime = isSecondForm ? 0.15f : 2;
        place = bossPlace(ahead);
        clearArena(step, place);
    } else {
        place = GeneralHelper::GetSeenOutPos(playerAttribute.pos, step.world.one<MainCameraData>(),
            step.world.one<Random>(), MonsterWaveUpdateSystem::waveInfo.offsetDis);
    }
    const Entity boss = spawnMonster(step, id, place, arrival);
    step.next.add(boss, DebugName{"Boss"});
    step.next.add(boss, HPProgressData{});
    step.next.add(boss, MirrorTag{});
    return bool(boss);
}

static Entity spawnOutOfSight(Step& step, int id) {
    const Vec3 place = GeneralHelper::GetSeenOutPos(playerAttribute.pos, step.world.one<MainCameraData>(),
        step.world.one<Random>(), MonsterWaveUpdateSystem::waveInfo.offsetDis);
    return spawnMonster(step, id, place, {.deleteTime = lifeTime(MonsterCfg::GetMoById(id))});
}

static void fillUp(Step& step) {
    auto& now = MonsterWaveUpdateSystem::waveInfo.MonsterNowInfos;
    now.clear();
    step.world.each([&](const MonsterData& monster) { ++now[monster.monsterTypeID]; });
    int room = roomForMonsters(step.world);
    for (const auto& [id, wanted] : MonsterWaveUpdateSystem::waveInfo.MonsterWaveInfos) {
        const int* there = now.find(id);
        for (int missing = wanted - (there ? *there : 0); missing > 0 && room > 0; --missing, --room)
            spawnOutOfSight(step, id);
    }
}

// An empty place in the pool ends this until the next wave.
static void spawnFromPool(Step& step) {
    auto& wave = MonsterWaveUpdateSystem::waveInfo;
    const int id = wave.MonsterPool[wave.poolIndex];
    if (!id) return;
    wave.poolIndex = (wave.poolIndex + 1) % int(sizeof wave.MonsterPool / sizeof(int));
    const Entity monster = spawnOutOfSight(step, id);
    const int type = MonsterCfg::GetMoById(id).monsterType;
    if (type == MonsterKind::Big || type == MonsterKind::Boss) step.next.add(monster, HPProgressData{});
}

static void spawnWave(Step& step) {
    if (!isFightOn() || MonsterWaveCreateSystem::bBossing || playerAttribute.HP < 1) return;
    auto& wave = MonsterWaveUpdateSystem::waveInfo;
    wave.remainingTime -= step.dt;
    if (wave.remainingTime > 0) return;
    wave.remainingTime = wave.intervalTime;

    for (int place = 0; place < 2; ++place) {
        const int id = wave.bossIds[place];
        wave.bossIds[place] = 0;
        if (id && spawnBoss(step, id, place ? 4 : 2)) return;
    }

    int living = 0;
    step.world.each([&](const MonsterData& monster) {
        living += monster.monsterType >= MonsterKind::Normal && monster.monsterType <= MonsterKind::Boss;
    });
    if (living >= wave.maxMonsterCount || roomForMonsters(step.world) < 1) return;
    if (living < wave.minMonsterCount)
        fillUp(step);
    else
        spawnFromPool(step);
}

// Reads the pictures of all that the stage will bring, so that no frame waits for them later.
static void prepareStage(Step& step) {
    MonsterWaveCreateSystem::bBossing = false;
    step.world.each([&](Entity self, const EcsMonsterSummary& monsters) {
        for (const MonsterOfStage monster : monsters) {
            if (!monster.id) continue;
            const int resource = MonsterCfg::GetMoById(monster.id).monsterResID;
            const Look* look = step.world.get<Look>(GeneralHelper::GetEntityFormMonsterID(resource));
            if (!look) continue;
            for (const Drawing::Row& row : look->drawing->rows)
                if (row.sprite) Pages::get(row.sprite->page);
        }
        step.next.destroy(self);
    });
}

// Boxes stand around until they are struck: one hit breaks them.
static void placeWoodBoxes(Step& step) {
    const bool hasBoxes = !BattleSharedData::IsWorldBoss() && !BattleSharedData::IsPvPMode();
    step.world.each([&](Entity self, const WoodBoxWave& request) {
        step.next.destroy(self);
        if (!hasBoxes) return;
        const Vec3 place = GeneralHelper::GetSeenOutBoxPos(playerAttribute.pos, step.world.one<Random>());
        const Entity box = step.next.make(step.world.one<DroppedItemConfigData>().woodBoxEntity, Transform{place},
            RoleAnimationData{.bLastFrame = true});
        step.next.add(box,
            MonsterData{
                .monsterEntity = box,
                .monsterTypeID = MonsterKind::WoodBox,
                .hp = 1,
                .maxHP = 1,
                .pos = place,
                .monsterType = MonsterKind::WoodBox,
                .DropId = request.dropId,
            });
    });
}

void addMonsterWaves(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterWaveUpdateSystem", beginWave)
        .needs<WaveComponent, Buffer<JiGuanCreateRequest>>();
    schedule.add(Schedule::Simulation, "MonsterWaveCreateSystem", spawnWave)
        .after("MonsterDieSystem")
        .needs<MonsterConfigData, PlayerData, MainCameraData, MapBorderData>()
        .started(prepareStage);
    schedule.add(Schedule::Simulation, "WoodBoxSpawnerSystem", placeWoodBoxes)
        .needs<WoodBoxWave, MainCameraData, DroppedItemConfigData, PlayerData>();
}
