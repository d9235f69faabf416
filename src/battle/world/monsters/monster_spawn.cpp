/*
 * Builds a monster from its configured kind: an entity made from the kind's original, the things
 * it wears, and a MonsterData with its values. Health follows the hero's level and damage the
 * hero's maximum HP, both fixed at this moment. spawnMonster does not check for room, so whoever
 * spawns asks roomForMonsters first.
 */
#include "battle/world/monsters/monster_spawn.h"

#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/stage_requests.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"
#include "engine/world/schedule.h"

// Something that a monster wears.
static Entity wear(Step& step, Entity monster, Entity original, float scale = 1) {
    const Entity worn = step.next.make(original, Transform{{}, scale});
    step.next.attach(worn, monster);
    return worn;
}

// A caller can pass this on as deleteTime; the walk counts that down for a Runner only.
float lifeTime(const MonsterComponent& kind) { return kind.monsterType == MonsterKind::Runner ? 30 : 1800; }

int roomForMonsters(World& world) {
    // Each needs further entities for what it wears, fires and drops.
    static constexpr int mostMonsters = World::mostEntities / 16;
    // Can fall to zero or below when the field is full, so a caller must take that as no room.
    return mostMonsters - int(world.count<MonsterData>());
}

Entity spawnMonster(Step& step, int id, Vec3 place, const Arrival& arrival) {
    const MonsterComponent& kind = MonsterCfg::GetMoById(id);
    const auto& worn = step.world.one<BuffEffectConfigData>();
    const float scale = kind.GetScale();
    // One with a birth time starts at scale 0; the walk gives it initScale when that time is over.
    const Entity monster = step.next.make(GeneralHelper::GetEntityFormMonsterID(kind.monsterResID),
        Transform{place, arrival.birthTime > 0 ? 0 : scale}, RoleAnimationData{});
    // Without an entity there is nothing to dress, and the caller gets the empty one back.
    if (!monster) return monster;

    const int layers = kind.GetShieldLayers();
    // With no layers the shield stays an empty entity, and MonsterData keeps it that way.
    const Entity shield = layers >= 1 ? wear(step, monster, worn.huDunEntity) : Entity{};
    if (kind.monsterType == MonsterKind::Exploding && !arrival.isBoss) wear(step, monster, worn.selfExplosionEntity);
    if (kind.displayEffect != E_MonsterDisplayEffect::none)
        wear(step, monster, step.world.one<MonsterDecorateData>().GetDecorateEntity(kind.displayEffect),
            arrival.isBoss ? scale : 1);

    const std::int64_t hp = kind.GetHp(playerAttribute.lv);
    // targetDir is the way to the hero at this moment: a Runner keeps to it, while others aim anew
    // on each step. Only a boss takes over the current bossBianshen; the 0 of the rest keeps them
    // out of the change of form.
    step.next.add(monster,
        MonsterData{
            .monsterEntity = monster,
            .monsterTypeID = id,
            .moveSpeed = kind.GetSpeed(),
            .hp = hp,
            .maxHP = hp,
            .damage = kind.GetAtk(playerAttribute.HPMax),
            .pos = place,
            .targetDir = unit(playerAttribute.pos - place),
            .deleteTime = arrival.deleteTime,
            .roleState = eRoleState::Move,
            .initScale = scale,
            .bossBianshen = arrival.isBoss ? MonsterWaveUpdateSystem::bossBianshen : 0,
            .atkRange = kind.atkRange,
            .monsterType = kind.monsterType,
            .DropIds = kind.GetDropItems(step.world.one<Random>()),
            .shieldLayers = layers,
            .shieldEntity = shield,
            .repulse_distance = kind.repulse_distance,
            .death_repulse_distance = kind.death_repulse_distance,
            .skillIds = kind.skillIds,
            .waitTime = arrival.waitTime,
            .birthTime = arrival.birthTime,
        });
    return monster;
}
