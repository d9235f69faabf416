#include "engine/draw/font.h"

#include "engine/log.h"

#include <cmath>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace Fonts {

struct Character {
    FT_Face face = nullptr; // none: no font has it
    FT_UInt index = 0;
    float advance = 1;
};

struct Font {
    std::string name;
    FT_Face face;
    std::unordered_map<char32_t, Character> characters;
};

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
    for (Font& font : fonts) font.characters.clear();
    return face;
}

int find(std::string_view name) {
    if (name.empty()) return 0;
    for (std::size_t i = 0; i < fonts.size(); ++i)
        if (fonts[i].name == name) return int(i);
    static std::unordered_set<std::string> missing;
    if (missing.emplace(name).second) logWarning("There is no font \"" + std::string(name) + "\".");
    return 0;
}

static Character lookUp(const Font& font, char32_t code) {
    std::vector<FT_Face> faces{font.face};
    faces.insert(faces.end(), fallbacks.begin(), fallbacks.end());
    for (const FT_Face face : faces) {
        const FT_UInt index = FT_Get_Char_Index(face, code);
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
    return found != known.characters.end() ? found->second : known.characters[code] = lookUp(known, code);
}

float advance(int font, char32_t code) {
    if (code == '\n') return 0;
    return character(font, code).advance;
}

// The frame of a box as high as a character.
static GlyphPicture drawBox(const GlyphLook& look) {
    const int side = std::max(3, int(look.size * 0.8f)), line = std::max(1, side / 12);
    const Spot spot = Pages::reserve(side, side);
    Page& page = Pages::get(spot.page);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x)
            if (std::min(std::min(x, y), std::min(side - 1 - x, side - 1 - y)) < line)
                *page.at(spot.box.left + x, spot.box.top + y) = 0xffffffff;
    page.changed = around(page.changed, spot.box);
    return {spot, int(look.size * 0.1f), -side};
}

static GlyphPicture draw(const GlyphLook& look) {
    const Character& character = Fonts::character(look.font, look.code);
    if (!character.face) return drawBox(look);
    FT_Set_Char_Size(character.face, 0, FT_F26Dot6(look.size * 64 + 0.5f), 72, 72);
    if (FT_Load_Glyph(character.face, character.index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return drawBox(look);
    FT_Outline& outline = character.face->glyph->outline;
    if (look.italic) {
        const FT_Matrix slant{0x10000, 0x3400, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    FT_Outline_Translate(&outline, FT_Pos(look.shift * 64), 0);

    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(character.face->glyph, &glyph)) return drawBox(look);
    if (look.outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        FT_Stroker_Set(stroker, FT_Fixed(look.outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    GlyphPicture picture;
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        picture.left = drawn->left;
        picture.top = -drawn->top;
        if (bitmap.width && bitmap.rows) {
            picture.spot = Pages::reserve(int(bitmap.width), int(bitmap.rows));
            Page& page = Pages::get(picture.spot.page);
            const PixelBox& box = picture.spot.box;
            for (int y = 0; y < box.height(); ++y)
                for (int x = 0; x < box.width(); ++x)
                    *page.at(box.left + x, box.top + y) = bitmap.buffer[y * bitmap.pitch + x] * 0x01010101u;
            page.changed = around(page.changed, box);
        }
    }
    FT_Done_Glyph(glyph);
    return picture;
}

const GlyphPicture& glyph(const GlyphLook& look) {
    if (picturesGeneration != Pages::generation()) {
        pictures.clear();
        picturesGeneration = Pages::generation();
    }
    const std::uint64_t key = std::uint64_t(look.code) | std::uint64_t(look.size * 4 + 0.5f) << 21 |
        std::uint64_t(look.outline * 4 + 0.5f) << 36 | std::uint64_t(look.shift * 4) << 48 |
        std::uint64_t(look.italic) << 50 | std::uint64_t(look.font) << 51;
    const auto found = pictures.find(key);
    return found != pictures.end() ? found->second : pictures[key] = draw(look);
}

}
