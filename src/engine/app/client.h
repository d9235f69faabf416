#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

// The process: its options, its folders, its window, and one frame after the other until it ends.
namespace Client {

struct Options {
    int width = 540, height = 1200; // of the window
    bool isSizeGiven = false;       // or the window fits the display
    bool needsCard = false;         // a window that a graphics card draws, if only an imitated one
    bool hidden = false;            // no window: everything is drawn into memory, and nothing is heard
    std::string script;             // played hidden, then the client ends
    std::string assets;             // empty: "assets" beside the program
    std::string data;               // what is kept between runs; empty: the user's folder, for a script a fresh one
    std::vector<std::pair<std::string, std::string>> settings;
};

// None when the client should not start: help was asked for, or an option is wrong. `code` is what the process ends
// with.
std::optional<Options> options(int count, const char* const* words, int& code);

// False when there is no display; the log says so.
bool open(const Options& options);
int run(const Options& options); // until the window closes, the game quits or the script ends; gives the exit code
void close();

}
