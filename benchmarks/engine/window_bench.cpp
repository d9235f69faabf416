/*
 * Times windows made from templates: opening one, a frame in which nothing changes, and filling a
 * list row by row. The templates are written out here, so their size does not depend on the game's
 * own windows. prepare() must come first in each benchmark, and Scenes::shutDown() at the end
 * takes the windows away while sprites and templates stay for the next one.
 */
#include "engine/app/assets.h"
#include "engine/app/loop.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/graphic.h"

#include <benchmark/benchmark.h>
#include <filesystem>

// A letter box of 60 widgets, and a bag of 300 cells with six widgets each, with the game's own looks.
static void prepare() {
    // Loaded sprites serve as the sign that all of this has been done. The folders have to be set
    // before Assets::open.
    if (Sprites::any()) return;
    Files::setFolders(std::filesystem::temp_directory_path() / "window_bench", ASSETS_DIR);
    Assets::open();
    Templates::provide("Letters", R"(
window Letters
  node Panel at=fill
    state open secs=.2 scale=.8>1 alpha=0>1
    image Box frame at=fill pad=60,400
      text Title "邮件" .title at=top pos=0,-20 size=600,80
    scroll List at=fill pad=70,500 gap=16
      use Row{1..9}
    button Close close at=topright pos=-40,-400
    button All button "一键领取" at=bottom pos=0,420 size=420,130
piece Row image panel_list_row size=fill,160
  image Icon mail at=left pos=20,0 size=96
  text Title "第{}封来信" at=left pos=140,20
  text Date "三天前" .small at=right pos=-20,20
  image New dot_new at=topright
)");
    Templates::provide("Bag", R"(
window Bag
  scroll List at=fill pad=60,300 layout=grid cell=180,180 gap=10 columns=5
    use Cell{1..300}
piece Cell button quality_3
  image Back cell at=fill
  image Icon potion at=fill pad=16
  text Count "{}" .number at=bottomright pos=-12,8
  image Lock lock at=topleft size=40 hidden
  image New dot_new at=topright size=40
)");
}

// Counts the object itself too, so one without children gives 1 and a cell with its five parts
// gives 6.
static int countBelow(const Object& object) {
    int count = 1;
    for (const Object* child : object.children()) count += countBelow(*child);
    return count;
}

// Half size with the origin in the middle of 540 x 1200 and y turned over.
static void drawFrame(Painter& painter) {
    painter.begin(Placing{0.5f, 0, 0, -0.5f, 270, 600}, 540, 1200);
    drawCanvases(painter);
}

// Made, laid out and ready to be drawn, as when a player opens it.
static void openWindow(benchmark::State& state, const char* name) {
    prepare();
    Templates::make(name)->destroy(); // the text is read once
    Scenes::endFrame();
    for (auto _ : state) {
        Object* window = Templates::make(name);
        widgetOf(*window)->layOut();
        benchmark::DoNotOptimize(window);
        // Counting and clearing away happen while the clock stands still, so the result is the
        // making and the layout alone. The window has to be counted before destroy.
        state.PauseTiming();
        state.counters["widgets"] = countBelow(*window);
        window->destroy();
        Scenes::frame();
        Scenes::endFrame();
        state.ResumeTiming();
    }
    Scenes::shutDown();
}
BENCHMARK_CAPTURE(openWindow, Letters, "Letters")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(openWindow, Bag, "Bag")->Unit(benchmark::kMicrosecond);

// What a frame costs in which nothing happens.
static void stillWindow(benchmark::State& state, const char* name) {
    prepare();
    Object* window = Templates::make(name);
    Painter painter;
    // Three frames of a whole second each, far more than the .2 seconds that the Letters panel
    // takes to open. A frame in the middle of that movement would not be a still one.
    for (int i = 0; i < 3; ++i) Loop::frame(1); // it has opened
    // Drawn once outside the loop, so that the work of a first picture is not counted.
    drawFrame(painter);
    for (auto _ : state) {
        Loop::frame(0.016);
        drawFrame(painter);
    }
    state.counters["widgets"] = countBelow(*window);
    Scenes::shutDown();
}
BENCHMARK_CAPTURE(stillWindow, Letters, "Letters")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(stillWindow, Bag, "Bag")->Unit(benchmark::kMicrosecond);

// Filling a list and measuring each row at once, as windows do that place things by hand.
static void fillList(benchmark::State& state) {
    prepare();
    Object* window = Templates::make("Letters");
    const Widget& widget = *widgetOf(*window);
    // 300 zeros: the values do not matter, only how many rows they ask for.
    const std::vector<int> letters(300);
    int round = 0;
    for (auto _ : state) {
        // Since each number is 0, the title is the round itself: "1", then "2". A text that stayed
        // the same could be cheaper to set than a new one.
        ++round;
        widget.rows("Panel/List/Viewport/Content", letters, [&](Widget& row, int, int number) {
            row.text("Title", number + round);
            benchmark::DoNotOptimize(row.localPosition());
        });
    }
    Scenes::shutDown();
}
BENCHMARK(fillList)->Unit(benchmark::kMicrosecond);
