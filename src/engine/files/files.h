#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The writable data folder and the read-only game folder. Names are plain relative ones ("HttpDownloadCache/a1b2"):
// anything that would leave its folder is refused.
namespace Files {

void setFolders(std::string data, std::string game); // once, at the start
const std::string& dataFolder();
const std::string& gameFolder();
void addGameFolder(std::string folder); // its files go before the game's own, as a test's windows do
bool isPlainName(std::string_view name);

std::optional<std::string> read(std::string_view name);
// The whole file at once: a kill at any moment leaves the old or the new one.
bool write(std::string_view name, std::string_view bytes);
bool remove(std::string_view name);
bool exists(std::string_view name);
std::vector<std::string> list(std::string_view folder); // file names, sorted

std::optional<std::string> readGame(std::string_view name);
bool gameHas(std::string_view name);
std::string gamePath(std::string_view name); // where it lies, or would

}

// Small settings by key: 0 and "" when absent, on disk at once.
namespace Preferences {

int getInt(std::string_view key);
std::string getText(std::string_view key);
void set(std::string_view key, int value);
void set(std::string_view key, std::string_view text);
void remove(std::string_view key);

}

// Texts in the system's protected store. On Linux, files that only their owner can read.
namespace Secrets {

std::string get(std::string_view name); // empty when absent
bool set(std::string_view name, std::string_view text);
void clear(std::string_view name);

}
