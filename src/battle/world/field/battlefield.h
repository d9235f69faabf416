#pragma once

#include "battle/world/field/view.h"
#include "battle/world/hero/hp_bars.h"
#include "engine/draw/field.h"
#include "engine/scene/object.h"
#include "engine/widgets/graphic.h"
#include "engine/world/entity.h"

#include <string>

struct MapRange;

// What a battle scene consists of beside its windows: map, hero, camera, sounds, and the view of it all.
//
//     Object& field = buildBattlefield();
//     MapManager::pInit->InitMap(gate);
Object& buildBattlefield();

// The hero moves under the player's hand: each frame, so that it answers at once. The battle world follows.
class HeroActor : public Component {
public:
    static inline Handle<HeroActor> pInit;
    static Handle<HeroActor> Instance() { return pInit; }

    Vec3 playPos;
    void BeAttack() { hurtTime = 0.2f; } // turns red for a moment
    bool isRed() const { return hurtTime > 0; }
    bool facesRight() const { return isTurned; }

protected:
    void created() override;
    void afterFrame() override;
    void destroyed() override;

private:
    Entity playerEntity;
    float hurtTime = 0;
    bool isTurned = false;
};

// The camera follows the hero softly and never looks past the end of the map.
class MainCameraManager : public Component {
public:
    static inline Handle<MainCameraManager> pInit;

    static MainCameraManager* Instance() { return pInit.get(); }

    Camera camera;
    Camera& GetCamera() { return camera; }
    // The manager stands where its camera does, but for the shaking.
    Vec2 GetTransform() const { return camera.position; }
    Vec2 GetCameraTransform() const { return camera.position + camera.shake; }
    Vec3 GetMapPos(Vec3 pos, bool isCollider) const;

protected:
    void created() override;
    void afterFrame() override;
    void destroyed() override;

private:
    Entity cameraEntity;
};

class BattleView : public Graphic {
public:
    void draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) override;

private:
    void showMap(const MapRange& map, const Box& view);
    void addFigures(const Box& view);
    void addBars();

    Field field;
    PLayerHPCD bars;
    std::string shownMap;
};
