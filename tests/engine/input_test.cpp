/*
 * Drives one text field by keys, taps, composed text and the clipboard, and then by the SDL events
 * that stand behind them. The first fixture builds a window with a canvas and a field, whose Text
 * child shows the content and whose Hint child shows while it is empty. The field's callbacks
 * append to two strings, which the tests compare to see what was reported, how often and in what
 * order. The second fixture turns canvas positions into window coordinates and hands events to
 * Input::take, so the same field is reached the way the system reaches it.
 */
#include "engine/app/application.h"
#include "engine/app/input.h"
#include "engine/app/screen.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"

#include <algorithm>
#include <cstring>
#include <gtest/gtest.h>

#include <SDL.h>

using Key = InputField::Key;

class InputTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::advance(1); // taps of the test before don't go on
        Object* window = add("Window", nullptr, canvasSize);
        window->add<Canvas>();
        Object* object = add("Name", window, {400, 80});
        object->add<Image>();
        add("Text", object, {360, 60})->add<Text>();
        add("Hint", object, {360, 60})->add<Text>();
        field = object->add<InputField>();
        // The bar closes each report, so two reports of one text differ from a single one, and an
        // empty text still leaves a mark.
        field->changed = [this](const std::string& text) { changes += text + "|"; };
        field->ended = [this](const std::string& text) { ends += text + "|"; };
    }
    void TearDown() override { Scenes::shutDown(); }

    static Object* add(const char* name, Object* parent, Vec2 size) {
        Object* object = Object::create(name, parent);
        object->add<Widget>()->setSize(size);
        return object;
    }

    const std::string& shown() const { return field->object().find("Text")->get<Text>()->text(); }

    InputField* field;
    std::string changes, ends;
};

// In the second case two steps left put the caret after x, and Backspace takes the x. In the last
// one Left without Shift drops the selection and stands at its beginning, so Delete takes 青 alone.
TEST_F(InputTest, KeysEditWholeCharacters) {
    const struct {
        const char* what;
        std::vector<std::pair<Key, bool>> keys; // with Shift?
        const char* left;
    } cases[] = {
        {"back", {{Key::Backspace, false}}, "青石x回"},
        {"in the middle", {{Key::Left, false}, {Key::Left, false}, {Key::Backspace, false}}, "青石回廊"},
        {"forward", {{Key::Home, false}, {Key::Delete, false}}, "石x回廊"},
        {"a selection", {{Key::Left, true}, {Key::Left, true}, {Key::Delete, false}}, "青石x"},
        {"all", {{Key::All, false}, {Key::Backspace, false}}, ""},
        {"at the ends", {{Key::Delete, false}, {Key::Home, false}, {Key::Backspace, false}}, "青石x回廊"},
        {"a selection left behind", {{Key::All, false}, {Key::Left, false}, {Key::Delete, false}}, "石x回廊"},
    };
    for (const auto& each : cases) {
        // Setting and focusing together have to bring the caret back to the end and drop any
        // selection, as the case before may have left either elsewhere.
        field->set("青石x回廊");
        field->focus();
        for (const auto& [key, shift] : each.keys) field->press(key, shift);
        EXPECT_EQ(field->text(), each.left) << each.what;
    }
}

TEST_F(InputTest, ItEndsOnceOnSubmitOrWhenSomethingElseIsTapped) {
    pointerDown(1, {0, 0});
    pointerUp(1, {0, 0});
    ASSERT_TRUE(field->focused());
    field->type("阿");
    EXPECT_FALSE(field->object().find("Hint")->active());
    field->press(Key::Enter);
    EXPECT_EQ(ends, "阿|");
    // Enter has already ended the editing, so a tap elsewhere finds nothing to end and adds no
    // second report.
    pointerDown(1, {900, 900});
    EXPECT_EQ(ends, "阿|");
    field->focus();
    pointerDown(1, {900, 900});
    EXPECT_EQ(ends, "阿|阿|");
    field->focus();
    // Back is used up by leaving the field, which the true result tells the caller.
    EXPECT_TRUE(pressBack());
    EXPECT_FALSE(field->focused());
    field->focus();
    field->object().setActive(false);
    EXPECT_EQ(InputField::edited(), nullptr);
    // The text changed once, when it was typed; ending and focusing again report no change.
    EXPECT_EQ(changes, "阿|");
}

TEST_F(InputTest, AnInputMethodComposesInPlace) {
    field->set("回廊");
    // Drops whatever set may have reported, so that the typed text is all that counts below.
    changes.clear();
    field->focus();
    field->press(Key::Home);
    field->compose("qing");
    EXPECT_EQ(shown(), "qing回廊");
    EXPECT_EQ(field->text(), "回廊");
    // While text is being composed, Delete leaves the field's own text alone. The caret stands at
    // the beginning, so otherwise 回 would be gone.
    field->press(Key::Delete);
    field->compose("");
    field->type("青石");
    EXPECT_EQ(shown(), "青石回廊");
    EXPECT_EQ(changes, "青石回廊|");
    // The caret stands behind the typed 青石, so the unfinished 桃花 goes in there when the tap ends
    // the editing.
    field->compose("桃花");
    pointerDown(1, {900, 900});
    EXPECT_EQ(ends, "青石桃花回廊|") << "who leaves takes what can be read";
}

