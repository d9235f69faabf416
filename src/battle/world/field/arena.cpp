#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/templates.h"
#include "engine/draw/field.h"
#include "engine/world/schedule.h"

// The field itself: its borders and walls, what lies on it at first, and the fence around a boss.

Vec3 MapBorderData::GetMapPos(Vec3 pos) const {
    return {clamped(pos.x, Lborder, Rborder), clamped(pos.y, Bborder, Tborder), pos.z};
}

Vec3 MapBorderData::GetNoClliderPos(Vec3 pos, Vec2 dir) const {
    if (!tilemap) return pos;
    const Vec3 stride{dir.x * 2.5f, dir.y * 2.5f, 0};
    for (int i = 0; i < 10; ++i, pos += stride)
        if (!tilemap->at(pos.xy())) return pos;
    return pos;
}

Vec3 BossFenceSystem::sBossFenceInfo::clamp(Vec3 pos) const {
    return {clamped(pos.x, minX, maxX), clamped(pos.y, minY, maxY), pos.z};
}

static void layOutMap(Step& step) {
    Random& random = step.world.one<Random>();
    step.world.each([&](Entity self, const EcsMapInfo& map) {
        step.next.destroy(self);
        if (!BattleSharedData::IsMainPlot() && !BattleSharedData::IsMainChallenge()) return;
        if (map.hasGoldBox) step.next.send(DroppedItemDataRequest{.pos = {0, 3, 0}, .type = eDroppedItemType::GoldBox});
        for (int i = 0; map.hasSpreadCash && i < 20; ++i) {
            const float angle = random.fraction() * pi * 2, away = 2 + 2 * random.fraction();
            step.next.send(DroppedItemDataRequest{
                .pos = {away * cosine(angle), away * sine(angle), 0}, .type = eDroppedItemType::ExpGem1});
        }
    });
}

static void build(Step& step, const BossFenceRequest& request) {
    const auto& rails = step.world.one<BossFenceConfigData>();
    const Vec3 center = request.pos;
    const float reach = float(request.dis);
    const int map = MapCreateSystem::mapTye;
    const auto place = [&](Entity rail, float x, float y) {
        step.next.make(rail, Transform{center + Vec3{x, y, 0}}, BossFenceData{});
    };
    for (int i = -request.dis; i <= request.dis; ++i) {
        if (map == 1 || map == 4 || map == 5) {
            const float side = map == 5 ? reach - 12.5f : reach + 0.5f;
            place(rails.bossFenceEntityV, -side, float(i));
            place(rails.bossFenceEntityV, side, float(i));
        }
        if (map == 1 || map == 2) {
            place(rails.bossFenceEntityH, float(i), reach + 0.5f);
            place(rails.bossFenceEntityH, float(i), -reach - 0.5f);
        }
    }
}

// While a fence stands, the next one waits.
static void buildFence(Step& step) {
    auto& requests = *step.world.find<Buffer<BossFenceRequest>>();
    if (BossFenceSystem::FenceInfo.bCreate) return;
    for (const BossFenceRequest& request : requests) {
        const Vec3 center = request.pos;
        const float reach = float(request.dis);
        BossFenceSystem::FenceInfo = {true, center.x - reach, center.x + reach, center.y - reach, center.y + reach};
        if (request.type == 1) build(step, request);
    }
    requests.clear();
}

// Each piece of the fence turns into a gem.
static void takeFenceDown(Step& step) {
    step.world.each([&](Entity self, const BossFenceData&, const Transform& place) {
        step.next.send(DroppedItemDataRequest{.pos = place.position, .type = eDroppedItemType::ExpGem1});
        step.next.destroy(self);
    });
    BossFenceSystem::FenceInfo.bCreate = false;
    step.world.each([&](Entity self, const BossFenceDeleteData&) { step.next.destroy(self); });
}

void addArena(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MapCreateSystem", layOutMap).needs<EcsMapInfo, Random, DroppedItemConfigData>();
    schedule.add(Schedule::Simulation, "BossFenceSystem", buildFence)
        .needs<BossFenceConfigData, Buffer<BossFenceRequest>>();
    schedule.add(Schedule::Simulation, "BossFenceDeleteSystem", takeFenceDown).needs<BossFenceDeleteData>();
}
