#pragma once

#include "engine/widgets/graphic.h"

#include <functional>
#include <optional>
#include <string>

enum class eAnimationState { Idle, Move, Attack, Die };

// Plays the moves of a figure on the image of its object, a strip for each, and turns it red when it is hit. Nothing
// uses it yet: those who fight are drawn by the battle world.
class SpriteRendererAnimation : public Copied<SpriteRendererAnimation> {
public:
    using Callback = std::function<void()>;

    std::string idleFrames, moveFrames, attackFrames, dieFrames; // a move without a strip shows the idle one
    float animationSpeed = 10;                                   // frames a second

    void Init();
    // From its start. `ac` is called once, when the frame `callBackIndex` comes; a speed of 0 is the usual one.
    void PlayAnimation(eAnimationState state, bool loop, int callBackIndex = 0, Callback ac = {}, float speed = 0);
    // The same unless that move is playing. The second form goes on with another move at its end.
    void SetAnimation(eAnimationState state, bool loop, int callBackIndex = 0, Callback ac = {}, float speed = 0);
    void SetAnimation(eAnimationState state, bool loop, eAnimationState nextAni, bool nextAniLoop,
        int callBackIndex = 0, Callback ac = {}, float speed = 0);

    float GetAnimationTime() const { return animationTime; } // in frames
    void SetAnimationTime(float frames);
    void SetFrame(int index);
    void SetPause(bool pause) { bPause = pause; }
    void SetLoop(bool loops) { loop = loops; }
    void SetAnimationSpeed(float speed) { animationSpeed = speed; }

    void FlipX(bool flipX) { SetFlipX(flipX); }
    void SetFlipX(bool flipX);
    void SetBeAttack(float duration);

protected:
    void created() override { Init(); }
    void frame() override;
    void hidden() override { endHit(); }

private:
    struct Following {
        eAnimationState state;
        bool loop;
    };

    const std::string& framesOf(eAnimationState state) const;
    void endHit();

    Handle<Image> image;
    eAnimationState animationState = eAnimationState::Idle;
    std::optional<Following> following;
    bool loop = true, bPause = false, bEndFrame = false;
    float animationTime = 0, defaultSpeed = 10, hitDuration = 0;
    int frameIndex = 0, callBackIndex = 0;
    Callback callBack;
};
