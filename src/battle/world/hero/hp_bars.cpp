/*
 * Holds the latest bar of the hero and of each boss until it is hidden or set again, and addTo
 * copies those that are set into the field to be drawn.
 */
#include "battle/world/hero/hp_bars.h"

#include "battle/world/field/battlefield.h"

static constexpr float inFront = -0.5f; // of all who walk

void PLayerHPCD::SetHP(Vec3 feet, float hpFillAmount) {
    hero = FigureBar{feet + Vec3{0, -0.6f, inFront}, {0.9f, 0.11f}, hpFillAmount, {96, 214, 92}};
}

void PLayerHPCD::SetBossHP(Vec3 head, double hpFillAmount, int index) {
    // A negative index is passed over as well; 0 to 31 are kept.
    if (index < 0 || index >= int(bosses.size())) return;
    bosses[std::size_t(index)] = FigureBar{head + Vec3{0, 0, inFront}, {1.6f, 0.14f}, float(hpFillAmount)};
}

void PLayerHPCD::addTo(Field& field) const {
    if (hero) field.bars.push_back(*hero);
    for (const auto& boss : bosses)
        if (boss) field.bars.push_back(*boss);
}

Vec2 PLayerHPCD::World2UI(Vec3 point) {
    return MainCameraManager::pInit ? MainCameraManager::pInit->camera.inView(point.xy()) * canvasSize : Vec2{};
}
