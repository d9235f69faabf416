#pragma once

#include "engine/templates/template_text.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A widget of a template with everything that styles, pieces and its own line say about it; later words win.
struct Element {
    TextPlace place;
    std::string kind, name;
    std::string piece; // whose root it is
    std::vector<Word> words;
    std::vector<Element> below;
    std::vector<TemplateLine> states;
    bool isInherited = false; // from a piece or style: a line that names it changes it

    Element* find(std::string_view path);
};

// A line `style NAME`, `piece NAME` or `window NAME` that a template may use; none when there is none.
using FindLine = std::function<const TemplateLine*(std::string_view kind, std::string_view name)>;

// Carries out what a `window` or `piece` line and those below it say.
Element readElement(const TemplateLine& line, const FindLine& find, Mistakes& mistakes);

namespace Templates {

// A window or piece of the game's folder, without making any of its widgets; none when there is no such template.
std::optional<Element> read(std::string_view name);

}
