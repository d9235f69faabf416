#pragma once

#include "engine/draw/page.h"

#include <string>
#include <string_view>

// A drawn character: where it stands on its page, and where its upper left corner lies from the pen (y points down).
struct GlyphPicture {
    Spot spot;
    int left = 0, top = 0;
};

// How a character is drawn. Lengths in pixels.
struct GlyphLook {
    int font = 0;
    char32_t code = 0;
    float size = 16;
    float outline = 0; // the character grown by so much
    bool italic = false;
    float shift = 0; // of the pen within its pixel: quarters
};

// Fonts are known by name. The first one is the game's own and stands in for names that nobody knows.
namespace Fonts {

bool add(const std::string& name, const std::string& file);
// Has the characters that the other fonts lack.
bool addFallback(const std::string& file);

int find(std::string_view name);
float advance(int font, char32_t code); // for size 1
const GlyphPicture& glyph(const GlyphLook& look);

}
