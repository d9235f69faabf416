/*
 * Joins plain items, equipment and gems, in that order, into one list; the signed-in player's
 * store turns the latter two strings into items.
 */
#include "player/rewards.h"

#include "player/signed_in.h"

#include <algorithm>

std::vector<ItemVo> rewardList(std::string_view items, std::string_view equipUids, std::string_view gemUids) {
    const Info_Store& store = SignedIn::player.store;
    std::vector<ItemVo> list = ItemVo::ParsItemContentStr_zip(items);
    std::ranges::move(store.ParsItemContentStr_equip_zip(equipUids), std::back_inserter(list));
    std::ranges::move(store.ParsItemContentStr_gem_zip(gemUids), std::back_inserter(list));
    return list;
}
