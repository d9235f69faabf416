#include "engine/draw/field.h"
#include "engine/log.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>

// 40 x 40 pixels, one a unit, the origin in the middle.
struct Paper {
    static constexpr int side = 40;
    std::vector<std::uint32_t> pixels = std::vector<std::uint32_t>(side * side, 0xff000000);
    Painter painter;

    Paper() { begin(); }
    void begin() { painter.begin({1, 0, 0, -1, side / 2, side / 2}, side, side); }
    void show(const PixelBox& area = {0, 0, side, side}) {
        for (int y = area.top; y < area.bottom; ++y)
            std::fill(&pixels[y * side + area.left], &pixels[y * side + area.left] + area.width(), 0xff000000);
        rasterize(painter.picture(), {pixels.data(), side, side, side}, area);
    }
    // "#rrggbb" at a point of the canvas
    std::string at(float x, float y) const {
        char text[8];
        const std::uint32_t pixel = pixels[int(side / 2 - y) * side + int(x + side / 2)];
        std::snprintf(text, sizeof text, "#%06x", pixel & 0xffffff);
        return text;
    }
};

static const Sprite& drawn(const char* name, int width, int height, std::uint32_t (*pixel)(int x, int y)) {
    Page page{width, height, {}, {}};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) page.pixels.push_back(pixel(x, y));
    Sprite sprite;
    sprite.name = name;
    sprite.page = Pages::add(std::move(page));
    sprite.size = {float(width), float(height)};
    sprite.pixels = {0, 0, width, height};
    return Sprites::add(sprite);
}

static const Sprite& red() {
    static const Sprite& sprite = drawn("red", 8, 8, [](int, int) { return 0xffff0000; });
    return sprite;
}

static constexpr Box middle{{-10, -10}, {10, 10}};

TEST(Painter, fillsShowTheirPart) {
    using Fill = SpriteLook::Fill;
    const struct {
        Fill fill;
        float amount;
        bool leftAbove, rightAbove, leftBelow, rightBelow;
    } cases[] = {
        {Fill::Whole, 1, true, true, true, true},
        {Fill::FromLeft, 0.5f, true, false, true, false},
        {Fill::FromRight, 0.5f, false, true, false, true},
        {Fill::FromTop, 0.5f, true, true, false, false},
        {Fill::FromBottom, 0.5f, false, false, true, true},
        {Fill::Round, 0.25f, false, true, false, false}, // from the top, clockwise
        {Fill::Round, 0.75f, false, true, true, true},
        {Fill::Round, 0, false, false, false, false},
        {Fill::Round, 1, true, true, true, true},
    };
    for (const auto& each : cases) {
        Paper paper;
        SpriteLook look;
        look.fill = each.fill;
        look.amount = each.amount;
        paper.painter.sprite(red(), {}, middle, look);
        paper.show();
        const auto color = [](bool isRed) { return isRed ? "#ff0000" : "#000000"; };
        for (const float reach : {1.5f, 8.5f}) {
            EXPECT_EQ(paper.at(-reach, reach), color(each.leftAbove)) << int(each.fill) << " " << each.amount;
            EXPECT_EQ(paper.at(reach, reach), color(each.rightAbove)) << int(each.fill) << " " << each.amount;
            EXPECT_EQ(paper.at(-reach, -reach), color(each.leftBelow)) << int(each.fill) << " " << each.amount;
            EXPECT_EQ(paper.at(reach, -reach), color(each.rightBelow)) << int(each.fill) << " " << each.amount;
        }
    }
}

TEST(Painter, whatTurnsIsSeenAtEveryAngle) {
    for (const float degrees : {0.0f, 1e-6f, -1e-6f, 45.0f, 90.0f, 180.0f, 270.0f, 360.0f}) {
        Paper paper;
        paper.painter.sprite(red(), Placing::of({}, degrees, {1, 1}), middle);
        paper.show();
        EXPECT_EQ(paper.at(5, 5), "#ff0000") << degrees;
        EXPECT_EQ(paper.at(-5, -5), "#ff0000") << degrees;
    }
}

