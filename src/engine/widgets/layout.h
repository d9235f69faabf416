#pragma once

#include "engine/draw/text.h"
#include "engine/widgets/widget.h"

// Places the active children of its widget; they reflow when one is shown, hidden, added or changes its size.
class Layout : public Copied<Layout> {
public:
    enum class Kind { Row, Column, Grid, Arc } kind = Kind::Column;
    Vec2 spacing;
    float left = 0, right = 0, top = 0, bottom = 0; // padding
    Align across = Align::Start, down = Align::Start;
    Vec2 cell{100, 100};                              // grid: the size of every child
    int columns = 0;                                  // grid: 0 as many as fit
    float radius = 300, fromAngle = 0, toAngle = 180; // arc: degrees, counter-clockwise from the right
    float angleStep = 0; // arc: children stand so far apart about the middle; 0 spreads them from end to end
    // The widget grows and shrinks with its content: its children, or its own text. Where a layout around it gives it a
    // size, that one holds.
    bool fitsWidth = false, fitsHeight = false;
    // Children take the whole width of a column, or height of a row.
    bool stretches = false;

    void setSpacing(Vec2 spacing);
    Vec2 contentSize() const; // what its active children need, padding included
    void rebuild();           // at once, after fields were changed directly

private:
    friend class Widget;
    // The steps in which a widget with a layout settles.
    void giveSizes(Widget& self) const; // to children whose size it decides
    void takeSize(Widget& self) const;  // from its content
    void place(Widget& self) const;
    Vec2 presentContent(const Widget& self) const;
    int columnsOf(const Widget& self) const;
    bool fits(const Widget& self, bool width) const;
};
