#pragma once

#include "config/enums.h"
#include "core/ordered_map.h"
#include "core/singleton.h"
#include "engine/world/random.h"

#include <atomic>
#include <functional>
#include <string>
#include <vector>

struct SecretBox;
struct WaveComponent;
struct WaveEventItem;
struct WoodBoxWave;
struct sm_gate;
struct sm_plots;
struct sm_wave_event;
struct sm_waves;

// The wave that is being fought, and what has happened in it.
struct WaveState {
    const sm_waves* Mo = nullptr; // none before the first
    int finalWaveId = 0;
    E_WaveConditionType WaveConditionType = E_WaveConditionType::None;
    int ConditionValue = 0, ConditionValue2 = 0, ConditionValue3 = 0;
    int startTs = 0;
    int curKilledMonsterNums = 0, curKilldSpecifiedMonsterCount = 0;
    int startStage = 0, middleStage = 0, endStage = 0; // scenes to play; below 1 none
    bool startFinish = false, middleFinish = false, endFinish = false;

    static WaveState of(const sm_waves& row, int secs, int finalWaveId);
    int waveId() const;
    bool IsFinalWave() const { return Mo && waveId() == finalWaveId; }
    bool HasFinishWave(int secs) const;
    bool IsWaveFail(int secs) const;
    bool hasBoss() const; // with its bar, until the wave ends
};

// Runs the waves of a stage, one after the other, and what comes by the clock: wood boxes, events, speech.
class WaveManager : public SingletonComponent<WaveManager> {
public:
    WaveState curWave;
    int lastWaveId = 0; // finished, or left by the portal

    void Init(int gateId);
    void StartFight();
    void CheckWaves(int secs);
    void OnKillMonster(int id, int num, int skillId, bool isBoss);
    void GoToFinalWave() { gotoFinalWave = true; }
    void DropFight();
    bool IsFinalWave() const { return curWave.IsFinalWave(); }
    bool isFinalBoss() const; // the clock has passed a minute for each wave
    bool isWon() const;       // the last wave has met its condition; only its story and its end are still to come
    int LastLayer() const;
    static int MaxTowerLayer();
    static void ShowPlot(int gateId, int stage, std::function<void()> callback); // the fight waits meanwhile

    // All monsters that a stage can bring, each with its highest share in a wave or number in an event.
    static OrderedMap<int, int> MonsterSummary(int gateId);
    // Requests to the battle world.
    static void NotifyECS(const OrderedMap<int, int>& monsterSummary);
    static void NotifyECS(const WaveComponent& wave);
    static void NotifyECS(const WoodBoxWave& box);
    static void NotifyECS(const SecretBox& box);
    static void NotifyECS(const WaveEventItem& event);

protected:
    void OnAwake() override;
    void DoOnDestroy() override;

private:
    struct Wave_event_Mo {
        const sm_wave_event* mo;
        int repeat;
        int r_msFromLast = 0;
    };

    void takeRows(int gateId);
    void readBoxRules(const sm_gate* gate);
    void NewWave(int secs);
    void meetBoss();
    void warn();
    void dropBoxes(int secs);
    void showTimes(int secs);
    bool playStory(int secs);
    void endWave(int secs);
    void fireEvents(int secs);
    void speak();

    Random rnd;
    std::vector<const sm_waves*> li; // still to come, the current one too
    std::vector<Wave_event_Mo> li_events;
    std::vector<const sm_plots*> li_plots;
    bool startFight = false;
    std::atomic<bool> gotoFinalWave = false;
    int subscription = 0; // to the clock's seconds
    int finalWaveId = 0;
    float woodBoxInterSecond = 90;
    int woodBoxNumPerSecond = 3, woodBoxCounter = 0;
    std::string woodBoxExtraItems;
};
