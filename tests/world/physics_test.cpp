/*
 * Checks which contacts a physics step reports and how it moves bodies. Physics::step() works on
 * the world's entities and writes into their Triggers and Collisions lists, where a contact is
 * entering, staying or leaving; touches() turns such a list into letters that a test can compare.
 * Small scenes fix single rules first. At the end, random scenes are compared with a plain overlap
 * check by samples, for which within() and samplesTouch() are the measure.
 */
#include "engine/world/physics.h"

#include "engine/world/world.h"
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>
#include <map>
#include <random>

static constexpr float tick = 1 / 60.0f;

// One letter per contact, in the list's order: E for enter, S for stay, X for exit. The state's
// number picks the letter, so the string must follow the order of the enum.
static std::string touches(const ContactList& list) {
    std::string text;
    for (const Contact& contact : list) text += "?ESX"[int(contact.state)];
    return text;
}

namespace {

// A skill's bullet over a monster.
struct Overlapping : testing::Test {
    // Declared before the entities, since their initialisers create them in it.
    World world;
    Physics physics;
    Entity monster = world.create(Transform{{0.3f, 0, 0}}, Body{});
    // The bullet alone carries a Triggers list, so the tests see contacts from its side.
    Entity bullet = world.create(Transform{}, Body{.trigger = true}, Triggers{});

    // The bullet must still be alive and have its list, even when its Body is gone.
    std::string step() {
        physics.step(world, tick);
        return touches(*world.get<Triggers>(bullet));
    }
};

}

TEST_F(Overlapping, AContactEntersStaysAndLeaves) {
    EXPECT_EQ(step(), "E");
    EXPECT_EQ((*world.get<Triggers>(bullet))[0].other, monster);
    EXPECT_EQ(step(), "S");
    EXPECT_EQ(step(), "S");
    world.get<Transform>(monster)->position.x = 5;
    // Leaving is reported for one step, and then the contact is gone from the list.
    EXPECT_EQ(step(), "X");
    EXPECT_EQ(step(), "");
    EXPECT_EQ(world.get<Transform>(bullet)->position, Vec3{}) << "a trigger neither pushes nor is pushed";
}

TEST_F(Overlapping, ContactsSwitchedOnAgainEnterAgain) {
    EXPECT_EQ(step(), "E");
    // A mask of 0 reaches nobody, so the contact ends although the shapes still overlap.
    world.get<Body>(bullet)->collidesWith = 0;
    EXPECT_EQ(step(), "X");
    world.get<Body>(bullet)->collidesWith = 1;
    EXPECT_EQ(step(), "E");
    world.remove<Body>(monster);
    EXPECT_EQ(step(), "X");
    world.add(monster, Body{});
    EXPECT_EQ(step(), "E");
    // The list of a sleeping bullet keeps what the last step wrote, hence the same E again. After
    // waking, the contact is new: E and not S.
    world.activate(bullet, false);
    EXPECT_EQ(step(), "E") << "nobody touches what sleeps";
    world.activate(bullet, true);
    EXPECT_EQ(step(), "E");
    // The list is a component of its own and outlives the Body, so it can still report the exit.
    world.remove<Body>(bullet);
    EXPECT_EQ(step(), "X");
    EXPECT_EQ(step(), "");
}

TEST_F(Overlapping, TheDeadAreLeftOut) {
    EXPECT_EQ(step(), "E");
    world.destroy(monster);
    const Entity heir = world.create(Transform{}, Body{});
    // The new entity takes over the index of the dead one. A comparison by index alone would
    // report S here, so contacts must tell entities apart by more than that.
    ASSERT_EQ(heir.index, monster.index);
    EXPECT_EQ(step(), "E") << "another monster in the same place is a new contact";
    world.destroy(heir);
    // No X comes for a partner that was destroyed, unlike one that moved away or lost its Body.
    EXPECT_EQ(step(), "");
}

TEST_F(Overlapping, ScaleAndDepthDecideWhatCanTouch) {
    Transform& place = *world.get<Transform>(bullet);
    // With no size there is nothing to touch, even though the centres are just 0.3 apart.
    place.scale = 0;
    EXPECT_EQ(step(), "");
    place.scale = 1;
    place.position.z = -100;
    EXPECT_EQ(step(), "");
    place.position.z = 0.01f;
    EXPECT_EQ(step(), "E");
    // The centres are now 2.3 apart, more than the two default radii of 0.5 together. At scale 4
    // the bullet's radius is 2, and 2 + 0.5 reaches the monster again.
    place.position.x = -2;
    EXPECT_EQ(step(), "X");
    place.scale = 4;
    EXPECT_EQ(step(), "E");
    // Comparisons with NaN are false, so a lost position must end the contact and not keep it.
    place.position.x = NAN;
    EXPECT_EQ(step(), "X");
}

