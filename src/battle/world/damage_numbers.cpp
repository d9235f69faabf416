/*
 * Turns queued damage requests into numbers that fly for a moment and are then kept for reuse. One
 * list owns every number, while the flying list and the idle pools only point at them, and a
 * number is in one of those two at a time. Each tick first creates the numbers asked for, then
 * moves those in flight and returns the finished ones to the pool of their type.
 */
#include "battle/world/damage_numbers.h"

#include "battle/world/battle_world.h"
#include "battle/world/helper.h"
#include "battle/world/requests.h"
#include "engine/world/schedule.h"

#include <algorithm>
#include <map>
#include <memory>

// Numbers are held by pointer so that their addresses stay valid when this list grows; none is
// removed from it.
static std::vector<std::unique_ptr<DamageTextActor>> all;
static std::vector<DamageTextActor*> flying;
static std::map<eDamageType, std::vector<DamageTextActor*>> DamageTextPools; // those that are idle

static TextStyle styleOf(eDamageType type, double damage) {
    static constexpr struct {
        float size;
        Color color;
    } looks[] = {{26, {255, 255, 255}}, {24, {126, 240, 120}}, {26, {255, 184, 60}}, {28, {255, 240, 130}},
        {30, {255, 104, 92}}};
    // A type beyond the table gets the first look.
    const auto& look = looks[std::size_t(type) < std::size(looks) ? std::size_t(type) : 0];
    TextStyle style{.size = look.size, .color = look.color, .outline = black, .outlineWidth = 3, .wraps = false};
    if (damage < 0) style.color = {255, 92, 92}; // the hero's own loss
    return style;
}

// Numbers that come one after the other stand side by side and at two heights.
static Vec3 nextPlace() {
    static constexpr Vec3 places[]{{0, 0, 0}, {0.7f, 0.4f, 0}, {-0.7f, 0.4f, 0}, {0.35f, 0.8f, 0}, {-0.35f, 0.8f, 0}};
    static std::size_t next = 0;
    // The counter is shared by all types, so the sixth number takes the first place again.
    return places[next++ % std::size(places)];
}

DamageTextActor& DamageTextManager::CreateDamageText(Vec3 pos, eDamageType type, double damage) {
    auto& pool = DamageTextPools[type];
    DamageTextActor* number;
    if (pool.empty()) {
        number = all.emplace_back(std::make_unique<DamageTextActor>()).get();
    } else {
        number = pool.front();
        pool.erase(pool.begin());
    }
    // Laying out text is skipped when the reused number already shows this value. The type matches
    // because pools are kept by type, and the glyph check catches a new number, whose value of 0
    // could equal the damage.
    const bool isSame = number->DamageVal == damage && !number->text.glyphs.empty();
    if (!isSame) number->text = layOutText(GeneralHelper::GetStringHurt(damage), styleOf(type, damage), {});
    number->DamageVal = damage;
    number->DamageType = type;
    number->position = {pos.x, pos.y, -1};
    number->aside = nextPlace();
    number->scale = 1.5f;
    number->scaleState = 0;
    number->MoveSpeed = direction(DamageTextActor::Angle) * DamageTextActor::Power;
    number->GritySpeed = {};
    number->dTime = 0;
    flying.push_back(number);
    return *number;
}

void DamageTextManager::DeleteDamageText(DamageTextActor& number) {
    // The number must be in flight, or it would enter its pool twice, and its type must be
    // unchanged since its creation, or it would land in the wrong pool.
    std::erase(flying, &number);
    DamageTextPools[number.DamageType].push_back(&number);
}

const std::vector<DamageTextActor*>& DamageTextManager::shown() { return flying; }

void DamageTextManager::clear() {
    while (!flying.empty()) DeleteDamageText(*flying.back());
}

// Plain numbers hop off to the side and fall; the others swell while they rise, and some shrink while they sink.
// The factors hold for a sixtieth of a second.
static bool fly(DamageTextActor& number, float dt) {
    if (number.DamageType == eDamageType::Common) {
        number.dTime += dt;
        // The fall is worked out from the whole time in flight, not added up: after 0.3 s it is
        // -3.
        number.GritySpeed.y = DamageTextActor::Gravity * number.dTime;
        number.position += (number.MoveSpeed + number.GritySpeed) * dt;
        number.scale *= 0.98f;
        return number.dTime < 0.65f;
    }
    const bool isHealing = number.DamageType == eDamageType::AddHP;
    if (number.scaleState == 0) {
        // From 1.5 to the limit of 2 takes 15 ticks, or 37 for healing, which then ends without
        // shrinking.
        number.scale *= isHealing ? 1.008f : 1.02f;
        number.position.y += dt * 3;
        if (number.scale >= number.maxScale) {
            number.scale = number.maxScale;
            number.scaleState = isHealing ? 2 : 1;
        }
    } else if (number.scaleState == 1) {
        // Shrinking from 2 back to 1.5 takes 10 ticks; the tick after that reports the end.
        number.scale *= 0.97f;
        number.position.y -= dt * 2;
        if (number.scale <= number.targetScale) {
            number.scale = number.targetScale;
            number.scaleState = 2;
        }
    } else {
        return false;
    }
    return true;
}

static void flyNumbers(Step& step) {
    auto& requests = *step.world.find<Buffer<DamageTextDataRequest>>();
    for (const DamageTextDataRequest& request : requests) {
        DamageTextActor& number = DamageTextManager::CreateDamageText(request.pos, request.type, request.damage);
        // Mirrors the sideways speed for hits level with the hero or to the left. Only Common
        // numbers use this speed.
        if (request.pos.x <= playerAttribute.pos.x) number.MoveSpeed.x = -number.MoveSpeed.x;
    }
    requests.clear();
    // Requests are taken before this test, so numbers asked for while time stands still appear at
    // once but do not move.
    if (step.dt == 0) return;
    // Goes backwards because a finished number is erased from this list, which shifts only entries
    // already visited.
    for (std::size_t i = flying.size(); i-- > 0;)
        if (!fly(*flying[i], step.dt)) DamageTextManager::DeleteDamageText(*flying[i]);
}

void addNumbers(Schedule& schedule) {
    // Requests that SkillHitSystem queues are thus shown in the same tick.
    schedule.add(Schedule::Simulation, "DamageTextSystem", flyNumbers)
        .after("SkillHitSystem")
        .needs<Buffer<DamageTextDataRequest>, PlayerData>();
}
