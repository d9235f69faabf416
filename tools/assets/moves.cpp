#include "moves.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <sstream>
#include <utility>

namespace Art {

// Room around the drawing for what swings out of it.
static const double margin = 32;

static const double ground = 234;

namespace {

struct Point {
    double x, y;
};

struct Swing {
    double degrees = 0, up = 0;
};

// How an actor holds itself in one frame. Angles turn clockwise.
struct Pose {
    double up = 0, lean = 0, wide = 1, high = 1;
    double fall = 0, fade = 0;
    Swing legL{}, legR{}, armL{}, armR{}, behind{}, wings{};
};

// A part of the drawing that swings, and where it hangs.
struct Part {
    std::string group;
    Point joint;
    Swing Pose::*swing;
    double share = 1;
};

}

// Two steps a round: one leg stays on the ground while the other is lifted, the body rises and leans over the leg that
// stands, and what hangs behind comes later.
static Pose running(double round) {
    const double step = std::sin(round * 2 * std::numbers::pi);
    const double late = std::sin(round * 2 * std::numbers::pi - 1);
    const double hop = std::abs(step);
    Pose pose;
    pose.up = 9 * hop;
    pose.lean = 4 * step;
    pose.wide = 1.04 - 0.06 * hop;
    pose.high = 0.95 + 0.07 * hop;
    pose.legL = {14 * step, step > 0 ? 6 * hop : -pose.up};
    pose.legR = {14 * step, step < 0 ? 6 * hop : -pose.up};
    pose.armL = {15 * step, 0};
    pose.armR = {15 * step, 0};
    pose.behind = {9 * late, 0};
    pose.wings = {20 * std::cos(round * 4 * std::numbers::pi), 0};
    return pose;
}

// Both arms turn inwards by the same angle.
static Pose keyPose(const std::array<double, 9>& key) {
    const auto [up, lean, wide, high, fall, fade, arms, behind, wings] = key;
    Pose pose{up, lean, wide, high, fall, fade};
    pose.armL = {arms, 0};
    pose.armR = {-arms, 0};
    pose.behind = {behind, 0};
    pose.wings = {wings, 0};
    return pose;
}

// Draws back, strikes with both arms, and finds its feet again.
static Pose attacking(int frame) {
    static const std::array<double, 9> keys[]{
        // up, lean, wide, high, fall, fade, arms, behind, wings
        {0, -5, 1.05, 0.91, 0, 0, -12, 6, 18},
        {4, 2, 0.97, 1.04, 0, 0, 17, -6, 26},
        {2, 6, 1.06, 0.96, 0, 0, -20, -10, -12},
        {0, 4, 1.03, 0.97, 0, 0, -8, -4, -8},
    };
    return keyPose(keys[frame]);
}

// Is knocked up, tumbles, lands on its back and fades.
static Pose dying(int frame) {
    static const std::array<double, 9> keys[]{
        // up, lean, wide, high, fall, fade, arms, behind, wings
        {4, -8, 0.94, 0.98, 0, 0, 16, 10, 25},
        {0, 0, 0.88, 0.88, 0.5, 0, 26, 14, 10},
        {0, 0, 0.88, 0.95, 1, 0, 18, 6, -6},
        {0, 0, 0.9, 0.92, 1, 0.45, 8, 0, -8},
    };
    return keyPose(keys[frame]);
}

static Point centre(Box box) { return {box.x + box.width / 2, box.y + box.height / 2}; }

// A part hangs where it comes closest to the middle of the chest.
static Point jointOf(Box part) {
    const double inset = 0.15;
    const double x = std::clamp(128.0, part.x + part.width * inset, part.x + part.width * (1 - inset));
    const double y = std::clamp(150.0, part.y + part.height * inset, part.y + part.height * (1 - inset));
    return {x, y};
}

static void insertInto(std::string& svg, const std::string& group, const std::string& attributes) {
    const std::string tag = "<g id=\"" + group + "\"";
    svg.insert(svg.find(tag) + tag.size(), attributes);
}

static bool has(const std::string& svg, const std::string& group) {
    return svg.find("<g id=\"" + group + "\"") != std::string::npos;
}

static bool within(Box inner, Box outer) {
    return inner.x >= outer.x && inner.x + inner.width <= outer.x + outer.width && inner.y >= outer.y &&
        inner.y + inner.height <= outer.y + outer.height;
}

// A hand turns less than the arm that lifts it, so that what it holds stays upright: the weapon turns part of the way
// back about the hand. What no hand holds floats.
static Part weaponOf(const std::string& svg, const std::string& unarmed) {
    const Box weapon = boxOf(svg, "weapon");
    for (const auto& [arm, swing] : {std::pair{"armL", &Pose::armL}, std::pair{"armR", &Pose::armR}}) {
        if (!has(svg, arm) || !within(weapon, boxOf(svg, arm))) continue;
        const Box sleeve = boxOf(unarmed, arm);
        const double x = std::clamp(centre(weapon).x, sleeve.x, sleeve.x + sleeve.width);
        return {"weapon", {x, sleeve.y + sleeve.height * 0.85}, swing, -0.7};
    }
    return {"weapon", centre(weapon), &Pose::behind};
}

static std::vector<Part> partsOf(const std::string& svg) {
    static const std::vector<std::pair<std::string, Swing Pose::*>> groups{{"legL", &Pose::legL}, {"legR", &Pose::legR},
        {"armL", &Pose::armL}, {"armR", &Pose::armR}, {"ribbon", &Pose::behind}, {"hairback", &Pose::behind},
        {"tail", &Pose::behind}, {"wingL", &Pose::wings}, {"wingR", &Pose::wings}};
    std::string unarmed = svg;
    if (has(svg, "weapon")) insertInto(unarmed, "weapon", " display=\"none\"");
    std::vector<Part> parts;
    for (const auto& [group, swing] : groups)
        if (has(svg, group))
            parts.push_back({group, jointOf(boxOf(unarmed, group)), swing, group == "wingR" ? -1.0 : 1.0});
    if (has(svg, "weapon")) parts.push_back(weaponOf(svg, unarmed));
    return parts;
}

// The shadow is the first thing drawn; it stays on the ground.
static std::pair<size_t, size_t> shadowOf(const std::string& svg) {
    const size_t begin = svg.find("<ellipse", svg.find("</defs>"));
    return {begin, svg.find("/>", begin) + 2};
}

// All but the shadow in a group of its own.
static std::string withFigure(std::string svg) {
    svg.insert(shadowOf(svg).second, "<g id=\"figure\">");
    svg.insert(svg.rfind("</svg>"), "</g>");
    return svg;
}

// What one sees of the figure, without its shadow and its glow.
static Box figureOf(const Drawing& actor) {
    std::string svg = actor.text;
    const auto [begin, end] = shadowOf(svg);
    svg.erase(begin, end - begin);
    const int size = 64;
    const Pixels picture = render(svg, {0, 0, actor.width, actor.height}, size, size);
    int left = size, top = size, right = 0, bottom = 0;
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
            if (picture.at(x, y) >> 24 < 200) continue;
            left = std::min(left, x);
            top = std::min(top, y);
            right = std::max(right, x + 1);
            bottom = std::max(bottom, y + 1);
        }
    const double unit = actor.width / size;
    return {left * unit, top * unit, (right - left) * unit, (bottom - top) * unit};
}

