#include "shell/pieces.h"

#include "engine/widgets/controls.h"

#include <algorithm>
#include <cstdio>

void showOnly(Object& parent, std::string_view child) {
    for (Object* object : parent.children()) object->setActive(object->name == child);
}

void setProgress(const Ui& window, std::string_view bar, double now, double most) {
    const std::string path(bar);
    window.find<Image>(path + "/Fill").amount = most > 0 ? float(std::clamp(now / most, 0., 1.)) : 0;
    window.text(path + "/Text", std::to_string(std::int64_t(now)) + "/" + std::to_string(std::int64_t(most)));
}

std::string countdown(std::int64_t seconds) {
    seconds = std::max<std::int64_t>(seconds, 0);
    char clock[16];
    std::snprintf(
        clock, sizeof clock, "%02d:%02d:%02d", int(seconds / 3600 % 24), int(seconds / 60 % 60), int(seconds % 60));
    return seconds < 86400 ? clock : std::to_string(seconds / 86400) + "天" + clock;
}

static std::vector<Toggle*> tabsOf(const Ui& window, std::string_view tabs) {
    std::vector<Toggle*> toggles;
    for (Object* child : window.find<Widget>(tabs).object().children())
        if (Toggle* toggle = child->get<Toggle>()) toggles.push_back(toggle);
    return toggles;
}

void bindTabs(const Ui& window, std::string_view tabs, std::function<void(int tab)> open) {
    int number = 0;
    for (Toggle* toggle : tabsOf(window, tabs)) {
        toggle->changed = [open, tab = number++](bool on) {
            if (on) open(tab);
        };
    }
}

void chooseTab(const Ui& window, std::string_view tabs, int tab) {
    const auto toggles = tabsOf(window, tabs);
    if (std::size_t(tab) < toggles.size()) toggles[std::size_t(tab)]->set(true);
}
