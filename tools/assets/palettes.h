#pragma once

#include "drawing.h"

#include <filesystem>
#include <vector>

namespace Art {

// The drawing in the other colours that palettes.txt lists for it, each under its new name.
std::vector<Drawing> recoloured(const Drawing& drawing, const std::filesystem::path& palettes);

}
