#pragma once

#include "engine/draw/color.h"
#include "engine/scene/tween.h"
#include "engine/templates/template_text.h"
#include "engine/vec.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What the states of an animator change, and when.
struct AnimatorStates {
    enum class Property { Position, Scale, Turn, Alpha, Color, Active, Sprite, Amount };

    struct Value {
        Vec2 numbers; // also a turn, an alpha, an amount, or 1 for active
        ::Color color;
        std::string sprite;
    };
    struct Key {
        float at; // seconds
        Value value;
    };
    struct Track {
        std::string path; // of the widget, from the animator's; empty: its own
        Property property;
        std::vector<Key> keys; // in order of time, at least one
        Ease ease;             // from each key to the next

        Value valueAt(float seconds) const;
    };
    struct State {
        std::string name;
        float seconds = 0;
        bool loops = false;
        std::string next; // follows when it has come to its end
        std::vector<Track> tracks;
    };

    std::vector<State> states; // the first one is the default
    const State* find(std::string_view name) const;
};

// From the `state` lines of a template.
std::shared_ptr<const AnimatorStates> readStates(const std::vector<TemplateLine>& lines, Mistakes& mistakes);
