#pragma once

#include "engine/draw/field.h"

#include <array>
#include <optional>

// The bars of hit points on the battlefield: the hero's below its feet, and those of bosses over their heads.
class PLayerHPCD {
public:
    void SetHP(Vec3 feet, float hpFillAmount);
    void hideHP() { hero.reset(); }
    void SetBossHP(Vec3 head, double hpFillAmount, int index); // more bosses than there are bars go without
    void HideBossHP() { bosses.fill({}); }
    void addTo(Field& field) const;

    // Where a point of the world is seen, in canvas units from the lower left corner; zero without a camera.
    static Vec2 World2UI(Vec3 point);

private:
    std::optional<FigureBar> hero;
    std::array<std::optional<FigureBar>, 32> bosses;
};
