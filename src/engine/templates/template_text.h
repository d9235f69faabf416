#pragma once

#include <string>
#include <string_view>
#include <vector>

// Template files as they are written: words in lines, lines below lines.

struct TextPlace {
    std::string file;
    int line = 0;
};

// What is wrong in the templates, each as "file:line: reason".
class Mistakes {
public:
    void add(const TextPlace& place, const std::string& reason) {
        found.push_back(place.file + ":" + std::to_string(place.line) + ": " + reason);
    }
    std::vector<std::string> found;
};

// `key=value`, a bare word or a "quoted" one.
struct Word {
    std::string key, value;
    bool isQuoted = false;
    TextPlace place;

    bool isBare() const { return key.empty() && !isQuoted; }
};

struct TemplateLine {
    TextPlace place;
    std::vector<Word> words; // at least one
    std::vector<TemplateLine> below;

    std::string_view kind() const { return words[0].value; }
};

std::vector<TemplateLine> readTemplateText(const std::string& file, std::string_view text, Mistakes& mistakes);