TEST_F(InputTest, TheLengthCountsCharactersAndOneLineStaysOne) {
    field->limit = 4;
    field->focus();
    // The line end, two bytes, becomes one space, which counts towards the limit: 一, 二, space and
    // 三 make four, and 四五 is dropped.
    field->type("一二\r\n三四五");
    EXPECT_EQ(field->text(), "一二 三");
    field->type("六");
    EXPECT_EQ(field->text(), "一二 三");
    field->multiLine = true;
    // A limit of 0 means none. With several lines allowed, \r\n is kept as a single \n, and Enter
    // writes a line end instead of ending the editing.
    field->limit = 0;
    field->set("一\r\n二");
    field->press(Key::Enter);
    EXPECT_EQ(field->text(), "一\n二\n");
}

TEST_F(InputTest, NothingIsCopiedOutOfAMaskedField) {
    Application::setClipboard("before");
    field->masked = true;
    field->set("密码12");
    field->focus();
    // One dot for each character, not for each byte: two Chinese characters and two digits make
    // four.
    EXPECT_EQ(shown(), "●●●●");
    for (const Key key : {Key::All, Key::Copy, Key::Cut}) field->press(key);
    EXPECT_EQ(field->text(), "密码12");
    EXPECT_EQ(Application::clipboard(), "before");
    EXPECT_EQ(field->selected(), "");
    // Copy and Cut did nothing, but the selection made by All still holds, so the paste replaces
    // the whole text.
    field->press(Key::Paste);
    EXPECT_EQ(field->text(), "before");
    field->masked = false;
    // Unmasked, Cut moves "before" to the clipboard and empties the field; the two pastes then
    // write it twice.
    for (const Key key : {Key::All, Key::Cut, Key::Paste, Key::Paste}) field->press(key);
    EXPECT_EQ(field->text(), "beforebefore");
}

TEST_F(InputTest, WhatAnInputMethodMakesOfAPasswordIsLeftOut) {
    field->masked = true;
    field->focus();
    // A typed piece outside ASCII is dropped, the full-width digit included, which leaves tao and
    // 88. This concerns typing: set does put Chinese characters into a masked field, as the test
    // of the clipboard shows.
    for (const char* typed : {"tao", "桃花", "１", "88"}) field->type(typed);
    EXPECT_EQ(field->text(), "tao88");
}

TEST_F(InputTest, ACopiedLineIsPastedWithoutItsEnd) {
    field->focus();
    // On a single line the white space at the end of a paste is cut off: 138 0013, then 8000, then
    // nothing at all. The space inside the number stays.
    for (const char* copied : {"138 0013 ", "8000\r\n", " \n"}) {
        Application::setClipboard(copied);
        field->press(Key::Paste);
    }
    EXPECT_EQ(field->text(), "138 00138000");
    field->multiLine = true;
    Application::setClipboard("一\n");
    field->press(Key::Paste);
    EXPECT_EQ(field->text(), "138 00138000一\n");
}

TEST_F(InputTest, ALongTextMovesSoThatTheCaretIsInView) {
    field->set(std::string(200, 'm'));
    field->focus();
    const Box room = field->object().get<Widget>()->box();
    // End and Home jump between the far ends of a text much wider than the field, and Right takes
    // a small step; the text has to move along each time.
    for (const Key key : {Key::End, Key::Home, Key::Right, Key::End}) {
        field->press(key);
        EXPECT_GE(field->caret().min.x, room.min.x);
        EXPECT_LE(field->caret().max.x, room.max.x);
    }
    // Fifty letters are left. Had the text stayed where it was scrolled to, the caret would have
    // moved off to the left as they went.
    for (int i = 0; i < 150; ++i) field->press(Key::Backspace);
    EXPECT_GT(field->caret().min.x, room.max.x - 40) << "what is left fills the field";
    field->object().add<Clip>();
    field->set(std::string(200, 'm'));
    Painter painter;
    // Keeps the scale, turns y over and puts the canvas origin in the middle of a picture of 1080
    // by 2400, which is why 540 is added to the field's edge below.
    painter.begin({1, 0, 0, -1, 540, 1200}, 1080, 2400);
    drawCanvases(painter);
    const auto& quads = painter.picture().quads;
    EXPECT_TRUE(std::ranges::any_of(quads, [&](const Quad& quad) { return quad[0].at.x > 540 + room.max.x - 40; }))
        << "the caret is drawn, however long the text is";
    field->leave();
    EXPECT_EQ(field->object().find("Text")->get<Widget>()->anchoredPosition(), Vec2())
        << "at rest it shows its beginning";
}

