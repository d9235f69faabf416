#pragma once

#include "player/records/item_vo.h"

#include <functional>

// What the player has reached since it was last looked at, each kind in windows of its own. `next` runs when the last
// of them has been tapped away, and at once when nothing waits.
namespace Celebrations {

using Next = std::function<void()>;

void level(Next next);
void heroes(Next next); // those that role cards have unlocked
void functions(Next next);
void skills(Next next);

// While one is to be seen, or the main screen is about to begin with them, the newbie guide waits.
bool underWay();
inline bool begins = false;

}

// The pop-up with what was just received. All that waits to be celebrated follows it, then `after`.
void showRewards(const std::vector<ItemVo>& items, Celebrations::Next after = {});
