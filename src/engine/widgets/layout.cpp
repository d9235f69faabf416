#include "engine/widgets/layout.h"

#include "engine/widgets/graphic.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <numbers>

// None below a text: a layout on it only makes it fit.
static std::vector<Widget*> activeChildren(const Widget& widget) {
    std::vector<Widget*> children;
    if (widget.object().get<Text>()) return children;
    for (const Object* child : widget.object().children())
        if (child->active())
            if (Widget* found = widgetOf(*child)) children.push_back(found);
    return children;
}

static float share(Align align) { return align == Align::Start ? 0 : align == Align::Middle ? 0.5f : 1; }

void Layout::setSpacing(Vec2 value) {
    if (spacing == value) return;
    spacing = value;
    object().touch();
}

void Layout::rebuild() {
    object().touch();
    if (const Widget* widget = widgetOf(object())) widget->layOut();
}

Vec2 Layout::contentSize() const {
    const Widget* widget = widgetOf(object());
    if (!widget) return {};
    widget->layOut();
    return presentContent(*widget);
}

bool Layout::fits(const Widget& self, bool width) const {
    if (!(width ? fitsWidth : fitsHeight)) return false;
    const Object* parent = self.object().active() ? self.object().parent() : nullptr;
    const Widget* outer = parent ? widgetOf(*parent) : nullptr;
    const Layout* giver = outer ? outer->parts().layout : nullptr;
    if (!giver || parent->get<Text>()) return true;
    return giver->kind != Kind::Grid && !(giver->stretches && giver->kind == (width ? Kind::Column : Kind::Row));
}

// As many as fit, unless it grows to the right.
int Layout::columnsOf(const Widget& self) const {
    if (columns > 0) return columns;
    if (fits(self, true)) return INT_MAX;
    const float room = self.presentSize().x - left - right + spacing.x;
    return std::max(1, int(room / std::max(1.f, cell.x + spacing.x) + 0.001f));
}

Vec2 Layout::presentContent(const Widget& self) const {
    const Vec2 padding{left + right, top + bottom};
    if (const Text* text = self.object().get<Text>()) {
        const float width = fits(self, true) ? 0 : self.presentSize().x - padding.x;
        return measureText(text->text(), text->style, width) + padding;
    }
    const auto children = activeChildren(self);
    const int count = int(children.size());
    if (count == 0) return padding;
    if (kind == Kind::Grid) {
        const int across = std::min(columnsOf(self), count);
        const int down = (count + across - 1) / across;
        return (cell + spacing) * Vec2{float(across), float(down)} - spacing + padding;
    }
    if (kind == Kind::Arc) return Vec2{2 * radius, 2 * radius} + padding;
    Vec2 sum, widest;
    for (const Widget* child : children) {
        const Vec2 size = child->presentSize();
        sum += size;
        widest = {std::max(widest.x, size.x), std::max(widest.y, size.y)};
    }
    const Vec2 gaps = spacing * float(count - 1);
    return (kind == Kind::Row ? Vec2{sum.x + gaps.x, widest.y} : Vec2{widest.x, sum.y + gaps.y}) + padding;
}

void Layout::giveSizes(Widget& self) const {
    if (kind != Kind::Grid && !stretches) return;
    const Vec2 room = self.presentSize() - Vec2{left + right, top + bottom};
    for (Widget* child : activeChildren(self)) {
        if (kind == Kind::Grid) child->resize(cell);
        if (kind == Kind::Row) child->resize({child->presentSize().x, room.y});
        if (kind == Kind::Column) child->resize({room.x, child->presentSize().y});
    }
}

void Layout::takeSize(Widget& self) const {
    const bool across = fits(self, true), down = fits(self, false);
    if (!across && !down) return;
    const Vec2 size = self.presentSize(), content = presentContent(self);
    self.resize({across ? content.x : size.x, down ? content.y : size.y});
}

void Layout::place(Widget& self) const {
    const auto children = activeChildren(self);
    if (children.empty()) return;
    const Box box = self.presentBox();
    const Vec2 size = box.size(), content = presentContent(self);
    // Places count from the upper left corner, y down, until they are written.
    const auto put = [&](Widget& child, Vec2 corner) {
        const Vec2 extent = child.presentSize();
        const Vec2 fromCorner{
            corner.x + child.pivotPoint.x * extent.x, -corner.y - (1 - child.pivotPoint.y) * extent.y};
        const Vec2 position = Vec2{box.min.x, box.max.y} + fromCorner - child.anchorPoint(box);
        child.object().position = {position.x, position.y, child.object().position.z};
    };
    const Vec2 start{left + (size.x - content.x) * share(across), top + (size.y - content.y) * share(down)};
    const int count = int(children.size());

    if (kind == Kind::Grid) {
        const int perRow = std::min(columnsOf(self), count);
        for (int i = 0; i < count; ++i)
            put(*children[i], start + (cell + spacing) * Vec2{float(i % perRow), float(i / perRow)});
        return;
    }
    if (kind == Kind::Arc) {
        const bool isWhole = std::abs(toAngle - fromAngle) >= 360;
        const float even = (toAngle - fromAngle) / float(isWhole ? count : std::max(1, count - 1));
        const float step = angleStep != 0 ? angleStep : even;
        const float first = isWhole && angleStep == 0 ? fromAngle : (fromAngle + toAngle - step * float(count - 1)) / 2;
        for (int i = 0; i < count; ++i) {
            const float angle = (first + step * float(i)) * std::numbers::pi_v<float> / 180;
            const Vec2 middle{size.x / 2 + radius * std::cos(angle), size.y / 2 - radius * std::sin(angle)};
            put(*children[i], middle - children[i]->presentSize() / 2);
        }
        return;
    }
    float along = kind == Kind::Row ? start.x : start.y;
    for (Widget* child : children) {
        const Vec2 extent = child->presentSize();
        if (kind == Kind::Row) {
            put(*child, {along, top + (size.y - top - bottom - extent.y) * share(down)});
            along += extent.x + spacing.x;
        } else {
            put(*child, {left + (size.x - left - right - extent.x) * share(across), along});
            along += extent.y + spacing.y;
        }
    }
}
