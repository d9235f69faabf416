/*
 * Fixes the rules of World: who is visited and in what order, when recorded changes happen, and
 * how templates, families, sleep and queues behave. Calls on world act at once, while calls on
 * world.next are recorded and wait for play(), so a test plays before it looks at their result.
 * The last test makes random changes to a world and to a plain map and compares the two.
 */
#include "engine/world/world.h"

#include "engine/world/transform.h"
#include <gtest/gtest.h>
#include <map>
#include <random>
#include <vector>

namespace {

struct Health {
    int hp;
};
struct Speed {
    float value;
};
struct Monster {};
struct Frozen {};
struct Order {
    int number;
};

}

// Gives the hit points in the order of the visit, so comparing the result checks both who is seen
// and in what order.
static std::vector<int> healths(World& world) {
    std::vector<int> seen;
    world.each([&](const Health& health) { seen.push_back(health.hp); });
    return seen;
}

TEST(World, VisitsWhatHasAllThatIsAskedForAndNothingRefused) {
    World world;
    world.create(Health{1}, Speed{10});
    world.create(Health{2});
    world.create(Speed{30});
    const Entity frozen = world.create(Health{4}, Speed{40}, Frozen{});

    std::vector<float> seen;
    // What stands in the angle brackets is refused. A reference parameter must be present for a
    // visit, a pointer may be null: the second entity has no Speed and gives -1, while the one
    // with Speed alone is passed over.
    world.each<Frozen>([&](const Health& health, const Speed* speed) {
        seen.push_back(float(health.hp));
        seen.push_back(speed ? speed->value : -1);
    });
    EXPECT_EQ(seen, (std::vector<float>{1, 10, 2, -1}));

    Entity self;
    world.each([&](Entity entity, Frozen&) { self = entity; });
    EXPECT_EQ(self, frozen);
    EXPECT_TRUE((world.has<Health, Frozen>(frozen)));
    // Copies stand in order of creation and leave no gap for entities without Health, so index 2
    // is the fourth entity.
    EXPECT_EQ(world.copies<Health>()[2].hp, 4);
}

TEST(World, TheOrderOfVisitsStaysWhenOthersAreHitOrDie) {
    World world;
    std::vector<Entity> monsters;
    for (int i = 0; i < 200; ++i) monsters.push_back(world.create(Health{i}));
    // 150 is changed before 3, and 0 and 100 die, so that a store which moved entities about or
    // filled a gap with its last one would show another order than that of creation.
    world.add(monsters[150], Frozen{});
    world.add(monsters[3], Frozen{});
    world.remove<Frozen>(monsters[150]);
    world.destroy(monsters[0]);
    world.destroy(monsters[100]);

    std::vector<int> expected;
    for (int i = 0; i < 200; ++i)
        if (i != 0 && i != 100) expected.push_back(i);
    EXPECT_EQ(healths(world), expected);
}

TEST(World, AVisitPassesOverWhatItHasJustEnded) {
    World world;
    std::vector<Entity> monsters;
    for (int i = 0; i < 4; ++i) monsters.push_back(world.create(Health{i}));
    std::vector<int> seen;
    world.each([&](const Health& health) {
        seen.push_back(health.hp);
        // Both changes hit entities that are still to come in the running visit: 1 is destroyed
        // while 0 is visited, and 3 loses its Health while 2 is visited. Neither may be shown
        // afterwards.
        if (health.hp == 0) world.destroy(monsters[1]);
        if (health.hp == 2) world.remove<Health>(monsters[3]);
    });
    EXPECT_EQ(seen, (std::vector<int>{0, 2}));
}

TEST(World, AReferenceToTheDeadIsHarmless) {
    World world;
    const Entity dead = world.create(Health{1});
    world.destroy(dead);
    const Entity heir = world.create(Health{2});
    // The heir takes over the index of the dead, so an index alone does not tell them apart.
    // Without this the loop below would not prove that an old reference leaves the new owner of
    // the place alone.
    ASSERT_EQ(heir.index, dead.index);

    for (Entity nobody : {dead, Entity{}}) {
        EXPECT_FALSE(world.exists(nobody));
        EXPECT_EQ(world.get<Health>(nobody), nullptr);
        world.next.destroy(nobody);
        world.next.add(nobody, Health{9});
        world.next.append(nobody, Order{1});
        // Here the child lives and only the parent is dead; the heir must come through it
        // unharmed.
        world.next.attach(heir, dead);
        world.next.activate(nobody, false);
        world.next.make(nobody, Health{5});
    }
    world.next.play();
    // Neither 9 nor 5 appears: nothing was added to the heir, and make from a dead original made
    // nothing.
    EXPECT_EQ(healths(world), std::vector<int>{2});
}

