/*
 * Keeps a duel's opponent on the field as a monster entity. followRequests takes the stage's
 * messages, brings the entity in when there is none, and copies hit points and speed into it.
 * reportHits reads what was taken from the monster's hp and sends that to the stage, while move
 * walks the opponent after the hero. The hit points that decide life and death are those in
 * OpponentData; MonsterData.hp is just a meter for damage, which goes back to endurance after each
 * report.
 */
#include "battle/mirror/opponent.h"

#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/monsters/monster_acts.h"
#include "battle/world/requests.h"
#include "battle/world/stage_requests.h"
#include "battle/world/templates.h"

// To the hero's skills the opponent is a monster that never falls by itself: the stage keeps its hit points.

static constexpr std::int64_t endurance = 1'000'000'000'000'000;
static constexpr float firstDistance = 4;               // above the hero
static constexpr float closest = 1.4f, farthest = 2.5f; // it comes up to the hero when that has gone so far away
static constexpr float pace = 0.6f;                     // of its speed: whoever runs gets away

// Adds its parts through step.world rather than step.next, because followRequests dereferences the
// new OpponentData and Transform right after the call.
static Entity bring(Step& step, const EcsPlayerProps& props) {
    const Vec3 place = step.world.one<MapBorderData>().GetMapPos(playerAttribute.pos + Vec3{0, firstDistance, 0});
    const Entity made = step.world.make(GeneralHelper::GetOpponentEntity(props.ReseId), Transform{place});
    step.world.add(made, OpponentData{});
    step.world.add(made, AIPlayerData{});
    step.world.add(made, HPProgressData{});
    step.world.add(made, RoleAnimationData{.animationIndex = 2, .Frame = 10});
    step.world.add(made, DebugName{"Opponent"});
    step.world.add(made,
        MonsterData{.monsterEntity = made,
            .hp = endurance,
            .maxHP = endurance,
            .pos = place,
            .initScale = 1,
            .monsterType = MonsterKind::Boss,
            .skilling = true}); // it moves as below, not as monsters do
    return made;
}

// Without MonsterData neither reportHits nor move finds it any more. OpponentData stays, so the
// next message finds this entity and brings no second one.
static void fall(Step& step, Entity self, OpponentData& opponent) {
    opponent.isWalking = false;
    step.next.add(self, RoleAnimationData{.animationIndex = 1, .playOnce = true, .Frame = 10});
    step.next.remove<MonsterData>(self);
    step.next.remove<HPProgressData>(self);
    step.next.remove<Body>(self);
}

static void followRequests(Step& step) {
    step.world.each([&](Entity request, const EcsPlayerProps& props) {
        // A message without a player id is passed over before the destroy, so it stays in the
        // world.
        if (!props.playerId) return;
        step.next.destroy(request);
        Entity self = step.world.entityWith<OpponentData>();
        if (!self) self = bring(step, props);
        OpponentData& opponent = *step.world.get<OpponentData>(self);
        const Vec3 place = step.world.get<Transform>(self)->position;
        opponent.HP = props.hp;
        opponent.HPMax = props.hpMax;
        // The check is needed because fall takes MonsterData away while messages may still come.
        if (MonsterData* monster = step.world.get<MonsterData>(self))
            monster->moveSpeed = props.speed * PlayerCreateSystem::moveSpeed * pace;
        if (props.hpChange >= 1) showDamageText(step.next, place, eDamageType::AddHP, props.hpChange);
        if (props.isReliveIng)
            step.next.make(step.world.one<EffectConfigData>().PlayerRevive, Transform{place}, EffectDeletData{2});
        if (props.hp < 1) fall(step, self, opponent);
    });
}

// What the hero's skills have taken from it goes to the stage.
static void reportHits(Step& step) {
    step.world.each([&](const OpponentData& opponent, MonsterData& monster, HPProgressData& health) {
        // Divides as doubles, since whole numbers would give 0 for anything below full: 250 of
        // 1000 is 0.25. An HPMax of 0 gives an empty bar.
        health.progress = opponent.HPMax > 0 ? double(opponent.HP) / double(opponent.HPMax) : 0;
        if (monster.hp == endurance) return;
        // A hit of 300 leaves hp at endurance - 300, so val is -300. Refilling the meter
        // afterwards keeps the same hit from being told again in the next tick.
        step.next.send(
            EventAcceptorDataRequest{.val = monster.hp - endurance, .type = eBattleEventType::Hp, .playerID = 1});
        monster.hp = endurance;
    });
}

// Two limits keep it from starting and stopping at one distance. At 2 units a walking opponent
// goes on until it is within 1.4, while a standing one waits until the hero is more than 2.5 away.
static bool wantsToWalk(const OpponentData& opponent, Vec3 place) {
    if (playerAttribute.HP < 1 || opponent.HP < 1) return false;
    return distance(place, playerAttribute.pos) > (opponent.isWalking ? closest : farthest);
}

// Its skills are cast from where it stands.
static void move(Step& step) {
    step.world.each([&](Entity self, OpponentData& opponent, MonsterData& monster, Transform& place) {
        const bool isWalking = wantsToWalk(opponent, place.position);
        if (isWalking != opponent.isWalking)
            step.next.add(self, RoleAnimationData{.animationIndex = isWalking ? 0 : 2, .Frame = 10});
        opponent.isWalking = isWalking;
        if (isWalking) walk(place, monster, unit(playerAttribute.pos - place.position), step.dt);
        // Comes after the walk and also when it stood still, so that the casting entities share
        // its present place.
        step.world.each<MonsterData>([&](const MirrorTag&, Transform& hand) { hand.position = place.position; });
    });
}

void addOpponent(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "OpponentCreateSystem", followRequests)
        .after("PlayerCreateSystem")
        .needs<PlayerData, EcsPlayerProps, MapBorderData>();
    // The hits have to be in monster.hp before they are reported, and the hero has to have moved
    // before the opponent measures its distance, hence the two orders.
    schedule.add(Schedule::Simulation, "OpponentHitSystem", reportHits).after("SkillHitSystem").needs<OpponentData>();
    schedule.add(Schedule::Simulation, "OpponentMoveSystem", move)
        .after("PlayerMoveSystem")
        .needs<OpponentData, PlayerData>();
}
