#include "support/test_day.h"

#include "engine/clock.h"

#include <cstdlib>
#include <ctime>

// Also for the tests that do not drive the clock.
[[maybe_unused]] static const bool isTestDay = [] {
    setenv("TZ", "CST-8", 1);
    tzset();
    Clock::jump(testNoon - Clock::unixSeconds());
    return true;
}();

std::string testGameFile() { return BUILD_DIR "/Tests.msgp"; }
