#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace Art {

// A picture in memory, as the pages hold it: blue, green, red, alpha; colours are multiplied with alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint32_t> data;

    Pixels(int width, int height) : width(width), height(height), data(std::size_t(width) * height) {}

    uint32_t& at(int x, int y) { return data[std::size_t(y) * width + x]; }
    uint32_t at(int x, int y) const { return data[std::size_t(y) * width + x]; }
};

}
