#pragma once

#include "engine/scene/object.h"

// Takes a floating effect away when its strip or its animator has come to the end. Nothing uses it yet.
class FloatPrefabEvent : public Copied<FloatPrefabEvent> {
public:
    void OnAnimationComplete() { object().destroy(); }

protected:
    void started() override;
};
