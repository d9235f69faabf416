/*
 * A refresh registers the listeners before it tells the opener.
 */
#include "core/game_behavior.h"

void GameBehavior::BaseRefresh() {
    registListeners();
    // The copy outlives a callback that sets enterAc anew.
    if (const auto entered = enterAc) entered(object());
}
