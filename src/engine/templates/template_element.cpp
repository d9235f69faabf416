/*
 * Turns a `window` or `piece` line and what stands below it into a tree of Elements, with the
 * styles and pieces it names worked in. The Reader goes round in a circle: addWords puts the words
 * of a line on an element and hands the lines below to addChild, which makes or changes an element
 * and so comes back to addWords. The style of a kind is read first and the line's own words after
 * it, because the later word wins. The mark isInherited decides whether a line changes a widget or
 * makes another. Mistakes are noted and the reading goes on.
 */
#include "engine/templates/template_element.h"

#include "engine/templates/template_build.h"

#include <algorithm>
#include <array>
#include <charconv>

// Goes down into the first child that fits and does not try a later one of the same name:
// `Viewport/Content` finds Viewport here, then asks it for `Content`. The pointer leads into
// `below` and holds until that list grows.
Element* Element::find(std::string_view path) {
    const auto slash = path.find('/');
    for (Element& child : below)
        if (child.name == path.substr(0, slash))
            return slash == path.npos ? &child : child.find(path.substr(slash + 1));
    return nullptr;
}

namespace {

constexpr std::array<std::string_view, 12> kinds{
    "node", "image", "text", "button", "toggle", "slider", "input", "dropdown", "scroll", "particles", "strip", "use"};
// Of a scroll view, these speak of what scrolls.
constexpr std::array<std::string_view, 12> contentWords{
    "layout", "gap", "inner", "cell", "columns", "radius", "from", "to", "step", "align", "stretch", "content"};

// More than any window has: numbers within numbers make them.
constexpr int most = 20'000;

template<class List, class Value> bool isOneOf(const List& list, const Value& value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

// Marks the whole depth, so that a line such as `text Panel/Title` can change a widget far inside
// a copied piece.
void markInherited(std::vector<Element>& elements) {
    for (Element& element : elements) {
        element.isInherited = true;
        markInherited(element.below);
    }
}

// What scrolls hangs from the edge at which reading begins, and grows with its content.
const char* contentPlace(std::string_view way) {
    // Each answer has the same three words in the same order, at, size and layout, because
    // addWords copies them over the first three words of Content.
    if (way == "sideways") return "at=left size=fit,fill layout=row";
    if (way == "bothways") return "at=topleft size=fit,fit layout=column";
    return "at=top size=fill,fit layout=column";
}

class Reader {
public:
    Reader(const FindLine& find, Mistakes& mistakes) : find(find), mistakes(mistakes) {}

    // `piece Card button` makes a button and `piece Card` a node; a line that is no piece makes a
    // window.
    Element readTop(const TemplateLine& line) {
        const auto& words = line.words;
        const bool isPiece = line.kind() == "piece";
        if (words.size() < 2 || !words[1].key.empty()) return fail(line, "a name is missing");
        std::size_t at = 2;
        std::string kind = isPiece ? "node" : "window";
        if (isPiece && words.size() > 2 && words[2].isBare() && isOneOf(kinds, words[2].value))
            kind = words[at++].value;
        // `piece Big use Small` begins as a copy of Small under the name Big. The copied widgets
        // are marked before Big's own words and lines are read, so that these change them instead
        // of adding twins.
        if (kind == "use") {
            if (at == words.size()) return fail(line, "the name of a piece is missing");
            Element element = copyPiece(words[at++]);
            element.name = element.piece = words[1].value;
            markInherited(element.below);
            addWords(element, line, at);
            return element;
        }
        Element element = start(line.place, kind, words[1].value);
        element.piece = element.name;
        addWords(element, line, at);
        return element;
    }

private:
    Element fail(const TemplateLine& line, const std::string& reason) {
        mistakes.add(line.place, reason);
        return {line.place, "node", "?", {}, {}, {}, {}};
    }

    // Takes the first line that the text reader finds, so `words` must hold at least one word and
    // be no comment.
    Element nodeOf(const TextPlace& place, std::string name, std::string_view words) {
        return {place, "node", std::move(name), {}, readTemplateText(place.file, words, mistakes)[0].words, {}, {}};
    }

    // A new widget of a kind, with what the style of that name gives to all of them.
    Element start(const TextPlace& place, std::string kind, std::string name) {
        // The `==` notes this once, when the count reaches the limit; from then on addWords takes
        // no more lines below.
        if (++count == most) mistakes.add(place, "these are too many widgets");
        Element element{place, std::move(kind), std::move(name), {}, {}, {}, {}};
        // Viewport and Content must stand before the style is read, since addWords sends words
        // like `gap` from `style scroll` to the Content.
        if (element.kind == "scroll") {
            element.below = {nodeOf(place, "Viewport", "at=fill clip")};
            element.below[0].below = {nodeOf(place, "Content", contentPlace(""))};
            markInherited(element.below);
        }
        if (const TemplateLine* style = find("style", element.kind)) addStyle(element, *style);
        return element;
    }

    Element copyPiece(const Word& name) {
        const TemplateLine* piece = find("piece", name.value);
        if (!piece) piece = find("window", name.value);
        // Lines are compared by address, so `find` has to give the same pointer for the same
        // template. If A uses B and B uses A, reading A copies B, then A, and stops at the second
        // B.
        if (!piece || isOneOf(underWay, piece)) {
            mistakes.add(name.place, piece ? name.value + " uses itself" : "there is no piece " + name.value);
            return {name.place, "node", name.value, {}, {}, {}, {}};
        }
        underWay.push_back(piece);
        Element element = readTop(*piece);
        underWay.pop_back();
        return element;
    }

    void addStyle(Element& element, const TemplateLine& style) {
        if (isOneOf(underWay, &style)) return mistakes.add(style.place, "this style uses itself");
        underWay.push_back(&style);
        const std::size_t count = element.below.size();
        addWords(element, style, 2);
        // Marked so that a line of the element itself can change by name what its style has put
        // there.
        for (std::size_t i = count; i < element.below.size(); ++i) element.below[i].isInherited = true;
        underWay.pop_back();
    }

    // A quoted text on anything but a text is its caption, on an input field its hint.
    Element& captionOf(Element& element, const Word& word) {
        const std::string name = element.kind == "input" ? "Hint" : "Text";
        if (Element* known = element.find(name)) return *known;
        Element caption = start(word.place, "text", name);
        // The caption gets `style text` from start, then `.caption`, and its quoted text last.
        if (const TemplateLine* style = find("style", ".caption")) addStyle(caption, *style);
        caption.isInherited = true;
        element.below.push_back(std::move(caption));
        return element.below.back();
    }

    // A style is unfolded where its name stands: with `style .big font=40`, the words `font=20
    // .big` become font=20, font=40 and 40 wins, while `.big font=20` ends at 20. The lines below
    // come last, so they find the widgets that styles have made.
    void addWords(Element& element, const TemplateLine& line, std::size_t first) {
        for (std::size_t i = first; i < line.words.size(); ++i) {
            const Word& word = line.words[i];
            if (element.kind == "scroll" && (word.value == "sideways" || word.value == "bothways")) {
                // Overwrites at, size and layout in place, so that words added behind them, such
                // as a gap from a style, stay and still win. The word itself also goes on to the
                // scroll view, where it sets the directions.
                auto& content = element.find("Viewport/Content")->words;
                const auto turned = readTemplateText(word.place.file, contentPlace(word.value), mistakes)[0].words;
                std::copy(turned.begin(), turned.end(), content.begin());
            }
            if (word.isQuoted && element.kind != "text") {
                captionOf(element, word).words.push_back(word);
                continue;
            }
            const bool isStyle = word.isBare() && word.value.size() > 1 && word.value[0] == '.';
            if (!isStyle) {
                Element* target = &element;
                const std::string_view speaks = word.isBare() ? word.value : word.key;
                if (element.kind == "scroll" && isOneOf(contentWords, speaks))
                    target = element.find("Viewport/Content");
                target->words.push_back(word);
            } else if (const TemplateLine* style = find("style", word.value)) {
                addStyle(element, *style);
            } else {
                mistakes.add(word.place, "there is no style " + word.value);
            }
        }
        for (const TemplateLine& child : line.below)
            if (count < most) addChild(element, child);
    }

    void addChild(Element& parent, const TemplateLine& line) {
        if (line.kind() == "state") return addState(parent, line);
        if (!isOneOf(kinds, line.kind()) || !line.words[0].isBare())
            return mistakes.add(line.place, "there is no kind of widget called " + std::string(line.kind()));
        const bool uses = line.kind() == "use";
        const auto& words = line.words;
        if (words.size() < 2 || !words[1].key.empty())
            return mistakes.add(line.place, uses ? "the name of a piece is missing" : "a name is missing");
        // A piece keeps its own name unless another one follows.
        const bool isNamed = uses && words.size() > 2 && words[2].key.empty() && !isFlag(words[2].value) &&
            (words[2].isQuoted || words[2].value[0] != '.');
        // `use Row Left hidden` names the copy Left and reads on from the fourth word. `use Row
        // hidden` keeps the name Row and reads on from the third, since `hidden` is a flag.
        const std::string& name = words[isNamed ? 2 : 1].value;
        if (const auto open = name.find('{'); open != name.npos) return addMany(parent, line, name, open);
        addOne(parent, line, name, isNamed ? 3 : 2);
    }

    void addOne(Element& parent, const TemplateLine& line, const std::string& path, std::size_t firstWord) {
        // A widget from an ordinary line is not marked, so a second line with its name makes
        // another one. On an inherited widget `use` copies no piece and adds just its words.
        if (Element* known = parent.find(path); known && known->isInherited) {
            if (line.kind() != "node" && line.kind() != "use" && line.kind() != known->kind)
                mistakes.add(line.place, path + " is a " + known->kind + " already");
            return addWords(*known, line, firstWord);
        }
        const auto slash = path.rfind('/');
        // `image Panel/Icon` puts Icon into Panel. A plain name below a scroll view goes into its
        // Content, so that it scrolls.
        Element* place = &parent;
        if (slash != path.npos)
            place = parent.find(path.substr(0, slash));
        else if (parent.kind == "scroll" && parent.find("Viewport"))
            place = parent.find("Viewport/Content");
        if (!place) return mistakes.add(line.place, "there is no " + path.substr(0, slash) + " in " + parent.name);

        std::string name = path.substr(slash + 1); // all of it when there is no slash
        Element element;
        if (line.kind() == "use") {
            element = copyPiece(line.words[1]);
            element.name = name;
            element.place = line.place;
            markInherited(element.below);
        } else {
            element = start(line.place, std::string(line.kind()), name);
        }
        // The element is finished before it joins the list, because push_back may move its
        // siblings. Its own words follow those of the piece or style and so win.
        addWords(element, line, firstWord);
        place->below.push_back(std::move(element));
    }

    // `image Star{1..5}` stands for five lines; `{}` is the number in everything they say.
    void addMany(Element& parent, const TemplateLine& line, const std::string& name, std::size_t open) {
        // `last` starts below `first`, so that names such as Star{} and Star{3} end in the mistake
        // below. Star{1..5} gives 1 and 5; a range may hold up to 1000 numbers.
        int first = 0, last = -1;
        const char *begin = name.data() + open + 1, *end = name.data() + name.size();
        const auto [dots, error] = std::from_chars(begin, end, first);
        if (error == std::errc() && std::string_view(dots, end).starts_with("..")) std::from_chars(dots + 2, end, last);
        const auto close = name.find('}', open);
        if (last < first || last - first > 999 || close == name.npos)
            return mistakes.add(line.place, "write numbered names like Star{1..5}");
        const std::string range = name.substr(open, close - open + 1);
        for (int number = first; number <= last; ++number) {
            TemplateLine one = line;
            // For number 2 the words become `use Row Row2`, the piece and then the name. `name`
            // lies in `line`, not in the copy, so the address is compared there.
            if (line.kind() == "use" && &name == &line.words[1].value) { // `use Row{1..5}` numbers the piece Row
                one.words.insert(one.words.begin() + 1, line.words[1]);
                one.words[1].value.erase(open, range.size());
            }
            // The range must be gone before addChild sees the name, or it would come back here. It
            // is filled in below as well: Star{1..5} under Row{1..5} is one star with the number
            // of its row. A different range stays for the next round, so Cell{1..2}_{1..3} makes
            // six.
            fillIn(one, range, std::to_string(number));
            fillIn(one, "{}", std::to_string(number));
            addChild(parent, one);
        }
    }

    static void fillIn(TemplateLine& line, std::string_view mark, const std::string& number) {
        for (Word& word : line.words)
            for (auto at = word.value.find(mark); at != std::string::npos; at = word.value.find(mark, at))
                word.value.replace(at, mark.size(), number);
        for (TemplateLine& child : line.below) fillIn(child, mark, number);
    }

    void addState(Element& element, const TemplateLine& line) {
        if (line.words.size() < 2 || !line.words[1].key.empty()) return mistakes.add(line.place, "a name is missing");
        // A later state of the same name replaces the earlier line as a whole, with the lines
        // below it; the two are not merged.
        for (TemplateLine& known : element.states)
            if (known.words[1].value == line.words[1].value) {
                known = line;
                return;
            }
        element.states.push_back(line);
    }

    const FindLine& find;
    Mistakes& mistakes;
    std::vector<const TemplateLine*> underWay; // pieces and styles, each inside of the one before
    int count = 0;
};

}

// A new Reader for each call, so the count of widgets and the chain of pieces start empty.
Element readElement(const TemplateLine& line, const FindLine& find, Mistakes& mistakes) {
    return Reader(find, mistakes).readTop(line);
}
