#pragma once

#include "engine/draw/geometry.h"
#include "engine/widgets/ui.h"

class Canvas;
class Clip;
class Graphic;
class Group;
class Layout;

// The rectangle of an object on a canvas. The canvas is 1080 x 2400 units, origin in the middle, y up.
//
// Everything read here is right at once after any change, on hidden widgets too: layouts are brought up to date first.
class Widget final : public Copied<Widget, Ui> {
public:
    // The anchors are points of the parent, (0, 0) its lower left and (1, 1) its upper right corner. Where they lie
    // apart, the widget stretches with its parent.
    void setAnchors(Vec2 min, Vec2 max);
    void setAnchor(Vec2 both) { setAnchors(both, both); }
    Vec2 anchorMin() const { return anchorLow; }
    Vec2 anchorMax() const { return anchorHigh; }
    void setPivot(Vec2 pivot); // (0.5, 0.5) is the middle: the point that is placed, turned and scaled about
    Vec2 pivot() const { return pivotPoint; }

    // Of the pivot from the anchor (`Object::position`).
    Vec2 anchoredPosition() const;
    void setAnchoredPosition(Vec2 position);
    // Of the pivot from the parent's pivot.
    Vec2 localPosition() const;
    void setLocalPosition(Vec2 position);
    // Of the pivot, in canvas units from the middle of the screen.
    Vec2 worldPosition() const;
    void setWorldPosition(Vec2 position);

    Vec2 size() const;
    float width() const { return size().x; }
    float height() const { return size().y; }
    void setSize(Vec2 size);
    void setWidth(float width) { setSize({width, size().y}); }
    void setHeight(float height) { setSize({size().x, height}); }
    // What the size adds to the stretch between the anchors.
    Vec2 sizeDelta() const { return delta; }
    void setSizeDelta(Vec2 delta);

    Box box() const;         // in its own coordinates, about the pivot
    Placing placing() const; // from its own coordinates to the canvas
    bool holds(Vec2 canvasPoint) const;
    // The same two for who comes down from the parent and knows its box; layouts are left as they are.
    Box boxWithin(const Box& parent) const;
    Placing placingWithin(const Box& parent) const; // to the parent's coordinates

    // Rebuilds the layouts it stands in and holds, now. Reading does so by itself; needed only for its side effects.
    void layOut() const;

    // What else makes up the widget, found once for all who ask in every frame. `graphic` is the first of a chain.
    struct Parts {
        Graphic* graphic = nullptr;
        Layout* layout = nullptr;
        Group* group = nullptr;
        Canvas* canvas = nullptr;
        Clip* clip = nullptr;
    };
    const Parts& parts() const;

private:
    friend class Layout;

    // What was found out about one widget does not hold for its copy.
    struct Found {
        Parts parts;
        unsigned partsAt = 0, arrangedAt = 0; // own revisions of the object
        unsigned settledAt = 0;               // a revision of the object
        Vec2 settledSize;

        Found() = default;
        Found(const Found&) {}
        Found& operator=(const Found&) {
            parts = {};
            partsAt = arrangedAt = settledAt = 0;
            settledSize = {};
            return *this;
        }
    };

    // What holds now, whether layouts are due or not.
    Vec2 presentSize() const;
    Box presentBox() const;
    Box parentBox() const;
    Placing presentPlacing() const;
    Vec2 anchorPoint(const Box& parent) const;
    void resize(Vec2 size);
    bool isSettled() const;
    void settle();

    Vec2 anchorLow{0.5f, 0.5f}, anchorHigh{0.5f, 0.5f}, pivotPoint{0.5f, 0.5f}, delta{100, 100};
    mutable Found found;
};

Widget* widgetOf(const Object& object); // none when it has no rectangle

inline constexpr Vec2 canvasSize{1080, 2400};

// Where the window's pixels lie on the canvas. The canvas is scaled to fit; what is left over shows its background.
Vec2 canvasFromPixel(Vec2 pixel);
Vec2 pixelFromCanvas(Vec2 point);
void setScreenSize(Vec2 pixels); // who owns the window tells of every change
