#include "battle/skills/skill.h"

void SkillBullet::aim(Vec3 way) {
    moveDir = way;
    angle = angleOf(way);
}

void SkillBullet::aim(float degrees) {
    moveDir = direction(degrees);
    angle = degrees;
}

SkillBullet bulletOf(const EcsSkillMo& skill, int index, int playerId, Random& random) {
    return {
        .scale = skill.bullet_size,
        .speed = skill.bullet_speed,
        .liveTime = skill.bullet_sustainTime,
        .delayTime = skill.bullet_ejectInterval * float(index),
        .createPos = playerAttribute.pos,
        .damage = skill.damage,
        .repulse_distance = skill.repulse_distance,
        .damageInfo = GeneralHelper::GetDamageInfo(skill, playerAttribute, random),
        .bullet_damageTimes = skill.bullet_damageTimes,
        .skillLV = skill.starLv,
        .buffId = skill.buffId,
        .buffPer = skill.buffPercent,
        .playerID = playerId,
    };
}

bool isCastDue(SkillSlot& slot, float dt) {
    if (playerAttribute.HP < 1) return false;
    slot.skillCD -= dt;
    if (slot.skillCD > 0) return false;
    slot.skillCD = slot.skillData.coolTime;
    return true;
}

float aimAtNearest(Random& random) {
    const sNearPositionInfo& near = playerAttribute.nearMonsterInfo;
    return near.entity ? angleOf(near.dir) : random.fraction() * 2 * pi * radiansToDegrees;
}

float fanAngle(int index, int count, float step) {
    if (count < 2) return 0;
    const float half = float(count) * step * 0.5f;
    return half / float(count / 2) * float(index) - half;
}

Transform parked(Vec3 place) { return {{place.x, place.y, -100}, 0}; }

bool fly(Step& step, Entity self, SkillBullet& bullet, Transform& place) {
    if (!bullet.bMove) {
        bullet.delayTime -= step.dt;
        if (bullet.delayTime > 0) return false;
        bullet.bMove = true;
        place.position = bullet.leavesHero ? playerAttribute.pos : bullet.createPos;
        place.scale = bullet.scale;
        place.rotation = aboutZ(bullet.angle);
        return false;
    }
    place.position += bullet.moveDir * (bullet.speed * step.dt);
    place.rotation = aboutZ(bullet.angle);
    bullet.liveTime -= step.dt;
    if (bullet.liveTime > 0) return true;
    step.next.destroy(self);
    return false;
}

void addSkills(Schedule& schedule) { addIceCones(schedule); }
