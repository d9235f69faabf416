// What a client asks by itself while somebody is signed in.

#include "player/records/news.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>
#include <utility>

namespace StandIn {

// The count begins at 1: told 0 seconds, the clock of the main screen would not start.
void countOnlineTime(PlayerRecord& record) {
    std::int64_t& seconds = record.player.privateState.onlineGiftts;
    const std::int64_t now = serverNow(), silence = now - std::exchange(record.onlineSince, now);
    if (silence > 0 && silence <= 60) seconds += silence;
    seconds = std::max<std::int64_t>(seconds, 1);
}

static Answer onlineInfo(Call& call) {
    countOnlineTime(call.record);
    return {{"onlineGiftts", "onlineGiftIDs"}};
}

void spreadNews(PlayerRecord& record, const std::string& player, const std::string& treasure) {
    constexpr std::size_t most = 20;
    record.news.push_back(JsonObject{{"type", int(EnumSysMessageType::GetFabao)},
        {"datas", JsonList{player, "寻宝", treasure}}, {"ts", serverNow()}});
    if (record.news.size() > most) record.news.erase(record.news.begin());
}

// Nobody else plays here, so there is only what was ordered.
static Answer messages(Call& call) {
    noteMilestones(call.record);
    updateRankTips(call.record);
    const Info_PrivateState& state = call.player.privateState;
    JsonList fresh;
    for (const Json& message : call.record.news)
        if (fromJson<int>(message["ts"]) >= call.arg(0)) fresh.push_back(message);
    return {{},
        JsonObject{{"sysMessage", fresh}, {"nextFetchTime", 60}, {"redTip_mail", state.redTip_Mail},
            {"redTip_MainGate", state.redTip_RewardMainGateRank},
            {"redTip_FightPower", state.redTip_RewardFightPowerRank}}};
}

void addSystemCommands(Commands& commands) {
    commands[CmdCode::sysem_Heartbeat] = onlineInfo;
    commands[CmdCode::active_getTodayOnlineInfos] = onlineInfo;
    commands[CmdCode::system_Message] = messages;
}

}
