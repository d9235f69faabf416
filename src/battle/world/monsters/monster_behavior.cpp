/*
 * Runs the casting cycle of monsters and turns each due volley into bullets, bombs, lightning
 * marks, or a charge or jump put on the caster itself. behave keeps the timers in
 * MonsterBehaviorData and calls pickSkill and fireVolley; fireVolley chooses by skillType.
 * Separately, hurtNearest lets carriers of NearMonsterComponent wear down the monster closest to
 * them.
 */
#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/monsters/monster_acts.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"

// A monster that has met the hero draws one of its skills, casts it in volleys, walks on while the skill cools down,
// and draws again.

static void pickSkill(MonsterData& monster, MonsterBehaviorData& behavior, Random& random) {
    // The skill has to be loaded first, because the sub-skill, the interval and the number of
    // waves are all read from it.
    behavior.ecsMonsterSkill = MonsterCfg::GetSkillMo(monster.GetRandomSkill(random));
    behavior.subEcsMonsterSkill = MonsterCfg::GetSkillMo(behavior.ecsMonsterSkill.subSkill);
    behavior.waveCD = behavior.ecsMonsterSkill.waveInterval;
    behavior.waveCount = behavior.ecsMonsterSkill.waves;
}

static void charge(Step& step, Entity self, Vec3 pos, const MonsterBehaviorData& behavior) {
    const EcsMonsterSkill& skill = behavior.ecsMonsterSkill;
    // For a charge, bullet_size is the distance to cover: 6 at a speed of 3 lasts 2 s. The
    // direction is fixed now, so the hero can step aside.
    MonsterSkillData_Charge charge{
        .moveSpeed = skill.bullet_speed,
        .chargeTime = skill.bullet_size / skill.bullet_speed,
        .warningTime = 0.5f,
        .warningSize = skill.warning_size,
        .bWarning = skill.warning_show,
        .moveDir = unit(playerAttribute.pos - pos),
    };
    charge.SetSubSkill(behavior.subEcsMonsterSkill);
    step.next.add(self, charge);
}

static void jump(Step& step, Entity self, Vec3 pos, const MonsterBehaviorData& behavior) {
    // A skill that does not track comes down where the monster stood when it cast.
    const EcsMonsterSkill& skill = behavior.ecsMonsterSkill;
    step.next.add(self,
        MonsterSkillData_JumpAttack{
            .JumpTime = 1.5f,
            .warningTime = 1,
            .bWarning = skill.warning_show,
            .warningSize = skill.warning_size,
            .targetPos = skill.bullet_canTrack ? playerAttribute.pos : pos,
            .jumpPos = pos + Vec3{0, 3, 0},
            .subEcsMonsterSkill = behavior.subEcsMonsterSkill,
        });
}

static void throwBombs(Step& step, const MonsterData& monster, Vec3 pos, const MonsterBehaviorData& behavior) {
    const EcsMonsterSkill& skill = behavior.ecsMonsterSkill;
    // Unlike a fan, the bombs are not centred: the first flies at the hero and each further one
    // turns left by bullet_ejectAngle. bullet_sustainTime sets both the reach and the rest at the
    // target: at speed 4 and 1.5 s a bomb lands 6 away and rests 1.5 s. Its scale stays 0 until
    // flyBombs moves it.
    for (int i = 0; i < skill.bullet_num; ++i) {
        const float angle = heading(pos, playerAttribute.pos) + skill.bullet_ejectAngle * float(i);
        const Vec3 way = upTurned(angle);
        MonsterSkillData_DelayBullet bomb{
            .moveSpeed = skill.bullet_speed,
            .delayTime = skill.bullet_sustainTime,
            .targetPos = pos + way * (skill.bullet_speed * skill.bullet_sustainTime),
            .moveDir = way,
            .attack = monster.damage,
            .waitTime = skill.bullet_ejectInterval * float(i),
            .angle = angle,
            .scale = skill.bullet_size,
        };
        bomb.SetSubSkill(behavior.subEcsMonsterSkill);
        step.next.make(GeneralHelper::GetSkillEntity(skill.bullet_res), Transform{pos, 0}, bomb, WaitDestroyTag{});
    }
}

