// Reads a script line by line, and has the driver do each step.

#include "engine/app/driver.h"
#include "engine/app/loop.h"
#include "engine/app/screen.h"
#include "engine/clock.h"

#include <algorithm>
#include <chrono>
#include <fstream>
#include <iostream>
#include <vector>

namespace Driver {

// The `end` step leaves its code here, and `run` hands it back.
static int endCode = 0;

// Words of a line; quotes keep blanks together.
static std::vector<std::string> wordsOf(std::string_view line) {
    std::vector<std::string> words;
    for (std::size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t' || line[i] == '\r') {
            ++i;
            continue;
        }
        // As a number `quoted` is 0 or 1 and steps over the quote marks. In `tap "a b"` the second
        // word has i = 4 and end = 8, so substr(5, 3) gives `a b` and reading goes on at 9. A
        // quote opens only at the start of a word.
        const bool quoted = line[i] == '"';
        std::size_t end = quoted ? line.find('"', i + 1) : line.find_first_of(" \t\r", i);
        if (quoted && end == line.npos) throw StepFailed("a quote does not end");
        end = std::min(end, line.size());
        words.emplace_back(line.substr(i + quoted, end - i - quoted));
        i = end + quoted;
    }
    return words;
}

// Takes the whole word or fails: in `12px` std::stod stops after 2 of 4 characters. What it throws
// itself ends in the same StepFailed.
static double number(const std::string& word) {
    try {
        std::size_t end = 0;
        const double value = std::stod(word, &end);
        if (end == word.size()) return value;
    } catch (const std::exception&) {}
    throw StepFailed("\"" + word + "\" is no number");
}

static Vec2 vector(const std::string& word) {
    const auto comma = word.find(',');
    if (comma == word.npos) throw StepFailed("\"" + word + "\" is no X,Y");
    // Only the first comma splits, so in `1,2,3` the rest `2,3` fails as a number.
    return {float(number(word.substr(0, comma))), float(number(word.substr(comma + 1)))};
}

static void setDate(const std::string& day, const std::string& time) {
    int y = 0, m = 0, d = 0, hour = 0, minute = 0;
    if (std::sscanf(day.c_str(), "%d-%d-%d", &y, &m, &d) != 3 ||
        std::sscanf(time.c_str(), "%d:%d", &hour, &minute) != 2)
        throw StepFailed("a date reads 2026-01-31 18:30");
    using namespace std::chrono;
    // The script's time is eight hours ahead of UTC, like the zone that Clock::drive sets by
    // default: 18:30 is driven as 10:30 UTC. Before 08:00 the hours turn negative and the moment
    // falls on the day before.
    const sys_days date = year(y) / month(unsigned(m)) / std::chrono::day(unsigned(d));
    Clock::drive((date.time_since_epoch() + hours(hour - 8) + minutes(minute)) / milliseconds(1));
}

namespace {

// What a step says after its name.
struct Words {
    std::vector<std::string> list;
    bool byText = false; // it goes by what a widget shows, not by its path

    // Doesn't check the index. `step` has made sure of the table's `least` words; those beyond it
    // need `numberOr` or a look at the list's size.
    const std::string& operator[](std::size_t i) const { return list[i]; }
    double numberOr(std::size_t i, double usual) const { return list.size() > i ? number(list[i]) : usual; }
};

}

static void waitGone(const Words& words) {
    if (!words.byText) return gone(words[0]);
    waitUntil([&] { return !findText(words[0]); }, "the text \"" + words[0] + "\" to go");
}

static void dragBy(const Words& words) {
    // The second word chooses the form. After `to` comes a path, so the optional number moves from
    // third to fourth place, and the table's minimum of two words no longer suffices.
    if (words[1] != "to") return drag(words[0], vector(words[1]), words.numberOr(2, 0.3));
    if (words.list.size() < 3) throw StepFailed("drag PATH to PATH");
    dragTo(words[0], words[2], words.numberOr(3, 0.3));
}

static void passTime(const Words& words) {
    if (words.list.size() < 2) return pass(number(words[0]));
    if (words[1] != "game") throw StepFailed("pass SECONDS game");
    passGame(number(words[0]));
}

