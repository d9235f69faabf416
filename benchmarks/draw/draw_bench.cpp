/*
 * Measures frames of two widget windows and of a crowd on a field. The screen is opened once for
 * the whole program, with one callback that runs whatever function is in drawn. A benchmark
 * therefore opens the screen, builds its scene, sets drawn and only then calls drawFrames.
 * CrowdOf3000Built passes the screen by and hands its field to a painter of its own.
 */
#include "engine/app/assets.h"
#include "engine/app/screen.h"
#include "engine/draw/field.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/graphic.h"

#include <benchmark/benchmark.h>

// What one frame costs without a graphics card, in a window of 540 x 1170 pixels.

static std::function<void(Painter&)> drawn;

// The static local makes this run once, however many benchmarks call it; a second Screen::add
// would paint everything twice. The callback looks into drawn at each frame, and an empty
// std::function throws when called, so drawn must be set before the first draw.
static void openScreen() {
    static const bool isOpen = [] {
        Screen::open({540, 1170, true, ""});
        Screen::add([](Painter& painter) { drawn(painter); });
        return Assets::open();
    }();
    benchmark::DoNotOptimize(isOpen);
}

// One frame is drawn before the clock starts, to keep the costs of a first frame out of the
// result. The counters come from the last frame alone and are not averages.
static void drawFrames(benchmark::State& state) {
    Screen::draw();
    for (auto _ : state) {
        Screen::forget();
        Screen::draw();
    }
    const Screen::Figures& figures = Screen::lastFrame();
    state.counters["calls"] = figures.drawCalls;
    state.counters["quads"] = figures.quads;
    state.counters["shared pages"] = figures.sharedPages;
}

// Returns the object, not the widget, so that the caller can add an Image, a Text or a Canvas to
// it. A null parent makes a window of its own.
static Object& widget(const char* name, Object* parent, Vec2 position, Vec2 size) {
    Object* object = Object::create(name, parent);
    Widget* widget = object->add<Widget>();
    widget->setSize(size);
    widget->setAnchoredPosition(position);
    return *object;
}

static void image(Object& parent, const char* sprite, Vec2 position, Vec2 size) {
    widget(sprite, &parent, position, size).add<Image>()->set(sprite);
}

static void text(Object& parent, const std::string& words, float size, Vec2 position, Vec2 room) {
    Text* text = widget("Text", &parent, position, room).add<Text>();
    text->style.size = size;
    text->style.outline = {42, 31, 61, 255};
    text->style.outlineWidth = 4;
    text->style.across = text->style.down = Align::Middle;
    text->set(words);
}

static Object& window(const char* background) {
    Object& window = widget("Window", nullptr, {}, canvasSize);
    window.add<Canvas>();
    image(window, background, {}, canvasSize);
    return window;
}

static void LoginWindow(benchmark::State& state) {
    openScreen();
    Object& login = window("login_bg");
    image(login, "frame", {0, -200}, {860, 900});
    image(login, "ribbon", {0, 250}, {560, 154});
    text(login, "登录游戏", 56, {0, 260}, {560, 154});
    // The three inputs stand at y = 60, -70 and -200.
    for (int i = 0; i < 3; ++i) {
        image(login, "input", {0, 60.0f - 130 * float(i)}, {700, 100});
        text(login, "请输入您的账号", 36, {0, 60.0f - 130 * float(i)}, {700, 100});
    }
    image(login, "button", {0, -480}, {420, 130});
    text(login, "进入游戏", 48, {0, -480}, {420, 130});
    drawn = drawCanvases;
    drawFrames(state);
    // drawCanvases would otherwise find this window again in the next benchmark's frames.
    login.destroy();
}
BENCHMARK(LoginWindow)->Unit(benchmark::kMillisecond);

