#include "engine/widgets/canvas.h"

#include "engine/scene/scene.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/graphic.h"

#include <algorithm>
#include <cmath>

static std::vector<Canvas*> visibleCanvases;

void Canvas::shown() { visibleCanvases.push_back(this); }
void Canvas::hidden() { std::erase(visibleCanvases, this); }

// In scene order an object comes before everything that is drawn over it.
static bool comesBefore(const Object& a, const Object& b) {
    std::vector<const Object*> pathA, pathB;
    for (const Object* object = &a; object; object = object->parent()) pathA.push_back(object);
    for (const Object* object = &b; object; object = object->parent()) pathB.push_back(object);
    auto stepA = pathA.rbegin(), stepB = pathB.rbegin();
    while (stepA != pathA.rend() && stepB != pathB.rend() && *stepA == *stepB) ++stepA, ++stepB;
    if (stepA == pathA.rend() || stepB == pathB.rend()) return pathA.size() < pathB.size();
    if ((*stepA)->parent()) return (*stepA)->index() < (*stepB)->index();
    for (const Object* top : Scenes::tops())
        if (top == *stepA || top == *stepB) return top == *stepA;
    return false;
}

std::vector<Canvas*> canvasesInOrder() {
    // They hardly ever change places: sorting what is sorted costs next to nothing.
    std::sort(visibleCanvases.begin(), visibleCanvases.end(), [](const Canvas* a, const Canvas* b) {
        return a->order != b->order ? a->order < b->order : comesBefore(a->object(), b->object());
    });
    return visibleCanvases;
}

namespace {

// A widget's own place and look, which those below it inherit.
struct Surroundings {
    Placing placing;
    Box box{canvasSize / -2, canvasSize / 2};
    float alpha = 1;
    bool grey = false;
    Box visible{canvasSize * -1, canvasSize}; // on the canvas; what lies outside need not be drawn

    Surroundings of(const Widget& widget) const {
        Surroundings inner{placing * widget.placingWithin(box), widget.boxWithin(box), alpha, grey, visible};
        if (const Group* group = widget.parts().group) {
            inner.alpha *= group->alpha;
            inner.grey |= group->grey;
        }
        return inner;
    }
};

// Texts and glows may stick out of their rectangles by so much.
constexpr Vec2 overhang{200, 200};

Box around(const Placing& placing, const Box& box) {
    const Vec2 middle = placing(box.center()), half = box.size() / 2;
    const Vec2 reach{std::abs(placing.a) * half.x + std::abs(placing.c) * half.y,
        std::abs(placing.b) * half.x + std::abs(placing.d) * half.y};
    return {middle - reach, middle + reach};
}

bool meet(const Box& a, const Box& b) {
    return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
}

Box common(const Box& a, const Box& b) {
    return {{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)},
        {std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y)}};
}

Box clipBox(const Clip& clip, const Box& box) { return {box.min + clip.inset, box.max - clip.inset}; }

void drawBelow(const Object& object, const Surroundings& here, Painter& painter);

void drawWidget(const Widget& widget, Surroundings here, Painter& painter) {
    if (here.alpha <= 0) return;
    const Widget::Parts& parts = widget.parts();
    if (parts.graphic) {
        const Box reach = around(here.placing, here.box);
        if (meet({reach.min - overhang, reach.max + overhang}, here.visible))
            for (Graphic* graphic = parts.graphic; graphic; graphic = graphic->nextOnWidget())
                if (graphic->drawn && graphic->enabled)
                    graphic->draw(painter, here.placing, here.box, here.alpha, here.grey);
    }
    if (parts.clip) {
        const Box inside = clipBox(*parts.clip, here.box);
        here.visible = common(here.visible, around(here.placing, inside));
        if (here.visible.min.x >= here.visible.max.x || here.visible.min.y >= here.visible.max.y) return;
        painter.clip(here.placing, inside);
        // The text of a field slides as far as it is long.
        if (widget.object().get<InputField>()) here.visible = {canvasSize * -1000, canvasSize * 1000};
    }
    drawBelow(widget.object(), here, painter);
    if (parts.clip) painter.unclip();
}

void drawBelow(const Object& object, const Surroundings& here, Painter& painter) {
    for (const Object* child : object.children()) {
        if (!child->active()) continue;
        const Widget* widget = widgetOf(*child);
        if (!widget)
            drawBelow(*child, here, painter);
        else if (!widget->parts().canvas) // which is drawn at its own place in the order
            drawWidget(*widget, here.of(*widget), painter);
    }
}

// Clips and groups around a canvas hold for it too, wherever it stands in the order.
Surroundings comeDownTo(const Widget& widget, int& clips, Painter& painter) {
    const Object* parent = widget.object().parent();
    const Widget* outer = parent ? widgetOf(*parent) : nullptr;
    if (!outer) return Surroundings().of(widget);
    const Surroundings here = comeDownTo(*outer, clips, painter);
    if (const Clip* clip = outer->parts().clip) {
        painter.clip(here.placing, clipBox(*clip, here.box));
        ++clips;
    }
    return here.of(widget);
}

}

void drawCanvases(Painter& painter) {
    for (const Canvas* canvas : canvasesInOrder()) {
        const Widget* widget = widgetOf(canvas->object());
        if (!widget) continue;
        widget->layOut();
        int clips = 0;
        drawWidget(*widget, comeDownTo(*widget, clips, painter), painter);
        for (; clips > 0; --clips) painter.unclip();
    }
}
