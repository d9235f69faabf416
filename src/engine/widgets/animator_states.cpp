#include "engine/widgets/animator_states.h"

#include "engine/split.h"
#include "engine/templates/template_values.h"

#include <algorithm>
#include <map>
#include <optional>

using Property = AnimatorStates::Property;

const AnimatorStates::State* AnimatorStates::find(std::string_view name) const {
    for (const State& state : states)
        if (state.name == name) return &state;
    return nullptr;
}

AnimatorStates::Value AnimatorStates::Track::valueAt(float seconds) const {
    const auto after = std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.at > seconds; });
    if (after == keys.begin()) return keys.front().value;
    const Key& from = *(after - 1);
    // On, off and pictures change at their key, not on the way to it.
    if (after == keys.end() || property == Property::Active || property == Property::Sprite) return from.value;
    const float p = eased(ease, (seconds - from.at) / (after->at - from.at));
    const auto mix = [p](std::uint8_t a, std::uint8_t b) {
        return std::uint8_t(std::clamp(float(a) + float(b - a) * p, 0.f, 255.f) + 0.5f);
    };
    const Value &a = from.value, &b = after->value;
    return {a.numbers + (b.numbers - a.numbers) * p,
        {mix(a.color.r, b.color.r), mix(a.color.g, b.color.g), mix(a.color.b, b.color.b), mix(a.color.a, b.color.a)},
        {}};
}

namespace {

const std::map<std::string_view, Property> properties{{"pos", Property::Position}, {"scale", Property::Scale},
    {"turn", Property::Turn}, {"alpha", Property::Alpha}, {"color", Property::Color}, {"active", Property::Active},
    {"sprite", Property::Sprite}, {"amount", Property::Amount}};

AnimatorStates::Value readValue(Property property, std::string_view text) {
    switch (property) {
    case Property::Color:
        return {{}, readColor(text), {}};
    case Property::Active:
        return {{float(readChoice(text, {"no", "yes"})), 0}, {}, {}};
    case Property::Sprite:
        return {{}, {}, std::string(text)};
    case Property::Position:
    case Property::Scale:
        return {readPair(text), {}, {}};
    default:
        return {{readNumber(text), 0}, {}, {}};
    }
}

// When a line begins, how long it takes and how it moves; a line below a state starts from what the state says.
struct Timing {
    float delay = 0, seconds = 0;
    Ease ease = Ease::Linear;
};

// "0@0.1>1.2>1@0.5": values in order, some with their moment; the others lie evenly between these.
std::vector<AnimatorStates::Key> readKeys(Property property, std::string_view text, const Timing& timing) {
    std::vector<AnimatorStates::Key> keys;
    std::vector<std::optional<float>> moments;
    for (std::string_view part : split(text, ">")) {
        const std::size_t mark = part.find('@');
        moments.push_back(std::nullopt);
        if (mark != part.npos) moments.back() = readNumber(part.substr(mark + 1));
        keys.push_back({0, readValue(property, part.substr(0, mark))});
    }
    if (!moments.front()) moments.front() = 0;
    if (!moments.back()) moments.back() = std::max(timing.seconds, *moments.front());
    std::size_t known = 0;
    for (std::size_t i = 0; i < keys.size(); ++i) {
        if (!moments[i]) continue;
        for (std::size_t k = known; k <= i; ++k) {
            const float share = i == known ? 1 : float(k - known) / float(i - known);
            keys[k].at = timing.delay + *moments[known] + (*moments[i] - *moments[known]) * share;
        }
        if (*moments[i] < *moments[known])
            throw WrongValue("the moments of \"" + std::string(text) + "\" go backwards");
        known = i;
    }
    return keys;
}

void readTiming(const std::vector<Word>& words, Timing& timing) {
    for (const Word& word : words) {
        if (word.key == "secs") timing.seconds = readNumber(word.value);
        if (word.key == "delay") timing.delay = readNumber(word.value);
        if (word.key == "ease") timing.ease = readEase(word.value);
    }
}

void readTracks(AnimatorStates::State& state, const TemplateLine& line, std::size_t firstWord, const std::string& path,
    Timing timing, Mistakes& mistakes) {
    try {
        readTiming(line.words, timing);
    } catch (const WrongValue& wrong) {
        return mistakes.add(line.place, wrong.what());
    }
    for (std::size_t i = firstWord; i < line.words.size(); ++i) {
        const Word& word = line.words[i];
        if (word.key == "secs" || word.key == "delay" || word.key == "ease") continue;
        if (word.isBare() && word.value == "loop") {
            state.loops = true;
            continue;
        }
        if (word.key == "next") {
            state.next = word.value;
            continue;
        }
        const auto property = properties.find(word.key);
        if (property == properties.end()) {
            mistakes.add(word.place, "a state cannot change " + (word.key.empty() ? word.value : word.key));
            continue;
        }
        try {
            const auto keys = readKeys(property->second, word.value, timing);
            state.seconds = std::max(state.seconds, keys.back().at);
            state.tracks.push_back({path, property->second, keys, timing.ease});
        } catch (const WrongValue& wrong) {
            mistakes.add(word.place, wrong.what());
        }
    }
    state.seconds = std::max(state.seconds, timing.delay + timing.seconds);
    for (const TemplateLine& child : line.below) {
        const std::string& target = child.words[0].value;
        readTracks(state, child, 1, target == "." ? "" : target, timing, mistakes);
    }
}

}

std::shared_ptr<const AnimatorStates> readStates(const std::vector<TemplateLine>& lines, Mistakes& mistakes) {
    auto made = std::make_shared<AnimatorStates>();
    for (const TemplateLine& line : lines) {
        AnimatorStates::State state;
        state.name = line.words[1].value;
        readTracks(state, line, 2, "", {}, mistakes);
        made->states.push_back(std::move(state));
    }
    for (std::size_t i = 0; i < lines.size(); ++i)
        if (const std::string& next = made->states[i].next; !next.empty() && !made->find(next))
            mistakes.add(lines[i].place, "there is no state " + next);
    return made;
}