static void BagOf300Cells(benchmark::State& state) {
    openScreen();
    Object& bag = window("equip_bg");
    const char* icons[] = {"weapon_1", "armor_2", "gem_blue", "gold", "stamina", "yuanbao", "chest_gold", "belt_3"};
    for (int i = 0; i < 300; ++i) {
        // Fifteen cells to a row, twenty rows. Cell 37 is in column 7 of row 2, at (0, 800). The
        // division i / 15 has to stay a whole-number one, or the rows would slope.
        const Vec2 at{-490.0f + 70 * float(i % 15), 1000 - 100 * float(i / 15)};
        image(bag, "cell", at, {68, 68});
        image(bag, icons[i % 8], at, {58, 58});
        text(bag, std::to_string(i * 7), 22, at - Vec2{0, 24}, {68, 24});
    }
    drawn = drawCanvases;
    drawFrames(state);
    bag.destroy();
}
BENCHMARK(BagOf300Cells)->Unit(benchmark::kMillisecond);

// 3,000 running demons and 200 damage numbers that are new in every frame.
static void fillCrowd(Field& field, std::vector<TextBlock>& numbers, int frame) {
    const Sprite* demons[] = {&Sprites::get("demon_frog_run"), &Sprites::get("demon_mushroom_run"),
        &Sprites::get("demon_boar_run"), &Sprites::get("demon_bat_run")};
    field.clear();
    for (int i = 0; i < 3000; ++i) {
        Figure figure;
        figure.sprite = demons[i % 4];
        // Spreads the figures without random numbers, x from -4.5 to 4.49 and y from -10 to 9.99;
        // figure 100 stands at (-3.5, 1). The depth follows y but stays within 0.001 of zero, far
        // from the -1 of the damage numbers.
        const float x = float(i * 37 % 900) / 100 - 4.5f, y = float(i * 91 % 2000) / 100 - 10;
        figure.position = {x, y, y * 0.0001f};
        figure.scale = 0.4f;
        // Starting from i puts neighbours at different points of their run.
        figure.frame = i + frame;
        field.figures.push_back(figure);
    }
    TextStyle style;
    style.size = 40;
    style.outline = black;
    style.outlineWidth = 4;
    numbers.clear();
    // All blocks are made before the first address is taken, because push_back may move the
    // vector's storage and leave earlier pointers dangling. For the same reason numbers must stay
    // untouched until the field has been drawn. Adding frame changes the words, so each frame has
    // new text to lay out.
    for (int i = 0; i < 200; ++i) numbers.push_back(layOutText(std::to_string(1000 + i * 31 + frame), style, {}));
    for (int i = 0; i < 200; ++i)
        field.texts.push_back({&numbers[i], {float(i * 53 % 900) / 100 - 4.5f, float(i * 7 % 200) / 10 - 10, -1}});
}

static void CrowdOf3000(benchmark::State& state) {
    openScreen();
    Field field;
    field.ground = &Sprites::get("ground_grass");
    std::vector<TextBlock> numbers;
    int frame = 0;
    // Holds references to field, numbers and frame, which end with this function. Whoever draws
    // the screen next must set drawn anew first.
    drawn = [&](Painter& painter) {
        fillCrowd(field, numbers, ++frame);
        field.draw(painter);
    };
    drawFrames(state);
}
BENCHMARK(CrowdOf3000)->Unit(benchmark::kMillisecond);

// The same, without the pixels: sorting and building.
static void CrowdOf3000Built(benchmark::State& state) {
    openScreen();
    Field field;
    std::vector<TextBlock> numbers;
    // Filled once before the loop: laying out the numbers is not part of the time here, whereas
    // CrowdOf3000 pays for it in each frame.
    fillCrowd(field, numbers, 0);
    Painter painter;
    for (auto _ : state) {
        // Origin in the middle of the 540 x 1170 picture, y turned over: (400, 400) lands on (465,
        // 390).
        painter.begin({0.4875f, 0, 0, -0.4875f, 270, 585}, 540, 1170);
        field.draw(painter);
    }
    state.counters["quads"] = double(painter.picture().quads.size());
}
BENCHMARK(CrowdOf3000Built)->Unit(benchmark::kMillisecond);
