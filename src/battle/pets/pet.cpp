/*
 * Makes the pet, moves it about the hero and lets monsters strike it down. createPet turns a
 * request into an entity, and movePet takes it through Idle, Run and Follow. meetMonsters and
 * meetBullets take its hit points through hurt, which sets Die. From then on movePet keeps it out
 * of collisions while meetMonsters calls revive, and once that sets Idle again, movePet gets it
 * up.
 */
#include "battle/pets/pet.h"

#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/monsters/monster_skills.h"
#include "battle/world/templates.h"
#include "engine/world/schedule.h"

static constexpr RoleAnimationData running{}, dying{.animationIndex = 1, .playOnce = true},
    resting{.animationIndex = 2};

static void createPet(Step& step) {
    const auto& templates = step.world.one<PetConfigData>();
    step.world.each([&](Entity self, const EcsPet& request) {
        PetData pet;
        pet.data = request.data;
        const Entity made = step.world.make(GeneralHelper::GetPetEntity(request.data.type, templates));
        step.next.add(made, pet);
        step.next.add(made, resting);
        step.next.add(made, Transform{{0, 1, 0}, 0.5f});
        step.next.add(made, DebugName{"Pet"});
        step.next.destroy(self);
    });
}

static void go(PetData& pet, Transform& place, Vec3 target, float dt) {
    const Vec3 way = unit(target - place.position);
    // Facing follows the sideways part alone: to the right it is turned by half, straight up or
    // down it is not. On the target itself the way is zero and the old facing stays.
    if (way != Vec3{}) place.rotation = way.x > 0 ? halfTurn : Rotation{};
    place.position += Vec3{way.x, way.y, 0} * (pet.moveSpeed * dt);
    // Depth is derived from height: y = 5 gives z = 0.0005. The bullets of the pet start from
    // pet.pos and revive measures from it, so it has to follow each step.
    place.position.z = place.position.y * 0.0001f;
    pet.pos = place.position;
}

// Somewhere around the hero, on its other side.
static Vec3 anywhere(const PetData& pet, Vec3 place, Random& random) {
    const Vec3 hero = playerAttribute.pos;
    // With the default moveRange of 2, away lies between 1 and 2, and the cosine then scales it to
    // either side. The height is at most 1 from the hero's: a pet straight below him gives +1 and
    // so a place above him.
    const float angle = 2 * pi * random.fraction(), away = (pet.moveRange - 1) * random.fraction() + 1;
    return {hero.x + away * cosine(angle), hero.y + unit(hero - place).y, hero.z};
}

// While it lies there nobody runs into it.
static void lieDown(Step& step, PetData& pet, const Transform& place, Body& body) {
    // Called in each tick while it lies, so the saved mask doubles as the mark that this is done.
    // A second pass would save the 0 over it and make another effect.
    if (pet.collidesWith) return;
    pet.collidesWith = body.collidesWith;
    body.collidesWith = 0;
    pet.reviveEffect = step.next.make(step.world.one<EffectConfigData>().chongwufuhuo, Transform{place.position});
}

static void getUp(Step& step, PetData& pet, Body& body) {
    if (!pet.collidesWith) return;
    body.collidesWith = pet.collidesWith;
    pet.collidesWith = 0;
    step.next.destroy(pet.reviveEffect);
}

static void movePet(Step& step) {
    Random& random = step.world.one<Random>();
    step.world.each([&](Entity self, PetData& pet, Transform& place, Body& body) {
        if (pet.state == ePetState::Die) return lieDown(step, pet, place, body);
        getUp(step, pet, body);
        // Comes before the states, so a pet that is resting or running breaks off as soon as the
        // hero is too far away.
        if (distance(place.position, playerAttribute.pos) >= pet.moveRange) {
            if (pet.state != ePetState::Follow) step.next.add(self, running);
            // No rest is left over from before: back in range it goes to Idle and picks a new
            // place in the next tick.
            pet.moveTime = 0;
            pet.state = ePetState::Follow;
            return go(pet, place, playerAttribute.pos, step.dt);
        }
        switch (pet.state) {
        case ePetState::Idle:
            pet.pos = place.position;
            pet.moveTime -= step.dt;
            if (pet.moveTime > 0) break;
            pet.moveTarget = anywhere(pet, place.position, random);
            // Counted down in Idle alone, so these 5 seconds are the rest after the run and not
            // its length.
            pet.moveTime = 5;
            pet.state = ePetState::Run;
            step.next.add(self, running);
            break;
        case ePetState::Run: {
            // Measured before the step, so it takes one more step after coming within 0.1 of the
            // place.
            const bool isThere = distance(place.position, pet.moveTarget) <= 0.1f;
            go(pet, place, pet.moveTarget, step.dt);
            if (!isThere) break;
            pet.state = ePetState::Idle;
            step.next.add(self, resting);
            break;
        }
        default:
            // Reached from Follow. The running animation is left on, as Idle sends it off again in
            // the next tick.
            pet.state = ePetState::Idle;
        }
    });
}

