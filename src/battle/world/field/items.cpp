#include "battle/world/field/items.h"

#include "battle/world/battle_world.h"
#include "battle/world/helper.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"
#include "engine/world/schedule.h"

#include <algorithm>

static float anyAngle(Random& random) { return random.fraction() * pi * 2; }
static Vec3 around(float angle) { return {cosine(angle), sine(angle), 0}; }
static bool isLight(eDroppedItemType type) { return int(type) <= int(eDroppedItemType::ExpGem4); }

void dropItems(Commands& next, const MonsterData& monster) {
    if (monster.DropId) {
        next.send(DroppedItemDataRequest{.pos = monster.pos, .type = eDroppedItemType(monster.DropId)});
        return;
    }
    for (int i = 1; i <= EcsMonsterDrop::Count; ++i) {
        const int id = monster.DropIds[i];
        if (id < 1) continue;
        // Numbers from 1000 on are pieces of equipment: they come in a bag.
        const bool isEquipment = id >= 1000;
        next.send(DroppedItemDataRequest{.pos = monster.pos,
            .type = isEquipment ? eDroppedItemType::WeaponBag : eDroppedItemType(id),
            .nearRandomRange = (isEquipment || i == 1 ? 0 : 2) + float(i) * 0.2f,
            .id = isEquipment ? id : 0,
            // The result leaves no time to fetch it, and only the story keeps what is found.
            .comes = monster.monsterType == MonsterKind::Boss && BattleSharedData::IsMainPlot()});
    }
}

static Entity templateOf(eDroppedItemType type, const DroppedItemConfigData& items) {
    using enum eDroppedItemType;
    switch (type) {
    case Gold1:
        return items.Gold1Entity;
    case Gold2:
        return items.Gold2Entity;
    case Gold3:
        return items.Gold3Entity;
    case ExpGem1:
        return items.ExpGem1Entity;
    case ExpGem2:
        return items.ExpGem2Entity;
    case ExpGem3:
        return items.ExpGem3Entity;
    case ExpGem4:
        return items.ExpGem4Entity;
    case Magnet:
        return items.MagnetEntity;
    case Bomb:
        return items.BombEntity;
    case ChickenLeg:
        return items.ChickenLegEntity;
    case GoldBox:
        return items.GoldBoxEntity;
    case SkillBox:
        return items.SkillBoxEntity;
    case WeaponBag:
    case ArmorBag:
    case NecklaceBag:
    case BeltBag:
    case GloveBag:
    case BootsBag:
        return items.EquipBoxPrefab;
    case BlueprintBag:
        return items.TuZhiEntity;
    default:
        return {};
    }
}

static bool isBag(eDroppedItemType type) {
    return type >= eDroppedItemType::WeaponBag && type <= eDroppedItemType::BootsBag;
}

static int valueOf(const DroppedItemDataRequest& request) {
    if (!BattleItemCfg::IsBox(int(request.type))) return BattleItemCfg::GetItemById(int(request.type)).extends;
    return isBag(request.type) ? request.id : 1;
}

// Thrown up and out, never into a wall.
static DroppedItemAnimationData thrown(
    const DroppedItemDataRequest& request, const MapBorderData& border, Random& random) {
    const Vec3 start = request.pos;
    const float angle = anyAngle(random);
    const Vec3 aim = start + around(angle) * (request.nearRandomRange * random.fraction());
    const Vec3 end =
        GeneralHelper::GetSceenInPos(border.GetNoClliderPos(aim, around(anyAngle(random)).xy()), border, 0);
    const Vec3 top = (start + end) * 0.5f + Vec3{0, 2, 0};
    return {0, start, GeneralHelper::GetSceenInPos(top, border, 0), end};
}

static void createItems(Step& step) {
    if (BattleSharedData::IsPvPMode()) return;
    auto& requests = *step.world.find<Buffer<DroppedItemDataRequest>>();
    if (requests.empty()) return;
    const auto& templates = step.world.one<DroppedItemConfigData>();
    const auto& border = step.world.one<MapBorderData>();
    Random& random = step.world.one<Random>();
    for (const DroppedItemDataRequest& request : requests) {
        const Entity item = step.next.make(templateOf(request.type, templates));
        if (!item) continue;
        if (request.type == eDroppedItemType::GoldBox || isBag(request.type)) step.next.add(item, SceenTipData{});
        if (request.type == eDroppedItemType::SkillBox) step.next.add(item, SceenTipData{.type = 1});
        step.next.add(
            item, DroppedItemData{.itemType = request.type, .value = valueOf(request), .useMagnet = request.comes});
        Vec3 base = request.pos;
        if (!isLight(request.type)) {
            const DroppedItemAnimationData flight = thrown(request, border, random);
            step.next.add(item, flight);
            base = flight.endPos;
        }
        const Vec3 place = border.GetNoClliderPos(base, around(anyAngle(random)).xy());
        step.next.add(item, Transform{GeneralHelper::GetSceenInPos(place, border, random.fraction() * 0.05f)});
    }
    requests.clear();
}

static void flyOut(Step& step) {
    step.world.each([&](Entity self, Transform& place, DroppedItemAnimationData& flight, const DroppedItemData&) {
        flight.aniTime += step.dt * 2;
        if (flight.aniTime >= 1) return step.next.remove<DroppedItemAnimationData>(self);
        const float t = flight.aniTime, left = 1 - t;
        place.position = flight.startPos * (left * left) + flight.controlPos * (2 * t * left) + flight.endPos * (t * t);
    });
}

