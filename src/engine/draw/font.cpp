/*
 * Turns characters into pictures on the shared pages. `character` finds once which face has a
 * character and how wide it is; `glyph` draws a look when it is first asked for: FreeType renders
 * it, an outline may thicken it, and its coverage is copied to a page. When the pages begin a new
 * generation, all pictures are forgotten and drawn again on demand. The caches and faces have no
 * lock, so calls must not overlap.
 */
#include "engine/draw/font.h"

#include "engine/log.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace Fonts {

namespace {

struct Character {
    FT_Face face = nullptr; // none: no font has it
    FT_UInt index = 0;
    // In parts of the font size.
    float advance = 1;
};

struct Font {
    std::string name;
    FT_Face face;
    std::unordered_map<char32_t, Character> characters;
};

}

static std::vector<Font> fonts;
static std::vector<FT_Face> fallbacks;
static std::unordered_map<std::uint64_t, GlyphPicture> pictures;
static int picturesGeneration = 0;

static FT_Library library() {
    static const FT_Library opened = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return opened;
}

static FT_Face openFace(const std::string& file) {
    FT_Face face = nullptr;
    // Fonts made only of bitmaps are turned down, since the slant and the shift work on outlines.
    if (FT_New_Face(library(), file.c_str(), 0, &face) == 0 && FT_IS_SCALABLE(face)) return face;
    logError("The font " + file + " is missing or broken.");
    return nullptr;
}

bool add(const std::string& name, const std::string& file) {
    const FT_Face face = openFace(file);
    if (face) fonts.push_back({name, face, {}});
    return face;
}

bool addFallback(const std::string& file) {
    const FT_Face face = openFace(file);
    if (face) fallbacks.push_back(face);
    // What was missing so far may be in the new face, so characters are looked up again.
    for (Font& font : fonts) font.characters.clear();
    return face;
}

int find(std::string_view name) {
    if (name.empty()) return 0;
    for (std::size_t i = 0; i < fonts.size(); ++i)
        if (fonts[i].name == name) return int(i);
    // Logs each unknown name once; font 0, the first one added, takes its place.
    static std::unordered_set<std::string> missing;
    if (missing.emplace(name).second) logWarning("There is no font \"" + std::string(name) + "\".");
    return 0;
}

static Character lookUp(const Font& font, char32_t code) {
    std::vector<FT_Face> faces{font.face};
    faces.insert(faces.end(), fallbacks.begin(), fallbacks.end());
    for (const FT_Face face : faces) {
        const FT_UInt index = FT_Get_Char_Index(face, code);
        // Index 0 means that the face lacks the character. Without scaling, metrics are in the
        // font's own units: an advance of 500 at 1000 units per em gives 0.5.
        if (!index || FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE)) continue;
        return {face, index, float(face->glyph->metrics.horiAdvance) / face->units_per_EM};
    }
    char name[16];
    std::snprintf(name, sizeof name, "U+%04X", unsigned(code));
    logWarning(std::string("No font has the character ") + name + ".");
    return {};
}

static const Character& character(int font, char32_t code) {
    if (fonts.empty()) {
        static const Character none = [] {
            logWarning("There is no font: texts show as boxes.");
            return Character();
        }();
        return none;
    }
    Font& known = fonts[font];
    const auto found = known.characters.find(code);
    // A character that no font has is kept too, so its warning isn't repeated for every text. The
    // reference survives later insertions, but not `addFallback`.
    return found != known.characters.end() ? found->second : known.characters[code] = lookUp(known, code);
}

float advance(int font, char32_t code) {
    if (code == '\n') return 0;
    return character(font, code).advance;
}

namespace {

// How much of each pixel a character covers.
struct Coverage {
    int left = 0, top = 0, width = 0, height = 0;
    std::vector<std::uint8_t> of;
};

}

// Grown on all sides: each pixel takes the most that it finds within reach. Thin strokes cover no pixel wholly, and yet
// their outline is solid.
static Coverage grown(const Coverage& from, float reach) {
    constexpr int solid = 2;
    const int more = int(std::ceil(reach));
    Coverage to{from.left - more, from.top - more, from.width + 2 * more, from.height + 2 * more, {}};
    to.of.resize(std::size_t(to.width) * to.height);
    for (int down = -more; down <= more; ++down)
        for (int right = -more; right <= more; ++right) {
            const float distance = std::sqrt(float(right * right + down * down));
            // The share falls to 0 over the last pixel of the reach: with a reach of 1 the pixel
            // itself gets 256, its direct neighbours 128 and the diagonal ones 21.
            const int share = int(std::clamp(reach + 0.5f - distance, 0.0f, 1.0f) * 256);
            if (share == 0) continue;
            for (int y = 0; y < from.height; ++y) {
                const std::uint8_t* source = &from.of[std::size_t(y) * from.width];
                std::uint8_t* target = &to.of[std::size_t(y + more + down) * to.width + more + right];
                for (int x = 0; x < from.width; ++x)
                    target[x] = std::max(target[x], std::uint8_t(std::min(source[x] * solid, 255) * share >> 8));
            }
        }
    return to;
}