TEST(World, WhatIsRecordedHappensLaterInItsOrder) {
    World world;
    const Entity monster = world.create(Health{10});
    // The entity is handed out at once, so that later records can name it, but it exists only
    // after play().
    const Entity bullet = world.next.create(Speed{1});
    world.next.add(bullet, Order{7});
    world.next.add(monster, Speed{1});
    world.next.add(monster, Speed{2}); // the last writer wins
    // set changes a component that is there and, unlike add, does not bring in a missing one.
    world.next.set(monster, Health{20});
    world.next.set(monster, Order{1}); // carries none
    world.next.remove<Order>(bullet);
    EXPECT_FALSE(world.exists(bullet));
    EXPECT_FALSE(world.has<Speed>(monster));

    world.next.play();
    EXPECT_TRUE(world.exists(bullet));
    EXPECT_FALSE(world.has<Order>(bullet));
    EXPECT_EQ(world.get<Speed>(monster)->value, 2);
    EXPECT_EQ(world.get<Health>(monster)->hp, 20);
    EXPECT_FALSE(world.has<Order>(monster));

    world.next.destroy(monster);
    // Two systems may condemn the same entity in one tick; the second record finds it gone and
    // does nothing.
    world.next.destroy(monster);
    world.next.play();
    EXPECT_FALSE(world.exists(monster));
}

TEST(World, TemplatesAreSeenByNobodyAndCopiedWhole) {
    World world;
    const Entity shield = world.create(Speed{3}, Buffer<Order>{});
    const Entity original = world.createTemplate(Health{5}, Buffer<Order>{});
    // Belonging to a template hides the shield as well: its Speed is not counted below and its
    // buffer is not found.
    world.attach(shield, original);
    world.next.append(original, Order{8});
    world.next.play();
    EXPECT_EQ(world.count<Health>() + world.count<Speed>(), 0u);
    EXPECT_FALSE(world.entityWith<Buffer<Order>>());

    const Entity copy = world.next.make(original, Speed{1});
    // Each copy begins with Health 5 from the original, and the add for it replaces that with 0, 1
    // or 2.
    world.next.make(3, original, [&](Entity made, int i) { world.next.add(made, Health{i}); });
    world.next.play();
    EXPECT_EQ(healths(world), (std::vector<int>{5, 0, 1, 2}));
    // Four copies bring a shield with Speed each, and the first copy was given a Speed of its own:
    // 4 + 1 = 5.
    EXPECT_EQ(world.count<Speed>(), 5u);
    ASSERT_EQ(world.get<Buffer<Order>>(copy)->size(), 1u);
    EXPECT_EQ((*world.get<Buffer<Order>>(copy))[0].number, 8);
    EXPECT_EQ(world.get<Speed>(world.get<Family>(copy)->firstChild)->value, 3);

    // The shield goes with its template, and making from a template that is gone gives an entity
    // that does not exist. The four copies live on by themselves.
    world.destroy(original);
    EXPECT_FALSE(world.exists(shield));
    EXPECT_FALSE(world.exists(world.make(original)));
    EXPECT_EQ(world.count<Health>(), 4u);
}

TEST(World, ChildrenStandWithTheirParentAndGoWithIt) {
    World world;
    const Entity hero = world.create(Transform{{10, 0, 0}, 2, aboutZ(90)});
    const Entity early = world.create(Transform{{1, 0, 0}});
    world.attach(early, hero);
    const Vec3 place = worldPlace(world, early).position;
    // The child's (1, 0, 0) is first scaled by 2, then turned by 90 degrees to (0, 2, 0), then
    // moved by the hero's (10, 0, 0), which gives (10, 2, 0).
    EXPECT_NEAR(place.x, 10, 1e-5);
    EXPECT_NEAR(place.y, 2, 1e-5);
    EXPECT_EQ(worldPlace(world, early).scale, 2);

    const Entity late = world.next.create(Transform{});
    world.next.attach(late, early);
    const Entity freed = world.create(Transform{});
    world.attach(freed, hero);
    // An empty parent sets the child free, so it outlives the hero below.
    world.next.attach(freed, {});
    world.next.play();
    world.attach(hero, late); // nobody belongs to his own grandchild
    // The hero has a Family because of his children, so the pointer is not null; the refused
    // attach left its parent empty. A ring of parents would have no top.
    EXPECT_FALSE(world.get<Family>(hero)->parent);

    world.destroy(hero);
    EXPECT_FALSE(world.exists(early) || world.exists(late));
    EXPECT_TRUE(world.exists(freed));
}

