/*
 * Runs through pictures or slides a drawing by changing the surface or image on the same object.
 * Playing and pausing are nothing but the component's `enabled` flag. `FramesAnimation` keeps a
 * fractional index, moves it by speed and game time, and hands whole numbers to `SetFrame`, where
 * each kind decides what to show.
 */
#include "shell/windows/frame_animations.h"

#include "core/log_helper.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"

#include <algorithm>
#include <cmath>

COMPONENT(TextureSurface)
COMPONENT(AniEvent)

void TextureSurface::draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) {
    // Both scales are divisors below.
    if (mainTexture.empty() || scale.x <= 0 || scale.y <= 0) return;
    const Vec2 whole{box.size().x / scale.x, box.size().y / scale.y};
    // Only the fraction matters in a drawing that repeats: -0.25 begins at 0.75.
    const Vec2 from{offset.x - std::floor(offset.x), offset.y - std::floor(offset.y)};
    const SpriteLook look{color.withAlpha(this->alpha() * alpha), grey};
    painter.clip(placing, box);
    // Beginning at 0.75 with a scale of 1, two copies are drawn along an axis, at -0.75 and 0.25
    // of the width; the clip cuts off what sticks out.
    for (int y = 0; float(y) < from.y + scale.y; ++y)
        for (int x = 0; float(x) < from.x + scale.x; ++x) {
            const Vec2 corner = box.min + (Vec2{float(x), float(y)} - from) * whole;
            painter.sprite(Sprites::get(mainTexture), placing, {corner, corner + whole}, look);
        }
    painter.unclip();
}

void AniEvent::created() {
    if (Animator* animator = object().get<Animator>())
        animator->ended = whileAlive([this](const std::string&) { PlayFinish(); });
}

void AniEvent::PlayFinish() {
    LogHelper::Log("PlayFinish");
    // `pfcb` goes first and may still set `closecb`, which is then called in the same round.
    for (PlayFinishCallback* callback : {&pfcb, &closecb}) {
        (*callback)(nullptr);
        *callback = nullptr;
    }
}

namespace Developer::Animation {

COMPONENT(RFramesAnimation)
COMPONENT(SRFramesAnimation)
COMPONENT(UIFramesAnimation)
COMPONENT(UVFramesAnimation)
COMPONENT(UVAnimation)

void DAnimation::Stop() {
    Pause();
    Rewind();
}

void FramesAnimation::Rewind(int frameIndex) {
    // Without frames the upper bound would be -1, below the lower one, which `std::clamp` doesn't
    // allow.
    if (GetFramesCount() < 1) return;
    index = float(std::clamp(frameIndex, 0, GetFramesCount() - 1));
    SetFrame(int(index));
}

void FramesAnimation::started() {
    // Backwards it begins just past the end: of 10 frames at speed -10, a first step of 0.05
    // seconds leads to 9.5, so frame 9 shows first.
    if (speed < 0) index = float(GetFramesCount());
}

void FramesAnimation::frame() {
    const float count = float(GetFramesCount());
    index += speed * Clock::gameDelta();
    if (index >= 0 && index < count) return SetFrame(int(index));
    if (loop) {
        // The overshoot is kept so that the pace stays even: of 10 frames, 10.3 becomes 0.3 and
        // -0.2 becomes 9.8. The picture itself changes in the next frame.
        index += index < 0 ? count : -count;
    } else {
        index = std::clamp(index, 0.f, std::max(count - 1, 0.f));
        Pause();
    }
    OnLastFrame();
}

void RFramesAnimation::SetFrame(int frameIndex) {
    if (auto* surface = object().get<TextureSurface>()) surface->mainTexture = frames.at(std::size_t(frameIndex));
}

void UIFramesAnimation::SetFrame(int frameIndex) {
    if (Image* image = object().get<Image>()) image->set(frames.at(std::size_t(frameIndex)));
}

void UVFramesAnimation::started() {
    FramesAnimation::started();
    showFirstCell();
}

void UVFramesAnimation::SetSourceFrames(const std::string& texture, int row, int column) {
    this->row = row;
    this->column = column;
    if (auto* surface = object().get<TextureSurface>()) surface->mainTexture = texture;
    showFirstCell();
}

void UVFramesAnimation::showFirstCell() const {
    auto* surface = object().get<TextureSurface>();
    if (!surface || GetFramesCount() < 1) return;
    surface->offset = {};
    // One cell fills the widget: 2 rows of 5 columns give a scale of 0.2 by 0.5.
    surface->scale = {1 / float(column), 1 / float(row)};
}

void UVFramesAnimation::SetFrame(int frameIndex) {
    // In 2 rows of 5, frame 7 is column 2 of row 1, at the offset 0.4 by 0.5.
    if (auto* surface = object().get<TextureSurface>())
        surface->offset = {float(frameIndex % column) / float(column), float(frameIndex / column) / float(row)};
}

void UVAnimation::Rewind(Vec2 offset) {
    this->offset = offset;
    if (auto* surface = object().get<TextureSurface>()) surface->offset = offset;
}

// The offset may grow past 1, since the surface uses only its fraction when it draws.
void UVAnimation::frame() { Rewind(offset + speed * Clock::gameDelta()); }

}
