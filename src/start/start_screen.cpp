#include "start/scenes.h"

#include "engine/clock.h"
#include "engine/draw/page.h"
#include "engine/scene/scene.h"
#include "engine/sound/audio.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/template.h"

#include <algorithm>
#include <cmath>

// Reads the drawings that every window shares, and shows how far it is.
class StartScreen : public Ui {
    void created() override {
        music = object().add<AudioSource>();
        music->clip = "music_login";
        music->loops = true;
        music->play(1);
    }

    void frame() override {
        const std::vector<std::string> shared{"ui", "icons", "figures"};
        if (read < shared.size()) Sprites::read(shared[read++]);
        // Smoothly, however fast the disk is.
        const float reached = float(read) / float(shared.size());
        shown = std::min(reached, shown + Clock::realDelta() / 2.5f);
        find<Slider>("Bar").set(shown);
        text("Progress", std::to_string(int(std::round(shown * 100))) + "%");
        if (shown == 1) text("Tip", "长卷已展开");
    }

    AudioSource* music = nullptr;
    std::size_t read = 0;
    float shown = 0;
};
COMPONENT(StartScreen)

void defineScenes() {
    Scenes::define("UpdateRes", [] { Templates::make("StartScreen"); });
}
