#pragma once

#include "server/records.h"

// What the shop offers for a day: the free offer first, then others, the heavier ones more often.
void dealDailyOffers(Info_PrivateState& state);

// What a paid order of so much money brings beside its goods.
void countTopUp(PlayerRecord& record, int yuanbao);
// A new day opens one more day of the first top-up's gift, and the month cards give what they promise.
void turnDayOfTopUps(PlayerRecord& record);
