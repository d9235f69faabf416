/*
 * Asks Places for the nearest entity and for those within a radius, and compares both answers with
 * a plain loop over the same random positions. The loop runs in order of creation, so the test
 * fixes the order of answers too: a tie goes to the one created first, and within lists its finds
 * as they were created.
 */
#include "engine/world/places.h"

#include <gtest/gtest.h>
#include <random>
#include <vector>

struct Prey {};

// Thousands of random scenes against a plain look at everyone.
TEST(Places, FindWhatAPlainLookFinds) {
    std::mt19937 random(5);
    World world;
    for (int scene = 0; scene < 1500; ++scene) {
        world.reset();
        const int count = random() % 40;
        // Every fifth scene reaches 384 units to each side in steps of 32, the others 6 units in
        // steps of 0.5.
        const float field = scene % 5 ? 6 : 384;
        // Coarse steps, so that many stand equally far away.
        const auto number = [&] { return float(int(random() % 25) - 12) * field / 12; };
        std::vector<std::pair<Entity, Vec3>> all;
        for (int i = 0; i < count; ++i) {
            const Vec3 position{number(), number(), float(random() % 3)};
            all.push_back({world.create(Prey{}, Transform{position}), position});
        }
        const Places places = placesOf<Prey>(world);
        for (int question = 0; question < 12; ++question) {
            const Vec3 from{number(), number(), 0};
            // The test of count comes first because an empty scene would make this random() % 0.
            const Entity except = count && question % 2 ? all[random() % count].first : Entity{};
            const float radius = field * float(question) / 8;
            Entity nearest;
            std::vector<Entity> within;
            float least = 1e9f;
            for (const auto& [entity, position] : all) {
                if (distance(from, position) <= radius) within.push_back(entity);
                // With >= a later one that stands equally far away does not replace the first.
                if (entity == except || distance(from, position) >= least) continue;
                least = distance(from, position);
                nearest = entity;
            }
            ASSERT_EQ(places.nearest(from, except), nearest) << "scene " << scene;
            const Copies<Entity> found = places.within(from, radius);
            ASSERT_EQ(std::vector<Entity>(found.begin(), found.end()), within) << "scene " << scene;
        }
    }
}
