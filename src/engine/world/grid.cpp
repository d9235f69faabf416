/*
 * Lays round things out cell by cell in one list, so that `near` and `eachPair` read short runs of
 * it. Two passes choose the cells' size and origin, then a counting sort places everything. Both
 * questions rely on the starts and the margin left here, so sort again after adding.
 */
#include "engine/world/grid.h"

#include <algorithm>
#include <cmath>

void Grid::sort(float newGap) {
    constexpr int mostCells = 256; // along a side
    gap = newGap;
    unsorted.swap(things);
    const float count = std::max<float>(unsorted.size(), 1);

    Vec2 sum;
    float reaches = 0;
    for (const Thing& thing : unsorted) {
        sum += thing.place;
        reaches += thing.reach;
    }
    const Vec2 middle = sum / count;
    // Among nine of reach 0.5 and one of 5 this is 1.9, so the one of 5 goes behind the cells.
    const float limit = 2 * reaches / count;

    Vec2 least = middle, most = middle;
    float spread = 0, largest = 0;
    for (const Thing& thing : unsorted) {
        if (thing.reach > limit) continue;
        largest = std::max(largest, thing.reach);
        spread += std::max(std::fabs(thing.place.x - middle.x), std::fabs(thing.place.y - middle.y));
        least = {std::min(least.x, thing.place.x), std::min(least.y, thing.place.y)};
        most = {std::max(most.x, thing.place.x), std::max(most.y, thing.place.y)};
    }
    margin = largest * 1.001f + 0.001f; // rounding must not lose what only just touches
    // So wide that neighbours stand in the same or adjoining cells, which is as far as `eachPair`
    // looks.
    const float cell = std::max(2 * margin + gap, 4 * spread / count / mostCells);
    perCell = 1 / cell;
    const float half = cell * mostCells / 2;
    origin = {std::max(least.x, middle.x - half), std::max(least.y, middle.y - half)};
    columns = int(std::min((most.x - origin.x) * perCell, mostCells - 1.0f)) + 1;
    rows = int(std::min((most.y - origin.y) * perCell, mostCells - 1.0f)) + 1;

    // Counting sort: things of one cell keep their order, and the large ones come last.
    const unsigned behind = columns * rows;
    starts.assign(behind + 2, 0);
    cells.resize(unsorted.size());
    for (unsigned i = 0; i < unsorted.size(); ++i) {
        const Thing& thing = unsorted[i];
        cells[i] = thing.reach > limit ? behind : row(thing.place.y) * columns + column(thing.place.x);
        ++starts[cells[i] + 1];
    }
    for (unsigned cell = 0; cell <= behind; ++cell) starts[cell + 1] += starts[cell];
    small = starts[behind];
    things.resize(unsorted.size());
    for (unsigned i = 0; i < unsorted.size(); ++i) things[starts[cells[i]]++] = unsorted[i];
    // Placing moved each start on to the next cell's, as from 0, 2, 3 to 2, 3, 4; shifting back
    // restores them.
    for (unsigned cell = behind + 1; cell > 0; --cell) starts[cell] = starts[cell - 1];
    starts[0] = 0;
}
