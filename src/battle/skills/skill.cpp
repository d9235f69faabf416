/*
 * Holds the steps from which the skill families build their systems: timing a cast, filling a
 * bullet from its skill, letting it leave, moving it and making hits. A bullet waits until
 * `leaves` sets `bMove`, `appears` then gives it its real place, and after that the movement
 * functions change its data and its transform together. Hits, new entities and removals are
 * requested through `step.next`. Hero data comes from the shared `playerAttribute`, read at the
 * moment of each call.
 */
#include "battle/skills/skill.h"

// Sets direction and angle together so that flight and drawing agree. The vector is taken as it
// is, and its length multiplies the speed.
void SkillBullet::aim(Vec3 way) {
    moveDir = way;
    angle = angleOf(way);
}

void SkillBullet::aim(float degrees) {
    moveDir = direction(degrees);
    angle = degrees;
}

bool Target::look(World& world) {
    const MonsterData* monster = world.get<MonsterData>(entity);
    // When the monster is gone, `pos` keeps the place where it was last seen.
    if (monster) pos = monster->pos;
    return monster;
}

void Hunt::findTarget(World& world, int sparedKind) {
    ++findCount;
    const auto& screen = world.one<MainCameraData>();
    world.each([&](Entity self, const MonsterData& monster) {
        // The walk over the monsters goes on after a find, so a set target makes the rest pass by.
        // For the same reason a caller must clear `target` before searching again.
        if (target || (sparedKind && monster.monsterType == sparedKind) || !screen.InScreen(monster.pos)) return;
        // After a find the count is 0, so the next search runs with 1 and passes over the last
        // target. If that search finds nothing, the following one runs with 2 and may take it
        // again.
        if (self == lastTarget && findCount < 2) return;
        target = lastTarget = self;
        findCount = 0;
    });
}

void soundOfCast(Step& step, const SkillSlot& slot) {
    step.next.send(AudioDataRequest{.skill = eSkillType(slot.skillData.typeId), .audioType = eAudioType::PlaySkill});
}

bool countDown(SkillSlot& slot, float dt) {
    // Returns before the time is taken off, so a dead hero's cooldowns keep their value.
    if (playerAttribute.HP < 1) return false;
    slot.skillCD -= dt;
    if (slot.skillCD > 0) return false;
    // Starts from the full cooldown; time beyond zero is not carried over.
    slot.skillCD = slot.skillData.coolTime;
    return true;
}

bool isCastDue(Step& step, SkillSlot& slot) {
    if (!countDown(slot, step.dt)) return false;
    // Once for each cast, however many bullets it makes.
    soundOfCast(step, slot);
    return true;
}

SkillBullet plainBulletOf(const EcsSkillMo& skill, int index, int playerId) {
    return {
        .scale = skill.bullet_size,
        .speed = skill.bullet_speed,
        .liveTime = skill.bullet_sustainTime,
        .delayTime = skill.bullet_ejectInterval * float(index),
        .damage = skill.damage,
        .repulse_distance = skill.repulse_distance,
        .bullet_damageTimes = skill.bullet_damageTimes,
        .skillLV = skill.starLv,
        .buffId = skill.buffId,
        .buffPer = skill.buffPercent,
        .playerID = playerId,
    };
}

SkillBullet bulletOf(const EcsSkillMo& skill, int index, int playerId, Random& random) {
    SkillBullet bullet = plainBulletOf(skill, index, playerId);
    // `appears` will therefore use the hero's position at the time of leaving; `createPos` only
    // records the one at the cast.
    bullet.leavesHero = true;
    bullet.createPos = playerAttribute.pos;
    bullet.damageInfo = GeneralHelper::GetDamageInfo(skill, playerAttribute, random);
    return bullet;
}

sEcsSkillDamageInfo shareOf(sEcsSkillDamageInfo damage, float share) {
    // Fractions are cut off: 0.3 of 7 gives 2, and 0.3 of 3 gives 0.
    damage.damage = truncated(float(damage.damage) * share);
    damage.bossDamage = truncated(float(damage.bossDamage) * share);
    return damage;
}

Transform parked(Vec3 place) { return {{place.x, place.y, -100}, 0}; }

float anyAngle(Random& random) { return random.fraction() * 2 * pi * radiansToDegrees; }

float aimAtNearest(Random& random) {
    const sNearPositionInfo& near = playerAttribute.nearMonsterInfo;
    return near.entity ? angleOf(near.dir) : anyAngle(random);
}

float fanAngle(int index, int count, float step) {
    // A single bullet flies straight on. This also keeps `count / 2` below from being zero.
    if (count < 2) return 0;
    const float half = float(count) * step * 0.5f;
    // The halving is a whole-number division. Four bullets with a step of 10 get -20, -10, 0 and
    // 10; three get -15, 0 and 15, so an odd number is spread wider than the step.
    return half / float(count / 2) * float(index) - half;
}

