#pragma once

#include "engine/scene/object.h"

#include <string>

// Films effects for the makers of the game: a picture of each frame, into a fresh folder of the data folder. Meanwhile
// time moves on by a fixed step a frame, however long the pictures take.
class AnimFrame : public Copied<AnimFrame> {
public:
    std::string animationName;          // what the names of the pictures begin with
    std::string folder = "ParticlePng"; // a number is added while there is one of that name
    int frameRate = 25, framesToCapture = 25;

protected:
    void started() override;
    void afterFrame() override;
    void destroyed() override { finish(); }

private:
    Routine Capture();
    void finish();

    std::string realFolder;
    int videoframe = 0; // pictures written
    bool readyToCapture = false;
};
