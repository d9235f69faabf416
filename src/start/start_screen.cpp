#include "engine/widgets/controls.h"
#include "shell/dialogs/loading_window.h"
#include "shell/windows/level_manager.h"

#include <array>
#include <cmath>

namespace {

// Reads the drawings that every window shares, shows how far it is, and leads on to the login.
class StartScreen : public Ui {
    void started() override {
        if (UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Hide(2);
    }

    void frame() override {
        static constexpr std::array shared{"ui", "icons", "figures"};
        if (read == shared.size()) return LevelManager::pInit->LoadLevel(E_Level::Login, "1Login");
        Sprites::read(shared[read++]);
        const float part = float(read) / float(shared.size());
        find<Slider>("Bar").set(part);
        text("Progress", std::to_string(int(std::round(part * 100))) + "%");
    }

    std::size_t read = 0;
};
COMPONENT(StartScreen)

}
