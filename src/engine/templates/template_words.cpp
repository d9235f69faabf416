// What each word of a template does to its widget.

#include "engine/split.h"
#include "engine/templates/template_making.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/effect.h"
#include "engine/widgets/layout.h"

#include <map>

namespace {

using Reading = void (*)(Making& making, std::string_view value);

// Parts of the parent from 0 to 1, with y growing upwards: top is 1 and bottom is 0.
Vec2 cornerOf(std::string_view name) {
    static const std::map<std::string_view, Vec2> corners{{"middle", {.5f, .5f}}, {"top", {.5f, 1}},
        {"bottom", {.5f, 0}}, {"left", {0, .5f}}, {"right", {1, .5f}}, {"topleft", {0, 1}}, {"topright", {1, 1}},
        {"bottomleft", {0, 0}}, {"bottomright", {1, 0}}};
    const auto found = corners.find(name);
    if (found != corners.end()) return found->second;
    throw WrongValue("\"" + std::string(name) + "\" is no place like top, bottomleft or fill");
}

void readAt(Making& making, std::string_view value) {
    // Clears what an earlier `at`, `pivot` or `anchors` has set, for instance in a style. A
    // `pivot` therefore has to stand after `at` to count.
    making.pivot.reset();
    making.isRegion = false;
    if (value == "fill") {
        making.low = making.high = {.5f, .5f};
        making.across = making.down = {Side::Kind::Fill, 0};
    } else if (value.find(',') != value.npos) {
        // `at=0.25,1` ties the widget to a point a quarter of the way along the top edge and puts
        // the pivot in its middle.
        making.low = making.high = readPair(value);
        making.pivot = Vec2{.5f, .5f};
    } else {
        making.low = making.high = cornerOf(value);
    }
}

// The numbers are low x, low y, high x, high y. Both sides are set to fill the region, so a `size`
// that should count must come later.
void readAnchors(Making& making, std::string_view value) {
    const auto n = readNumbers(value, 4, 4);
    making.low = {n[0], n[1]};
    making.high = {n[2], n[3]};
    making.isRegion = true;
    making.across = making.down = {Side::Kind::Fill, 0};
}

Side readSide(std::string_view value) {
    if (value == "fill") return {Side::Kind::Fill, 0};
    if (value == "fit") return {Side::Kind::Fit, 0};
    if (value == "own") return {};
    return {Side::Kind::Fixed, readNumber(value)};
}

// One value serves both sides: `size=40` is 40 by 40, while `size=fill,40` fills the width and is
// 40 high.
void readSize(Making& making, std::string_view value) {
    const auto sides = split(value, ",");
    if (sides.size() > 2) throw WrongValue("a size has a width and a height");
    making.across = readSide(sides.front());
    making.down = readSide(sides.back());
}

// A free area that scrolls, such as a map.
void readContent(Making& making, std::string_view value) {
    readSize(making, value);
    // The Content of a scroll view starts with a `layout` word, so its Layout is there by now and
    // has to go. A layout word after this one would add a new one.
    if (Layout* layout = making.object.get<Layout>()) making.object.remove(*layout);
}

// One number for all sides; two for the sides and for top and bottom; four for left, top, right, bottom.
void readEdges(std::string_view value, float& left, float& top, float& right, float& bottom) {
    // `pad=10,4` gives 10 to left and right and 4 to top and bottom. Three numbers pass the range
    // check and so are refused on their own.
    const auto n = readNumbers(value, 1, 4);
    if (n.size() == 3) throw WrongValue("edges are 1, 2 or 4 numbers");
    left = n[0];
    top = n[n.size() > 1 ? 1 : 0];
    right = n[n.size() > 2 ? 2 : 0];
    bottom = n[n.size() > 2 ? 3 : n.size() > 1 ? 1 : 0];
}

void readAlign(Making& making, std::string_view value) {
    Text* text = making.object.get<Text>();
    // A text aligns its own lines; any other widget aligns its children through a Layout, which is
    // made here if it lacks one.
    Align &across = text ? text->style.across : making.partOrNew<Layout>().across,
          &down = text ? text->style.down : making.partOrNew<Layout>().down;
    // Tells a `layout` word that comes later to leave the alignment alone.
    making.isAligned = true;
    for (std::string_view word : split(value, ",")) {
        // The first three choices go across and the last three down, and the remainder maps both
        // onto the same Align values: `right` is 2 and `bottom` is 5, which gives 2 again.
        const int place = readChoice(word, {"left", "center", "right", "top", "middle", "bottom"});
        (place < 3 ? across : down) = Align(place % 3);
    }
}

void readOrder(Making& making, std::string_view value) {
    static const std::map<std::string_view, int> layers{{"page", Layer::page}, {"bars", Layer::bars},
        {"popup", Layer::popUp}, {"boxreward", Layer::boxReward}, {"itemtip", Layer::itemTip}, {"guide", Layer::guide},
        {"lifted", Layer::lifted}, {"toast", Layer::toast}, {"loading", Layer::loading},
        {"messagebox", Layer::messageBox}, {"account", Layer::account}};
    const auto plus = value.find('+');
    const auto layer = layers.find(value.substr(0, plus));
    // `popup+2` is two above the popup layer, and `7` is just 7. A plus counts only behind the
    // name of a layer: `7+2` is read as one number and refused.
    int order = layer == layers.end() ? int(readNumber(value)) : layer->second;
    if (layer != layers.end() && plus != value.npos) order += int(readNumber(value.substr(plus + 1)));
    making.partOrNew<Canvas>().order = order;
}

void readColorWord(Making& making, std::string_view value) {
    if (Text* text = making.object.get<Text>()) {
        text->style.color = readColor(value);
        return;
    }
    const auto colors = split(value, ">");
    const Color color = readColor(colors.front());
    Graphic& graphic = making.part<Graphic>();
    // #ffcc0080 has nine characters and brings its own alpha; #ffcc00 keeps the one that the
    // graphic has, perhaps from an `alpha` word before it.
    graphic.color = value.size() == 9 ? color : color.withAlpha(graphic.alpha());
    // `#ffcc00>#ff0000` runs from the first colour to the second. With a single colour front and
    // back are the same, so the end colour is set to it too.
    if (auto* particles = making.object.get<Particles>()) particles->colorAtEnd = readColor(colors.back());
}

void readFont(Making& making, std::string_view value) {
    for (std::string_view part : split(value, ",")) {
        // A part that begins with a digit is the size, any other the font, so `title,32` and
        // `32,title` mean the same.
        const bool isSize = !part.empty() && part[0] >= '0' && part[0] <= '9';
        if (isSize)
            making.part<Text>().style.size = readNumber(part);
        else
            making.part<Text>().style.font = part;
    }
}

void readOutline(Making& making, std::string_view value) {
    TextStyle& style = making.part<Text>().style;
    const auto parts = split(value, ",");
    style.outline = readColor(parts[0]);
    // Without a width the outline goes back to 4, even if an earlier word had set another.
    style.outlineWidth = parts.size() > 1 ? readNumber(parts[1]) : 4;
}

void readShadow(Making& making, std::string_view value) {
    TextStyle& style = making.part<Text>().style;
    style.shadow = readColor(value.substr(0, value.find(',')));
    // Splits at the first comma only, so that the rest can be a pair: `#000,2,-3` moves the shadow
    // by 2 and -3. Without an offset the earlier one stays.
    if (value.find(',') != value.npos) style.shadowOffset = readPair(value.substr(value.find(',') + 1));
}

void readSprite(Making& making, std::string_view value) {
    // Names are checked only while there are any sprites to check against. This comes before the
    // search for a component, so a mistyped flag is reported as a missing sprite.
    if (Sprites::any() && !Sprites::find(value)) throw WrongValue("there is no sprite " + std::string(value));
    if (auto* particles = making.object.get<Particles>())
        particles->sprite = value;
    else
        making.part<Image>().sprite = value;
}

void readOptions(Making& making, std::string_view value) {
    std::vector<std::string> options;
    // Parted by `|`, so an option may contain commas; blanks need quotes, as in `options="Very
    // low|High"`.
    for (std::string_view option : split(value, "|")) options.emplace_back(option);
    making.part<DropDown>().setOptions(std::move(options));
}

Particles::Range readRange(std::string_view value) {
    // One number gives a range whose two ends are equal.
    const Vec2 range = readPair(value);
    return {range.x, range.y};
}

void readLength(Making& making, std::string_view value) {
    const auto parts = split(value, ">");
    Particles& particles = making.part<Particles>();
    particles.length = readRange(parts[0]);
    // `big=10,20>0` gives lengths from 10 to 20 that go to 0; without the `>` growsTo stays as it
    // was.
    if (parts.size() > 1) particles.growsTo = readNumber(parts[1]);
}

void readSeconds(Making& making, std::string_view value) { making.part<Particles>().seconds = readNumber(value); }

// Words such as `gap` make the Layout if there is none yet, so they may stand before `layout`.
Layout& layoutOf(Making& making) { return making.partOrNew<Layout>(); }

// What to do for a word `key=value`. The functions throw WrongValue and leave it to readWord to
// note the place. `clip` and `shrink` are also in flagReadings, for use without a value.
const std::map<std::string_view, Reading> readings{
    {"at", readAt},
    {"size", readSize},
    {"pos", [](Making& m, std::string_view v) { m.position = readPair(v); }},
    {"pad", [](Making& m, std::string_view v) { readEdges(v, m.left, m.top, m.right, m.bottom); }},
    {"pivot", [](Making& m, std::string_view v) { m.pivot = readPair(v); }},
    {"anchors", readAnchors},
    {"turn", [](Making& m, std::string_view v) { m.object.rotation = readNumber(v); }},
    {"scale", [](Making& m, std::string_view v) { m.object.scale = readPair(v); }},
    {"tag", [](Making& m, std::string_view v) { m.object.tag = v; }},
    {"with",
        [](Making& m, std::string_view v) {
            // These add up rather than replace each other: `with=Shop,Timer` after a style with
            // `with=Glow` leaves three entries, each with its own copy of the way to this widget.
            for (std::string_view name : split(v, ",")) m.named.push_back({m.way, std::string(name), false});
        }},
    {"order", readOrder},

    {"layout",
        [](Making& m, std::string_view v) {
            Layout& layout = layoutOf(m);
            layout.kind = Layout::Kind(readChoice(v, {"row", "column", "grid", "arc"}));
            // An `align` read earlier, perhaps in a style, is kept. Otherwise a column is centred
            // across, a row is centred down, and a grid or an arc begins at the start both ways.
            if (m.isAligned) return;
            layout.across = layout.kind == Layout::Kind::Column ? Align::Middle : Align::Start;
            layout.down = layout.kind == Layout::Kind::Row ? Align::Middle : Align::Start;
        }},
    {"gap", [](Making& m, std::string_view v) { layoutOf(m).spacing = readPair(v); }},
    {"inner",
        [](Making& m, std::string_view v) {
            Layout& layout = layoutOf(m);
            readEdges(v, layout.left, layout.top, layout.right, layout.bottom);
        }},
    {"cell", [](Making& m, std::string_view v) { layoutOf(m).cell = readPair(v); }},
    {"columns", [](Making& m, std::string_view v) { layoutOf(m).columns = int(readNumber(v)); }},
    {"radius", [](Making& m, std::string_view v) { layoutOf(m).radius = readNumber(v); }},
    {"from", [](Making& m, std::string_view v) { layoutOf(m).fromAngle = readNumber(v); }},
    {"to", [](Making& m, std::string_view v) { layoutOf(m).toAngle = readNumber(v); }},
    {"step", [](Making& m, std::string_view v) { layoutOf(m).angleStep = readNumber(v); }},
    {"content", readContent},
    {"align", readAlign},

    {"sprite", readSprite},
    {"color", readColorWord},
    {"alpha", [](Making& m, std::string_view v) { setAlpha(m.object, readNumber(v)); }},
    {"fill",
        [](Making& m, std::string_view v) {
            // The 1 skips the first value of SpriteLook::Fill, which this word cannot choose:
            // `left` is 1 and `round` is 5.
            m.part<Image>().fill = SpriteLook::Fill(1 + readChoice(v, {"left", "right", "bottom", "top", "round"}));
        }},
    {"amount", [](Making& m, std::string_view v) { m.part<Image>().amount = readNumber(v); }},
    {"frame", [](Making& m, std::string_view v) { m.part<Image>().frame = int(readNumber(v)); }},
    {"row", [](Making& m, std::string_view v) { m.part<Image>().row = int(readNumber(v)); }},
    {"clip", [](Making& m, std::string_view v) { m.partOrNew<Clip>().inset = readPair(v); }},

    {"font", readFont},
    {"outline", readOutline},
    {"shadow", readShadow},
    {"spacing", [](Making& m, std::string_view v) { m.part<Text>().style.lineSpacing = readNumber(v); }},
    {"shrink",
        [](Making& m, std::string_view v) {
            // With a number the word also switches shrinking on; the flag `shrink` does that alone
            // and leaves leastSize as it is.
            m.part<Text>().style.shrinks = true;
            m.part<Text>().style.leastSize = readNumber(v);
        }},

    {"least", [](Making& m, std::string_view v) { m.part<Slider>().least = readNumber(v); }},
    {"most", [](Making& m, std::string_view v) { m.part<Slider>().most = readNumber(v); }},
    {"value", [](Making& m, std::string_view v) { m.part<Slider>().set(readNumber(v)); }},
    {"limit", [](Making& m, std::string_view v) { m.part<InputField>().limit = int(readNumber(v)); }},
    {"options", readOptions},

    {"rate", [](Making& m, std::string_view v) { m.part<Particles>().rate = readNumber(v); }},
    {"burst", [](Making& m, std::string_view v) { m.part<Particles>().burst = int(readNumber(v)); }},
    {"secs", readSeconds},
    {"life", [](Making& m, std::string_view v) { m.part<Particles>().life = readRange(v); }},
    {"speed", [](Making& m, std::string_view v) { m.part<Particles>().speed = readRange(v); }},
    {"way", [](Making& m, std::string_view v) { m.part<Particles>().way = readRange(v); }},
    {"big", readLength},
    {"spin", [](Making& m, std::string_view v) { m.part<Particles>().spin = readRange(v); }},
    {"pull", [](Making& m, std::string_view v) { m.part<Particles>().pull = readPair(v); }},
    {"fade", [](Making& m, std::string_view v) { m.part<Particles>().fadesFrom = readNumber(v); }},
    {"fps", [](Making& m, std::string_view v) { m.part<Strip>().framesPerSecond = readNumber(v); }},
};

// A widget that draws nothing itself has no graphic to ask, so the answer is kept in a Group,
// which is made if needed.
void setHits(Making& making, bool takes) {
    if (making.graphic)
        making.graphic->takesHits = takes;
    else
        making.partOrNew<Group>().takesHits = takes;
}

// Only ever switches off. The last branch goes through part, so `disabled` on a widget that is
// none of these controls is noted as a mistake.
void setInteractable(Making& making) {
    if (auto* button = making.object.get<Button>()) return button->setInteractable(false);
    if (auto* toggle = making.object.get<Toggle>())
        toggle->interactable = false;
    else if (auto* slider = making.object.get<Slider>())
        slider->interactable = false;
    else if (auto* dropDown = making.object.get<DropDown>())
        dropDown->interactable = false;
    else
        making.part<InputField>().interactable = false;
}

// Bare words with a meaning of their own. A name added here has two more effects: as a bare word
// it no longer reaches a sprite of that name, which then needs `sprite=`, and after `use Row` it
// is no longer taken as the name of the copy.
const std::map<std::string_view, void (*)(Making&)> flagReadings{
    {"hidden", [](Making& m) { m.object.setActive(false); }},
    {"grey",
        [](Making& m) {
            // An image without a Group greys itself alone; otherwise the Group takes it, made if
            // need be. The order of words matters: `group grey` greys the Group, `grey group` the
            // image.
            Image* image = m.object.get<Image>();
            (image && !m.object.get<Group>() ? image->grey : m.partOrNew<Group>().grey) = true;
        }},
    {"undrawn", [](Making& m) { m.part<Graphic>().drawn = false; }},
    {"hits", [](Making& m) { setHits(m, true); }},
    {"nohits", [](Making& m) { setHits(m, false); }},
    {"clip", [](Making& m) { m.partOrNew<Clip>(); }},
    {"group", [](Making& m) { m.partOrNew<Group>(); }},
    {"keepshape", [](Making& m) { m.part<Image>().keepsShape = true; }},
    {"wrap", [](Making& m) { m.part<Text>().style.wraps = true; }},
    {"nowrap", [](Making& m) { m.part<Text>().style.wraps = false; }},
    {"shrink", [](Making& m) { m.part<Text>().style.shrinks = true; }},
    {"italic", [](Making& m) { m.part<Text>().style.italic = true; }},
    {"nomarkup", [](Making& m) { m.part<Text>().style.markup = false; }},
    {"stretch", [](Making& m) { layoutOf(m).stretches = true; }},
    {"disabled", setInteractable},
    {"on", [](Making& m) { m.part<Toggle>().set(true); }},
    {"whole", [](Making& m) { m.part<Slider>().wholeSteps = true; }},
    {"masked", [](Making& m) { m.part<InputField>().masked = true; }},
    {"multiline", [](Making& m) { m.part<InputField>().multiLine = true; }},
    {"sideways",
        [](Making& m) {
            // This is one half of `sideways`; the other was done while the template was read, when
            // Reader::addWords turned the Content into a row.
            m.part<ScrollView>().horizontal = true;
            m.part<ScrollView>().vertical = false;
        }},
    {"bothways", [](Making& m) { m.part<ScrollView>().horizontal = true; }},
    {"toggles", [](Making& m) { m.partOrNew<ToggleGroup>(); }},
    {"mayempty", [](Making& m) { m.partOrNew<ToggleGroup>().mayBeEmpty = true; }},
    {"loop",
        [](Making& m) {
            // A Strip is asked first, then Particles; a widget with neither gets a mistake from
            // part.
            if (auto* strip = m.object.get<Strip>())
                strip->loops = true;
            else
                m.part<Particles>().loops = true;
        }},
    {"realtime", [](Making& m) { runInRealTime(m.object); }},
};

}

// Reader::addChild asks this to tell `use Row hidden` from `use Row Left`.
bool isFlag(std::string_view word) { return flagReadings.contains(word); }

// One wrong word does not stop the others: its WrongValue is caught here and noted, and the caller
// can go on with the next. What the word had set before it failed stays set. Other exceptions pass
// through.
void readWord(Making& making, const Word& word, Mistakes& mistakes) {
    try {
        if (word.isQuoted) return making.part<Text>().set(word.value);
        if (word.key.empty()) {
            const auto flag = flagReadings.find(word.value);
            // Flags go first, and any other bare word is the name of a sprite: `image Icon star`
            // shows star.
            return flag != flagReadings.end() ? flag->second(making) : readSprite(making, word.value);
        }
        const auto reading = readings.find(word.key);
        if (reading == readings.end()) throw WrongValue("there is no such word");
        reading->second(making, word.value);
    } catch (const WrongValue& wrong) {
        // Puts the word before the reason, so `size=abc` is noted as `size: "abc" is no number`,
        // behind the file and line that Mistakes adds.
        mistakes.add(word.place, (word.key.empty() ? word.value : word.key) + ": " + wrong.what());
    }
}
