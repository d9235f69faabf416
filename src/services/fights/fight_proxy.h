#pragma once

#include "battle/stage/fight_server.h"
#include "battle/stage/strength/skill_views.h"
#include "net/proxy_base.h"
#include "player/rules/rewards.h"
#include "services/fights/gate_views.h"
#include "services/fights/world_boss.h"
#include "services/growth/evolve_ui.h"
#include "services/growth/rankings.h"

// All that a fight, the stage map and the challenges ask of the game server. It also serves the stage itself, which
// hears of every failure and asks the player what to do.
class FightProxy : public ProxyBase<FightProxy>, public FightServer {
public:
    // Which fight is played. Resuming one tells the server nothing.
    static FightGate_StartInfo PickCurGateId() { return currentFight; }
    static void ReStoreFight(int gateId, int waveId, E_FightModel fightModel, int difficult);
    // Stages and the tower cost stamina or a chance, so the server must agree: when it refuses, the battle is left.
    // `ok` hears the stamina that remains. Other fights start unasked, and `ok` hears nothing.
    void StartFight(int gateId, int waveId, E_FightModel fightModel, int difficult = 0, Callback<int> ok = {}) const;
    void FightSweep(RewardAction done, Callback<> failed = {}) const;  // the highest passed stage, without a fight
    static void PlotSav(int /*gateId*/, const Callback<>& /*done*/) {} // the server keeps no account of the story

    // What the stage asks.
    void FightSettle(
        const FightReport& report, std::function<void(const ::FightSettle&)> done, Failure failed) override;
    void GateTowerChallengeRewards(
        int finalLayer, int killedMonster, int killedBoss, Action done, Failure failed) override;
    void PassMainTZ(int gateId, int index, int killMonsterNum, int killBossNum, Action done, Failure failed) override;
    void ReliveCost(int reliveNum, Action done, Action failed) override;
    void PvPmatchOnePlayer(std::function<void(const Player&)> done, Action failed) override;

    // The stage map (stages.cpp).
    static std::vector<GateInfoVo> GetGateVo(); // all stages of the main line
    static std::vector<GateInfoVo> GetGateInfoVos(int chapterId);
    static int GateVo(int gateId); // how many stages come before this one; 0 for what is none
    void selectGate(int gateId, Callback<const GateInfoVo&> done = {}, Callback<> failed = {}) const;
    void PassGateTsPrizeReceive(int gateId, int index, RewardAction done = {}) const; // one of a stage's boxes
    void AllGateBoxReceive(RewardAction done = {}) const;
    void resetMapChapterUnlockEffect(Callback<> done = {}) const; // the new chapter has been shown
    // Type 1 takes what the patrol has gathered, 2 hastens it. The server takes no part in patrols.
    static void XunluoPrizeReceived(int /*type*/, const Callback<>& done) { done(); }

    // Challenge tiers of the stages, from 1 to 3, and the challenge button's red dot (challenges.cpp).
    void GetMainTZReward(int gateId, int index, RewardAction done = {}) const;
    void ResetChallange_RedMask(Callback<> done = {}) const; // the player has looked
    static bool isHasRedTip_Challange();

    // The skills that the tower lends (tower_skills.cpp). The first ones are drawn when they are asked for. A
    // change counts from its reply on, so the next one must wait for that.
    ChallengeStateSkillInfo GetTowerGateSkillInfo() const;
    void ChangeTowerGateSkillLock(int skillId, Callback<const ChallengeStateSkillInfo&> done = {}) const;
    void TowerRefreshSkills(bool isFree, Callback<const ChallengeStateSkillInfo&> done = {}) const;

    // The evolve path (evolve_ui.cpp): type 1 is a main step, named by its row, 2 a specific one, named by its own id.
    void EvolveUnlock(int type, int id, Callback<> done = {}) const;
    static std::vector<EvolveUI> GetEvolveUIs();
    static bool isHasRedTip_Qiling();

    // Seals, which keep skills out of the offers (skill_books.cpp).
    void SkillLock(int skillTypeId, Callback<> done = {}) const;     // sealed ones are freed
    void BuySkillLockerCount(int count, Callback<> done = {}) const; // so many in all

    // Rankings (rankings.cpp): type 1 counts the stages passed, any other the fight power. Milestones have rewards.
    using Milestones = Callback<const std::vector<rankReward>&, bool>; // true: one can be taken
    void GetRankInfo(int type, Callback<const RankInfo&> done) const;
    void GetUidEquipInfo(const std::string& uid, Callback<const Player&> done) const; // what another player wears
    void GetMainGateRankRewardInfo(Milestones done) const;
    void GetFightPowerRankRewardInfo(Milestones done) const;
    void ReceiveRankReward_MainGate(int gateId, RewardAction done = {}) const;
    void ReceiveRankReward_FightPower(int fightPower, RewardAction done = {}) const;
    void ReceiveRankReward(int type, RewardAction done = {}) const; // all that can be taken
    static bool isHasRedTip_Rank();

    // The world boss (world_boss.cpp).
    void WorldBoss_RankInfo(Callback<const RankInfo&> done) const;
    void WorldBoss_GetRankDamageVal(Callback<const Vo_WorldBoss_DamegeReward&> done) const;
    void WorldBoss_GetSelfRank(Callback<const Vo_WorldBoss_Main&> done) const;
    void WorldBoss_ClaimRewards(int damageValId, RewardAction done = {}) const;
    void WorldBoss_settle(std::int64_t damageNum, Callback<> done = {}, Callback<> failed = {}) const;

private:
    void tellOfStart(int gateId, int waveId, const Callback<int>& ok) const;
    static void repeatStart(); // when its answer was lost: nothing counts for a fight that the server doesn't know of

    static const bool joined;
    // For the stage: it deals with a lost connection itself; what the server refuses, the player hears of as well.
    static OnFail tell(Failure failed);
    static OnFail tell(Action failed);
};
