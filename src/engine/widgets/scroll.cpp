// The view that scrolls: dragging, gliding, and springing back from its ends.

#include "engine/clock.h"
#include "engine/widgets/controls.h"

#include <algorithm>
#include <cmath>

static constexpr float give = 0.4f;      // of the finger's way beyond an end
static constexpr float slowing = 0.135f; // what is left of the speed after a second
static constexpr float spring = 16;      // how hard a soft end pulls back
static constexpr float wheelStep = 180;

static Vec2 within(Vec2 at, Vec2 room) { return {std::clamp(at.x, 0.f, room.x), std::clamp(at.y, 0.f, room.y)}; }

// Scales what lies beyond the ends.
static Vec2 stretched(Vec2 at, Vec2 room, float factor) {
    const Vec2 end = within(at, room);
    return end + (at - end) * factor;
}

// One axis without a finger: it runs out, and comes back from beyond an end.
static void runOn(float& at, float& speed, float room, float seconds) {
    const float end = std::clamp(at, 0.f, room);
    if (at == end) {
        at += speed * seconds;
        speed *= std::pow(slowing, seconds);
        if (std::abs(speed) < 10) speed = 0;
        return;
    }
    const float away = at - end, push = (speed + spring * away) * seconds, fade = std::exp(-spring * seconds);
    at = end + (away + push) * fade;
    speed = (speed - spring * push) * fade;
    if (std::abs(at - end) > 0.5f || std::abs(speed) > 20) return;
    at = end;
    speed = 0;
}

ScrollView::State ScrollView::state() const {
    State now;
    const Object* content = object().find(contentPath);
    if (!content) return now;
    now.view = widgetOf(*content->parent());
    now.content = widgetOf(*content);
    if (!now.view || !now.content) return {};
    const Box window = now.view->box(), inside = now.content->box();
    const Vec2 place = now.content->localPosition();
    now.at = {window.min.x - inside.min.x - place.x, inside.max.y + place.y - window.max.y};
    const Vec2 rest = inside.size() - window.size();
    now.room = {std::max(rest.x, 0.f), std::max(rest.y, 0.f)};
    return now;
}

Vec2 ScrollView::position() const {
    const State now = state();
    const Vec2 at = within(now.at, now.room);
    return {now.room.x > 0 ? at.x / now.room.x : 0, now.room.y > 0 ? 1 - at.y / now.room.y : 1};
}

void ScrollView::place(Vec2 at) {
    const State now = state();
    if (!now.content || at == now.at) return;
    now.content->setLocalPosition(now.content->localPosition() + Vec2{now.at.x - at.x, at.y - now.at.y});
    tell(at);
}

void ScrollView::tell(Vec2 at) {
    if (std::exchange(told, at) != at) moved(position());
}

void ScrollView::stop() {
    motion.speed = {};
    motion.seconds = 0;
}

void ScrollView::glide(Vec2 to, float seconds) {
    stop();
    const State now = state();
    to = within(to, now.room);
    if (seconds <= 0 || !object().visible()) return place(to);
    motion.from = now.at;
    motion.to = to;
    motion.elapsed = 0;
    motion.seconds = seconds;
}

void ScrollView::glideTo(Vec2 position, float seconds) {
    const Vec2 room = state().room;
    glide({position.x * room.x, (1 - position.y) * room.y}, seconds);
}

void ScrollView::scrollTo(Object& item, float seconds) {
    const State now = state();
    const Widget* widget = widgetOf(item);
    if (!now.content || !widget) return;
    const Placing toView = now.view->placing().inverse() * widget->placing();
    const Box window = now.view->box(), own = widget->box();
    const Box box{toView(own.min), toView(own.max)};
    Vec2 to = now.at;
    if (box.min.x < window.min.x || box.size().x > window.size().x)
        to.x -= window.min.x - box.min.x;
    else
        to.x += std::max(box.max.x - window.max.x, 0.f);
    if (box.max.y > window.max.y || box.size().y > window.size().y)
        to.y -= box.max.y - window.max.y;
    else
        to.y += std::max(window.min.y - box.min.y, 0.f);
    glide(to, seconds);
}

void ScrollView::hear(TouchEvent event, const Pointer& pointer) {
    if (event == TouchEvent::DragBegin && motion.finger < 0) {
        stop();
        motion.finger = pointer.id;
    } else if (event == TouchEvent::Drag && motion.finger == pointer.id) {
        const State now = state();
        if (now.view) {
            const Placing toView = now.view->placing().inverse();
            const Vec2 way = toView(pointer.at) - toView(pointer.at - pointer.moved);
            const Vec2 step{horizontal ? -way.x : 0, vertical ? way.y : 0};
            place(stretched(stretched(now.at, now.room, 1 / give) + step, now.room, give));
        }
    } else if (event == TouchEvent::DragEnd && motion.finger == pointer.id) {
        motion.finger = -1;
    }
    Touch::hear(event, pointer);
}

bool ScrollView::takesDrag(Vec2 way) const {
    return (std::abs(way.x) > std::abs(way.y) ? horizontal : vertical) || Touch::takesDrag(way);
}

bool ScrollView::held() {
    const bool wasRunning = std::abs(motion.speed.x) + std::abs(motion.speed.y) > 200;
    stop();
    return wasRunning;
}

bool ScrollView::turn(float lines) {
    const State now = state();
    Vec2 to = motion.seconds > 0 ? motion.to : now.at;
    float& along = vertical && now.room.y > 0 ? to.y : to.x;
    if (&along == &to.x && (!horizontal || now.room.x <= 0)) return false;
    along -= lines * wheelStep;
    glide(to, 0.12f);
    return true;
}

void ScrollView::frame() {
    const float seconds = Clock::realDelta();
    const State now = state();
    if (!now.content || seconds <= 0) return;
    Vec2 at = now.at;
    if (motion.finger >= 0) {
        const Vec2 speed = (at - motion.lastAt) / seconds;
        motion.speed = motion.speed + (speed - motion.speed) * std::min(1.f, seconds * 15);
    } else if (motion.seconds > 0) {
        motion.elapsed += seconds;
        const float part = std::min(motion.elapsed / motion.seconds, 1.f);
        at = motion.from + (motion.to - motion.from) * eased(Ease::QuadOut, part);
        if (part >= 1) motion.seconds = 0;
    } else if (now.room != motion.lastRoom) {
        at = within(at, now.room); // it was filled anew
    } else {
        runOn(at.x, motion.speed.x, now.room.x, seconds);
        runOn(at.y, motion.speed.y, now.room.y, seconds);
    }
    place(at);
    tell(at);
    motion.lastAt = at;
    motion.lastRoom = now.room;
}

void ScrollView::hidden() {
    Touch::hidden();
    const bool glides = motion.seconds > 0;
    const Vec2 to = glides ? motion.to : state().at;
    motion = {};
    glide(to, 0);
}
