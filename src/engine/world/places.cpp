/*
 * Answers which entities stand near a spot, from positions handed to `add`. The first seven
 * questions look through all of them; the eighth sorts them into a grid that later ones use. The
 * grid is filled once, so add everything before asking. Even const questions change the count, so
 * two threads must not ask at once.
 */
#include "engine/world/places.h"

#include "engine/world/grid.h"
#include <algorithm>
#include <cmath>

struct Places::Field {
    std::vector<Entity> entities;
    std::vector<Vec3> positions;
    Grid grid;
    int questions = 0;

    // Sorting pays from the second handful of questions on.
    bool isSorted() {
        constexpr int enough = 8;
        if (++questions == enough) {
            // The reach keeps cells at least about 1 wide; answers do not hang on it, since `look`
            // measures the real distance.
            for (unsigned i = 0; i < positions.size(); ++i) grid.add({positions[i].xy(), 0.5f, i});
            grid.sort();
        }
        return questions >= enough;
    }
};

static float squareOf(Vec3 way) { return dot(way, way); }

Places::Places() : field(new Field) {}
Places::~Places() { delete field; }

void Places::add(Entity entity, Vec3 position) {
    // One infinite position would spoil the mean around which the grid is laid.
    if (!(dot(position, position) < 1e18f)) return; // no place at all
    field->entities.push_back(entity);
    field->positions.push_back(position);
}

Entity Places::nearest(Vec3 from, Entity except) const {
    const auto& positions = field->positions;
    unsigned best = positions.size();
    float least = INFINITY;
    const auto look = [&](unsigned i) {
        const float square = squareOf(positions[i] - from);
        // The grid does not keep the order of visits, so equals are settled by index.
        if (square > least || (square == least && i > best) || field->entities[i] == except) return;
        best = i;
        least = square;
    };
    // Circles grow until the nearest one within is surely the nearest of all.
    if (field->isSorted())
        for (float radius = 2; radius < 200; radius *= 2) {
            field->grid.near(from.xy(), radius, [&](const Grid::Thing& thing) { look(thing.id); });
            // A find farther off than `radius` may still be beaten by one outside the circle, so
            // the search goes on.
            if (least <= radius * radius) return field->entities[best];
        }
    for (unsigned i = 0; i < positions.size(); ++i) look(i);
    return best < positions.size() ? field->entities[best] : Entity{};
}

Copies<Entity> Places::within(Vec3 from, float radius) const {
    const auto& positions = field->positions;
    std::vector<unsigned> found;
    const auto look = [&](unsigned i) {
        if (squareOf(positions[i] - from) <= radius * radius) found.push_back(i);
    };
    if (field->isSorted()) {
        field->grid.near(from.xy(), radius, [&](const Grid::Thing& thing) { look(thing.id); });
        // Indices follow the order of visits, which the cells had mixed up.
        std::sort(found.begin(), found.end());
    } else {
        for (unsigned i = 0; i < positions.size(); ++i) look(i);
    }
    Copies<Entity> all(found.size());
    for (unsigned i : found) all.add(field->entities[i]);
    return all;
}
