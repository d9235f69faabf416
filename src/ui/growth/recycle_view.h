#pragma once

#include "engine/vec.h"
#include "engine/widgets/ui.h"

#include <vector>

// A list of any length on a scroll view, with cells only for what is to be seen: those that leave the view serve the
// entries that come in.
//
// The first child of "Viewport/Content" is one of the cells and the model of the others. Each bears the number of its
// entry as its name. "Viewport/FirstArrow" and "Viewport/EndArrow", where there are any, tell that more lies before
// or behind.
class RecycleView : public Ui {
public:
    using Fill = std::function<void(Widget& cell, int index)>;
    enum class E_Direction { Horizontal, Vertical };

    E_Direction dir = E_Direction::Vertical;
    int lines = 1; // cells side by side
    Vec2 Spacing{5, 5};
    float paddingTop = 0, paddingLeft = 0;

    void Init(Fill fill); // asked for every cell that shows another entry than before
    // Another length scrolls back to the start; with the same one the list stays where it is and is filled anew.
    void ShowList(int count);
    void UpdateList() { refresh(true); }
    Widget* GetCell(int index) const; // none while it is out of view
    void GoToCellPos(int index);      // brings its line to the edge where the view begins

private:
    bool isVertical() const { return dir == E_Direction::Vertical; }
    float& along(Vec2& place) const { return isVertical() ? place.y : place.x; }
    Widget& content() const { return find<Widget>("Viewport/Content"); }
    Object& model() const;
    Vec2 step() const;
    Vec2 place(int index) const; // of its upper left corner in the content
    void moveTo(float way);
    void refresh(bool refills); // gives cells to what is in view; those that stay are filled anew when asked for
    void showArrows() const;
    Object* GetPoolsObj(int index);
    void SetPoolsObj(Object*& cell);

    Fill FuncCallBackFunc;
    Vec2 cellSize;
    std::vector<Object*> cells; // by entry; none out of view
    std::vector<Object*> pool;
};
