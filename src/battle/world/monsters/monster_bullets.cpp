/*
 * Runs what monsters have in the air from first delay to removal, together with the warning marks.
 * A bullet waits out delayTime, is put in place by appear, then ages, arms itself, moves, may
 * rebound and turns, in that order within a step. Marks run on a clock of their own. A
 * DestroyBulletTag entity, such as endBoss creates, asks for everything that carries
 * WaitDestroyTag to be removed.
 */
#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/monsters/monster_acts.h"

// What monsters shoot, and the marks that warn of what is to come.

static constexpr std::uint32_t heroLayer = 1;

static void appear(Transform& place, MonsterBulletData& bullet) {
    bullet.bMove = true;
    place.position = bullet.pos;
    place.rotation = bullet.ecsMonsterSkill.bullet_RotateToDirection == 1 ? aboutZ(bullet.angle) : Rotation{};
}

// For its first moments a bullet may be harmless.
static void delayHurt(MonsterBulletData& bullet, Body& body, float dt) {
    // With a delay of 0.5 the first step finds it harmless and sets the mask to 0; once the delay
    // is used up, the mask becomes heroLayer. With no delay the flag already agrees, so the mask
    // that the body came with stays.
    bullet.hurtDelayTime -= dt;
    const bool isHarmless = bullet.hurtDelayTime > 0;
    if (isHarmless == bullet.bDisableCollider) return;
    bullet.bDisableCollider = isHarmless;
    body.collidesWith = isHarmless ? 0 : heroLayer;
}

// Bounces off the edges of the screen. One that has just hurt the hero starts from there.
static void rebound(Vec3& position, MonsterBulletData& bullet, const MainCameraData& screen) {
    // Each axis is handled by itself, so in a corner both directions flip. With screenRight 5, a
    // bullet at x 5.4 moving by 0.8 is put back to 5 and moves by -0.8. Without putting it back it
    // could still be outside on the next step and flip again.
    if (position.x < screen.screenLeft || position.x > screen.screenRight) {
        const float edge = clamped(position.x, screen.screenLeft, screen.screenRight);
        position.x = bullet.playerReflect ? playerAttribute.pos.x : edge;
        bullet.moveDir.x = -bullet.moveDir.x;
    }
    if (position.y < screen.screenBottom || position.y > screen.screenTop) {
        const float edge = clamped(position.y, screen.screenBottom, screen.screenTop);
        position.y = bullet.playerReflect ? playerAttribute.pos.y : edge;
        bullet.moveDir.y = -bullet.moveDir.y;
    }
    // Cleared on each call, edge or not, so a hit counts for this one check.
    bullet.playerReflect = false;
}

static bool rebounds(EF_BulletHitType type) {
    return has(type, EF_BulletHitType::ReboundOnEdge) || has(type, EF_BulletHitType::ReboundOnEdgeOrMonster);
}

static void flyBullets(Step& step) {
    const MainCameraData* screen = step.world.find<MainCameraData>();
    const Vec3 hero = playerAttribute.pos;
    step.world.each([&](Entity self, Transform& place, MonsterBulletData& bullet, Body& body) {
        if (!bullet.bMove) {
            bullet.delayTime -= step.dt;
            if (bullet.delayTime <= 0) appear(place, bullet);
            return;
        }
        // Lifetime and harmless time go on for an Immovable bullet too, so both are counted before
        // it is let off the movement.
        bullet.liveTime -= step.dt;
        if (bullet.liveTime <= 0) return step.next.destroy(self);
        delayHurt(bullet, body, step.dt);
        if (bullet.Immovable) return;

        const EcsMonsterSkill& skill = bullet.ecsMonsterSkill;
        const float way = skill.bullet_speed * MonsterBulletData::moveSpeed * step.dt;
        // A tracking bullet takes its direction anew from the hero each step and leaves moveDir
        // alone.
        if (skill.bullet_canTrack == 1) {
            place.rotation = aboutZ(heading(place.position, hero));
            place.position += unit(hero - place.position) * way;
        } else {
            place.position += bullet.moveDir * way;
        }
        // After the move, so that it sees the new place, and before the turn below, which reads
        // the moveDir that a rebound may have flipped. Without a camera nothing rebounds.
        if (screen && rebounds(skill.bullet_hitType)) rebound(place.position, bullet, *screen);
        if (skill.bullet_rotationSpeed > 0) {
            const float turn = skill.bullet_rotationSpeed * MonsterBulletData::rotateSpeed * step.dt;
            place.rotation = aboutZ(angleOf(bullet.moveDir) + turn - 90);
        }
    });
}

// The end of a boss clears what is in the air.
static void clearBullets(Step& step) {
    step.world.each([&](Entity self, const WaitDestroyTag&) { step.next.destroy(self); });
    // The request goes as well, or it would clear the bullets of later steps too.
    step.world.each([&](Entity self, const DestroyBulletTag&) { step.next.destroy(self); });
}

static void warn(Step& step) {
    const Vec3 hero = playerAttribute.pos;
    step.world.each([&](Entity self, Transform& place, WarningData& mark) {
        mark.liveTime -= step.dt;
        if (mark.liveTime <= 0) return step.next.destroy(self);
        if (mark.warningType == 1) place.rotation = aboutZ(heading(place.position, hero));
        if (mark.warningType == 2) place.position = hero;
    });
}

void addMonsterBullets(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterSkillSystem_Bullet", flyBullets).needs<PlayerData, MonsterBulletData>();
    schedule.add(Schedule::Simulation, "DestroyBulletSystem", clearBullets).needs<DestroyBulletTag>();
    schedule.add(Schedule::Simulation, "WarningSystem", warn).needs<WarningData, PlayerData>();
}
