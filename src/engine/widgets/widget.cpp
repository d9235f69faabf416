/*
 * Works out where a rectangle lies from its anchors, pivot and size delta, and settles due layouts
 * before it answers. size(), box() and placing() call layOut() first and then the `present`
 * helpers, which take the fields as they are. layOut() climbs to the topmost widget; from there
 * settle() hands sizes down and takes them back up, skipping what the revisions noted in `found`
 * show to be unchanged. The end of the code converts between window pixels and canvas units.
 */
#include "engine/widgets/widget.h"

#include "engine/widgets/canvas.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/layout.h"

#include <algorithm>
#include <type_traits>
#include <typeinfo>

// Settling reads sizes itself: while it runs, they are what they are.
static bool isSettling = false;

Widget* widgetOf(const Object& object) {
    // Widget is final, so comparing the exact type is enough and no dynamic_cast is needed.
    for (const auto& part : object.components())
        if (Component& component = *part; typeid(component) == typeid(Widget)) return static_cast<Widget*>(&component);
    return nullptr;
}

static Widget* parentOf(const Widget& widget) {
    const Object* parent = widget.object().parent();
    return parent ? widgetOf(*parent) : nullptr;
}

const Widget::Parts& Widget::parts() const {
    if (found.partsAt == object().ownRevision()) return found.parts;
    found.partsAt = object().ownRevision();
    Parts& parts = found.parts = {};
    // Points at the pointer to fill next: first `parts.graphic`, then `next` of the graphic just
    // found, so the chain keeps the order of the components.
    Graphic** last = &parts.graphic;
    for (const auto& part : object().components()) {
        const auto is = [&](auto*& place) {
            using Kind = std::remove_reference_t<decltype(*place)>;
            return !place && (place = dynamic_cast<Kind*>(part.get()));
        };
        if (Graphic* graphic = dynamic_cast<Graphic*>(part.get())) {
            *last = graphic;
            last = &graphic->next;
            *last = nullptr;
        } else {
            is(parts.layout) || is(parts.group) || is(parts.canvas) || is(parts.clip);
        }
    }
    return parts;
}

void Widget::setAnchors(Vec2 min, Vec2 max) {
    anchorLow = min;
    anchorHigh = max;
    object().touch();
}

void Widget::setPivot(Vec2 pivot) {
    pivotPoint = pivot;
    object().touch();
}

Vec2 Widget::presentSize() const {
    // Without a stretch the parent does not matter. Otherwise anchors 0 to 1 and a delta of -40 in
    // a parent 1080 wide give 1040.
    if (anchorLow == anchorHigh) return delta;
    const Widget* parent = parentOf(*this);
    return delta + (anchorHigh - anchorLow) * (parent ? parent->presentSize() : canvasSize);
}

// Goes through the delta so that stretched widgets work too: from 1040 to 1000 a delta of -40
// becomes -80. It does not touch the object; setSize() does.
void Widget::resize(Vec2 size) { delta += size - presentSize(); }

Vec2 Widget::size() const {
    layOut();
    return presentSize();
}

void Widget::setSize(Vec2 size) {
    layOut();
    if (size == presentSize()) return;
    resize(size);
    object().touch();
}

void Widget::setSizeDelta(Vec2 size) {
    if (delta == size) return;
    delta = size;
    object().touch();
}

Box Widget::presentBox() const {
    const Vec2 size = presentSize(), low = -(pivotPoint * size);
    return {low, low + size};
}

Box Widget::parentBox() const {
    const Widget* parent = parentOf(*this);
    return parent ? parent->presentBox() : Box{canvasSize / -2, canvasSize / 2};
}

// Where its position counts from.
Vec2 Widget::anchorPoint(const Box& parent) const {
    // Between anchors that lie apart the pivot picks the point: anchors 0 and 1 with pivot 0.25 in
    // a parent from -540 to 540 give -270.
    return parent.min + parent.size() * (anchorLow + (anchorHigh - anchorLow) * pivotPoint);
}

Vec2 Widget::anchoredPosition() const {
    layOut();
    return object().position.xy();
}

void Widget::setAnchoredPosition(Vec2 position) {
    layOut(); // or a layout that is due would move it again
    object().position = {position.x, position.y, object().position.z};
}

