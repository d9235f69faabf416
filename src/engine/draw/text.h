#pragma once

#include "engine/draw/color.h"
#include "engine/draw/geometry.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum class Align { Start, Middle, End }; // left, centre, right; or top, middle, bottom

// How a text looks and how it fills its rectangle. All lengths in canvas units.
struct TextStyle {
    std::string font; // empty: the game's font
    float size = 40;
    Color color = white;
    Color outline = transparent;
    float outlineWidth = 0;
    Color shadow = transparent;
    Vec2 shadowOffset{0, -3};
    bool italic = false;
    Align across = Align::Start, down = Align::Start;
    bool wraps = true;
    bool shrinks = false; // gets smaller until it fits its rectangle, down to `leastSize`
    float leastSize = 14;
    float lineSpacing = 1;
    bool markup = true; // <color=#rrggbb>, <color=#rrggbbaa>, <size=n>; off for texts from outside

    bool operator==(const TextStyle&) const = default;
};

// A text that has been measured and broken into lines for a rectangle of a given size.
struct TextBlock {
    struct Glyph {
        std::uint32_t code;  // the character
        std::uint32_t index; // byte in the source text at which it begins
        Vec2 at;             // pen position on the base line; (0, 0) is the rectangle's lower left corner
        float size, advance;
        Color color;
    };
    struct Line {
        int first, end; // glyphs; the character that ends a line is its last one
        float left, baseline, width;
    };

    TextStyle style;
    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    Vec2 size;              // what the text needs
    std::size_t length = 0; // bytes of the source text

    Vec2 middle() const; // of all lines
    // For carets: where a byte of the source stands (lower end of the caret), and the byte next to a point.
    Vec2 caret(std::size_t index) const;
    std::size_t indexAt(Vec2 point) const;
};

// Chinese breaks between any two characters, but no line begins with a closing mark or ends with an opening one.
// A box width of 0 or less does not wrap.
TextBlock layOutText(std::string_view text, const TextStyle& style, Vec2 box);
// What it would need, without the positions: width on one line, height when wrapped to `width`.
Vec2 measureText(std::string_view text, const TextStyle& style, float width);
