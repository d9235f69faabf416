#pragma once

// What is known of a widget while the words of its line are read.

#include "engine/templates/template_build.h"
#include "engine/templates/template_values.h"
#include "engine/widgets/graphic.h"

#include <optional>

// How long one side of a widget is.
struct Side {
    enum class Kind { Fixed, Fill, Fit, Own } kind = Kind::Own;
    float length = 0;
};

// A widget while its words are read.
struct Making {
    const Element& element;
    Object& object;
    Widget& widget;
    Graphic* graphic;
    std::vector<NamedComponent>& named;
    const std::vector<int>& way;

    Vec2 low{0.5f, 0.5f}, high{0.5f, 0.5f}, position; // the part of the parent to which it is tied
    bool isRegion = false;                            // or a point
    std::optional<Vec2> pivot;
    Side across, down;
    float left = 0, right = 0, top = 0, bottom = 0;
    bool isAligned = false;

    // The component that a word speaks of; words that speak of one the widget lacks are mistakes.
    template<class T> T& part() {
        if (T* found = object.get<T>()) return *found;
        throw WrongValue("a " + element.kind + " has no such thing");
    }
    template<class T> T& partOrNew() {
        if (T* found = object.get<T>()) return *found;
        return *object.add<T>();
    }
};

// Does what a word says, or notes why it cannot.
void readWord(Making& making, const Word& word, Mistakes& mistakes);
