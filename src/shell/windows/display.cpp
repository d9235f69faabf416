/*
 * Arranges, moves and measures things on the screen: a list that pulls its nearest item to the
 * middle, children on an arc, a path to follow and a frame rate. The list thinks in one number,
 * the place of its content along the scroll direction. `findCenters` computes the place that
 * centres each child, `chooseNearest` picks the target among these, and `frame` moves there once a
 * drag has ended. The places are computed only when the list is first shown, so its children and
 * their sizes must stand by then.
 */
#include "shell/windows/display.h"

#include "core/log_helper.h"
#include "engine/app/application.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"
#include "engine/widgets/layout.h"

#include <algorithm>
#include <cmath>

COMPONENT(CenterOnBig)
COMPONENT(CircleLayoutGroup)
COMPONENT(TweenPath)
COMPONENT(TweenPathPoint)
static const ClassName<QDBattle::ShowFPS> showFpsName("ShowFPS");

// Keeps the order of the children. The list and the arc count only these, so a hidden child takes
// no place in either.
static std::vector<Object*> activeChildren(const Object& object) {
    std::vector<Object*> active;
    for (Object* child : object.children())
        if (child->active()) active.push_back(child);
    return active;
}

Widget& CenterOnBig::content() const { return find<Widget>("Viewport/Content"); }

// How far the content's beginning lies from the view's, upwards or to the right.
float CenterOnBig::place() const {
    const Widget& view = find<Widget>("Viewport");
    const Vec2 at = content().localPosition() - view.box().min;
    if (Dir == ScrollDir::Horizontal) return at.x + content().box().min.x;
    // The beginning is the top edge here. With a view from -100 to 100 and the content's top at
    // 130, the place is 100 + 130 - 200 = 30, that is 30 above the view's top.
    return at.y + content().box().max.y - view.height();
}

void CenterOnBig::setPlace(float place) const {
    // Shifting by the difference leaves the other axis as it is.
    const float way = place - this->place();
    const Vec2 step = Dir == ScrollDir::Horizontal ? Vec2{way, 0} : Vec2{0, way};
    content().setLocalPosition(content().localPosition() + step);
}

void CenterOnBig::findCenters() {
    _childrenPos.clear();
    const Widget& view = find<Widget>("Viewport");
    const Layout* layout = content().object().get<Layout>();
    if (!layout) return LogHelper::LogError("LayoutGroup component is null");
    const bool across = Dir == ScrollDir::Horizontal;
    if (layout->kind != Layout::Kind::Grid && layout->kind != (across ? Layout::Kind::Row : Layout::Kind::Column))
        return LogHelper::LogError(across ? "Horizontal ScrollView is using VerticalLayoutGroup"
                                          : "Vertical ScrollView is using HorizontalLayoutGroup");
    const float room = across ? view.width() : view.height();
    const float gap = across ? layout->spacing.x : layout->spacing.y;
    float last = 0, center = 0;
    for (Object* child : activeChildren(content().object())) {
        const Vec2 size = layout->kind == Layout::Kind::Grid ? layout->cell : child->get<Widget>()->size();
        const float own = across ? size.x : size.y;
        // In a view of 500 with children of 100 and gaps of 20, the first centre is 50 - 250 =
        // -200 and the second -200 + 20 + 100 = -80. Sideways the sign turns: the content has to
        // begin 200 to the right of the view's edge to centre its first child.
        center = _childrenPos.empty() ? own / 2 - room / 2 : center + gap + (own + last) / 2;
        last = own;
        _childrenPos.push_back(across ? -center : center);
    }
}

void CenterOnBig::shown() {
    if (bInit) return;
    bInit = true;
    if (MoveToCenterTime <= 0) MoveToCenterTime = 1;
    ScrollView* view = object().get<ScrollView>();
    if (!view) return LogHelper::LogError("ScrollRect is null");
    // The scroll view is switched off because `hear` and `frame` move the same content.
    view->enabled = view->horizontal = view->vertical = false;
    findCenters();
    showScales();
}

// The first child that is nearer than its next: one far along the list never wins over a near one.
void CenterOnBig::chooseNearest() {
    if (_childrenPos.empty()) return;
    std::size_t nearest = 0;
    // With places 200, 80 and -40 and the content at 60, the distances are 140, 20 and 100, so the
    // walk stops at index 1. Of two equally near children the earlier one stays.
    const auto distance = [&](std::size_t i) { return std::abs(_childrenPos[i] - place()); };
    while (nearest + 1 < _childrenPos.size() && distance(nearest + 1) < distance(nearest)) ++nearest;
    _curCenterChildIndex = int(nearest);
    _targetPos = _childrenPos[nearest];
    showScales();
}

Object* CenterOnBig::CurCenterChildItem() const {
    const auto children = activeChildren(content().object());
    const auto index = std::size_t(_curCenterChildIndex);
    // Fewer children may be active now than when the places were computed, so the index is checked
    // against the present list.
    return index < children.size() ? children[index] : nullptr;
}

void CenterOnBig::SetCenterChildIndex(int index) {
    // By default index 2 asks for the place 240 - 750 * 2 = -1260. The current index then comes
    // from the nearest computed place, not from the argument itself.
    setPlace(Offset - (ItemSize + ItemSpace) * float(index));
    chooseNearest();
}

void CenterOnBig::showScales() const {
    int index = 0;
    for (Object* child : activeChildren(content().object())) {
        const float scale = index++ == _curCenterChildIndex ? CenterScale : UnCenterScale;
        tweenScale(*child, {scale, scale}, 0.1f);
    }
}

