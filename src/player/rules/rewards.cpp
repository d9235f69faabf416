/*
 * Joins three kinds of winnings into one list: item text is filtered and parsed, while uids are
 * resolved through the signed-in player's store, which is why that store has to be updated first.
 */
#include "player/rules/rewards.h"

#include "core/log_helper.h"
#include "core/texts/str_parser.h"
#include "player/records/signed_in.h"

#include <algorithm>

// The player has got them by now: one that can't be read must not hide the others.
static std::string readable(std::string_view items) {
    std::vector<std::string> kept;
    for (const std::string_view entry : StrParser::Split(items, ';')) {
        const auto parts = StrParser::Split(entry, ',');
        // An entry needs two leading integers: "1,100" stays, "1,x" and "7" are logged and
        // dropped. Empty entries, as after a trailing semicolon, vanish without a warning.
        if (parts.size() >= 2 && StrParser::TryParse<int>(parts[0]) && StrParser::TryParse<int>(parts[1]))
            kept.emplace_back(entry);
        else if (!entry.empty())
            LogHelper::LogWarning("\"" + std::string(entry) + "\" is no reward");
    }
    return Implode(kept, ";");
}

std::vector<ItemVo> rewardList(std::string_view items, std::string_view equipUids, std::string_view gemUids) {
    const Info_Store& store = SignedIn::player.store;
    std::vector<ItemVo> list = ItemVo::ParsItemContentStr_zip(readable(items));
    std::ranges::move(store.ParsItemContentStr_equip_zip(equipUids), std::back_inserter(list));
    std::ranges::move(store.ParsItemContentStr_gem_zip(gemUids), std::back_inserter(list));
    return list;
}
