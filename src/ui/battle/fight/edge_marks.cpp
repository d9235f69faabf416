#include "ui/battle/fight/edge_marks.h"

#include "battle/world/field/battlefield.h"
#include "engine/widgets/widget.h"
#include "engine/world/numbers.h"

#include <algorithm>

COMPONENT(BoxTipsPanel)

static constexpr std::array sprites{"drop_gold_box", "drop_skill_bag"}; // by the type of what lies there

void BoxTipsElement::Init() {
    for (std::size_t i = 0; i < arrowList.size(); ++i)
        arrowList[i] = &find<Widget>("arrow/" + std::to_string(i)).object();
}

void BoxTipsElement::HideArrow() const {
    for (Object* arrow : arrowList) arrow->setActive(false);
}

void BoxTipsElement::Set(std::string_view sprite, int arrowType, Vec3 dir, Vec2 position) const {
    image("", sprite);
    Set(dir, position);
    for (std::size_t i = 0; i < arrowList.size(); ++i) arrowList[i]->setActive(int(i) == arrowType);
}

void BoxTipsElement::Set(Vec3 dir, Vec2 position) const {
    find<Widget>().setAnchoredPosition(position);
    find<Widget>("arrow").object().rotation = Angle_360(dir);
}

float BoxTipsElement::Angle_360(Vec3 dir) {
    const Vec3 way = unit(dir);
    const float fromUp = way == Vec3{} ? 0 : arcCosine(way.y) * radiansToDegrees;
    return way.x < 0 ? fromUp : 360 - fromUp;
}

void BoxTipsPanel::Init() {
    const auto markOf = [this](const std::string& name) {
        BoxTipsElement& mark = find<BoxTipsElement>("Tips/" + name);
        mark.Init();
        return &mark;
    };
    for (std::size_t i = 0; i < tips.size(); ++i) tips[i] = markOf(std::to_string(i));
    petTips = markOf("Pet");
    endWaveTips = markOf("EndWave");
    boxTips = this;
    HideAll();
}

void BoxTipsPanel::destroyed() {
    if (boxTips == this) boxTips = nullptr;
}

void BoxTipsPanel::HideAll() {
    for (const BoxTipsElement* mark : tips) {
        mark->HideArrow();
        mark->hide("");
    }
    petTips->hide("");
    endWaveTips->hide("");
}

void BoxTipsPanel::Show(int index, int type, int, Vec3 dir, Vec3 pos) {
    if (std::size_t(index) >= tips.size() || std::size_t(type) >= sprites.size()) return;
    const BoxTipsElement& mark = *tips[std::size_t(index)];
    mark.show("");
    mark.Set(sprites[std::size_t(type)], type, dir, World2UI(pos));
}

void BoxTipsPanel::point(const BoxTipsElement& mark, Vec3 pos, Vec3 dir) const {
    mark.show("");
    mark.Set(dir, World2UI(pos));
}

Vec2 BoxTipsPanel::World2UI(Vec3 pos) const {
    if (!MainCameraManager::pInit) return {};
    const Vec2 root = find<Widget>().size(), at = MainCameraManager::pInit->camera.inView(pos.xy()) * root;
    return {std::max(std::min(at.x, root.x - 100), 100.0f), std::max(std::min(at.y, 2000.0f), 200.0f)};
}
