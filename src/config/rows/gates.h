#pragma once

#include "config/record.h"

struct sm_predicate;

// The intro is a stage too, but no map shows it. Who may fight there has begun to play.
inline constexpr int introGate = 11000;

// A stage. The first digit of its id is its kind: 1 main line, 7 world boss, 9 tower.
// first_ts1 and first_ts2 are survival times in minutes; tz_... belong to its three challenge tiers.
struct sm_gate : Row<sm_gate> {
    int gateId = 0, chapterId = 0, weather = 0, gateNum = 0, challengeGateId = 0, challengeUnlockId = 0, cost_tili = 0,
        reliveLimit = 0, goldBujiBox = 0, isOpenMap = 0, unlockGateId = 0, sweep_cost_tili = 0, sweepNum = 0,
        preview = 0;
    float monsterHpRate = 0, monsterAtkRate = 0;
    TextCell mapRes, mapDecorations, gateEvents, gateName, desc, reward_win, reward_fail, first_ts1, first_reward1,
        first_ts2, first_reward2, first_ts3, first_reward3, icon, sweep_gold, sweep_tuzhi, sweep_gem, sweep_qiling,
        gatePredicateId, tz_predicates1, tz_reward1, tz_predicates2, tz_reward2, tz_predicates3, tz_reward3;

    COLUMNS(gateId, chapterId, mapRes, mapDecorations, weather, gateEvents, gateNum, gateName, challengeGateId,
        challengeUnlockId, cost_tili, desc, reward_win, reward_fail, first_ts1, first_reward1, first_ts2, first_reward2,
        first_ts3, first_reward3, reliveLimit, goldBujiBox, isOpenMap, icon, unlockGateId, sweep_gold, sweep_tuzhi,
        sweep_gem, sweep_qiling, gatePredicateId, sweep_cost_tili, sweepNum, tz_predicates1, tz_reward1, tz_predicates2,
        tz_reward2, tz_predicates3, tz_reward3, preview, monsterHpRate, monsterAtkRate)

    int gateType() const;
    // The affixes of the monsters in a challenge tier from 1 to 3; none in any other.
    std::vector<const sm_predicate*> tierPredicates(int tier) const;
    std::string_view tierReward(int tier) const;
    std::vector<const sm_predicate*> tz1_词条() const { return tierPredicates(1); }
    std::vector<const sm_predicate*> tz2_词条() const { return tierPredicates(2); }
    std::vector<const sm_predicate*> tz3_词条() const { return tierPredicates(3); }
    std::string derived() const;

    static const sm_gate* GetMoById(int id) { return byId(id); }
    // A stage of the main line; none, without a word in the log, when no stage has this number.
    static const sm_gate* GetMoByGateNum(int num);
};

// A chapter of the stage map. It opens with the pass of unlockGateId.
struct sm_gate_chapter : Row<sm_gate_chapter> {
    int id = 0, chapterId = 0, unlockGateId = 0;
    TextCell name, icon, desc;

    COLUMNS(id, chapterId, name, icon, desc, unlockGateId)
};

// The hero's levels within a battle. requiredExp is the experience at which the level is complete.
struct sm_gate_levelexp : Row<sm_gate_levelexp> {
    int id = 0, level = 0, needExp = 0, requiredExp = 0;

    COLUMNS(id, level, needExp, requiredExp)
};

// A secret box on a map. sboxId lists drop ids and their weights.
struct sm_gate_sbox : Row<sm_gate_sbox> {
    int id = 0, gateId = 0, stype = 0;
    float posX = 0, posY = 0;
    TextCell sboxId;

    COLUMNS(id, gateId, posX, posY, sboxId, stype)

    // Draws what the box holds, anew each time.
    int DropId() const;
    std::string derived() const;
};
