/*
 * Looks a setting up in a chain of sources and takes the first that knows the name: values set in
 * memory, the file handed over at the start, the one in the data folder, then the game's own. Only
 * the map is kept here between calls, so a lookup that it can't answer goes through the files
 * again.
 */
#include "shell/settings/settings.h"

#include "engine/files/files.h"

#include <fstream>
#include <map>
#include <optional>
#include <sstream>

namespace Settings {

static std::map<std::string, std::string, std::less<>> fromStart;

static std::string trimmed(std::string_view text) {
    const auto first = text.find_first_not_of(" \t\r");
    return first == text.npos ? "" : std::string(text.substr(first, text.find_last_not_of(" \t\r") - first + 1));
}

static std::optional<std::string> valueIn(const std::optional<std::string>& file, std::string_view name) {
    std::istringstream lines(file.value_or(""));
    for (std::string line; std::getline(lines, line);) {
        const auto equals = line.find('=');
        // A '#' marks a comment only in the first column: " # a = 1" is a setting named "# a".
        if (line.starts_with('#') || equals == line.npos) continue;
        // The first matching line wins, and only its first '=' splits: "a = b=c" gives "b=c". An
        // empty value counts as found too, and so hides the later sources.
        if (trimmed(line.substr(0, equals)) == name) return trimmed(line.substr(equals + 1));
    }
    return std::nullopt;
}

// Keys are handed over in a file: everybody on a machine can read the options of its programs.
static std::optional<std::string> fromServers() {
    const auto path = fromStart.find("server_settings");
    if (path == fromStart.end()) return std::nullopt;
    std::ostringstream text;
    text << std::ifstream(path->second).rdbuf();
    return text.str();
}

std::string get(std::string_view name) {
    if (const auto set = fromStart.find(name); set != fromStart.end()) return set->second;
    if (const auto handed = valueIn(fromServers(), name)) return *handed;
    if (const auto own = valueIn(Files::read("settings.conf"), name)) return *own;
    return valueIn(Files::readGame("texts/settings.conf"), name).value_or("");
}

void set(std::string_view name, std::string_view value) { fromStart[std::string(name)] = value; }

bool debug() {
    const std::string value = get("debug");
    return !value.empty() && value != "0";
}

}
