#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/monsters/monster_acts.h"
#include "battle/world/templates.h"

// A charge: the monster stands, aims, and dashes in a straight line. It may fire another skill on its way.

// With a warning, the dash goes where the hero is when the wait ends; without one, where it was when it began.
static void aim(Step& step, MonsterSkillData_Charge& charge, Vec3 pos) {
    if (!charge.initWaringEntity) {
        charge.initWaringEntity = true;
        step.next.make(step.world.one<EffectConfigData>().WarningCubeEntity,
            Transform{pos, charge.warningSize, aboutZ(heading(pos, playerAttribute.pos))},
            WarningData{charge.warningTime, 1});
    }
    charge.warningTime -= step.dt;
    if (charge.warningTime > 0) return;
    charge.moveDir = unit(playerAttribute.pos - pos);
    charge.bWarning = 0;
    charge.initWaringEntity = false;
}

static void fireOnTheWay(Step& step, MonsterSkillData_Charge& charge, Vec3 pos, const MonsterData& monster) {
    if (charge.subWaveCount < 1) return;
    charge.subWaveCD -= step.dt;
    if (charge.subWaveCD > 0) return;
    const EcsMonsterSkill& skill = charge.subEcsMonsterSkill;
    charge.subWaveCD = skill.waveInterval;
    --charge.subWaveCount;
    fireSubSkill(step, skill, pos, float(charge.subWaveCount * skill.waveAngle), monster.damage);
}

static void dash(Step& step) {
    step.world.each([&](Entity self, Transform& place, MonsterData& monster, MonsterSkillData_Charge& charge) {
        if (monster.hp < 1 || monster.isDie) return;
        monster.skilling = true;
        monster.pos = place.position;
        charge.chargeTime -= step.dt;
        if (charge.chargeTime <= 0) {
            monster.skilling = false;
            return step.next.remove<MonsterSkillData_Charge>(self);
        }
        if (charge.bWarning)
            aim(step, charge, place.position);
        else
            charge.warningTime -= step.dt;
        if (charge.warningTime > 0) return;

        fireOnTheWay(step, charge, place.position, monster);
        if (monster.buffUnmove) return; // rooted: its time runs out where it stands
        place.position = insideFence(place.position + charge.moveDir * (charge.moveSpeed * step.dt));
        monster.pos = place.position;
    });
}

void addMonsterCharges(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterSkillSystem_Charge", dash).needs<MonsterSkillData_Charge, PlayerData>();
}
