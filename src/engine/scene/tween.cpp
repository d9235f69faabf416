/*
 * Runs values from a start to an end over time and hands each one to a function. `tween` makes a
 * shared state and puts it in one list; the `Tween` handed back points to the same state, so its
 * settings still count after it is listed. `stepTweens` advances each state by game or real time,
 * and `advance` turns the elapsed time into progress, which `show` eases and applies. Stopping
 * only marks a state as over; the end of the next `stepTweens` removes it.
 */
#include "engine/scene/tween.h"

#include "engine/clock.h"
#include "engine/scene/guard.h"

#include <algorithm>
#include <cmath>
#include <numbers>

static float easedIn(int shape, float p) {
    constexpr float overshoot = 1.70158f;
    switch (shape) {
    case 0:
        return p * p;
    case 1:
        return p * p * p;
    case 2:
        return p * p * p * p;
    case 3:
        return 1 - std::cos(p * std::numbers::pi_v<float> / 2);
    case 4:
        return p * p * ((overshoot + 1) * p - overshoot);
    }
    // A ball that drops and bounces three times, told backwards.
    float q = 1 - p;
    // 7.5625 is 2.75 squared, so the first arc reaches exactly 1 at q = 1 / 2.75, where the next
    // begins. For p = 0.5, q is 0.5 and falls in the second arc: it shifts to about -0.045, and
    // the result is 1 - (0.0156 + 0.75) = 0.234.
    constexpr float step = 2.75f, lift = 7.5625f;
    if (q < 1 / step) return 1 - lift * q * q;
    if (q < 2 / step) return q -= 1.5f / step, 1 - (lift * q * q + 0.75f);
    if (q < 2.5f / step) return q -= 2.25f / step, 1 - (lift * q * q + 0.9375f);
    return q -= 2.625f / step, 1 - (lift * q * q + 0.984375f);
}

float eased(Ease ease, float p) {
    if (ease == Ease::Linear) return p;
    // Leans on the order of `Ease`: after Linear come groups of three, In, Out and InOut, in the
    // order of the cases in `easedIn`. CubicOut is 5, so place is 4, shape 1 and way 1; at p = 0.5
    // it gives 1 - 0.125 = 0.875.
    const int place = int(ease) - 1, shape = place / 3, way = place % 3;
    if (way == 0) return easedIn(shape, p);
    if (way == 1) return 1 - easedIn(shape, 1 - p);
    return p < 0.5f ? easedIn(shape, 2 * p) / 2 : 1 - easedIn(shape, 2 - 2 * p) / 2;
}

struct Tween::State {
    Handle<Object> owner;
    std::function<void()> begin; // reads the start value when the delay is over
    std::function<void(float)> apply;
    float seconds = 0, delay = 0;
    int times = 1;
    Ease ease = Ease::Linear;
    bool swings = false, real = false, begun = false, over = false;
    double elapsed = 0;
    std::function<void()> step, end;

    void show(float progress) {
        // `finish` may come here while the delay still runs, so the start value is read here and
        // not where the delay ends.
        if (!begun && begin) begin();
        begun = true;
        apply(eased(ease, progress));
        if (step) step();
    }

    // Swinging twice ends back at the start, 0; swinging three times ends at 1.
    float lastValue() const { return swings && times % 2 == 0 ? 0.f : 1.f; }

    void advance(double delta) {
        elapsed += delta;
        const double played = elapsed - delay;
        if (played < 0) return;
        // With seconds 0.5, delay 0.2 and elapsed 0.9, 0.7 is played and rounds is 1.4: the second
        // round at 0.4, or 0.6 when it swings. Without a length, a counted tween is over at once
        // and an endless one stays at progress 0.
        const double rounds = seconds > 0 ? played / seconds : times < 0 ? 0 : times;
        if (times >= 0 && rounds >= times) {
            // Set before the callbacks, so that `running` already says no inside them and a
            // `finish` called there does nothing.
            over = true;
            show(lastValue());
            if (end) end();
            return;
        }
        const double whole = std::floor(rounds);
        const float progress = float(rounds - whole);
        show(swings && std::fmod(whole, 2) == 1 ? 1 - progress : progress);
    }
};