Vec3 turnTo(Transform& place, Vec3 point, float mostDegrees) {
    const Vec2 way = point.xy() - place.position.xy();
    // Only x and y count. On the point itself there is no direction, and the rotation stays.
    if (way != Vec2{}) place.rotation = turned(place.rotation, aboutZ(angleOf(way)), mostDegrees);
    return place.rotation.right();
}

const MonsterData* anyMonster(World& world, Random& random) {
    const unsigned count = world.count<MonsterData>();
    if (!count) return nullptr;
    unsigned left = random.below(count);
    const MonsterData* drawn = nullptr;
    world.each([&](const MonsterData& monster) {
        // Counts down to the drawn index. After the match the unsigned counter wraps round to its
        // largest value, so no later monster matches.
        if (left-- == 0) drawn = &monster;
    });
    return drawn;
}

NearestMonsters nearestMonsters(World& world, Vec3 from) {
    NearestMonsters nearest;
    const auto isNearer = [&](const MonsterData& monster, const MonsterData* other) {
        return !other || distance(from, monster.pos) < distance(from, other->pos);
    };
    world.each([&](const MonsterData& monster) {
        if (isNearer(monster, nearest.first)) {
            // The former nearest moves down to second place before it is replaced. With fewer than
            // two monsters the unfilled places stay null.
            nearest.second = nearest.first;
            nearest.first = &monster;
        } else if (isNearer(monster, nearest.second)) {
            nearest.second = &monster;
        }
    });
    return nearest;
}

// Works on the caller's own life, so it must be given the stored field and not a copy. Callers may
// go on using the bullet in the tick in which this returns true.
bool expires(Step& step, Entity self, float& liveTime) {
    liveTime -= step.dt;
    if (liveTime > 0) return false;
    step.next.destroy(self);
    return true;
}

bool leaves(SkillBullet& bullet, float dt) {
    bullet.delayTime -= dt;
    bullet.bMove = bullet.delayTime <= 0;
    return bullet.bMove;
}

// Writes the whole transform, so it is only for bullets that have not left: called later, it would
// put a flying one back at its start.
bool appears(SkillBullet& bullet, Transform& place, float dt) {
    if (!leaves(bullet, dt)) return false;
    place = {bullet.leavesHero ? playerAttribute.pos : bullet.createPos, bullet.scale, aboutZ(bullet.angle)};
    return true;
}

bool fly(Step& step, Entity self, SkillBullet& bullet, Transform& place) {
    if (!bullet.bMove) {
        appears(bullet, place, step.dt);
        // The tick of leaving costs no life and brings no movement or hit.
        return false;
    }
    place.position += bullet.moveDir * (bullet.speed * step.dt);
    place.rotation = aboutZ(bullet.angle);
    return !expires(step, self, bullet.liveTime);
}

bool flyToLastTick(Step& step, Entity self, SkillBullet& bullet, Transform& place) {
    // Read before `fly`, which may set `bMove`: otherwise the bullet would already hit in the tick
    // in which it appears.
    const bool hadLeft = bullet.bMove;
    fly(step, self, bullet, place);
    return hadLeft;
}

// Puts a coordinate back onto the edge that it has crossed.
static bool bounce(float& place, float& way, float least, float most) {
    // A place exactly on the edge has not crossed it, so the bullet can fly back from there. With
    // an edge at 10, a place of 10.3 becomes 10 and the way is reversed.
    if (place >= least && place <= most) return false;
    place = place < least ? least : most;
    way = -way;
    return true;
}

bool flyWithinScreen(const MainCameraData& screen, SkillBullet& bullet, Transform& place, float dt) {
    Vec3& position = place.position;
    position += bullet.moveDir * (bullet.speed * dt);
    // Both axes are worked out before they are combined; a direct `||` would skip the second one
    // in a corner. `angle` is left alone, so `face` is needed to turn the drawing.
    const bool aside = bounce(position.x, bullet.moveDir.x, screen.screenLeft, screen.screenRight);
    const bool up = bounce(position.y, bullet.moveDir.y, screen.screenBottom, screen.screenTop);
    return aside || up;
}

void face(SkillBullet& bullet, Transform& place) {
    bullet.angle = angleOf(bullet.moveDir);
    place.rotation = aboutZ(bullet.angle);
}

void circle(SkillBullet& bullet, Transform& place, Vec3 center, float radius, float dt) {
    // `moveDir` ends up pointing from the center outwards, not along the path.
    bullet.aim(bullet.angle + bullet.speed * dt);
    place.position = center + bullet.moveDir * radius;
    place.rotation = aboutZ(bullet.angle);
}

void windOut(SkillBullet& bullet, Transform& place, float aside, float dt) {
    // Angle and speed change by call, not by time: 72 calls make a full turn and roughly double
    // the speed.
    bullet.angle += 5;
    bullet.speed *= 1.01f;
    bullet.moveDir = direction(bullet.angle + aside);
    place.position += bullet.moveDir * (bullet.speed * dt);
    place.rotation = aboutZ(bullet.angle + aside);
}

