#pragma once

namespace Art {
// The drawn art as the client reads it, all in <build>/assets/art/.
//
// index.txt lists every sprite for a canvas of up to 0.75 pixels a unit (windows on a desktop), index_hd.txt the same
// names with twice as many pixels where that shows (phones). One record a line, fields parted by blanks; a sprite
// stands on the page named last:
//
//     page NAME WIDTH HEIGHT
//     sprite NAME X Y W H UNITSWIDE UNITSHIGH SLICE FRAMES
//
// X Y W H are pixels of the page, from its upper left corner. UNITSWIDE and UNITSHIGH are the drawing's own size on the
// canvas. SLICE is the nine-slice inset in units, 0 for none: as pixels of the page it is SLICE * W / UNITSWIDE. Where
// two insets fill more than 3/4 of the height (buttons, bars), only the ends are kept: the piece grows as a whole to
// the height asked for, its insets with it, and is drawn out sideways.
// FRAMES is 1, or the length of a strip: frame i stands at X + i * (W + 2), and W, H and the units are of one frame.
//
// A page is the file NAME.zst: one zstd frame with WIDTH * HEIGHT pixels, rows from the top, four bytes each in the
// order blue, green, red, alpha (SDL_PIXELFORMAT_ARGB8888 on every machine we know). Alpha is straight, not
// premultiplied: that is what SDL_BLENDMODE_BLEND takes. Clear pixels beside a drawing carry its colour, and one
// pixel around each sprite repeats its edge, so smooth scaling brings in neither black rims nor neighbours.
//
// Pages and what needs them:
//     ui_N          frames, buttons, marks
//     icons_N       items, treasures, skill icons, portraits, chapters
//     figures_N     heroes, demons, bosses and speakers standing, as windows show them
//     battle_N      what lies, falls and flies on the field: drops, obstacles, bullets, bursts
//     of a scene    one full-screen picture each, named as it (login_bg), also each tile of the ground (ground_grass)
//     of an actor   its moves, named as it (demon_frog): a low band with the strips NAME_run (8 frames), NAME_attack
//     (4)
//                   and NAME_death (4); they cover 32 units more than the standing drawing on each side
//
// Bands are low on purpose: a reader lays those of one stage below each other on one texture, so that the whole crowd
// is drawn in one call.

}
