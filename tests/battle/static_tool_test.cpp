#include "battle/monsters_fixture.h"
#include "battle/world/stage_seed.h"
#include "config/rows/battle_items.h"
#include "config/rows/buffs.h"
#include "config/rows/gates.h"
#include "config/rows/skills.h"
#include "config/rows/waves.h"

// What a challenge and a wave make of the monsters in the tables.
class StaticTool : public MonstersTest {
protected:
    static constexpr int gateId = 110011001;

    static sm_predicate affix(int id, TextCell action, TextCell p1, TextCell p2 = "") {
        sm_predicate row;
        row.id = id;
        row.actionType = action;
        row.actionParam1 = p1;
        row.actionParam2 = p2;
        return row;
    }
    static std::vector<int> dropsOf(int monsterId) {
        std::vector<int> drops;
        for (const int id : MonsterCfg::GetMoById(monsterId).GetDropItems(Random(3)))
            if (id) drops.push_back(id);
        return drops;
    }
};

TEST_F(StaticTool, OnlyAChallengeStrengthensMonstersByItsTier) {
    sm_gate gate;
    gate.gateId = gateId;
    gate.tz_predicates1 = "1";
    gate.tz_predicates2 = "1,2,3,4,5";
    gate.tz_predicates3 = "6,7,8";
    sm_monster demon = monster(1);
    demon.speed = 2;
    demon.shieldLayers = 1;
    sm_skills cone;
    cone.id = cone.skillId = 6012001;
    cone.typeId = 6012;
    fight(gate, demon, cone, affix(1, "gateBuff_MulMonsterSpeed", "0.25"), affix(2, "gateBuff_MulMonsterSpeed", "0.5"),
        affix(3, "gateBuff_MulMonsterHpAtk", "0.5", "2"), affix(4, "gateBuff_addMonsterShields", "2"),
        affix(5, "gateBuff_MulMonsterSize", "0.5"), affix(6, "gateBuff_MulMonsterNum", "1", "2"),
        affix(7, "gateBuff_MulMonsterNum", "3", "4"), affix(8, "mulAtk", "9"));
    using enum E_FightModel;
    const struct {
        E_FightModel model;
        std::uint8_t tier;
        std::vector<float> values; // speed, shields, size; more attack, hit points, least and most monsters
    } cases[] = {
        {MainChallenge, 1, {2.5f, 1, 1, 0, 0, 0, 0}},
        {MainChallenge, 2, {3.5f, 3, 1.5f, 0.5f, 2, 0, 0}},
        {Tower, 2, {2, 1, 1, 0, 0, 0, 0}},
        {MainChallenge, 3, {2, 1, 1, 0, 0, 3, 4}},
        {MainChallenge, 0, {2, 1, 1, 0, 0, 0, 0}},
    };
    for (const auto& [model, tier, values] : cases) {
        SharedStaticTool::killMonsterBySkill[6012] = 5;
        SharedStaticTool::StartFight({.gateId = gateId, .model = model, .difficaultIndex = tier});
        const MonsterData& one = data(bring(1, {3, 0, 0}));
        const GateBuff_Monster& buff = BattleSharedData::gateBuff_Monster;
        EXPECT_EQ((std::vector{one.moveSpeed, float(one.shieldLayers), one.initScale, buff.MulMonsterAtk,
                      buff.MulMonsterHp, buff.MulMonsterNum_min, buff.MulMonsterNum_max}),
            values)
            << int(tier);
        EXPECT_EQ(*SharedStaticTool::killMonsterBySkill.find(6012), 0);
    }
}

TEST_F(StaticTool, AWavesDropsComeAfterAMonstersOwn) {
    sm_waves first, second;
    first.gateId = second.gateId = gateId;
    first.waveId = 1;
    first.droplist = "13:100,12:0,301:100";
    second.waveId = 2;
    sm_monster bare = monster(1), small = monster(2), big = monster(3, MonsterKind::Big);
    small.droplist = big.droplist = "7:100";
    fight(first, second, bare, small, big);
    const struct {
        int waveId, monsterId;
        std::vector<int> drops;
    } cases[] = {{1, 1, {13}}, {1, 2, {7}}, {1, 3, {7, 13, 301}}, {2, 3, {7}}, {1, 1, {13}}, {9, 1, {}}};
    SharedStaticTool::gateId = gateId;
    for (const auto& [waveId, monsterId, drops] : cases) {
        SharedStaticTool::waveId = waveId;
        SharedStaticTool::UpdateWaveDropList();
        EXPECT_EQ(dropsOf(monsterId), drops) << "wave " << waveId << ", monster " << monsterId;
    }
}

TEST_F(StaticTool, AllMonstersChooseAlikeAmongDrops) {
    sm_monster one = monster(1), other = monster(2);
    one.droplist = other.droplist = "1_2_3_7:100";
    for (const auto& [state, chosen] : {std::pair(0x3fffffffu, 1), {0xc0000000u, 7}}) {
        GUtls::Instance().Random = state;
        fight(one, other);
        EXPECT_EQ(dropsOf(1), std::vector{chosen});
        EXPECT_EQ(dropsOf(2), std::vector{chosen});
        EXPECT_EQ(GUtls::Instance().Random, state);
    }
}

TEST_F(StaticTool, AReloadForgetsMonstersAndItemsButNoSkills) {
    sm_skills cone;
    cone.id = cone.skillId = 6012001;
    fight(monster(1), fan(2), sm_battleItem{.typeId = 7, .extends = 3}, cone);
    const auto known = [] {
        return std::tuple(MonsterCfg::GetMoById(1).hp, MonsterCfg::GetSkillMo(2).skillId,
            BattleItemCfg::GetItemById(7).extends, SharedStaticTool::skillInfo.size());
    };
    EXPECT_EQ(known(), std::tuple(100, 2, 3, 1u));
    SharedStaticTool::OnReload();
    EXPECT_EQ(known(), std::tuple(0, 0, 0, 1u));
}
