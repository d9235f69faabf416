#include "ui/battle/fight/joystick.h"

#include "engine/widgets/widget.h"
#include "engine/world/numbers.h"

#include <algorithm>

COMPONENT(Joystick)

// A hand that only rests there steers nobody.
static constexpr float tremble = 24;

void Joystick::hear(TouchEvent event, const Pointer& pointer) {
    Touch::hear(event, pointer);
    const bool pulls = event == TouchEvent::Press || event == TouchEvent::DragBegin || event == TouchEvent::Drag;
    // A thumb that was there already takes over, and makes way for one that is laid down, as does one that only rests.
    const bool isLaidDown = event == TouchEvent::Press;
    if ((pulls && finger == nobody) || (isLaidDown && (hasTakenOver || way == Vec2{}))) {
        hasTakenOver = !isLaidDown;
        finger = pointer.id;
        show("Base");
        find<Widget>("Base").setWorldPosition(event == TouchEvent::Drag ? pointer.at : pointer.pressedAt);
        return follow(pointer.at);
    }
    if (pointer.id != finger) return;
    if (event == TouchEvent::DragBegin || event == TouchEvent::Drag) follow(pointer.at);
    if (event == TouchEvent::Release || event == TouchEvent::DragEnd) letGo();
}

// Who pulls farther than the stick reaches takes the whole joystick along, so that the way back is short.
void Joystick::follow(Vec2 at) {
    const Widget& base = find<Widget>("Base");
    const Vec2 pull = at - base.worldPosition();
    const float far = length(pull);
    way = hasTakenOver && far < tremble ? Vec2{} : pull * (1 / std::max(far, reach));
    find<Widget>("Base/Stick").setAnchoredPosition(way * reach);
    if (far > reach) find<Widget>("Base").setWorldPosition(at - way * reach);
}

void Joystick::letGo() {
    finger = nobody;
    way = {};
    hide("Base");
}

void Joystick::hidden() {
    letGo();
    Touch::hidden();
}
