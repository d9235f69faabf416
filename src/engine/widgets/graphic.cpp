#include "engine/widgets/graphic.h"

#include "engine/scene/tween.h"
#include "engine/widgets/layout.h"

#include <algorithm>
#include <memory>

void Image::takeNativeSize() {
    if (sprite.empty()) return;
    if (Widget* widget = widgetOf(object())) widget->setSize(Sprites::get(sprite).size);
}

void Image::draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool isGrey) {
    if (sprite.empty()) return;
    const Sprite& drawing = Sprites::get(sprite);
    Box where = box;
    if (keepsShape && drawing.size.x > 0 && drawing.size.y > 0) {
        const Vec2 room = box.size();
        const Vec2 half = drawing.size * std::min(room.x / drawing.size.x, room.y / drawing.size.y) / 2;
        where = {box.center() - half, box.center() + half};
    }
    const Color shown = color.withAlpha(this->alpha() * alpha);
    painter.sprite(drawing, placing, where, {shown, grey || isGrey, row, frame, fill, amount});
}

void Text::set(std::string_view text) {
    if (value == text) return;
    value = text;
    isLaidOut = false;
    const Widget* widget = widgetOf(object());
    const Layout* layout = widget ? widget->parts().layout : nullptr;
    if (layout && (layout->fitsWidth || layout->fitsHeight)) object().touch();
}

float Text::preferredWidth() const { return measureText(value, style, 0).x; }

float Text::preferredHeight() const {
    const Widget* widget = widgetOf(object());
    return measureText(value, style, widget ? widget->width() : 0).y;
}

static Color greyed(Color c) {
    const auto light = std::uint8_t((c.r * 30 + c.g * 59 + c.b * 11) / 100);
    return {light, light, light, c.a};
}

const TextBlock& Text::layOut(Vec2 box, bool grey) const {
    const Color tint = color.withAlpha(1);
    if (isLaidOut && laidOutBox == box && laidOutStyle == style && laidOutTint == tint && laidOutGrey == grey)
        return laidOut;
    laidOutStyle = style;
    laidOutBox = box;
    laidOutTint = tint;
    laidOutGrey = grey;
    isLaidOut = true;
    TextStyle shown = style;
    shown.color = grey ? greyed(style.color * tint) : style.color * tint;
    return laidOut = layOutText(value, shown, box);
}

void Text::draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) {
    if (value.empty()) return;
    const TextBlock& block = layOut(box.size(), grey);
    painter.text(block, placing * Placing{1, 0, 0, 1, box.min.x, box.min.y}, alpha * this->alpha());
}

static Group& groupOf(Object& object) {
    if (Group* group = object.get<Group>()) return *group;
    return *object.add<Group>();
}

void setGrey(Object& object, bool grey) {
    if (grey || object.get<Group>()) groupOf(object).grey = grey;
}

float alphaOf(const Object& object) {
    if (const Group* group = object.get<Group>()) return group->alpha;
    const Graphic* graphic = object.get<Graphic>();
    return graphic ? graphic->alpha() : 1;
}

void setAlpha(Object& object, float alpha) {
    Graphic* graphic = object.get<Group>() ? nullptr : object.get<Graphic>();
    if (graphic)
        graphic->setAlpha(alpha);
    else
        groupOf(object).alpha = alpha;
}

static std::uint8_t between(std::uint8_t from, std::uint8_t to, float p) {
    return std::uint8_t(std::clamp(float(from) + float(to - from) * p, 0.f, 255.f) + 0.5f);
}

// A tween from a value that is read when it begins.
template<class Thing, class Value, class Apply>
static Tween tweenFrom(Object& owner, Thing& thing, Value Thing::*field, float seconds, Apply apply) {
    const auto from = std::make_shared<Value>();
    const Handle<Thing> handle = &thing;
    Tween made = tween(owner, 0, 1, seconds, [handle, field, from, apply](float p) {
        if (handle) apply(handle.get()->*field, *from, p);
    });
    made.onBegin([handle, field, from] {
        if (handle) *from = handle.get()->*field;
    });
    return made;
}

Tween tweenColor(Graphic& graphic, Color to, float seconds) {
    return tweenFrom(
        graphic.object(), graphic, &Graphic::color, seconds, [to](Color& color, const Color& from, float p) {
            color = {
                between(from.r, to.r, p), between(from.g, to.g, p), between(from.b, to.b, p), between(from.a, to.a, p)};
        });
}

Tween tweenAlpha(Object& object, float to, float seconds) {
    Graphic* graphic = object.get<Group>() ? nullptr : object.get<Graphic>();
    if (graphic)
        return tweenFrom(object, *graphic, &Graphic::color, seconds,
            [to](Color& color, const Color& from, float p) { color.a = between(from.a, white.withAlpha(to).a, p); });
    return tweenFrom(object, groupOf(object), &Group::alpha, seconds,
        [to](float& alpha, const float& from, float p) { alpha = from + (to - from) * p; });
}
