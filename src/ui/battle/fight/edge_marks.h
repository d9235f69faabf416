#pragma once

#include "battle/world/field/view.h"
#include "engine/widgets/ui.h"

#include <array>
#include <string_view>

// A mark at the edge of the screen: a picture with an arrow that turns about it.
class BoxTipsElement : public Ui {
public:
    void Init();
    void HideArrow() const;
    void Set(std::string_view sprite, int arrowType, Vec3 dir, Vec2 position) const;
    void Set(Vec3 dir, Vec2 position) const;
    static float Angle_360(Vec3 dir); // of an arrow that points up at 0

private:
    std::array<Object*, 3> arrowList{};
};

// Pins marks to the edge of the screen: where boxes, the way out of a wave and a pet are to be found.
class BoxTipsPanel : public Ui, public BoxTips {
public:
    void Init(); // puts itself where the battle finds it
    void HideAll() override;
    void Show(int index, int type, int iconID, Vec3 dir, Vec3 pos) override;
    void ShowEndWave(Vec3 pos, Vec3 dir) override { point(*endWaveTips, pos, dir); }
    void ShowPet(Vec3 pos, Vec3 dir) { point(*petTips, pos, dir); }

    Vec2 World2UI(Vec3 pos) const; // from the lower left corner

protected:
    void created() override { Init(); }
    void destroyed() override;

private:
    void point(const BoxTipsElement& mark, Vec3 pos, Vec3 dir) const;

    std::array<BoxTipsElement*, 10> tips{};
    BoxTipsElement *petTips = nullptr, *endWaveTips = nullptr;
};
