#pragma once

#include "battle/world/field/view.h"
#include "engine/draw/field.h"
#include "engine/scene/object.h"
#include "engine/world/entity.h"

#include <string>
#include <vector>

struct sm_gate;

struct MapBorder {
    float Lborder = 0, Rborder = 0, Tborder = 0, Bborder = 0;

    static MapBorder around(Vec2 middle, Vec2 size);
    Vec3 clamp(Vec3 pos) const;
};

// A map as its file tells it: assets/maps/<name>.txt.
struct MapRange {
    std::string name;
    Vec2 offsetPos, colliderRange{20.2f, 20.2f}, cameraRange{20.2f, 20.2f};
    const Sprite* ground = nullptr;
    Color groundColor;
    Tiles walls;

    // Small things that stand about: one in each square of this size, each time at the same place.
    struct Scattered {
        const Sprite* sprite;
        float square, least, most; // sizes
    };
    std::vector<Scattered> scattered;

    // Ponds, paths and houses: a plan that repeats over the map. They lie below all who walk, so they hide nobody.
    std::vector<Figure> plan;
    Vec2 planSize{18, 24};

    MapBorder ColliderBorder() const { return MapBorder::around(offsetPos, colliderRange); }
    MapBorder CameraBorder() const { return MapBorder::around(offsetPos, cameraRange); }
    void fill(Field& field, const Box& view) const;

    // False when there is no such map.
    bool read(const std::string& name);
};

// The map of the running stage, and its borders for everybody: where one may stand, and what the camera shows.
class MapManager : public Component {
public:
    static inline Handle<MapManager> pInit;
    static Handle<MapManager> Instance() { return pInit; }

    // An unknown map is the default one.
    void InitMap(const sm_gate& gate);
    const MapRange* mapRange() const { return isLoaded ? &range : nullptr; }

    MapBorder GetMapBorder(bool isCollider) const;
    Vec3 GetMapPos(Vec3 pos) const { return mapBorderData.GetMapPos(pos); }
    Vec3 GetRandomMapPos(bool isCollider) const;
    bool IsMapColliderEdge(Vec3 pos) const;

protected:
    void created() override { pInit = this; }
    void destroyed() override;

private:
    MapRange range;
    bool isLoaded = false;
    MapBorderData mapBorderData;
    Entity mapEntity;
};
