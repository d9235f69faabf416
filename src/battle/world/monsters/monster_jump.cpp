/*
 * Carries a jump attack through two phases on two clocks. While bWarning is set, the monster rises
 * towards jumpPos and a mark shows targetPos; when warningTime is over, it gets its collision mask
 * back and sinks to targetPos. JumpTime runs through both phases and ends in land, so it has to
 * outlast warningTime for there to be a descent.
 */
#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/monsters/monster_acts.h"
#include "battle/world/templates.h"

// A jump: the monster rises out of reach, grows towards the eye, and comes down on a marked spot with a blast.

static void land(Step& step, Entity self, const Transform& place, MonsterData& monster,
    const MonsterSkillData_JumpAttack& jump, RoleAnimationData& animation) {
    const EcsMonsterSkill& skill = jump.subEcsMonsterSkill;
    // Lightning is handed on as a component with no wait; other skills are fired from here with
    // the monster's damage.
    if (skill.skillType == SkillKind::Lightning)
        step.next.add(self, MonsterSkillSystem_BoomData{0, skill.skillId, skill.bullet_res});
    else
        fireSubSkill(step, skill, place.position, float(skill.waveAngle), monster.damage);
    step.next.make(
        step.world.one<EffectConfigData>().BossZaDi, Transform{place.position, place.scale}, EffectDeletData{2});
    animation = {};
    // Back to Move, so that leaveGround works again for the next jump; with skilling off, the
    // ordinary walk takes over again.
    monster.roleState = eRoleState::Move;
    monster.skilling = monster.isInvincible = false;
    step.next.remove<MonsterSkillData_JumpAttack>(self);
}

// While it rises nothing touches it.
static void leaveGround(
    MonsterData& monster, MonsterSkillData_JumpAttack& jump, Body& body, Look* look, RoleAnimationData& animation) {
    // Attack means that this is done. A second pass would save the mask that is already 0, and the
    // monster would come down with no collisions.
    if (monster.roleState == eRoleState::Attack) return;
    monster.roleState = eRoleState::Attack;
    jump.collidesWith = body.collidesWith;
    body.collidesWith = 0;
    animation = {.animationIndex = 2, .playOnce = true, .Frame = 2};
    if (look) {
        look->playRow = 2;
        look->index = 1;
    }
}

static void markLanding(Step& step, MonsterSkillData_JumpAttack& jump) {
    // One mark for each jump; this runs on every step of the rise.
    if (jump.initWaringEntity) return;
    jump.initWaringEntity = true;
    step.next.make(step.world.one<EffectConfigData>().WarningSphereEntity, Transform{jump.targetPos, jump.warningSize},
        WarningData{jump.warningTime});
}

static void jump(Step& step) {
    step.world.each([&](Entity self, Transform& place, MonsterData& monster, MonsterSkillData_JumpAttack& jump,
                        Body& body, RoleAnimationData& animation, Look* look) {
        if (monster.hp < 1 || monster.isDie) return;
        monster.skilling = true;
        jump.JumpTime -= step.dt;
        if (jump.JumpTime <= 0) return land(step, self, place, monster, jump, animation);

        const float flight = monster.buffUnmove ? 0 : step.dt; // who is rooted comes down where it stands
        if (jump.bWarning) {
            monster.isInvincible = true;
            // Each step closes a part of the gap that is left, fast at first and then slower. With
            // initScale 1 and a step of 0.02, the scale goes from 1 to 1.03, then to about 1.058,
            // towards 1.5.
            place.scale += (monster.initScale * 1.5f - place.scale) * (step.dt * 3);
            place.position += (jump.jumpPos - place.position) * (flight * 3);
            leaveGround(monster, jump, body, look, animation);
            markLanding(step, jump);
        }
        jump.warningTime -= step.dt;
        if (jump.warningTime > 0) return;
        // Done once, on the step that ends the warning, and the descent starts in that same step.
        // The monster stays invincible until it lands.
        if (jump.bWarning) {
            jump.bWarning = 0;
            jump.initWaringEntity = false;
            body.collidesWith = jump.collidesWith;
        }
        place.scale += (monster.initScale - place.scale) * (step.dt * 5);
        place.position += (jump.targetPos - place.position) * (flight * 5);
        place.position = insideFence(place.position);
        monster.pos = place.position;
    });
}

void addMonsterJumps(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterSkillSystem_JumpAttack", jump)
        .needs<MonsterSkillData_JumpAttack, PlayerData>();
}
