#pragma once

#include "engine/world/numbers.h"
#include <vector>

// Round things sorted into the cells of a grid, so that only neighbours are looked at. The few that are far larger than
// the rest stand behind the cells, and what lies outside the grid belongs to its border cells.
class Grid {
public:
    struct Thing {
        Vec2 place;
        float reach;
        unsigned id;
    };

    void clear() { things.clear(); }
    void add(Thing thing) { things.push_back(thing); }
    // To be called before the questions below. `gap` is how far apart `eachPair` still takes two for neighbours.
    void sort(float gap = 0);

    const std::vector<Thing>& sorted() const { return things; }

    // All whose circle meets this one.
    template<class Do> void near(Vec2 place, float reach, Do&& action) const {
        const float around = reach + margin;
        const int left = column(place.x - around), right = column(place.x + around);
        const int bottom = row(place.y - around), top = row(place.y + around);
        for (int r = bottom; r <= top; ++r)
            among(starts[r * columns + left], starts[r * columns + right + 1], place, reach, action);
        among(small, things.size(), place, reach, action);
    }

    // Every two that are neighbours, once, as their positions in `sorted`.
    template<class Do> void eachPair(Do&& action) const {
        for (unsigned i = 0; i < small; ++i) {
            const Thing& thing = things[i];
            const float reach = thing.reach + gap;
            const auto meet = [&](const Thing& other) { action(i, unsigned(&other - things.data())); };
            const int c = column(thing.place.x), r = row(thing.place.y);
            const int left = c ? c - 1 : c, right = c + 1 < columns ? c + 1 : c;
            among(i + 1, starts[r * columns + right + 1], thing.place, reach, meet);
            if (r + 1 < rows)
                among(
                    starts[(r + 1) * columns + left], starts[(r + 1) * columns + right + 1], thing.place, reach, meet);
        }
        for (unsigned i = small; i < things.size(); ++i)
            near(things[i].place, things[i].reach + gap, [&](const Thing& other) {
                const unsigned j = &other - things.data();
                if (j < i) action(j, i);
            });
    }

private:
    template<class Do> void among(unsigned from, unsigned to, Vec2 place, float reach, Do&& action) const {
        for (unsigned i = from; i < to; ++i) {
            const Vec2 way = things[i].place - place;
            const float most = things[i].reach + reach;
            if (dot(way, way) <= most * most) action(things[i]);
        }
    }
    static int cellOf(float place, int count) { return place > 0 ? place < count ? int(place) : count - 1 : 0; }
    int column(float x) const { return cellOf((x - origin.x) * perCell, columns); }
    int row(float y) const { return cellOf((y - origin.y) * perCell, rows); }

    std::vector<Thing> things, unsorted;
    std::vector<unsigned> cells, starts{0, 0};
    unsigned small = 0; // how many stand in cells
    Vec2 origin;
    float perCell = 1, margin = 0, gap = 0;
    int columns = 1, rows = 1;
};
