#include "engine/draw/text.h"

#include <gtest/gtest.h>

static std::string linesOf(std::string_view text, float width) {
    TextStyle style;
    style.size = 10;
    const TextBlock block = layOutText(text, style, {width, 0});
    std::string lines;
    for (const TextBlock::Line& line : block.lines) {
        const std::size_t end = line.end < int(block.glyphs.size()) ? block.glyphs[line.end].index : text.size();
        const std::size_t begin = line.first < int(block.glyphs.size()) ? block.glyphs[line.first].index : text.size();
        lines += (lines.empty() ? "" : "|") + std::string(text.substr(begin, end - begin));
    }
    return lines;
}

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
        {"。。。。。", 30, "。。。|。。"},      // where no break is allowed, any will do
    };
    for (const auto& each : cases) EXPECT_EQ(linesOf(each.text, each.width), each.lines);
}
