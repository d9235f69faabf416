#include "battle/skills/skill.h"

// Volleys of swords fly at the nearest monster. After some volleys a burst goes to all sides of the hero's way as well.
// Super volleys are followed by a second, stronger one.

struct NewQYJComponentData : SkillBullet {};

static constexpr float secondVolley = 0.2f; // seconds later

static float within360(float degrees) { return degrees < 0 ? degrees + 360 : degrees > 360 ? degrees - 360 : degrees; }

// Centred on the aim, ten degrees apart.
static float fan(int index, int count) {
    const bool isEven = count % 2 == 0;
    const float step = index % 2 == 0 ? 10 : -10;
    const float offset = (isEven ? 5 : 0) + step * float(index % 2 + index / 2);
    return isEven ? -offset : offset;
}

struct Volley {
    Entity original;
    float delay = 0;
};

static void fire(Step& step, const Volley& volley, SkillBullet sword, float degrees, float delay) {
    sword.aim(within360(degrees));
    sword.delayTime = delay + volley.delay;
    release(step, volley.original, NewQYJComponentData{sword});
}

static void shoot(Step& step, const SkillSlot& slot, const Volley& volley, Random& random) {
    const sPlayerAttribute& hero = playerAttribute;
    const Vec3 walking = hero.inputDir == Vec3{} ? hero.lastInputDir : hero.inputDir;
    const float aim = angleOf(hero.nearMonsterInfo.entity ? hero.nearMonsterInfo.dir : walking);
    const EcsSkillMo& skill = slot.skillData;
    for (int i = 0; i < skill.bullet_num; ++i)
        fire(step, volley, bulletOf(skill, i, slot.playerId, random), fan(i, skill.bullet_num) + aim,
            skill.bullet_ejectInterval * float(i));
}

// Four volleys, one for each diagonal of the hero's way. The fan runs through all of them.
static void shootHXZ(Step& step, const SkillSlot& slot, const Volley& volley, Random& random) {
    const EcsSkillMo& skill = slot.skillData;
    const float aim = angleOf(playerAttribute.inputDir);
    const int count = 4 * skill.bullet_num;
    for (int i = 0; i < count; ++i) {
        const int side = i / skill.bullet_num, place = i % skill.bullet_num + 1;
        fire(step, volley, bulletOf(skill, i, slot.playerId, random), fan(i, count) + 45 + 90 * float(side) + aim,
            skill.bullet_ejectInterval * float(place) + 0.2f * float(side + 1));
    }
}

// Every fifth volley; of super ones after four and after six in turn.
static bool isBurstDue(SkillNewQingYunJianMo& slot) {
    const int volleys = !isSuper(slot.skillData) ? 5 : slot.isFireSwitch ? 6 : 4;
    if (slot.skillCount < volleys * slot.skillData.bullet_num) return false;
    slot.skillCount = 0;
    if (isSuper(slot.skillData)) slot.isFireSwitch = !slot.isFireSwitch;
    return true;
}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    const Volley first{templates.NewQingYunJianEntity}, second{templates.NewQingYunJianLV6Entity, secondVolley};
    eachCast<SkillNewQingYunJianMo>(step, [&](SkillNewQingYunJianMo& slot, Random& random) {
        slot.skillCount += slot.skillData.bullet_num;
        if (isBurstDue(slot)) {
            shootHXZ(step, slot, first, random);
            if (isSuper(slot.skillData)) shootHXZ(step, slot, second, random);
        }
        shoot(step, slot, first, random);
        if (isSuper(slot.skillData)) shoot(step, slot, second, random);
    });
}

// Their size is how far they fly.
static void flySwords(Step& step) {
    step.world.each([&](Entity self, NewQYJComponentData& sword, Transform& place, const Triggers& contacts) {
        if (!sword.bMove) {
            if (!leaves(sword, step.dt)) return;
            sword.createPos = playerAttribute.pos;
            place = {sword.createPos, 1, aboutZ(sword.angle)};
            return;
        }
        place.position += sword.moveDir * (sword.speed * step.dt);
        sword.liveTime -= step.dt;
        if (distance(sword.createPos, place.position) > sword.scale || sword.liveTime <= 0)
            return step.next.destroy(self);
        SkillHitData hit = hitOf(sword, eSkillType::NewQingYunJian);
        hit.playerID = sword.playerID;
        eachEntered(step, contacts, [&](Entity other) { step.next.add(other, hit); });
    });
}

void addSwordVolleys(Schedule& schedule) {
    addCaster<SkillNewQingYunJianMo>(schedule, "CreateNewQYJSystem", cast);
    addBullets<NewQYJComponentData>(schedule, "NewQYJSystem", flySwords);
}
