#include "ui/common/scroll_to_middle.h"

#include "engine/widgets/controls.h"

#include <algorithm>

static Vec2 centerOf(const Widget& widget) { return widget.placing()(widget.box().center()); }

void Nevigate(ScrollView& list, const Object& item, float seconds) {
    const Widget& content = list.find<Widget>(list.contentPath);
    const Widget* view = content.object().parent() ? widgetOf(*content.object().parent()) : nullptr;
    const Widget* target = widgetOf(item);
    if (!view || !target) return;
    const Vec2 way = centerOf(*target) - centerOf(*view), room = content.size() - view->size();
    Vec2 to = list.position();
    if (list.horizontal && room.x > 0) to.x = std::clamp(to.x + way.x / room.x, 0.f, 1.f);
    if (list.vertical && room.y > 0) to.y = std::clamp(to.y + way.y / room.y, 0.f, 1.f);
    list.glideTo(to, seconds);
}
