#include "battle.h"

#include <initializer_list>

static constexpr int demons = 3000, bullets = 1000;
static constexpr float bulletLife = 1.2f;
enum Mask : std::uint32_t { heroMask = 1, demonMask = 2, bulletMask = 4 };

// Demons come from all sides, just out of sight, until the field is full.
static void spawn(Step& step) {
    const int missing = demons - int(step.world.count<Demon>());
    auto& random = step.world.one<Random>();
    for (int i = 0; i < missing && i < 25; ++i) {
        const Vec3 side = direction(random.fraction() * 360);
        const Vec3 place = side * (13 + random.fraction() * 3);
        const Demon demon{.hp = 60, .speed = 1 + random.fraction(), .kind = int(random.below(4))};
        step.next.make(step.world.one<Templates>().demon, Transform{place}, demon);
    }
}

// The hero strolls in a circle and fires to all sides.
static void cast(Step& step) {
    const Templates& templates = step.world.one<Templates>();
    auto& random = step.world.one<Random>();
    step.world.each([&](Transform& hero, const Hero&) {
        hero.position = direction(float(step.time) * 20) * 2;
        constexpr int volley = int(bullets / bulletLife * battleTick + 0.5f);
        step.next.make(volley, templates.bullet, [&](Entity bullet, int) {
            const float angle = random.fraction() * 360;
            step.next.add(bullet, Transform{hero.position + direction(angle) * 0.8f, 1, aboutZ(angle)});
            step.next.add(bullet, Bullet{.direction = direction(angle), .life = bulletLife, .hits = 20});
        });
    });
}

static void fly(Step& step) {
    step.world.each([&](Entity self, Transform& place, Bullet& bullet, const Triggers& contacts) {
        place.position += bullet.direction * (5 * step.dt);
        bullet.life -= step.dt;
        for (const Contact& contact : contacts)
            if (contact.state == Contact::Enter && bullet.hits-- > 0)
                step.next.add(contact.other, Hit{.from = place.position, .damage = 2});
        if (bullet.life <= 0 || bullet.hits <= 0) step.next.destroy(self);
    });
}

static void strike(Step& step) {
    step.world.each([&](Entity self, Transform& place, Demon& demon, const Hit& hit) {
        demon.hp -= hit.damage;
        place.position += unit(place.position - hit.from) * 0.04f;
        step.next.remove<Hit>(self);
        step.next.add(self, Flash{0.1f});
        if (demon.hp <= 0) step.next.destroy(self);
    });
}

static void fade(Step& step) {
    step.world.each([&](Entity self, Flash& flash) {
        flash.left -= step.dt;
        if (flash.left <= 0) step.next.remove<Flash>(self);
    });
}

// Demons walk straight at the hero and look where they go; who stands lower stands in front.
static void chase(Step& step) {
    const Vec3 hero = step.world.get<Transform>(step.world.entityWith<Hero>())->position;
    step.world.each([&](Transform& place, const Demon& demon) {
        const Vec3 way = unit(hero - place.position);
        place.position += way * (demon.speed * step.dt);
        place.position.z = place.position.y * 0.0001f;
        place.rotation = way.x > 0 ? halfTurn : Rotation{};
    });
}

CrowdBattle::CrowdBattle() {
    schedule.add(Schedule::Simulation, "spawn", spawn).needs<Templates>();
    schedule.add(Schedule::Simulation, "cast", cast).needs<Templates, Hero>();
    schedule.add(Schedule::Simulation, "strike", strike).needs<Hit>();
    schedule.add(Schedule::Simulation, "fade", fade).after("strike").needs<Flash>();
    schedule.add(Schedule::Physics, "fly", fly).needs<Bullet>();
    schedule.add(Schedule::Presentation, "chase", chase).needs<Hero, Demon>();

    const Body demon{.size = {0.28f, 0.28f}, .belongsTo = demonMask, .collidesWith = heroMask | demonMask | bulletMask};
    const Body hero{.size = {0.4f, 0.4f}, .belongsTo = heroMask, .collidesWith = demonMask, .damping = 1000};
    const Body bullet{.trigger = true, .size = {0.2f, 0.2f}, .belongsTo = bulletMask, .collidesWith = demonMask};
    world.create(Templates{world.createTemplate(demon), world.createTemplate(bullet, Triggers{})}, Random(2024));
    world.create(Hero{}, Transform{}, hero, Collisions{});
}

std::uint64_t CrowdBattle::checksum() {
    std::uint64_t sum = 14695981039346656037u;
    const auto add = [&](auto value) { sum = (sum ^ __builtin_bit_cast(std::uint32_t, value)) * 1099511628211u; };
    world.each([&](Entity self, const Transform& place, const Demon* demon) {
        add(self.index);
        for (float part : {place.position.x, place.position.y, place.position.z, place.rotation.z, place.rotation.w})
            add(part);
        if (demon) add(demon->hp);
    });
    return sum;
}
