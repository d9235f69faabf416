#include "battle/world/field/traps.h"

#include "battle/world/battle_world.h"
#include "battle/world/helper.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/templates.h"
#include "engine/clock.h"
#include "engine/world/schedule.h"

// Traps charge while the hero stands on them, open, and do what they are for.

static void placeTraps(Step& step) {
    if (BattleSharedData::IsPvPMode()) return;
    auto& random = step.world.one<Random>();
    const auto& border = step.world.one<MapBorderData>();
    auto& requests = *step.world.find<Buffer<JiGuanCreateRequest>>();
    for (const JiGuanCreateRequest request : requests) {
        const float angle = random.fraction() * pi * 2;
        const float away = random.fraction() * 4 + 1;
        const Vec3 place = playerAttribute.pos + Vec3{cosine(angle), sine(angle), 0} * away;
        step.next.make(GeneralHelper::GetEntityFormJiGuanID(request.jiguanIndex, step.world.one<JiGuanConfigData>()),
            Transform{GeneralHelper::GetSceenInPos(place, border, 0.01f)});
    }
    requests.clear();
}

// Every stage of the main line has a portal to its last wave. Until it has its place it is out of sight.
static void createPortal(Step& step) {
    if (BattleSharedData::IsMainPlot() || BattleSharedData::IsMainChallenge())
        step.next.make(step.world.one<JiGuanConfigData>().bossPrefab, Transform{{0, 1000, 0}});
}

// It goes to a far place once, and chance begins anew with it.
static void placePortal(Step& step) {
    auto& random = step.world.one<Random>();
    const auto& border = step.world.one<MapBorderData>();
    step.world.each([&](Transform& place, EndWaveJiGuanTag& portal) {
        if (portal.setPos) return;
        portal.setPos = true;
        random = Random(std::uint32_t(Clock::unixMillis() * 10000));
        const float angle = random.fraction() * pi * 2;
        const float farX = random.fraction() * 20 + 60;
        const float farY = random.fraction() * 20 + 60;
        const float side = random.fraction() * pi * 2;
        const Vec3 free =
            border.GetNoClliderPos({farX * cosine(angle), farY * sine(angle), 0}, {cosine(side), sine(side)});
        place.position = GeneralHelper::GetSceenInPos(free, border, random.fraction() * 0.05f);
    });
}

template<class Part> static Entity partOf(World& world, Entity trap) {
    for (Entity part = world.get<Family>(trap)->firstChild; part; part = world.get<Family>(part)->next)
        if (world.has<Part>(part)) return part;
    return {};
}

static void showFull(Step& step, JiGuanData& trap, float scale) {
    trap.fullEffectTransform.scale = scale;
    if (Transform* place = step.world.get<Transform>(trap.fullEffectEntity)) *place = trap.fullEffectTransform;
}

static void findParts(Step& step, Entity self, JiGuanData& trap) {
    trap.init = 1;
    trap.progressEntity = partOf<JiGuanProgressData>(step.world, self);
    if (trap.jiguanType == eJiGuanType::PenHuo) {
        trap.rotationEntity = partOf<JiGuanRotationData>(step.world, self);
        return;
    }
    if (trap.jiguanType == eJiGuanType::ToEndWave) trap.effectEntity = partOf<JiGuanEffectData>(step.world, self);
    trap.getEffectEntity = partOf<JiGuanGetEffectData>(step.world, self);
    step.afterSimulation.activate(trap.getEffectEntity, false);
    trap.fullEffectEntity = partOf<JiGuanFullEffectData>(step.world, self);
    if (const Transform* place = step.world.get<Transform>(trap.fullEffectEntity)) trap.fullEffectTransform = *place;
    showFull(step, trap, 0);
}