// What the system reports, as the window gets it.
class EventTest : public InputTest {
protected:
    static void mouse(std::uint32_t type, Vec2 at) {
        const Vec2 pixel = pixelFromCanvas(at);
        SDL_Event event{};
        event.type = type;
        // SDL_Event is a union in which motion and button lay out their positions differently, so
        // each kind fills its own member.
        if (type == SDL_MOUSEMOTION)
            event.motion.x = int(pixel.x), event.motion.y = int(pixel.y);
        else
            event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = int(pixel.x), .y = int(pixel.y)};
        Input::take(event);
    }

    static void finger(std::uint32_t type, SDL_FingerID id, Vec2 at) {
        const Vec2 pixel = pixelFromCanvas(at), size = Screen::size();
        SDL_Event event{};
        // SDL gives finger positions as fractions of the window, from 0 to 1, hence the division.
        // Assigning the whole member overwrites the shared type, so it is named here again.
        event.tfinger = {.type = type, .fingerId = id, .x = pixel.x / size.x, .y = pixel.y / size.y};
        Input::take(event);
    }

    static void key(SDL_Keycode code, int held = 0) {
        SDL_Event event{};
        event.key.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        event.key.keysym.mod = std::uint16_t(held);
        Input::take(event);
    }

    static void text(std::uint32_t type, const char* words) {
        SDL_Event event{};
        event.type = type;
        // Both arrays of SDL 2 hold 32 bytes with the terminator, so the words have to be shorter
        // than that.
        std::strcpy(type == SDL_TEXTINPUT ? event.text.text : event.edit.text, words);
        Input::take(event);
    }
};

TEST_F(EventTest, MouseKeysAndInputMethodWriteIntoAField) {
    mouse(SDL_MOUSEBUTTONDOWN, {0, 0});
    mouse(SDL_MOUSEBUTTONUP, {0, 0});
    SDL_Event longer{};
    longer.editExt.type = SDL_TEXTEDITING_EXT;
    // Forty bytes, too long for the plain editing event, so SDL passes a pointer. The receiver has
    // to release it with SDL_free, so the copy comes from SDL's own allocator.
    longer.editExt.text = SDL_strdup("qing shi hui lang zhong yao guai hen duo");
    Input::take(longer);
    EXPECT_EQ(shown(), "qing shi hui lang zhong yao guai hen duo");
    text(SDL_TEXTEDITING, "qing");
    EXPECT_EQ(shown(), "qing");
    text(SDL_TEXTINPUT, "青");
    text(SDL_TEXTINPUT, "a");
    key(SDLK_BACKSPACE);
    EXPECT_EQ(field->text(), "青");
    // Select all, copy and paste replace 青 with itself and leave the caret behind it; the second
    // paste then adds another.
    for (const SDL_Keycode code : {SDLK_a, SDLK_c, SDLK_v}) key(code, KMOD_LCTRL);
    key(SDLK_v, KMOD_LCTRL);
    EXPECT_EQ(field->text(), "青青");
    key(SDLK_HOME, KMOD_LSHIFT);
    EXPECT_EQ(field->selected(), "青青");
    key(SDLK_ESCAPE);
    EXPECT_EQ(ends, "青青|");
}

TEST_F(EventTest, FingersAreToldApartAndAFastOneReportsOncePerFrame) {
    std::string heard;
    auto* touch = field->object().add<Touch>();
    touch->pressed = [&](const Pointer& pointer) { heard += "+" + std::to_string(pointer.id); };
    touch->released = [&](const Pointer& pointer) { heard += "-" + std::to_string(pointer.id); };
    touch->dragged = [&](const Pointer&) { heard += "~"; };
    // Finger ids of the system become small pointer numbers: 7001 is 1 and 7002 is 2. Once 7001 is
    // lifted its number is free, so 7003 becomes 1 again.
    finger(SDL_FINGERDOWN, 7001, {-100, 0});
    finger(SDL_FINGERDOWN, 7002, {100, 0});
    finger(SDL_FINGERUP, 7001, {-100, 0});
    finger(SDL_FINGERDOWN, 7003, {-100, 0});
    EXPECT_EQ(std::exchange(heard, {}), "+1+2-1+1");
    for (int frame = 0; frame < 3; ++frame) {
        // The moves of the three frames end at 20, 60 and 100, and settle passes on the last of
        // each. The first is too short for a drag, the second begins it, and the third is the one
        // reported.
        for (int i = 0; i < 5; ++i) finger(SDL_FINGERMOTION, 7002, {100, float(frame * 40 + i * 5)});
        Input::settle();
    }
    EXPECT_EQ(heard, "~") << "the first begins the drag, one is too short to count";
}