static void expect(const Words& words) {
    std::string found;
    const auto agrees = [&] { return (found = read(words[0])) == words[1]; };
    // `agrees` keeps the last text it read, so the failure below can show it. That failure
    // replaces the one from waitUntil, which therefore gets no description.
    try {
        waitUntil(agrees, "");
    } catch (const StepFailed&) {
        fail(words[0] + " reads \"" + found + "\" and not \"" + words[1] + "\"", words[0]);
    }
}

static void takePicture(const Words& words) {
    // savePng saves what is shown now, so a frame runs first to bring in what earlier steps
    // changed.
    frame();
    if (!Screen::savePng(words[0])) throw StepFailed("the picture cannot be written");
}

struct Step {
    std::string_view name;
    // Counted without the step's name and without the `text` that may follow it.
    std::size_t least, most; // words
    void (*act)(const Words& words);
};

static constexpr Step steps[] = {
    {"wait", 1, 1, [](const Words& words) { words.byText ? waitText(words[0]) : wait(words[0]); }},
    {"gone", 1, 1, waitGone},
    {"tap", 1, 1, [](const Words& words) { words.byText ? tapText(words[0]) : tap(words[0]); }},
    {"press", 2, 2, [](const Words& words) { press(words[0], number(words[1])); }},
    {"drag", 2, 4, dragBy},
    {"pull", 3, 3, [](const Words& words) { pull(words[0], vector(words[1]), number(words[2])); }},
    {"wheel", 2, 2, [](const Words& words) { wheel(words[0], float(number(words[1]))); }},
    {"scroll", 1, 1, [](const Words& words) { scroll(words[0]); }},
    {"type", 2, 2, [](const Words& words) { type(words[0], words[1]); }},
    {"enter", 0, 0, [](const Words&) { enter(); }},
    {"back", 0, 0, [](const Words&) { back(); }},
    {"pass", 1, 2, passTime},
    {"read", 1, 1, [](const Words& words) { std::cout << read(words[0]) << std::endl; }},
    {"expect", 2, 2, expect},
    {"list", 0, 0, [](const Words&) { std::cout << tappable() << std::flush; }},
    {"tree", 0, 1, [](const Words& words) { std::cout << tree(words.list.empty() ? "" : words[0]) << std::flush; }},
    {"picture", 1, 1, takePicture},
    {"date", 2, 2, [](const Words& words) { setDate(words[0], words[1]); }},
    {"requests", 1, 1, [](const Words& words) { waitForRequests(words[0] != "run"); }},
    {"quits", 0, 0, [](const Words&) { waitUntil(Loop::quitting, "the client to end"); }},
    {"end", 0, 1, [](const Words& words) { endCode = int(words.numberOr(0, 0)); }},
};

// False only after `end`, which makes `run` stop. Blank lines and those that begin with # count as
// done.
bool step(std::string_view line) {
    Words words{wordsOf(line)};
    if (words.list.empty() || words[0].starts_with("#")) return true;
    // A copy, since the erase below moves other words into its place.
    const std::string name = words[0];
    // `tap text OK` has three words and goes by the shown text OK; `tap text` has two, so there
    // `text` is a path.
    words.byText = words.list.size() > 2 && words[1] == "text";
    words.list.erase(words.list.begin(), words.list.begin() + 1 + words.byText);
    for (const Step& step : steps) {
        if (step.name != name) continue;
        if (words.list.size() < step.least || words.list.size() > step.most)
            throw StepFailed("\"" + name + "\" takes other words than these");
        step.act(words);
        return name != "end";
    }
    throw StepFailed("there is no step \"" + name + "\"");
}

// Gives the code of the `end` step, or 0 when the lines run out without one. An unreadable file or
// the first failed step gives 1, and the lines after that step are not run.
int run(const std::string& file) {
    std::ifstream script(file);
    if (!script) {
        std::cerr << file << " cannot be read" << std::endl;
        return 1;
    }
    endCode = 0;
    std::string line;
    for (int number = 1; std::getline(script, line); ++number) {
        try {
            if (!step(line)) break;
        } catch (const StepFailed& failure) {
            std::cerr << file << ":" << number << ": " << line << "\n" << failure.what() << std::endl;
            return 1;
        }
    }
    return endCode;
}

}
