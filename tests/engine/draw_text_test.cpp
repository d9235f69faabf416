/*
 * Checks text layout through its results: line breaks, markup, shrinking, alignment, carets and
 * arbitrary bytes. The tests hand a string and a box to layOutText and read the block it returns,
 * and two helpers turn that block into a short string to compare. Glyphs carry the byte index of
 * their character in the source text, while lines hold ranges of glyph numbers, so going from a
 * line to its text takes both steps. Without a font the expected positions can be counted in tens,
 * the size that small() sets.
 */
#include "engine/draw/text.h"

#include <gtest/gtest.h>

#include <random>

// Without a font, each character is a box as wide as it is high.
static TextStyle small() {
    TextStyle style;
    style.size = 10;
    return style;
}

static std::string linesOf(std::string_view text, float width) {
    const TextBlock block = layOutText(text, small(), {width, 0});
    // A line's end is one past its last glyph, and for the last line there is no such glyph; the
    // length of the text stands in for its index.
    const auto byteOf = [&](int glyph) {
        return glyph < int(block.glyphs.size()) ? block.glyphs[glyph].index : text.size();
    };
    std::string lines;
    for (const TextBlock::Line& line : block.lines) {
        if (!lines.empty()) lines += '|';
        lines += text.substr(byteOf(line.first), byteOf(line.end) - byteOf(line.first));
    }
    return lines;
}

// A width of 30 holds three characters. In the second case the comma would come fourth and may not
// begin a line, so 三 goes down with it: 一二|三，四|五. A width of 0 sets no limit, which keeps the last
// case on one line.
TEST(Text, wrapsByTheRulesOfChinese) {
    const struct {
        std::string_view text;
        float width;
        std::string_view lines;
    } cases[] = {
        {"一二三四五六", 30, "一二三|四五六"},
        {"一二三，四五", 30, "一二|三，四|五"}, // no line begins with a closing mark
        {"一二《三四》", 30, "一二|《三|四》"}, // or ends with an opening one
        {"一二ab三", 30, "一二|ab三"},          // words stay whole
        {"一二三\n\n四", 30, "一二三\n|\n|四"}, // an empty line is a line
        {"一\r\n二", 30, "一\r\n|二"},
        {"。。。。。", 30, "。。。|。。"}, // where no break is allowed, any will do
        {"一二三四五六", 0, "一二三四五六"},
    };
    for (const auto& each : cases) EXPECT_EQ(linesOf(each.text, each.width), each.lines);
}

// Each run of characters of one look: its text, its size, and its colour unless it is white.
static std::string looksOf(std::string_view text, bool markup = true) {
    TextStyle style = small();
    style.markup = markup;
    const TextBlock block = layOutText(text, style, {});
    std::string looks;
    const TextBlock::Glyph* last = nullptr;
    for (const TextBlock::Glyph& glyph : block.glyphs) {
        // A run begins at the first glyph and wherever the size or colour differs from the glyph
        // before, so neighbours of one look share a single head.
        if (!last || last->size != glyph.size || last->color != glyph.color) {
            char head[40];
            const Color c = glyph.color;
            std::snprintf(head, sizeof head, "%s%d", last ? " " : "", int(glyph.size));
            looks += head;
            if (c != white) std::snprintf(head, sizeof head, "#%02x%02x%02x%02x", c.r, c.g, c.b, c.a), looks += head;
            looks += ':';
        }
        // The code is cut to one char, so the texts given to this helper have to be ASCII.
        looks += char(glyph.code);
        last = &glyph;
    }
    return looks;
}

// A closing tag brings back what held before its opening: in the fourth case c is red again after
// the blue b, though the red is never closed. Six digits of colour get ff as their alpha.
TEST(Text, tagsColourAndSizeWhatTheyEnclose) {
    const struct {
        std::string_view text, looks;
    } cases[] = {
        {"a<color=#ff8000>b</color>c", "10:a 10#ff8000ff:b 10:c"},
        {"<color=#ff800080>b</color>", "10#ff800080:b"},
        {"<size=20>a<color=#00ff00>b</color>c</size>d", "20:a 20#00ff00ff:b 20:c 10:d"},
        {"<color=#ff0000>a<color=#0000ff>b</color>c", "10#ff0000ff:a 10#0000ffff:b 10#ff0000ff:c"},
        // What is no tag is shown.
        {"<b>a</b>", "10:<b>a</b>"},
        {"a</color> 1<2", "10:a</color> 1<2"},
        {"<color=red>a", "10:<color=red>a"},
        {"<color=#12345>a", "10:<color=#12345>a"},
        {"<size=0>a", "10:<size=0>a"},
    };
    for (const auto& each : cases) EXPECT_EQ(looksOf(each.text), each.looks);
    EXPECT_EQ(looksOf("<size=20>a", false), "10:<size=20>a") << "the name of a player";
}

