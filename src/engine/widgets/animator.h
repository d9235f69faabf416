#pragma once

#include "engine/scene/action.h"
#include "engine/scene/object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct AnimatorStates;

// Named states of an object, written in its template: keys for position, scale, rotation, alpha, colour, active flag
// and sprite of the widgets below it. The default state restarts whenever the object is shown.
//
// Positions count from where the widget stands otherwise, so that layouts and code may go on moving it. What a state
// does not mention goes back to how it was before any state began.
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
    void hidden() override;

private:
    struct Changed;
    void findChanged();
    void apply() const;

    std::string current;
    float elapsed = 0;
    bool isFresh = false; // the first frame shows the first keys, however long the frame before it took
    std::shared_ptr<std::vector<Changed>> changed;
    const Animator* changedFor = nullptr; // a copy looks for its own
};

// All animators and effects of an object and below run on in real time, also while the game pauses.
void runInRealTime(Object& object, bool realTime = true);
