// What a skill's hit does to a monster, and how it is shown.

#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/helper.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/templates.h"
#include "engine/world/schedule.h"

// In a second the first 300 hits show a number and are heard, the first five of them flash.
static constexpr int mostNumbers = 300, firstSilentEffect = 6;
// Shared by the hits of a battle: how many have come in the present second, and when that second
// began.
static struct {
    int count = 0;
    double begin = 0;
} feedback;

// Adds a share to the damage and drops the fraction of the extra: 101 with 0.25 gets 25 more and
// becomes 126. The range check keeps away from truncated what would not fit an int; larger extras
// go on as they are for cappedDamage to limit.
static int raised(int damage, float share) {
    const float extra = share * float(damage);
    return GeneralHelper::cappedDamage(
        double(damage) + (extra < 2e9f && extra > -2e9f ? double(truncated(extra)) : double(extra)));
}

static void showHit(Step& step, const SkillHitData& hit, const MonsterData& monster, Vec3 place, int damage) {
    // A new second begins with the first hit more than one second after the last beginning, not by
    // a fixed beat.
    if (step.time > feedback.begin + 1) {
        feedback.begin = step.time;
        feedback.count = 0;
    }
    if (++feedback.count > mostNumbers) return;
    if (feedback.count < firstSilentEffect) step.next.send(EffectCreateRequest{place, hit.effectType, 0.5f, 1});
    showDamageText(step.next, place, hit.skillDamageInfo.GetDamageType(monster.monsterType), damage);
    step.next.send(AudioDataRequest{.skill = hit.skillType, .audioType = eAudioType::BeAttack});
}

// Some buffs give back hit points for each kill.
static void healForKill(Step& step, const SkillHitData& hit, Random& random) {
    for (int i = 0; i < 4; ++i) {
        // A chance of zero rules the slot out here, whereas addBuffs takes zero as certain. Rolls
        // are drawn below 101, so a chance of 100 passes.
        if (!hit.damageBuff[i] || !hit.damageBuffPer[i]) continue;
        if (hit.damageBuffPer[i] < int(random.below(101))) continue;
        const EcsBuff buff = EcsBuff::GetMoById(hit.damageBuff[i]);
        if (!buff.IsValid() || !has(buff.attachTarget, E_BuffTagetType::hero) ||
            buff.actionType != E_BuffEffectType::regainHP || buff.actionParam2 < float(random.below(101)))
            continue;
        // actionParam1 is a share of the full hit points: 0.25 of 2000 gives back 500.
        step.next.send(EventAcceptorDataRequest{.val = truncated(buff.actionParam1 * float(playerAttribute.HPMax)),
            .type = eBattleEventType::Hp,
            .playerID = hit.playerID});
    }
}

void reportKill(Commands& next, const MonsterData& monster, eSkillType skill, int playerID) {
    if (BattleSharedData::IsMainPlot() || BattleSharedData::IsMainChallenge()) dropItems(next, monster);
    next.send(EventAcceptorDataRequest{.val = 1,
        .type = eBattleEventType::KillMonster,
        .skillType = int(skill),
        .id = monster.monsterTypeID,
        .num = 1,
        .isBoss = monster.monsterType == MonsterKind::Boss,
        .playerID = playerID});
}

static void kill(Step& step, Entity self, MonsterData& monster, const SkillHitData& hit, Random& random) {
    if (monster.isBig()) ShakeCameraSystem::shakeCameraInfo = {0.15f, 0.3f};
    monster.isDie = true;
    // In a duel the kill is worth 3 points of experience to the caster and is not reported as a
    // kill, so dropItems is not reached either.
    if (BattleSharedData::IsPvPMode()) {
        step.next.send(EventAcceptorDataRequest{.val = 3, .type = eBattleEventType::Exp, .playerID = hit.playerID});
    } else {
        reportKill(step.next, monster, hit.skillType, hit.playerID);
    }
    healForKill(step, hit, random);
    // A box goes at once; other monsters stay as entities with MonsterDieData, and isDie keeps
    // takeHits from killing them again.
    if (monster.monsterType == MonsterKind::WoodBox)
        step.next.destroy(self);
    else
        step.next.add(self, MonsterDieData{.dieRepulseDistance = monster.death_repulse_distance});
}

