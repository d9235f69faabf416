#pragma once

#include "net/proxy_base.h"
#include "player/rules/vo_hero.h"

// The player's heroes. Each star level of a hero has an id of its own.
class HeroProxy : public ProxyBase<HeroProxy> {
public:
    void SwithHero(int newHeroId, Callback<> done = {}) const; // who fights
    void UnlockHero(int heroId, Callback<const Vo_Hero&> done = {}) const;
    void StrengthenStar(int heroId, Callback<const Vo_Hero&> done = {}) const; // hears of the hero at its new star

    // Heroes that a role card has unlocked are celebrated once.
    static std::vector<Vo_Hero> GetRoleCardUnlockHero();
    void ResetUnlockHero(int heroId, Callback<> done = {}) const;
};
