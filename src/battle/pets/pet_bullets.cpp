// How the bullets of pets fly, and what they do to whom they meet.

#include "battle/pets/pet.h"
#include "battle/pets/pet_skills.h"
#include "engine/log.h"

#include <string>

// Read from PetData, where movePet keeps the place up to date. It needs a pet in the world, which
// is why add names PetData among the needs of each system here.
static Vec3 petPlace(Step& step) { return step.world.one<PetData>().pos; }

// Lets a bullet leave the pet when its turn has come. True when it does.
static bool wakes(Step& step, SkillBullet& bullet, Transform& place) {
    // Renewed in each tick of the wait, so a delayed bullet leaves from where the pet is by then
    // and not from where it was at the cast. Afterwards createPos stays fixed, and spit measures
    // its distance from it.
    bullet.createPos = petPlace(step);
    return appears(bullet, place, step.dt);
}

// The same for those that look alike wherever they are aimed.
static bool wakesUnturned(Step& step, SkillBullet& bullet, Transform& place) {
    if (!wakes(step, bullet, place)) return false;
    place.rotation = {};
    return true;
}

// Lets one come out of the ground where it was made.
static bool rises(Step& step, SkillBullet& bullet, Transform& place) {
    // Does not touch createPos, unlike wakes: a pet that runs on in the meantime does not take the
    // spot along.
    if (!appears(bullet, place, step.dt)) return false;
    place.rotation = {};
    return true;
}

static void pierceMonsters(Step& step, const SkillBullet& bullet, const Triggers& contacts) {
    // Wounds a monster when the contact begins, not for as long as it lasts. The bullet itself
    // loses nothing by it.
    eachEntered(step, contacts, [&](Entity other) {
        if (step.world.has<MonsterData>(other)) step.next.add(other, hitOf(bullet, eSkillType::None));
    });
}

// Bullets that fly straight and end with their time. `onHit` is called for each whom one touches.
template<class Bullet, class OnWake, class OnHit> static void flyAll(Step& step, OnWake&& onWake, OnHit&& onHit) {
    step.world.each([&](Entity self, Bullet& bullet, Transform& place, const Triggers& contacts) {
        if (!bullet.bMove) {
            // onWake runs once, in the tick in which the bullet leaves; its flight and its hits
            // begin with the next one.
            if (wakes(step, bullet, place)) onWake(bullet, place);
            return;
        }
        advance(bullet, place, bullet.speed * step.dt);
        expires(step, self, bullet.liveTime);
        // expires counts liveTime down but does not end this pass, so a bullet whose time has just
        // run out must be kept from hitting. The test is made once for the tick: when two monsters
        // are touched together, onHit is called for both, even if the first call ends the bullet.
        if (bullet.liveTime > 0)
            eachEntered(step, contacts, [&](Entity other) { onHit(self, bullet, place.position, other); });
    });
}

static void keepAim(const SkillBullet&, const Transform&) {}

// Any monster on the screen; without one the bullet goes where it was aimed.
static void aimAnew(Step& step, SkillBullet& bullet, Transform& place) {
    const auto& screen = step.world.one<MainCameraData>();
    // Room for each monster there is, as that is the most that can be on the screen. The places
    // are collected first so that one can then be drawn with equal chance.
    Copies<Vec3> seen(step.world.count<MonsterData>());
    step.world.each([&](const MonsterData& monster) {
        if (screen.InScreen(monster.pos)) seen.add(monster.pos);
    });
    if (seen.empty()) return;
    const Vec3 way = unit(seen[step.world.one<Random>().below(seen.size())] - place.position);
    // A monster exactly where the bullet is gives no direction, so the old aim stays.
    if (way == Vec3{}) return;
    bullet.aim(way);
    face(bullet, place);
}

// A hit costs it a little of its time.
static void tire(Step& step, Entity self, SkillBullet& bullet, Entity other) {
    step.next.add(other, hitOf(bullet, eSkillType::None));
    // Counts the time down once more, on top of the call that flyAll makes in each tick. Three
    // monsters touched in one tick so cost it the time of four ticks.
    expires(step, self, bullet.liveTime);
}

static void flyIcicles(Step& step) {
    flyAll<PetSkillBingCiData>(
        step, [&](SkillBullet& icicle, Transform& place) { aimAnew(step, icicle, place); },
        [&](Entity self, SkillBullet& icicle, Vec3, Entity other) { tire(step, self, icicle, other); });
}

template<class Bullet> static void flyFan(Step& step) {
    flyAll<Bullet>(
        step, keepAim, [&](Entity self, SkillBullet& roar, Vec3, Entity other) { tire(step, self, roar, other); });
}