static void push(Step& step, Entity self, MonsterData& monster, float factor) {
    if (monster.repelInterval > 0.001f) return;
    // A reach of 1 with a factor of 0.5 makes a way of 0.5, covered in 0.1 seconds at speed 5. For
    // a monster of speed 1 the interval is then 0.7: 0.5 seconds to walk the way back, and 0.2
    // more. A negative factor turns the direction and keeps the time positive.
    const float way = monster.repulse_distance * factor, time = way / 5;
    monster.repelInterval = (monster.moveSpeed > 0 ? way / monster.moveSpeed : 0) + 0.2f;
    step.next.add(self, MonsterRepelData{time > 0 ? time : -time, 5, time > 0 ? 1 : -1});
}

// Each kind at most once on a monster, until it has run out. Big ones and bosses take none.
static void addBuff(Step& step, Entity self, MonsterData& monster, const SkillHitData& hit, const EcsBuff& buff) {
    // Called only after begins has agreed, so a buff that is refused leaves no effect on the
    // field.
    const auto show = [&] {
        const auto& effects = step.world.one<BuffEffectConfigData>();
        const Entity effect =
            step.next.make(GeneralHelper::GetBuffEffectEntity(buff.displayType, effects), Transform{});
        step.next.attach(effect, self);
        return effect;
    };
    const auto begins = [](bool& running) {
        const bool wasRunning = running;
        running = true;
        return !wasRunning;
    };
    switch (buff.actionType) {
    case E_BuffEffectType::bleed:
        // The kind is asked first, or begins would mark a monster as bleeding that never gets the
        // buff.
        if (monster.monsterType == MonsterKind::Normal && begins(monster.bleedBuff))
            step.next.add(
                self, BleedBuffData{show(), hit.skillType, buff.lifeTime, buff.effectInterval, buff.actionParam1, 0});
        break;
    case E_BuffEffectType::moderate:
        if (begins(monster.moderateBuff))
            step.next.add(self, ModerateBuffData{show(), buff.lifeTime, buff.actionParam1, 0});
        break;
    case E_BuffEffectType::fixation:
        if (begins(monster.fixationBuff)) step.next.add(self, ImmovableBuffData{show(), buff.lifeTime});
        break;
    case E_BuffEffectType::attract:
        if (!begins(monster.attractBuff)) break;
        // The bullet is tagged too, but only when it has caught a monster that was not already
        // being attracted.
        step.next.add(hit.skillEntity, AttractTag{});
        step.next.add(self, AttractBuffData{buff.actionParam1, buff.actionParam2 * hit.buffScale});
        break;
    default:
        break;
    }
}

static void addBuffs(Step& step, Entity self, MonsterData& monster, const SkillHitData& hit, Random& random) {
    for (int i = 0; i < 4; ++i) {
        if (!hit.damageBuff[i]) continue;
        if (hit.damageBuffPer[i] && hit.damageBuffPer[i] < int(random.below(101))) continue;
        const EcsBuff buff = EcsBuff::GetMoById(hit.damageBuff[i]);
        if (buff.IsValid() && !monster.isBig()) addBuff(step, self, monster, hit, buff);
    }
}

// A layer of a monster's shield takes a whole hit, and nothing is seen of it.
static bool shieldTakes(Step& step, MonsterData& monster) {
    if (monster.shieldLayers < 1) return false;
    // With two layers the first two hits are swallowed and the third one hurts; the shield's
    // entity goes with the last layer.
    if (--monster.shieldLayers == 0) {
        step.next.destroy(monster.shieldEntity);
        monster.shieldEntity = {};
    }
    return true;
}

