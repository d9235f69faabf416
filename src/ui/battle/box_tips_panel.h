#pragma once

#include "battle/world/view.h"
#include "engine/widgets/ui.h"

#include <string>

// Pins marks to the edge of the screen: where boxes, the way out of a wave and a pet are to be found. Each mark is a
// picture with an arrow that turns about it.
class BoxTipsPanel : public Ui, public BoxTips {
public:
    void Init(); // puts itself where the battle finds it
    void HideAll() override;
    void Show(int index, int type, int iconID, Vec3 dir, Vec3 pos) override;
    void ShowEndWave(Vec3 pos, Vec3 dir) override { point("Tips/EndWave", pos, dir); }
    void ShowPet(Vec3 pos, Vec3 dir) { point("Tips/Pet", pos, dir); }

    Vec2 World2UI(Vec3 pos) const;    // from the lower left corner
    static float Angle_360(Vec3 dir); // of an arrow that points up at 0

protected:
    void created() override { Init(); }
    void destroyed() override;

private:
    void point(const std::string& mark, Vec3 pos, Vec3 dir) const;
};
