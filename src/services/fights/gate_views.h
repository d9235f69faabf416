#pragma once

#include "player/rules/stage_map.h"

#include <array>
#include <optional>

struct Ins_GateInfo;
struct sm_predicate;

// A stage of the main line and how far the player has come in it. Its challenge tiers, numbered from 1 to 3, open
// together with the pass.
struct GateInfoVo {
    enum class E_123 { none = 0, one = 1, two = 2, three = 4 }; // the bits of tz_rewards

    int gateId = 0;

    const sm_gate* gateMo() const;
    const Ins_GateInfo* gateInfo() const; // none before it is unlocked
    std::string name() const;
    std::string desc() const;
    std::string icon() const;
    bool isUnLock() const { return gateInfo(); }
    bool isPass() const;
    int maxTs() const; // the longest survival in seconds
    bool isCurSelected() const;
    std::string unlockDesc() const;
    std::array<GateBoxVo, 3> GetGateBoxVos() const;

    std::vector<const sm_predicate*> tz_citiao(int tier) const; // what makes its monsters harder
    std::vector<ItemVo> tz_jiangli(int tier) const;             // its reward
    bool tz_unlocked() const { return isPass(); }
    bool tz_canGetReward(int tier) const; // it was won
    bool tz_rewarded(int tier) const;
    int tz_rewards() const; // the tiers whose rewards were taken
};

// The patrol, which gathers gold at the highest stage that is open.
struct XunLuoDataUI {
    // Hours of patrol at once, for stamina.
    struct xunluoQuick {
        std::vector<ItemVo> prize;
        int num = 0; // how often it can still be used
        int costTili = 15;

        bool isCanBuy() const;
    };

    std::int64_t startTs() const;
    int gateId() const;
    const sm_gate* gateMo() const;
    int bashGold() const;
    int bashExp() const { return 0; }
    // The server keeps no account of patrols: nothing is found on them, and none can be hastened.
    std::vector<ItemVo> xunluoPrize() const { return {}; }
    std::optional<xunluoQuick> GetXunluoQuick() const { return {}; }
    bool isCanFastXunLuo() const { return GetXunluoQuick().has_value(); }
};
