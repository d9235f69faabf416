#pragma once

#include "engine/scene/object.h"

// Draws and hits the widgets below it together, at a place in the order of all canvases. Each window's root has one;
// any widget can get its own at run time and lose it again.
class Canvas : public Copied<Canvas> {
public:
    int order = 0;
    bool takesHits = true;

protected:
    void shown() override;
    void hidden() override;
};

// Windows from back to front. The guide lifts single widgets to `lifted`.
namespace Layer {
inline constexpr int page = 0, bars = 100, popUp = 200, boxReward = 400, itemTip = 500, guide = 1000, lifted = 1002,
                     toast = 1100, loading = 1200, account = 1300, messageBox = 1400;
}

// All visible canvases, back to front; equal orders in scene order.
std::vector<Canvas*> canvasesInOrder();

class Painter;
void drawCanvases(Painter& painter);