TEST(Text, shrinksUntilItFits) {
    TextStyle style = small();
    style.shrinks = true;
    style.leastSize = 4;
    const Vec2 box{40, 12};
    // At size 10 the six characters are 60 wide, too much for one line of 40, and two lines are
    // too high for 12. One line fits from about 6.6 down, so 5 or less would be shrunk too far.
    const TextBlock block = layOutText("一二三四五六", style, box);
    EXPECT_LE(block.size.x, box.x + 0.5f);
    EXPECT_LE(block.size.y, box.y + 0.5f);
    EXPECT_GT(block.style.size, 5) << "no smaller than needed";
    EXPECT_EQ(layOutText("一二", style, box).style.size, 10);
    // Even at size 4 the 300 letters cover 4800 square units against the 480 of the box, so the
    // size stops at leastSize though the text still does not fit.
    EXPECT_EQ(layOutText(std::string(300, 'a'), style, box).style.size, 4);
}

TEST(Text, standsWhereItIsAligned) {
    TextStyle style = small();
    style.down = Align::Middle;
    for (const Align across : {Align::Start, Align::Middle, Align::End}) {
        style.across = across;
        // Indexed by the value of Align. The first line is 20 wide in a box of 100, so it begins
        // at 0, 40 or 80, and the middle of the block lies 10 further on.
        const float left[] = {0, 40, 80};
        const TextBlock block = layOutText("一二\n三", style, {100, 60});
        EXPECT_EQ(block.glyphs[0].at.x, left[int(across)]);
        EXPECT_NEAR(block.middle().y, 30, 0.01f);
        EXPECT_NEAR(block.middle().x, left[int(across)] + 10, 0.01f);
    }
}

TEST(Text, aCaretFindsItsWayBack) {
    const std::string text = "一二三四五\n\n六七";
    const TextBlock block = layOutText(text, small(), {30, 100});
    for (const TextBlock::Glyph& glyph : block.glyphs)
        EXPECT_EQ(block.indexAt(block.caret(glyph.index) + Vec2{1, 2}), glyph.index);
    EXPECT_EQ(block.indexAt(block.caret(text.size()) + Vec2{1, 2}), text.size());
    // The last line holds two characters, so the caret after them stands at 20.
    EXPECT_EQ(block.caret(text.size()).x, 20);
    EXPECT_EQ(block.indexAt({1000, -1000}), text.size());
    EXPECT_EQ(layOutText("", small(), {30, 12}).caret(0).x, 0);
}

TEST(Text, anyBytesCanBeLaidOut) {
    // The fixed seed gives the same texts on each run, so a failure can be repeated.
    std::mt19937 chance(7);
    for (int round = 0; round < 3000; ++round) {
        std::string text(chance() % 24, ' ');
        // Two bytes in three are 0x80 or above, mostly broken UTF-8. The others come from the 15
        // bytes of the literal, where 一 counts for three, so pieces of tags and line ends turn up
        // too.
        for (char& byte : text) byte = char(chance() % 3 ? 0x80 + chance() % 128 : "<size=20>/\n\r一"[chance() % 15]);
        const TextBlock block = layOutText(text, small(), {float(chance() % 50), 20});
        for (const TextBlock::Glyph& glyph : block.glyphs) ASSERT_LT(glyph.index, text.size());
        ASSERT_EQ(block.lines.back().end, int(block.glyphs.size()));
        // The text has at most 23 bytes, so indices up to 29 also ask for places past its end.
        block.caret(chance() % 30);
        block.indexAt({float(chance() % 60), float(chance() % 60) - 30});
    }
    // The five are a, the byte ff, the two bytes of a character that lacks its third, and z.
    EXPECT_EQ(layOutText("a\xff\xe4\xb8z", small(), {}).glyphs.size(), 5u) << "each bad byte shows as one character";
}