void grow(const SkillBullet& bullet, Transform& place, float dt) {
    // One step may overshoot, and the next call sets it right: at size 1, a scale of 0.99 can
    // become 1.07 and then 1.
    place.scale = place.scale < bullet.scale ? place.scale + bullet.scale * 4 * dt : bullet.scale;
}

// Shrinks by 2 a second, so from size 1 it takes about 0.45 seconds to fall below 0.1. Nothing is
// destroyed here; that is left to the caller.
bool lasts(SkillBullet& bullet, Transform& place, float dt) {
    bullet.liveTime -= dt;
    if (bullet.liveTime > 0)
        grow(bullet, place, dt);
    else
        place.scale -= 2 * dt;
    return bullet.liveTime > 0 || place.scale >= 0.1f;
}

// Leaves `skillEntity` and `buffScale` unset; callers that need them fill them in, as the
// sandstorms do.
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

bool dartsOut(DartingBullet& bullet, Transform& place, Random& random, float dt) {
    if (!appears(bullet, place, dt)) return false;
    bullet.aim(anyAngle(random));
    // `appears` has used the angle from before the aim, so the rotation must be set again.
    place.rotation = aboutZ(bullet.angle);
    bullet.cunSpeed = bullet.speed * 0.5f;
    return true;
}

void brake(DartingBullet& bullet, float dt) {
    static constexpr float braking = 3; // a second
    // At 0.02 seconds a tick the speed keeps 94 percent. The clamp stops a tick longer than a
    // third of a second from reversing it.
    bullet.cunSpeed *= clamped(1 - braking * dt, 0.0f, 1.0f);
}

void advance(const SkillBullet& bullet, Transform& place, float way) { place.position += bullet.moveDir * way; }

// Reads the timer but does not advance it; the caller has to add the time.
void pulse(Step& step, PulsingBullet& bullet, const Triggers& contacts, eSkillType skill) {
    for (const Contact& contact : contacts) {
        if (contact.state == Contact::Exit || step.world.has<Triggers>(contact.other)) continue;
        if (contact.state == Contact::Stay) {
            if (bullet.timer < bullet.interval) continue;
            // Waits for the last contact, since an earlier reset would leave those after it
            // without their hit.
            if (&contact == contacts.end() - 1) bullet.timer = 0;
        }
        step.next.add(contact.other, hitOf(bullet, skill));
    }
}

void bounceOff(SkillBullet& bullet, Vec3 place, Vec3 touched) {
    const Vec2 away = place.xy() - touched.xy();
    // The new way depends only on where the two stand, not on how the bullet came. `angle` is not
    // changed.
    if (away != Vec2{}) bullet.moveDir = direction(angleOf(away));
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

void burstForHero(Step& step, const SkillBullet& bullet, int extraHeroId, const Int6& extraSkillId, Vec3 place) {
    if (playerAttribute.playerTypeID != extraHeroId) return;
    // Made before the extra skill is looked up, so the burst shows even without one. From the
    // bullet it takes size and lifetime.
    const Entity burst = step.next.make(step.world.one<EffectConfigData>().MoZhangBoomEntity,
        Transform{place, bullet.scale}, EffectDeletData{bullet.liveTime});
    const int star = playerAttribute.starLV;
    // Guards the index: the six skills are numbered 0 to 5.
    const EcsSkillMo* skill = star <= 5 ? SharedStaticTool::skillInfo.find(extraSkillId[star]) : nullptr;
    if (!skill) return;
    SkillBoomComponentData boom =
        blastOf(bulletOf(*skill, 0, bullet.playerID, step.world.one<Random>()), eSkillType::MoZhang);
    // Replaces the range that `blastOf` took from the bullet's size.
    boom.explodeRange = skill->bullet_explodeRange;
    step.next.add(burst, boom);
}

// Registers the systems of the families; one that is not called here has none from this function.
void addSkills(Schedule& schedule) {
    addAreas(schedule);
    addIceCones(schedule);
    addFlyingSwords(schedule);
    addBurstStorm(schedule);
    addFirecrackers(schedule);
    addGoldenCudgels(schedule);
    addPhasedCudgels(schedule);
    addWindFireWheels(schedule);
    addBouncingRings(schedule);
    addDemonFires(schedule);
    addLightning(schedule);
    addChainLightning(schedule);
    addFireAura(schedule);
    addFlamePillars(schedule);
    addFireSpears(schedule);
    addSandstorms(schedule);
    addFrostStars(schedule);
    addWatermelonBombs(schedule);
    addBricks(schedule);
    addSwordVolleys(schedule);
    addSpareSwords(schedule);
    addHomingBlades(schedule);
    addSlowingBlades(schedule);
    addNails(schedule);
    addCrescents(schedule);
    addDemonPalms(schedule);
}
