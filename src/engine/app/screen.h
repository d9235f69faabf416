#pragma once

#include "engine/draw/painter.h"

#include <functional>
#include <string>

// The window, or hidden drawing into memory, which needs neither a display nor a graphics card.
//
// The canvas of 1080 x 2400 units is scaled to fit, its origin in the middle, y up.
namespace Screen {

struct Options {
    int width = 540, height = 1200; // pixels
    bool hidden = false;
    std::string title = "青石回廊";
    bool pixelsForPictures = false; // hidden: pixels are drawn when somebody saves them, not in each frame
    bool fitsDisplay = false;       // the window takes its size from the display
    bool needsCard = false;         // even one that is imitated; without any there is no window
};

// False, and the reason in the log, when there is no display.
bool open(const Options& options);
void close();

Vec2 windowFor(Vec2 display); // the canvas's shape, in nine tenths of it

bool isMinimised();
Vec2 size();   // pixels
float scale(); // pixels a canvas unit

// What draws into every frame, in the order in which it was added.
void add(std::function<void(Painter&)> part);
// One frame. When it would show what is shown already, nothing is drawn.
void draw();
void forget();           // the next frame draws everything
bool waitedForDisplay(); // the last frame has, and the display shows no more than 60 a second

// What is shown now. False and a logged error when the file cannot be written.
bool savePng(const std::string& file);

struct Figures {
    int drawCalls = 0, quads = 0, drawnPixels = 0;
    float sharedPages = 0; // that glyphs and sprites fill
};
const Figures& lastFrame();

}
