#pragma once

#include "config/enums.h"
#include "player/records/ins_rank.h"
#include "player/records/item_vo.h"

struct sm_monster;

// Rewards for the places from rank_start to rank_end.
struct Vo_WorldBoss_RankReward {
    int rank_start = 0, rank_end = 0;
    std::vector<ItemVo> reward;
};

// What so much damage earns in the current turn.
struct Vo_WorldBoss_DamegeReward {
    struct damageRewardInfo {
        int damageNum = 0;
        Enum_RewardReceiveType type = Enum_RewardReceiveType::NotCompleted;
        std::vector<ItemVo> reward;
    };

    double curDamageNum = 0;

    static int orderId(); // which list of rewards holds; 0: none
    std::vector<damageRewardInfo> damageReward() const;
    double lastDamageNum() const; // still missing to the next reward
};

// The player in the current turn of the world boss. Between two turns there is no boss, and nothing to win.
struct Vo_WorldBoss_Main {
    Ins_rank selfRankInfo; // rank 0: on no list
    std::vector<Vo_WorldBoss_RankReward> rankRewardList;
    std::vector<ItemVo> selfRankRewardList;

    static int GetTurnNum();
    static std::int64_t turns_endDownTs();
    static int curBossId();
    static int gateId();
    static bool isCanFighting(); // not in the last ten minutes of a turn, when it is settled
    static const sm_monster* monsterMo();
    Vo_WorldBoss_DamegeReward GetDamageRewardInfo() const { return {selfRankInfo.score}; }
    bool isRedTip_DamageReward() const;
};
