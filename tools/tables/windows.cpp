// Checks that the widgets which the tables name are in their windows' templates.

#include "game.h"

#include "config/rows/unlocks.h"
#include "engine/files/files.h"
#include "engine/split.h"
#include "engine/templates/template_element.h"

namespace Tables {

// None when there is no such widget. Lists are filled while the game runs: their rows are numbered copies.
static Element* childOf(Element& parent, std::string_view name) {
    if (Element* own = parent.find(name)) return own;
    // A numbered child of its own name has already won above; only then does a name of digits
    // alone stand for a list row.
    const bool isNumber = name.find_first_not_of("0123456789") == name.npos;
    // The first child serves for any number: "list/7/icon" looks for "icon" in the first row of
    // "list".
    return isNumber && !parent.below.empty() ? &parent.below.front() : nullptr;
}

// Returns the names of windows whose template could not be read, each once; these add no fault.
std::set<std::string> checkWidgets(const Game& game, Faults& faults) {
    Files::setFolders(Files::dataFolder(), game.assets);
    std::set<std::string> unbuilt;
    const auto lookFor = [&](std::string_view name, std::string_view path, const Spot& spot) {
        std::optional<Element> window = Templates::read(name);
        if (!window) return void(unbuilt.emplace(name));
        // Points into the local window, so it must not outlive this call.
        Element* widget = &*window;
        for (const std::string_view step : split(path, "/")) {
            widget = childOf(*widget, step);
            // Stops at the first missing step, so a path gives at most one fault.
            if (!widget) return faults.add(spot, step, std::string(name) + " has no widget of this name here");
        }
    };
    for (const auto& step : game.rows<sm_guide>())
        for (const char* column : {"btnPath", "lightPath"}) {
            const Spot spot = step.at(column);
            const std::string_view path = spot.cell().text;
            const std::size_t end = path.find('/');
            // "bag/list/3" splits into window "bag" and path "list/3"; a cell without a slash is
            // skipped.
            if (end != path.npos) lookFor(path.substr(0, end), path.substr(end + 1), spot);
        }
    for (const auto& button : game.rows<sm_fun_unlock>())
        lookFor(button->moduleName, button.at("cmptPath").cell().text, button.at("cmptPath"));
    return unbuilt;
}

}