// Clear margins aren't drawn. A drawing with next to nothing in their place must look the same.
TEST(Painter, nothingIsMissingWhereAMarginIsClear) {
    static const auto isInk = [](int x, int y) { return x > 1 && x < 6 && (y == 1 || y == 2); };
    const Sprite& bare = drawn("bare", 13, 9, [](int x, int y) { return isInk(x, y) ? 0xffff0000 : 0u; });
    const Sprite& full = drawn("full", 13, 9, [](int x, int y) { return isInk(x, y) ? 0xffff0000 : 0x01000000u; });
    using Fill = SpriteLook::Fill;
    for (const Vec2 scale : {Vec2{1, 1}, Vec2{-1, 1}, Vec2{2.7f, -2.7f}, Vec2{0.5f, 0.5f}, Vec2{0.24f, 0.24f}})
        for (const float degrees : {0.0f, 25.0f})
            for (const Fill fill : {Fill::Whole, Fill::FromLeft, Fill::FromBottom}) {
                SpriteLook look;
                look.fill = fill;
                look.amount = 0.8f;
                Paper seen, wanted;
                seen.painter.sprite(bare, Placing::of({0.3f, 0.4f}, degrees, scale), {{-6, -5}, {7, 4}}, look);
                wanted.painter.sprite(full, Placing::of({0.3f, 0.4f}, degrees, scale), {{-6, -5}, {7, 4}}, look);
                seen.show();
                wanted.show();
                int most = 0, apart = 0;
                for (std::size_t i = 0; i < seen.pixels.size(); ++i) {
                    const int red = int(seen.pixels[i] >> 16 & 255), redWanted = int(wanted.pixels[i] >> 16 & 255);
                    most = std::max(most, red);
                    apart = std::max(apart, std::abs(red - redWanted));
                }
                EXPECT_GT(most, 20) << scale.x << " " << degrees << " " << int(fill);
                EXPECT_LE(apart, 2) << scale.x << " " << degrees << " " << int(fill);
            }
}

TEST(Painter, aSlicedFrameKeepsItsCorners) {
    Sprite frame = drawn(
        "frame", 8, 8, [](int x, int y) { return (x < 2 || x > 5) && (y < 2 || y > 5) ? 0xffff0000 : 0xff0000ff; });
    frame.left = frame.right = frame.top = frame.bottom = 2;
    Paper paper;
    paper.painter.sprite(frame, {}, {{-20, -10}, {20, 10}});
    paper.show();
    EXPECT_EQ(paper.at(-18.5f, 9.5f), "#ff0000");
    EXPECT_EQ(paper.at(-16.5f, 9.5f), "#0000ff");
    EXPECT_EQ(paper.at(18.5f, -9.5f), "#ff0000");
    EXPECT_EQ(paper.at(0, 0), "#0000ff");
}

TEST(Painter, coloursMixAsTheyShould) {
    Paper paper;
    paper.painter.box({}, {{-20, -20}, {20, 20}}, {0, 0, 255, 255});
    SpriteLook half, grey, lit, tinted;
    half.color = white.withAlpha(0.5f);
    grey.grey = true;
    lit.added = {0, 255, 128, 255};
    tinted.color = {128, 255, 255, 255};
    const SpriteLook looks[] = {half, grey, lit, tinted};
    for (int i = 0; i < 4; ++i)
        paper.painter.sprite(red(), {}, {{-20 + 10.0f * i, 0}, {-10 + 10.0f * i, 10}}, looks[i]);
    paper.show();
    EXPECT_EQ(paper.at(-15, 5), "#80007f");
    EXPECT_EQ(paper.at(-5, 5), "#4c4c4c");
    EXPECT_EQ(paper.at(5, 5), "#ffff80");
    EXPECT_EQ(paper.at(15, 5), "#800000");
}

TEST(Painter, clipsCutEachOther) {
    Paper paper;
    Painter& painter = paper.painter;
    painter.clip({}, {{-20, -20}, {5, 20}});
    painter.clip({}, {{-5, -20}, {20, 20}});
    painter.sprite(red(), Placing::of({}, 45, {1, 1}), {{-20, -20}, {20, 20}});
    painter.unclip();
    painter.box({}, {{-20, 10}, {20, 20}}, white);
    painter.unclip();
    paper.show();
    EXPECT_EQ(paper.at(0, 0), "#ff0000");
    EXPECT_EQ(paper.at(-7, 0), "#000000");
    EXPECT_EQ(paper.at(7, 0), "#000000");
    EXPECT_EQ(paper.at(-7, 15), "#ffffff");
    EXPECT_EQ(paper.at(7, 15), "#000000");
}