TEST(Physics, MasksAndGroupsDecideWhoMeets) {
    struct Case {
        const char* name;
        std::uint32_t belongsTo, collidesWith;
        int group, otherGroup;
        bool meets;
    };
    // The other one belongs to 2 and collides with 4.
    for (const Case& c : {Case{"both reach", 4, 2, 0, 0, true}, {"only one reaches", 4, 1, 0, 0, false},
             {"only the other reaches", 1, 2, 0, 0, false}, {"friends", 4, 2, -3, -3, false},
             {"rivals", 1, 1, 3, 3, true}, {"strangers", 4, 2, -3, -4, true}}) {
        World world;
        Physics physics;
        world.create(Transform{}, Body{.belongsTo = 2, .collidesWith = 4, .group = c.otherGroup});
        const Entity self = world.create(Transform{},
            Body{.trigger = true, .belongsTo = c.belongsTo, .collidesWith = c.collidesWith, .group = c.group},
            Triggers{});
        physics.step(world, tick);
        EXPECT_EQ(world.get<Triggers>(self)->size(), unsigned(c.meets)) << c.name;
    }
}

TEST(Physics, SolidBodiesPartAndKeepTouching) {
    World world;
    Physics physics;
    // A damping of 1000 roots the hero, so the monster has to make the whole way.
    const Entity hero = world.create(Transform{}, Body{.damping = 1000}, Collisions{}, Triggers{});
    const Entity monster = world.create(Transform{{0.2f, 0, 0.5f}}, Body{});
    // Lies on the hero as a trigger. It belongs in the hero's Triggers, while the solid monster
    // belongs in Collisions.
    world.create(Transform{}, Body{.trigger = true});
    std::string seen;
    for (int i = 0; i < 60; ++i) {
        physics.step(world, tick);
        seen += touches(*world.get<Collisions>(hero));
    }
    // The monster is pushed out until the two just touch, and the contact must not flicker between
    // E and X there.
    EXPECT_EQ(seen, "E" + std::string(59, 'S'));
    EXPECT_EQ(touches(*world.get<Triggers>(hero)), "S") << "solid bodies are no triggers";
    EXPECT_EQ(world.get<Transform>(hero)->position, Vec3{}) << "what is rooted stands";
    // From 0.2 to 1, the sum of two default radii of 0.5. The push lies in the plane, so z keeps
    // its 0.5.
    EXPECT_NEAR(world.get<Transform>(monster)->position.x, 1, 0.01);
    EXPECT_EQ(world.get<Transform>(monster)->position.z, 0.5f);
}

TEST(Physics, WhatIsRootedInTheMiddleOfACrowdStaysThere) {
    World world;
    Physics physics;
    const Entity rooted = world.create(Transform{}, Body{});
    for (int i = 0; i < 5; ++i) world.create(Transform{{0.1f * float(i), 0.3f, 0}}, Body{});
    // Not rooted yet, the first body is pushed off its place by the crowd, which the check below
    // confirms.
    physics.step(world, tick);
    const Vec3 place = world.get<Transform>(rooted)->position;
    EXPECT_NE(place, Vec3{});
    world.get<Body>(rooted)->damping = 1000;
    for (int i = 0; i < 5; ++i) physics.step(world, tick);
    // Compared exactly: even a tiny push per step would add up to a drift.
    EXPECT_EQ(world.get<Transform>(rooted)->position, place);
}

TEST(Physics, AHeapBecomesACrowd) {
    World world;
    Physics physics;
    // All start on one point, where the line between two centres has no direction, and still they
    // must part.
    for (int i = 0; i < 300; ++i) world.create(Transform{{5, 5, 0}}, Body{.size = {0.3f, 0.3f}});
    for (int i = 0; i < 300; ++i) physics.step(world, tick);
    const auto places = world.copies<Transform>();
    float closest = 9;
    Vec2 middle;
    for (const Transform& a : places) {
        // Adds up to the mean of the 300 places. The pushes should balance, so the crowd stays
        // around (5, 5).
        middle += a.position.xy() / 300;
        for (const Transform& b : places)
            if (&a != &b) closest = std::min(closest, distance(a.position, b.position));
    }
    // Fully parted, two of these would be 0.6 apart; some squeeze is allowed.
    EXPECT_GT(closest, 0.5f);
    EXPECT_NEAR(distance(middle, {5, 5}), 0, 0.5);
}