static void flyKnives(Step& step) {
    flyAll<FeiDaoData>(step, keepAim, [&](Entity self, SkillBullet& knife, Vec3, Entity other) {
        step.next.add(other, hitOf(knife, eSkillType::None));
        // Up to level 5 the first touch ends the knife; from level 6 on it flies through until its
        // time is up.
        if (knife.skillLV <= 5) step.next.destroy(self);
    });
}

static void flyPeaches(Step& step) {
    const Entity burst = step.world.one<EffectConfigData>().XianTaoBoomEntity;
    flyAll<PetSkillXianTaoData>(
        step, [&](SkillBullet& peach, Transform& place) { aimAnew(step, peach, place); },
        [&](Entity self, PetSkillXianTaoData& peach, Vec3 place, Entity) {
            // The touched one gets no hit of its own here: the wounds are left to the blast, which
            // is made as an entity at the peach's place. The same range sets the size of the
            // picture and the reach of the blast.
            SkillBoomComponentData boom = blastOf(peach, eSkillType::ShanDian);
            boom.explodeRange = peach.bullet_explodeRange;
            step.next.make(burst, Transform{place, peach.bullet_explodeRange}, EffectDeletData{peach.liveTime}, boom);
            step.next.destroy(self);
        });
}

// They go through everyone.
template<class Bullet, auto wake> static void flyThrough(Step& step) {
    step.world.each([&](Entity self, Bullet& bullet, Transform& place, const Triggers& contacts) {
        if (!bullet.bMove) {
            // The way of waking is a template argument, so that one loop serves bullets that start
            // at the pet and those that rise from the ground. Its answer is not needed, as nothing
            // else happens on leaving.
            wake(step, bullet, place);
            return;
        }
        advance(bullet, place, bullet.speed * step.dt);
        expires(step, self, bullet.liveTime);
        pierceMonsters(step, bullet, contacts);
    });
}

static void bounce(Step& step) {
    const auto& screen = step.world.one<MainCameraData>();
    step.world.each([&](Entity self, PetSkillTSLHData& lotus, Transform& place, const Triggers& contacts) {
        if (!lotus.bMove) {
            wakesUnturned(step, lotus, place);
            return;
        }
        flyWithinScreen(screen, lotus, place, step.dt);
        // Faced after the flight, because flyWithinScreen may have changed the direction.
        face(lotus, place);
        expires(step, self, lotus.liveTime);
        pierceMonsters(step, lotus, contacts);
        // A second pass over the same contacts, after the hits are given: the lotus wounds a
        // monster and then turns away from it. Others than monsters do not turn it.
        eachEntered(step, contacts, [&](Entity other) {
            if (const auto* monster = step.world.get<MonsterData>(other))
                bounceOff(lotus, place.position, monster->pos);
        });
    });
}

static void stay(Step& step) {
    step.world.each([&](Entity self, PetSkillCXBYData& leaf, Transform& place, const Triggers& contacts) {
        if (!leaf.bMove) {
            wakesUnturned(step, leaf, place);
            return;
        }
        // There is no advance, so the leaf stays where it woke, even when the pet runs on.
        expires(step, self, leaf.liveTime);
        pierce(step, leaf, contacts, eSkillType::QianKunQuan);
    });
}

static Vec3 around(Vec3 center, float most, Random& random) {
    const Vec3 way = direction(anyAngle(random));
    // The distance is drawn evenly, not the area, so places crowd towards the center: half of them
    // fall within half of the range, which is a quarter of the circle.
    return center + way * (most * random.fraction());
}

static void comeDown(Step& step) {
    step.world.each([&](Entity self, PetSkillFGJSData& seal, Transform& place, const Triggers& contacts) {
        if (!seal.bMove) {
            if (wakesUnturned(step, seal, place))
                place.position = around(place.position, seal.explodeRange, step.world.one<Random>());
            return;
        }
        expires(step, self, seal.liveTime);
        pierce(step, seal, contacts, eSkillType::QianKunQuan);
    });
}

// While the pet lies on the ground its hole is closed, and keeps its time.
static void swallow(Step& step) {
    const PetData& pet = step.world.one<PetData>();
    step.world.each([&](Entity self, PetSkillHeiDongData& hole, Transform& place, const Triggers& contacts) {
        // Stands before all else, so that neither liveTime nor timer moves on while the pet lies.
        // The scale of 0 lasts until the pet is up again and the hole, once awake, takes its own
        // scale back.
        if (pet.state == ePetState::Die) {
            place.scale = 0;
            return;
        }
        if (!hole.bMove) {
            wakesUnturned(step, hole, place);
            return;
        }
        // Set anew in each tick, which makes the hole go with the pet.
        place = {pet.pos, hole.scale};
        expires(step, self, hole.liveTime);
        // Added to before pulse is called, so that pulse sees the time of this tick as well.
        hole.timer += step.dt;
        pulse(step, hole, contacts, eSkillType::QianKunQuan);
    });
}

