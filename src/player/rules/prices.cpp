/*
 * Reads prices from the global settings: two grow with the number of earlier uses, the third is
 * one fixed "type:count" cost.
 */
#include "player/rules/prices.h"

#include "config/rows/settings.h"
#include "config/store.h"
#include "core/texts/str_parser.h"

#include <algorithm>

// Each further time costs more; the last price stays.
static int priceAfter(int times, const TextCell& cell) {
    const std::vector<int>& prices = StrParser::Parser(cell).CommaInt();
    // With prices 10, 20 and 50, times 0 costs 10 and times 2 or 7 costs 50. A negative count is
    // taken as 0, and an empty list is free.
    return prices.empty() ? 0 : prices[std::min(std::size_t(std::max(times, 0)), prices.size() - 1)];
}

int revivalPrice(int revivals) { return priceAfter(revivals, GameConfigData::Ins().globalsettings().Relive_cost); }

int namePrice(const Info_PrivateState& state) {
    return priceAfter(int(state.HistoryNames.size()), GameConfigData::Ins().globalsettings().Rename_Cost);
}

ItemVo towerSkillsPrice() {
    const auto cost = StrParser::Split(GameConfigData::Ins().globalsettings().tower_refreshCost, ':');
    return {StrParser::TryParse<int>(cost[0]).value_or(1), cost.size() > 1 ? StrParser::number<int>(cost[1]) : 0};
}
