#include "engine/world/physics.h"

#include "engine/world/grid.h"
#include "engine/world/world.h"
#include <algorithm>
#include <cmath>

// Solid bodies that rest against each other keep touching, although they have been pushed apart.
static constexpr float skin = 0.01f;
static constexpr float gravity = 9.81f;

namespace {

// A body at its place in the world, for one step.
struct Shape {
    Entity entity;
    Transform* place;
    Body* body;
    Vec3 centre;
    float reach; // radius of the circle around it
    std::uint32_t belongsTo, collidesWith;
    int group;
    bool box, trigger;
    float gives; // how readily it lets itself be pushed: 0 not at all, 1 freely
    Vec2 half;   // of a box
    Vec2 along;  // a box's own x axis
};

// What reports contacts; without a shape it touches nothing.
struct Reporter {
    ContactList* list;
    const Shape* shape;
    bool solids, triggers; // whom it reports
};

// How deep two shapes overlap, and the way from the first to the second. Below 0 they are apart.
struct Overlap {
    float depth;
    Vec2 way;
};

}

static Vec2 across(Vec2 v) { return {-v.y, v.x}; }

// Two at the very same place are parted in a direction of their own, so that a heap becomes a round crowd.
static Vec2 anyWay(unsigned a, unsigned b) { return direction(float((a * 7 + b) % 360) * 137.5f).xy(); }

static Overlap overlapOfCircles(const Shape& a, const Shape& b, Vec2 way) {
    const float apart = length(way);
    return {a.reach + b.reach - apart, apart > 0 ? way / apart : anyWay(a.entity.index, b.entity.index)};
}

static Overlap overlapOfBoxAndCircle(const Shape& box, const Shape& circle, Vec2 way) {
    const Vec2 local{dot(way, box.along), dot(way, across(box.along))};
    const Vec2 nearest{clamped(local.x, -box.half.x, box.half.x), clamped(local.y, -box.half.y, box.half.y)};
    const Vec2 out = local - nearest;
    const float apart = length(out);
    if (apart > 0) return {circle.reach - apart, (box.along * out.x + across(box.along) * out.y) / apart};
    const float byX = box.half.x - std::fabs(local.x), byY = box.half.y - std::fabs(local.y);
    if (byX < byY) return {byX + circle.reach, box.along * (local.x < 0 ? -1.0f : 1.0f)};
    return {byY + circle.reach, across(box.along) * (local.y < 0 ? -1.0f : 1.0f)};
}

// Boxes overlap unless one of their four sides' directions parts them; the least overlap is the way out.
static Overlap overlapOfBoxes(const Shape& a, const Shape& b, Vec2 way) {
    Overlap least{INFINITY, {}};
    for (Vec2 axis : {a.along, across(a.along), b.along, across(b.along)}) {
        const auto extent = [&](const Shape& box) {
            return std::fabs(dot(axis, box.along)) * box.half.x + std::fabs(dot(axis, across(box.along))) * box.half.y;
        };
        const float apart = dot(way, axis), depth = extent(a) + extent(b) - std::fabs(apart);
        if (depth < least.depth) least = {depth, apart < 0 ? -axis : axis};
    }
    return least;
}

static Overlap overlapOf(const Shape& a, const Shape& b, Vec2 way) {
    if (a.box && b.box) return overlapOfBoxes(a, b, way);
    if (a.box) return overlapOfBoxAndCircle(a, b, way);
    if (!b.box) return overlapOfCircles(a, b, way);
    const Overlap turned = overlapOfBoxAndCircle(b, a, -way);
    return {turned.depth, -turned.way};
}

static bool meet(const Shape& a, const Shape& b) {
    if (std::fabs(a.centre.z - b.centre.z) > 1) return false;
    if (a.group && a.group == b.group) return a.group > 0;
    return a.belongsTo & b.collidesWith && b.belongsTo & a.collidesWith;
}

struct Physics::Scene {
    std::vector<Shape> shapes; // in the order of entity index
    std::vector<Reporter> reporters;
    Grid solids, triggers;
    std::uint32_t triggersBelongTo; // all of them together: skills need not look at each other
    std::vector<unsigned> touched;
    std::vector<Contact> contacts;
    unsigned step = 0;

