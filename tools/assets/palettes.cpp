/*
 * Makes recoloured copies of a drawing by replacing colours in its SVG text. recoloured reads the
 * palette file from top to bottom, remembers what the "colour" lines define, and has paint make a
 * copy for each colour listed on a line that begins with the drawing's name. A colour must
 * therefore be defined above the line that uses it.
 */
#include "palettes.h"

#include "engine/split.h"

#include <fstream>
#include <map>
#include <regex>
#include <sstream>
#include <stdexcept>

namespace Art {

// Stops by the name of their gradient; "line" is the outline.
using Colours = std::map<std::string, std::vector<std::string>>;

static void replaceAll(std::string& text, const std::string& from, const std::string& to) {
    for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
}

static std::string paint(std::string svg, const Colours& colours) {
    for (const auto& [gradient, stops] : colours) {
        if (gradient == "line") {
            static const std::regex outline("<g [^>]*stroke=\"(#[0-9a-f]+)\"");
            std::smatch found;
            // The first group with a matching stroke tells the outline's colour; whatever else has
            // that colour changes along.
            if (std::regex_search(svg, found, outline)) replaceAll(svg, found.str(1), stops.front());
            continue;
        }
        size_t at = svg.find("Gradient id=\"" + gradient + "\"");
        if (at == std::string::npos) continue;
        for (const std::string& stop : stops) {
            static const std::string name = "stop-color=\"";
            const size_t next = svg.find(name, at);
            // The next "Gradient>" ends the closing tag. A stop beyond it belongs to something
            // else, so surplus colours are dropped.
            if (next == std::string::npos || next > svg.find("Gradient>", at)) break;
            at = next + name.size();
            svg.replace(at, svg.find('"', at) - at, stop);
        }
    }
    return svg;
}

std::vector<Drawing> recoloured(const Drawing& drawing, const std::filesystem::path& palettes) {
    std::ifstream in(palettes);
    if (!in) throw std::runtime_error("cannot read " + palettes.string());
    std::map<std::string, Colours> known;
    std::vector<Drawing> result;
    for (std::string line; std::getline(in, line);) {
        // The blank after the # tells a remark from a colour such as #a04020.
        std::istringstream words(line.substr(0, line.find("# ")));
        std::string name, word;
        if (!(words >> name)) continue;
        if (name == "colour") {
            words >> name;
            while (words >> word) {
                const size_t equals = word.find('=');
                if (equals == std::string::npos) throw std::runtime_error("not a colour: " + word);
                const auto stops = split(std::string_view(word).substr(equals + 1), ",");
                // "robe=#ff8080,#a02020" gives the gradient robe two stops; naming it again for
                // the same colour replaces them.
                known[name][word.substr(0, equals)].assign(stops.begin(), stops.end());
            }
        } else if (name == drawing.name) {
            while (words >> word) {
                // Without this check known[word] would make an empty entry, and the copy would
                // keep its old colours.
                if (!known.contains(word)) throw std::runtime_error("no such colour: " + word);
                Drawing other = drawing;
                other.name += "_" + word;
                other.text = paint(drawing.text, known[word]);
                result.push_back(std::move(other));
            }
        }
    }
    return result;
}

}
