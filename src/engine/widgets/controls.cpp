#include "engine/widgets/controls.h"

#include <algorithm>
#include <cmath>

void Button::setInteractable(bool interactable) {
    if (isInteractable == interactable) return;
    isInteractable = interactable;
    setGrey(object(), !interactable);
}

void Button::hear(TouchEvent event, const Pointer& pointer) {
    if (event == TouchEvent::Release) squeezeTo(1);
    if (event == TouchEvent::Press) squeezeTo(0.93f);
    Touch::hear(event, pointer);
}

void Button::hidden() {
    Touch::hidden();
    object().scale = object().scale / squeeze;
    squeeze = 1;
}

// Its scale may be changed by others too: only the finger's share is taken out and put in.
void Button::squeezeTo(float size) {
    tween(object(), squeeze, size, 0.08f, whileAlive([this](float now) {
        object().scale = object().scale * (now / squeeze);
        squeeze = now;
    })).realTime();
}

void Toggle::hear(TouchEvent event, const Pointer& pointer) {
    if (event == TouchEvent::Click) set(!isOn);
    Touch::hear(event, pointer);
}

void Toggle::set(bool on) {
    if (isOn == on) return;
    const ToggleGroup* group = object().inParents<ToggleGroup>();
    if (!group) return change(on);
    if (!on && !group->mayBeEmpty) return;
    const Handle<Toggle> self = this;
    isOn = on;
    for (Toggle* other : group->object().all<Toggle>())
        if (on && other != this && other->isOn) other->change(false);
    if (self) change(on);
}

void Toggle::change(bool on) {
    isOn = on;
    showState();
    changed(on);
}

void Toggle::showState() const {
    if (Object* mark = object().find("On")) mark->setActive(isOn);
    if (Object* mark = object().find("Off")) mark->setActive(!isOn);
}

void Slider::hear(TouchEvent event, const Pointer& pointer) {
    const bool sets = event == TouchEvent::Click || event == TouchEvent::DragBegin || event == TouchEvent::Drag;
    if (const Widget* track = widgetOf(object()); track && sets) {
        const Box box = track->box();
        const float along = (track->placing().inverse()(pointer.at).x - box.min.x) / box.size().x;
        set(least + (most - least) * along);
    }
    Touch::hear(event, pointer);
}

bool Slider::takesDrag(Vec2 way) const { return interactable && std::abs(way.x) >= std::abs(way.y); }

void Slider::set(float value) {
    if (wholeSteps) value = std::round(value);
    value = std::max(least, std::min(value, most));
    const bool isNew = value != current;
    current = value;
    showValue();
    if (isNew) changed(value);
}

void Slider::showValue() const {
    const float part = most > least ? std::clamp((current - least) / (most - least), 0.f, 1.f) : 0;
    if (Object* fill = object().find("Fill"))
        if (auto* image = fill->get<Image>()) {
            image->fill = SpriteLook::Fill::FromLeft;
            image->amount = part;
        }
    const Object* knob = object().find("Knob");
    if (Widget* widget = knob ? widgetOf(*knob) : nullptr) widget->setAnchor({part, widget->anchorMin().y});
}
