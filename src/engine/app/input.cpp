#include "engine/app/input.h"

#include "engine/app/screen.h"
#include "engine/widgets/controls.h"

#include <algorithm>
#include <map>
#include <set>

#include <SDL.h>

namespace Input {

static std::map<SDL_FingerID, int> fingers;
static std::map<int, Vec2> movements; // a fast mouse reports many a frame: only the last one counts
static Vec2 mouseAt;
static std::set<SDL_Scancode> held;

static void move() {
    for (const auto& [id, at] : std::exchange(movements, {})) pointerMove(id, at);
}

static int numberOf(SDL_FingerID finger) {
    if (const auto known = fingers.find(finger); known != fingers.end()) return known->second;
    int number = mousePointer + 1;
    while (std::any_of(fingers.begin(), fingers.end(), [&](const auto& other) { return other.second == number; }))
        ++number;
    return fingers[finger] = number;
}

static void takeFinger(const SDL_TouchFingerEvent& touch) {
    const int id = numberOf(touch.fingerId);
    const Vec2 at = canvasFromPixel(Vec2{touch.x, touch.y} * Screen::size());
    if (touch.type == SDL_FINGERMOTION) {
        movements[id] = at;
        return;
    }
    move();
    if (touch.type == SDL_FINGERDOWN) return pointerDown(id, at);
    fingers.erase(touch.fingerId);
    pointerUp(id, at);
}

Vec2 direction() {
    if (InputField::edited()) return {};
    const auto axis = [](SDL_Scancode less, SDL_Scancode more, SDL_Scancode lessToo, SDL_Scancode moreToo) {
        return float((held.count(more) || held.count(moreToo)) - (held.count(less) || held.count(lessToo)));
    };
    return {axis(SDL_SCANCODE_A, SDL_SCANCODE_D, SDL_SCANCODE_LEFT, SDL_SCANCODE_RIGHT),
        axis(SDL_SCANCODE_S, SDL_SCANCODE_W, SDL_SCANCODE_DOWN, SDL_SCANCODE_UP)};
}

static void takeKey(const SDL_KeyboardEvent& event) {
    using Key = InputField::Key;
    static const std::map<SDL_Keycode, Key> keys{{SDLK_LEFT, Key::Left}, {SDLK_RIGHT, Key::Right}, {SDLK_UP, Key::Up},
        {SDLK_DOWN, Key::Down}, {SDLK_HOME, Key::Home}, {SDLK_END, Key::End}, {SDLK_BACKSPACE, Key::Backspace},
        {SDLK_DELETE, Key::Delete}, {SDLK_RETURN, Key::Enter}, {SDLK_KP_ENTER, Key::Enter}};
    static const std::map<SDL_Keycode, Key> withControl{
        {SDLK_a, Key::All}, {SDLK_c, Key::Copy}, {SDLK_x, Key::Cut}, {SDLK_v, Key::Paste}};
    const SDL_Keycode code = event.keysym.sym;
    if (code == SDLK_ESCAPE || code == SDLK_AC_BACK) {
        if (!event.repeat) pressBack();
        return;
    }
    InputField* field = InputField::edited();
    if (!field) return;
    const auto& table = event.keysym.mod & (KMOD_CTRL | KMOD_GUI) ? withControl : keys;
    if (const auto key = table.find(code); key != table.end()) field->press(key->second, event.keysym.mod & KMOD_SHIFT);
}

// The window may count in other units than its pixels.
static Vec2 fromWindow(std::uint32_t window, int x, int y) {
    int width = 0, height = 0;
    if (SDL_Window* of = SDL_GetWindowFromID(window)) SDL_GetWindowSize(of, &width, &height);
    if (width <= 0 || height <= 0) return canvasFromPixel({float(x), float(y)});
    return canvasFromPixel(Vec2{float(x) / float(width), float(y) / float(height)} * Screen::size());
}

void take(const SDL_Event& event) {
    switch (event.type) {
    case SDL_MOUSEMOTION:
        if (event.motion.which == SDL_TOUCH_MOUSEID) return;
        movements[mousePointer] = mouseAt = fromWindow(event.motion.windowID, event.motion.x, event.motion.y);
        return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
        move();
        mouseAt = fromWindow(event.button.windowID, event.button.x, event.button.y);
        return event.type == SDL_MOUSEBUTTONDOWN ? pointerDown(mousePointer, mouseAt)
                                                 : pointerUp(mousePointer, mouseAt);
    case SDL_MOUSEWHEEL:
        return wheel(mouseAt, event.wheel.preciseY);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return takeFinger(event.tfinger);
    case SDL_WINDOWEVENT:
        if (event.window.event != SDL_WINDOWEVENT_FOCUS_LOST) return;
        held.clear();
        return pointerLost(mousePointer);
    case SDL_APP_WILLENTERBACKGROUND:
        pointerLost(mousePointer);
        for (const auto& [finger, id] : std::exchange(fingers, {})) pointerLost(id);
        return;
    case SDL_KEYDOWN:
        held.insert(event.key.keysym.scancode);
        return takeKey(event.key);
    case SDL_KEYUP:
        held.erase(event.key.keysym.scancode);
        return;
    case SDL_TEXTINPUT:
        if (InputField* field = InputField::edited()) field->type(event.text.text);
        return;
    case SDL_TEXTEDITING:
        if (InputField* field = InputField::edited()) field->compose(event.edit.text);
        return;
    case SDL_TEXTEDITING_EXT: // a longer one
        if (InputField* field = InputField::edited()) field->compose(event.editExt.text);
        return SDL_free(event.editExt.text);
    }
}

// The input method shows its suggestions beside the caret; a phone shows its keyboard while a field is edited.
void settle() {
    static Box shownAt;
    move();
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    const InputField* field = InputField::edited();
    if (field && field->caret() != shownAt) {
        shownAt = field->caret();
        const Vec2 corner = pixelFromCanvas({shownAt.min.x, shownAt.max.y}), end = pixelFromCanvas(shownAt.max);
        const Vec2 low = pixelFromCanvas(shownAt.min);
        const SDL_Rect place{int(corner.x), int(corner.y), int(end.x - corner.x) + 1, int(low.y - corner.y) + 1};
        SDL_SetTextInputRect(&place);
    }
    if (bool(SDL_IsTextInputActive()) != bool(field)) field ? SDL_StartTextInput() : SDL_StopTextInput();
}

}
