#pragma once

#include "player/records/item_vo.h"

struct Info_Gates;
struct sm_gate;
struct sm_gate_chapter;

// A chapter on the stage map; tag 1 marks the one that is to be revealed.
struct MapChapterVo {
    int chapterId = 0, tag = 0;

    const sm_gate_chapter* Mo() const;
};

// One of a stage's three boxes: 1 and 2 open to who survives long enough, 3 to who passes.
struct GateBoxVo {
    int gateId = 0, index = 0;
    std::string lastGateStr;
    bool isCurShow = false; // the window of boxes begins with this one

    const sm_gate* gateMo() const;
    std::string gateName() const;
    std::string IndexDesc() const;
    std::string titleName() const;
    std::string desc() const;
    bool isReviced() const;
    bool IsSatisfyCondition() const;
    bool IsSatisfyCondition(const Info_Gates& gates) const; // the same for any player
    std::vector<ItemVo> prizeList() const;

private:
    std::string minutes() const; // how long one must survive; empty for the last box
};
