#include "engine/widgets/animator.h"

#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/scene/guard.h"
#include "engine/widgets/animator_states.h"
#include "engine/widgets/effect.h"
#include "engine/widgets/graphic.h"

#include <algorithm>
#include <cmath>

using Property = AnimatorStates::Property;
using Value = AnimatorStates::Value;

// One property of one widget that some state changes.
struct Animator::Changed {
    std::string path;
    Property property;
    Handle<Object> object;
    Value before;           // any state
    Vec2 offset{}, place{}; // of positions: what the states have added, and where that led

    void set(const Value& value);
};

static std::vector<Handle<Animator>> visibleOnes;

static void stepAnimators() {
    for (std::size_t i = 0; i < visibleOnes.size(); ++i)
        if (const Handle<Animator> animator = visibleOnes[i]; animator && animator->enabled)
            animator->step(animator->realTime ? Clock::realDelta() : Clock::gameDelta());
    std::erase_if(visibleOnes, [](const auto& animator) { return !animator; });
}

[[maybe_unused]] static const bool isInLoop = (Loop::add(Phase::Animation, stepAnimators), true);

static Value read(const Object& object, Property property) {
    const Image* image = object.get<Image>();
    const Graphic* graphic = object.get<Graphic>();
    switch (property) {
    case Property::Position:
        return {};
    case Property::Scale:
        return {object.scale, {}, {}};
    case Property::Turn:
        return {{object.rotation, 0}, {}, {}};
    case Property::Alpha:
        return {{alphaOf(object), 0}, {}, {}};
    case Property::Active:
        return {{float(object.active()), 0}, {}, {}};
    case Property::Color:
        return {{}, graphic ? graphic->color : white, {}};
    case Property::Sprite:
        return {{}, {}, image ? image->sprite : ""};
    case Property::Amount:
        return {{image ? image->amount : 1, 0}, {}, {}};
    }
    return {};
}

void Animator::Changed::set(const Value& value) {
    if (!object) return;
    Image* image = object->get<Image>();
    Graphic* graphic = object->get<Graphic>();
    switch (property) {
    case Property::Position: {
        // If it stands elsewhere than we left it, somebody else has placed it anew.
        const Vec2 now = object->position.xy(), own = now == place ? now - offset : now;
        offset = value.numbers;
        place = own + offset;
        object->position = {place.x, place.y, object->position.z};
        break;
    }
    case Property::Scale:
        object->scale = value.numbers;
        break;
    case Property::Turn:
        object->rotation = value.numbers.x;
        break;
    case Property::Alpha:
        setAlpha(*object, std::clamp(value.numbers.x, 0.f, 1.f));
        break;
    case Property::Active:
        object->setActive(value.numbers.x > 0);
        break;
    case Property::Color:
        if (graphic) graphic->color = value.color.withAlpha(graphic->alpha());
        break;
    case Property::Sprite:
        if (image) image->set(value.sprite);
        break;
    case Property::Amount:
        if (image) image->amount = value.numbers.x;
        break;
    }
}

void Animator::findChanged() {
    if (changedFor != this) {
        changedFor = this;
        changed = std::make_shared<std::vector<Changed>>();
        for (const auto& state : states->states)
            for (const auto& track : state.tracks)
                if (std::none_of(changed->begin(), changed->end(),
                        [&](const Changed& c) { return c.property == track.property && c.path == track.path; }))
                    changed->push_back({track.path, track.property, {}, {}});
    }
    for (Changed& one : *changed) {
        if (one.object) continue;
        one.object = one.path.empty() ? &object() : find(one.path);
        if (!one.object) continue;
        // Fading takes along what stands below.
        const bool isAlone = one.object->children().empty() && one.object->get<Graphic>();
        if (one.property == Property::Alpha && !isAlone && !one.object->get<Group>()) one.object->add<Group>();
        one.before = read(*one.object, one.property);
    }
}

void Animator::apply() const {
    const AnimatorStates::State* state = states->find(current);
    const float time = state->loops && state->seconds > 0 ? std::fmod(elapsed, state->seconds) : elapsed;
    for (const auto& track : state->tracks)
        for (Changed& one : *changed)
            if (one.property == track.property && one.path == track.path) one.set(track.valueAt(time));
}

void Animator::play(std::string_view name) {
    const AnimatorStates::State* state = states ? states->find(name) : nullptr;
    if (!state) return;
    current = name;
    elapsed = 0;
    isFresh = true;
    findChanged();
    for (Changed& one : *changed)
        if (std::none_of(state->tracks.begin(), state->tracks.end(),
                [&](const auto& track) { return one.property == track.property && one.path == track.path; }))
            one.set(one.before);
    apply();
}

bool Animator::has(std::string_view state) const { return states && states->find(state); }

float Animator::progress() const {
    const AnimatorStates::State* state = states ? states->find(current) : nullptr;
    if (!state) return 0;
    return state->seconds > 0 ? elapsed / state->seconds : 1;
}

void Animator::step(float seconds) {
    const AnimatorStates::State* state = states ? states->find(current) : nullptr;
    if (!state) return;
    const bool wasOver = !isFresh && progress() >= 1;
    const float before = std::floor(progress());
    if (!isFresh) elapsed += seconds;
    isFresh = false;
    if (wasOver && !state->loops) return;
    apply();
    if (progress() < 1 || (state->loops && std::floor(progress()) == before)) return;
    const std::string name = current;
    guarded(*this, "ended", [&] { ended(name); });
    if (!state->next.empty() && current == name && !isFresh) play(state->next);
}

void Animator::shown() {
    visibleOnes.push_back(this);
    if (states && !states->states.empty()) play(states->states.front().name);
}

void Animator::hidden() {
    for (auto& animator : visibleOnes)
        if (animator == this) animator = {};
}

void runInRealTime(Object& object, bool realTime) {
    for (Animator* animator : object.all<Animator>()) animator->realTime = realTime;
    for (Particles* particles : object.all<Particles>()) particles->realTime = realTime;
    for (Strip* strip : object.all<Strip>()) strip->realTime = realTime;
}
