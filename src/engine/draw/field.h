#pragma once

#include "engine/draw/painter.h"

#include <vector>

// Where one looks at the battlefield. World units, y up; things nearer to the camera have the lower z.
struct Camera {
    Vec2 position, shake;
    float size = 10; // half the height of what it sees

    Box view() const; // the visible part of the world
    Placing toCanvas() const;
    Vec2 toCanvas(Vec2 world) const { return toCanvas()(world); }
    Vec2 toWorld(Vec2 canvas) const { return toCanvas().inverse()(canvas); }
    Vec2 inView(Vec2 world) const; // 0 to 1 across what it sees, from the lower left
};

// A drawing's own size: so many canvas units are one world unit.
inline constexpr float unitsPerMeter = 120;

// Something on the battlefield: a demon, a bullet, an effect.
struct Figure {
    const Sprite* sprite = nullptr;
    Vec3 position;          // of its pivot
    Vec2 pivot{0.5f, 0.5f}; // (0, 0) is the drawing's lower left corner
    float scale = 1, rotation = 0;
    bool facesBack = false; // turned by half a turn: mirrored
    int row = 0, frame = 0; // frames begin anew after the last one of the row
    float length = 0;       // bolts reach so far from their pivot, whatever their drawing's width
    float alpha = 1;
    float ring = 1;      // how far a ring has closed
    Color color = white; // tints it
    Color added = black; // lights it up: a hit
};

// A text that was laid out once and flies: a damage number. Its middle is at the position.
struct FigureText {
    const TextBlock* text = nullptr;
    Vec3 position;
    float scale = 1, alpha = 1;
};

// How much somebody has left.
struct FigureBar {
    Vec3 position; // of its middle
    Vec2 size{1, 0.12f};
    float amount = 1;
    Color color{240, 74, 85, 255};
};

// Squares that stand on the map, such as walls.
struct Tiles {
    Vec2 corner; // lower left, in the world
    float side = 1;
    float depth = 0; // what lies deeper is below them
    int columns = 0, rows = 0;
    std::vector<const Sprite*> sprites; // row by row from below; none where nothing stands

    const Sprite* at(Vec2 point) const;
};

// What a battle shows, filled anew for each frame. All of it stands in one order of depth.
struct Field {
    Camera camera;
    const Sprite* ground = nullptr; // repeated
    Color groundColor = white;      // tints it
    Tiles tiles;
    std::vector<Figure> figures;
    std::vector<FigureText> texts;
    std::vector<FigureBar> bars;

    void clear(); // figures, texts and bars
    void draw(Painter& painter) const;
};
