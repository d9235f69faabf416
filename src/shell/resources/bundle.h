#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

// A few files that belong together: a window, a map, the icons of a group. Packed, they are one file:
//
//     bundle 1
//     1234 UI_MailWindow.window     (length and name of each file, then an empty line, then all their bytes)
struct Bundle {
    static constexpr std::string_view suffix = ".bundle";

    std::string name;
    std::map<std::string, std::string, std::less<>> files;

    // The file named like the bundle, whatever its ending; none when there is none.
    const std::string* main() const;
    const std::string* file(std::string_view name) const;

    std::string packed() const;
    static std::optional<Bundle> unpack(std::string name, std::string_view bytes); // none when it is no whole bundle
};
