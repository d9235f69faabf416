#pragma once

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
    // The widget grows and shrinks with its content.
    bool fitsWidth = false, fitsHeight = false;
    // Children take the whole width of a column, or height of a row.
    bool stretches = false;

    void setSpacing(Vec2 spacing);
    Vec2 contentSize() const; // what its active children need, padding included
    void rebuild();           // at once, after fields were changed directly
};
