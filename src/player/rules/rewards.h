#pragma once

#include "core/callback.h"
#include "core/collections.h"
#include "player/records/item_vo.h"

// What a window does with what was won.
using RewardAction = Callback<const std::vector<ItemVo>&>;

// Plain items first, equal ones added up, then equipment and gems by their uids. The new store must be in place.
std::vector<ItemVo> rewardList(std::string_view items, std::string_view equipUids, std::string_view gemUids);

// The same for a reply with reward, reward_equip and reward_Gem. Uids come as texts, as numbers or joined in one text.
template<class Reply> std::vector<ItemVo> rewards(const Reply& ret) {
    const auto joined = [](const auto& list, std::string_view glue) {
        if constexpr (std::is_convertible_v<decltype(list), std::string>)
            return list;
        else
            return Implode(list, glue);
    };
    return rewardList(joined(ret.reward, ";"), joined(ret.reward_equip, ","), joined(ret.reward_Gem, ","));
}