// The hero's damage on this kind of monster. The world boss and its guard never lose hit points.
static int takeHitPoints(Step& step, Entity self, MonsterData& monster, const SkillHitData& hit) {
    // The roll is chosen by Boss alone, the share below by isBig: a big monster that is no boss
    // takes the ordinary roll with mulDamageOnBoss.
    const int damage = hit.skillDamageInfo.GetDamage(monster.monsterType);
    if (!monster.isBig()) {
        const int all = raised(damage, playerAttribute.mulDamageOnMonster);
        monster.hp -= all;
        return all;
    }
    const int all = raised(damage, playerAttribute.mulDamageOnBoss);
    // Against the world boss the hit points are filled up again, but the damage is still returned,
    // so it is counted and shown.
    monster.hp = BattleSharedData::IsWorldBoss() ? monster.maxHP : monster.hp - all;
    step.next.add(self, HPProgressData{double(monster.hp) / double(monster.maxHP)});
    return all;
}

static void count(const SkillHitData& hit, int damage) {
    SkillHitSystem::skillHurt += damage;
    if (SkillHitSystem::statisticsHurtState != 1) return;
    SkillHitSystem::statisticsTotalDamage += damage;
    auto& entry = SkillHitSystem::statisticsHurts[int(hit.skillType)];
    entry.skillId = int(hit.skillType);
    ++entry.damageCount;
    entry.damage += damage;
}

static void reportBoss(Step& step, MonsterData& monster, int playerID) {
    if (monster.monsterType != MonsterKind::Boss) return;
    // A first form is held at a share of its hit points until the stage lets the second one come.
    if (monster.bossBianshen == 1) {
        // With a share of 0.5 and 10000 hit points, a hit that leaves 4000 is lifted back to 5000.
        // takeHits asks about death after this, so with a floor above zero the first form cannot
        // be killed.
        const std::int64_t floor = std::int64_t(MonsterWaveUpdateSystem::bossBianHpPer * float(monster.maxHP));
        if (monster.hp < floor) monster.hp = floor;
    }
    step.next.send(EventAcceptorDataRequest{.val = monster.hp, .type = eBattleEventType::BossHp, .playerID = playerID});
}

// Takes each hit through a fixed order: shield, damage, statistics, display, boss report, and then
// either death or push and buffs.
static void takeHits(Step& step) {
    Random& random = step.world.one<Random>();
    step.world.each([&](Entity self, SkillHitData& hit, MonsterData& monster, const Transform& place) {
        // Whoever is being born or waits is hit later.
        if (monster.birthTime > 0 || monster.waitTime > 0 || hit.beHit) return;
        // Set before the shield is asked, so a swallowed hit is spent as well and is not taken
        // again in the next tick.
        hit.beHit = true;
        if (shieldTakes(step, monster)) return;
        step.next.add(self, RoleColorData{.colorTime = 0.15f});
        const int damage = takeHitPoints(step, self, monster, hit);
        count(hit, damage);
        showHit(step, hit, monster, place.position, damage);
        reportBoss(step, monster, hit.playerID);
        if (monster.hp <= 0 && !monster.isDie) return kill(step, self, monster, hit, random);
        push(step, self, monster, hit.skillRepulseDistance);
        addBuffs(step, self, monster, hit, random);
    });
}

// Hands the news to the stage, in the order in which it came.
static void report(Step& step) {
    auto& news = *step.world.find<Buffer<EventAcceptorDataRequest>>();
    for (const EventAcceptorDataRequest& event : news) {
        // With no stage to listen the news is dropped, since the buffer is cleared below all the
        // same.
        if (!battleReports) break;
        using enum eBattleEventType;
        switch (event.type) {
        case GetItem:
            battleReports->ReceiveECSItemEvent(event.id, event.num, event.playerID);
            break;
        case KillMonster:
            battleReports->ReceiveECSKillMonster(event.id, event.num, event.skillType, event.isBoss, event.playerID);
            break;
        case LoadBattleFinish:
            break;
        default:
            battleReports->ReceiveECSEvent(event.type, event.val, event.playerID);
        }
    }
    news.clear();
}

void addHits(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "SkillHitSystem", takeHits)
        .after("PlayerMoveSystem")
        .needs<SkillHitData, PlayerData>()
        .started([](Step& step) {
            // feedback is static and outlives a battle; a begin left over from a later time would
            // hold back the new second and keep the old count.
            feedback = {0, step.time};
        });
    schedule.add(Schedule::Simulation, "EventAcceptorSystem", report)
        .after("SkillHitSystem")
        .needs<Buffer<EventAcceptorDataRequest>>();
}
