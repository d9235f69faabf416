#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/monsters/monster_acts.h"
#include "battle/world/requests.h"
#include "battle/world/stage_requests.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"

// How monsters leave the field. Whoever decides a death reports it and drops the items; here the body only falls.

// One that lives, or that the next wave is just bringing.
static bool hasNextBoss(World& world) {
    bool isThere = false;
    world.each([&](const MonsterData& other) { isThere |= other.monsterType == MonsterKind::Boss && !other.isDie; });
    world.each([&](const WaveComponent& wave) {
        isThere |= wave.bossId && MonsterCfg::GetMoById(wave.bossId).monsterType == MonsterKind::Boss;
    });
    return isThere;
}

// A boss takes its bullets along. It leaves the arena closed for its second form, and for the boss of the next wave.
static void endBoss(Step& step, const MonsterData& boss) {
    step.next.create(DestroyBulletTag{});
    if (boss.bossBianshen == 1 || hasNextBoss(step.world)) return;
    MonsterWaveCreateSystem::bBossing = false;
    BossFenceSystem::FenceInfo.isFalling = true;
    step.next.create(BossFenceDeleteData{});
    step.next.send(
        EventAcceptorDataRequest{.val = -1, .type = eBattleEventType::BossHp, .playerID = playerAttribute.playerID});
}

static void die(Step& step) {
    step.world.each([&](Entity self, const RoleAnimationData& animation, Transform& place, MonsterDieData& death,
                        MonsterData& monster) {
        step.next.destroyChildren(self);
        if (!death.InitDieState()) {
            monster.isDie = true;
            death.dieRepelTime = death.dieRepulseDistance / MonsterDieData::repelSpeed;
            step.next.remove<Body>(self);
            step.next.set(self,
                death.noDieAnimation ? RoleAnimationData{.playOnce = true, .bLastFrame = true}
                                     : RoleAnimationData{.animationIndex = 1, .playOnce = true});
            return;
        }
        death.dieRepelTime -= step.dt;
        const bool isOver = (death.dieRepelTime <= 0 && animation.bLastFrame) || death.dieRepelTime < -1;
        if (!isOver) {
            const Vec3 away = unit(place.position - playerAttribute.pos);
            place.position += Vec3{away.x, away.y, 0} * (MonsterDieData::repelSpeed * step.dt);
            place.position.z = 0;
            monster.pos = place.position;
            return;
        }
        if (monster.monsterType == MonsterKind::Boss) endBoss(step, monster);
        step.next.destroy(self);
    });
}

// It swells and shrinks for a second, then it is gone with a bang: no drops, no kill. One that is killed in time does
// not go off, and one that has no skill to explode with just falls.
static void explode(Step& step) {
    step.world.each([&](Entity self, Transform& place, MonsterSelfExplosionData& fuse, const MonsterData& monster) {
        if (monster.isDie) return;
        fuse.waitTime -= step.dt;
        if (fuse.waitTime > 0) {
            place.scale = sine(fuse.waitTime * 720) * 0.3f + 1;
            return;
        }
        const int id = monster.skillIds[0];
        if (!id) {
            step.next.remove<MonsterSelfExplosionData>(self);
            return step.next.add(self, MonsterDieData{});
        }
        const EcsMonsterSkill skill = MonsterCfg::GetSkillMo(id);
        blast(step.next,
            {id, place.position, skill.bullet_explodeRange, strength(skill.atkRate, monster.damage),
                skill.bullet_damageTimes});
        step.next.destroy(self);
    });
}

namespace {

struct DeleteMonsterDieEffectData {
    MonsterDieEffectRequest Data;
};

}

static void showDeaths(Step& step) {
    step.world.each([&](Buffer<MonsterDieEffectRequest>& requests) {
        for (const MonsterDieEffectRequest& request : requests)
            step.next.make(step.world.one<EffectConfigData>().MonsterDie, Transform{request.pos},
                RoleAnimationData{.Frame = 13}, DeleteMonsterDieEffectData{request});
        requests.clear();
    });
}

static void endShownDeaths(Step& step) {
    step.world.each([&](Entity self, DeleteMonsterDieEffectData& effect) {
        effect.Data.liveTime -= step.dt;
        if (effect.Data.liveTime <= 0) step.next.destroy(self);
    });
}

void addMonsterDeaths(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterDieSystem", die)
        .after("SkillHitSystem")
        .needs<MonsterDieData, PlayerData>();
    schedule.add(Schedule::Physics, "MonsterSelfExplosionSystem", explode).needs<MonsterSelfExplosionData>();
    schedule.add(Schedule::Simulation, "CreateMonsterDieEffectSystem", showDeaths)
        .needs<EffectConfigData, Buffer<MonsterDieEffectRequest>>();
    schedule.add(Schedule::Simulation, "DeleteMonsterDieEffecteSystem", endShownDeaths)
        .needs<DeleteMonsterDieEffectData>();
}
