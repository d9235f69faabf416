#pragma once

// Ways into the challenges, as a window would show them. No window uses them yet.

#include "player/records/item_vo.h"

struct sm_gate;

// The tower's gate.
struct ChallengeMainUIVo {
    static constexpr int gateId = 110011001; // the stage that opens the first layer

    const sm_gate* Mo() const;
    std::string name() const;
    int CurLayer() const;
    int maxChanNum() const;
    int TodayChanNum() const; // chances left
    bool isCanChallenge() const;
};

// A stage among the challenges of a chapter.
struct GateItem {
    int zhangjieId = 0, gateId = 0;
    std::string icon;

    const sm_gate* gateMo() const;
    bool isPass() const;
    bool isReceived() const;
    bool isUnlock() const; // it wears a lock: neither it nor the stage that opens it is passed
    std::vector<ItemVo> priceList() const;
};
