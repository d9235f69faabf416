/*
 * Answers which hero a role card has unlocked and whether a red tip is due, joining the player's
 * hero records with the configured rows.
 */
#include "player/records/info_heros.h"

#include "config/rows/heroes.h"
#include "config/store.h"
#include "player/rules/vo_hero.h"

#include <algorithm>

const sm_hero* Ins_Hero::Mo() const { return GameConfigData::GetheroMo(Id); }

const Ins_Hero* Info_Heros::GetRoleCardUnlockHero(const ItemVo& item) const {
    if (item.ItemType() != EnumItemType::RoleCard) return nullptr;
    // The first row with this card decides: unless its id is in roleCardUnlockHeroList, the answer
    // is nullptr.
    for (const sm_hero& hero : GameConfigData::Ins().Hero())
        if (hero.roleCard == item.typeId)
            return std::ranges::count(roleCardUnlockHeroList, hero.id) ? Dic.find(hero.id) : nullptr;
    return nullptr;
}

bool Info_Heros::isHasRedTip_heroLock_strengthen() const {
    return std::ranges::any_of(Dic, [](const auto& entry) {
        const Vo_Hero hero(entry.second);
        return hero.isCanUnlock() || hero.isCanStrengthenStar();
    });
}
