#pragma once

#include "engine/widgets/pointer.h"

// A stick that appears where the finger lands, and goes with it. Its children are "Base" and, in it, "Stick".
class Joystick : public Copied<Joystick, Touch> {
public:
    static constexpr float reach = 110; // of the stick, in canvas units

    Vec2 direction() const { return way; } // up to 1 long

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesTaps() const override { return true; }
    bool takesDrag(Vec2) const override { return true; }

protected:
    void created() override { letGo(); }
    void hidden() override;

private:
    void follow(Vec2 finger);
    void letGo();

    static constexpr int nobody = -1;
    int finger = nobody;
    bool hasTakenOver = false;
    Vec2 way;
};
