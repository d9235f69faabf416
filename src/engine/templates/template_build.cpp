/*
 * Builds the object tree of a template from its elements. For each element `Builder` adds the
 * parts of its kind, then builds the children, then the states, and only then reads the words,
 * which set values on what is there by now. `place` comes last, since the size and hold of a
 * widget depend on both its parts and its words. Component classes are not made here but noted in
 * `named` with the way to their object, for the caller to attach.
 */
#include "engine/templates/template_build.h"

#include "engine/templates/template_making.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/animator_states.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/effect.h"
#include "engine/widgets/layout.h"

namespace {

// What each kind of widget is made of.
void addParts(Object& object, std::string_view kind) {
    if (kind == "text") {
        object.add<Text>();
    } else if (kind == "particles") {
        object.add<Particles>();
    } else if (kind != "node" && kind != "window") {
        object.add<Image>();
    }
    if (kind == "window") object.add<Canvas>()->order = Layer::popUp;
    if (kind == "button") object.add<Button>();
    if (kind == "toggle") object.add<Toggle>();
    if (kind == "slider") object.add<Slider>();
    if (kind == "input") object.add<InputField>();
    if (kind == "dropdown") object.add<DropDown>();
    if (kind == "scroll") object.add<ScrollView>();
    if (kind == "strip") object.add<Strip>();
}

// An unsaid size is the drawing's own, for a text or a layout that of its content.
Side settled(const Making& making, Side side, float Vec2::*axis) {
    if (side.kind != Side::Kind::Own) return side;
    // Asked before the image, so that content decides the size wherever there is a text or a
    // layout.
    if (making.object.get<Text>() || making.object.get<Layout>()) return {Side::Kind::Fit, 100};
    const Image* image = making.object.get<Image>();
    const Sprite* sprite = image ? Sprites::find(image->sprite) : nullptr;
    // The sprite's size along the axis in question, or 100 when there is no image or its sprite
    // isn't found.
    return {Side::Kind::Fixed, sprite ? sprite->size.*axis : 100};
}

// How the widget hangs in its parent along one axis.
struct Span {
    // `low` and `high` are the anchors as shares of the parent; `delta` is a length of its own, or
    // with `Fill` what the margins take away.
    float low, high, pivot, position, delta;
};

Span spanOf(const Making& making, Side side, float Vec2::*axis, float before, float after) {
    const float position = making.position.*axis;
    Span span{making.low.*axis, making.high.*axis, 0.5f, position, side.length};
    if (side.kind == Side::Kind::Fill) {
        if (!making.isRegion) span.low = 0, span.high = 1;
        if (making.pivot) span.pivot = *making.pivot.*axis;
        // With margins 10 before and 30 after and the pivot at 0.5, delta is -40 and the position
        // moves by 5 - 15 = -10, towards the smaller margin.
        span.delta = -before - after;
        span.position += before * (1 - span.pivot) - after * span.pivot;
        return span;
    }
    // Unless told otherwise the pivot follows the anchors: hung at 1 and 1 it is 1, so the widget
    // ends at that edge instead of reaching over it.
    span.pivot = making.pivot ? *making.pivot.*axis : (span.low + span.high) / 2;
    // A button shrinks about its middle under the finger.
    if (!making.pivot && making.object.get<Touch>() && side.kind == Side::Kind::Fixed) {
        // Moves the position along with the pivot, so the widget stays where it was. With a length
        // of 80 and a pivot of 0, the position grows by 40; with a pivot of 1 it falls by 40.
        span.position += (0.5f - span.pivot) * side.length;
        span.pivot = 0.5f;
    }
    return span;
}

void place(Making& making) {
    const Side across = settled(making, making.across, &Vec2::x), down = settled(making, making.down, &Vec2::y);
    const Span x = spanOf(making, across, &Vec2::x, making.left, making.right);
    const Span y = spanOf(making, down, &Vec2::y, making.bottom, making.top);
    making.widget.setAnchors({x.low, y.low}, {x.high, y.high});
    making.widget.setPivot({x.pivot, y.pivot});
    making.widget.setSizeDelta({x.delta, y.delta});
    making.object.position = {x.position, y.position, 0};
    if (across.kind == Side::Kind::Fit || down.kind == Side::Kind::Fit) {
        // There may be no layout yet, as with a plain text; one is added then to do the fitting.
        Layout& layout = making.partOrNew<Layout>();
        layout.fitsWidth = across.kind == Side::Kind::Fit;
        layout.fitsHeight = down.kind == Side::Kind::Fit;
    }
    // A text leans the way in which it is placed.
    if (Text* text = making.object.get<Text>(); text && !making.isAligned) {
        // Anchors of 0, 0.5 and 1 give 0, 1 and 2, and a stretch from 0 to 1 gives 1 as well.
        // Downwards it is turned round, because y grows towards the top: anchors at 1 give 0.
        text->style.across = Align(int(making.low.x + making.high.x));
        text->style.down = Align(int(2 - making.low.y - making.high.y));
    }
}

class Builder {
public:
    Builder(std::vector<NamedComponent>& named, Mistakes& mistakes) : named(named), mistakes(mistakes) {}

    void build(const Element& element, Object& object) {
        Widget& widget = *object.add<Widget>();
        addParts(object, element.kind);
        // Optional, so a piece without a component class of its name is no mistake. `way` leads to
        // this very object here, before the children lengthen it.
        if (!element.piece.empty()) named.push_back({way, element.piece, true});
        // Children first: a word may speak to them, as a caption does.
        way.push_back(0);
        for (const Element& child : element.below) {
            build(child, *Object::create(child.name, &object));
            // The last number is the index of the child being built, so it must rise with each
            // child made.
            ++way.back();
        }
        way.pop_back();
        if (!element.states.empty()) addStates(element, object); // "realtime" speaks to them
        Making making{element, object, widget, object.get<Graphic>(), named, way};
        if (element.kind == "window") making.across = making.down = {Side::Kind::Fill, 0};
        // The words are read in two rounds, so that "value" comes after all others even when it is
        // written before them.
        for (const Word& word : element.words)
            if (word.key != "value") readWord(making, word, mistakes);
        for (const Word& word : element.words) // which needs to know its range
            if (word.key == "value") readWord(making, word, mistakes);
        place(making);
    }

private:
    void addStates(const Element& element, Object& object) {
        auto states = readStates(element.states, mistakes);
        // The children exist by now, so a path that leads nowhere is found here and reported with
        // the element's place. An empty path isn't looked up.
        for (const auto& state : states->states)
            for (const auto& track : state.tracks)
                if (!track.path.empty() && !object.find(track.path))
                    mistakes.add(
                        element.place, "state " + state.name + " moves " + track.path + ", which is not there");
        object.add<Animator>()->states = std::move(states);
    }

    std::vector<NamedComponent>& named;
    Mistakes& mistakes;
    // The child indexes from the template's top down to the object being built; empty at the top.
    std::vector<int> way;
};

}

Object* buildElement(const Element& element, std::vector<NamedComponent>& named, Mistakes& mistakes) {
    Object* object = Object::createTemplate(element.name);
    Builder(named, mistakes).build(element, *object);
    return object;
}
