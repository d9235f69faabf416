#pragma once

#include "battle/stage/strength/ins_buff.h"
#include "core/ordered_map.h"
#include "engine/world/entity.h"
#include "player/records/battle_hero_base.h"
#include "player/records/item_vo.h"

#include <deque>

struct EcsPlayerProps;
struct Player;
struct SSR;
struct sm_gate;
struct sm_skills;

// A fighter of the stage: what it came with, what it has gained, and its skills. The player has one, and so has the
// opponent of a duel.
class GateBattlingInfo {
public:
    explicit GateBattlingInfo(int gateId);

    const int GateId;
    OrderedMap<int, Entity> skillEntities; // carry the skills in the battle world: 0 the player's, 1 the opponent's

    OrderedMap<int, Ins_Buff> RunTimeExtraBuffs;
    // Affixes that answer to events: those of skills by their ids, and those that the fighter came with. Each keeps
    // its counters for the whole stage.
    OrderedMap<int, PredicateIns> SkillPredicateInss;
    std::vector<PredicateIns> PredicateInss;
    ECSAttrBuffInfo skillsBuffInfo; // of the passive skills

    int eatChikenlegsNum = 0, destroyWoodBoxNum = 0, killedMonsterNum = 0;
    OrderedMap<int, int> monsterStat, bossStat; // kills by monster
    std::int64_t GoldNum = 0, ExpNum = 0;       // experience of the whole stage
    std::int64_t BossHp = 0, BossHpMax = 0;
    std::string BossName;
    int CurrLevel = 1;
    int SkillRandomNum = 0; // offers made so far
    float hp = 0, hpChange = 0;
    std::vector<ItemVo> item_Cache;
    int skillRefreshNum = 0, skillRefreshNum_Guanggao = 0, reliveNum = 0;
    std::vector<int> skill_zhudong, skill_beidong;                     // active and passive, at their present stars
    std::vector<int> skill_zhudong_lockState, skill_beidong_lockState; // nothing locks a skill in a stage
    std::deque<int> guide_skills;                                      // what the beginners' guide offers next

    void setPlayer(const Player& player); // brings the hero, its affixes and the skills of its treasures
    const Player* player() const { return owner; }
    Battle_HeroBase& HeroBase() { return hero; }
    const Battle_HeroBase& HeroBase() const { return hero; }
    void setHeroBase(Battle_HeroBase base); // with its affixes and those of the player's treasures, at full strength
    void Initialize(float startHp) { hp = startHp > 0 ? startHp : hpMax(); }
    void DestroyEntity();

    int PlayerId() const;
    ECSAttrBuffInfo dynamicBuffInfo() const; // what came in this stage
    ECSAttrBuffInfo fullBuff() const { return hero.BaseBuff + dynamicBuffInfo(); }
    float hpMax() const;
    float speed() const;
    float collectRadius() const;
    float mulBulletSize() const { return fullBuff().mulBulletSize; }
    float mulSkillAtkRange() const;
    float bigHitRate() const { return hero.hevHit_rate; }
    float bigHitVal() const { return hero.hevHit_multy; }
    float santHitRate() const { return hero.sentHit_rate; }
    float instantKillMonsterRate() const;
    int killedBossNum() const;
    const sm_gate* GateMo() const;
    bool IsTowerGate() const;
    bool IsWorldBoss() const;

    void AddBuff(int buffId);
    void RemoveBuff(int buffId);

    // The battle world learns of the fighter: a skill that has just been picked, or all active ones; and its values.
    void RecalculateSkillInfo();
    void UpdateEcsPlayerSkills(const sm_skills* picked = nullptr);
    void releaseSkill(int id, const char* occasion); // that an affix gives
    // Some affixes change skills while the hit points are above or below a share: whether each of them does now, and a
    // push when that is no longer as it was. Only then, since a push makes lasting skills begin anew.
    std::vector<bool> affixesByHp();
    void followHp(const std::vector<bool>& affixesBefore);
    EcsPlayerProps EcsPlayer(); // tells each change of hit points once

    SSR GetSSR() const;
    void save() const; // the snapshot, and beside it what was found
    void InitBySSR(const SSR& snapshot);

private:
    const Player* owner = nullptr;
    Battle_HeroBase hero;
};
