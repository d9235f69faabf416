#pragma once

// The shop. Besides its commands, the turn of the day and the orders that stand in for payments reach into it.

#include "server/records.h"

namespace StandIn {

// What the shop offers for a day: the free offer first, then others, the heavier ones more often.
void dealDailyOffers(Info_PrivateState& state);

// What the player has paid money for, outside the client: any number of yuanbao, a pack of them, a month card. False
// when the shop has no such thing.
void topUp(PlayerRecord& record, int yuanbao);
bool buyYuanbaoPack(PlayerRecord& record, int id);
bool buyMonthCard(PlayerRecord& record, int id);
// A new day opens one more day of the first top-up's gift, and the month cards give what they promise.
void turnDayOfTopUps(PlayerRecord& record);

}
