#include "battle.h"

#include <cstdio>
#include <cstdlib>
#include <string>

// The build to compare with knows no tests and no window.
#ifdef BUILT_OTHERWISE
#include "show.h"

#include <gtest/gtest.h>
#endif

// checksum SECONDS      fights hidden and prints what came of it
// show                  fights in a window
// show SECONDS FILE     fights hidden and saves a picture of the end
// anything else         runs the tests
int main(int count, char** arguments) {
    const std::string command = count > 1 ? arguments[1] : "";
    const float seconds = count > 2 ? float(std::atof(arguments[2])) : 10;
    CrowdBattle battle;
    if (command == "checksum") {
        while (battle.world.time < seconds) battle.tick();
        std::printf("%llu\n", static_cast<unsigned long long>(battle.checksum()));
        return 0;
    }
#ifdef BUILT_OTHERWISE
    if (command == "show") return showCrowd(battle, seconds, count > 3 ? arguments[3] : "");
    testing::InitGoogleTest(&count, arguments);
    return RUN_ALL_TESTS();
#else
    return 1;
#endif
}
