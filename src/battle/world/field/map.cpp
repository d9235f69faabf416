#include "battle/world/field/map.h"

#include "battle/world/battle_world.h"
#include "config/rows/gates.h"
#include "core/log_helper.h"
#include "engine/chance.h"
#include "engine/world/schedule.h"
#include "shell/resources/resource_helper.h"

#include <cmath>
#include <sstream>

static constexpr const char* defaultMap = "huaguoshan_200x200";
static constexpr float wallThickness = 1;
static constexpr float planDepth = 1; // behind shadows, traps and warnings

MapBorder MapBorder::around(Vec2 middle, Vec2 size) {
    return {middle.x - size.x / 2, middle.x + size.x / 2, middle.y + size.y / 2, middle.y - size.y / 2};
}

Vec3 MapBorder::clamp(Vec3 pos) const {
    return {clamped(pos.x, Lborder, Rborder), clamped(pos.y, Bborder, Tborder), pos.z};
}

// A wall runs around the ground on which one may stand.
static Tiles wallAround(const MapBorder& border, const Sprite& sprite) {
    Tiles walls{.depth = planDepth - 0.1f};
    walls.corner = {border.Lborder - wallThickness, border.Bborder - wallThickness};
    walls.columns = int(std::ceil(border.Rborder - border.Lborder + 2 * wallThickness));
    walls.rows = int(std::ceil(border.Tborder - border.Bborder + 2 * wallThickness));
    const int thickness = int(wallThickness);
    for (int row = 0; row < walls.rows; ++row)
        for (int column = 0; column < walls.columns; ++column) {
            const bool isInside = row >= thickness && row < walls.rows - thickness && column >= thickness &&
                column < walls.columns - thickness;
            walls.sprites.push_back(isInside ? nullptr : &sprite);
        }
    return walls;
}

// The rest of a line "lay": a drawing, its size (mirrored when negative), perhaps a tint, and the places of its middle.
static bool lay(std::istream& words, std::vector<Figure>& plan) {
    std::string word;
    float scale = 0;
    if (!(words >> word >> scale)) return false;
    Figure figure{.sprite = &Sprites::get(word), .scale = std::abs(scale), .facesBack = scale < 0};
    figure.position.z = planDepth;
    if ((words >> std::ws).peek() == '#' && words >> word) {
        const auto tint = Color::parse(word);
        if (!tint) return false;
        figure.color = *tint;
    }
    do {
        char comma = 0;
        if (!(words >> figure.position.x >> comma >> figure.position.y) || comma != ',') return false;
        plan.push_back(figure);
    } while (!(words >> std::ws).eof());
    return true;
}

bool MapRange::read(const std::string& name) {
    const Bundle* bundle = ResourceHelper::Instance().load(name);
    const std::string* text = bundle ? bundle->main() : nullptr;
    if (!text) return false;
    *this = {.name = name};
    const Sprite* wall = nullptr;
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string word, sprite;
        if (!(words >> word) || word[0] == '#') continue;
        Scattered thing{};
        Vec2 size;
        if (word == "ground" && words >> sprite) {
            ground = &Sprites::get(sprite);
            if (words >> sprite) groundColor = Color::parse(sprite).value_or(white);
        } else if (word == "wall" && words >> sprite)
            wall = &Sprites::get(sprite);
        else if (word == "middle" && words >> offsetPos.x >> offsetPos.y)
            continue;
        else if (word == "stand" && words >> colliderRange.x >> colliderRange.y)
            continue;
        else if (word == "camera" && words >> cameraRange.x >> cameraRange.y)
            continue;
        else if (word == "plan" && words >> size.x >> size.y && size.x >= 1 && size.y >= 1)
            planSize = size;
        else if (word == "lay" && lay(words, plan))
            continue;
        else if (word == "scatter" && words >> sprite >> thing.square >> thing.least >> thing.most) {
            thing.sprite = &Sprites::get(sprite);
            scattered.push_back(thing);
        } else
            LogHelper::LogError("maps/" + name + ".txt: not understood: " + line);
    }
    if (wall) walls = wallAround(ColliderBorder(), *wall);
    return true;
}

void MapRange::fill(Field& field, const Box& view) const {
    const MapBorder border = CameraBorder();
    for (Figure figure : plan) {
        const Vec2 place = figure.position.xy(), half = figure.sprite->size * (figure.scale / unitsPerMeter / 2);
        const Vec2 from = view.min - half - place, to = view.max + half - place;
        for (float row = std::floor(to.y / planSize.y); row * planSize.y > from.y; --row)
            for (float column = std::floor(to.x / planSize.x); column * planSize.x > from.x; --column) {
                figure.position.x = place.x + column * planSize.x;
                figure.position.y = place.y + row * planSize.y;
                if (border.clamp(figure.position) == figure.position) field.figures.push_back(figure);
            }
    }
    unsigned kind = 0;
    for (const Scattered& thing : scattered) {
        ++kind;
        const auto squareOf = [&](float at) { return int(std::floor(at / thing.square)); };
        for (int row = squareOf(view.min.y - 2); row <= squareOf(view.max.y + 1); ++row)
            for (int column = squareOf(view.min.x - 1); column <= squareOf(view.max.x + 1); ++column) {
                Random random(unsigned(row) * 2654435761u ^ unsigned(column) * 2246822519u ^ kind * 3266489917u);
                for (int i = 0; i < 3; ++i) random.fraction();
                Figure figure{.sprite = thing.sprite, .pivot = {0.5f, 0.1f}};
                figure.position.x = (float(column) + random.fraction()) * thing.square;
                figure.position.y = (float(row) + random.fraction()) * thing.square;
                figure.scale = thing.least + (thing.most - thing.least) * random.fraction();
                figure.facesBack = random.below(2);
                figure.position.z = figure.position.y * 0.0001f;
                if (border.clamp(figure.position) == figure.position) field.figures.push_back(figure);
            }
    }
}

void MapManager::InitMap(const sm_gate& gate) {
    const std::string mapRes = gate.mapRes.find('x') == std::string::npos ? defaultMap : gate.mapRes;
    isLoaded = range.read(mapRes);
    if (!isLoaded) {
        LogHelper::LogError("没有找到地图资源:" + mapRes);
        isLoaded = range.read(defaultMap);
    }
    if (!isLoaded) return;
    const MapBorder border = range.ColliderBorder();
    mapBorderData = {border.Lborder, border.Rborder, border.Tborder, border.Bborder,
        range.walls.sprites.empty() ? nullptr : &range.walls};
    battleWorld().destroy(mapEntity);
    mapEntity = battleWorld().create(mapBorderData, DebugName{"map"}, Kept{});
}

void MapManager::destroyed() { battleWorld().destroy(mapEntity); }

MapBorder MapManager::GetMapBorder(bool isCollider) const {
    if (!isLoaded) return {};
    return isCollider ? range.ColliderBorder() : range.CameraBorder();
}

Vec3 MapManager::GetRandomMapPos(bool isCollider) const {
    if (!isLoaded) return {float(Chance::range(-10, 10)), float(Chance::range(-10, 10)), 0};
    const MapBorder border = GetMapBorder(isCollider);
    return {Chance::range(border.Lborder, border.Rborder), Chance::range(border.Bborder, border.Tborder), 0};
}

bool MapManager::IsMapColliderEdge(Vec3 pos) const {
    const MapBorder border = GetMapBorder(true);
    return pos.x >= border.Rborder || pos.x <= border.Lborder || pos.y <= border.Bborder || pos.y >= border.Tborder;
}
