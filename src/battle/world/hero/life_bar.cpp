/*
 * Works out a bar as a row of equal pieces, filled from the left, and adds them to the field.
 */
#include "battle/world/hero/life_bar.h"

#include <algorithm>
#include <cmath>

void LifeBar::Draw(Field& field, Vec3 place, float progress, int split, float scale, float height) const {
    const float width = std::max(2 * scale, 1.0f), full = std::clamp(progress, 0.0f, 1.0f);
    const auto green = std::uint8_t(std::lround(full * 255));
    const int pieces = std::max(split, 1);
    FigureBar piece{.color = {std::uint8_t(255 - green), green, 0}};
    piece.size.x = width / float(pieces);
    for (int i = 0; i < pieces; ++i) {
        piece.position = place + Vec3{piece.size.x * (float(i) + 0.5f) - width / 2, height, 0};
        // Half full in three pieces gives 1, 0.5 and 0: what is left after i whole pieces, cut to
        // the range.
        piece.amount = std::clamp(full * float(pieces) - float(i), 0.0f, 1.0f);
        field.bars.push_back(piece);
    }
}
