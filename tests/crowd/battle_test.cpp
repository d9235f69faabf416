#include "battle.h"

#include <cstdio>
#include <gtest/gtest.h>
#include <string>

static std::string outputOf(const std::string& command) {
    std::string text;
    FILE* program = popen(command.c_str(), "r");
    char part[256];
    while (program && std::fgets(part, sizeof part, program)) text += part;
    return program && pclose(program) == 0 ? text : "failed";
}

TEST(Crowd, EndsInTheSameBitsWhateverTheCompilerDid) {
    CrowdBattle first, second;
    for (CrowdBattle* battle : {&first, &second})
        while (battle->world.time < 10) battle->tick();
    EXPECT_GT(first.world.count<Demon>(), 2500u);
    EXPECT_GT(first.world.count<Bullet>(), 300u);
    EXPECT_EQ(first.checksum(), second.checksum());
    EXPECT_EQ(std::to_string(first.checksum()) + "\n", outputOf(std::string(BUILT_OTHERWISE) + " checksum 10"));
}