// Some stages let gems rain around the hero: after a while, and again and again.
static void rainGems(Step& step) {
    Random& random = step.world.one<Random>();
    step.world.each([&](EcsGateEvent& event) {
        event.Init();
        event.waitTime -= step.dt;
        if (event.waitTime > 0) return;
        event.createTime -= step.dt;
        if (event.createTime > 0) return;
        event.createTime = event.Args[2];
        for (int place = 4; place <= 8; place += 2)
            for (int i = 0; i < truncated(event.Args[place]); ++i) {
                const Vec3 way = around(anyAngle(random));
                const float away = (event.Args[3] - 1) * random.fraction() + 1;
                step.next.send(DroppedItemDataRequest{.pos = playerAttribute.pos + way * away,
                    .type = eDroppedItemType(truncated(event.Args[place + 1]))});
            }
    });
}

// What the hero gains, and what is heard of it.
static void collect(Step& step, Entity self, const DroppedItemData& item) {
    using enum eDroppedItemType;
    const auto report = [&](eBattleEventType type, int id = 0, int num = 0) {
        step.next.send(EventAcceptorDataRequest{.val = item.value, .type = type, .id = id, .num = num});
    };
    const auto sound = [&](eAudioType type) {
        step.next.send(AudioDataRequest{.itemType = item.itemType, .audioType = type});
    };
    step.next.destroy(self);
    switch (item.itemType) {
    case Gold1:
    case Gold2:
    case Gold3:
        report(eBattleEventType::Gold);
        break;
    case ExpGem1:
    case ExpGem2:
    case ExpGem3:
    case ExpGem4:
        sound(eAudioType::PutupItem);
        report(eBattleEventType::Exp);
        break;
    case Magnet:
        sound(eAudioType::PutupItem);
        step.next.create(MagnetPickupData{});
        break;
    case Bomb:
        sound(eAudioType::PutupItem);
        report(eBattleEventType::GetItem, int(Bomb), 1);
        step.next.create(BombItemData{});
        break;
    case WeaponBag:
        report(eBattleEventType::GetItem, item.value, 1);
        break;
    case TotalGem:
        break;
    default:
        report(eBattleEventType::GetItem, int(item.itemType), 1);
    }
}

// An item in reach jumps back a little, then flies to the hero.
static void pickUp(Step& step) {
    static constexpr float share = 0.8f;
    const sPlayerAttribute& hero = playerAttribute;
    step.world.each([&](Entity self, Transform& place, DroppedItemData& item) {
        const Vec3 way = hero.pos - place.position;
        const float away = length(way);
        if (away < 0.4f) return collect(step, self, item);
        switch (item.moveState) {
        case 0: {
            const float reach = isLight(item.itemType) ? hero.collectRadius : hero.defaultCollectRadius;
            if (away < reach * share || item.useMagnet) item.moveState = 1;
            break;
        }
        case 1:
            item.moveSign -= step.dt * 3;
            if (item.moveSign <= -1) {
                item.moveState = 2;
                item.moveSign = 1;
            }
            place.position += unit(way) * (item.moveSign * item.moveSpeed * step.dt);
            break;
        case 2: // it gains on a hero who runs away, however fast
            place.position += way * (step.dt * std::max(item.moveSpeed, 3 * hero.MoveSpeed));
            break;
        }
    });
}

static void magnetise(Step& step) {
    step.world.each([](DroppedItemData& item) { item.useMagnet |= isLight(item.itemType); });
    step.world.each([&](Entity self, const MagnetPickupData&) { step.next.destroy(self); });
}

static void explode(Step& step) {
    static constexpr int bombDamage = 99999999;
    step.world.each([&](Entity self, MonsterData& monster) {
        if (monster.monsterType >= MonsterKind::Boss && !BombBoomSystem::containBoss) return;
        monster.hp -= bombDamage;
        if (monster.isDie || monster.hp > 0) return;
        monster.isDie = true;
        dropItems(step.next, monster);
        step.next.add(self, MonsterDieData{});
    });
    BombBoomSystem::containBoss = false;
    step.world.each([&](Entity self, const BombItemData&) { step.next.destroy(self); });
}

void addItems(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "DroppedItemCreateSystem", createItems)
        .after("SkillHitSystem")
        .needs<DroppedItemConfigData, Buffer<DroppedItemDataRequest>, MainCameraData, MapBorderData>();
    schedule.add(Schedule::Simulation, "DroppedItemAnimationSystem", flyOut)
        .needs<DroppedItemData, DroppedItemAnimationData>();
    schedule.add(Schedule::Simulation, "WorldBossGemSpawnerSystem", rainGems)
        .needs<MainCameraData, DroppedItemConfigData, PlayerData, Random, EcsGateEvent>();
    schedule.add(Schedule::Simulation, "DroppedItemPickupSystem", pickUp)
        .after("DroppedItemAnimationSystem")
        .needs<DroppedItemData, PlayerData>();
    schedule.add(Schedule::Simulation, "MagnetPickupSystem", magnetise).needs<DroppedItemData, MagnetPickupData>();
    schedule.add(Schedule::Simulation, "BombBoomSystem", explode).needs<BombItemData>();
}
