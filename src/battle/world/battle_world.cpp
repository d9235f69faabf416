/*
 * Owns the single battle world and drives it from the game loop. The world is built on first use
 * with its request queues, templates and random source, and later battles reuse it after a
 * clearing. Each frame adds its game time to a shared remainder, from which ticks of fixed length
 * are paid. The order of the calls that add the systems is part of the battle's behavior.
 */
#include "battle/world/battle_world.h"

#include "battle/world/damage_numbers.h"
#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/requests.h"
#include "battle/world/stage_requests.h"
#include "battle/world/templates.h"
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/world/schedule.h"

static constexpr float tickLength = 1 / 60.0f;
// Frames come a little early or late; each still gets its tick.
static constexpr float slack = 0.002f;
static constexpr int mostTicks = 5; // what a long frame lasts beyond them is lost

template<class Request> static void createQueue(World& world, const char* name) {
    // Queues are marked Kept because they are created only once, in prepareWorld, and
    // clearBattleWorld does not make them again.
    world.create(Buffer<Request>{}, DebugName{name}, Kept{});
}

static void createQueues(World& world) {
    createQueue<EventAcceptorDataRequest>(world, "EventAcceptorDataManager");
    createQueue<AudioDataRequest>(world, "AudioDataManager");
    createQueue<DamageTextDataRequest>(world, "DamageTextDataManager");
    createQueue<EffectCreateRequest>(world, "EffectCreateManager");
    createQueue<DroppedItemDataRequest>(world, "DroppedItemDataManager");
    createQueue<JiGuanCreateRequest>(world, "JiGuanCreateManager");
    createQueue<MonsterDieEffectRequest>(world, "MonsterDieEffectManager");
    createQueue<BossFenceRequest>(world, "BossFenceManager");
    createQueue<WaveEventItem>(world, "WaveEventBuffer");
}

// Each battle draws anew.
static Random newChance() { return Random(unsigned(Clock::unixMillis() % 1000)); }

void prepareWorld(World& world) {
    createQueues(world);
    createTemplates(world);
    world.create(newChance(), DebugName{"RandomSingleton"}, Kept{});
}

World& battleWorld() {
    static World world;
    static const bool isNew = [] {
        // Uses the static directly: calling battleWorld() from here would enter this
        // initialization a second time.
        prepareWorld(world);
        return true;
    }();
    (void)isNew;
    return world;
}

static float waiting = 0; // game time that no tick has taken yet

static void tickFrame(Schedule& schedule) {
    // While time stands still the remainder is left alone, and systems still run, with a step of
    // 0.
    if (Clock::timeScale() == 0) return schedule.tick(battleWorld(), 0);
    waiting += Clock::gameDelta();
    // A frame of 0.015 s still gets its tick and leaves the remainder slightly negative, which the
    // next frame pays back. A frame of 0.04 s gets two ticks and carries about 0.007 s over.
    for (int i = 0; i < mostTicks && waiting >= tickLength - slack; ++i, waiting -= tickLength)
        schedule.tick(battleWorld(), tickLength);
    // After a frame of 0.2 s, five ticks leave about 0.117 s, which is dropped here so that the
    // following frames need not catch up.
    if (waiting >= tickLength) waiting = 0;
}

void startBattleWorld() {
    static Schedule schedule;
    // However often this is called, the systems and the loop entry are added once.
    static const bool isNew = [] {
        addBattleSystems(schedule);
        Loop::add(Phase::Battle, [] { tickFrame(schedule); });
        return true;
    }();
    (void)isNew;
}

void clearBattleWorld() {
    battleWorld().reset();
    battleWorld().time = waiting = 0;
    // These flags are statics outside the world, so its reset does not reach them.
    MonsterWaveUpdateSystem::isEndWave = MonsterWaveCreateSystem::bBossing = false;
    // Must follow the reset: it writes into the Random entity that prepareWorld made and marked
    // Kept.
    battleWorld().one<Random>() = newChance();
    forgetHero();
    DamageTextManager::clear();
    ShakeCameraSystem::shakeCameraInfo = {};
}

void addBattleSystems(Schedule& schedule) {
    addHero(schedule);
    addHits(schedule);
    addArena(schedule);
    addItems(schedule);
    addFeedback(schedule);
    addNumbers(schedule);
    addScreenFeedback(schedule);
    addMonsterPushes(schedule);
    addMonsterBuffs(schedule);
    addMonsterDeaths(schedule); // before they cast: who leaves does not cast once more
    addMonsterWaves(schedule);
    addMonsterEvents(schedule);
    addMonsterBehavior(schedule);
    addMonsterCharges(schedule);
    addMonsterJumps(schedule);
    addMonsterBombs(schedule);
    addMonsterLightning(schedule);
    addMonsterBullets(schedule);
    addMonsterMoves(schedule);
    addTraps(schedule);
    addTrapParts(schedule);
    addSkills(schedule);
    addOpponent(schedule);
    addMirrorSkills(schedule);
    addPet(schedule);
    addPetSkills(schedule);
    addPetBullets(schedule);
}
