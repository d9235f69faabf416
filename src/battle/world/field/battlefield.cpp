#include "battle/world/field/battlefield.h"

#include "battle/world/battle_world.h"
#include "battle/world/damage_numbers.h"
#include "battle/world/field/drawing.h"
#include "battle/world/field/map.h"
#include "battle/world/hero/hero.h"
#include "battle/world/shared_data.h"
#include "engine/clock.h"
#include "engine/widgets/canvas.h"
#include "engine/world/schedule.h"
#include "shell/resources/audio.h"

#include <algorithm>
#include <cmath>

Object& buildBattlefield() {
    Object& field = *Object::create("Battlefield");
    field.add<Widget>();
    field.add<Canvas>()->order = Layer::page - 1;
    field.add<MapManager>();
    field.add<AudioManager>();
    field.add<HeroActor>();
    field.add<MainCameraManager>();
    field.add<BattleView>()->takesHits = false;
    return field;
}

void HeroActor::created() {
    pInit = this;
    playerEntity = battleWorld().create(HeroActorData{}, DebugName{"HeroActor"}, Kept{});
}

void HeroActor::destroyed() { battleWorld().destroy(playerEntity); }

void HeroActor::afterFrame() {
    hurtTime -= Clock::gameDelta();
    HeroActorData& hero = *battleWorld().get<HeroActorData>(playerEntity);
    if (hero.state >= 3) return;
    hero.inputDir = BattleSharedData::joystickInput;
    hero.state = dot(hero.inputDir, hero.inputDir) >= 1e-10f;
    if (!hero.state) return;
    if (hero.inputDir.x != 0) isTurned = hero.inputDir.x > 0;
    const Vec3 goal = playPos + hero.inputDir * (playerAttribute.MoveSpeed * Clock::gameDelta());
    const auto& fence = BossFenceSystem::FenceInfo;
    playPos = fence.bCreate ? fence.clamp(goal) : goal;
    if (MapManager::pInit) playPos = MapManager::pInit->GetMapPos(playPos); // a fence may reach over the map's edge
    hero.pos = playPos;
}

void MainCameraManager::created() {
    pInit = this;
    cameraEntity = battleWorld().create(MainCameraData{}, DebugName{"camera"}, Kept{});
}

void MainCameraManager::destroyed() { battleWorld().destroy(cameraEntity); }

// A map that is smaller than the view stands still.
Vec3 MainCameraManager::GetMapPos(Vec3 pos, bool isCollider) const {
    const MapBorder border = MapManager::pInit ? MapManager::pInit->GetMapBorder(isCollider) : MapBorder{};
    const float wide = 0.5f * camera.size - 0.5f, high = camera.size - 0.5f;
    const float left = border.Lborder + wide, right = border.Rborder - wide;
    const float bottom = border.Bborder + high, top = border.Tborder - high;
    return {pos.x < left ? left : std::min(pos.x, right),
        pos.y < bottom || top < bottom ? bottom : std::min(pos.y, top), pos.z};
}

void MainCameraManager::afterFrame() {
    const Vec3 hero = HeroActor::pInit ? HeroActor::pInit->playPos : Vec3{};
    const Vec2 goal = GetMapPos(hero, false).xy();
    camera.position += (goal - camera.position) * std::clamp(Clock::gameDelta() * 10, 0.0f, 1.0f);
    camera.shake = ShakeCameraSystem::offset;
    const Box seen = camera.view();
    *battleWorld().get<MainCameraData>(cameraEntity) = {seen.min.x, seen.max.x, seen.min.y, seen.max.y};
}

static std::uint8_t light(float value) { return std::uint8_t(std::clamp(value, 0.0f, 1.0f) * 255); }

// The newest place of a trail is that of the figure itself.
static void addTrail(Field& field, const Drawing& drawing, const TrailData& trail) {
    const Figure figure = field.figures.back();
    for (int i = 1; i < trail.count; ++i) {
        Figure& shadow = field.figures.emplace_back(figure);
        const Transform& place = trail.past[i];
        shadow.position.x = place.position.x;
        shadow.position.y = place.position.y;
        shadow.position.z += 0.0001f * float(i);
        shadow.rotation += angleOf(place.rotation.right()) - angleOf(trail.past[0].rotation.right());
        shadow.alpha *= drawing.trail * (1 - float(i) / float(trail.most));
    }
}

