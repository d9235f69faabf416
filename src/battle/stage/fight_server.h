#pragma once

#include "battle/world/static_tool.h"
#include "player/records/player.h"

#include <algorithm>
#include <functional>

// The fight to play: who starts or resumes one records it before the battle scene is loaded. All zero: none so far.
inline FightGate_StartInfo currentFight;

// What a fight has brought, as its result window shows it.
struct FightSettle {
    int gold = 0, exp = 0, gateId = 0;
    int historyTs = 0, curTs = 0; // seconds survived: the best before, and now
    bool settleType = false;      // won; of a settled stage: held out for half an hour
    std::vector<ItemVo> pickedUpItems;
    // The prizes of fights that the server does not settle: "type,count;type,count".
    std::optional<std::string> _prizeList;

    const sm_gate* mo() const;
    std::string gateName() const;
    bool isNewTs() const { return historyTs < curTs; }
    int maxTs() const { return std::max(historyTs, curTs); }
    static int dailyGold();
    static int dailyGoldMax();
    std::vector<ItemVo> prizeList() const;
};

// The result of the tower, a duel, a challenge or the world boss: it has no prizes but those that it is given.
struct FightSettleTower : FightSettle {
    FightSettleTower(bool settleType, int gateId, int curTs)
        : FightSettle{.gateId = gateId, .curTs = curTs, .settleType = settleType, ._prizeList = ""} {}
};

// What the game server wants to know of a finished fight, in the order of the command.
struct FightReport {
    bool resultType = false;
    int gateId = 0, gold = 0, curTs = 0;
    std::string pickups; // "type,count;type,count"
    int finalLayer = 0, finalHpPercent = 0, killMonsterNum = 0, killBossNum = 0, finalLevel = 0, reliveNum = 0;
};

// What a stage asks of the game server. The fight service is one and writes itself into `current`.
//
// Of the two actions exactly one is called, also when the connection is lost: a fight never waits for ever. Where
// `failed` is empty, nobody hears of a failure, not even the player.
class FightServer {
public:
    using Action = std::function<void()>;
    using Failure = std::function<void(bool isLost)>; // lost on its way, which asking again may mend; or refused
    static inline FightServer* current = nullptr;

    virtual ~FightServer() = default;
    virtual void FightSettle(
        const FightReport& report, std::function<void(const ::FightSettle&)> done, Failure failed) = 0;
    virtual void GateTowerChallengeRewards(
        int finalLayer, int killedMonster, int killedBoss, Action done, Failure failed) = 0;
    virtual void PassMainTZ(
        int gateId, int index, int killMonsterNum, int killBossNum, Action done, Failure failed) = 0;
    virtual void ReliveCost(int reliveNum, Action done, Action failed) = 0;
    virtual void PvPmatchOnePlayer(std::function<void(const Player&)> done, Action failed) = 0;
};
