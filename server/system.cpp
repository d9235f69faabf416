#include "server/belongings.h"

#include <utility>

void countOnlineTime(PlayerRecord& record) {
    const std::int64_t now = serverNow(), silence = now - std::exchange(record.onlineSince, now);
    if (silence > 0 && silence <= 60) record.player.privateState.onlineGiftts += silence;
}

static Answer onlineInfo(Call& call) {
    countOnlineTime(call.record);
    return {{"onlineGiftts", "onlineGiftIDs"}};
}

// Nobody else plays here, so there is nothing to shout about.
static Answer messages(Call& call) {
    const Info_PrivateState& state = call.player.privateState;
    return {{},
        JsonObject{{"sysMessage", JsonList()}, {"nextFetchTime", 60}, {"redTip_mail", state.redTip_Mail},
            {"redTip_MainGate", state.redTip_RewardMainGateRank},
            {"redTip_FightPower", state.redTip_RewardFightPowerRank}}};
}

void addSystemCommands(Commands& commands) {
    commands[CmdCode::sysem_Heartbeat] = onlineInfo;
    commands[CmdCode::active_getTodayOnlineInfos] = onlineInfo;
    commands[CmdCode::system_Message] = messages;
}