TEST(Physics, BoxesTurnWithTheirEntity) {
    World world;
    Physics physics;
    // Sizes of boxes are half-sides: the beam reaches 3 to either side of its centre and is 0.2
    // thick.
    const Body beam{.shape = BodyShape::Box, .trigger = true, .size = {3, 0.1f}};
    const Entity self = world.create(Transform{}, beam, Triggers{});
    world.create(Transform{{0, 2, 0}}, Body{.size = {0.2f, 0.2f}, .damping = 1000});
    world.create(
        Transform{{2, 2, 0}, 1, aboutZ(30)}, Body{.shape = BodyShape::Box, .size = {0.2f, 0.2f}, .damping = 1000});
    // Turns the beam, takes one step and counts the contacts that hold. Exits are left out,
    // because a body that the beam has just left is still listed for that step.
    const auto count = [&](float degrees) {
        world.get<Transform>(self)->rotation = aboutZ(degrees);
        physics.step(world, tick);
        return std::count_if(world.get<Triggers>(self)->begin(), world.get<Triggers>(self)->end(),
            [](const Contact& contact) { return contact.state != Contact::Exit; });
    };
    EXPECT_EQ(count(0), 0);
    // Upright, the beam crosses the circle at (0, 2). At 45 degrees it reaches the box at (2, 2),
    // 2.83 away. At 65 it passes between them, 0.85 from the circle's centre and 0.97 from the
    // box's.
    EXPECT_EQ(count(90), 1);
    EXPECT_EQ(count(45), 1);
    EXPECT_EQ(count(65), 0);
}

TEST(Physics, AThrownBrickFalls) {
    World world;
    Physics physics;
    const Entity brick = world.create(Transform{}, Body{.trigger = true}, Motion{{1, 10, 0}, 2, 3});
    for (int i = 0; i < 60; ++i) physics.step(world, tick);
    const Transform& place = *world.get<Transform>(brick);
    EXPECT_NEAR(place.position.x, 1, 1e-4);
    // Half of 3 * 9.81 is what the fall takes from the 10 units of climb in one second. Moving in
    // steps of 1/60 can differ from that formula by about 29.43 / 120, or 0.25, hence the wide
    // tolerance.
    EXPECT_NEAR(place.position.y, 10 - 0.5 * 3 * 9.81, 0.3);
    EXPECT_NEAR(angleOf(place.rotation.right()), 2 * radiansToDegrees, 0.01);
}

// Whether two shapes overlap, found by sampling the outline and the inside of the one against the other: slow and
// plain.
static bool within(const Transform& place, const Body& body, Vec2 point, float slack) {
    // `slack` widens the shape when it is positive and shrinks it when negative. A circle uses
    // size.x as its radius; a box measures the point along its own turned axes, against its
    // half-sides.
    const Vec2 way = point - place.position.xy();
    if (body.shape == BodyShape::Circle) return length(way) <= body.size.x * place.scale + slack;
    const Vec2 along = place.rotation.right().xy(), up = place.rotation.up().xy();
    return std::fabs(dot(way, along)) <= body.size.x * place.scale + slack &&
        std::fabs(dot(way, up)) <= body.size.y * place.scale + slack;
}

// Two circles are compared exactly. Otherwise a grid of 25 x 25 points over the first shape is
// tested against the second. A small second shape can slip between the points, so callers ask both
// ways round.
static bool samplesTouch(const Transform& a, const Body& bodyA, const Transform& b, const Body& bodyB, float slack) {
    if (bodyA.shape == BodyShape::Circle && bodyB.shape == BodyShape::Circle)
        return distance(a.position.xy(), b.position.xy()) <= bodyA.size.x * a.scale + bodyB.size.x * b.scale + slack;
    constexpr int steps = 12;
    for (int i = -steps; i <= steps; ++i)
        for (int j = -steps; j <= steps; ++j) {
            Vec2 local = Vec2{float(i) / steps, float(j) / steps};
            if (bodyA.shape == BodyShape::Circle) {
                // Bends the square grid into a disc: points on the square ring at distance s land
                // on the circle of radius s, so the corner (1, 1) ends on the outline. The middle
                // point stays zero, since unit() gives zero for it.
                const float size = std::max(std::fabs(local.x), std::fabs(local.y));
                local = unit(local) * size * bodyA.size.x;
            } else {
                local = local * bodyA.size;
            }
            // Size is applied already; scale, rotation and position follow, as the entity's
            // transform would do. Depth is left to the caller.
            const Vec3 point = a.position + a.rotation * Vec3{local.x, local.y, 0} * a.scale;
            if (within(b, bodyB, point.xy(), slack)) return true;
        }
    return false;
}

