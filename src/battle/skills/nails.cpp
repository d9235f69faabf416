#include "battle/skills/skill.h"

// Nails fly anywhere and bounce off the edges of the screen. In their super form they are swords that are called once
// and stay for the whole battle, hunting from monster to monster; they take over what the skill learns later.

namespace {

struct SkillZXDComponentData : SkillBullet {};
struct SkillHLZXJComponentData : SkillBullet {
    Hunt hunt;
    float hitTime = 0; // spent inside its victim since the last hit
};

}

static constexpr float turning = 4000; // degrees a second

static EcsSkillMo sharedSkillMo; // as its speed last changed: that tells that it has learnt something
static bool isCreatedSupper = false;

static void start(Step&) { isCreatedSupper = false; }

static void castNails(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    step.world.each([](const SkillZuanXinDingMo& slot) {
        if (slot.skillData.bullet_speed != sharedSkillMo.bullet_speed) sharedSkillMo = slot.skillData;
    });
    if (isCreatedSupper) return;
    eachCast<SkillZuanXinDingMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        if (isCreatedSupper) return;
        isCreatedSupper = isSuper(skill);
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillBullet nail = bulletOf(skill, i, slot.playerId, random);
            nail.aim(anyAngle(random));
            if (isSuper(skill))
                release(step, templates.HongLianChanXinJianEntity, SkillHLZXJComponentData{nail});
            else
                release(step, templates.ZuanXinDingEntity, SkillZXDComponentData{nail});
        }
    });
}

static void cast(Step& step) {
    if (playerAttribute.HP < 1) return;
    castNails(step);
    step.world.each([&](SkillHLZXJComponentData& sword) {
        if (sword.speed == sharedSkillMo.bullet_speed) return;
        const SkillBullet learnt = bulletOf(sharedSkillMo, 0, sword.playerID, step.world.one<Random>());
        sword.damage = learnt.damage;
        sword.damageInfo = learnt.damageInfo;
        sword.scale = learnt.scale;
        sword.speed = learnt.speed;
        sword.repulse_distance = learnt.repulse_distance;
        sword.buffId = learnt.buffId;
        sword.buffPer = learnt.buffPer;
    });
}

static void flyNails(Step& step) {
    const auto& screen = step.world.one<MainCameraData>();
    step.world.each([&](Entity self, SkillZXDComponentData& nail, Transform& place, const Triggers& contacts) {
        if (!nail.bMove) {
            appears(nail, place, step.dt);
            return;
        }
        flyWithinScreen(screen, nail, place, step.dt);
        face(nail, place);
        expires(step, self, nail.liveTime);
        pierce(step, nail, contacts, eSkillType::ZuanXinDing);
    });
}

// It stabs whom it reaches, and again whom it is stuck in: a lone boss is not safe from it.
static void stab(Step& step, SkillHLZXJComponentData& sword, const Triggers& contacts) {
    for (const Contact& contact : contacts) {
        if (contact.state == Contact::Exit || !step.world.has<MonsterData>(contact.other)) continue;
        if (contact.state == Contact::Stay) {
            if (contact.other != sword.hunt.lastTarget) continue;
            sword.hitTime += step.dt;
            if (sword.hitTime <= 0.5f) continue;
            sword.hitTime = 0; // not when it comes in: several that come in together would go on striking as one
        }
        sword.hunt.target = {};
        step.next.add(contact.other, hitOf(sword, eSkillType::ZuanXinDing));
    }
}

static void huntWithSwords(Step& step) {
    step.world.each([&](SkillHLZXJComponentData& sword, Transform& place, const Triggers& contacts) {
        if (!sword.bMove) {
            if (!appears(sword, place, step.dt)) return;
            place.rotation = aboutZ(90);
        }
        Hunt& hunt = sword.hunt;
        if (hunt.target) {
            const MonsterData* monster = step.world.get<MonsterData>(hunt.target);
            if (!monster) {
                hunt.target = {};
                return;
            }
            place.position += turnTo(place, monster->pos, turning * step.dt) * (sword.speed * step.dt);
        } else {
            hunt.findTarget(step.world, hiddenKind);
        }
        stab(step, sword, contacts);
    });
}

void addNails(Schedule& schedule) {
    addCaster<SkillZuanXinDingMo>(schedule, "CreateZXDSystem", cast).started(start);
    addBullets<SkillZXDComponentData>(schedule, "SkillZXDSystem", flyNails).needs<MainCameraData>();
    addBullets<SkillHLZXJComponentData>(schedule, "SkillHLZXJSystem", huntWithSwords);
}
