#pragma once

#include "pixels.h"

#include <filesystem>
#include <string>

namespace Art {

struct Box {
    double x, y, width, height;
};

// One SVG file: its text and what the game needs to know of it.
struct Drawing {
    std::string name;
    std::string text;
    double width = 0, height = 0;
    int slice = 0;

    static Drawing load(const std::filesystem::path& file);

    // A strip is six times as wide as high and holds six frames.
    int frames() const { return width == 6 * height ? 6 : 1; }
};

// Draws the part of an SVG that lies in the box.
Pixels render(const std::string& svg, Box box, int width, int height);

// The box around one named group, in units of the drawing.
Box boxOf(const std::string& svg, const std::string& group);

}
