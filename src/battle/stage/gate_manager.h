#pragma once

#include "battle/stage/fight_server.h"
#include "battle/stage/gate_battling_info.h"
#include "battle/stage/strength/skill_views.h"
#include "core/singleton.h"

#include <functional>
#include <memory>

struct EcsPlayerProps;
struct sm_gate_levelexp;

// How a skill offer can be drawn again.
enum class E_SkillRefershType { None, NoGuanggaoRefersh, GuangGao, NotRefersh };

// The stage from its entry to its result. It keeps the fighters, hears what happens in the battle and decides what
// comes of it; the battle world hears of that by requests.
class GateManager : public SingletonComponent<GateManager> {
public:
    using Action = std::function<void()>;

    std::unique_ptr<GateBattlingInfo> m_GateBattlingInfo, ai_BattleInfo; // the player; the opponent of a duel
    bool isDealingEXp = false; // levels are being gained: further experience waits
    bool InBoss = false;       // a boss and its bar are there

    static bool startFight(); // the fight is on
    static int TowerGateId();

    // The fight's life.
    void Init();
    void Init_Debuging(const std::vector<int>& skills); // without story and opening offer, with these skills in hand
    void StartFight();
    void ShowPlot(int gateId, int stage, Action callback);
    void Win();
    void Fail(bool forceQuit);
    void DropFight();
    void UnInit();
    static void clearBomb();
    static void UpdateEcsPlayerProps(EcsPlayerProps props);
    // Asks again, or leads back to the main scene, when the server does not answer. Its no is final: `refused`.
    // Without a callback nobody waits for the answer.
    void GetFightSettle(bool tag, std::function<void(const FightSettle&)> callback, Action refused = {});

    // What the hero collects.
    void AddExp(std::int64_t num, bool isRecursion = false);
    void AddItem(int itemId, int num);
    void AddGold(std::int64_t num);
    GoldBoxVo GetFightGoldBoxOpen();
    float curExpPercent() const;
    int curExpLv() const;
    std::string GateName() const;
    int GateNum() const;
    int GetMonsterNum() const;
    int GetGold() const;

    // What befalls it: losses are negative.
    void AddHp(float num);
    void AddAIHp(float num);
    void spareRevive(); // once the fight is won: an open offer is taken back
    // The hero has fallen, and the player's choice or the server's answer to a payment is still to come.
    bool awaitsRevive() const { return isOfferingRelive; }

    // Whom it kills.
    void KillMonster(int id, int num, int skillId, bool isBoss);
    void OnReleaseSkill(int skillId);
    void InitBossHpMax(int bossId);
    void UpdateBossHp(std::int64_t val);
    std::int64_t GetBossHp() const;
    std::int64_t GetBossHpMax() const;
    std::string GetBossName() const;

    // What it learns.
    E_SkillRefershType skillRefershType() const;
    FightSkillInfo GetFightSelectSkill();
    FightSkillInfo GetFightSelectSkill_Refersh();
    void SelectOneSkill(int skillId);
    SkillBoxVo GetFightSkillBoxOpen();
    static std::vector<SkillItemVo> DebugUsebaleSkills();

protected:
    void frame() override;

private:
    void findOpponent();
    void begin(bool isRecover);
    void restoreOrRenew(bool isRecover);
    void strengthenOpponent();
    void stopFight();
    void LateWin();
    void LateFail();
    void CheckSustainSkills();
    void removeSpentBuffs();
    void pushHero();

    void gainExp(std::int64_t gain, const sm_gate_levelexp* row);
    void takeExpAgain();
    void levelUp();
    void eatChickenLeg(int num);
    float reduced(float num);
    float healed(float num);
    void offerRevive();
    void withdrawRevive();
    void Relive(float hp);
    void Die();

    std::vector<Entity> gateEventEntities;
    std::optional<Player> opponent;
    float fTime = 0;
    int bossesKilledBefore = 0; // when the present boss's bar came up
    bool isDebuging = false, hasBegun = false, waitsForOpponent = false, isOfferingRelive = false;
};