static SkillTrapComponentData puddleOf(const PetSkillDuYeData& venom) {
    // liveTime has been counted down during the flight, so the puddle gets what is left: venom
    // with 5 seconds that flew for 1 leaves a puddle for 4. The timer starts at a whole interval,
    // not at zero.
    return {.liveTime = venom.liveTime,
        .damage = venom.damage,
        .damageInfo = venom.damageInfo,
        .timer = venom.interval,
        .interval = venom.interval,
        .scale = venom.scale,
        .repulse_distance = venom.repulse_distance,
        .buffId = venom.buffId,
        .buffPer = venom.buffPer,
        .skillType = eSkillType::YanHuoZhu};
}

static void spit(Step& step) {
    const Entity puddle = step.world.one<EffectConfigData>().DuYeBoomEntity;
    Random& random = step.world.one<Random>();
    step.world.each([&](Entity self, PetSkillDuYeData& venom, Transform& place) {
        if (!venom.bMove) {
            if (!wakes(step, venom, place)) return;
            // Direction and distance are drawn once, on leaving. With an explodeRange of 3 and a
            // fraction of 0.5 it lands 1.5 units from where it left. It looks at no contacts on
            // the way, so any wounds are left to the puddle.
            venom.aim(anyAngle(random));
            venom.moveDistance = venom.explodeRange * random.fraction();
            return;
        }
        advance(venom, place, venom.speed * step.dt);
        face(venom, place);
        if (distance(venom.createPos, place.position) >= venom.moveDistance) {
            step.next.destroy(self);
            step.next.make(
                puddle, Transform{place.position, venom.scale}, EffectDeletData{venom.liveTime}, puddleOf(venom));
        }
        // Comes after the landing, so venom that lands in its last tick still leaves a puddle. If
        // its time runs out in an earlier tick, there is none.
        expires(step, self, venom.liveTime);
    });
}

template<class Bullet> static System add(Schedule& schedule, const char* name, SystemFunction move) {
    return schedule.add(Schedule::Physics, name, move).needs<Bullet, PetData>();
}

// One that says in the log that it has come to life.
template<class Bullet> static System addAnnounced(Schedule& schedule, const char* name, SystemFunction move) {
    // Static, so that the lambda can read it without a capture. Each Bullet type has its own copy,
    // set by the first call; a second system for the same type would announce itself by the first
    // one's name.
    static const char* const announced = name;
    return add<Bullet>(schedule, name, move).created([](Step&) {
        logInfo(std::string(announced) + ": 系统创建时初始化。");
    });
}

// MainCameraData is asked for by the three systems that look at the screen: the lotus bounces
// within it, while icicles and peaches choose their monster from it.
void addPetBullets(Schedule& schedule) {
    addAnnounced<PetSkillTSLHData>(schedule, "PetSkillTSLHSystem", bounce).needs<MainCameraData>();
    add<PetSkillBingCiData>(schedule, "PetSkillBingCiSystem", flyIcicles).needs<MainCameraData>();
    add<PetSkillPaoXiaoData>(schedule, "PetSkillPaoXiaoSystem", flyFan<PetSkillPaoXiaoData>);
    addAnnounced<PetSkillXuanFengData>(
        schedule, "PetSkillXuanFengSystem", flyThrough<PetSkillXuanFengData, wakesUnturned>);
    add<PetSkillHouJiaoData>(schedule, "PetSkillHouJiaoSystem", flyFan<PetSkillHouJiaoData>);
    add<PetSkillXianTaoData>(schedule, "PetSkillXianTaoSystem", flyPeaches).needs<MainCameraData>();
    addAnnounced<PetSkillHeiDongData>(schedule, "PetSkillHeiDongSystem", swallow);
    addAnnounced<PetSkillDuYeData>(schedule, "PetSkillDuYeSystem", spit);
    addAnnounced<PetSkillLYCJData>(schedule, "PetSkillLYCJSystem", flyThrough<PetSkillLYCJData, wakes>);
    addAnnounced<PetSkillFGJSData>(schedule, "PetSkillFGJSSystem", comeDown);
    addAnnounced<PetSkillNQCJData>(schedule, "PetSkillNQCJSystem", flyThrough<PetSkillNQCJData, rises>);
    addAnnounced<PetSkillCXBYData>(schedule, "PetSkillCXBYSystem", stay);
    add<FeiDaoData>(schedule, "FeiDaoSystem", flyKnives);
}
