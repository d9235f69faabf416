#include "battle/world/field/sprite_renderer_animation.h"

#include "engine/chance.h"
#include "engine/clock.h"

#include <cmath>
#include <utility>

COMPONENT(SpriteRendererAnimation)

// Figures that begin together do not move in step.
static float anyStart() { return 0.02f * float(Chance::range(0, 5)); }

void SpriteRendererAnimation::Init() {
    image = object().get<Image>();
    defaultSpeed = animationSpeed;
    endHit();
    PlayAnimation(eAnimationState::Idle, true);
}

const std::string& SpriteRendererAnimation::framesOf(eAnimationState state) const {
    const std::string* const strips[] = {&idleFrames, &moveFrames, &attackFrames, &dieFrames};
    const std::string& strip = *strips[int(state)];
    return strip.empty() ? idleFrames : strip;
}

void SpriteRendererAnimation::PlayAnimation(eAnimationState state, bool loops, int index, Callback ac, float speed) {
    animationState = state;
    animationTime = anyStart();
    animationSpeed = speed > 0.01f ? speed : defaultSpeed;
    loop = loops;
    bPause = bEndFrame = false;
    following.reset();
    frameIndex = 0;
    callBack = std::move(ac);
    callBackIndex = index;
}

void SpriteRendererAnimation::SetAnimation(eAnimationState state, bool loops, int index, Callback ac, float speed) {
    if (state != animationState) PlayAnimation(state, loops, index, std::move(ac), speed);
}

void SpriteRendererAnimation::SetAnimation(
    eAnimationState state, bool loops, eAnimationState nextAni, bool nextAniLoop, int index, Callback ac, float speed) {
    if (state == animationState) return;
    PlayAnimation(state, loops, index, std::move(ac), speed);
    following = Following{nextAni, nextAniLoop};
}

void SpriteRendererAnimation::SetAnimationTime(float frames) {
    animationTime = frames;
    SetFrame(int(frames));
}

void SpriteRendererAnimation::SetFrame(int index) {
    if (bPause || bEndFrame) return;
    if (callBack && index == callBackIndex && index != frameIndex) std::exchange(callBack, {})();
    frameIndex = index;
    const std::string& strip = framesOf(animationState);
    if (!image || strip.empty() || index < 0) return;
    const int count = Sprites::get(strip).frames;
    image->set(strip);
    if (index < count) {
        image->frame = index;
    } else if (loop) {
        image->frame = frameIndex = 0;
        animationTime = 0;
    } else {
        image->frame = count - 1;
        bEndFrame = true;
        if (following) SetAnimation(following->state, following->loop);
    }
}

void SpriteRendererAnimation::SetFlipX(bool flipX) { object().scale.x = std::abs(object().scale.x) * (flipX ? -1 : 1); }

void SpriteRendererAnimation::SetBeAttack(float duration) {
    if (duration <= 0.01f || !image) return;
    hitDuration = duration;
    image->color = {255, 0, 0};
}

void SpriteRendererAnimation::endHit() {
    if (std::exchange(hitDuration, 0) > 0 && image) image->color = white;
}

void SpriteRendererAnimation::frame() {
    const float passed = Clock::gameDelta();
    if (hitDuration > passed)
        hitDuration -= passed;
    else
        endHit();
    SetAnimationTime(animationTime + passed * animationSpeed);
}
