/*
 * Keeps the hero's shared state, playerAttribute, in step with the stage and the scene, and turns
 * contacts into damage reports. Requests fill in the attributes, then the hero takes the place of
 * its scene object, then a pending deletion clears it away. Contacts with monsters and bullets
 * pass through protect before hurt reports them; hit points are not lowered here but come back
 * with a later request. The nearest monster is stored in the same shared state for skills to aim
 * at.
 */
#include "battle/world/hero/hero.h"

#include "battle/world/battle_world.h"
#include "battle/world/helper.h"
#include "battle/world/monsters/monster_skills.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/templates.h"
#include "engine/world/schedule.h"

// What a request says of the hero, whether it has just come or stood here before.
static void takeProps(const EcsPlayerProps& props) {
    sPlayerAttribute& hero = playerAttribute;
    hero.lv = props.level;
    hero.HP = props.hp;
    hero.HPMax = props.hpMax;
    hero.MoveSpeed = props.speed * PlayerCreateSystem::moveSpeed;
    hero.defaultCollectRadius = props.defaultCollectRadius;
    hero.collectRadius = props.collectRadius;
    hero.bigHitRate = props.bigHitRate;
    hero.bigHitVal = props.bigHitVal;
    hero.santHitRate = props.santHitRate;
    hero.instantKillMonsterRate = props.instantKillMonsterRate;
    hero.bigHitWithBleedBuff = props.bigHitWithBleedBuff;
    hero.damage = props.atk;
    hero.starLV = props.Starlvl;
    hero.invincibleTimeOnDeath = float(props.extraInvincibleOnDeath);
    hero.mulDamageOnBoss = props.mulDamageOnBoss;
    hero.mulDamageOnMonster = props.mulDamageOnMonster;
}

// Shields and invincibility come with the next request.
static void createHero(Step& step, const EcsPlayerProps& props) {
    sPlayerAttribute& hero = playerAttribute;
    takeProps(props);
    hero.entity = step.world.make(GeneralHelper::GetPlayerEntity(props.ReseId));
    hero.playerID = 0;
    hero.playerTypeID = props.typeID;
    hero.maxCheckDis = 15;
    // A new hero starts with its protection from death unspent. updateHero leaves these two alone,
    // so a revival does not renew it.
    hero.invincibleUsedTimeOnDeath = 0;
    hero.usedInvincibleOnDeath = false;
    PlayerCreateSystem::defaultSkillID = props.skillId;
    step.next.add(hero.entity, PlayerData{});
    step.next.add(hero.entity, RoleAnimationData{.animationIndex = 2, .Frame = 10});
    step.next.add(hero.entity, Transform{});
    step.next.add(hero.entity, DebugName{"Player"});
}

static void updateHero(Step& step, const EcsPlayerProps& props) {
    sPlayerAttribute& hero = playerAttribute;
    const Vec3 place = hero.pos;
    takeProps(props);
    hero.shieldLayers = props.sheildLayer;
    hero.shieldInvincibleTime = props.sheildProtectTime;
    hero.isInvincible = props.isInvincible;
    if (hero.shieldLayers > 0 && !hero.showShield) {
        hero.shieldEntity = step.world.make(step.world.one<BuffEffectConfigData>().playerHuDunEntity);
        hero.shieldInvincibleUsedTime = 0;
        hero.showShield = true;
        step.next.attach(hero.shieldEntity, hero.entity);
    }
    if (props.hpChange >= 1) showDamageText(step.next, place, eDamageType::AddHP, props.hpChange);
    if (props.hpChange < 0) showDamageText(step.next, place, eDamageType::Common, props.hpChange);
    if (props.isReliveIng)
        step.next.make(step.world.one<EffectConfigData>().PlayerRevive, Transform{place}, EffectDeletData{2});
}

static void followRequests(Step& step) {
    step.world.each([&](Entity self, const EcsPlayerProps& props) {
        if (props.playerId) return; // of a duel's opponent
        // createHero sets playerAttribute.entity at once, so a second request in the same tick is
        // taken as an update and no second hero is made.
        playerAttribute.entity ? updateHero(step, props) : createHero(step, props);
        step.next.destroy(self);
    });
}

