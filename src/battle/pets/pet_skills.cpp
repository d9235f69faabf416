/*
 * Counts down the cool-down that the pet's skills share and, when it has run out, turns a skill's
 * values into bullets. Control runs from cast through castFamily, which picks bullet type,
 * template and extra fields by typeId, to release, which builds the bullets and queues them on
 * step.next. fan and riseFromBelow go through release too and change its bullets in the fill
 * callback. CreateTestSkill calls release directly, past both the cool-down and the choice by
 * typeId.
 */
#include "battle/pets/pet_skills.h"

#include "battle/pets/pet.h"

// All skills of a pet share one cool-down: whoever's turn finds it run out casts, at the monster nearest to the pet.

namespace {

struct PetCast {
    // Held by reference, so a PetCast must not outlive the step and the components it was built
    // from.
    Step& step;
    const EcsPetSkill& skill;
    const PetData& pet;
    float aim; // degrees

    // The bullets of one cast leave one after the other.
    template<class Bullet, class Fill> void release(Entity original, Fill&& fill) const {
        for (int i = 0; i < skill.bullet_num; ++i) {
            Bullet bullet;
            bullet.scale = skill.bullet_size;
            bullet.speed = skill.bullet_speed;
            bullet.liveTime = skill.bullet_sustainTime;
            // With an interval of 0.2, three bullets wait 0, 0.2 and 0.4 seconds.
            bullet.delayTime = skill.bullet_ejectInterval * float(i);
            bullet.createPos = pet.pos;
            bullet.damage = skill.damage;
            bullet.damageInfo = {.damage = skill.damage, .bossDamage = skill.damage};
            bullet.repulse_distance = skill.repulse_distance;
            bullet.buffId = skill.buffId;
            bullet.buffPer = skill.buffPercent;
            bullet.aim(aim);
            // Comes after the common values so that a family can replace them: fan sets another
            // aim, riseFromBelow another aim and createPos. Called earlier, its changes would be
            // overwritten.
            fill(bullet, i);
            step.next.make(original, parked(pet.pos), bullet);
        }
    }
    template<class Bullet> void release(Entity original) const {
        release<Bullet>(original, [](Bullet&, int) {});
    }
    // Centred on the aim, so many degrees apart.
    template<class Bullet> void fan(Entity original, float degrees) const {
        release<Bullet>(original, [&](Bullet& bullet, int i) {
            // Three bullets 30 degrees apart leave at -30, 0 and +30 from the aim; two leave at
            // -15 and +15, with none on the aim itself.
            bullet.aim(aim + (float(i) - float(skill.bullet_num - 1) * 0.5f) * degrees);
        });
    }
};

}

static void riseFromBelow(const PetCast& cast, Entity original) {
    const auto& screen = cast.step.world.one<MainCameraData>();
    // One gap more than there are spikes keeps them off both edges: on a screen 12 wide, three
    // spikes stand 3, 6 and 9 from the left.
    const float gap = (screen.screenRight - screen.screenLeft) / float(cast.skill.bullet_num + 1);
    cast.release<PetSkillNQCJData>(original, [&](SkillBullet& spike, int i) {
        spike.aim(90);
        spike.createPos = {screen.screenLeft + gap * float(i + 1), screen.screenBottom - 2, 0};
    });
}

static void castFamily(const PetCast& cast) {
    const auto& templates = cast.step.world.one<PetSkillConfigData>();
    const EcsPetSkill& skill = cast.skill;
    // A typeId without a case throws nothing, though cast has restarted the cool-down by then.
    switch (skill.typeId) {
    case 10101:
        return cast.release<PetSkillTSLHData>(templates.TanSheLianHuaEntity);
    case 10102:
        return cast.release<PetSkillBingCiData>(templates.BingCiEntity);
    case 10103:
        return cast.fan<PetSkillPaoXiaoData>(templates.PaoXiaoEntity, 8);
    case 10201:
        return cast.release<PetSkillXuanFengData>(templates.XuanFengEntity);
    case 10202:
        return cast.fan<PetSkillHouJiaoData>(templates.HouJiaoEntity, 30);
    case 10203:
        return cast.release<PetSkillXianTaoData>(templates.XianTaoEntity,
            [&](PetSkillXianTaoData& peach, int) { peach.bullet_explodeRange = skill.bullet_explodeRange; });
    case 10301:
        return cast.release<PetSkillHeiDongData>(
            templates.HeiDongEntity, [&](PetSkillHeiDongData& hole, int) { hole.interval = skill.hitBoxDelay; });
    case 10302:
        return cast.release<PetSkillDuYeData>(templates.DuYeEntity, [&](PetSkillDuYeData& venom, int) {
            venom.interval = skill.hitBoxDelay;
            venom.explodeRange = skill.bullet_explodeRange;
        });
    case 10303:
        return cast.release<PetSkillLYCJData>(templates.LYCJEntity);
    case 90101:
        return cast.release<PetSkillFGJSData>(templates.FoGuangJiangShiEntity,
            [&](PetSkillFGJSData& seal, int) { seal.explodeRange = skill.bullet_explodeRange; });
    case 90201:
        return riseFromBelow(cast, templates.NQCJEntity);
    case 90301:
        return cast.release<PetSkillCXBYData>(templates.CXBYEntity);
    }
}

void CreateTestSkill(Step& step, const EcsPetSkill& skill, float aim) {
    const PetCast cast{step, skill, step.world.one<PetData>(), aim};
    cast.release<FeiDaoData>(step.world.one<PetSkillConfigData>().QingYunJianEntity);
}

// Without a monster the angle is random, so a skill that is due is cast on an empty field too.
static float aimFrom(Step& step, Vec3 pet) {
    const MonsterData* nearest = nearestMonsters(step.world, pet).first;
    return nearest ? angleOf(nearest->pos - pet) : anyAngle(step.world.one<Random>());
}

static void cast(Step& step) {
    const PetData& pet = step.world.one<PetData>();
    // Leaves before the countdown, so the cool-down stands still while the pet is dead.
    if (pet.state == ePetState::Die) return;
    float& coolDown = PetSkillCreateSystem::skillCD;
    step.world.each([&](const EcsPetSkill& skill) {
        // Subtracted once per skill, not once per step: with three skills, a cool-down of 3
        // seconds is over after about one.
        coolDown -= step.dt;
        if (coolDown > 0) return;
        // The skill that casts sets the wait for whichever comes next. Set before the next skill's
        // turn, it also keeps two skills from casting in the same step, as long as coolTime is
        // longer than the step.
        coolDown = skill.coolTime;
        castFamily({step, skill, pet, aimFrom(step, pet.pos)});
    });
}

void addPetSkills(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "PetSkillCreateSystem", cast)
        .after("PlayerCreateSystem")
        .needs<SkillConfigData, PetData, EcsPetSkill, MainCameraData>();
}
