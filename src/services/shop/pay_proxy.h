#pragma once

#include "net/proxy_base.h"
#include "player/rules/rewards.h"
#include "services/growth/rankings.h"

struct sm_accumulaterecharge;
struct sm_firstrecharge_reward;

// The thanks for the first top-up: a gift a day, for some days.
struct FirstRechargeUI {
    struct rechargeReward {
        int day = 0;

        const sm_firstrecharge_reward* Mo() const;
        bool receiveTag() const; // the day has come
        std::vector<ItemVo> reward() const;
        Enum_RankRewardReceiveType type() const; // Draw once it was taken
    };

    std::string desc() const;
    std::vector<rechargeReward> rewardList() const;
    Enum_RankRewardReceiveType type() const; // NotCompleted without a top-up, Draw when all open days are taken
};

// A reward for all the yuanbao bought so far.
struct Ins_Recharge {
    int max_yuanbao = 0; // what it takes

    const sm_accumulaterecharge* Mo() const;
    int cur_yuanbao() const;
    std::vector<ItemVo> reward() const;
    Enum_TaskCardStateType type() const;
};

// Takes the rewards for top-ups.
class PayProxy : public ProxyBase<PayProxy> {
public:
    void m_GetFirstPayGift(RewardAction done = {}) const; // all days that are open
    void ResetFirstRechargeUI_OpenTip(Callback<> done = {}) const;
    void m_accumulateRecharge(int id, RewardAction done = {}) const; // by the yuanbao it takes

    static std::vector<Ins_Recharge> GetAccumulateRecharge();
    static bool isHasRedTip_AccumulateRecharge();
    static bool isHasRedTip_FirstRecharge(); // a day of its gift waits
    static bool isOpenFirstRecharge() { return false; }
    static bool FirstRechargeUI_OpenTip(); // the first top-up's window is to open by itself

private:
    static const bool joined;
};
