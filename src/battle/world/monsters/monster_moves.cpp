#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/helper.h"
#include "battle/world/monsters/monster_acts.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"

// Monsters walk straight at the hero.

static constexpr float boxReach = 30;                 // a box farther away comes after the hero
static constexpr float reachX = 7.5f, reachY = 12.5f; // who is farther away comes back at the edge of the view

static bool isLost(Vec3 offset) {
    return offset.x >= reachX || offset.x <= -reachX || offset.y >= reachY || offset.y <= -reachY;
}

// Counts down to its birth. True while the monster is not here yet.
static bool awaitsBirth(MonsterData& monster, Transform& place, float dt) {
    if (monster.birthTime <= 0) return false;
    monster.birthTime -= dt;
    place.scale = monster.birthTime > 0 ? 0 : monster.initScale;
    return monster.birthTime > 0;
}

// Held by a buff or a push it stands, until the time is over and its animation goes on. True while it is held.
static bool waitsToBeFree(MonsterData& monster, RoleAnimationData& animation, float dt) {
    if (!monster.isHeld()) return false;
    if (animation.pause && (monster.unmoveTime -= dt) <= 0)
        animation.pause = monster.buffUnmove = monster.unMove = false;
    return true;
}

// From its first sight of the hero on, a monster with skills casts them; one that explodes gets ready to.
static void meetHero(Step& step, Entity self, MonsterData& monster) {
    if (monster.monsterType == MonsterKind::Exploding) {
        monster.unMove = true;
        step.next.remove<Body>(self);
        step.next.add(self, MonsterSelfExplosionData{1});
    } else if (!monster.hasBehavior) {
        monster.hasBehavior = true;
        step.next.add(self, MonsterBehaviorData{});
    }
}

static void move(Step& step) {
    if (playerAttribute.HP < 1) return;
    const Vec3 hero = playerAttribute.pos;
    const MainCameraData* camera = step.world.find<MainCameraData>();
    auto& random = step.world.one<Random>();
    step.world.each([&](Entity self, Transform& place, MonsterData& monster, RoleAnimationData& animation) {
        if (monster.isDie || monster.skilling || !monster.monsterType) return;
        monster.pos = place.position; // others push it about, also while it stands
        const float away = distance(hero, place.position);
        if (monster.monsterType == MonsterKind::WoodBox) {
            if (away > boxReach) monster.pos = place.position = GeneralHelper::GetSeenOutBoxPos(hero, random);
            return;
        }
        // Once its fuse burns, it stays where it is and the fuse burns down, whatever hits it.
        if (monster.monsterType == MonsterKind::Exploding && step.world.has<MonsterSelfExplosionData>(self)) return;
        if (awaitsBirth(monster, place, step.dt)) return;
        if (monster.waitTime > 0) {
            monster.waitTime -= step.dt;
            return;
        }
        if (waitsToBeFree(monster, animation, step.dt)) return;
        // The first form of a boss makes room for the second.
        if (monster.bossBianshen == 1 && MonsterWaveUpdateSystem::bossBianshen != 1)
            return step.next.add(self, MonsterDieData{.noDieAnimation = true});

        Vec3 way = monster.targetDir;
        if (monster.monsterType == MonsterKind::Runner) {
            monster.deleteTime -= step.dt;
            if (monster.deleteTime <= 0) step.next.destroy(self);
        } else {
            way = unit(hero - place.position);
            if (away < monster.atkRange && !monster.skillIds.empty()) return meetHero(step, self, monster);
            const bool staysBehind = BattleSharedData::IsPvPMode() || monster.monsterType == MonsterKind::Boss;
            if (!staysBehind && camera && isLost(place.position - hero)) {
                monster.pos = place.position = GeneralHelper::GetSeenOutPos(hero, *camera, random, 2);
                return;
            }
        }
        if (monster.roleState != eRoleState::Move) {
            animation = {};
            monster.roleState = eRoleState::Move;
        }
        walk(place, monster, way, step.dt);
    });
}

void addMonsterMoves(Schedule& schedule) {
    schedule.add(Schedule::Presentation, "MonsterMoveSystem", move).needs<PlayerData, MonsterData>();
}
