#include "engine/draw/picture.h"

#include <algorithm>
#include <cmath>

static PixelBox around(const Quad& quad) {
    const auto [left, right] = std::minmax({quad[0].at.x, quad[1].at.x, quad[2].at.x, quad[3].at.x});
    const auto [top, bottom] = std::minmax({quad[0].at.y, quad[1].at.y, quad[2].at.y, quad[3].at.y});
    return {int(std::floor(left)), int(std::floor(top)), int(std::ceil(right)), int(std::ceil(bottom))};
}

static std::vector<int> pagesOf(const Picture& picture) {
    std::vector<int> pages(picture.quads.size());
    for (const Batch& batch : picture.batches)
        std::fill(pages.begin() + batch.first, pages.begin() + batch.end, batch.page);
    return pages;
}

PixelBox difference(const Picture& before, const Picture& now) {
    const std::vector<int> pagesBefore = pagesOf(before), pagesNow = pagesOf(now);
    const std::size_t most = std::min(before.quads.size(), now.quads.size());
    const auto same = [&](std::size_t a, std::size_t b) {
        return pagesBefore[a] == pagesNow[b] && before.quads[a] == now.quads[b];
    };
    PixelBox changed;
    if (before.quads.size() == now.quads.size()) {
        for (std::size_t i = 0; i < most; ++i)
            if (!same(i, i)) changed = around(changed, around(around(before.quads[i]), around(now.quads[i])));
        return changed;
    }
    std::size_t begin = 0, end = 0;
    while (begin < most && same(begin, begin)) ++begin;
    while (end < most - begin && same(before.quads.size() - 1 - end, now.quads.size() - 1 - end)) ++end;
    for (std::size_t i = begin; i < before.quads.size() - end; ++i) changed = around(changed, around(before.quads[i]));
    for (std::size_t i = begin; i < now.quads.size() - end; ++i) changed = around(changed, around(now.quads[i]));
    return changed;
}