// Thousands of random scenes: whoever truly overlaps is reported, in order, and nobody else.
TEST(Physics, ReportsExactlyWhoTouches) {
    // A fixed seed, so the scene named in a failure can be run again.
    std::mt19937 random(3);
    const auto number = [&](float least, float most) {
        return std::uniform_real_distribution<float>(least, most)(random);
    };
    int contacts = 0;
    for (int scene = 0; scene < 3000; ++scene) {
        World world;
        Physics physics;
        // Every third scene has bodies of up to 4, the others up to 0.5, on fields from crowded to
        // wide.
        const float field = number(1, 12), largest = scene % 3 ? 0.5f : 4;
        std::vector<Entity> all;
        for (int i = 0; i < 14; ++i) {
            // Boxes come in one scene of thirty, for about a third of its bodies. In the other
            // scenes the comparison is between circles and therefore exact.
            const bool box = scene % 30 == 0 && random() % 3 == 0;
            Body body{.shape = box ? BodyShape::Box : BodyShape::Circle, .trigger = random() % 2 == 0};
            body.size = {number(0.05f, largest), number(0.05f, largest)};
            // Rooted, so that solid bodies are not pushed apart: the places read after the step
            // must be those at which the contacts were found.
            body.damping = 1000;
            // One of four bits, against a random mask, so about a quarter of the pairs without a
            // common group reach each other both ways.
            body.belongsTo = 1u << random() % 4;
            body.collidesWith = random();
            body.group = int(random() % 8) - 4;
            // Heights up to 1.2 put some pairs more than 1 apart, where they must not meet.
            const Transform place{{number(-field, field), number(-field, field), number(0, 1.2f)}, number(0.5f, 2),
                aboutZ(number(0, 360))};
            all.push_back(world.create(place, body, Triggers{}, Collisions{}));
        }
        physics.step(world, tick);
        for (Entity self : all) {
            const Transform& place = *world.get<Transform>(self);
            const Body& body = *world.get<Body>(self);
            std::map<unsigned, bool> reported; // true: by the list for triggers
            for (ContactList* list : {static_cast<ContactList*>(world.get<Triggers>(self)),
                     static_cast<ContactList*>(world.get<Collisions>(self))}) {
                unsigned last = 0;
                for (const Contact& contact : *list) {
                    // Each list is sorted by the other's index, and after a single step every
                    // contact is new. The >= lets index 0 come first, since `last` starts there.
                    EXPECT_TRUE(contact.other.index >= last && contact.state == Contact::Enter);
                    last = contact.other.index;
                    reported[last] = list == world.get<Triggers>(self);
                    ++contacts;
                }
            }
            for (Entity other : all) {
                if (other == self) continue;
                const Transform& otherPlace = *world.get<Transform>(other);
                const Body& otherBody = *world.get<Body>(other);
                // The rules again, independent of the engine: a common group other than 0 decides
                // by its sign, otherwise both masks must reach, and the heights may differ by 1 at
                // most.
                const bool sameGroup = body.group != 0 && body.group == otherBody.group;
                const bool reach = body.belongsTo & otherBody.collidesWith && otherBody.belongsTo & body.collidesWith;
                const bool near =
                    std::fabs(place.position.z - otherPlace.position.z) <= 1 && (sameGroup ? body.group > 0 : reach);
                const auto touch = [&](float slack) {
                    return near &&
                        (samplesTouch(place, body, otherPlace, otherBody, slack) ||
                            samplesTouch(otherPlace, otherBody, place, body, slack));
                };
                const auto found = reported.find(other.index);
                if (found == reported.end()) {
                    // The shapes are shrunk a little, so a pair that overlaps by no more than
                    // rounding may go unreported.
                    ASSERT_FALSE(touch(-0.001f)) << "missed in scene " << scene;
                } else {
                    const bool round = body.shape == BodyShape::Circle && otherBody.shape == BodyShape::Circle;
                    const float largestSide = std::max({body.size.x, body.size.y, otherBody.size.x, otherBody.size.y});
                    // Reported circles may be up to 0.011 apart. Where a box takes part the
                    // samples are coarse: at scale 2, neighbours along a side lie a sixth of its
                    // half-side apart, so far more slack is given.
                    const float between = round ? 0.011f : largestSide / 3;
                    ASSERT_TRUE(touch(between)) << "invented in scene " << scene;
                    // One trigger in the pair is enough to put the contact in Triggers; two solid
                    // bodies go to Collisions.
                    ASSERT_EQ(found->second, body.trigger || otherBody.trigger);
                }
            }
        }
    }
    // Guards against scenes so sparse that the checks above would have next to nothing to compare.
    EXPECT_GT(contacts, 5000);
}
