#include "battle/world/field/float_prefab_event.h"

#include "engine/widgets/animator.h"
#include "engine/widgets/effect.h"

COMPONENT(FloatPrefabEvent)

void FloatPrefabEvent::started() {
    const auto complete = whileAlive([this](auto&&...) { OnAnimationComplete(); });
    if (Strip* strip = object().get<Strip>()) strip->ended = complete;
    if (Animator* animator = object().get<Animator>()) animator->ended = complete;
}
