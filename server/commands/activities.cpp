// The commands of the sign-in, of the gifts for time online and of gift codes.

#include "config/rows/activities.h"
#include "config/rows/gifts.h"
#include "config/rows/passes.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/rules/activity_rules.h"
#include "server/belongings.h"

#include <algorithm>
#include <cctype>

namespace StandIn {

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

// Once the last milestone of ten days is taken, the next ten begin.
static Won takeMilestones(Call& call, int onlyId) {
    Info_PrivateState& state = call.player.privateState;
    Won won;
    bool any = false;
    for (bool goesOn = true; goesOn;) {
        goesOn = false;
        const std::vector<SignInMilestone> milestones = signInMilestones(state);
        for (const auto& [day, id] : milestones) {
            if ((onlyId && id != onlyId) || state.day7_accumulate < day) continue;
            if (contains(state.day7_accumulateDrawed, day)) continue;
            const auto* row = GameConfigData::Getactive_day7_accumulateMo(id);
            require(row, ErrCode::err_const_no);
            state.day7_accumulateDrawed.push_back(day);
            won.add(grant(call.record, row->reward));
            any = true;
        }
        const auto isTaken = [&](const SignInMilestone& milestone) {
            return contains(state.day7_accumulateDrawed, milestone.day);
        };
        if (!std::ranges::all_of(milestones, isTaken)) break;
        ++state.day7_accumulate_loopNum;
        goesOn = !onlyId;
    }
    require(any, ErrCode::ope_err);
    return won;
}

static Answer drawMilestone(Call& call) {
    const int id = call.arg(0);
    require(id, ErrCode::paras_err);
    return rewarded(takeMilestones(call, id));
}

static Answer drawAllMilestones(Call& call) { return rewarded(takeMilestones(call, 0)); }

// A code that everybody knows; each player can use it once, typed in capitals or not.
static Answer drawGiftCode(Call& call) {
    std::string code(StrParser::Trim(call.arg<std::string>(1)));
    std::ranges::transform(code, code.begin(), [](unsigned char sign) { return char(std::toupper(sign)); });
    const auto* gift = GameConfigData::Ins().Token_Publicgift().find(code);
    require(gift, ErrCode::user_contigiftno_msg);
    const int now = serverNow();
    require(now >= gift->startTs && (!gift->expirets || now < gift->expirets), ErrCode::user_shop_activeExpire);
    std::vector<std::string>& used = call.record.giftCodes;
    require(!std::ranges::count(used, code), ErrCode::active_hasgetted);
    used.push_back(code);
    sendLetter(call.record,
        {.sender_name = "土地公",
            .title = "兑换码礼包",
            .content = "远方捎来一份心意，请收好。",
            .appendix = std::string(gift->reward)});
    return {{"gold", "cash", "store"},
        JsonObject{{"plat", ""}, {"packageId", gift->id}, {"reward", std::string(gift->reward)}}};
}

void addActivityCommands(Commands& commands) {
    commands[CmdCode::active_drawPackageByCode] = drawGiftCode;
    commands[CmdCode::active_day7_accumulateDrawreward] = drawMilestone;
    commands[CmdCode::active_Day7_AccumulateDrawreward_All] = drawAllMilestones;
    commands[CmdCode::active_day7_drawreward] = drawSignIn;
    commands[CmdCode::active_day7_drawreward_newPlayer] = drawSignInNewPlayer;
    commands[CmdCode::active_draw_onlinegift] = drawOnlineGift;
}

}
