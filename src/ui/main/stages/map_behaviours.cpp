// Two behaviours that a map's template can name with `with=`. No template uses them yet.

#include "engine/widgets/canvas.h"
#include "engine/widgets/pointer.h"

#include <cmath>

namespace {

// What stands lower on the screen is drawn over what stands higher. The object needs a canvas of its own.
class PetRunMapPrefab : public Copied<PetRunMapPrefab> {
    void started() override { frame(); }

    void frame() override {
        Canvas* canvas = object().get<Canvas>();
        if (!canvas) return;
        const Widget* widget = widgetOf(object());
        const float y = widget ? widget->worldPosition().y : object().worldPosition().y;
        canvas->order = int(std::nearbyint(y * yToSortMultiplier)) + 1000;
    }

    float yToSortMultiplier = -10;
};
COMPONENT(PetRunMapPrefab)

// Drags and taps end at its widget: the list or the button around it hears nothing of them.
class ScrollViewBase : public Copied<ScrollViewBase, Touch> {
public:
    bool takesTaps() const override { return true; }
    bool takesDrag(Vec2) const override { return true; }

    void hear(TouchEvent event, const Pointer& pointer) override {
        if (event == TouchEvent::DragEnd) OnEndDrag(pointer);
        if (event == TouchEvent::DragBegin) OnBeginDrag(pointer);
        if (event == TouchEvent::Click) OnPointerClick(pointer);
    }

protected:
    virtual void OnEndDrag(const Pointer&) {}
    virtual void OnBeginDrag(const Pointer&) {}
    virtual void OnPointerClick(const Pointer&) {}
};
COMPONENT(ScrollViewBase)

}
