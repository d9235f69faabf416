#include "engine/widgets/pointer.h"

#include "engine/clock.h"
#include "engine/scene/guard.h"
#include "engine/scene/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/graphic.h"

#include <cmath>
#include <map>
#include <typeinfo>
#include <utility>

namespace {

// So far a finger may tremble without dragging: about a millimetre and a half on a phone.
constexpr float tremble = 24;

struct Finger {
    Pointer pointer;
    Handle<Object> over, pressed, dragging; // who has heard of it
    Handle<Object> origin;                  // the graphic on which it came down
    bool isDown = false;
};

std::map<int, Finger> fingers;

// Taps that follow one another quickly at one place.
struct {
    Handle<Object> first; // what the first one hit
    bool isHeard = false; // a tap that nobody hears opens nothing
    Vec2 at;
    double begun = -1, last = -1;
} quickTaps;

bool ends(TouchEvent event) {
    return event == TouchEvent::Release || event == TouchEvent::Leave || event == TouchEvent::DragEnd;
}

// Whether anybody heard it. Handlers may hide or destroy whatever they like, the other listeners too.
bool tell(const Handle<Object>& object, TouchEvent event, const Pointer& pointer) {
    if (!object || !object->visible()) return false;
    std::vector<Handle<Touch>> listeners;
    for (const auto& part : object->components()) {
        auto* touch = dynamic_cast<Touch*>(part.get());
        if (touch && touch->deaf() && !ends(event)) return false;
        if (touch && touch->enabled) listeners.push_back(touch);
    }
    for (const auto& touch : listeners)
        if (touch) guarded(*touch, "touch", [&] { touch->hear(event, pointer); });
    return true;
}

// The nearest object, from here up, with a listener for which `takes` holds.
template<class Takes> Object* nearest(Object* from, Takes&& takes) {
    for (Object* object = from; object; object = object->parent())
        for (const auto& part : object->components())
            if (auto* touch = dynamic_cast<Touch*>(part.get()); touch && touch->enabled && takes(*touch)) return object;
    return nullptr;
}

void hoverOver(Finger& finger, Object* object) {
    if (finger.over == object) return;
    const Handle<Object> before = std::exchange(finger.over, object);
    tell(before, TouchEvent::Leave, finger.pointer);
    if (!tell(finger.over, TouchEvent::Enter, finger.pointer)) finger.over = {};
}

void move(Finger& finger, Vec2 at) {
    finger.pointer.moved = at - finger.pointer.at;
    finger.pointer.at = at;
    finger.pointer.target = hit(at);
    hoverOver(finger, tapListener(finger.pointer.target));
}

// A drag takes the finger away from what was pressed, as when a list moves under it.
void tryToDrag(Finger& finger) {
    const Vec2 way = finger.pointer.at - finger.pointer.pressedAt;
    if (way.x * way.x + way.y * way.y < tremble * tremble) return;
    finger.dragging = nearest(finger.origin.get(), [&](const Touch& touch) { return touch.takesDrag(way); });
    if (!finger.dragging) return;
    if (finger.pressed != finger.dragging) tell(std::exchange(finger.pressed, {}), TouchEvent::Release, finger.pointer);
    if (!tell(finger.dragging, TouchEvent::DragBegin, finger.pointer)) finger.dragging = {};
}

// Notes a tap, and tells whether it counts. Whoever taps on in haste means what he saw when he began, not what lay
// under a reward that he tapped away, nor a panel that has opened under his finger: he would buy unseen. After 0.8 s he
// does, or a row of windows could not be tapped away.
bool counts(const Handle<Object>& hit, bool isHeard, Vec2 at) {
    const double now = Clock::sinceStart();
    const bool goesOn = now < std::exchange(quickTaps.last, now) + 0.35 && now < quickTaps.begun + 0.8 &&
        std::hypot(at.x - quickTaps.at.x, at.y - quickTaps.at.y) < 120;
    const bool hasGone = !hit || !quickTaps.first || !quickTaps.first->visible();
    const auto isNew = [&] { return hit != quickTaps.first && hit->visibleSince() >= quickTaps.begun; };
    if (goesOn && (hasGone || (quickTaps.isHeard && (!isHeard || isNew())))) return false;
    quickTaps = {hit, isHeard, at, hit ? now : -1, now};
    return true;
}

// Who hears a tap, else the whole window: a part of it that nobody listens to may go by itself.
Object* tapped(Object* pressed, Object* target) {
    const Canvas* window = pressed || !target ? nullptr : target->inParents<Canvas>();
    return window ? &window->object() : pressed;
}

void lift(Finger& finger, bool mayClick) {
    finger.isDown = false;
    finger.origin = {};
    const Handle<Object> pressed = std::exchange(finger.pressed, {});
    const Handle<Object> dragging = std::exchange(finger.dragging, {});
    const Pointer pointer = finger.pointer;
    const bool isTap =
        mayClick && !dragging && counts(tapped(pressed.get(), pointer.target), bool(pressed), pointer.at);
    const bool clicks = isTap && pressed && tapListener(pointer.target) == pressed.get();
    tell(pressed, TouchEvent::Release, pointer);
    tell(dragging, TouchEvent::DragEnd, pointer);
    if (clicks) tell(pressed, TouchEvent::Click, pointer);
    if (pointer.id != mousePointer || !mayClick) hoverOver(finger, nullptr);
}

// A press beside the field that is being edited ends the editing.
void leaveFieldUnless(const Object* pressed) {
    InputField* field = InputField::edited();
    if (!field) return;
    const Object& own = field->object();
    if (!pressed || (pressed != &own && !pressed->isBelow(own))) field->leave();
}

bool stopsMovement(const Object* pressed) {
    bool stops = false;
    for (const Object* object = pressed; object; object = object->parent())
        for (const auto& part : object->components())
            if (auto* touch = dynamic_cast<Touch*>(part.get())) stops |= touch->held();
    return stops;
}

bool letsThrough(const Widget& widget, const Box& box, Vec2 inside) {
    const Widget::Parts& parts = widget.parts();
    if (parts.group && !parts.group->takesHits) return false;
    return !parts.clip || Box{box.min + parts.clip->inset, box.max - parts.clip->inset}.holds(inside);
}

// Children are drawn over their parent, later ones over earlier ones. Box and placing are the object's own, or those of
// its nearest ancestor that has a rectangle.
Object* topmost(Object& object, const Widget* widget, const Box& box, const Placing& placing, Vec2 point) {
    const Vec2 inside = placing.inverse()(point);
    if (widget && !letsThrough(*widget, box, inside)) return nullptr;
    const auto& children = object.children();
    for (std::size_t i = children.size(); i-- > 0;) {
        Object& child = *children[i];
        if (!child.active()) continue;
        const Widget* own = widgetOf(child);
        if (own && own->parts().canvas) continue; // it has its own place in the order
        Object* found = own ? topmost(child, own, own->boxWithin(box), placing * own->placingWithin(box), point)
                            : topmost(child, nullptr, box, placing, point);
        if (found) return found;
    }
    for (const Graphic* graphic = widget ? widget->parts().graphic : nullptr; graphic;
         graphic = graphic->nextOnWidget())
        if (graphic->enabled && graphic->drawn && graphic->takesHits) return box.holds(inside) ? &object : nullptr;
    return nullptr;
}

// Clips and groups around a canvas hold for it too.
bool reaches(const Canvas& canvas, Vec2 point) {
    for (const Object* outer = canvas.object().parent(); outer; outer = outer->parent())
        if (const Widget* widget = widgetOf(*outer))
            if (!letsThrough(*widget, widget->box(), widget->placing().inverse()(point))) return false;
    return canvas.takesHits;
}

}

