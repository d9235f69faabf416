#pragma once

#include "engine/scene/action.h"
#include "engine/scene/object.h"

#include <memory>
#include <string>
#include <string_view>

struct AnimatorStates;

// Named states of an object, written in its template: keys for position, scale, rotation, alpha, colour, active flag
// and sprite of the widgets below it. The default state restarts whenever the object is shown.
class Animator : public Copied<Animator> {
public:
    std::shared_ptr<const AnimatorStates> states;
    bool realTime = false;

    void play(std::string_view state); // from its start; an unknown state is ignored
    bool has(std::string_view state) const;
    const std::string& state() const { return current; }
    float progress() const;    // of the current state: 1 is its end, 2 the end of its second round
    Action<std::string> ended; // with the state's name, each time one comes to its end

    void step(float seconds);

protected:
    void shown() override;

private:
    std::string current;
    float elapsed = 0;
};

// All animators and effects of an object and below run on in real time, also while the game pauses.
void runInRealTime(Object& object, bool realTime = true);
