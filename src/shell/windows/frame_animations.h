#pragma once

// Components that run through pictures or let one slide. No template carries them yet: those of the game get by with
// their states and strips.

#include "engine/scene/action.h"
#include "engine/widgets/graphic.h"

#include <string>
#include <vector>

// A drawing that repeats for ever, of which its widget shows a part. 0 to 1 is once across the drawing, y points up.
class TextureSurface : public Copied<TextureSurface, Graphic> {
public:
    std::string mainTexture;  // a sprite
    Vec2 offset, scale{1, 1}; // where that part begins, and how large it is

    void draw(Painter& painter, const Placing& placing, const Box& box, float alpha, bool grey) override;
};

// Hears when a state of the animator beside it has come to its end. Each callback is called once.
class AniEvent : public Copied<AniEvent> {
public:
    using PlayFinishCallback = Action<Object*>; // always gets none
    PlayFinishCallback pfcb, closecb;

    void PlayFinish();

protected:
    void created() override;
};

namespace Developer::Animation {

class DAnimation : public Component {
public:
    void Play() { enabled = true; }
    void Pause() { enabled = false; }
    void Stop();
    virtual void Rewind() = 0;
};

class FramesAnimation : public DAnimation {
public:
    bool loop = true;
    float speed = 10; // frames a second; below 0 it runs backwards
    Action<> OnLastFrame;

    void Rewind() override { Rewind(0); }
    void Rewind(int frameIndex);
    virtual int GetFramesCount() const = 0;
    virtual void SetFrame(int frameIndex) = 0;

protected:
    void started() override;
    void frame() override;

private:
    float index = 0;
};

// Changes the drawing of its surface.
class RFramesAnimation : public Copied<RFramesAnimation, FramesAnimation> {
public:
    std::vector<std::string> frames;

    int GetFramesCount() const override { return int(frames.size()); }
    void SetFrame(int frameIndex) override;
};

// Changes the sprite of its image.
class UIFramesAnimation : public Copied<UIFramesAnimation, FramesAnimation> {
public:
    std::vector<std::string> frames;

    int GetFramesCount() const override { return int(frames.size()); }
    void SetFrame(int frameIndex) override;
};
using SRFramesAnimation = UIFramesAnimation; // images show all sprites, in a window or outside of one

// Shows the cells of its surface's drawing, row by row from the lower left.
class UVFramesAnimation : public Copied<UVFramesAnimation, FramesAnimation> {
public:
    int row = 2, column = 5;

    void SetSourceFrames(const std::string& texture, int row, int column);
    int GetFramesCount() const override { return row * column; }
    void SetFrame(int frameIndex) override;

protected:
    void started() override;

private:
    void showFirstCell() const;
};

// Lets the drawing of its surface slide.
class UVAnimation : public Copied<UVAnimation, DAnimation> {
public:
    Vec2 speed{1, 1}; // times the drawing a second

    void Rewind() override { Rewind({}); }
    void Rewind(Vec2 offset);

protected:
    void frame() override;

private:
    Vec2 offset;
};

}
