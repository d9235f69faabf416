/*
 * Turns positions in the battle into marks held within the screen, with an arrow turned to a given
 * direction. The panel enters itself as boxTips when created, and the battle calls it there.
 * Boxes, the pet and the end of a wave share point, which leans on World2UI for the place and
 * Angle_360 for the turn.
 */
#include "ui/battle/box_tips_panel.h"

#include "battle/world/battlefield.h"
#include "engine/widgets/widget.h"
#include "engine/world/numbers.h"

#include <algorithm>
#include <array>

COMPONENT(BoxTipsPanel)

static constexpr int markNumber = 10, arrowNumber = 3;
static constexpr std::array sprites{"drop_gold_box", "drop_skill_bag"}; // by the type of what lies there

static std::string markAt(int index) { return "Tips/" + std::to_string(index); }

void BoxTipsPanel::Init() {
    boxTips = this;
    HideAll();
}

void BoxTipsPanel::destroyed() {
    // A newer panel may have taken the place already and must keep it.
    if (boxTips == this) boxTips = nullptr;
}

void BoxTipsPanel::HideAll() {
    for (int i = 0; i < markNumber; ++i) hide(markAt(i));
    hide("Tips/Pet");
    hide("Tips/EndWave");
}

void BoxTipsPanel::Show(int index, int type, int, Vec3 dir, Vec3 pos) {
    if (index < 0 || index >= markNumber || type < 0 || std::size_t(type) >= sprites.size()) return;
    const std::string mark = markAt(index);
    point(mark, pos, dir);
    image(mark, sprites[std::size_t(type)]);
    // Marks are used again for other types, so the arrows that don't fit have to be hidden as
    // well.
    for (int i = 0; i < arrowNumber; ++i) show(mark + "/arrow/" + std::to_string(i), i == type);
}

void BoxTipsPanel::point(const std::string& mark, Vec3 pos, Vec3 dir) const {
    show(mark);
    find<Widget>(mark).setAnchoredPosition(World2UI(pos));
    find<Widget>(mark + "/arrow").object().rotation = Angle_360(dir);
}

Vec2 BoxTipsPanel::World2UI(Vec3 pos) const {
    if (!MainCameraManager::pInit) return {};
    const Vec2 root = find<Widget>().size(), at = MainCameraManager::pInit->camera.inView(pos.xy()) * root;
    // On a root 1080 wide, a view x of 1.2 gives 1296 and is held at 980. Height is held between
    // 200 and 2000, whatever the root's height.
    return {std::max(std::min(at.x, root.x - 100), 100.0f), std::max(std::min(at.y, 2000.0f), 200.0f)};
}

float BoxTipsPanel::Angle_360(Vec3 dir) {
    const Vec3 way = unit(dir);
    // The arc cosine can't tell left from right, so the sign of x decides: left gives 90, right
    // 360 - 90 = 270. No direction at all gives 360, which looks like 0.
    const float fromUp = way == Vec3{} ? 0 : arcCosine(way.y) * radiansToDegrees;
    return way.x < 0 ? fromUp : 360 - fromUp;
}
