/*
 * Takes each thrown bomb through waiting, flight, rest and burst, and counts down the blasts laid
 * on monsters. flyBombs tells the stage from the bomb's timers and its distance to targetPos, then
 * leaves the warning to warnOfBlast and the effect to burst, which go by the sub-skill it carries.
 * A bomb hurts by the attack stored in it when thrown, whereas blastBeneath reads the monster's
 * damage at the moment of the blast.
 */
#include "battle/world/battle_world.h"
#include "battle/world/monsters/monster_acts.h"
#include "battle/world/requests.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"

// Bullets that fly to a point, rest there and burst, and blasts that a monster sets off beneath itself.

// A blast that stays for a moment is announced where the bomb rests.
static void warnOfBlast(Step& step, MonsterSkillData_DelayBullet& bomb) {
    // This is called in each step of the rest, so the flag keeps it to one circle.
    if (bomb.initWaring || bomb.subEcsMonsterSkill.skillType != SkillKind::Lightning) return;
    bomb.initWaring = true;
    const EcsMonsterSkill skill = MonsterCfg::GetSkillMo(bomb.subEcsMonsterSkill.skillId);
    if (skill.warning_show)
        step.next.make(step.world.one<EffectConfigData>().WarningSphereEntity,
            Transform{bomb.targetPos, skill.warning_size}, WarningData{bomb.delayTime});
}

// Hurts the hero at once if it is near enough, whatever protects it.
static void shock(Step& step, const MonsterSkillData_DelayBullet& bomb, Vec3 pos) {
    const EcsMonsterSkill& skill = bomb.subEcsMonsterSkill;
    // A hero exactly at the edge is still hit.
    if (distance(playerAttribute.pos, pos) > skill.bullet_explodeRange) return;
    const std::int64_t damage = strength(skill.atkRate, bomb.attack);
    // The event carries the same loss with its sign turned: 0.5 of 40 takes 20 and sends -20.
    playerAttribute.HP -= damage;
    step.next.send(EventAcceptorDataRequest{.val = -damage, .type = eBattleEventType::Hp, .playerID = bomb.playerID});
}

static void burst(Step& step, const MonsterSkillData_DelayBullet& bomb, Vec3 pos) {
    const EcsMonsterSkill& skill = bomb.subEcsMonsterSkill;
    switch (skill.skillType) {
    case SkillKind::BulletFan:
        step.next.send(EffectCreateRequest{pos, eEffectType::BaoZhu});
        // The fan opens along the bomb's own heading. Its damage is rounded, not cut off as in
        // strength: 0.7 of 24 is 17 here, not 16.
        fireFan(step.next, skill, {pos, bomb.angle, std::int64_t(__builtin_rint(skill.atkRate * float(bomb.attack)))});
        break;
    case SkillKind::Shock:
        step.next.send(EffectCreateRequest{pos, eEffectType::BaoZhu});
        shock(step, bomb, pos);
        break;
    case SkillKind::Lightning: {
        // Range and number of hits come from the table's row, the look and the rate from the
        // bomb's copy.
        const EcsMonsterSkill area = MonsterCfg::GetSkillMo(skill.skillId);
        blast(step.next,
            {skill.bullet_res, pos, area.bullet_explodeRange, strength(skill.atkRate, bomb.attack),
                area.bullet_damageTimes});
        break;
    }
    default:
        break;
    }
}

static void flyBombs(Step& step) {
    step.world.each([&](Entity self, Transform& place, MonsterSkillData_DelayBullet& bomb) {
        bomb.waitTime -= step.dt;
        if (bomb.waitTime > 0) return;
        const float left = distance(place.position, bomb.targetPos);
        // Within 0.1 counts as arrived. With 0.15 left and a step of 0.12 it stops 0.03 short and
        // rests there.
        if (left > 0.1f) {
            place.position += bomb.moveDir * clamped(bomb.moveSpeed * step.dt, 0.0f, left); // never beyond its target
            place.scale = bomb.scale;
            return;
        }
        // Comes before the countdown, so that the circle is given the whole rest time.
        warnOfBlast(step, bomb);
        bomb.delayTime -= step.dt;
        if (bomb.delayTime > 0) return;
        burst(step, bomb, place.position);
        step.next.destroy(self);
    });
}

static void blastBeneath(Step& step) {
    step.world.each(
        [&](Entity self, const Transform& place, MonsterSkillSystem_BoomData& boom, const MonsterData& monster) {
            boom.waitTime -= step.dt;
            if (boom.waitTime > 0) return;
            const EcsMonsterSkill skill = MonsterCfg::GetSkillMo(boom.skillID);
            blast(step.next,
                {boom.resID, place.position, skill.bullet_explodeRange, strength(skill.atkRate, monster.damage),
                    skill.bullet_damageTimes});
            // Without this the blast would repeat in each following step; the monster itself
            // stays.
            step.next.remove<MonsterSkillSystem_BoomData>(self);
        });
}

void addMonsterBombs(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterSkillSystem_DelayBullet", flyBombs)
        .needs<MonsterSkillData_DelayBullet, PlayerData>();
    schedule.add(Schedule::Physics, "MonsterSkillSystem_Boom", blastBeneath).needs<MonsterSkillSystem_BoomData>();
}
