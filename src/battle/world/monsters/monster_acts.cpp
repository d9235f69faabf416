/*
 * Gives casting monsters their shared tools: walking, angles, scaled damage, and the making of
 * bullets, blasts and lightning marks. Sub-skills enter through fireSubSkill, which hands on to
 * fireFan or lightningRain; lightningRain in turn places its strikes through lightningMark. What
 * they make carries its own delays and damage.
 */
#include "battle/world/monsters/monster_acts.h"

#include "battle/world/field/view.h"
#include "battle/world/templates.h"

Vec3 insideFence(Vec3 pos) { return BossFenceSystem::FenceInfo.bCreate ? BossFenceSystem::FenceInfo.clamp(pos) : pos; }

// From (0, 0) to (1, 0) the cosine gives 90, and because the target lies to the right it becomes
// 270. Two equal points give 0.
float heading(Vec3 from, Vec3 to) {
    const Vec3 way = unit(to - from);
    if (way == Vec3{}) return 0;
    const float angle = arcCosine(way.y) * radiansToDegrees;
    return from.x < to.x ? 360 - angle : angle;
}

Vec3 upTurned(float degrees) {
    const float angle = degrees * degreesToRadians;
    return unit(Vec3{-sine(angle), cosine(angle), 0});
}

void walk(Transform& place, MonsterData& monster, Vec3 way, float dt) {
    if (way.x != 0 || way.y != 0) place.rotation = way.x > 0 ? halfTurn : Rotation{};
    place.position += Vec3{way.x, way.y, 0} * (monster.moveSpeed * dt);
    place.position.z = place.position.y * 0.0001f;
    // The copy in MonsterData has to follow each step, since damage texts are placed by it.
    monster.pos = place.position;
}

// The clamp keeps the product within 64 bits, as converting a larger float is undefined. 0.5 of 25
// gives 12.
std::int64_t strength(float atkRate, std::int64_t damage) {
    constexpr float most = 9.2e18f;
    return std::int64_t(clamped(atkRate * float(damage), -most, most));
}

void fireFan(Commands& next, const EcsMonsterSkill& skill, const Fan& fan) {
    // With 3 bullets, 15 degrees apart around 90, side is 1: they leave at 75, 90 and 105 degrees
    // after 0, 1 and 2 intervals.
    const int side = skill.bullet_num / 2;
    for (int offset = -side; offset <= side; ++offset) {
        const float angle = skill.bullet_ejectAngle * float(offset) + fan.angle;
        // Far away in depth it touches nothing until it appears.
        const Transform hidden{{fan.pos.x, fan.pos.y, -100}, skill.bullet_size};
        const Entity bullet = next.make(GeneralHelper::GetSkillEntity(skill.bullet_res), hidden);
        if (fan.goesWithBoss) next.add(bullet, WaitDestroyTag{});
        next.add(bullet,
            MonsterBulletData{
                .ecsMonsterSkill = skill,
                .liveTime = skill.bullet_sustainTime,
                .delayTime = skill.bullet_ejectInterval * float(offset + side),
                .moveDir = upTurned(angle),
                .damage = fan.damage,
                .angle = angle,
                .pos = fan.pos,
                .attackCount = skill.bullet_damageTimes,
            });
    }
}

Entity blast(Commands& next, const Blast& blast) {
    const MonsterBulletData area{
        .liveTime = blast.liveTime,
        .hurtDelayTime = blast.hurtDelayTime,
        .bMove = true,
        .damage = blast.damage,
        .Immovable = true,
        .attackCount = blast.attackCount,
    };
    // The range travels as the scale of the area, not as a field of its data.
    return next.make(GeneralHelper::GetSkillEntity(blast.bullet_res), Transform{blast.pos, blast.range}, area);
}

Entity lightningMark(Step& step, const EcsMonsterSkill& skill, Vec3 pos, std::int64_t damage, float delayTime) {
    const MonsterShanDianData strike{
        .ecsMonsterSkill = skill,
        .liveTime = skill.bullet_sustainTime,
        .delayTime = delayTime,
        .hurtDelayTime = skill.damageDelay,
        .damage = damage,
        .playerID = playerAttribute.playerID,
        .explodeRange = skill.bullet_size,
        .waringRange = skill.warning_size,
        .waringTime = 1,
    };
    return step.next.make(step.world.one<EffectConfigData>().WarningSphereEntity, Transform{pos, 0}, strike);
}

void lightningRain(Step& step, EcsMonsterSkill skill, std::int64_t damage, bool isVolley) {
    auto& random = step.world.one<Random>();
    // The skill is a copy, so this changes just the marks made below.
    if (!isVolley) skill.damageDelay = 0;
    for (int i = 0; i < skill.bullet_num; ++i) {
        Vec3 pos = playerAttribute.pos;
        // Without tracking, each strike gets its own spot: a fraction of 0.4 puts it 0.4 * 2.5 +
        // 1.5 = 2.5 from the hero, at a random angle.
        if (!skill.bullet_canTrack) {
            const float angle = random.fraction() * pi * 2;
            const float distance = random.fraction() * 2.5f + 1.5f;
            pos += Vec3{cosine(angle), sine(angle), 0} * distance;
        }
        const Entity mark = lightningMark(step, skill, pos, damage, skill.bullet_ejectInterval * float(i));
        if (isVolley) step.next.add(mark, WaitDestroyTag{});
    }
}

// The fan gets damage already scaled by atkRate, while lightning gets the caster's plain attack
// beside the skill. Other kinds do nothing.
void fireSubSkill(Step& step, const EcsMonsterSkill& skill, Vec3 pos, float angle, std::int64_t damage) {
    if (skill.skillType == SkillKind::BulletFan)
        fireFan(step.next, skill, {pos, angle, strength(skill.atkRate, damage), false});
    else if (skill.skillType == SkillKind::LightningRain)
        lightningRain(step, skill, damage, false);
}
