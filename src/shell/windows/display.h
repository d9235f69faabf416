#pragma once

#include "engine/vec.h"
#include "engine/widgets/controls.h"

#include <functional>
#include <span>
#include <string>
#include <vector>

// Small components that window and effect templates carry.

enum class ScrollDir { Horizontal, Vertical };

// A list beside a scroll view that snaps its nearest item to the middle and shows it larger. It moves the content in
// the view's place, and without limits. No template carries it yet.
class CenterOnBig : public Copied<CenterOnBig, Touch> {
public:
    ScrollDir Dir = ScrollDir::Horizontal;
    float MoveToCenterTime = 0.5f, CenterScale = 1.1f, UnCenterScale = 0.9f, ItemSize = 700, ItemSpace = 50,
          Offset = 240;

    int CurCenterChildIndex() const { return _curCenterChildIndex; }
    Object* CurCenterChildItem() const; // none when the index is outside of the children
    void SetCenterChildIndex(int index);

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesDrag(Vec2 way) const override;

protected:
    void shown() override;
    void frame() override;

private:
    Widget& content() const;
    float place() const;
    void setPlace(float place) const;
    void findCenters();
    void chooseNearest();
    void showScales() const;

    std::vector<float> _childrenPos; // where the content stands when a child is centred
    float _targetPos = 0, centerTime = 0;
    int _curCenterChildIndex = 0;
    bool _isCentering = false, bInit = false;
};

// Lays its children out on an arc.
class CircleLayoutGroup : public Copied<CircleLayoutGroup> {
public:
    float radius = 100, angleDelta = 30;
    int startDirection = 0; // 0 right, 1 up, 2 left, 3 down
    bool autoRefresh = true, controlChildSize = true;
    Vec2 childSize{100, 100};

    void RefreshLayout();

protected:
    void started() override { RefreshLayout(); }
    void frame() override;

private:
    std::size_t cacheChildCount = 0;
};

// Nothing uses it yet.
namespace BezierCurve {
Vec3 Bezier(std::span<const Vec3> points, float t); // at least one point
Vec3 Bezier(Vec3 p0, Vec3 p1, float t);
Vec3 Bezier(Vec3 p0, Vec3 p1, Vec3 p2, float t);
Vec3 Bezier(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
}

// Marks a place that a `TweenPath` beside it leads through.
class TweenPathPoint : public Copied<TweenPathPoint> {
public:
    float size = 0.1f; // of its mark, for whoever draws paths
};

// Moves its object along points again and again, a second a round. No template carries it or its points yet.
class TweenPath : public Copied<TweenPath> {
public:
    std::vector<Vec2> path; // unless given: the places of the points beside it, in their order

protected:
    void started() override;
};

namespace QDBattle {

// The frame rate in the corner of the screen. It also keeps the screen awake.
class ShowFPS : public Component {
public:
    static inline bool showFps = false;
    static inline int mCurFPS = 0, sumFps = 60, countFPSNum = 1;

    float mInterval = 0.5f;
    static int average() { return countFPSNum < 1 ? 0 : sumFps / countFPSNum; }

protected:
    void started() override;
    void frame() override;

private:
    double mLastTime = 0;
    int mFrameNum = 0;
};

}
