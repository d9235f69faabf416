#pragma once

#include "player/records/info_heros.h"
#include "player/records/item_vo.h"
#include "player/rules/predicates.h"

#include <map>

struct Player;
struct sm_hero;

// One of a player's heroes and what it can do with everything that the player wears.
struct Vo_Hero {
    const Player* _p = nullptr; // none: who is signed in
    int Id = 0, isUnlock = 0, isNewHeadImgTip = 0;

    Vo_Hero() = default;
    explicit Vo_Hero(const Ins_Hero& hero, const Player* player = nullptr)
        : _p(player)
        , Id(hero.Id)
        , isUnlock(hero.isUnlock)
        , isNewHeadImgTip(hero.isNewHeadImgTip) {}

    const Player& player() const;
    const sm_hero* Mo() const;
    std::string Name() const;
    int starLv() const;
    float size() const;
    int fightPower() const; // of the hero alone, to compare heroes by

    ECSAttrBuffInfo SelfBuff() const;
    ECSAttrBuffInfo BaseBuff() const;

    // Whoever asks for several of these sums up the modifiers once.
    int atk(const ECSAttrBuffInfo& b) const;
    int hp(const ECSAttrBuffInfo& b) const;
    float speed(const ECSAttrBuffInfo& b) const;
    float collectRadius(const ECSAttrBuffInfo& b) const;
    int recoverHp(const ECSAttrBuffInfo& b) const;
    float dec_damage(const ECSAttrBuffInfo& b) const;
    float hevHit_multy(const ECSAttrBuffInfo& b) const;
    float hevHit_rate(const ECSAttrBuffInfo& b) const;
    float sentHit_rate(const ECSAttrBuffInfo& b) const;
    float instantKillMonsterRate() const;

    int atk() const { return atk(BaseBuff()); }
    int hp() const { return hp(BaseBuff()); }
    float speed() const { return speed(BaseBuff()); }
    float collectRadius() const { return collectRadius(BaseBuff()); }
    int recoverHp() const { return recoverHp(BaseBuff()); }
    float dec_damage() const { return dec_damage(BaseBuff()); }
    float hevHit_multy() const { return hevHit_multy(BaseBuff()); }
    float hevHit_rate() const { return hevHit_rate(BaseBuff()); }
    float sentHit_rate() const { return sentHit_rate(BaseBuff()); }

    // Fragments unlock a hero and raise its stars.
    int heroDebris_self() const;
    int heroDebris_UnlockNeed() const;
    int heroDebris_UpStarNeed() const;
    ItemVo heroDebris() const;
    bool isCanUnlock() const;
    bool isCanStrengthenStar() const;

    Predicates SpecialPredicates() const;
    std::string spectialPredicateDesc() const;
    std::map<int, std::string> GetHeroStarPredicateInfo() const; // by star
    std::string Specific_SkillDesc() const;
    std::string SpecificSkillIcon() const;
    std::string SpecificSkillName() const;
    std::map<int, std::string> GetSpecificSkillInfo() const; // by star
};
