#pragma once

#include "core/ordered_map.h"
#include "engine/widgets/ui.h"
#include "player/rules/guides.h"

#include <optional>
#include <span>
#include <vector>

// The newbie guide: darkens the screen, lifts one widget above the darkness, points at it and waits until it is tapped.
// One guide runs at a time. It outlives the scenes.
//
// The darkness takes all other taps, so it lies on the screen only while a finger can reach that widget. No guide makes
// the player spend yuanbao.
class UI_GuidWindow : public Ui {
public:
    // Ignored while another guide runs, unless the server already knows that one as done.
    static void Show(int guidID, int step);
    static void CloseGuid();

protected:
    void created() override;
    void frame() override;

private:
    static inline Handle<UI_GuidWindow> pInit;

    // A widget above the darkness, and the canvas that it had before.
    struct Lifted {
        Handle<Object> widget;
        std::optional<int> order;
    };

    void gotoStep(int guide, int step);
    void finish(int guide);
    std::span<const sGuidInfo> stepsLeft() const; // of the guide that runs, from the present one on
    bool wouldCostYuanbao() const;
    void putOff();
    void look();
    bool hasRunAhead() const;
    bool findTarget();
    bool scrollShop();
    bool scrollToTarget();
    void present();
    bool isInReach() const;
    void withdraw();
    void placeArrow() const;
    void lift(Object& widget, bool takesTaps);
    void lower();
    void stepDone();
    void hideAll() const;
    void stop();

    OrderedMap<int, std::vector<sGuidInfo>> guids;
    bool forceSave = false, runing = false, bFinding = false, bGotoFun = false;
    int curGuidID = 0, curStep = 0;
    sGuidInfo curInfo; // its delayTime runs down
    Handle<Object> targetObj, lightObj;
    std::optional<Vec2> scrolledFrom; // where the target stood when its list was last sent to it
    Vec2 skipPlace;                   // beside the hand, where the template has it
    std::vector<Lifted> lifted;
};
