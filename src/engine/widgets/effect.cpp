#include "engine/widgets/effect.h"

#include "engine/chance.h"
#include "engine/clock.h"

#include <algorithm>
#include <cmath>

static float pick(Particles::Range range) { return Chance::range(range.least, range.most); }

void Particles::restart() {
    particles.clear();
    age = due = 0;
    hasBegun = false;
}

void Particles::emit(const Box& box) {
    const float angle = pick(way) * 0.017453293f, fast = pick(speed);
    const Vec2 at{Chance::range(box.min.x, box.max.x), Chance::range(box.min.y, box.max.y)};
    particles.push_back({at, {fast * std::cos(angle), fast * std::sin(angle)}, 0, std::max(0.01f, pick(life)),
        pick(length), 0, pick(spin)});
}

void Particles::frame() {
    const float passed = realTime ? Clock::realDelta() : Clock::gameDelta();
    for (Particle& one : particles) {
        one.age += passed;
        one.speed += pull * passed;
        one.at += one.speed * passed;
        one.angle += one.spin * passed;
    }
    std::erase_if(particles, [](const Particle& one) { return one.age >= one.life; });

    if (!hasBegun) due = float(burst);
    hasBegun = true;
    if (age < seconds || loops) due += rate * std::min(passed, loops ? passed : seconds - age);
    age += passed;
    if (loops && age >= seconds) {
        age = std::fmod(age, std::max(seconds, 0.01f));
        due += float(burst);
    }
    if (due < 1) return;
    const Widget* widget = widgetOf(object());
    const Box box = widget ? widget->box() : Box{};
    // More than anybody can tell apart are a slip of the pen or a frame that took for ever.
    for (int count = std::min(int(due), 300); count > 0; --count) emit(box);
    due -= std::floor(due);
}

void Particles::draw(Painter& painter, const Placing& placing, const Box&, float alpha, bool grey) {
    if (particles.empty()) return;
    const Sprite& drawing = Sprites::get(sprite);
    const Vec2 shape = drawing.size / std::max(1.f, std::max(drawing.size.x, drawing.size.y));
    for (const Particle& one : particles) {
        const float p = one.age / one.life;
        const float fade = p <= fadesFrom ? 1 : (1 - p) / (1 - fadesFrom);
        const auto mix = [p](std::uint8_t a, std::uint8_t b) { return std::uint8_t(float(a) + float(b - a) * p); };
        const Color shown{mix(color.r, colorAtEnd.r), mix(color.g, colorAtEnd.g), mix(color.b, colorAtEnd.b), 255};
        const Vec2 half = shape * (one.length * (1 + (growsTo - 1) * p) / 2);
        painter.sprite(drawing, placing * Placing::of(one.at, one.angle, {1, 1}), {-half, half},
            {shown.withAlpha(this->alpha() * alpha * fade), grey});
    }
}

void Strip::shown() {
    restart();
    if (Image* image = object().get<Image>()) image->frame = 0;
}

void Strip::frame() {
    Image* image = object().get<Image>();
    if (!image || image->sprite.empty()) return;
    const int count = std::max(1, Sprites::get(image->sprite).frames), before = int(age * framesPerSecond);
    age += realTime ? Clock::realDelta() : Clock::gameDelta();
    const int now = int(age * framesPerSecond);
    image->frame = loops ? now % count : std::min(now, count - 1);
    if (loops ? now / count > before / count : before < count && now >= count) ended();
}