static void fireVolley(Step& step, Entity self, Vec3 pos, MonsterData& monster, const MonsterBehaviorData& behavior) {
    const EcsMonsterSkill& skill = behavior.ecsMonsterSkill;
    switch (skill.skillType) {
    case SkillKind::BulletFan: {
        // waveCount has already been lowered, so 3 waves with a waveAngle of 10 turn by 20, 10 and
        // 0 degrees: the last one goes straight at the hero.
        const float turn = float(skill.waveAngle * behavior.waveCount);
        fireFan(
            step.next, skill, {pos, heading(pos, playerAttribute.pos) + turn, strength(skill.atkRate, monster.damage)});
        break;
    }
    case SkillKind::Charge:
        charge(step, self, pos, behavior);
        break;
    case SkillKind::JumpAttack:
        jump(step, self, pos, behavior);
        break;
    case SkillKind::DelayedBullets:
        throwBombs(step, monster, pos, behavior);
        break;
    case SkillKind::Lightning:
        // Holds back the next volley, as behave returns early while waitTime lasts.
        monster.waitTime = 1.5f;
        lightningMark(step, skill, pos, monster.damage, skill.bullet_ejectInterval);
        break;
    case SkillKind::LightningRain:
        lightningRain(step, skill, monster.damage, true);
        break;
    default:
        break;
    }
    // A caster is spent by its first volley, whatever the skill type: an effect takes its place
    // and it dies without an animation.
    if (monster.monsterType != MonsterKind::Caster) return;
    step.next.make(step.world.one<EffectConfigData>().MonsterXiaoShi, Transform{pos}, EffectDeletData{1});
    step.next.add(self, MonsterDieData{.noDieAnimation = true});
}

static void behave(Step& step) {
    auto& random = step.world.one<Random>();
    step.world.each([&](Entity self, Transform& place, MonsterData& monster, MonsterBehaviorData& behavior) {
        if (monster.hp < 1 || monster.isDie) return;
        if (!behavior.ecsMonsterSkill.IsValid()) pickSkill(monster, behavior, random);
        if (monster.waitTime > 0 || monster.skilling) return;
        // The return above freezes both timers while the monster waits or is skilling.
        behavior.waveCD -= step.dt;
        if (behavior.waveCD > 0) return;

        // The cooldown starts to count when the interval after the last volley is over. With 2
        // waves, an interval of 0.5 and a coolTime of 3, the first skill fires at about 0.5 and 1
        // s, and the next one is drawn at about 4.5 s. That one fires in the same step, without
        // waiting for its first interval.
        if (behavior.waveCount < 1) {
            behavior.curCD -= step.dt;
            if (behavior.curCD > 0) {
                if (!monster.isHeld()) walk(place, monster, unit(playerAttribute.pos - place.position), step.dt);
                return;
            }
            pickSkill(monster, behavior, random);
        }
        // Must come before fireVolley, which reads the waves still left to turn the fan.
        --behavior.waveCount;
        behavior.waveCD = behavior.ecsMonsterSkill.waveInterval;
        behavior.curCD = behavior.ecsMonsterSkill.coolTime;
        fireVolley(step, self, place.position, monster, behavior);
    });
}

// Who carries this takes hit points from the monster nearest to it, tick by tick.
static void hurtNearest(Step& step) {
    // Gathered once, so all carriers choose from the same list of places.
    const Places monsters = placesOf<MonsterData>(step.world);
    step.world.each([&](const Transform& place, NearMonsterComponent& near) {
        near.target = monsters.nearest(place.position);
        const Transform* target = step.world.get<Transform>(near.target);
        if (!target) return;
        near.distanceToTarget = distance(place.position, target->position);
        auto& monster = *step.world.get<MonsterData>(near.target);
        // Below 10 the monster is removed outright, without MonsterDieData or a reported kill. One
        // with exactly 10 drops to 0 and goes at the next hit.
        if (monster.hp < 10)
            step.world.destroy(near.target);
        else
            monster.hp -= 10;
    });
}

void addMonsterBehavior(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterBehaviorSystem", behave)
        .after("SkillHitSystem")
        .needs<MonsterBehaviorData, MonsterData, MonsterSkillConfigData, PlayerData>();
    schedule.add(Schedule::Simulation, "FindNearMonsterSystem", hurtNearest).needs<NearMonsterComponent, MonsterData>();
}
