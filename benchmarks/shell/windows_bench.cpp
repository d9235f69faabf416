/*
 * Times the showing of a real game window through PanelHelper, once from nothing and once after it
 * has been shown before. Both start with openGame, which sets up folders, screen, assets, click
 * listeners and the lasting ForeverUI once for the program. The two differ in how the window goes
 * away: UnloadPanel in the first, ClosePanel in the second.
 */
#include "engine/app/assets.h"
#include "engine/app/loop.h"
#include "engine/app/screen.h"
#include "engine/files/files.h"
#include "engine/templates/template.h"
#include "engine/widgets/canvas.h"
#include "shell/windows/click.h"
#include "shell/windows/panel_helper.h"

#include <benchmark/benchmark.h>

static void openGame() {
    static const bool once = [] {
        Files::setFolders("/tmp", ASSETS_DIR);
        Screen::open({540, 1200, true});
        Assets::open();
        useClickListeners();
        Templates::make("ForeverUI")->keep();
        Screen::add(drawCanvases);
        return true;
    }();
    benchmark::DoNotOptimize(once);
}

// Everything anew: the bundle, the template, its pictures.
static void FirstOpening(benchmark::State& state) {
    openGame();
    for (auto _ : state) {
        PanelHelper::Instance().ShowPanel("UI_NetWorkErrorWindow");
        Screen::draw();
        // Unloading is not timed, but it must happen in each round, or the next ShowPanel would no
        // longer be a first one.
        state.PauseTiming();
        PanelHelper::Instance().UnloadPanel("UI_NetWorkErrorWindow");
        Loop::frame(1. / 60);
        state.ResumeTiming();
    }
}
BENCHMARK(FirstOpening)->Unit(benchmark::kMillisecond);

static void SecondOpening(benchmark::State& state) {
    openGame();
    // The loop begins with a close, so the window has to be open already. Closing and showing are
    // timed as a pair, without a drawn frame.
    PanelHelper::Instance().ShowPanel("UI_NetWorkErrorWindow");
    for (auto _ : state) {
        PanelHelper::Instance().ClosePanel("UI_NetWorkErrorWindow");
        PanelHelper::Instance().ShowPanel("UI_NetWorkErrorWindow");
    }
}
BENCHMARK(SecondOpening)->Unit(benchmark::kMillisecond);
