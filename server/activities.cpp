#include "config/activities.h"
#include "config/passes.h"
#include "config/store.h"
#include "server/belongings.h"

#include <algorithm>

static bool contains(const std::vector<int>& list, int id) { return std::ranges::count(list, id); }

static Answer rewarded(const Won& won) {
    return {{"gold", "cash", "privateState", "store", "tili", "tili_ts"}, toJson(won)};
}

static Answer drawSignIn(Call& call) {
    Info_PrivateState& state = call.player.privateState;
    const int day = call.arg(0);
    const auto* row = GameConfigData::Getactivity_day7Mo(day);
    require(row && contains(state.LoginDays, day), ErrCode::user_contigiftfalse_msg);
    require(!contains(state.day7_drawed, day), ErrCode::active_hasgetted);
    state.day7_drawed.push_back(day);
    ++state.day7_accumulate;
    return rewarded(grant(call.record, row->reward));
}

static Answer drawSignInNewPlayer(Call& call) {
    Info_PrivateState& state = call.player.privateState;
    const int day = call.arg(0);
    const auto* row = GameConfigData::Getactivity_day7sign_newplayerMo(day);
    require(row && contains(state.day7_drawed_newPlayer_LoginDays, day), ErrCode::user_contigiftfalse_msg);
    require(!contains(state.day7_drawed_newPlayer, day), ErrCode::active_hasgetted);
    state.day7_drawed_newPlayer.push_back(day);
    return rewarded(grant(call.record, row->reward));
}

static Answer drawOnlineGift(Call& call) {
    Info_PrivateState& state = call.player.privateState;
    const auto* gift = GameConfigData::Getactivity_onlinegiftMo(call.arg(0));
    require(gift, ErrCode::paras_err);
    countOnlineTime(call.record);
    require(state.onlineGiftts >= gift->onlineSec, ErrCode::ope_err);
    require(!contains(state.onlineGiftIDs, gift->typeId), ErrCode::active_hasgetted);
    state.onlineGiftIDs.push_back(gift->typeId);
    Answer answer = rewarded(grant(call.record, gift->rewardstr));
    answer.parts.insert(answer.parts.end(), {"onlineGiftts", "onlineGiftIDs"});
    return answer;
}

void addActivityCommands(Commands& commands) {
    commands[CmdCode::active_day7_drawreward] = drawSignIn;
    commands[CmdCode::active_day7_drawreward_newPlayer] = drawSignInNewPlayer;
    commands[CmdCode::active_draw_onlinegift] = drawOnlineGift;
}
