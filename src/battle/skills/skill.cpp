#include "battle/skills/skill.h"

void SkillBullet::aim(Vec3 way) {
    moveDir = way;
    angle = angleOf(way);
}

void SkillBullet::aim(float degrees) {
    moveDir = direction(degrees);
    angle = degrees;
}

bool isCastDue(Step& step, SkillSlot& slot) {
    if (playerAttribute.HP < 1) return false;
    slot.skillCD -= step.dt;
    if (slot.skillCD > 0) return false;
    slot.skillCD = slot.skillData.coolTime;
    step.next.send(AudioDataRequest{.skill = eSkillType(slot.skillData.typeId), .audioType = eAudioType::PlaySkill});
    return true;
}

SkillBullet bulletOf(const EcsSkillMo& skill, int index, int playerId, Random& random) {
    return {
        .leavesHero = true,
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

Transform parked(Vec3 place) { return {{place.x, place.y, -100}, 0}; }

const EcsSkillMo* extraSkillOf(int extraHeroId, const Int6& extraSkillId) {
    if (playerAttribute.playerTypeID != extraHeroId) return nullptr;
    return SharedStaticTool::skillInfo.find(extraSkillId[playerAttribute.starLV]);
}

float anyAngle(Random& random) { return random.fraction() * 2 * pi * radiansToDegrees; }

float aimAtNearest(Random& random) {
    const sNearPositionInfo& near = playerAttribute.nearMonsterInfo;
    return near.entity ? angleOf(near.dir) : anyAngle(random);
}

float fanAngle(int index, int count, float step) {
    if (count < 2) return 0;
    const float half = float(count) * step * 0.5f;
    return half / float(count / 2) * float(index) - half;
}

Vec3 turnTo(Transform& place, Vec3 point, float mostDegrees) {
    const Vec2 way = point.xy() - place.position.xy();
    if (way != Vec2{}) place.rotation = turned(place.rotation, aboutZ(angleOf(way)), mostDegrees);
    return place.rotation.right();
}

NearestMonsters nearestMonsters(World& world, Vec3 from) {
    NearestMonsters nearest;
    const auto isNearer = [&](const MonsterData& monster, const MonsterData* other) {
        return !other || distance(from, monster.pos) < distance(from, other->pos);
    };
    world.each([&](const MonsterData& monster) {
        if (isNearer(monster, nearest.first)) {
            nearest.second = nearest.first;
            nearest.first = &monster;
        } else if (isNearer(monster, nearest.second)) {
            nearest.second = &monster;
        }
    });
    return nearest;
}

bool leaves(SkillBullet& bullet, float dt) {
    bullet.delayTime -= dt;
    bullet.bMove = bullet.delayTime <= 0;
    return bullet.bMove;
}

bool appears(SkillBullet& bullet, Transform& place, float dt) {
    if (!leaves(bullet, dt)) return false;
    place = {bullet.leavesHero ? playerAttribute.pos : bullet.createPos, bullet.scale, aboutZ(bullet.angle)};
    return true;
}

bool fly(Step& step, Entity self, SkillBullet& bullet, Transform& place) {
    if (!bullet.bMove) {
        appears(bullet, place, step.dt);
        return false;
    }
    place.position += bullet.moveDir * (bullet.speed * step.dt);
    place.rotation = aboutZ(bullet.angle);
    bullet.liveTime -= step.dt;
    if (bullet.liveTime > 0) return true;
    step.next.destroy(self);
    return false;
}

// Puts a coordinate back onto the edge that it has crossed.
static void bounce(float& place, float& way, float least, float most) {
    if (place >= least && place <= most) return;
    place = place < least ? least : most;
    way = -way;
}

void flyWithinScreen(const MainCameraData& screen, SkillBullet& bullet, Transform& place, float way) {
    place.position += bullet.moveDir * way;
    bounce(place.position.x, bullet.moveDir.x, screen.screenLeft, screen.screenRight);
    bounce(place.position.y, bullet.moveDir.y, screen.screenBottom, screen.screenTop);
    bullet.angle = angleOf(bullet.moveDir);
    place.rotation = aboutZ(bullet.angle);
}

SkillHitData hitOf(const SkillBullet& bullet, eSkillType skill, eEffectType effect) {
    return {.damageBuff = bullet.buffId,
        .damageBuffPer = bullet.buffPer,
        .skillDamageInfo = bullet.damageInfo,
        .skillType = skill,
        .effectType = effect,
        .skillRepulseDistance = bullet.repulse_distance};
}

void pierce(Step& step, const SkillBullet& bullet, const Triggers& contacts, eSkillType skill, eEffectType effect) {
    eachEntered(step, contacts, [&](Entity other) { step.next.add(other, hitOf(bullet, skill, effect)); });
}

SkillBoomComponentData blastOf(const SkillBullet& bullet, eSkillType skill) {
    return {.damage = bullet.damage,
        .explodeRange = bullet.scale,
        .damageInfo = bullet.damageInfo,
        .repulse_distance = bullet.repulse_distance,
        .skillType = skill,
        .buffId = bullet.buffId,
        .buffPer = bullet.buffPer};
}

void addSkills(Schedule& schedule) {
    addAreas(schedule);
    addIceCones(schedule);
    addFlyingSwords(schedule);
    addLightning(schedule);
    addFireSpears(schedule);
}
