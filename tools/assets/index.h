#pragma once
// The drawn art as the client reads it.
//
// <build>/assets/art/ holds every sprite drawn for a canvas of up to 0.75 pixels a unit (windows on a desktop),
// <build>/assets/art_hd/ the same names at twice the density (phones). Each folder has an index.txt and the pages it
// names.
//
// index.txt, one record a line, fields parted by blanks; a sprite stands on the page named last:
//
//     page NAME WIDTH HEIGHT
//     sprite NAME X Y W H UNITSWIDE UNITSHIGH SLICE FRAMES
//
// X Y W H are pixels of the page, from its upper left corner. UNITSWIDE and UNITSHIGH are the drawing's own size
// on the canvas. SLICE is the nine-slice inset in units, 0 for none: pixels of the inset = SLICE * W / UNITSWIDE.
// FRAMES is 1, or the length of a strip: frame i stands at X + i * (W + 2), and W, H and the units are of one frame.
//
// A page is the file NAME.zst: one zstd frame with WIDTH * HEIGHT pixels, rows from the top, four bytes each in the
// order blue, green, red, alpha (SDL_PIXELFORMAT_ARGB8888 on every machine we know). Alpha is straight, not
// premultiplied: that is what SDL_BLENDMODE_BLEND takes. Clear pixels beside a drawing carry its colour, and one
// pixel around each sprite repeats its edge, so smooth scaling brings in neither black rims nor neighbours.
//
// Pages and what needs them:
//     ui_N                 frames, buttons, marks
//     icons_N              items, treasures, skill icons, portraits
//     figures_N            heroes, bosses and speakers standing, as windows show them
//     battle_N             what lies, falls and flies on the field: drops, obstacles, bullets, bursts
//     NAME of a scene      one full-screen picture each (login_bg), also the tiles of the ground (ground_grass)
//     NAME of an actor     its moves: a band 2048 wide with the strips NAME_run (8 frames), NAME_attack (4), NAME_death (4)
//
// Bands are low on purpose: a reader lays those of one stage below each other on one texture, so that the whole crowd
// is drawn in one call.
