// Which of the game's functions are open to who is signed in.

#include "config/rows/unlocks.h"
#include "config/rows/gifts.h"
#include "config/rows/passes.h"
#include "config/store.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/activity_rules.h"
#include "player/rules/unlock_rules.h"
#include "player/views/red_tips.h"
#include "player/views/task_views.h"

#include <algorithm>

using StrParser::number;

bool UserProxy::isUnlock_FunType(E_FunUnlockType type) {
    const sm_fun_unlock* row = GameConfigData::Getfun_unlockMo(int(type));
    // Either source is enough: a type recorded in funUnlockRecord_2 is open even if it has no
    // config row or its rule is not met.
    const bool open =
        std::ranges::count(player.privateState.funUnlockRecord_2, int(type)) || (row && isUnlocked(player, *row));
    switch (type) {
    case E_FunUnlockType::ActiveTask:
    case E_FunUnlockType::Happy_7Day:
    case E_FunUnlockType::FirstRecharge:
    case E_FunUnlockType::Experience:
    case E_FunUnlockType::Lottery:
    case E_FunUnlockType::OnlineInfos:
    case E_FunUnlockType::FlipCardLottery: // these are nothing without their tabs
        // The finding is passed on as an argument because GetSubFunUnlockInfo must not ask
        // isUnlock_FunType itself: the two would call each other without end. A closed function
        // gives an empty list there, hence false here.
        return !GetSubFunUnlockInfo(type, open).empty();
    default:
        return open;
    }
}

std::vector<E_SubFunUnlockType> UserProxy::GetSubFunUnlockInfo(E_FunUnlockType type, bool isUnlock) {
    std::vector<E_SubFunUnlockType> open;
    if (!isUnlock) return open;
    for (const sm_subfun_unlock& row : GameConfigData::Ins().Subfun_Unlock())
        if (row.funTypeId == int(type) && isUnlock_SubFun(E_SubFunUnlockType(row.id)))
            open.push_back(E_SubFunUnlockType(row.id));
    return open;
}

// For some days after the first login, and until all seven days are drawn.
static bool isOpen_SignIn_NewPlayer(const sm_subfun_unlock& row) {
    const Info_PrivateState& state = UserProxy::player.privateState;
    const std::int64_t since = UserProxy::GetCurrentUnixTimeStamp() - state.day7_drawed_newPlayer_startTs;
    // The window is half open: with a ts of 7 it covers seconds 0 up to, but not including, 7 *
    // daySeconds. A start that lies in the future makes since negative and keeps it shut.
    return since >= 0 && since < number<std::int64_t>(row.ts) * daySeconds && state.day7_drawed_newPlayer.size() < 7;
}

static bool isRewardLeft_FirstRecharge() {
    // Only the numbers are compared, not which rewards were taken: with 3 rows in the config, 2
    // records leave it open and 3 close it.
    return UserProxy::player.privateState.firstRechargeRewardRecord.size() <
        GameConfigData::Ins().Firstrecharge_Reward().size();
}

// Each tier has a reward for everybody and one for those who have bought the pass.
static bool isRewardLeft_GatePass() {
    constexpr int pass = int(E_SubFunUnlockType::Gate_BattleBass);
    const Info_PrivateState& state = UserProxy::player.privateState;
    const auto isLeft = [&](const sm_activity_battlepass_type& tier, int track) {
        return !std::ranges::count(state.battlePassRewardReceived, passKey(tier, track));
    };
    // Without the pass the first tier already answers yes, whatever was received. An owner sees it
    // close only when both tracks of each tier are recorded. With no tiers at all it is closed.
    for (const auto& tier : GameConfigData::Getactivity_battlepass_typeMo(pass))
        if (!ownsPass(state, pass) || isLeft(tier, 1) || isLeft(tier, 2)) return true;
    return false;
}

// The row's type picks the rule, and some rules then look at the tab itself. An unknown tab or an
// unlisted row type is closed.
bool UserProxy::isUnlock_SubFun(E_SubFunUnlockType type) {
    const sm_subfun_unlock* row = GameConfigData::Getsubfun_unlockMo(int(type));
    if (!row) return false;
    const std::int64_t now = GetCurrentUnixTimeStamp();
    switch (row->type) {
    case 1:
        // Among rows of type 1 only the two seven-day tabs can open, each by its own rule; others
        // stay shut.
        if (type == E_SubFunUnlockType::Day7_Happy) return ActiveTaskUI_7day::isOpenDay7_Happy();
        return type == E_SubFunUnlockType::Day7_Sign_NewPlayer && isOpen_SignIn_NewPlayer(*row);
    case 2:
        return type != E_SubFunUnlockType::OnlineInfos || RedTips::onlineGiftLeft();
    case 3:
    case 6:
        return now >= number<std::int64_t>(row->startTs);
    case 4:
        // The end is exclusive: from 100 to 200, the tab is open at 199 and shut at 200.
        return now >= number<std::int64_t>(row->startTs) && now < number<std::int64_t>(row->endTs);
    case 5:
    case 8:
        return true;
    case 7:
        if (type == E_SubFunUnlockType::FirstRecharge) return isRewardLeft_FirstRecharge();
        return type == E_SubFunUnlockType::Gate_BattleBass && isRewardLeft_GatePass();
    default:
        return false;
    }
}