// An altar or a mine gives its reward and charges again.
static void reward(Step& step, JiGuanData& trap) {
    trap.open = false;
    trap.curTime = trap.progress = 0;
    showFull(step, trap, 0);
    step.afterSimulation.activate(trap.getEffectEntity, true);
    trap.getEffectTime = 2;
    if (trap.jiguanType == eJiGuanType::JiTan)
        step.afterSimulation.send(
            EventAcceptorDataRequest{.val = 13, .type = eBattleEventType::GetItem, .id = 13, .num = 1});
    else
        step.afterSimulation.send(EventAcceptorDataRequest{.val = 100, .type = eBattleEventType::Gold});
}

static void actOpen(Step& step, Entity self, JiGuanData& trap, Vec3 place, int visitors) {
    switch (trap.jiguanType) {
    case eJiGuanType::JiTan:
    case eJiGuanType::JinKuang:
        for (int i = 0; i < visitors; ++i) reward(step, trap);
        break;
    case eJiGuanType::ToEndWave:
        if (!MonsterWaveUpdateSystem::isEndWave)
            step.afterSimulation.send(EventAcceptorDataRequest{.val = 1, .type = eBattleEventType::ToEndWave});
        if (JiGuanEffectData* light = step.world.get<JiGuanEffectData>(trap.effectEntity)) *light = {place, true};
        step.afterSimulation.destroy(self);
        break;
    default:
        trap.curTime -= step.dt;
        trap.progress = trap.curTime / trap.duration;
        if (trap.curTime <= 0) step.afterSimulation.destroy(self);
    }
}

static void open(Step& step, JiGuanData& trap) {
    trap.open = true;
    trap.curTime = trap.duration;
    trap.progress = 1;
    if (trap.rotationEntity) step.afterSimulation.add(trap.rotationEntity, JiGuanOpenData{trap.duration});
}

// While nobody stands on it, it loses its charge as fast as it won it.
static void chargeUnderHero(Step& step, JiGuanData& trap, int visitors) {
    if (trap.jiguanType == eJiGuanType::ToEndWave && MonsterWaveCreateSystem::bBossing) visitors = 0;
    if (!visitors && trap.curTime >= 0) trap.curTime -= step.dt;
    for (int i = 0; i < visitors && !trap.open; ++i) {
        trap.curTime += step.dt;
        if (trap.curTime >= trap.waitingTime) return open(step, trap);
    }
    trap.progress = trap.curTime / trap.waitingTime;
}

static void chargeAlone(Step& step, JiGuanData& trap) {
    trap.curTime += step.dt;
    trap.progress = trap.curTime / trap.waitingTime;
    if (trap.curTime < trap.waitingTime) return;
    trap.open = true;
    trap.curTime = trap.waitingTime;
    trap.progress = 1;
    showFull(step, trap, 1);
}

static void runTraps(Step& step) {
    step.world.each(
        [&](Entity self, const Transform& place, JiGuanData& trap, const Triggers& contacts, const Family&) {
            if (trap.init != 1) return findParts(step, self, trap);
            if (trap.getEffectTime > 0 && (trap.getEffectTime -= step.dt) <= 0)
                step.afterSimulation.activate(trap.getEffectEntity, false);

            int visitors = 0;
            for (const Contact& contact : contacts) visitors += contact.state == Contact::Stay;
            if (trap.open)
                actOpen(step, self, trap, place.position, visitors);
            else if (trap.enterRange)
                chargeUnderHero(step, trap, visitors);
            else
                chargeAlone(step, trap);
            if (JiGuanProgressData* ring = step.world.get<JiGuanProgressData>(trap.progressEntity))
                *ring = {trap.progress, trap.curTime, trap.open};
        });
}

void addTraps(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "JiGuanCreateSystem", placeTraps)
        .needs<MainCameraData, PlayerData, MapBorderData>();
    schedule.add(Schedule::Simulation, "JiGuanTriggerSystem", runTraps).needs<JiGuanData, MapBorderData>();
    schedule.add(Schedule::Simulation, "EndWaveJiGuanCreateSystem", createPortal).needs<EcsMapInfo, JiGuanConfigData>();
    schedule.add(Schedule::Physics, "EndWaveJiGuanSystem", placePortal)
        .needs<EndWaveJiGuanTag, MapBorderData, PlayerData, MainCameraData>();
}
