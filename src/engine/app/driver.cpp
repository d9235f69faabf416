#include "engine/app/driver.h"

#include "engine/app/loop.h"
#include "engine/app/screen.h"
#include "engine/clock.h"
#include "engine/http/http.h"
#include "engine/http/smtp.h"
#include "engine/scene/scene.h"
#include "engine/widgets/controls.h"

#include <charconv>
#include <chrono>
#include <cmath>
#include <optional>
#include <thread>

namespace Driver {

static constexpr double patience = 10;        // driven seconds
static constexpr double requestPatience = 60; // real ones
static bool waitsForRequests = true;

void waitForRequests(bool waits) { waitsForRequests = waits; }

void fail(const std::string& what, std::string_view path) { throw StepFailed(what + "\n" + tree(path)); }

// "Row:3": the third visible Row; 0 when no number is said.
static int numberIn(std::string_view& name) {
    const auto colon = name.rfind(':');
    int number = 0;
    if (colon == name.npos) return 0;
    const auto [end, error] = std::from_chars(name.data() + colon + 1, name.data() + name.size(), number);
    if (error != std::errc() || end != name.data() + name.size()) return 0;
    name = name.substr(0, colon);
    return number;
}

// The first visible match on each level whose rest matches too.
static Object* visibleBelow(const std::vector<Object*>& children, std::string_view path) {
    const auto slash = path.find('/');
    std::string_view name = path.substr(0, slash);
    const int wanted = numberIn(name);
    int number = 0;
    for (Object* child : children) {
        if (!child->visible() || child->name != name || (wanted > 0 && ++number != wanted)) continue;
        Object* found = slash == path.npos ? child : visibleBelow(child->children(), path.substr(slash + 1));
        if (found) return found;
    }
    return nullptr;
}

Object* find(std::string_view path) { return visibleBelow(Scenes::tops(), path); }

static Object* textBelow(const Object& object, std::string_view text) {
    if (!object.visible()) return nullptr;
    for (Object* child : object.children())
        if (Object* found = textBelow(*child, text)) return found;
    const Text* own = object.get<Text>();
    return own && own->drawn && own->text().find(text) != std::string::npos ? &own->object() : nullptr;
}

Object* findText(std::string_view text) {
    for (const Object* top : Scenes::tops())
        if (Object* found = textBelow(*top, text)) return found;
    return nullptr;
}

void finishRequests() {
    const auto begin = std::chrono::steady_clock::now();
    while (waitsForRequests && (Http::busy() || Smtp::busy())) {
        if (std::chrono::steady_clock::now() - begin > std::chrono::duration<double>(requestPatience))
            fail("a request does not end", {});
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Http::deliver();
    }
}

void frame() {
    finishRequests();
    Loop::frame(1.0 / 60);
}

void pass(double realSeconds) {
    for (double end = Clock::sinceStart() + realSeconds - 1e-6; Clock::sinceStart() < end && !Loop::quitting();)
        frame();
}

void passGame(double seconds) {
    const double end = Clock::gameTime() + seconds - 1e-6;
    double stoodStill = 0;
    while (Clock::gameTime() < end && !Loop::quitting()) {
        frame();
        stoodStill = Clock::timeScale() > 0 ? 0 : stoodStill + Clock::realDelta();
        if (stoodStill > patience) fail("game time stands still", {});
    }
}

// A plain surface without colour is a tap area, which is meant to be invisible.
static bool isFadedOut(const Object& object) {
    for (const Object* outer = &object; outer; outer = outer->parent())
        if (const Group* group = outer->get<Group>(); group && group->alpha <= 0) return true;
    const Image* image = object.get<Image>();
    const Graphic* own = object.get<Graphic>();
    return own && own->alpha() <= 0 && !(image && (image->sprite.empty() || image->sprite == "plain"));
}

static bool isOnCanvas(Vec2 point) { return Box{canvasSize / -2, canvasSize / 2}.holds(point); }

// Why no finger reaches the widget, if it is there at all.
static std::string obstacleOf(std::string_view path) {
    const Object* object = path.empty() ? nullptr : find(path);
    const Widget* widget = object ? widgetOf(*object) : nullptr;
    if (!widget) return "";
    const Vec2 middle = widget->placing()(widget->box().center());
    if (isFadedOut(*object)) return ", which is faded out";
    if (!isOnCanvas(middle)) return ", which is off the screen";
    const Object* top = hit(middle);
    return top && top != object && !top->isBelow(*object) ? ", behind " + top->path() : "";
}

void waitUntil(const std::function<bool()>& condition, std::string_view what, std::string_view path) {
    for (const double end = Clock::sinceStart() + patience; !condition(); frame()) {
        if (Loop::quitting()) fail("the client has ended before " + std::string(what), path);
        if (Clock::sinceStart() > end) fail("in vain for " + std::string(what) + obstacleOf(path), path);
    }
}

void wait(std::string_view path) {
    waitUntil([&] { return find(path); }, std::string(path) + " to show", path);
}

void waitText(std::string_view text) {
    waitUntil([&] { return findText(text); }, "the text \"" + std::string(text) + "\"");
}

void gone(std::string_view path) {
    waitUntil([&] { return !find(path); }, std::string(path) + " to go", path);
}

static Vec2 middleOf(const Object& object) {
    const Widget* widget = widgetOf(object);
    return widget ? widget->placing()(widget->box().center()) : Vec2();
}

// Where a finger reaches it, its middle before all; none when it is covered, faded out or out of view. What listens
// itself is touched beside the buttons that lie on it.
static std::optional<Vec2> spotOf(Object& object) {
    const Widget* widget = widgetOf(object);
    if (!widget || isFadedOut(object)) return {};
    const Box box = widget->box();
    const Placing placing = widget->placing();
    Object* listener = tapListener(&object);
    for (const Vec2 share :
        {Vec2{.5f, .5f}, {.25f, .5f}, {.75f, .5f}, {.5f, .25f}, {.5f, .75f}, {.1f, .1f}, {.9f, .9f}}) {
        const Vec2 at = placing(box.min + box.size() * share);
        Object* top = isOnCanvas(at) ? hit(at) : nullptr;
        if (!top) continue;
        const bool isInside = listener != &object && (top == &object || top->isBelow(object));
        if (isInside || (listener && tapListener(top) == listener)) return at;
    }
    return {};
}

// As soon as it is shown, within reach and stands still; what never does is touched in motion.
static Vec2 reach(const std::function<Object*()>& look, std::string_view name) {
    std::optional<Vec2> spot;
    int reached = 0;
    waitUntil(
        [&] {
            Object* object = look();
            const auto before = std::exchange(spot, object ? spotOf(*object) : std::nullopt);
            reached = spot ? reached + 1 : 0;
            return reached > 120 || (spot && spot == before);
        },
        "a finger to reach " + std::string(name), name);
    return *spot;
}

static Vec2 reach(std::string_view path) {
    return reach([&] { return find(path); }, path);
}

void touch(Vec2 at, double seconds) {
    pointerDown(1, at);
    frame();
    pass(seconds);
    pointerUp(1, at);
    frame();
}

void tap(std::string_view path) { touch(reach(path), 0.05); }
void press(std::string_view path, double seconds) { touch(reach(path), seconds); }

void tapText(std::string_view text) {
    touch(reach([&] { return findText(text); }, text), 0.05);
}

void drag(Vec2 from, Vec2 way, double seconds) {
    const int steps = std::max(2, int(std::lround(seconds * 60)));
    pointerDown(1, from);
    for (int i = 1; i <= steps; ++i) {
        frame();
        pointerMove(1, from + way * (float(i) / float(steps)));
    }
    frame();
    pointerUp(1, from + way);
    frame();
}

void drag(std::string_view path, Vec2 way, double seconds) { drag(reach(path), way, seconds); }

void dragTo(std::string_view path, std::string_view to, double seconds) {
    wait(to);
    const Vec2 from = reach(path);
    drag(from, middleOf(*find(to)) - from, seconds);
}

void pull(std::string_view path, Vec2 way, double seconds) {
    const Vec2 from = reach(path);
    pointerDown(1, from);
    for (const float part : {0.5f, 1.f}) {
        frame();
        pointerMove(1, from + way * part);
    }
    pass(seconds);
    pointerUp(1, from + way);
    frame();
}

void wheel(std::string_view path, float lines) {
    ::wheel(reach(path), lines);
    pass(0.2);
}

void scroll(std::string_view path) {
    wait(path);
    Object* item = find(path);
    for (Object* outer = item->parent(); outer; outer = outer->parent())
        if (auto* view = outer->get<ScrollView>()) view->scrollTo(*item);
    pass(0.3);
}

void type(std::string_view path, std::string_view text) {
    tap(path);
    InputField* field = InputField::edited();
    if (!field) fail("no field takes what is typed at " + std::string(path), path);
    field->press(InputField::Key::All);
    field->type(text);
    frame();
}

void enter() {
    InputField* field = InputField::edited();
    if (!field) fail("no field is being edited", {});
    field->press(InputField::Key::Enter);
    frame();
}

void back() {
    if (!pressBack()) fail("nobody listens to the back key", {});
    frame();
}

// Its own text, else the first one below it.
static const Text* textOf(const Object& object) {
    if (const Text* own = object.get<Text>()) return own;
    for (const Object* child : object.children())
        if (const Text* found = child->active() ? textOf(*child) : nullptr) return found;
    return nullptr;
}

std::string read(std::string_view path) {
    wait(path);
    const Text* text = textOf(*find(path));
    if (!text) fail("there is no text in " + std::string(path), path);
    return text->text();
}

static std::string labelled(const Object& object) {
    const Text* text = textOf(object);
    return text && !text->text().empty() ? " \"" + text->text() + "\"" : "";
}

static void listBelow(Object& object, std::vector<Target>& list) {
    if (!object.visible()) return;
    for (const auto& part : object.components())
        if (const auto* touch = dynamic_cast<const Touch*>(part.get()); touch && touch->takesTaps()) {
            if (const auto spot = spotOf(object)) list.push_back({&object, *spot});
            break;
        }
    for (Object* child : object.children()) listBelow(*child, list);
}

std::vector<Target> targets() {
    std::vector<Target> list;
    for (Object* top : Scenes::tops()) listBelow(*top, list);
    return list;
}

std::string tappable() {
    std::string list;
    for (const Target& target : targets()) list += target.object->path() + labelled(*target.object) + "\n";
    return list;
}

static void drawTree(const Object& object, int depth, int deepest, std::string& drawn) {
    drawn += std::string(std::size_t(depth) * 2, ' ') + object.name;
    if (!object.active()) drawn += " (hidden)";
    if (const Text* text = object.get<Text>()) drawn += " \"" + text->text() + "\"";
    drawn += "\n";
    if (depth == deepest && !object.children().empty()) drawn += std::string(std::size_t(depth) * 2 + 2, ' ') + "...\n";
    if (depth < deepest)
        for (const Object* child : object.children()) drawTree(*child, depth + 1, deepest, drawn);
}

// Of the innermost widget on the path that there is, hidden or not.
std::string tree(std::string_view path) {
    std::string drawn;
    for (std::string_view part = path; !part.empty(); part = part.substr(0, part.rfind('/'))) {
        const Object* found = find(part) ? find(part) : Scenes::find(part);
        if (found) {
            drawTree(*found, 0, 4, drawn);
            return (found->parent() ? found->parent()->path() + "/" : "") + drawn;
        }
        if (part.find('/') == part.npos) break;
    }
    for (const Object* top : Scenes::tops()) drawTree(*top, 0, 1, drawn);
    return drawn;
}

}
