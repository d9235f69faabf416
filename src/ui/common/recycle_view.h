#pragma once

#include "engine/vec.h"
#include "engine/widgets/ui.h"

#include <vector>

struct Pointer;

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
    int lines = 1;           // cells side by side
    Vec2 Spacing;            // between columns and between rows
    float squareSpacing = 5; // both ways, where no Spacing is given
    float paddingTop = 0, paddingLeft = 0;
    bool isClearList = false; // ShowList takes all cells back first
    // Kept for lists that derive from this one and tell of taps.
    Fill FuncOnClickCallBack, FuncOnButtonClickCallBack;

    // `fill` is asked for every cell that shows another entry than before.
    virtual void Init(Fill fill) { Init(std::move(fill), {}); }
    virtual void Init(Fill fill, Fill onClick);
    virtual void Init(Fill fill, Fill onClick, Fill onButtonClick);
    void DisposeAll(); // forgets the three
    // Another length scrolls back to the start; with the same one the list stays where it is and is filled anew.
    virtual void ShowList(int count);
    virtual void UpdateList() { refresh(true); }
    void UpdateSize(); // after the view has got another size

    // These two count entries from 1.
    void UpdateCell(int number) const;
    Widget* GetCell(int number) const; // none while it is out of view

    void GoToCellPos(int index); // brings its line to the edge where the view begins
    void GoToOneLine() { GoToCellPos(0); }

    // For lists that fold or turn pages; a plain one has nothing to do here.
    virtual void ShowList(const std::string& /*counts*/) {}
    virtual void OnClickCell(Widget& /*cell*/) {}
    virtual void OnClickExpand(int /*index*/) {}
    virtual void SetToPageIndex(int /*index*/) {}
    virtual void OnBeginDrag(const Pointer&) {}
    virtual void OnDrag(const Pointer&) {}
    virtual void OnEndDrag(const Pointer&) {}

protected:
    void destroyed() override { DisposeAll(); }
    virtual void ScrollRectListener(Vec2 /*position*/) { refresh(false); }
    virtual Object* GetPoolsObj(int index);
    virtual void SetPoolsObj(Object*& cell);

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

    Fill FuncCallBackFunc;
    bool isInit = false;
    Vec2 cellSize, plane;       // plane: the size of the view
    std::vector<Object*> cells; // by entry; none out of view
    std::vector<Object*> pool;
};
