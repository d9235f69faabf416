#pragma once

#include "engine/scene/action.h"
#include "engine/scene/tween.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/pointer.h"

// Controls tell of every change, also of those that code makes.

// Shrinks a little under the finger; grey and deaf while not interactable.
class Button : public Copied<Button, Touch> {
public:
    bool interactable() const { return isInteractable; }
    void setInteractable(bool interactable);

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesTaps() const override { return true; }
    bool deaf() const override { return !isInteractable; }

protected:
    void hidden() override;

private:
    void squeezeTo(float size);

    bool isInteractable = true;
    float squeeze = 1; // what its present scale owes to the finger
};

// On or off; its child "On" shows only while it is on, "Off" only while it is off. Of the toggles below one
// `ToggleGroup`, one is on.
class Toggle : public Copied<Toggle, Touch> {
public:
    bool on() const { return isOn; }
    void set(bool on);
    bool interactable = true;
    Action<bool> changed;

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesTaps() const override { return true; }
    bool deaf() const override { return !interactable; }

protected:
    void created() override { showState(); }

private:
    void change(bool on);
    void showState() const;

    bool isOn = false;
};

class ToggleGroup : public Copied<ToggleGroup> {
public:
    bool mayBeEmpty = false;
};

// Its child "Fill" grows from the left, its child "Knob" moves. A tap or a sideways drag sets it.
class Slider : public Copied<Slider, Touch> {
public:
    float least = 0, most = 1;
    bool wholeSteps = false, interactable = true;
    float value() const { return current; }
    void set(float value);
    Action<float> changed;

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesTaps() const override { return true; }
    bool deaf() const override { return !interactable; }
    bool takesDrag(Vec2 way) const override;

protected:
    void created() override { showValue(); }

private:
    void showValue() const;

    float current = 0;
};

// A text that the player edits. It lives in the child "Text", the hint in the child "Hint".
//
// The keyboard and an input method write into the field that is being edited. Nothing is copied out of a masked one.
class InputField : public Copied<InputField, Touch> {
public:
    int limit = 0; // characters; 0: as many as one likes
    bool masked = false, multiLine = false, interactable = true;
    const std::string& text() const { return value; }
    void set(std::string_view text);
    bool focused() const { return edited() == this; }
    void focus();
    void leave(); // ends the editing
    Action<const std::string&> changed;
    Action<const std::string&> ended; // on submit, and when it loses the focus

    static InputField* edited();         // none: nobody edits
    void type(std::string_view text);    // in place of what is selected
    void compose(std::string_view text); // what an input method has not made into a text yet
    enum class Key { Left, Right, Up, Down, Home, End, Backspace, Delete, Enter, All, Copy, Cut, Paste };
    void press(Key key, bool selects = false);
    void select(std::size_t from, std::size_t to); // bytes of the text; the caret stands at `to`
    std::string selected() const;
    Box caret() const; // on the canvas

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesTaps() const override { return true; }
    bool deaf() const override { return !interactable; }
    bool takesDrag(Vec2) const override { return focused(); }

protected:
    void created() override;
    void hidden() override;

private:
    friend class FieldMarks;

    void replace(std::size_t from, std::size_t to, std::string_view text);
    void moveTo(std::size_t index, bool selects);
    void refresh();
    std::size_t inShown(std::size_t index) const;
    std::size_t fromShown(std::size_t index) const;
    std::size_t indexAt(Vec2 canvasPoint) const;
    Text* label() const;
    TextBlock layOut() const;

    std::string value, composed;
    std::size_t caretAt = 0, anchorAt = 0; // what lies between them is selected
    Vec2 slid;                             // so far the text has moved to keep the caret in view
    double touchedAt = 0;                  // the caret begins to blink from here
};

// A list of choices that opens on a tap; its child "Label" shows the chosen one.
class DropDown : public Copied<DropDown, Touch> {
public:
    void setOptions(std::vector<std::string> options);
    int value() const { return chosen; }
    void set(int value);
    Action<int> changed;
    bool interactable = true;

    void open(); // the list is an object of its own over the window, "DropDownList", with one child a choice
    void close();
    bool isOpen() const { return bool(list); }

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesTaps() const override { return true; }
    bool deaf() const override { return !interactable; }

protected:
    void created() override { showChoice(); }
    void hidden() override;

private:
    void showChoice() const;

    std::vector<std::string> options;
    int chosen = 0;
    Handle<Object> list;
};

// Its child "Viewport/Content" moves inside of "Viewport", with inertia and soft ends.
//
// A list that runs stops under the finger; that touch presses nothing.
class ScrollView : public Copied<ScrollView, Touch> {
public:
    bool horizontal = false, vertical = true;
    std::string contentPath = "Viewport/Content"; // what moves; its parent is the window onto it
    Vec2 position() const;                        // 0 to 1 on each axis; vertical 1 is the top
    void setPosition(Vec2 position) { glideTo(position, 0); }
    void setVertical(float position) { setPosition({this->position().x, position}); }
    void glideTo(Vec2 position, float seconds);
    void scrollTo(Object& item, float seconds = 0.25f); // brings an item of the content into view
    void stop();
    Action<Vec2> moved; // on every movement, whoever caused it

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesDrag(Vec2 way) const override;
    bool held() override;
    bool turn(float lines) override;

protected:
    void created() override { motion = {}; }
    void shown() override { told = state().at; }
    void frame() override;
    void hidden() override;

private:
    // How far the content has gone to the left and up, and how far it can go.
    struct State {
        Widget *view = nullptr, *content = nullptr;
        Vec2 at, room;
    };
    struct Motion {
        Vec2 speed;                     // units a second
        Vec2 from, to;                  // of a glide
        float elapsed = 0, seconds = 0; // of a glide; 0 seconds: there is none
        int finger = -1;                // the pointer that drags it
        Vec2 lastAt, lastRoom;          // in the last frame
    };
    State state() const;
    void place(Vec2 at);
    void glide(Vec2 to, float seconds);
    void tell(Vec2 at);

    Motion motion;
    Vec2 told; // the last place of which listeners know
};