static std::vector<std::shared_ptr<Tween::State>> tweens;

void stepTweens() {
    // Steps may start and stop others: the list only grows here, and new ones take their first step at once. It has no
    // length, or one that starts itself again would never let a long frame end.
    const std::size_t old = tweens.size();
    for (std::size_t i = 0; i < tweens.size(); ++i) {
        // A copy of the pointer: a callback may add tweens and move the list, and the state must
        // outlive its own step.
        const auto state = tweens[i];
        if (state->over) continue;
        if (!state->owner) {
            state->over = true;
            continue;
        }
        try {
            state->advance(i >= old ? 0 : state->real ? Clock::realDelta() : Clock::gameDelta());
        } catch (...) {
            // A callback that throws ends its own tween only; the others still get their step.
            state->over = true;
            logFailure(state->owner ? state->owner->path() : "an object that is gone", "tween");
        }
    }
    std::erase_if(tweens, [](const auto& state) { return state->over; });
}

Tween tween(Object& owner, float from, float to, float seconds, std::function<void(float)> apply) {
    Tween made;
    made.state = std::make_shared<Tween::State>();
    made.state->owner = &owner;
    made.state->seconds = seconds;
    made.state->apply = [from, to, apply = std::move(apply)](float p) { apply(from + (to - from) * p); };
    tweens.push_back(made.state);
    return made;
}

// A tween between two points, the first of which is read when it begins.
template<class Read, class Write>
static Tween tweenPoint(Object& object, Vec2 to, float seconds, Read read, Write write) {
    // Shared by both functions below: the one for the beginning fills it, the one for each step
    // reads it.
    auto from = std::make_shared<Vec2>();
    Tween made =
        tween(object, 0, 1, seconds, [&object, from, to, write](float p) { write(object, *from + (to - *from) * p); });
    made.onBegin([&object, from, read] { *from = read(object); });
    return made;
}

Tween tweenMove(Object& object, Vec2 to, float seconds) {
    return tweenPoint(
        object, to, seconds, [](Object& o) { return o.position.xy(); },
        [](Object& o, Vec2 at) {
            o.position = {at.x, at.y, o.position.z};
        });
}

Tween tweenScale(Object& object, Vec2 to, float seconds) {
    return tweenPoint(
        object, to, seconds, [](Object& o) { return o.scale; }, [](Object& o, Vec2 scale) { o.scale = scale; });
}

Tween tweenTurn(Object& object, float degrees, float seconds) {
    // The angle travels as the x of a point, so that turning can use the same path as moving; y
    // stays 0.
    return tweenPoint(
        object, {degrees, 0}, seconds,
        [](Object& o) {
            return Vec2{o.rotation, 0};
        },
        [](Object& o, Vec2 turn) { o.rotation = turn.x; });
}

Tween& Tween::ease(Ease ease) { return state->ease = ease, *this; }
Tween& Tween::delay(float seconds) { return state->delay = seconds, *this; }
Tween& Tween::repeat(int times) { return state->times = times, *this; }
Tween& Tween::toAndFro(int times) { return state->times = times, state->swings = true, *this; }
Tween& Tween::realTime() { return state->real = true, *this; }
Tween& Tween::onBegin(std::function<void()> begin) { return state->begin = std::move(begin), *this; }
Tween& Tween::onStep(std::function<void()> step) { return state->step = std::move(step), *this; }
Tween& Tween::onEnd(std::function<void()> end) { return state->end = std::move(end), *this; }

bool Tween::running() const { return state && !state->over && state->owner; }

void Tween::stop() {
    if (state) state->over = true;
}

void Tween::finish() {
    if (!running()) return;
    state->over = true;
    state->show(state->lastValue());
    if (state->end) state->end();
}

void stopTweens(const Object& owner) {
    // Only marks them, so this may be called from within a step without disturbing the loop over
    // the list.
    for (const auto& state : tweens)
        if (state->owner == &owner) state->over = true;
}