Vec2 Widget::localPosition() const { return anchoredPosition() + anchorPoint(parentBox()); }
void Widget::setLocalPosition(Vec2 position) { setAnchoredPosition(position - anchorPoint(parentBox())); }

Vec2 Widget::worldPosition() const {
    const Placing here = placing();
    return {here.e, here.f};
}

void Widget::setWorldPosition(Vec2 position) {
    const Widget* parent = parentOf(*this);
    setLocalPosition(parent ? parent->placing().inverse()(position) : position);
}

Box Widget::box() const {
    layOut();
    return presentBox();
}

Placing Widget::placing() const {
    layOut();
    return presentPlacing();
}

Placing Widget::presentPlacing() const {
    const Widget* parent = parentOf(*this);
    return parent ? parent->presentPlacing() * placingWithin(parent->presentBox()) : placingWithin(parentBox());
}

Box Widget::boxWithin(const Box& parent) const {
    const Vec2 size = delta + (anchorHigh - anchorLow) * parent.size(), low = -(pivotPoint * size);
    return {low, low + size};
}

Placing Widget::placingWithin(const Box& parent) const {
    const Object& self = object();
    return Placing::of(self.position.xy() + anchorPoint(parent), self.rotation, self.scale);
}

bool Widget::holds(Vec2 canvasPoint) const { return box().holds(placing().inverse()(canvasPoint)); }

// The size counts too, since a stretched widget can change with its parent alone. layOut() asks
// only the topmost widget, so this relies on revision() moving with changes further down.
bool Widget::isSettled() const { return found.settledAt == object().revision() && found.settledSize == presentSize(); }

void Widget::layOut() const {
    // A layout that reads a size while it works ends here; otherwise settling would start again
    // from the top in the middle of its run.
    if (isSettling) return;
    const Widget* top = this;
    while (const Widget* parent = parentOf(*top)) top = parent;
    if (top->isSettled()) return;
    isSettling = true;
    const_cast<Widget*>(top)->settle();
    isSettling = false;
}

// From the outside in for sizes that come from the parent, from the inside out for those that follow the content.
// Long lists are measured while they are being filled, so nothing is done twice that cannot have changed.
void Widget::settle() {
    Layout* layout = parts().layout;
    bool isDue = found.arrangedAt != object().ownRevision();
    found.arrangedAt = object().ownRevision();
    found.settledAt = object().revision();
    for (int round = 0; round < 2; ++round) {
        const Vec2 size = presentSize();
        isDue |= size != found.settledSize;
        found.settledSize = size;
        if (layout && isDue) layout->giveSizes(*this);
        bool anyResized = false;
        for (const Object* child : object().children()) {
            Widget* widget = widgetOf(*child);
            // While this widget is not due its size is as before, so a child's revision alone
            // tells whether to go down. Once it is due, the child's size is compared as well.
            if (!widget || (!isDue && widget->found.settledAt == child->revision()) || widget->isSettled()) continue;
            const Vec2 before = widget->found.settledSize;
            widget->settle();
            anyResized |= before != widget->found.settledSize;
        }
        if (!layout || !(isDue || anyResized)) return;
        layout->takeSize(*this);
        // If the content made it grow from 300 to 400, the second round hands out sizes from the
        // 400. There is no third.
        if (presentSize() == size) break; // else the children see a new one
    }
    found.settledSize = presentSize();
    // Comes last, when the sizes of the widget and its children are final.
    layout->place(*this);
}

static Vec2 screen = canvasSize;

void setScreenSize(Vec2 pixels) { screen = pixels; }

// The smaller ratio lets the whole canvas fit: 1080 x 1920 pixels give min(1, 0.8) = 0.8.
static float pixelsPerUnit() { return std::min(screen.x / canvasSize.x, screen.y / canvasSize.y); }

Vec2 canvasFromPixel(Vec2 pixel) {
    const Vec2 fromMiddle = pixel - screen / 2;
    // Pixels count downwards and the canvas upwards, hence the sign. In a window of 1080 x 1920,
    // pixel (0, 0) becomes (-675, 1200), beyond the canvas edge at -540.
    return Vec2{fromMiddle.x, -fromMiddle.y} / pixelsPerUnit();
}

Vec2 pixelFromCanvas(Vec2 point) { return screen / 2 + Vec2{point.x, -point.y} * pixelsPerUnit(); }