    struct Pair {
        unsigned a, b; // in the order of the grid
        float apart;   // the distance at which they no longer touch
        float share;   // of the way that the second one gives
    };
    std::vector<Pair> pairs, boxPairs;
    std::vector<Vec2> places;
    std::vector<float> pressed; // how deep each one overlaps with others

    void fly(World& world, float dt);
    void gather(World& world, float dt);
    void report(World& world);
    void write(World& world, ContactList& list);
    void findPairs();
    void push(const Pair& pair, Vec2 way) {
        places[pair.a] -= way * (1 - pair.share);
        places[pair.b] += way * pair.share;
    }
    void pushApart();
};

void Physics::Scene::fly(World& world, float dt) {
    world.each([&](Transform& place, Motion& motion, const Body* body) {
        motion.velocity.y -= gravity * motion.gravity * dt;
        if (body && !body->trigger) motion.velocity = motion.velocity * clamped(1 - body->damping * dt, 0.0f, 1.0f);
        place.position += motion.velocity * dt;
        if (motion.turn != 0) place.rotation = aboutZ(motion.turn * dt * radiansToDegrees) * place.rotation;
    });
}

void Physics::Scene::gather(World& world, float dt) {
    shapes.clear();
    shapes.reserve(world.count<Body>());
    reporters.clear();
    solids.clear();
    triggers.clear();
    triggersBelongTo = 0;
    world.each([&](Entity self, Transform& own, Body& body, const Family* family, Triggers* triggersOf,
                   Collisions* collisionsOf) {
        const bool child = family && family->parent;
        const Transform place = child ? worldPlace(world, self) : own;
        const float scale = std::fabs(place.scale);
        const bool box = body.shape == BodyShape::Box;
        const float reach = (box ? length(body.size) : body.size.x) * scale;
        const Shape* shape = nullptr;
        // What is no number or endlessly far away touches nothing either.
        const Vec3 at = place.position;
        if (reach > 0 && std::fabs(at.x) + std::fabs(at.y) + std::fabs(at.z) + reach < 1e9f) {
            Vec2 along{1, 0};
            if (box) along = unit(place.rotation.right().xy());
            const float gives = child || body.trigger ? 0 : clamped(1 - body.damping * dt, 0.0f, 1.0f);
            shapes.push_back({self, &own, &body, at, reach, body.belongsTo, body.collidesWith, body.group, box,
                body.trigger, gives, body.size * scale, along});
            shape = &shapes.back();
            if (body.trigger) triggersBelongTo |= body.group > 0 ? ~0u : body.belongsTo;
            (body.trigger ? triggers : solids).add({at.xy(), reach, unsigned(shapes.size() - 1)});
        }
        if (triggersOf) reporters.push_back({triggersOf, shape, body.trigger, true});
        if (collisionsOf) reporters.push_back({collisionsOf, shape, !body.trigger, false});
    });
    world.each<Body>([&](Triggers& list) { reporters.push_back({&list, nullptr, false, false}); });
    world.each<Body>([&](Collisions& list) { reporters.push_back({&list, nullptr, false, false}); });
}

void Physics::Scene::report(World& world) {
    for (const Reporter& reporter : reporters) {
        touched.clear();
        const Shape* self = reporter.shape;
        const auto look = [&](const Grid& grid, float slack) {
            grid.near(self->centre.xy(), self->reach + slack, [&](const Grid::Thing& thing) {
                const Shape& other = shapes[thing.id];
                if (&other == self || !meet(*self, other)) return;
                const bool round = !self->box && !other.box;
                if (round || overlapOf(*self, other, (other.centre - self->centre).xy()).depth + slack >= 0)
                    touched.push_back(thing.id);
            });
        };
        if (self && reporter.solids) look(solids, self->trigger ? 0 : skin);
        if (self && reporter.triggers && (self->group > 0 || self->collidesWith & triggersBelongTo)) look(triggers, 0);
        write(world, *reporter.list);
    }
}

