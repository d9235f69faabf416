/*
 * Casts fans of swords and flies them. For each cast, eachSword adds the swords to the slot's
 * count, asks isBurstDue once and calls back with the angle and delay of each shot, which the
 * caster makes into a bullet. The bullet waits in flySword until it may leave, flies straight, and
 * is destroyed at the end of its range or its life.
 */
#include "battle/skills/sword_volleys.h"

// Volleys of swords fly at the nearest monster. After some volleys a burst goes to all sides of the hero's way as well.
// Super volleys are followed by a second, stronger one.

float SwordVolleys::within360(float degrees) {
    // Corrects by one turn at most: -10 becomes 350 and 370 becomes 10, while 360 stays as it is.
    return degrees < 0 ? degrees + 360 : degrees > 360 ? degrees - 360 : degrees;
}

// Indices go outwards, to both sides in turn. Three swords get 0, -10, 10; with an even count no
// sword is on the aim itself, so four get -5, 5, -15, 15.
float SwordVolleys::fan(int index, int count) {
    const bool isEven = count % 2 == 0;
    const float step = index % 2 == 0 ? 10 : -10;
    const float offset = (isEven ? 5 : 0) + step * float(index % 2 + index / 2);
    return isEven ? -offset : offset;
}

// The count is of swords, not casts, and already holds the present volley: with 3 swords a plain
// burst comes at 15, the fifth cast. A true answer resets the count and flips the switch between
// four and six, so ask only once a cast.
bool SwordVolleys::isBurstDue(SkillNewQingYunJianMo& slot) {
    const int volleys = !isSuper(slot.skillData) ? 5 : slot.isFireSwitch ? 6 : 4;
    if (slot.skillCount < volleys * slot.skillData.bullet_num) return false;
    slot.skillCount = 0;
    if (isSuper(slot.skillData)) slot.isFireSwitch = !slot.isFireSwitch;
    return true;
}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    const sPlayerAttribute& hero = playerAttribute;
    eachCast<SkillNewQingYunJianMo>(step, [&](SkillNewQingYunJianMo& slot, Random& random) {
        // A hero who stands still has no direction of input, so his last one serves when there is
        // no monster to aim at.
        const Vec3 walking = hero.inputDir == Vec3{} ? hero.lastInputDir : hero.inputDir;
        const float aim = angleOf(hero.nearMonsterInfo.entity ? hero.nearMonsterInfo.dir : walking);
        eachSword(slot, aim, angleOf(hero.inputDir), [&](const SwordShot& shot) {
            SkillBullet sword = bulletOf(slot.skillData, shot.index, slot.playerId, random);
            sword.aim(shot.degrees);
            sword.delayTime = shot.delay;
            release(step, shot.isSecond ? templates.NewQingYunJianLV6Entity : templates.NewQingYunJianEntity,
                NewQYJComponentData{sword});
        });
    });
}

bool isOutOfRange(const SkillBullet& sword, Vec3 place) { return distance(sword.createPos, place) > sword.scale; }

bool flySword(Step& step, Entity self, SkillBullet& sword, Transform& place) {
    if (!sword.bMove) {
        if (!leaves(sword, step.dt)) return false;
        // Must come before the next line: createPos is where the sword is put and also the point
        // from which isOutOfRange measures its flight.
        if (sword.leavesHero) sword.createPos = playerAttribute.pos;
        place = {sword.createPos, 1, aboutZ(sword.angle)};
        return false;
    }
    place.position += sword.moveDir * (sword.speed * step.dt);
    sword.liveTime -= step.dt;
    if (!isOutOfRange(sword, place.position) && sword.liveTime > 0) return true;
    step.next.destroy(self);
    return false;
}

// Adds a hit to whoever a sword has entered, and the sword flies on: nothing here ends it but its
// range and its lifetime.
static void flySwords(Step& step) {
    step.world.each([&](Entity self, NewQYJComponentData& sword, Transform& place, const Triggers& contacts) {
        if (!flySword(step, self, sword, place)) return;
        SkillHitData hit = hitOf(sword, eSkillType::NewQingYunJian);
        hit.playerID = sword.playerID;
        eachEntered(step, contacts, [&](Entity other) { step.next.add(other, hit); });
    });
}

void addSwordVolleys(Schedule& schedule) {
    addCaster<SkillNewQingYunJianMo>(schedule, "CreateNewQYJSystem", cast);
    addBullets<NewQYJComponentData>(schedule, "NewQYJSystem", flySwords);
}
