/*
 * Sends the requests about the player's heroes and brings the player's data up to date from the
 * replies. Each reply is handled in a fixed order: first the data, then the caller's callback,
 * then the fight power event where there is one. Callbacks that hear of a hero get it from the
 * roster by id, so the roster must hold that id by then. The list of role card heroes is only read
 * by GetRoleCardUnlockHero; entries leave it through ResetUnlockHero.
 */
#include "services/growth/hero_proxy.h"

#include "core/events/event_manager.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"

namespace {

// The new roster is in place before a handler runs, as with any reply.
struct Hero_ret {
    std::optional<Info_Store> store;
    int newHeroId = 0;
    std::optional<std::vector<int>> skillUnlockRecord;

    FIELDS(store, newHeroId, skillUnlockRecord)
};

}

void HeroProxy::SwithHero(int newHeroId, Callback<> done) const {
    Post<Ret_null>(CmdCode::hero_switch, {newHeroId}, [=](const Ret_null&) {
        // The id is set before the callback and the event, so both work with the new fighter.
        player().heros.CurrentHeroId = newHeroId;
        done();
        EventManager::Fire(&Instance(), ChangeFightPowerEvent{E_FightPowerChangeReason::Hero_switch});
    });
}

// A roster without the hero tells the window nothing that it could show.
static void show(int heroId, const Callback<const Vo_Hero&>& done) {
    if (const Ins_Hero* hero = player().heros.Dic.find(heroId))
        done(Vo_Hero(*hero));
    else
        LogHelper::LogError("The roster has no hero " + std::to_string(heroId));
}

void HeroProxy::UnlockHero(int heroId, Callback<const Vo_Hero&> done) const {
    Post<Hero_ret>(CmdCode::hero_unlock, {heroId}, [=](const Hero_ret& ret) {
        take(player().store, ret.store);
        take(player().privateState.skillUnlockRecord, ret.skillUnlockRecord);
        show(heroId, done);
    });
}

void HeroProxy::StrengthenStar(int heroId, Callback<const Vo_Hero&> done) const {
    Post<Hero_ret>(CmdCode::hero_strengthenStar, {heroId}, [=](const Hero_ret& ret) {
        take(player().store, ret.store);
        // The hero is looked up under the id from the reply, not the one asked for: a request for
        // 1001 answered with 1002 shows hero 1002.
        show(ret.newHeroId, done);
        // The event fires even when the hero was not found and show only logged an error.
        EventManager::Fire(&Instance(), ChangeFightPowerEvent{E_FightPowerChangeReason::Hero_strengthenStar});
    });
}

void HeroProxy::ResetUnlockHero(int heroId, Callback<> done) const {
    Post<Ret_null>(CmdCode::hero_resetUnlockHero, {heroId}, [=](const Ret_null&) {
        // This removes every copy of the id and does nothing if there is none, so a repeated reset
        // does no harm.
        std::erase(player().heros.roleCardUnlockHeroList, heroId);
        done();
    });
}

std::vector<Vo_Hero> HeroProxy::GetRoleCardUnlockHero() {
    const std::vector<int>& ids = player().heros.roleCardUnlockHeroList;
    logInfo("roleCardUnlockHeroList********" + std::to_string(ids.size()));
    std::vector<Vo_Hero> heroes;
    for (const int id : ids) {
        logInfo("roleCardUnlockHeroList------------" + std::to_string(id));
        // Ids that the roster lacks are skipped, so the result can be shorter than the list. The
        // list itself stays as it is, and the same heroes come back until they are reset.
        if (const Ins_Hero* hero = player().heros.Dic.find(id)) heroes.emplace_back(*hero);
    }
    if (!ids.empty()) logInfo("rrrrrrrrrr" + std::to_string(heroes.size()));
    return heroes;
}