static void hurt(Step& step, Entity self, PetData& pet, std::int64_t damage) {
    pet.data.hp -= damage;
    // Several monsters may hit in one tick; the check for Die keeps a pet that has just fallen
    // from falling again.
    if (pet.data.hp >= 1 || pet.state == ePetState::Die) return;
    pet.state = ePetState::Die;
    pet.reviveProgress = 0;
    step.next.add(self, dying);
}

static void revive(Step& step, Entity self, PetData& pet) {
    // About three seconds beside it bring the pet back. Farther than 2 units away the progress
    // drains at the same rate, but not below 0: 1.5 seconds near give 0.495, and one second away
    // leaves 0.165.
    const float progress = 0.33f * step.dt;
    if (distance(playerAttribute.pos, pet.pos) > 2) {
        pet.reviveProgress = pet.reviveProgress > progress ? pet.reviveProgress - progress : 0;
        return;
    }
    pet.reviveProgress += progress;
    if (pet.reviveProgress < 1) return;
    pet.reviveProgress = 1;
    pet.state = ePetState::Idle;
    pet.data.hp = pet.data.hpMax;
    step.next.add(self, resting);
}

static void meetMonsters(Step& step) {
    step.world.each([&](Entity self, PetData& pet, const Collisions& contacts) {
        if (pet.state == ePetState::Die) return revive(step, self, pet);
        for (const Contact& contact : contacts) {
            if (contact.state != Contact::Stay || step.world.has<Collisions>(contact.other)) continue;
            MonsterData* monster = step.world.get<MonsterData>(contact.other);
            // Contact lasts over many ticks, so AttackCD spaces out the bites. It stands last, so
            // that a monster that does no damage or still waits does not reach it.
            if (!monster || monster->damage <= 0 || monster->waitTime > 0 || monster->AttackCD(step.time)) continue;
            hurt(step, self, pet, monster->damage);
        }
    });
}

static void meetBullets(Step& step) {
    step.world.each([&](Entity self, PetData& pet, const Triggers& contacts) {
        if (pet.state == ePetState::Die) return;
        for (const Contact& contact : contacts) {
            if (contact.state != Contact::Enter || step.world.has<Triggers>(contact.other)) continue;
            MonsterBulletData* bullet = step.world.get<MonsterBulletData>(contact.other);
            if (!bullet) continue;
            // Each wound uses up one of the bullet's attacks. With none left it does no harm, yet
            // one of the kind Dispear still vanishes on touch.
            if (bullet->attackCount >= 1) {
                --bullet->attackCount;
                hurt(step, self, pet, bullet->damage);
            }
            if (bullet->ecsMonsterSkill.bullet_hitType == EF_BulletHitType::Dispear) step.next.destroy(contact.other);
        }
    });
}

void addPet(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "PetCreateSystem", createPet).needs<PlayerConfigData, EcsPet>();
    schedule.add(Schedule::Simulation, "PetMoveSystem", movePet)
        .after("PlayerCreateSystem")
        .needs<PetData, PlayerData, MainCameraData>();
    schedule.add(Schedule::Physics, "PetCollisionSystem", meetMonsters).needs<PetData, Collisions>();
    schedule.add(Schedule::Physics, "PetTriggerSystem", meetBullets).needs<PetData, MonsterBulletData, Triggers>();
}
