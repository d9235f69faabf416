#include "engine/draw/text.h"

#include "engine/draw/font.h"
#include "engine/utf8.h"

#include <algorithm>
#include <charconv>
#include <cmath>

// A Chinese character fills a square that reaches this far below the base line; a line has a tenth more on both sides.
static constexpr float below = 0.14f, lead = 0.1f;

namespace {

// The looks that the tags opened so far give to the next characters.
class Markup {
public:
    Markup(Color color, float size) { looks.push_back({'-', color, size}); }
    Color color() const { return looks.back().color; }
    float size() const { return looks.back().size; }

    // Takes the tag at the start of the text; gives its length, 0 when it is none and has to be shown.
    std::size_t take(std::string_view text, float scale) {
        const std::size_t end = text.find('>');
        if (end == text.npos) return 0;
        const std::string_view tag = text.substr(1, end - 1);
        Look look = looks.back();
        if (tag.starts_with("color=")) {
            const auto color = Color::parse(tag.substr(6));
            if (!color) return 0;
            look.kind = 'c', look.color = *color;
        } else if (tag.starts_with("size=")) {
            int size = 0;
            const auto [rest, error] = std::from_chars(tag.data() + 5, tag.data() + tag.size(), size);
            if (error != std::errc() || rest != tag.data() + tag.size() || size < 1 || size > 1000) return 0;
            look.kind = 's', look.size = float(size) * scale;
        } else if ((tag == "/color" && look.kind == 'c') || (tag == "/size" && look.kind == 's')) {
            looks.pop_back();
            return end + 1;
        } else {
            return 0;
        }
        looks.push_back(look);
        return end + 1;
    }

private:
    struct Look {
        char kind;
        Color color;
        float size;
    };
    std::vector<Look> looks;
};

}

static std::vector<TextBlock::Glyph> glyphsOf(std::string_view text, const TextStyle& style, float size) {
    const int font = Fonts::find(style.font);
    std::vector<TextBlock::Glyph> glyphs;
    glyphs.reserve(text.size() / 2);
    Markup markup(style.color, size);
    for (std::size_t at = 0; at < text.size();) {
        if (style.markup && text[at] == '<')
            if (const std::size_t length = markup.take(text.substr(at), size / style.size)) {
                at += length;
                continue;
            }
        const std::size_t begin = at;
        char32_t code = Utf8::take(text, at).value_or(Utf8::unknown);
        if (code == '\r' && at < text.size() && text[at] == '\n') continue;
        if (code == '\r') code = '\n';
        if (code == '\t') code = ' ';
        if (code < ' ' && code != '\n') continue;
        glyphs.push_back({std::uint32_t(code), std::uint32_t(begin), {}, markup.size(),
            Fonts::advance(font, code) * markup.size(), markup.color()});
    }
    return glyphs;
}

static bool oneOf(std::u32string_view marks, std::uint32_t code) { return marks.find(char32_t(code)) != marks.npos; }
static bool opens(std::uint32_t code) { return oneOf(U"（《〈「『【〔〖［｛“‘([{<￥$", code); }
static bool closes(std::uint32_t code) {
    return oneOf(U"，。、；：？！）》〉」』】〕〗］｝”’…—～·％,.;:?!)]}>%", code);
}
// Letters and digits of a word stay together.
static bool isOfWord(std::uint32_t code) { return code > ' ' && code < 0x2000; }

static bool mayBreak(std::uint32_t before, std::uint32_t after) {
    if (before == ' ') return after != ' ';
    if (after == ' ' || closes(after) || opens(before)) return false;
    return !isOfWord(before) || !isOfWord(after) || before == '-';
}

// The end of the line that begins at `first`.
static int endOfLine(const std::vector<TextBlock::Glyph>& glyphs, int first, float width) {
    float used = 0;
    for (int i = first; i < int(glyphs.size()); ++i) {
        if (glyphs[i].code == '\n') return i + 1;
        used += glyphs[i].advance;
        if (width <= 0 || used <= width + 0.01f || glyphs[i].code == ' ' || i == first) continue;
        for (int end = i; end > first; --end)
            if (mayBreak(glyphs[end - 1].code, glyphs[end].code)) return end;
        return i;
    }
    return int(glyphs.size());
}

