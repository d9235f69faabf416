#include "ui/growth/recycle_view.h"

#include "engine/widgets/controls.h"

#include <algorithm>

COMPONENT(RecycleView)

static void hangFromCorner(Widget& widget) {
    widget.setAnchor({0, 1});
    widget.setPivot({0, 1});
}

Object& RecycleView::model() const {
    const auto& children = content().object().children();
    return children.empty() ? find<Widget>("Viewport/Content/Cell").object() : *children.front();
}

void RecycleView::Init(Fill fill) {
    const bool isFirst = !FuncCallBackFunc;
    FuncCallBackFunc = std::move(fill);
    if (!isFirst) return;
    cellSize = widgetOf(model())->size();
    hangFromCorner(*widgetOf(model()));
    model().setActive(false);
    pool.push_back(&model());
    const Vec2 size = content().size();
    hangFromCorner(content());
    content().setSize(size);
    content().setAnchoredPosition({});
    find<ScrollView>().moved = [this](Vec2) { refresh(false); };
}

Vec2 RecycleView::step() const { return cellSize + Spacing; }

Vec2 RecycleView::place(int index) const {
    const int line = index / lines, inLine = index % lines;
    const Vec2 at = isVertical() ? Vec2{float(inLine), float(line)} : Vec2{float(line), float(inLine)};
    return {at.x * step().x + paddingLeft, -at.y * step().y - paddingTop};
}

void RecycleView::moveTo(float way) {
    find<ScrollView>().stop();
    Vec2 at = content().anchoredPosition();
    along(at) = way;
    content().setAnchoredPosition(at);
}

void RecycleView::ShowList(int count) {
    const float rows = float((count + lines - 1) / lines);
    const Vec2 view = find<Widget>().size(), needed{step().x * rows + paddingLeft, step().y * rows + paddingTop};
    isVertical() ? content().setHeight(std::max(needed.y, view.y)) : content().setWidth(std::max(needed.x, view.x));
    if (count != int(cells.size())) moveTo(0);
    for (int i = count; i < int(cells.size()); ++i) SetPoolsObj(cells[std::size_t(i)]);
    cells.resize(std::size_t(count));
    UpdateList();
}

Widget* RecycleView::GetCell(int index) const {
    Object* cell = index >= 0 && index < int(cells.size()) ? cells[std::size_t(index)] : nullptr;
    return cell ? widgetOf(*cell) : nullptr;
}

void RecycleView::GoToCellPos(int index) {
    const Vec2 room = content().size() - find<Widget>().size();
    const float line = float(index / lines);
    moveTo(isVertical() ? std::min(line * step().y, std::max(room.y, 0.f))
                        : -std::min(line * step().x, std::max(room.x, 0.f)));
    refresh(false);
}

// Cells are given back before others are taken, so that few are ever made.
void RecycleView::refresh(bool refills) {
    const Vec2 view = find<Widget>().size(), slid = content().anchoredPosition();
    const auto isOut = [&](std::size_t index) {
        const Vec2 at = place(int(index)) + slid;
        return isVertical() ? at.y > cellSize.y || at.y < -view.y : at.x < -cellSize.x || at.x > view.x;
    };
    for (std::size_t i = 0; i < cells.size(); ++i)
        if (isOut(i)) SetPoolsObj(cells[i]);
    for (std::size_t i = 0; i < cells.size(); ++i) {
        if (isOut(i) || (cells[i] && !refills)) continue;
        if (!cells[i]) cells[i] = GetPoolsObj(int(i));
        FuncCallBackFunc(*widgetOf(*cells[i]), int(i));
    }
    showArrows();
}

void RecycleView::showArrows() const {
    if (!has("Viewport/FirstArrow") || !has("Viewport/EndArrow")) return;
    const Vec2 room = content().size() - find<Widget>().size(), position = find<ScrollView>().position();
    const float passed = isVertical() ? 1 - position.y : position.x;
    const bool isLong = (isVertical() ? room.y : room.x) >= 10;
    show("Viewport/FirstArrow", isLong && passed > 0.1f);
    show("Viewport/EndArrow", isLong && passed < 0.9f);
}

Object* RecycleView::GetPoolsObj(int index) {
    if (pool.empty()) pool.push_back(model().copy(&content().object()));
    Object* cell = pool.back();
    pool.pop_back();
    cell->name = std::to_string(index);
    widgetOf(*cell)->setAnchoredPosition(place(index));
    cell->setActive(true);
    return cell;
}

void RecycleView::SetPoolsObj(Object*& cell) {
    if (!cell) return;
    cell->setActive(false);
    pool.push_back(std::exchange(cell, nullptr));
}
