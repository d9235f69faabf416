#include "game.h"

#include "config/unlocks.h"
#include "core/str_parser.h"
#include "engine/widgets/template_text.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

// All lines that say something of one widget: its own, that of the piece it is made of, and lines that change it.
using Widget = std::vector<const TemplateLine*>;

// The windows' templates, read when a path first leads into them.
class Windows {
public:
    explicit Windows(std::string folder) : folder(std::move(folder)) { read("pieces"); }

    // Nothing when the window has no template yet.
    Widget window(const std::string& name) {
        read(name);
        return lines("window", name);
    }

    // Nothing when there is no such widget.
    Widget child(const Widget& parent, std::string_view name) const {
        Widget found, first;
        for (const TemplateLine* line : parent)
            for (const TemplateLine& below : line->below) {
                if (below.kind() == "state" || below.words.size() < 2) continue;
                if (first.empty()) add(first, below);
                if (isCalled(below, name)) add(found, below);
            }
        if (!found.empty()) return found;
        // What stands in a scroll view goes into its content.
        if ((name == "Viewport" || name == "Content") && isScroll(parent)) return parent;
        // Lists are filled while the game runs: their rows are numbered copies of the first child.
        return name.find_first_not_of("0123456789") == std::string_view::npos ? first : found;
    }

private:
    void read(const std::string& name) {
        const std::string path = folder + "/" + name + ".window";
        if (files.contains(name) || !std::filesystem::exists(path)) return;
        std::stringstream text;
        text << std::ifstream(path).rdbuf();
        Mistakes mistakes; // the engine's tests tell them
        files[name] = readTemplateText(path, text.str(), mistakes);
    }

    Widget lines(std::string_view kind, std::string_view name) const {
        Widget found;
        for (const auto& [file, lines] : files)
            for (const TemplateLine& line : lines)
                if (line.kind() == kind && line.words.size() > 1 && line.words[1].value == name) found.push_back(&line);
        return found;
    }

    void add(Widget& widget, const TemplateLine& line) const {
        widget.push_back(&line);
        if (line.kind() == "use") addPiece(widget, line.words[1].value);
    }

    // A piece may be made of another one.
    void addPiece(Widget& widget, std::string_view name) const {
        for (const TemplateLine* piece : lines("piece", name)) {
            if (std::ranges::count(widget, piece)) continue;
            widget.push_back(piece);
            if (piece->words.size() > 3 && piece->words[2].value == "use") addPiece(widget, piece->words[3].value);
        }
    }

    // `use MailRow Row1` may be called by either name; "Star{1..5}" stands for five widgets.
    static bool isCalled(const TemplateLine& line, std::string_view name) {
        const std::string_view own = line.words[1].value;
        if (own == name) return true;
        if (line.kind() == "use" && line.words.size() > 2 && line.words[2].value == name) return true;
        const std::size_t open = own.find('{'), dots = own.find(".."), close = own.find('}');
        if (open > dots || dots > close || close == std::string_view::npos || !name.starts_with(own.substr(0, open)) ||
            !name.ends_with(own.substr(close + 1)))
            return false;
        const auto number = StrParser::TryParse<int>(name.substr(open, name.size() - open - (own.size() - close - 1)));
        return number && *number >= StrParser::TryParse<int>(own.substr(open + 1, dots - open - 1)).value_or(0) &&
            *number <= StrParser::TryParse<int>(own.substr(dots + 2, close - dots - 2)).value_or(0);
    }

    static bool isScroll(const Widget& widget) {
        return std::any_of(widget.begin(), widget.end(), [](const TemplateLine* line) {
            return line->kind() == "scroll" ||
                (line->kind() == "piece" && line->words.size() > 2 && line->words[2].value == "scroll");
        });
    }

    std::string folder;
    std::map<std::string, std::vector<TemplateLine>> files;
};

}

std::set<std::string> checkWidgets(const Game& game, Faults& faults) {
    Windows windows(game.assets + "/windows");
    std::set<std::string> unbuilt;
    const auto lookFor = [&](const std::string& window, std::string_view path, const Spot& spot) {
        Widget widget = windows.window(window);
        if (widget.empty()) return void(unbuilt.insert(window));
        for (const std::string_view name : StrParser::Split(path, '/')) {
            widget = windows.child(widget, name);
            if (widget.empty()) return faults.add(spot, name, window + " has no widget of this name here");
        }
    };
    for (const auto& step : game.rows<sm_guide>())
        for (const char* column : {"btnPath", "lightPath"}) {
            const std::string& path = step.at(column).cell().text;
            const std::size_t end = path.find('/');
            if (end != std::string::npos)
                lookFor(path.substr(0, end), std::string_view(path).substr(end + 1), step.at(column));
        }
    for (const auto& button : game.rows<sm_fun_unlock>())
        lookFor(button->moduleName, button.at("cmptPath").cell().text, button.at("cmptPath"));
    return unbuilt;
}