static void breakLines(TextBlock& block, float width, float spacing) {
    block.lines.clear();
    block.size = {};
    const float usual = block.style.size;
    for (int first = 0;;) {
        const int end = endOfLine(block.glyphs, first, width);
        float used = 0, wide = 0, size = first < end ? 0 : usual;
        for (int i = first; i < end; ++i) {
            TextBlock::Glyph& glyph = block.glyphs[i];
            glyph.at = {used, 0};
            used += glyph.advance;
            if (glyph.code != ' ' && glyph.code != '\n') wide = used;
            size = std::max(size, glyph.size);
        }
        // Blanks count where a text ends, so that a caret can stand behind them.
        if (end == int(block.glyphs.size())) wide = used;
        const float height = size * (1 + 2 * lead) * (first > 0 ? spacing : 1);
        block.size = {std::max(block.size.x, wide), block.size.y + height};
        block.lines.push_back({first, end, 0, (below + lead) * size - block.size.y, wide});
        const bool isLast = end == int(block.glyphs.size()) && (end == first || block.glyphs[end - 1].code != '\n');
        if (isLast) return;
        first = end;
    }
}

static TextBlock inSize(std::string_view text, const TextStyle& style, float size, float width) {
    TextBlock block{style, glyphsOf(text, style, size), {}, {}, text.size()};
    block.style.size = size;
    breakLines(block, style.wraps ? width : 0, style.lineSpacing);
    return block;
}

static TextBlock shrunk(std::string_view text, const TextStyle& style, Vec2 box) {
    const auto fits = [&](const TextBlock& block) {
        return block.size.x <= box.x + 0.5f && block.size.y <= box.y + 0.5f;
    };
    TextBlock best = inSize(text, style, style.size, box.x);
    if (fits(best) || style.leastSize >= style.size) return best;
    float low = style.leastSize, high = style.size;
    best = inSize(text, style, low, box.x);
    while (high - low > 0.5f) {
        const float middle = (low + high) / 2;
        TextBlock tried = inSize(text, style, middle, box.x);
        if (fits(tried))
            best = std::move(tried), low = middle;
        else
            high = middle;
    }
    return best;
}

static float share(Align align) { return align == Align::Start ? 0 : align == Align::Middle ? 0.5f : 1; }

TextBlock layOutText(std::string_view text, const TextStyle& style, Vec2 box) {
    TextBlock block =
        style.shrinks && box.x > 0 && box.y > 0 ? shrunk(text, style, box) : inSize(text, style, style.size, box.x);
    const float top = box.y - (box.y - block.size.y) * share(style.down);
    for (TextBlock::Line& line : block.lines) {
        line.left = (std::max(box.x, 0.0f) - line.width) * share(style.across);
        line.baseline += top;
        for (int i = line.first; i < line.end; ++i) block.glyphs[i].at += {line.left, line.baseline};
    }
    return block;
}

Vec2 measureText(std::string_view text, const TextStyle& style, float width) {
    return {inSize(text, style, style.size, 0).size.x, inSize(text, style, style.size, width).size.y};
}

Vec2 TextBlock::middle() const {
    const float top = lines.front().baseline + (1 - below + lead) * style.size;
    const float bottom = lines.back().baseline - (below + lead) * style.size;
    float left = lines.front().left, right = left;
    for (const Line& line : lines) left = std::min(left, line.left), right = std::max(right, line.left + line.width);
    return Vec2{left + right, top + bottom} / 2;
}

Vec2 TextBlock::caret(std::size_t index) const {
    const TextBlock::Line* line = &lines.back();
    float x = line->left + (line->first < line->end ? line->width : 0);
    const auto glyph = std::lower_bound(
        glyphs.begin(), glyphs.end(), index, [](const Glyph& each, std::size_t i) { return each.index < i; });
    if (glyph != glyphs.end()) {
        const int number = int(glyph - glyphs.begin());
        line = &*std::find_if(lines.begin(), lines.end(), [&](const Line& each) { return number < each.end; });
        x = glyph->at.x;
    }
    return {x, line->baseline - (below + lead) * style.size};
}

std::size_t TextBlock::indexAt(Vec2 point) const {
    const float above = (1 - below + lead) * style.size;
    std::size_t number = 0;
    while (number + 1 < lines.size() && point.y < lines[number + 1].baseline + above) ++number;
    const Line& line = lines[number];
    for (int i = line.first; i < line.end; ++i)
        if (glyphs[i].code == '\n' || point.x < glyphs[i].at.x + glyphs[i].advance / 2) return glyphs[i].index;
    return line.end < int(glyphs.size()) ? glyphs[line.end].index : length;
}