// The list still holds the last step's contacts, in the same order as the new ones.
void Physics::Scene::write(World& world, ContactList& list) {
    const bool fresh = list.step + 1 != step; // it slept, or was just made
    list.step = step;
    if (fresh) list.clear();
    if (list.empty() && touched.empty()) return;
    std::sort(touched.begin(), touched.end());
    contacts.clear();
    const Contact* before = list.begin();
    const auto leave = [&] {
        if (before->state != Contact::Exit && world.exists(before->other))
            contacts.push_back({before->other, Contact::Exit});
        ++before;
    };
    for (unsigned id : touched) {
        const Entity other = shapes[id].entity;
        while (before != list.end() && before->other.index < other.index) leave();
        const bool known = before != list.end() && before->other == other && before->state != Contact::Exit;
        if (before != list.end() && before->other.index == other.index) ++before;
        contacts.push_back({other, known ? Contact::Stay : Contact::Enter});
    }
    while (before != list.end()) leave();
    list.clear();
    for (const Contact& contact : contacts) list.add(contact);
}

void Physics::Scene::findPairs() {
    const auto& things = solids.sorted();
    pairs.clear();
    boxPairs.clear();
    pressed.assign(things.size(), 0);
    solids.eachPair([&](unsigned i, unsigned j) {
        const Shape &a = shapes[things[i].id], &b = shapes[things[j].id];
        const float gives = a.gives + b.gives, apart = a.reach + b.reach;
        if (!(gives > 0) || !meet(a, b)) return;
        (a.box || b.box ? boxPairs : pairs).push_back({i, j, apart, b.gives / gives});
        const Vec2 way = things[j].place - things[i].place;
        const float overlap = (apart * apart - dot(way, way)) / (2 * apart); // a little less than it is
        pressed[i] = std::max(pressed[i], overlap);
        pressed[j] = std::max(pressed[j], overlap);
    });
}

// Every body leans on its neighbours as it did in the last step, and only what that leaves is pushed anew. So a crowd
// that presses from all sides comes to rest; without it the inner ones would tremble.
void Physics::Scene::pushApart() {
    constexpr float lean = 0.9f;
    constexpr int rounds = 4;
    constexpr float part = 0.3f; // of an overlap that a round takes away

    const auto& things = solids.sorted();
    findPairs();
    places.clear();
    for (unsigned i = 0; i < things.size(); ++i) {
        const Shape& shape = shapes[things[i].id];
        const Vec2 way = shape.gives > 0 ? shape.body->pushed * lean : Vec2{};
        const float far = length(way);
        places.push_back(things[i].place + (far > pressed[i] ? way * (pressed[i] / far) : way));
    }

    // Neighbours stand side by side in the list, and each would have to wait for the one before. Taken in turn from
    // eight places far from each other, the processor works on several at once.
    const unsigned stride = pairs.size() / 8 + 1;
    for (int round = 0; round < rounds; ++round) {
        for (unsigned start = 0; start < stride; ++start)
            for (unsigned i = start; i < pairs.size(); i += stride) {
                const Pair& pair = pairs[i];
                const Vec2 way = places[pair.b] - places[pair.a];
                const float apart = root(dot(way, way));
                const float overlap = pair.apart > apart ? pair.apart - apart : 0;
                push(pair, apart > 0 ? way * (overlap / apart * part) : anyWay(pair.a, pair.b) * (overlap * part));
            }
        for (const Pair& pair : boxPairs) {
            const Overlap overlap =
                overlapOf(shapes[things[pair.a].id], shapes[things[pair.b].id], places[pair.b] - places[pair.a]);
            if (overlap.depth > 0) push(pair, overlap.way * (overlap.depth * part));
        }
    }

    for (unsigned i = 0; i < things.size(); ++i) {
        const Shape& shape = shapes[things[i].id];
        if (!(shape.gives > 0)) continue;
        shape.body->pushed = places[i] - things[i].place;
        shape.place->position.x = places[i].x;
        shape.place->position.y = places[i].y;
    }
}

Physics::Physics() : scene(new Scene) {}
Physics::~Physics() { delete scene; }

void Physics::step(World& world, float dt) {
    ++scene->step;
    scene->fly(world, dt);
    scene->gather(world, dt);
    scene->solids.sort(0.1f);
    scene->triggers.sort();
    scene->report(world);
    scene->pushApart();
}
