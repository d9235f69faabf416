/*
 * Shows the old and the new level with a list of rewards, and on a tap runs the callback stored by
 * Init and closes.
 */
#include "ui/common/level_up_window.h"

#include "engine/widgets/animator.h"
#include "shell/resources/audio.h"
#include "ui/common/item_cells.h"

COMPONENT(UI_LevelUPWindow)

void UI_LevelUPWindow::created() {
    runInRealTime(object());
    onClick("Panel/ClickImage", [this] {
        // The callback is taken out before it runs, so a second tap finds none. What it opens is
        // opened before this window closes.
        if (const auto next = std::exchange(globalcallback, {})) next();
        close();
    });
}

void UI_LevelUPWindow::Init(int OldLv, int NewLv, const std::vector<ItemVo>& lst, Celebrations::Next callback) {
    UIAudioManager::PlayUISound("dengjitisheng");
    globalcallback = std::move(callback);
    text("Panel/OldLV", "<color=#fdfdfa>" + std::to_string(OldLv) + "</color>级");
    text("Panel/NewLV", "<color=#b9e84a>" + std::to_string(NewLv) + "</color>级");
    showItems(locate("Panel/pre/prefab"), locate("Panel/PrefabContent"), lst);
}
