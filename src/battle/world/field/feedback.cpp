#include "battle/world/battle_world.h"
#include "battle/world/field/drawing.h"
#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/requests.h"
#include "battle/world/templates.h"
#include "engine/chance.h"
#include "engine/world/schedule.h"

// How things look while they act: their moves, flashes and shaking, and the effects that come and go.

static Entity templateOf(eEffectType type, const EffectConfigData& effects) {
    using enum eEffectType;
    switch (type) {
    case QingZhuan:
        return effects.QingZhuanBoomEntity;
    case ZuanXinDing:
        return effects.ZuanXinDingBoomEntity;
    case ShenHuoZhao:
        return effects.ShenHuoZhaoBoomEntity;
    case ShenHuoZhao6:
        return effects.ShenHuoZhaoBoomLv6Entity;
    case QingYunJian:
        return effects.QingYunJianBoomEntity;
    case BaoZhu:
        return effects.BaoZhuBoomEntity;
    case YanHuoZhu:
        return effects.YanHuoZhuBoomEntity;
    case FengHuoLun:
        return effects.FengHuoLunEntity;
    case QingZhuanPoSui:
        return effects.FuZiDieEntity;
    case HuoJianQiang:
        return effects.HuoJianQiangBoomEntity;
    case ZhanLongJue:
        return effects.ZhanLongJueBoomEntity;
    case JinGuBang:
        return effects.JinGuBangBoomEntity;
    case ShanDian:
        return effects.ShanDianBoomEntity;
    case BingZhui:
        return effects.BingZhuiBoomEntity;
    case BOSSCreate:
        return effects.BossCreateWarningEntity;
    case shibeiDelete:
        return effects.shibeiDelete;
    default:
        return effects.TongaYongEntity;
    }
}

// Some effects last as long as their drawing does, whatever was asked for.
static void createEffects(Step& step) {
    const auto& effects = step.world.one<EffectConfigData>();
    auto& requests = *step.world.find<Buffer<EffectCreateRequest>>();
    for (const EffectCreateRequest& request : requests) {
        const Entity original = templateOf(request.type, effects);
        float liveTime = request.liveTime, scale = request.scale;
        if (original == effects.TongaYongEntity)
            liveTime = 0.4f, scale = 1;
        else if (request.type <= eEffectType::BaoZhu)
            liveTime = 2, scale = 1;
        step.next.make(original, EffectDeletData{liveTime}, Transform{request.pos, scale});
    }
    requests.clear();
}

static void deleteEffects(Step& step) {
    step.world.each([&](Entity self, EffectDeletData& effect, const Transform&) {
        effect.liveTime -= step.dt;
        if (effect.liveTime <= 0) step.next.destroy(self);
    });
}

static void animate(Step& step) {
    step.world.each([&](RoleAnimationData& animation, Look& look, const Transform& place) {
        // What waits unseen begins when it appears.
        if (animation.pause || !look.drawing || place.scale == 0) return;
        if (look.playRow != animation.animationIndex) {
            look.playRow = animation.animationIndex;
            look.index = 0;
        }
        const float frames = float(look.drawing->rows[look.playRow].frames);
        look.index += step.dt * float(animation.GetFrame());
        if (look.index < frames) return;
        animation.bLastFrame |= animation.playOnce;
        look.index = animation.playOnce ? frames - 1 : 0;
        if (look.drawing->vanishes) look.alpha = 0;
    });
}

float RoleColorData::ColorProgress(float dt) {
    if (!sigin) {
        sigin = 1;
        colorValMultiple = 2 * colorMultiple / colorTime;
        colorVal = colorTime * 0.1f;
    }
    colorVal += colorValMultiple * dt * float(sigin);
    if (colorVal >= colorMultiple) {
        sigin = -1;
        colorVal = colorMultiple;
    } else if (colorVal < 0) {
        colorVal = 0;
    }
    return colorVal;
}

static void flash(Step& step) {
    step.world.each([&](Entity self, RoleColorData& color, Look& look) {
        color.colorTime -= step.dt;
        const bool isOver = color.colorTime <= 0;
        const float progress = isOver ? 0 : color.ColorProgress(step.dt);
        for (int i = 0; i < 3; ++i) look.addColor[i] = color.targetColor[i] * progress;
        if (isOver) step.next.remove<RoleColorData>(self);
    });
}

// What waits unseen leaves no trail.
static void leaveTrails(Step& step) {
    if (step.dt == 0) return;
    step.world.each([](TrailData& trail, const Transform& place) {
        if (place.scale == 0) return;
        for (int i = trail.count < trail.most ? trail.count++ : trail.most - 1; i > 0; --i)
            trail.past[i] = trail.past[i - 1];
        trail.past[0] = place;
    });
}

// A walk by chance that ends where it began.
static void shake(Step& step) {
    Random& random = step.world.one<Random>();
    step.world.each([&](Transform& place, ShakeData& shaking) {
        if (shaking.Duration <= 0) {
            place.position = shaking.OriginalPosition;
            return;
        }
        if (!shaking.bInitHit) {
            shaking.bInitHit = true;
            shaking.OriginalPosition = place.position;
        }
        const float angle = random.fraction() * 6.2831855f;
        place.position += Vec3{cosine(angle), sine(angle), 0} * shaking.Intensity;
        shaking.Duration -= step.dt;
    });
}

// The camera trembles when something big dies, less and less.
static void shakeCamera(Step& step) {
    auto& info = ShakeCameraSystem::shakeCameraInfo;
    ShakeCameraSystem::offset = {};
    if (info.shakeDuration <= 0 || step.dt == 0) return;
    const float amount = info.shakeAmount * __builtin_expf(-3 * (info.initialShakeDuration - info.shakeDuration));
    info.shakeDuration -= step.dt;
    ShakeCameraSystem::offset = {Chance::range(-amount, amount), Chance::range(-amount, amount)};
}

void addFeedback(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "EffectCreateSystem", createEffects)
        .after("SkillHitSystem")
        .needs<EffectConfigData, Buffer<EffectCreateRequest>>();
    schedule.add(Schedule::Simulation, "EffectDeleteSystem", deleteEffects)
        .after("SkillHitSystem")
        .needs<EffectDeletData>();
    schedule.add(Schedule::Simulation, "ShakeCameraSystem", shakeCamera)
        .after("PlayerMoveSystem")
        .needs<MainCameraData, PlayerData>();
    schedule.add(Schedule::Simulation, "ShakeSystem", shake).needs<ShakeData, MonsterHitData, PlayerData>();
    schedule.add(Schedule::Simulation, "RoleAnimationSwitchSystem", animate).needs<RoleAnimationData>();
    schedule.add(Schedule::Presentation, "TrailSystem", leaveTrails).needs<TrailData>();
    schedule.add(Schedule::Simulation, "RoleColorSystem", flash).after("SkillHitSystem").needs<RoleColorData>();
}
