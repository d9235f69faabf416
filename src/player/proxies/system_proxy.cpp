#include "player/proxies/system_proxy.h"

#include "core/texts/str_parser.h"
#include "engine/clock.h"
#include "player/proxies/user_proxy.h"
#include "shell/windows/text_colors.h"

namespace {

struct sysemHeartbeat_ret {
    std::int64_t onlineGiftts = 0;
    std::vector<int> onlineGiftIDs;

    FIELDS(onlineGiftts, onlineGiftIDs)
};

}

void SystemProxy::Heartbeat(Callback<int> done) const {
    const std::int64_t begin = UserProxy::GetCurrentUnixTimeStamp();
    Post<sysemHeartbeat_ret>(CmdCode::sysem_Heartbeat, {}, [=](const sysemHeartbeat_ret& ret) {
        UserProxy::player.privateState.onlineGiftts = ret.onlineGiftts;
        UserProxy::player.privateState.onlineGiftIDs = ret.onlineGiftIDs;
        done(int(UserProxy::GetCurrentUnixTimeStamp() - begin));
    });
}

void SystemProxy::Request(std::int64_t ts, Callback<const SystemProxyRetVo&> done) const {
    if (!BroadcastTag) return done({});
    Post<SystemProxyRetVo>(CmdCode::system_Message, {ts}, [=](const SystemProxyRetVo& ret) {
        Info_PrivateState& state = UserProxy::player.privateState;
        state.redTip_Mail = ret.redTip_mail;
        state.redTip_RewardMainGateRank = ret.redTip_MainGate;
        state.redTip_RewardFightPowerRank = ret.redTip_FightPower;
        done(ret);
    });
}

void SystemProxy::HearbeatBehavor::Start() {
    LogHelper::Log("tStartStartStart---------" + std::to_string(ts));
    heartBeatTag = true;
}

static void noteDelay(int seconds) {
    if (seconds < 1) return;
    LogHelper::LogWarning("通讯延时达" + std::to_string(seconds) + "秒");
    if (seconds > 3 && !HttpHelper::isFightStarted()) HttpHelper::Instance().OfferRetry("网络连接异常,请重试.");
}

void SystemProxy::HearbeatBehavor::frame() {
    ts += Clock::realDelta();
    if (ts <= 30) return;
    ts = 0;
    if (heartBeatTag) SystemProxy::Instance().Heartbeat(noteDelay);
}

static std::string_view colourOf(int quality) {
    switch (quality) {
    case 7:
        return WindowsTextColorConst::mQuality_yellow;
    case 6:
        return WindowsTextColorConst::mQuality_red;
    case 5:
        return WindowsTextColorConst::mQuality_Orange;
    default:
        return WindowsTextColorConst::mQuality_Blue;
    }
}

std::string SystemProxyRetVo::SystemMessageVo::GetMsg() const {
    const auto data = [&](std::size_t i) { return i < datas.size() ? fromJson<std::string>(datas[i]) : ""; };
    const bool isGem = int(type) <= int(EnumSysMessageType::GetGem_GreaterOrangeQual_GemCompose);
    const std::string quality = isGem && !datas.empty() ? data(datas.size() - 1) : "";
    const std::string colour(colourOf(StrParser::number<int>(quality)));
    const std::string player = "恭喜玩家" +
        WindowsTextColorConst::GetColorText(
            WindowsTextColorConst::mQuality_Orange, WindowsTextColorConst::Plain(data(0)));
    switch (type) {
    case EnumSysMessageType::GetGem_GreaterOrangeQual_MainGate:
    case EnumSysMessageType::GetGem_GreaterOrangeQual_SweepMainGateIndex:
        return player + data(1) + ",获得了" + colour + data(2) + "</color>宝石！";
    case EnumSysMessageType::GetGem_GreaterOrangeQual_Active:
        return player + "在活动中获得了" + colour + data(1) + "</color>宝石！";
    case EnumSysMessageType::GetGem_GreaterOrangeQual_ShopBox:
        return player + " 通过璀璨宝箱获得了 " + colour + data(1) + "</color>宝石！";
    case EnumSysMessageType::GetGem_GreaterOrangeQual_GemCompose:
        return player + " 通过合成获得了 " + colour + data(1) + "</color>宝石！";
    case EnumSysMessageType::GetPifu:
        return player + "在" + data(1) + "中获得了" + colour + data(2) + "</color>皮肤!";
    case EnumSysMessageType::GetFabao:
        return player + "在" + data(1) + "中获得了" + colour + data(2) + "</color>法宝!";
    }
    return "";
}
