#include "battle/stage/battle_entry.h"
#include "battle/stage/gate_manager.h"
#include "config/skills.h"
#include "config/store.h"
#include "play.h"
#include "stage_player.h"
#include "start/scenes.h"

#include <cstdio>
#include <cstdlib>
#include <string_view>

// For whoever tunes the sample game: "test_play stages 1-10 3" plays stages 1 to 10 three times each, with a simple
// player and with a good one, and tells how it went. One try alone also saves a picture every 20 seconds. "test_play
// stages 5 3 6012001" gives it ice cones to begin with.

namespace {

struct Wish {
    int stage = 1, times = 1, skill = 0;
    bool thinks = false;
};

class Trial : public PlayTest {
public:
    explicit Trial(const Wish& wish) : wish(wish) {}

    void TestBody() override {
        defineScenes();
        defineBattleScene();
        for (int chance = 0; chance < wish.times; ++chance) {
            enterStage(wish.stage, chance, wish.skill);
            const PlayedStage played = playStage({.thinks = wish.thinks}, [&](int second) {
                if (wish.times == 1 && second % 20 == 19)
                    picture("trial_" + std::to_string(wish.stage) + "_" + std::to_string(second));
            });
            std::string skills;
            for (const int id : GateManager::Instance().m_GateBattlingInfo->skill_zhudong)
                if (const sm_skills* row = GameConfigData::GetskillsMo(id))
                    skills += " " + row->name + std::to_string(row->starLv);
            std::printf("stage %d, %s player: %s;%s\n", wish.stage, wish.thinks ? "good" : "simple",
                played.text().c_str(), skills.c_str());
            std::fflush(stdout);
        }
    }

private:
    Wish wish;
};

void registerTrials(int count, char** words) {
    int from = 1, to = 0;
    if (std::sscanf(words[2], "%d-%d", &from, &to) < 2) to = from;
    for (int stage = from; stage <= to; ++stage)
        for (const bool thinks : {false, true}) {
            const Wish wish{stage, count > 3 ? std::atoi(words[3]) : 1, count > 4 ? std::atoi(words[4]) : 0, thinks};
            const std::string name = "Stage" + std::to_string(stage) + (thinks ? "Good" : "Simple");
            testing::RegisterTest("Trial", name.c_str(), nullptr, nullptr, __FILE__, __LINE__,
                [wish]() -> PlayTest* { return new Trial(wish); });
        }
    GTEST_FLAG_SET(filter, "Trial.*");
}

}

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    if (count > 2 && words[1] == std::string_view("stages")) registerTrials(count, words);
    return RUN_ALL_TESTS();
}
