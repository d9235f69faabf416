#pragma once

#include "battle/world/enums.h"
#include "engine/vec.h"
#include "engine/world/entity.h"
#include "engine/world/transform.h"

struct Drawing;
struct Tiles;

// How a thing looks. A sheet of a figure has three rows: 0 walks, 1 dies, 2 attacks; the hero stands in row 2.
struct Look {
    const Drawing* drawing = nullptr;
    int playRow = 0;
    float index = 0;     // the frame of the row
    float addColor[4]{}; // lights it up
    float progress = 1;  // how far a ring has closed
    float length = 0;    // bolts reach so far; 0 is the drawing's own length
    float alpha = 1;
};

// Which row of its sheet a look plays. Another row begins at its first frame; the same row goes on.
struct RoleAnimationData {
    int animationIndex = 0;
    bool playOnce = false, pause = false;
    bool bLastFrame = false; // a row that plays once has reached its end
    int Frame = 0;           // frames a second; 0 is 6

    int GetFrame() const { return Frame ? Frame : 6; }
};

// Where a thing has been in the last ticks, the newest first. It is drawn there too, fainter and fainter.
struct TrailData {
    static constexpr int most = 7;

    Transform past[most];
    int count = 0;
};

// A flash of colour that rises and fades.
struct RoleColorData {
    float targetColor[4] = {1, 1, 1, 1};
    float colorTime = 0, colorMultiple = 1;
    int sigin = 0; // 1 rises, -1 fades
    float colorVal = 0, colorValMultiple = 0;

    float ColorProgress(float dt);
};

// Effects that go by themselves.
struct EffectDeletData {
    float liveTime = 0;
};

struct ShakeData {
    bool bInitHit = false;
    float Duration = 0, Intensity = 0;
    Vec3 OriginalPosition;
};

// What the screen points at while it is out of sight: 0 gold boxes and bags, 1 skill boxes.
struct SceenTipData {
    int iconID = 0, type = 0;
    Vec3 dir;
};

// Shows the way to what is out of sight. The battle screen puts itself here.
class BoxTips {
public:
    virtual void HideAll() = 0;
    virtual void Show(int index, int type, int iconID, Vec3 dir, Vec3 pos) = 0;
    virtual void ShowEndWave(Vec3 pos, Vec3 dir) = 0;

protected:
    ~BoxTips() = default;
};
inline BoxTips* boxTips = nullptr;

// The part of the world that is seen, as it was in the frame before.
struct MainCameraData {
    float screenLeft = 0, screenRight = 0, screenBottom = 0, screenTop = 0;
    float mapHorizontal = 4.5f, mapVertical = 10;
    Entity entity{}; // what a skill shakes; the camera leaves it empty

    bool InScreen(Vec3 pos) const {
        return screenLeft <= pos.x && pos.x <= screenRight && screenBottom <= pos.y && pos.y <= screenTop;
    }
};

// Where one may stand on the map.
struct MapBorderData {
    float Lborder = 0, Rborder = 0, Tborder = 0, Bborder = 0;
    const Tiles* tilemap = nullptr; // walls; none on an open map

    Vec3 GetMapPos(Vec3 pos) const;
    // The first place off the walls on the way from here.
    Vec3 GetNoClliderPos(Vec3 pos, Vec2 dir) const;
};

namespace ShakeCameraSystem {
struct ShakeCameraInfo {
    float shakeAmount = 0, shakeDuration = 0, initialShakeDuration = 0;

    ShakeCameraInfo() = default;
    ShakeCameraInfo(float amount, float duration)
        : shakeAmount(amount)
        , shakeDuration(duration)
        , initialShakeDuration(duration) {}
};
inline ShakeCameraInfo shakeCameraInfo;
inline Vec2 offset; // of the camera now
}

namespace MapCreateSystem {
// 1 is an open map; 2 scrolls upwards, 3 has no boss fence, 4 and 5 have side rails only.
inline int mapTye = 1;
}

namespace BossFenceSystem {
struct sBossFenceInfo {
    bool bCreate = false; // a fence stands
    float minX = 0, maxX = 0, minY = 0, maxY = 0;
    bool isFalling = false; // its boss has gone: it is taken down in the next tick

    Vec3 clamp(Vec3 pos) const;
};
inline sBossFenceInfo FenceInfo;
}

struct BossFenceData {
    float liveTime = 9999;
};
// A request to take the fence down.
struct BossFenceDeleteData {};