// A window in which little changes draws only that little, and looks as if all had been drawn.
TEST(Painter, onlyChangesAreDrawnAgain) {
    std::mt19937 chance(5);
    const auto anywhere = [&] { return float(chance() % 400) / 10 - 20; };
    struct Piece {
        Vec2 at;
        float turn, size;
        Color color;
    };
    const auto piece = [&] {
        return Piece{{anywhere(), anywhere()}, float(chance() % 2 * 30), 3 + float(chance() % 9),
            {std::uint8_t(chance()), 80, 200, std::uint8_t(chance() | 64)}};
    };
    std::vector<Piece> pieces;
    const auto paint = [&](Paper& paper) {
        paper.begin();
        for (const Piece& each : pieces) {
            const Vec2 half{each.size, each.size};
            paper.painter.sprite(red(), Placing::of(each.at, each.turn, {1, 1}), {-half, half}, {each.color});
        }
    };
    Paper kept;
    Picture before;
    for (int round = 0; round < 300; ++round) {
        if (pieces.size() < 4 || chance() % 3 == 0)
            pieces.insert(pieces.begin() + std::ptrdiff_t(chance() % (pieces.size() + 1)), piece());
        else if (pieces.size() > 12 || chance() % 3 == 0)
            pieces.erase(pieces.begin() + std::ptrdiff_t(chance() % pieces.size()));
        else
            pieces[chance() % pieces.size()] = piece();
        paint(kept);
        kept.show(common(difference(before, kept.painter.picture()), {0, 0, Paper::side, Paper::side}));
        before = kept.painter.picture();
        Paper whole;
        paint(whole);
        whole.show();
        ASSERT_EQ(kept.pixels, whole.pixels) << "round " << round;
        ASSERT_TRUE(difference(before, whole.painter.picture()).empty());
    }
}

static std::string logged;

TEST(Sprites, whatIsMissingOrBrokenIsNamedAndTheRestIsDrawn) {
    setLogSink([](LogLevel, std::string_view line) { logged.append(line).append("\n"); });
    const std::string folder = testing::TempDir() + "sprites/";
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "page.zst") << "no picture";
    std::ofstream(folder + "index.txt") << "page page 16 16\nsprite broken 1 1 8 8 8 8 0 1\nsprite half 1\n";
    EXPECT_TRUE(Sprites::open(folder + "index.txt"));
    EXPECT_NE(logged.find("index.txt:3"), logged.npos) << logged;

    Paper paper;
    paper.painter.sprite(Sprites::get("broken"), {}, middle);
    paper.painter.sprite(red(), {}, {{-5, -5}, {5, 5}});
    paper.painter.sprite(Sprites::get("nobody drew this"), {}, {{10, -5}, {20, 5}});
    paper.show();
    EXPECT_EQ(paper.at(-8, 0), "#000000");
    EXPECT_EQ(paper.at(0, 0), "#ff0000");
    EXPECT_NE(paper.at(15, 0), "#000000") << "a mark that one sees";
    EXPECT_NE(logged.find("page.zst"), logged.npos) << logged;
    EXPECT_NE(logged.find("nobody drew this"), logged.npos) << logged;
    EXPECT_EQ(Sprites::find("nobody drew this"), nullptr);
    logged.clear();
    Sprites::get("nobody drew this");
    EXPECT_EQ(logged, "") << "once is enough";
    setLogSink(nullptr);
}

TEST(Field, whatIsNearerStandsInFront) {
    const Sprite& green = drawn("green", 8, 8, [](int, int) { return 0xff00ff00; });
    const struct {
        float redZ, greenZ;
        const char* seen;
    } cases[] = {{0, 1, "#ff0000"}, {1, 0, "#00ff00"}, {0, 0, "#00ff00"}, {-0.0001f, 0.0001f, "#ff0000"},
        {-3, -2, "#ff0000"}, {-100, 5, "#00ff00"}}; // the last one waits behind the camera
    for (const auto& each : cases) {
        Field field;
        field.camera.size = 1200;
        for (const Sprite* sprite : {&red(), &green}) {
            Figure figure;
            figure.sprite = sprite;
            figure.scale = 240;
            figure.position = {0, 0, sprite == &green ? each.greenZ : each.redZ};
            field.figures.push_back(figure);
        }
        Paper paper;
        field.draw(paper.painter);
        paper.show();
        EXPECT_EQ(paper.at(0, 0), each.seen) << each.redZ << " " << each.greenZ;
    }
}

// In a window of half the drawings' size, rounding made some of its squares softer than their neighbours.
TEST(Field, theGroundIsEvenlySharp) {
    const Sprite& stripes = drawn("stripes", 20, 20, [](int x, int) { return x % 2 ? 0xffffffff : 0xff000000; });
    Field field;
    field.ground = &stripes;
    field.camera.size = 20;
    field.camera.position = {3.113f, 3.3f};
    Paper paper;
    field.draw(paper.painter);
    paper.show();
    for (float x = -20; x < 20; ++x) EXPECT_EQ(paper.at(x, 0), "#808080") << x;
}

TEST(Field, theCameraKnowsWhereThingsAre) {
    Camera camera;
    camera.position = {3, -2};
    camera.shake = {0.5f, 0};
    EXPECT_NEAR(camera.view().min.x, -1, 1e-4f);
    EXPECT_NEAR(camera.view().max.y, 8, 1e-4f);
    EXPECT_NEAR(camera.toCanvas({8, 8}).x, 540, 1e-3f);
    const Vec2 back = camera.toWorld({-540, -1200});
    EXPECT_NEAR(back.x, -1, 1e-4f);
    EXPECT_NEAR(back.y, -12, 1e-4f);
}
