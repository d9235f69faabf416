#pragma once

// How a player gets things and pays for them.

#include "server/command.h"

#include <algorithm>

namespace StandIn {

// What a player has seen, taken or bought is kept as lists of ids.
inline bool contains(const std::vector<int>& ids, int id) { return std::ranges::count(ids, id); }
inline void addOnce(std::vector<int>& ids, int id) {
    if (!contains(ids, id)) ids.push_back(id);
}

// What a reward brought: plain items as "type,count", pieces and gems by their uids.
struct Won {
    std::vector<std::string> reward, reward_Gem, reward_equip;

    FIELDS(reward, reward_Gem, reward_equip)

    void add(const Won& more);
};

// Gives the player whatever a reward can name: money, stamina, experience, equipment, gems, treasures, heroes, items.
Won grant(PlayerRecord& record, const std::vector<ItemVo>& items);
Won grant(PlayerRecord& record, std::string_view items);
// Takes a price, or refuses with the code of what is missing.
void pay(PlayerRecord& record, const ItemVo& price);

// Stamina as it is now becomes what is on record.
void settleStamina(Player& player);
// While nobody plays, stamina grows to its limit and no further. `left` is when the player was last heard.
void restStamina(Player& player, std::int64_t left);
int newUid(PlayerRecord& record);
// Draws the attribute of a gem, another one than it has.
int rollPredicate(int gemType, int except = 0);
// A piece has the slots for gems that belong to its quality; 0 marks a free one.
void openGemSlots(Ins_Equip& piece);

// Time counts as spent in the game as long as the client is heard from at least once a minute.
void countOnlineTime(PlayerRecord& record);

// Puts a letter into the player's mailbox, with a number and the time of its own.
void sendLetter(PlayerRecord& record, Letter letter);
void dropOldLetters(PlayerRecord& record); // they are kept for a week
void spreadNews(PlayerRecord& record, const std::string& player, const std::string& treasure);

}