static std::string posed(std::string svg, const std::vector<Part>& parts, Box figure, const Pose& pose) {
    for (const Part& part : parts) {
        const Swing& swing = pose.*part.swing;
        std::ostringstream turn;
        turn << " transform=\"translate(0 " << -swing.up << ") rotate(" << swing.degrees * part.share << ' '
             << part.joint.x << ' ' << part.joint.y << ")\"";
        insertInto(svg, part.group, turn.str());
    }
    // Who falls turns about the own middle, and comes to lie on the ground however slim.
    const Point middle = centre(figure);
    const double sunk = (figure.height - figure.width) / 2 * pose.fall;
    std::ostringstream stand;
    stand << " opacity=\"" << 1 - pose.fade << "\" transform=\"translate(0 " << sunk - pose.up << ") rotate("
          << -84 * pose.fall << ' ' << middle.x << ' ' << middle.y << ") translate(128 " << ground << ") rotate("
          << pose.lean << ") scale(" << pose.wide << ' ' << pose.high << ") translate(-128 " << -ground << ")\"";
    insertInto(svg, "figure", stand.str());
    return svg;
}

std::vector<Sprite> moves(const Drawing& actor) {
    const std::string svg = withFigure(actor.text);
    const std::vector<Part> parts = partsOf(svg);
    const Box figure = figureOf(actor);
    // Demons come in crowds and small; heroes and bosses are looked at.
    const int size = actor.name.starts_with("hero") || actor.name.starts_with("boss") ? 254 : 126;
    const Box canvas{-margin, -margin, actor.width + 2 * margin, actor.height + 2 * margin};

    const auto strip = [&](const char* move, int frames, auto pose) {
        Sprite sprite{actor.name + move, {}, canvas.width, canvas.height};
        for (int frame = 0; frame < frames; frame++)
            sprite.frames.push_back(render(posed(svg, parts, figure, pose(frame)), canvas, size, size));
        return sprite;
    };
    return {strip("_run", 8, [](int frame) { return running(frame / 8.0); }), strip("_attack", 4, attacking),
        strip("_death", 4, dying)};
}

}
