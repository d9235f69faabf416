#pragma once

#include "player/records/ins_rank.h"
#include "player/records/item_vo.h"

// A ranking as its window shows it.
struct RankInfo {
    std::vector<Ins_rank> rankInfo; // as many as are shown
    Ins_rank selfRank;
    bool isHasRank_self = false;
    std::string explain;
    bool isExistFinishReward = false, isExistFinishReward_other = false;
};

enum class Enum_RankRewardReceiveType { NotCompleted = 1, Finish = 2, Draw = 3 };

// Once anybody has reached a milestone, everybody may take its reward.
struct rankReward {
    int passGateId = 0; // the milestone: the number of a stage, or a fight power
    std::string conditionName;
    std::string uid, headImg, name; // who was the first to reach it; empty when nobody has
    std::vector<ItemVo> reward;
    Enum_RankRewardReceiveType type = Enum_RankRewardReceiveType::NotCompleted;
};