static Coverage cover(const Character& character, const GlyphLook& look) {
    const FT_Face face = character.face;
    // At 72 dots per inch a point is a pixel, so the size is in pixels, passed in 64ths.
    FT_Set_Char_Size(face, 0, FT_F26Dot6(look.size * 64 + 0.5f), 72, 72);
    if (FT_Load_Glyph(face, character.index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
    FT_Outline& outline = face->glyph->outline;
    if (look.italic) {
        // In 16.16 fixed point: x moves by 0x3400 / 0x10000, about a fifth, of the height above
        // the baseline.
        const FT_Matrix slant{0x10000, 0x3400, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    FT_Outline_Translate(&outline, FT_Pos(look.shift * 64), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    // FreeType counts bitmap_top upwards from the baseline; here y goes down, hence the sign.
    Coverage coverage{face->glyph->bitmap_left, -face->glyph->bitmap_top, int(bitmap.width), int(bitmap.rows), {}};
    // The strokes of small characters are thinner than a pixel: they get more weight, or they look washed out.
    const int weight = int(std::clamp(1.9f - look.size / 32, 1.0f, 1.5f) * 256);
    for (unsigned y = 0; y < bitmap.rows; ++y)
        for (unsigned x = 0; x < bitmap.width; ++x)
            coverage.of.push_back(
                std::uint8_t(std::min(bitmap.buffer[int(y) * bitmap.pitch + int(x)] * weight >> 8, 255)));
    return coverage;
}

// A character that no font has: the frame of a box as high as others.
static Coverage box(const GlyphLook& look) {
    // At size 30 the frame is 24 pixels wide and 2 thick. Its top is -side, so it stands on the
    // baseline.
    const int side = std::max(3, int(look.size * 0.8f)), line = std::max(1, side / 12);
    Coverage coverage{int(look.size * 0.1f), -side, side, side, {}};
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x)
            coverage.of.push_back(std::min({x, y, side - 1 - x, side - 1 - y}) < line ? 255 : 0);
    return coverage;
}

static GlyphPicture draw(const GlyphLook& look) {
    const Character& character = Fonts::character(look.font, look.code);
    Coverage coverage = character.face ? cover(character, look) : box(look);
    // Blanks and characters that fail to render take no room on a page; `glyph` keeps their empty
    // picture as well.
    if (coverage.of.empty()) return {};
    if (look.outline > 0) coverage = grown(coverage, look.outline);
    const Spot spot = Pages::reserve(coverage.width, coverage.height);
    Page& page = Pages::get(spot.page);
    // The product copies the coverage into all four bytes of a pixel: hex 80 becomes 80808080.
    for (int y = 0; y < coverage.height; ++y)
        for (int x = 0; x < coverage.width; ++x)
            *page.at(spot.box.left + x, spot.box.top + y) =
                coverage.of[std::size_t(y) * coverage.width + x] * 0x01010101u;
    page.changed = around(page.changed, spot.box);
    return {spot, coverage.left, coverage.top};
}

const GlyphPicture& glyph(const GlyphLook& look) {
    // This clears the map, so a reference from an earlier call holds only until the generation
    // changes.
    if (picturesGeneration != Pages::generation()) {
        pictures.clear();
        picturesGeneration = Pages::generation();
    }
    // Packs the look into one number: 21 bits of character, 15 of size, 12 of outline, 2 of shift,
    // 1 of slant, then the font. Size and outline count in quarters, so 24 and 24.1 share a
    // picture. The shift must lie in [0, 1), or it would run into the slant's bit.
    const std::uint64_t key = std::uint64_t(look.code) | std::uint64_t(look.size * 4 + 0.5f) << 21 |
        std::uint64_t(look.outline * 4 + 0.5f) << 36 | std::uint64_t(look.shift * 4) << 48 |
        std::uint64_t(look.italic) << 50 | std::uint64_t(look.font) << 51;
    const auto found = pictures.find(key);
    return found != pictures.end() ? found->second : pictures[key] = draw(look);
}

}
