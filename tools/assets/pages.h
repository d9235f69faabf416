#pragma once

#include "pixels.h"

#include <filesystem>
#include <string>
#include <vector>

namespace Art {

// A sprite on its way to a page: one picture a frame, all of one size.
struct Sprite {
    std::string name;
    std::vector<Pixels> frames;
    double unitsWide = 0, unitsHigh = 0;
    int slice = 0;
};

// Lays the sprites on pages NAME_0, NAME_1 ... (just NAME when `single`), writes them to the folder and gives their
// lines of the index.
std::string writePages(
    const std::filesystem::path& folder, const std::string& name, std::vector<Sprite> sprites, bool single = false);

// Writes one picture as a page of its own and gives its lines of the index.
std::string writePicture(const std::filesystem::path& folder, const Sprite& sprite);

}
