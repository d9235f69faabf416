/*
 * Checks the way from an SVG drawing to packed pages of pixels: loading and rendering, recolouring
 * by a palette file, turning an actor into its moves, and laying sprites out on pages. The page
 * tests use flat squares of known colour, so their places can be worked out by hand; the actor
 * test takes a real drawing from the assets. Other files live in a folder that the fixture makes
 * before a test and removes after it.
 */
#include "assets/moves.h"
#include "assets/pages.h"
#include "assets/palettes.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <zstd.h>

using namespace Art;

using std::filesystem::path;

class SpritesTest : public testing::Test {
protected:
    // The process id keeps test processes that run at the same time out of each other's files.
    path folder = path(testing::TempDir()) / ("sprites_" + std::to_string(getpid()));

    void SetUp() override { create_directories(folder); }
    void TearDown() override { remove_all(folder); }

    // The unnamed stream is destroyed at the end of its statement, which flushes and closes the
    // file before the path is handed out.
    path file(const std::string& name, const std::string& text) {
        std::ofstream(folder / name) << text;
        return folder / name;
    }

    Pixels page(const std::string& name, int width, int height) {
        std::stringstream packed;
        packed << std::ifstream(folder / (name + ".zst"), std::ios::binary).rdbuf();
        const std::string bytes = packed.str();
        Pixels pixels(width, height);
        const size_t size = pixels.data.size() * 4;
        // A pixel takes four bytes. ZSTD_decompress returns the number of bytes written or an
        // error code, so a page that unpacks to another size fails here.
        EXPECT_EQ(ZSTD_decompress(pixels.data.data(), size, bytes.data(), bytes.size()), size);
        return pixels;
    }
};

// Frame n is filled with colour + n, so neighbouring frames can be told apart on a page.
static Sprite sprite(const std::string& name, int size, uint32_t colour, int frames = 1) {
    Sprite sprite{name, {}, double(size), double(size)};
    for (int frame = 0; frame < frames; frame++) {
        Pixels picture(size, size);
        for (uint32_t& pixel : picture.data) pixel = colour + uint32_t(frame);
        sprite.frames.push_back(picture);
    }
    return sprite;
}

TEST_F(SpritesTest, ADrawingTellsItsSizeItsInsetAndItsFrames) {
    const Drawing button =
        Drawing::load(file("button.svg", "<!-- slice 37 -->\n<svg xmlns=\"x\" viewBox=\"0 0 160 80\"></svg>"));
    EXPECT_EQ(button.name, "button");
    EXPECT_EQ(button.width, 160);
    EXPECT_EQ(button.slice, 37);
    EXPECT_EQ(button.frames(), 1);
    // 768 / 128 gives six square frames, while the button with its slice counts as one although it
    // is twice as wide as high.
    const Drawing burst = Drawing::load(file("burst.svg", "<svg xmlns=\"x\" viewBox=\"0 0 768 128\"></svg>"));
    EXPECT_EQ(burst.slice, 0);
    EXPECT_EQ(burst.frames(), 6);
    EXPECT_THROW(Drawing::load(file("broken.svg", "no drawing")), std::runtime_error);
    EXPECT_THROW(render("<svg viewBox=\"0 0 1 1\"><g>", {0, 0, 1, 1}, 1, 1), std::runtime_error);
}

TEST_F(SpritesTest, NeighboursOnAPageDoNotTouch) {
    const std::string index =
        writePages(folder, "ui", {sprite("small", 4, 0xff000010), sprite("strip", 6, 0xff000020, 2)});
    // Each frame has a border of one pixel, so the strip's two frames start at columns 0 and 8,
    // and the small sprite's border at 16 with its picture at 17. The taller strip comes first
    // though it was handed over second.
    EXPECT_EQ(index,
        "page ui_0 2048 8\n"
        "sprite strip 1 1 6 6 6 6 0 2\n"
        "sprite small 17 1 4 4 4 4 0 1\n");
    const Pixels pixels = page("ui_0", 2048, 8);
    EXPECT_EQ(pixels.at(0, 0), 0xff000020) << "the edge is repeated around";
    EXPECT_EQ(pixels.at(7, 3), 0xff000020);
    EXPECT_EQ(pixels.at(8, 3), 0xff000021);
    EXPECT_EQ(pixels.at(16, 3), 0xff000010);
}

TEST_F(SpritesTest, WhatDoesNotFitGoesToTheNextPage) {
    const std::string index =
        writePages(folder, "big", {sprite("a", 1500, 1), sprite("b", 1500, 2), sprite("c", 400, 3)});
    // With its border, a takes 1502 of the 2048 columns. Another 1502 for b do not fit, but the
    // 402 for c do, so c lands at 1502 + 1 and comes before b in the index.
    EXPECT_EQ(index,
        "page big_0 2048 1502\n"
        "sprite a 1 1 1500 1500 1500 1500 0 1\n"
        "sprite c 1503 1 400 400 400 400 0 1\n"
        "page big_1 2048 1502\n"
        "sprite b 1 1 1500 1500 1500 1500 0 1\n");
    // With the border 2047 becomes 2049, wider than an empty page.
    EXPECT_THROW(writePages(folder, "huge", {sprite("d", 2047, 1)}), std::runtime_error);
}

TEST_F(SpritesTest, AnActorRunsStrikesAndFallsInItsOtherColoursToo) {
    const Drawing frog = Drawing::load(path(SOURCE_DIR) / "assets/art/actors/demon_frog.svg");
    // The wolf's line belongs to another drawing, so the frog gets just one recoloured copy.
    const path palettes = file("palettes.txt",
        "# Colours\ncolour fire line=#3c0d1a body=#ffc09a,#ea5a36,#7d1626\n"
        "demon_frog fire\nwolf fire\n");
    const std::vector<Drawing> others = recoloured(frog, palettes);
    ASSERT_EQ(others.size(), 1u);
    EXPECT_EQ(others[0].name, "demon_frog_fire");
    EXPECT_NE(others[0].text.find("#ea5a36"), std::string::npos);

    const std::vector<Sprite> own = moves(frog), fiery = moves(others[0]);
    ASSERT_EQ(own.size(), 3u);
    EXPECT_EQ(own[0].name, "demon_frog_run");
    EXPECT_EQ(own[0].frames.size(), 8u);
    EXPECT_EQ(fiery[2].name, "demon_frog_fire_death");
    for (const Sprite& move : own)
        for (size_t i = 1; i < move.frames.size(); i++)
            EXPECT_NE(move.frames[i].data, move.frames[i - 1].data) << move.name << " stands still at " << i;
    // The same frame differs between the two, so the new colours reach the pixels and not just the
    // drawing's text.
    EXPECT_NE(own[0].frames[0].data, fiery[0].frames[0].data);

    // This palette file asks for a colour that it does not define.
    EXPECT_THROW(recoloured(frog, file("wrong.txt", "demon_frog purple")), std::runtime_error);
}
