#include "config/rows/buffs.h"
#include "config/rows/skills.h"
#include "config/rows/treasures.h"
#include "server_fixture.h"

#include <set>

TEST_F(ServerTest, RivalsComeInTurnAndBetweenThemCastAllThatAnOpponentCan) {
    std::vector<int> met;
    std::set<int> families;
    for (int duel = 0; duel < 7; ++duel) {
        const auto rival = fromJson<Player>(result(CmdCode::fight_PvP_GetPlayerData));
        met.push_back(rival.heros.CurrentHeroId);
        for (const auto& [slot, type] : rival.store.fabao_equip_zhudong)
            for (const sm_predicate* affix : rival.store.fabao_star.find(type)->Mo()->skillPredicates()) {
                ASSERT_EQ(affix->PredicateActionType(), E_PredicateActionType::extraPrimeSkill);
                const sm_skills* skill = GameConfigData::GetskillsMo(std::stoi(affix->actionParam1));
                ASSERT_TRUE(skill) << affix->id;
                families.insert(skill->typeId);
            }
        EXPECT_FALSE(player().heros.Dic.contains(met.back())) << "no player has such a hero";
    }
    EXPECT_EQ(met, (std::vector{1101, 1201, 1301, 1401, 1501, 1601, 1101}));
    EXPECT_EQ(families, (std::set{5001, 6001, 6003, 6006, 6007, 6008, 6009, 6010, 6011, 6012, 6015, 6017, 6019, 6021}));
}