// The hero stands where its object in the scene has gone.
static void moveHero(Step& step) {
    sPlayerAttribute& hero = playerAttribute;
    HeroActorData* actor = step.world.find<HeroActorData>();
    if (!actor) return;
    // Adds an animation only when the role state changes, so a row that is playing is not added
    // again each tick. True means that the state has just changed.
    const auto play = [&](eRoleState state, RoleAnimationData animation) {
        if (hero.roleState == state) return false;
        hero.roleState = state;
        step.next.add(hero.entity, animation);
        return true;
    };
    if (hero.HP < 1) {
        if (play(eRoleState::Dead, {.animationIndex = 1, .playOnce = true, .Frame = 10})) actor->state = 3;
        return;
    }
    // Hit points are back, so the hero has been revived. Left at 3, the state would count as
    // moving below, where anything but zero does.
    if (actor->state == 3) actor->state = 0;
    if (actor->state) {
        hero.lastInputDir = actor->inputDir;
        play(eRoleState::Move, {.Frame = 10});
    } else {
        play(eRoleState::Idle, {.animationIndex = 2, .Frame = 10});
    }
    // The place is brought inside the map first, and depth is then taken from its height there: y
    // = 10 gives z = 0.001, so figures higher up lie slightly farther back.
    hero.pos = GeneralHelper::GetSceenInPos(actor->pos, step.world.one<MapBorderData>(), 0);
    hero.pos.z = hero.pos.y * 0.0001f;
    hero.inputDir = actor->inputDir;
    step.world.each([&](const PlayerData&, Transform& place) { place.position = hero.pos; });
}

static void deleteHero(Step& step) {
    step.world.each([&](Entity self, const PlayerData&) { step.next.destroy(self); });
    step.world.each([&](Entity self, const AIPlayerData&) { step.next.destroy(self); });
    // The request itself goes too, or the next tick would delete again. forgetHero then clears the
    // entity, which makes followRequests create a hero at the next request.
    step.next.destroy(step.world.entityWith<PlayerDeleteData>());
    forgetHero();
}

namespace {

// What stands between a blow and the hero: layers of its shield, a moment of safety after the last of them has broken,
// and once in a life a few seconds in which nothing can kill it.
enum class Blow { Lands, Absorbed, Refused };

}

static Blow protect(Step& step, std::int64_t damage) {
    sPlayerAttribute& hero = playerAttribute;
    // Without a shield the count runs below zero; a break also asks for showShield, and the next
    // update sets the count anew.
    --hero.shieldLayers;
    if (hero.shieldLayers <= 0 && hero.showShield) {
        step.next.destroy(hero.shieldEntity);
        hero.shieldEntity = {};
        hero.showShield = false;
        // The moment of the break starts the protection: broken at 10 with 2 seconds, blows are
        // refused up to and including 12.
        if (hero.shieldInvincibleTime > 0.001f) hero.shieldInvincibleUsedTime = step.time;
        return Blow::Absorbed;
    }
    if (hero.shieldInvincibleTime > 0.001f && hero.shieldInvincibleUsedTime + hero.shieldInvincibleTime >= step.time)
        return Blow::Refused;
    // Only a blow that would kill starts or uses this protection. With 3 seconds, a deadly blow at
    // 20 is refused and starts the clock, deadly ones up to 23 are refused as well, and the first
    // after that marks the protection as spent and lands. Lighter blows land meanwhile. A start of
    // zero means that the clock has not run yet.
    if (hero.invincibleTimeOnDeath > 0.001f && !hero.usedInvincibleOnDeath && hero.HP - damage <= 0) {
        if (hero.invincibleUsedTimeOnDeath <= 0.001) hero.invincibleUsedTimeOnDeath = step.time;
        if (hero.invincibleUsedTimeOnDeath + hero.invincibleTimeOnDeath >= step.time) return Blow::Refused;
        hero.usedInvincibleOnDeath = true;
    }
    return Blow::Lands;
}

// The stage lowers the hero's hit points and says so in its next request.
static void hurt(Step& step, std::int64_t damage) {
    // playerAttribute.HP stays as it is until takeProps, so several blows in one tick are each
    // weighed against the same hit points.
    PlayerMoveSystem::playerBehit = true;
    step.next.send(EventAcceptorDataRequest{.val = -damage, .type = eBattleEventType::Hp});
}

