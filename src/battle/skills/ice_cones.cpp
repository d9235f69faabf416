#include "battle/skills/ice_cones.h"

// Ice cones fly at the nearest monster and burst into shards on the first one they hit. Risen by some stars they also
// send a new cone on to another monster, and every few casts a band of frost cones goes before them.

namespace {

struct BZComponentData : SkillBullet {};  // a cone
struct BZ2ComponentData : SkillBullet {}; // a shard
struct BZ3ComponentData : SkillBullet {}; // a cone that sends another one on
struct BFBComponentData : SkillBullet {}; // a frost cone

}

static constexpr int sendsOnFrom = 5, burstsFrom = 2; // stars

static void castCones(Step& step, const SkillSlot& slot, Random& random) {
    const EcsSkillMo& skill = slot.skillData;
    const SkillConfigData& templates = step.world.one<SkillConfigData>();
    const bool isStrong = skill.starLv > 3 || skill.starLv >= skill.supperLv;
    for (int i = 0; i < skill.bullet_num; ++i) {
        SkillBullet cone = bulletOf(skill, i, slot.playerId, random);
        cone.aim(aimAtNearest(random) + fanAngle(i, skill.bullet_num, 5));
        const Entity original = isStrong ? templates.BingZhui3Entity : templates.BingZhuiEntity;
        if (skill.starLv >= sendsOnFrom)
            release(step, original, BZ3ComponentData{cone});
        else
            release(step, original, BZComponentData{cone});
    }
}

Vec3 asideInBand(Vec3 way, int index, int count, Random& random) {
    if (count < 2) return {};
    const Vec2 aside = unit(Vec2{-way.y, way.x});
    const auto width = float(count);
    const float away = (random.fraction() * 2 * width - width) * 0.5f;
    return index ? Vec3{aside.x * away, aside.y * away, 0} : Vec3{};
}

// Side by side in one direction, the first from the hero.
static void castFrostCones(Step& step, const SkillSlot& slot, Random& random) {
    const EcsSkillMo* skill = SharedStaticTool::skillInfo.find(slot.skillData.extraSkillId[1]);
    if (!skill) return;
    const sNearPositionInfo& near = playerAttribute.nearMonsterInfo;
    const Vec3 way = near.entity ? near.dir : direction(aimAtNearest(random));
    for (int i = 0; i < skill->bullet_num; ++i) {
        SkillBullet cone = bulletOf(*skill, i, slot.playerId, random);
        cone.aim(way);
        cone.leavesHero = false;
        cone.createPos += asideInBand(way, i, skill->bullet_num, random);
        release(step, step.world.one<SkillConfigData>().BingFengBaoEntity, BFBComponentData{cone});
    }
}

static void cast(Step& step) {
    eachCast<SkillBingZhuiMo>(step, [&](SkillSlot& slot, Random& random) {
        if (++slot.skillCount >= slot.skillData.emit_number[1]) {
            slot.skillCount = 0;
            castFrostCones(step, slot, random);
        }
        castCones(step, slot, random);
    });
}

// What a cone leaves on its way goes on from there with what the cone had left.
static SkillBullet childOf(const SkillBullet& cone, Vec3 place) {
    SkillBullet child = cone;
    child.bMove = child.leavesHero = false;
    child.createPos = place;
    child.delayTime = 0;
    child.bullet_damageCount = 0;
    child.buffId = child.buffPer = {};
    child.playerID = 0;
    return child;
}

SkillBullet shardOf(const SkillBullet& cone, Vec3 place, int index, int damageTimes) {
    SkillBullet shard = childOf(cone, place);
    shard.aim(cone.angle + float(index) * 22.5f - 22.5f);
    shard.damageInfo.damage = rounded(float(cone.damageInfo.damage) * 0.33f);
    shard.damageInfo.bossDamage = rounded(float(cone.damageInfo.bossDamage) * 0.33f);
    shard.bullet_damageTimes = damageTimes;
    return shard;
}

static void burst(Step& step, const SkillBullet& cone, Vec3 place, int damageTimes) {
    const Entity original = step.world.one<SkillConfigData>().BingZhui2Entity;
    for (int i = 0; i < 3; ++i)
        step.next.make(original, parked(place), BZ2ComponentData{shardOf(cone, place, i, damageTimes)});
}

// The nearest monster is as a rule the one that has just been hit.
static void sendOn(Step& step, const SkillBullet& cone, Vec3 place, Random& random) {
    SkillBullet next = childOf(cone, place);
    const MonsterData* second = nearestMonsters(step.world, place).second;
    const Vec3 way = second ? unit(second->pos - place) : direction(anyAngle(random));
    if (way != Vec3{}) next.aim(way);
    step.next.make(step.world.one<SkillConfigData>().BingZhuiEntity, parked(place), BZComponentData{next});
}

// Moves all bullets of a kind; `onFirstHit` is called when one hits for the first time.
template<class Bullet, class OnFirstHit> static void flyAll(Step& step, OnFirstHit&& onFirstHit) {
    step.world.each([&](Entity self, Bullet& bullet, Transform& place, const Triggers& contacts) {
        if (!fly(step, self, bullet, place)) return;
        strike(step, self, bullet, contacts, eSkillType::BingZhui, eEffectType::BingZhui, [&] {
            if (bullet.bullet_damageCount == 1) onFirstHit(bullet, place.position);
        });
    });
}

static void flyCones(Step& step) {
    flyAll<BZComponentData>(step, [&](const SkillBullet& cone, Vec3 place) {
        if (cone.skillLV >= burstsFrom) burst(step, cone, place, 2);
    });
}

static void flyCunningCones(Step& step) {
    flyAll<BZ3ComponentData>(step, [&](const SkillBullet& cone, Vec3 place) {
        burst(step, cone, place, cone.bullet_damageTimes);
        sendOn(step, cone, place, step.world.one<Random>());
    });
}

static void flyFrostCones(Step& step) {
    flyAll<BFBComponentData>(step, [&](const SkillBullet& cone, Vec3 place) { burst(step, cone, place, 2); });
}

static void flyShards(Step& step) {
    flyAll<BZ2ComponentData>(step, [](const SkillBullet&, Vec3) {});
}

void addIceCones(Schedule& schedule) {
    addCaster<SkillBingZhuiMo>(schedule, "CreateBingZhuiSystem", cast);
    addBullets<BZComponentData>(schedule, "BZSystem", flyCones);
    addBullets<BZ2ComponentData>(schedule, "BZ2System", flyShards);
    addBullets<BZ3ComponentData>(schedule, "BZ3System", flyCunningCones);
    addBullets<BFBComponentData>(schedule, "BingFengBaoSystem", flyFrostCones);
}
