#pragma once

#include "battle/world/enums.h"
#include "engine/world/entity.h"
#include "engine/world/transform.h"

// A trap that charges while the hero stands in it, opens, and acts by its kind.
struct JiGuanData {
    int init = 0;
    eJiGuanType jiguanType = eJiGuanType::PenHuo;
    float curTime = 0, waitingTime = 2, duration = 4;
    bool enterRange = true; // else it charges by itself
    bool open = false;
    float progress = 0;
    float getEffectTime = 0;
    Entity progressEntity, rotationEntity, effectEntity, getEffectEntity, fullEffectEntity;
    Transform fullEffectTransform;
};

struct EndWaveJiGuanTag {
    bool setPos = false;
};

// The parts of a trap.
struct JiGuanProgressData {
    float progress = -0.001f, deleteTime = 0;
    bool bOpen = false;
};
struct JiGuanRotationData {
    float rotationSpeed = 0; // radians a second
    bool bOpen = false;
};
struct JiGuanOpenData {
    float deleteTime = 0;
};
struct PenHuoJiGuanData {
    bool bOpen = false;
    float cdTime = 0;
};
struct JiGuanEffectData {
    Vec3 pos;
    bool bDelete = false;
};
struct JiGuanGetEffectData {};
struct JiGuanFullEffectData {};
