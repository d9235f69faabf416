/*
 * Reads template text into a tree of lines, where a deeper indent puts a line below the one before
 * it. readTemplateText walks through the lines and keeps the open ones on a stack, readWords cuts
 * a line into words, and takeQuoted takes a quoted text off the front. Mistakes are noted with
 * their place and the reading goes on.
 */
#include "engine/templates/template_text.h"

// Takes a quoted text off the front; `\n`, `\"` and `\\` stand for what they stand for everywhere.
static std::string takeQuoted(std::string_view& text, const TextPlace& place, Mistakes& mistakes) {
    std::string value;
    std::size_t at = 1;
    for (; at < text.size() && text[at] != '"'; ++at) {
        // After a backslash the next character loses its meaning, so `"a\"b" c` gives a"b and
        // leaves ` c`. A backslash at the very end stands for itself.
        const bool escaped = text[at] == '\\' && at + 1 < text.size();
        if (escaped) ++at;
        value += escaped && text[at] == 'n' ? '\n' : text[at];
    }
    if (at >= text.size()) mistakes.add(place, "a quoted text does not end");
    text.remove_prefix(std::min(at + 1, text.size()));
    return value;
}

static std::vector<Word> readWords(std::string_view text, const TextPlace& place, Mistakes& mistakes) {
    std::vector<Word> words;
    while (true) {
        while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
        // Inside a line a comment needs a blank after the `#`, so that a word like #ffcc00 is not
        // taken for one.
        if (text.empty() || text == "#" || text.starts_with("# ")) return words;
        Word word;
        word.place = place;
        const std::size_t end = std::min(text.find_first_of(" =\""), text.size());
        // The first `=` parts key and value: `a=b=c` has the key a and the value b=c.
        if (end > 0 && end < text.size() && text[end] == '=') {
            word.key = text.substr(0, end);
            text.remove_prefix(end + 1);
        }
        if (!text.empty() && text.front() == '"') {
            word.isQuoted = word.key.empty();
            word.value = takeQuoted(text, place, mistakes);
        } else {
            const std::size_t length = std::min(text.find(' '), text.size());
            word.value = text.substr(0, length);
            text.remove_prefix(length);
        }
        words.push_back(std::move(word));
    }
}

std::vector<TemplateLine> readTemplateText(const std::string& file, std::string_view text, Mistakes& mistakes) {
    TemplateLine root;
    // The indents on the stack grow strictly. With indents 0, 4 and 2 the third line pops the 4
    // and stands beside the second line, below the first.
    struct Level {
        std::size_t indent;
        TemplateLine* line;
    };
    std::vector<Level> levels;
    TextPlace place{file, 0};
    while (!text.empty()) {
        ++place.line;
        std::string_view line = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        if (line.ends_with('\r')) line.remove_suffix(1);
        const std::size_t indent = line.find_first_not_of(' ');
        if (indent == line.npos || line[indent] == '#') continue;
        if (line[indent] == '\t') {
            mistakes.add(place, "indent with blanks, not with tabs");
            continue;
        }
        TemplateLine made{place, readWords(line.substr(indent), place, mistakes), {}};
        // TemplateLine::kind reads words[0], so a line without words must not be kept.
        if (made.words.empty()) continue;
        while (!levels.empty() && levels.back().indent >= indent) levels.pop_back();
        if (levels.size() > 50) {
            mistakes.add(place, "this line stands too deep");
            continue;
        }
        if (levels.empty() && indent > 0) {
            mistakes.add(place, "this line stands below nothing");
            continue;
        }
        // Lines move when their neighbours grow in number; but only the last one of each level is still pointed at.
        auto& siblings = levels.empty() ? root.below : levels.back().line->below;
        siblings.push_back(std::move(made));
        levels.push_back({indent, &siblings.back()});
    }
    return root.below;
}
