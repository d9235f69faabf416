#include "shell/windows/pieces.h"

#include "engine/widgets/controls.h"

#include <algorithm>

void showOnly(Object& parent, std::string_view child) {
    for (Object* object : parent.children()) object->setActive(object->name == child);
}

void setProgress(const Ui& window, std::string_view bar, double now, double most) {
    const std::string path(bar);
    window.find<Image>(path + "/Fill").amount = most > 0 ? float(std::clamp(now / most, 0., 1.)) : 0;
    window.text(path + "/Text", std::to_string(std::int64_t(now)) + "/" + std::to_string(std::int64_t(most)));
}