TEST(World, WhatSleepsIsNeitherVisitedNorCounted) {
    World world;
    const Entity parent = world.create(Health{1}), child = world.create(Health{2});
    world.attach(child, parent);
    world.next.activate(parent, false);
    world.next.play();
    EXPECT_TRUE(healths(world).empty());
    EXPECT_EQ(world.count<Health>(), 0u);
    // Sleep hides an entity from visits and counts but not from get: its components stay, and
    // waking brings parent and child back in their old order.
    EXPECT_TRUE(world.get<Health>(child));
    world.next.activate(parent, true);
    world.next.play();
    EXPECT_EQ(healths(world), (std::vector<int>{1, 2}));
}

TEST(World, RequestsReachTheQueueOfTheirKind) {
    World world;
    world.next.send(Order{1}); // nobody takes orders yet
    world.next.play();
    const Entity queue = world.create(Buffer<Order>{}, Kept{});
    world.next.send(Order{2});
    // send finds the queue by the type of the request, append by the entity. Both land in the same
    // buffer in the order they were recorded, and Order 1, sent before any queue existed, is lost
    // and not kept for later.
    world.next.append(queue, Order{3});
    world.next.play();
    std::vector<int> taken;
    for (const Order& order : world.one<Buffer<Order>>()) taken.push_back(order.number);
    EXPECT_EQ(taken, (std::vector<int>{2, 3}));
    EXPECT_THROW(world.one<Frozen>(), std::logic_error);
}

TEST(World, AnotherBattleFindsAClearField) {
    World world;
    const Entity queue = world.create(Buffer<Order>{}, Kept{}), mark = world.create(Speed{1});
    // Kept protects the queue, and the mark is spared as its child.
    world.attach(mark, queue);
    const Entity original = world.createTemplate(Health{1});
    const Entity monster = world.make(original);
    world.next.send(Order{1});
    world.next.play();
    // These two records are still unplayed when reset comes. The play() after it shows that they
    // were dropped: no bullet appears and the queue stays empty.
    const Entity bullet = world.next.make(original);
    world.next.send(Order{2});

    world.reset();
    world.next.play();
    EXPECT_FALSE(world.exists(monster) || world.exists(bullet));
    EXPECT_TRUE(world.exists(mark));
    // The queue entity survives, but Order 1, which had already reached it, is cleared.
    EXPECT_TRUE(world.one<Buffer<Order>>().empty());
    EXPECT_TRUE(world.exists(world.make(original)));
}

// Thousands of random changes against a plain map.
TEST(World, HoldsWhatAPlainMapHolds) {
    World world;
    std::mt19937 random(7);
    // The key is the index, which is used again after a death; the whole Entity is stored beside
    // it to tell the present owner from earlier ones. The letters h, o and m stand for Health,
    // Order and Monster.
    std::map<unsigned, std::pair<Entity, std::map<char, int>>> expected;
    std::vector<Entity> all;
    for (int i = 0; i < 40000; ++i) {
        // The dead stay in this list, so many changes go to old references; World must ignore them
        // just as the map does when lives is false.
        const Entity entity = all.empty() ? Entity{} : all[random() % all.size()];
        const auto known = expected.find(entity.index);
        const bool lives = known != expected.end() && known->second.first == entity;
        switch (random() % 6) {
        case 0: {
            const Entity made = world.next.create(Health{i});
            all.push_back(made);
            expected[made.index] = {made, {{'h', i}}};
            break;
        }
        case 1:
            world.next.destroy(entity);
            if (lives) expected.erase(known);
            break;
        case 2:
            world.next.add(entity, Order{i});
            if (lives) known->second.second['o'] = i;
            break;
        case 3:
            world.next.remove<Health>(entity);
            if (lives) known->second.second.erase('h');
            break;
        case 4:
            world.next.add(entity, Monster{});
            if (lives) known->second.second['m'] = 0;
            break;
        case 5:
            world.next.remove<Monster>(entity);
            if (lives) known->second.second.erase('m');
            break;
        }
        // Played after each change, so that world and map agree again before the next entity is
        // picked.
        world.next.play();
    }
    std::map<unsigned, std::pair<Entity, std::map<char, int>>> found;
    // With pointers alone nothing is required, so entities that have lost all their components are
    // visited too. They must be, since the map still holds them with no values.
    world.each([&](Entity self, const Health* health, const Order* order, const Monster* monster) {
        auto& [entity, values] = found[self.index];
        entity = self;
        if (health) values['h'] = health->hp;
        if (order) values['o'] = order->number;
        if (monster) values['m'] = 0;
    });
    // Two almost empty maps would be equal without proving much.
    EXPECT_GT(found.size(), 100u);
    EXPECT_TRUE(found == expected);
    EXPECT_EQ(world.count<Monster>(), world.copies<Monster>().size());
}
