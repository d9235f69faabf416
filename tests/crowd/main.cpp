#include "battle.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <gtest/gtest.h>

// Without arguments the tests; "checksum 10" fights ten seconds hidden and prints what came of it.
int main(int count, char** arguments) {
    const float seconds = count > 2 ? float(std::atof(arguments[2])) : 10;
    if (count > 1 && !std::strcmp(arguments[1], "checksum")) {
        CrowdBattle battle;
        for (int i = 0; i < seconds * 60; ++i) battle.tick();
        std::printf("%llu\n", static_cast<unsigned long long>(battle.checksum()));
        return 0;
    }
    testing::InitGoogleTest(&count, arguments);
    return RUN_ALL_TESTS();
}
