/*
 * Builds a scrolling grid of buttons by hand and times one pointer move together with one frame of
 * the loop. A first frame runs before the finger goes down, so that the list has been through the
 * loop once before it is touched. The finger then stays down for the whole timed loop and is
 * lifted before the scenes are shut down.
 */
#include "engine/app/loop.h"
#include "engine/scene/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/layout.h"

#include <benchmark/benchmark.h>

static Object* make(const char* name, Object* parent, Vec2 size) {
    Object* object = Object::create(name, parent);
    object->add<Widget>()->setSize(size);
    object->add<Image>();
    return object;
}

// A finger drags a bag of many cells up and down: hit testing, scrolling and the frame, without drawing.
static void dragABag(benchmark::State& state) {
    Object* window = make("Window", nullptr, canvasSize);
    window->add<Canvas>();
    Object* list = make("List", window, {1000, 1600});
    Object* view = make("Viewport", list, {1000, 1600});
    view->add<Clip>();
    Object* content = make("Content", view, {1000, 1600});
    // Anchor and pivot are both at the middle of the top edge, so the content hangs from there and
    // grows downwards as fitsHeight makes it taller. Five cells fit across: 5 * 180 + 4 * 16 = 964
    // of 1000. Thirty cells are then 1160 high, less than the viewport's 1600, and 300 cells
    // 11744.
    content->get<Widget>()->setAnchor({0.5f, 1});
    content->get<Widget>()->setPivot({0.5f, 1});
    auto* layout = content->add<Layout>();
    layout->kind = Layout::Kind::Grid;
    layout->cell = {180, 180};
    layout->spacing = {16, 16};
    layout->fitsHeight = true;
    for (int i = 0; i < state.range(0); ++i) {
        Object* cell = make("Cell", content, {180, 180});
        cell->add<Button>();
        make("Icon", cell, {110, 110});
        Object::create("Number", cell)->add<Widget>();
        cell->find("Number")->add<Text>()->set("12");
    }
    list->add<ScrollView>();
    Loop::frame(1.0 / 60);
    pointerDown(1, {0, 0});
    float at = 0, step = 7;
    for (auto _ : state) {
        // The finger climbs by 7 to 707, turns, and comes down to -7 before it turns again. The
        // first step back is already inside the limits, so the sign does not flip twice.
        if (at > 700 || at < -1) step = -step;
        pointerMove(1, {0, at += step});
        Loop::frame(1.0 / 60);
    }
    pointerUp(1, {0, at});
    Scenes::shutDown();
}
BENCHMARK(dragABag)->Arg(30)->Arg(300)->Unit(benchmark::kMicrosecond);
