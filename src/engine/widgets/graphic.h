#pragma once

#include "engine/draw/painter.h"
#include "engine/widgets/widget.h"

// Something that is drawn in its widget's rectangle.
class Graphic : public Component {
public:
    Color color = white;
    bool drawn = true;     // undrawn it takes no hits either; its children stay
    bool takesHits = true; // or lets them through

    float alpha() const { return float(color.a) / 255; }
    void setAlpha(float alpha) { color = color.withAlpha(alpha); }

    virtual void draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) = 0;
    Graphic* nextOnWidget() const { return next; } // drawn after this one

private:
    friend class Widget;
    Graphic* next = nullptr;
};

class Image : public Copied<Image, Graphic> {
public:
    std::string sprite; // empty: nothing is drawn; "plain": a surface of one colour
    bool grey = false;
    SpriteLook::Fill fill = SpriteLook::Fill::Whole;
    float amount = 1; // of the fill
    int row = 0, frame = 0;
    bool keepsShape = false; // shrinks to the sprite's proportions inside its rectangle

    void set(std::string_view name) { sprite = name; }
    void takeNativeSize(); // gives the widget the drawing's own size

    void draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) override;
};

class Text : public Copied<Text, Graphic> {
public:
    TextStyle style; // its colour is multiplied with `Graphic::color`

    Text() { takesHits = false; }
    const std::string& text() const { return value; }
    void set(std::string_view text);
    void set(long long number) { set(std::to_string(number)); }

    // What the text needs; the height is that at the widget's present width.
    float preferredWidth() const;
    float preferredHeight() const;

    void draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) override;

private:
    const TextBlock& layOut(Vec2 box, bool grey) const;

    std::string value;
    mutable TextBlock laidOut; // for the text and what stands below
    mutable TextStyle laidOutStyle;
    mutable Vec2 laidOutBox;
    mutable Color laidOutTint;
    mutable bool laidOutGrey = false, isLaidOut = false;
};

// A faded group: everything below it is drawn with this alpha, or takes no hits, or turns grey.
class Group : public Copied<Group> {
public:
    float alpha = 1;
    bool grey = false;
    bool takesHits = true;
};

void setGrey(Object& object, bool grey); // the object and everything below it

// Nothing below it is drawn or hit outside of its rectangle, less the inset on each side. A scroll view's "Viewport"
// has one, and an input field.
class Clip : public Copied<Clip> {
public:
    Vec2 inset;
};

// Of its graphic, or of all below when it has a `Group`.
float alphaOf(const Object& object);
void setAlpha(Object& object, float alpha);

class Tween;
Tween tweenColor(Graphic& graphic, Color to, float seconds);
Tween tweenAlpha(Object& object, float to, float seconds);
