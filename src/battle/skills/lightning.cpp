#include "battle/skills/lightning.h"

// Lightning strikes monsters close to the hero, or any on the screen when none is close. Each bolt lands where its
// victim stood at the cast, and its blast does the damage: twice for super bolts.

namespace {

struct SkillSDComponentData : SkillBullet {};
struct SkillSDLV6ComponentData : SkillBullet {};

}

static constexpr float closeBy = 3;

template<class Test> static Copies<Vec3> placesOfMonsters(World& world, Test&& test) {
    Copies<Vec3> places(world.count<MonsterData>());
    world.each([&](const MonsterData& monster) {
        if (test(monster.pos)) places.add(monster.pos);
    });
    return places;
}

static void strikeSome(Step& step, const SkillSlot& slot, const Copies<Vec3>& places, Random& random) {
    if (places.empty()) return;
    const auto& templates = step.world.one<SkillConfigData>();
    const EcsSkillMo& skill = slot.skillData;
    for (int i = 0; i < skill.bullet_num; ++i) {
        SkillBullet bolt = bulletOf(skill, i, slot.playerId, random);
        bolt.createPos = places[random.below(places.size())];
        if (isSuper(skill))
            release(step, templates.ShanDianLV6Entity, SkillSDLV6ComponentData{bolt});
        else
            release(step, templates.ShanDianEntity, SkillSDComponentData{bolt});
    }
}

// Without monsters the skill stands still, as it does when the hero is dead.
static void cast(Step& step) {
    if (!step.world.count<MonsterData>()) return;
    eachCast<SkillShanDianMo>(step, [&](const SkillSlot& slot, Random& random) {
        const auto isClose = [](Vec3 pos) { return distance(pos, playerAttribute.pos) < closeBy; };
        const auto close = placesOfMonsters(step.world, isClose);
        if (!close.empty()) return strikeSome(step, slot, close, random);
        const auto& screen = step.world.one<MainCameraData>();
        const auto isSeen = [&](Vec3 pos) { return screen.InScreen(pos); };
        strikeSome(step, slot, placesOfMonsters(step.world, isSeen), random);
    });
}

static void landCommonBolts(Step& step) {
    landBolts<SkillBoomComponentData, SkillSDComponentData>(
        step, step.world.one<EffectConfigData>().ShanDianBoomEntity, 1);
}

static void landSuperBolts(Step& step) {
    landBolts<SkillBoomComponentData, SkillSDLV6ComponentData>(
        step, step.world.one<EffectConfigData>().ShanDianLV6BoomEntity, 2);
}

void addLightning(Schedule& schedule) {
    addCaster<SkillShanDianMo>(schedule, "CreateSDSystem", cast);
    addBullets<SkillSDComponentData>(schedule, "SkillSDSystem", landCommonBolts);
    addBullets<SkillSDLV6ComponentData>(schedule, "SkillSDLV6System", landSuperBolts);
}