void Touch::hear(TouchEvent event, const Pointer& pointer) {
    static constexpr Action<const Pointer&> Touch::*handlers[] = {&Touch::pressed, &Touch::released, &Touch::clicked,
        &Touch::entered, &Touch::left, &Touch::dragBegan, &Touch::dragged, &Touch::dragEnded};
    (this->*handlers[int(event)])(pointer);
}

bool Touch::takesTaps() const { return pressed || released || clicked || entered || left; }
bool Touch::takesDrag(Vec2) const { return dragBegan || dragged || dragEnded; }
bool Touch::turn(float) { return false; }

void Touch::hidden() {
    for (auto& [id, finger] : fingers)
        for (Handle<Object>* listener : {&finger.over, &finger.pressed, &finger.dragging})
            if (*listener == &object()) *listener = {};
}

Object* hit(Vec2 canvasPoint) {
    const auto canvases = canvasesInOrder();
    for (std::size_t i = canvases.size(); i-- > 0;) {
        Object& object = canvases[i]->object();
        const Widget* widget = widgetOf(object);
        if (!widget || !reaches(*canvases[i], canvasPoint)) continue;
        if (Object* found = topmost(object, widget, widget->box(), widget->placing(), canvasPoint)) return found;
    }
    return nullptr;
}

Object* tapListener(Object* target) {
    return nearest(target, [](const Touch& touch) { return touch.takesTaps(); });
}

void pointerDown(int id, Vec2 at) {
    Finger& finger = fingers[id];
    if (finger.isDown) pointerLost(id);
    finger.pointer = {id, at, at, {}, nullptr};
    finger.isDown = true;
    move(finger, at);
    finger.origin = finger.pointer.target;
    leaveFieldUnless(finger.origin.get());
    if (stopsMovement(finger.origin.get())) return;
    finger.pressed = tapListener(finger.origin.get());
    if (!tell(finger.pressed, TouchEvent::Press, finger.pointer)) finger.pressed = {};
}

void pointerMove(int id, Vec2 at) {
    Finger& finger = fingers[id];
    finger.pointer.id = id;
    move(finger, at);
    if (!finger.isDown) return;
    if (!finger.dragging && !(finger.origin && finger.origin->visible())) {
        // What it lay on has gone. It may drag what has come to light, but presses nothing there.
        finger.origin = finger.pointer.target;
        finger.pointer.pressedAt = at;
    }
    if (!finger.dragging) return tryToDrag(finger);
    tell(finger.dragging, TouchEvent::Drag, finger.pointer);
}

void pointerUp(int id, Vec2 at) {
    Finger& finger = fingers[id];
    if (!finger.isDown) return;
    move(finger, at);
    lift(finger, true);
}

void pointerLost(int id) {
    if (Finger& finger = fingers[id]; finger.isDown) lift(finger, false);
}

void wheel(Vec2 at, float lines) {
    nearest(hit(at), [&](Touch& touch) { return touch.turn(lines); });
}

bool pressBack() {
    if (InputField* field = InputField::edited()) return field->leave(), true;
    BackKey* top = nullptr;
    int topOrder = 0;
    for (BackKey* key : Scenes::all<BackKey>()) {
        if (!key->object().visible() || !key->enabled || !key->pressed) continue;
        const Canvas* canvas = key->object().inParents<Canvas>();
        const int order = canvas ? canvas->order : 0;
        if (top && order < topOrder) continue;
        top = key;
        topOrder = order;
    }
    if (!top) return false;
    guarded(*top, "back key", [&] { top->pressed(); });
    return true;
}
