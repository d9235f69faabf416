/*
 * Holds what the opponent's skill families share: aiming and building bullets, and the different
 * ways to wound the hero. Each way measures the distance to playerAttribute.pos where it needs one
 * and ends in woundHero, which only sends a request and changes no hit points itself.
 * addMirrorSkills registers the explosion system and then every family.
 */
#include "battle/mirror/mirror.h"

Vec3 MirrorCast::aim() const {
    const Vec3 way = playerAttribute.pos - from;
    // Compares the squared length, so the limit is a distance of 0.001. Nearer than that there is
    // no direction to normalise, and a random one is taken.
    return dot(way, way) < 0.000001f ? direction(anyAngle(random)) : unit(way);
}

SkillBullet MirrorCast::bullet(int index) const {
    SkillBullet bullet = plainBulletOf(skill, index, playerId);
    bullet.createPos = from;
    return bullet;
}

SkillBullet MirrorCast::rolledBullet(int index) const {
    SkillBullet rolled = bullet(index);
    // The wounds here use bullet.damage, not this result. The call still has to stay, since it
    // draws from the shared random.
    rolled.damageInfo = GeneralHelper::GetDamageInfo(skill, playerAttribute, random);
    return rolled;
}

bool isNearHero(Vec3 place, float reach) { return distance(place, playerAttribute.pos) <= reach; }

void woundHero(Step& step, int damage) {
    step.next.send(EventAcceptorDataRequest{.val = -std::int64_t(damage), .type = eBattleEventType::Hp});
}

void woundHero(Step& step, const SkillBullet& bullet, const Transform& place, Entity effect) {
    step.next.make(effect, Transform{place.position, place.scale}, EffectDeletData{bullet.liveTime});
    woundHero(step, bullet.damage);
}

// There is no pause between hits: a bullet with 3 hits that stays near the hero uses them up in
// three steps. Callers such as flyCones still work on the bullet after the hit that destroys it.
bool strikeHero(Step& step, Entity self, SkillBullet& bullet, const Transform& place, Entity effect) {
    if (!isNearHero(place.position)) return false;
    woundHero(step, bullet, place, effect);
    ++bullet.bullet_damageCount;
    if (--bullet.bullet_damageTimes < 1) step.next.destroy(self);
    return true;
}

bool wearHeroDown(Step& step, PacedBullet& bullet, const Transform& place, Entity effect) {
    static constexpr float pace = 0.5f; // seconds
    if (!isNearHero(place.position)) {
        // Fills the wait while the hero is away, so that the first step within reach wounds at
        // once. After that the count starts from 0 and the next wound takes half a second.
        bullet.lastExplodeTime = pace;
        return false;
    }
    bullet.lastExplodeTime += step.dt;
    if (bullet.lastExplodeTime < pace) return false;
    bullet.lastExplodeTime = 0;
    ++bullet.bullet_damageCount;
    woundHero(step, bullet, place, effect);
    return true;
}

void burnHero(Step& step, float& timer, float interval, Vec3 place, float reach, int damage) {
    // The time also runs while the hero is outside and is not reset, so someone who enters after a
    // full interval is burnt immediately.
    timer += step.dt;
    if (timer < interval || !isNearHero(place, reach)) return;
    timer = 0;
    woundHero(step, damage);
}

static void blast(Step& step) {
    const Entity flash = step.world.one<EffectConfigData>().ShanDianBoomEntity;
    step.world.each([&](Entity self, PvpBoomComponentData& boom, const Transform& place) {
        // strikes has to stand first, because it takes the time of the step and must run even when
        // the hero is out of range. A strike that misses is not made up for.
        if (boom.strikes(step.dt) && isNearHero(place.position, boom.explodeRange)) {
            step.next.make(flash, Transform{place.position}, EffectDeletData{5});
            woundHero(step, boom.damage);
        }
        if (boom.isDestroy) step.next.destroy(self);
    });
}

void addMirrorSkills(Schedule& schedule) {
    // Lightning and frost stars both leave these explosions, so their system is added once here
    // and not by a family.
    schedule.add(Schedule::Simulation, "PvpBoomSystem", blast).needs<PvpBoomComponentData, PlayerData>();
    addMirrorIceCones(schedule);
    addMirrorLightning(schedule);
    addMirrorFlyingSwords(schedule);
    addMirrorCudgels(schedule);
    addMirrorWheels(schedule);
    addMirrorSandstorms(schedule);
    addMirrorSwordVolleys(schedule);
    addMirrorSpareSwords(schedule);
    addMirrorPalms(schedule);
    addMirrorSpears(schedule);
    addMirrorBricks(schedule);
    addMirrorFrostStars(schedule);
    addMirrorFireAura(schedule);
    addMirrorFlamePillars(schedule);
    addMirrorBlades(schedule);
}
