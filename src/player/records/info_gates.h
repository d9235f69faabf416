#pragma once

#include "core/formats/fields.h"

struct sm_gate;

// How far the player has come in a stage.
struct Ins_GateInfo {
    int GateId = 0;
    std::vector<int> FirstReward; // boxes taken: 1 and 2 for surviving, 3 for passing
    int MaxSeconds = 0;
    int pass = 0;
    int plotStart = 0;
    int fightNum = 0, fightNum_fail = 0;
    int tz_state = 0;   // the highest challenge tier that was won
    int tz_rewards = 0; // one bit a tier whose reward was taken

    FIELDS(GateId, FirstReward, MaxSeconds, pass, plotStart, fightNum, fightNum_fail, tz_state, tz_rewards)

    const sm_gate* Mo() const;
    void setMaxSeconds(int ts); // a best time never falls
};

// The tower: chances left today, skills drawn again today, and the skills on offer by their place from 0 to 5.
struct Ins_TowerGateInfo {
    int CurLayer = 0, TodayChanNum = 0, RefreshSkillTimes = 0;
    OrderedMap<int, int> skill_zhudong, skill_beidong, skill_zhudong_lockState, skill_beidong_lockState;

    FIELDS(CurLayer, TodayChanNum, RefreshSkillTimes, skill_zhudong, skill_beidong, skill_zhudong_lockState,
        skill_beidong_lockState)
};

// The player's progress through the stages.
struct Info_Gates {
    int CurrentGateId = 0, UnlockedGatesMaxId = 0;
    OrderedMap<int, Ins_GateInfo> GateList;
    OrderedMap<int, std::vector<int>> GatesChallengeRecord;
    std::int64_t xunluo_StartTs = 0;
    int xunluo_quick_buyRecord = 0;
    int evolveMaxId_left = 0, evolveMaxId_right = 0;
    int fightSweepNum = 0, fightSweepTs = 0;
    Ins_TowerGateInfo TowerGate;
    int lastStartFightTs = 0;
    int oldChapterId = 0, newChapterId = 0; // the chapter that is to be revealed, and the one before

    FIELDS(CurrentGateId, UnlockedGatesMaxId, GateList, GatesChallengeRecord, xunluo_StartTs, xunluo_quick_buyRecord,
        evolveMaxId_left, evolveMaxId_right, fightSweepNum, fightSweepTs, TowerGate, lastStartFightTs, oldChapterId,
        newChapterId)

    const Ins_GateInfo* CurrentGate() const;
    Ins_GateInfo* CurrentGate();
    bool isExistGateTs(int gateId, int ts) const; // survived for so many seconds, or passed
    bool isReceivedGateTs(int gateId, int index) const;
    int maxPassGateNumId() const; // stages are counted by gateNum
    int maxPassGateId() const;
    int GetPreviewGateId() const; // the next stage with a preview
    bool IsFirstFight() const;
    bool TowerGate_ChallengeRedTip() const { return TowerGate.TodayChanNum; }
    bool TowerGate_SkillRefershRedTip() const;
};