void BattleView::addFigures(const Box& view) {
    World& world = battleWorld();
    // The hero's object is a frame ahead of the world.
    const Handle<HeroActor> actor = HeroActor::pInit;
    const Transform* heroPlace = world.get<Transform>(playerAttribute.entity);
    const Vec3 ahead = actor && heroPlace && playerAttribute.HP > 0
        ? Vec3{actor->playPos.x, actor->playPos.y, actor->playPos.y * 0.0001f} - heroPlace->position
        : Vec3{};

    world.each([&](Entity self, const Look& look, const Transform& own, const Family* family, const TrailData* trail) {
        const Drawing& drawing = *look.drawing;
        const bool isPart = family && family->parent;
        Transform place = isPart ? worldPlace(world, self) : own;
        const bool isHero = self == playerAttribute.entity;
        if (isHero || (isPart && family->parent == playerAttribute.entity)) place.position += ahead;
        if (place.scale == 0 || place.position.z < -10) return; // bullets wait behind the camera
        const float reach = 3 * place.scale + look.length;
        if (place.position.x < view.min.x - reach || place.position.x > view.max.x + reach ||
            place.position.y < view.min.y - reach || place.position.y > view.max.y + reach)
            return;
        const Drawing::Row& row = drawing.rows[look.playRow];
        if (!row.sprite) return;
        Figure& figure = field.figures.emplace_back();
        figure.sprite = row.sprite;
        figure.pivot = row.pivot;
        figure.frame = int(look.index);
        figure.position = place.position;
        if (drawing.stands) figure.position.z = figure.position.y * 0.0001f;
        figure.position.z += drawing.depth;
        figure.scale = place.scale * drawing.scale;
        figure.facesBack = isHero ? actor && actor->facesRight() : place.rotation.y > 0.7f || place.rotation.y < -0.7f;
        figure.rotation = drawing.turn + (figure.facesBack ? 0 : angleOf(place.rotation.right()));
        if (drawing.spin != 0) figure.rotation += float(std::fmod(world.time * drawing.spin, 360));
        figure.length = look.length;
        figure.alpha = look.alpha;
        figure.ring = look.progress;
        figure.color = isHero && actor && actor->isRed() ? Color{255, 90, 90} : drawing.color;
        // Bosses are hit all the time: at full strength they would stay white.
        const float glow = world.get<HPProgressData>(self) ? 0.4f : 1;
        figure.added = {light(look.addColor[0] * glow), light(look.addColor[1] * glow), light(look.addColor[2] * glow)};
        if (trail) addTrail(field, drawing, *trail);
    });
}

// A boss's bar stands over its head, however tall it is drawn.
void BattleView::addBars() {
    if (playerAttribute.entity && playerAttribute.HPMax > 0 && HeroActor::pInit)
        bars.SetHP(HeroActor::pInit->playPos, float(playerAttribute.HP) / float(playerAttribute.HPMax));
    else
        bars.hideHP();
    bars.HideBossHP();
    int index = 0;
    battleWorld().each([&](const HPProgressData& health, const Transform& place, const Look& look) {
        if (place.scale == 0) return;
        const Drawing::Row& row = look.drawing->rows[0];
        const float height = row.sprite->size.y / unitsPerMeter * (0.9f - row.pivot.y);
        bars.SetBossHP(
            place.position + Vec3{0, height * place.scale * look.drawing->scale, 0}, health.progress, index++);
    });
    bars.addTo(field);
}

void BattleView::showMap(const MapRange& map, const Box& view) {
    if (shownMap != map.name) {
        shownMap = map.name;
        field.ground = map.ground;
        field.groundColor = map.groundColor;
        field.tiles = map.walls;
    }
    map.fill(field, view);
}

void BattleView::draw(Painter& painter, const Placing&, const Box&, float, bool) {
    field.clear();
    if (MainCameraManager::pInit) field.camera = MainCameraManager::pInit->camera;
    const Box view = field.camera.view();
    const MapRange* map = MapManager::pInit ? MapManager::pInit->mapRange() : nullptr;
    if (map) showMap(*map, view);
    addFigures(view);
    addBars();
    for (const DamageTextActor* number : DamageTextManager::shown())
        field.texts.push_back({&number->text, number->position + number->aside, number->scale});
    field.draw(painter);
}
