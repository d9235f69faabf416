#pragma once

#include "player/records/item_vo.h"

#include <algorithm>

struct ExchangeColumns;

enum class Enum_ItemExchange { CanExchange = 1, NotExchange, SellOut };

// What an event's shop gives for the event's own currency, so many times.
struct Ins_ExchangeItem {
    int id = 0;
    ItemVo costItem, reward;
    int canExchangeNum = 0; // times that are left
    const ExchangeColumns* Mo = nullptr;

    Enum_ItemExchange type() const; // NotExchange: the player has too little
};

ItemVo firstItem(std::string_view items); // of a text of items
bool canExchangeAny(const std::vector<Ins_ExchangeItem>& offers);

// The offers of a table. `taken` lists the ids of those that were taken, each as often as it was.
template<class Rows> std::vector<Ins_ExchangeItem> exchangeOffers(const Rows& rows, const std::vector<int>& taken) {
    std::vector<Ins_ExchangeItem> offers;
    for (const auto& row : rows) {
        const int left = row.exchangeNum - int(std::count(taken.begin(), taken.end(), row.id));
        offers.push_back({row.id, firstItem(row.cost), firstItem(row.reward), std::max(left, 0), &row});
    }
    return offers;
}
