#pragma once

#include "engine/scene/object.h"

#include <functional>
#include <memory>

enum class Ease {
    Linear,
    QuadIn,
    QuadOut,
    QuadInOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    QuartIn,
    QuartOut,
    QuartInOut,
    SineIn,
    SineOut,
    SineInOut,
    BackIn,
    BackOut,
    BackInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
};
float eased(Ease ease, float progress); // 0 to 0, 1 to 1

// A change over time that belongs to an object and dies with it: `tweenMove(card, {0, 40}, 0.3f).ease(Ease::BackOut)`.
//
// Game time unless told real time. It takes its first step in the frame in which it is made.
class Tween {
public:
    Tween& ease(Ease ease);
    Tween& delay(float seconds);
    Tween& repeat(int times);   // plays so often in all; -1: for ever
    Tween& toAndFro(int times); // the same, every second time backwards
    Tween& realTime();
    Tween& onBegin(std::function<void()> begin); // when the delay is over, before the first step
    Tween& onStep(std::function<void()> step);
    Tween& onEnd(std::function<void()> end); // not called when stopped

    bool running() const;
    void stop();   // stays where it is
    void finish(); // jumps to its end and ends

    struct State;

private:
    friend Tween tween(Object& owner, float from, float to, float seconds, std::function<void(float)> apply);
    std::shared_ptr<State> state;
};

// The general form: `apply` gets each value on the way.
Tween tween(Object& owner, float from, float to, float seconds, std::function<void(float)> apply);
Tween tweenMove(Object& object, Vec2 to, float seconds); // from where it is when the delay is over
Tween tweenScale(Object& object, Vec2 to, float seconds);
Tween tweenTurn(Object& object, float degrees, float seconds);

void stopTweens(const Object& owner);

void stepTweens(); // the frame calls it
