#pragma once

#include "engine/scene/action.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/pointer.h"

// Controls tell of every change, also of those that code makes.

// Shrinks a little under the finger; grey and deaf while not interactable.
class Button : public Copied<Button, Touch> {
public:
    bool interactable() const { return isInteractable; }
    void setInteractable(bool interactable);

private:
    bool isInteractable = true;
};

// On or off; its child "On" shows only while it is on. Of the toggles below one `ToggleGroup`, one is on.
class Toggle : public Copied<Toggle, Touch> {
public:
    bool on() const { return isOn; }
    void set(bool on);
    bool interactable = true;
    Action<bool> changed;

private:
    bool isOn = false;
};

class ToggleGroup : public Copied<ToggleGroup> {
public:
    bool mayBeEmpty = false;
};

// Its child "Fill" grows, its child "Knob" moves.
class Slider : public Copied<Slider, Touch> {
public:
    float least = 0, most = 1;
    bool wholeSteps = false, interactable = true;
    float value() const { return current; }
    void set(float value);
    Action<float> changed;

private:
    float current = 0;
};

// The text lives in its child "Text", the hint in its child "Hint".
class InputField : public Copied<InputField, Touch> {
public:
    int limit = 0; // characters; 0: as many as one likes
    bool masked = false, multiLine = false, interactable = true;
    const std::string& text() const { return value; }
    void set(std::string_view text);
    bool focused() const;
    void focus();
    void leave(); // ends the editing
    Action<const std::string&> changed;
    Action<const std::string&> ended; // on submit, and when it loses the focus

private:
    std::string value;
};

// A list of choices that opens on a tap; its child "Label" shows the chosen one.
class DropDown : public Copied<DropDown, Touch> {
public:
    void setOptions(std::vector<std::string> options);
    int value() const { return chosen; }
    void set(int value);
    Action<int> changed;

private:
    std::vector<std::string> options;
    int chosen = 0;
};

// Its child "Viewport/Content" moves inside of "Viewport", with inertia and soft ends.
class ScrollView : public Copied<ScrollView, Touch> {
public:
    bool horizontal = false, vertical = true;
    Vec2 position() const; // 0 to 1 on each axis; vertical 1 is the top
    void setPosition(Vec2 position);
    void setVertical(float position) { setPosition({this->position().x, position}); }
    void scrollTo(Object& item, float seconds = 0.25f); // brings an item of the content into view
    Action<Vec2> moved;                                 // on every movement, whoever caused it
};
