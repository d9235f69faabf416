#pragma once

#include "engine/draw/geometry.h"
#include "engine/draw/sprite.h"

// A part of a page that is drawn: uv from its lower left to its upper right corner.
struct Piece {
    int page = -1;
    Box uv;
    Box ink{{0, 0}, {1, 1}}; // the part that is not clear: from 0 to 1, y up
};
Piece pieceOf(const Spot& spot);

// Sprites are drawn from copies on the shared pages: as they are, grey, or white with their own alpha. For small
// drawings there are copies that were halved several times, so that nothing flickers. Each is made when it is first
// used.
enum class Copy { Plain, Grey, White };
inline constexpr int mostHalvings = 4;
const Piece& pieceOf(const Sprite& sprite, int row, int frame, Copy copy, int halvings);
