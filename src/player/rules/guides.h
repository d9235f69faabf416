#pragma once

#include "engine/vec.h"

#include <string>

// A step of a newbie guide.
struct sGuidInfo {
    std::string btnPath, lightPath; // the widgets that are lifted
    int step = 0;
    Vec2 arrOffsetPos{0, 100}, tipsOffsetPos{0, 400};
    std::string tips;
    float arrAngle = 0;
    int type = 0; // 1: points at the skill card that guidParameter names
    std::string guidParameter;
    bool forceSave = false, notGoOn = false;
    float delayTime = 0.2f;
    bool ignoreClickEvent = false;
    int floatWindowType = 0;

    void Reset() { *this = {}; }
};
