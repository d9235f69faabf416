/*
 * A scrolling list that holds cell objects just for the entries in view and keeps the spare ones
 * in a pool. `cells` has a slot for each entry, null while that entry is out of sight; refresh
 * compares places with the scroll offset and trades cells with the pool. Init has to come first,
 * since it measures the model and pools it as the first cell, and ShowList then sets the count.
 * UpdateCell and GetCell count from 1, while the fill callback gets an index from 0.
 */
#include "ui/common/recycle_view.h"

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

void RecycleView::DisposeAll() { FuncCallBackFunc = FuncOnClickCallBack = FuncOnButtonClickCallBack = {}; }

void RecycleView::Init(Fill fill, Fill onClick, Fill onButtonClick) {
    // This call clears all three callbacks, so the third can be set only after it.
    Init(std::move(fill), std::move(onClick));
    FuncOnButtonClickCallBack = std::move(onButtonClick);
}

void RecycleView::Init(Fill fill, Fill onClick) {
    DisposeAll();
    FuncCallBackFunc = std::move(fill);
    FuncOnClickCallBack = std::move(onClick);
    // A repeated Init stops here with new callbacks; going on would put the model into the pool a
    // second time.
    if (std::exchange(isInit, true)) return;
    UpdateSize();
    cellSize = widgetOf(model())->size();
    hangFromCorner(*widgetOf(model()));
    model().setActive(false);
    pool.push_back(&model());
    // Read before the anchors change and written back after, so that the change does not alter the
    // size.
    const Vec2 size = content().size();
    hangFromCorner(content());
    content().setSize(size);
    content().setAnchoredPosition({});
    find<ScrollView>().moved = [this](Vec2 position) { ScrollRectListener(position); };
}

void RecycleView::UpdateSize() { plane = find<Widget>().size(); }

Vec2 RecycleView::step() const { return cellSize + (Spacing == Vec2{} ? Vec2{squareSpacing, squareSpacing} : Spacing); }

Vec2 RecycleView::place(int index) const {
    // With 3 lines in a vertical list, index 7 is in row 7 / 3 = 2, column 7 % 3 = 1. Rows go down
    // from the top left corner, hence the negative y.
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
    // Rounds up: 7 cells in 3 lines need (7 + 2) / 3 = 3 rows.
    const float rows = float((count + lines - 1) / lines);
    const Vec2 needed{step().x * rows + paddingLeft, step().y * rows + paddingTop};
    isVertical() ? content().setHeight(std::max(needed.y, plane.y)) : content().setWidth(std::max(needed.x, plane.x));
    // A list of the same length keeps its scroll position.
    if (count != int(cells.size())) moveTo(0);
    // Surplus cells must reach the pool before the resize drops their pointers: going from 10 to
    // 6, those are slots 6 to 9.
    for (int i = isClearList ? 0 : count; i < int(cells.size()); ++i) SetPoolsObj(cells[std::size_t(i)]);
    cells.resize(std::size_t(count));
    UpdateList();
}

void RecycleView::UpdateCell(int number) const {
    if (Widget* cell = GetCell(number); cell && FuncCallBackFunc) FuncCallBackFunc(*cell, number - 1);
}

// Null also for an entry that is out of sight; refresh fills it when it comes back into view.
Widget* RecycleView::GetCell(int number) const {
    Object* cell = number >= 1 && number <= int(cells.size()) ? cells[std::size_t(number - 1)] : nullptr;
    return cell ? widgetOf(*cell) : nullptr;
}

void RecycleView::GoToCellPos(int index) {
    // How far the content can slide. With a height of 1000 in a view of 400 that is 600, so a line
    // at 800 is reached only as far as 600. Sideways the content moves left, so the offset is
    // negative.
    const Vec2 room = content().size() - plane;
    const float line = float(index / lines);
    moveTo(isVertical() ? std::min(line * step().y, std::max(room.y, 0.f))
                        : -std::min(line * step().x, std::max(room.x, 0.f)));
    refresh(false);
}

// Cells are given back before others are taken, so that few are ever made.
void RecycleView::refresh(bool refills) {
    const Vec2 slid = content().anchoredPosition();
    const auto isOut = [&](std::size_t index) {
        // A cell placed at -300 in content slid by 500 stands at 200; if it is 150 high, it lies
        // wholly above the view and is out.
        const Vec2 at = place(int(index)) + slid;
        return isVertical() ? at.y > cellSize.y || at.y < -plane.y : at.x < -cellSize.x || at.x > plane.x;
    };
    for (std::size_t i = 0; i < cells.size(); ++i)
        if (isOut(i)) SetPoolsObj(cells[i]);
    for (std::size_t i = 0; i < cells.size(); ++i) {
        // Without `refills`, cells that stay in view keep what they show and just the newly taken
        // ones are filled.
        if (isOut(i) || (cells[i] && !refills)) continue;
        if (!cells[i]) cells[i] = GetPoolsObj(int(i));
        if (FuncCallBackFunc) FuncCallBackFunc(*widgetOf(*cells[i]), int(i));
    }
    showArrows();
}

void RecycleView::showArrows() const {
    if (!has("Viewport/FirstArrow") || !has("Viewport/EndArrow")) return;
    const Vec2 room = content().size() - plane, position = find<ScrollView>().position();
    // Turned round for vertical lists, so that 0 is the start and 1 the end in both directions.
    const float passed = isVertical() ? 1 - position.y : position.x;
    const bool isLong = (isVertical() ? room.y : room.x) >= 10;
    show("Viewport/FirstArrow", isLong && passed > 0.1f);
    show("Viewport/EndArrow", isLong && passed < 0.9f);
}

Object* RecycleView::GetPoolsObj(int index) {
    if (pool.empty()) pool.push_back(model().copy(&content().object()));
    Object* cell = pool.back();
    pool.pop_back();
    // A copy may come from a cell in use, and a pooled cell from another entry, so name, scale and
    // place are set anew.
    cell->name = std::to_string(index);
    cell->scale = {1, 1};
    widgetOf(*cell)->setAnchoredPosition(place(index));
    cell->setActive(true);
    return cell;
}

void RecycleView::SetPoolsObj(Object*& cell) {
    if (!cell) return;
    cell->setActive(false);
    // Clears the caller's slot as well, so refresh sees it as empty and the same cell is not
    // pooled twice.
    pool.push_back(std::exchange(cell, nullptr));
}