bool CenterOnBig::takesDrag(Vec2 way) const {
    // A move of (10, 4) belongs to a horizontal list and (4, 10) to a vertical one; an exact
    // diagonal goes to the vertical.
    return (Dir == ScrollDir::Horizontal) == (std::abs(way.x) > std::abs(way.y));
}

void CenterOnBig::hear(TouchEvent event, const Pointer& pointer) {
    Touch::hear(event, pointer);
    if (event == TouchEvent::DragBegin) {
        // The pull to the middle has to stop, or `frame` would work against the finger.
        _isCentering = false;
        _curCenterChildIndex = 0;
    } else if (event == TouchEvent::Drag) {
        setPlace(place() + (Dir == ScrollDir::Horizontal ? pointer.moved.x : pointer.moved.y));
        chooseNearest();
    } else if (event == TouchEvent::DragEnd) {
        _isCentering = true;
        centerTime = 0;
    }
}

void CenterOnBig::frame() {
    if (!_isCentering) return;
    centerTime += Clock::gameDelta() / MoveToCenterTime;
    // The share grows with time and is taken of what is left. At 0.1 seconds a frame and a
    // centring time of 0.5, the shares are 0.2 and 0.4, so of a distance of 100 there remain 80,
    // then 48. A share of 1 covers the whole rest, and the pull ends.
    setPlace(place() + (_targetPos - place()) * std::clamp(centerTime, 0.f, 1.f));
    _isCentering = centerTime < 1;
}

void CircleLayoutGroup::RefreshLayout() {
    // Hidden children are counted too, as in `frame`. Showing or hiding one changes nothing by
    // itself; `RefreshLayout` has to be called for it.
    cacheChildCount = object().children().size();
    const auto children = activeChildren(object());
    const float count = float(children.size());
    for (std::size_t i = 0; i < children.size(); ++i) {
        // Angles grow counterclockwise, so to the right and at the top the order is turned round.
        // Three children at the top, 30 degrees apart, stand at 120, 90 and 60, which reads from
        // left to right; on the left side they stand at 150, 180 and 210, from top to bottom.
        const float place = float(startDirection > 1 ? i : children.size() - 1 - i);
        const float degrees = float(startDirection) * 90 + angleDelta * place - angleDelta * (count - 1) / 2;
        const float radians = degrees * 3.14159265f / 180;
        Widget& child = *children[i]->get<Widget>();
        child.setAnchoredPosition({radius * std::cos(radians), radius * std::sin(radians)});
        if (controlChildSize) child.setSize(childSize);
    }
}

void CircleLayoutGroup::frame() {
    if (autoRefresh && object().children().size() != cacheChildCount) RefreshLayout();
}

namespace BezierCurve {

Vec3 Bezier(std::span<const Vec3> points, float t) {
    std::vector<Vec3> left(points.begin(), points.end());
    while (left.size() > 1) {
        // Blends neighbours until one point is left: 0, 10, 20 at t = 0.5 become 5, 15 and then
        // 10. This works in place because each step reads the next point before that one is
        // overwritten.
        for (std::size_t i = 0; i + 1 < left.size(); ++i) left[i] = left[i] * (1 - t) + left[i + 1] * t;
        left.pop_back();
    }
    return left.front();
}

Vec3 Bezier(Vec3 p0, Vec3 p1, float t) { return Bezier(std::array{p0, p1}, t); }
Vec3 Bezier(Vec3 p0, Vec3 p1, Vec3 p2, float t) { return Bezier(std::array{p0, p1, p2}, t); }
Vec3 Bezier(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) { return Bezier(std::array{p0, p1, p2, p3}, t); }

}

void TweenPath::started() {
    if (path.empty() && object().parent())
        for (const Object* sibling : object().parent()->children())
            if (sibling->get<TweenPathPoint>()) path.push_back({sibling->position.x, sibling->position.y});
    // One point makes no stretch, and `path.size() - 2` below would wrap around.
    if (path.size() < 2) return;
    const float stretches = float(path.size() - 1);
    tween(object(), 0, stretches, 1, [this](float way) {
        // The whole part of `way` names the stretch, the rest the share of it: 1.25 is a quarter
        // of the way from point 1 to point 2. At the very end of three points, 2 is held to
        // stretch 1, so that `from + 1` stays in range.
        const std::size_t from = std::min(std::size_t(way), path.size() - 2);
        const Vec2 at = path[from] + (path[from + 1] - path[from]) * (way - float(from));
        object().position = {at.x, at.y, object().position.z};
    }).repeat(-1);
}

void QDBattle::ShowFPS::started() {
    Application::keepAwake(true);
    mLastTime = Clock::sinceStart();
    static bool listens = false;
    // The totals are static and shared by all of these components, so one reset for the whole
    // program is enough.
    if (!std::exchange(listens, true)) Scenes::onLoaded([](const std::string&) { sumFps = countFPSNum = 0; });
}

void QDBattle::ShowFPS::frame() {
    Ui* labels = object().get<Widget>();
    if (labels) labels->show("Numbers", showFps);
    if (!showFps) return;
    ++mFrameNum;
    const double passed = Clock::sinceStart() - mLastTime;
    if (passed > mInterval) {
        // Divides by the time really passed, not by the interval: 30 frames in 0.51 seconds give
        // 58. The average is the mean of these samples.
        mCurFPS = int(mFrameNum / passed);
        sumFps += mCurFPS;
        ++countFPSNum;
        mFrameNum = 0;
        mLastTime = Clock::sinceStart();
    }
    if (!labels) return;
    labels->text("Numbers/Fps", "FPS: " + std::to_string(mCurFPS));
    labels->text("Numbers/Average", "AVG: " + std::to_string(average()) + " ");
}
