#pragma once

// Says in which frames a window looks at the clock: not in each, but in every so many.
class FrameCounter {
public:
    explicit FrameCounter(int every = 11) : every(every) {}

    bool isDue() {
        if (++passed < every) return false;
        passed = 0;
        return true;
    }
    void makeDue() { passed = every; } // in the next frame

private:
    int every, passed = 0;
};