static void meetMonsters(Step& step) {
    if (BattleSharedData::wudi || playerAttribute.isInvincible) return;
    step.world.each([&](Entity self, const PlayerData&, const Collisions& contacts) {
        for (const Contact& contact : contacts) {
            if (contact.state != Contact::Stay || step.world.has<Collisions>(contact.other)) continue;
            MonsterData* monster = step.world.get<MonsterData>(contact.other);
            if (!monster || monster->damage < 1 || monster->waitTime > 0) continue;
            const Blow blow = protect(step, monster->damage);
            // A refusal covers the remaining contacts of this tick as well, so the loop ends, and
            // AttackCD is not asked.
            if (blow == Blow::Refused) return;
            // A layer takes this monster's bite: the next one comes as late as after any other.
            if (monster->AttackCD(step.time) || blow == Blow::Absorbed) continue;
            hurt(step, monster->damage);
            step.next.add(self, RoleColorData{.targetColor = {1, 0, 0, 1}, .colorTime = 0.3f, .colorMultiple = 2});
        }
    });
}

static void meetBullets(Step& step) {
    if (BattleSharedData::wudi || playerAttribute.isInvincible) return;
    step.world.each([&](const PlayerData&, const Triggers& contacts) {
        for (const Contact& contact : contacts) {
            // Enter makes a bullet strike once for each time it comes in, not on every tick inside
            // the hero.
            if (contact.state != Contact::Enter || step.world.has<Triggers>(contact.other)) continue;
            MonsterBulletData* bullet = step.world.get<MonsterBulletData>(contact.other);
            if (!bullet) continue;
            if (bullet->attackCount >= 1) {
                const Blow blow = protect(step, bullet->damage);
                if (blow == Blow::Absorbed) continue;
                if (blow == Blow::Refused) return;
                hurt(step, bullet->damage);
                --bullet->attackCount;
                bullet->playerReflect = true;
            }
            // Also reached by a bullet with no attacks left, which then vanishes on contact
            // without hurting.
            if (bullet->ecsMonsterSkill.bullet_hitType == EF_BulletHitType::Dispear) step.next.destroy(contact.other);
        }
    });
}

// The monster that skills aim at: dead ones and boxes count too.
static void findNearest(Step& step) {
    sNearPositionInfo& near = playerAttribute.nearMonsterInfo;
    if (playerAttribute.HP < 1) return;
    const MonsterData* nearest = nullptr;
    // Monsters 999 or more away are not considered. When none is nearer, dis becomes 999 while
    // entity, dir and monsterData keep their old values, so dis has to be read along with them.
    float least = 999;
    const Vec3 hero = step.world.get<Transform>(step.world.entityWith<PlayerData>())->position;
    step.world.each([&](const MonsterData& monster) {
        const float away = distance(hero, monster.pos);
        if (away >= least) return;
        least = away;
        nearest = &monster;
    });
    near.dis = least;
    if (!nearest) return;
    near.entity = nearest->monsterEntity;
    near.monsterData = *nearest;
    near.dir = unit(nearest->pos - hero);
}

void addHero(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "PlayerCreateSystem", followRequests)
        .needs<PlayerConfigData, EcsPlayerProps, JiGuanConfigData>();
    // Moving after the requests means that death and revival are judged by the hit points of this
    // tick.
    schedule.add(Schedule::Simulation, "PlayerMoveSystem", moveHero)
        .after("PlayerCreateSystem")
        .needs<PlayerData, MainCameraData, MapBorderData>();
    schedule.add(Schedule::Simulation, "PlayerDeleteSystem", deleteHero)
        .after("PlayerMoveSystem")
        .needs<PlayerDeleteData, PlayerData>();
    schedule.add(Schedule::Simulation, "PlayerNearMonsterSystem", findNearest).needs<PlayerData, MonsterData>();
    schedule.add(Schedule::Physics, "PlayerCollisionSystem", meetMonsters).needs<PlayerData, MonsterData, Collisions>();
    schedule.add(Schedule::Physics, "PlayerTriggerSystem", meetBullets)
        .needs<PlayerData, MonsterBulletData, Triggers>();
}
