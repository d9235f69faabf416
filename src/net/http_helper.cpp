#include "net/http_helper.h"

#include "config/rows/texts.h"
#include "config/store.h"
#include "core/formats/compress.h"
#include "core/formats/data_error.h"
#include "core/log_helper.h"
#include "core/main_thread_dispatcher.h"
#include "core/platform.h"
#include "core/texts/str_parser.h"
#include "engine/clock.h"
#include "engine/http/http.h"
#include "net/cmd_code.h"
#include "net/err_code.h"
#include "net/traffic_log.h"
#include "shell/dialogs/message_box.h"
#include "shell/dialogs/network_error_window.h"
#include "shell/dialogs/tips_window.h"
#include "shell/host/host_queries.h"
#include "shell/settings/const.h"
#include "shell/settings/settings.h"
#include "shell/windows/click.h"

#include <algorithm>

static constexpr int MaxRetryNumber = 10;
static constexpr std::size_t longestAnswer = 2 << 20; // bytes, compressed
static constexpr int secondsRemembered = 300;         // the same command after that is a new wish

std::int64_t HttpHelper::serverTS() { return Clock::unixSeconds() + serverTSDiff; }

void HttpHelper::OnAwake() {
    m_url = Const::Server_URL();
    LogHelper::Log("服务器地址: " + m_url);
}

void HttpHelper::SendMsg(const Session& by, int cmd, JsonList paras, Handler handler, OnFail onFail) {
    NetPacket packet{{by.uid, cmd, std::move(paras), 0, by.zoneid, 0, by.TK, HostQueries::GetVersionName()},
        std::move(handler), std::move(onFail), EventTriggerListener::awaitAnswer()};
    if (NetPacket* same = sameWish(packet)) {
        packet.request = std::move(same->request);
        *same = std::move(packet);
        return;
    }
    packet.request.SN = ReqVo::sNbr++;
    packet.request.ts = moment(packet.request);
    mPacketQueue.push_back(std::move(packet));
}

static Session giverOf(const ReqVo& request) { return {request.uid, request.zoneid, request.TK}; }

// Different windows and red dots ask these at once, and each of them needs the answer.
static bool isAskedByMany(int cmd) {
    return cmd == CmdCode::task_getInfo || cmd == CmdCode::fight_WorldBoss_getSelfRank;
}

// Who taps for a thing again before its answer is there wants it once, whatever was tapped in between.
HttpHelper::NetPacket* HttpHelper::sameWish(const NetPacket& wish) {
    const auto isSame = [&](const NetPacket& packet) {
        const ReqVo &one = packet.request, &other = wish.request;
        return packet.tap && !isGivenUp(packet) && one.cmd == other.cmd && one.paras == other.paras &&
            giverOf(one) == giverOf(other);
    };
    if (!wish.tap || isAskedByMany(wish.request.cmd)) return nullptr;
    if (underWay && isSame(*underWay)) return &*underWay;
    const auto waiting = std::ranges::find_if(mPacketQueue, isSame);
    return waiting == mPacketQueue.end() ? nullptr : &*waiting;
}

void HttpHelper::giveUpLogin() {
    firstWantedLogin = ReqVo::sNbr;
    std::erase_if(mPacketQueue, [this](const NetPacket& packet) { return isGivenUp(packet); });
}

bool HttpHelper::isGivenUp(const NetPacket& packet) const {
    return packet.request.cmd == CmdCode::user_loginuserinfo && packet.request.SN < firstWantedLogin;
}

static std::string wordsOf(const ReqVo& request) { return std::to_string(request.cmd) + Json(request.paras).text(); }

// The start and the result of a fight are repeated until the next one begins, however long the network was gone.
static bool isOfAFight(int cmd) {
    return cmd == CmdCode::fight_startFight || cmd == CmdCode::fight_settle ||
        cmd == CmdCode::fight_gateChallengeRewards;
}

void HttpHelper::forgetLastFight() {
    std::erase_if(unanswered, [](const auto& lost) { return isOfAFight(lost.first); });
}

// By its moment the server knows a command that is sent again. So a player who does a thing twice in a second does it
// in two moments, and whoever gives a command again that the network has lost does it in the same one: the player, or
// a caller by himself. Another wish of its kind ends that, so that nobody who returns to his first choice is ignored.
int HttpHelper::moment(const ReqVo& request) {
    const std::string command = wordsOf(request);
    std::int64_t moment = serverTS();
    const std::int64_t longAgo = moment - secondsRemembered;
    auto& ofThisKind = unanswered[request.cmd];
    if (const auto same = ofThisKind.extract(command); same && (isOfAFight(request.cmd) || same.mapped() >= longAgo))
        return same.mapped();
    ofThisKind.clear();
    // The last minutes stay, as an answer may set the clock back.
    given.erase(given.begin(), given.lower_bound({longAgo, ""}));
    while (!given.emplace(moment, command).second) ++moment;
    return int(moment);
}

void HttpHelper::frame() {
    if (arrived) {
        const RespVo answer = *std::exchange(arrived, {});
        RaiseResult(*std::exchange(underWay, {}), answer);
    }
    if (underWay || mPacketQueue.empty()) return;
    Request(std::move(mPacketQueue.front()));
    mPacketQueue.pop_front();
}

static RespVo networkFailure() { return {ErrCode::no_answer, {}, 0, "网络失败! 请检查网络环境!"}; }

// What came back, as an answer of the server or one that the client makes in its place.
static RespVo read(const HttpReply& reply, double seconds) {
    if (reply.status && !reply.ok())
        return {ErrCode::bad_status, {}, 0, std::to_string(reply.status) + ": " + reply.reason};
    try {
        if (!reply.ok()) throw DataError(reply.reason);
        const std::string text = CompressUtil::InFlate(reply.body, Encoding::UTF8);
        if (text.empty()) return {ErrCode::err_innerfault, {}, 0, "服务器内部错误!"};
        logAnswer(text, seconds);
        const Json json = Json::parse(text);
        if (!json.object()) throw DataError("the answer is no object");
        RespVo answer = fromJson<RespVo>(json);
        // One command is answered with a bare number.
        if (!answer.result.object() && !answer.result.isNull() && !answer.result.integer())
            throw DataError("the result is no object");
        return answer;
    } catch (const std::exception& error) { // also when there is no memory for it
        LogHelper::LogError("No answer from the game server: " + std::string(error.what()));
        return networkFailure();
    }
}

static double patience() {
    const auto set = StrParser::TryParse<int>(Settings::get("net_time_out"));
    return set.value_or(Const::NetDefaultTimeOut) / 1000.;
}

void HttpHelper::Request(NetPacket packet) {
    underWay = std::move(packet);
    const std::string json = toJson(underWay->request).text();
    logCommand(json);
    PostAsync(m_url, json);
}

// Whatever happens, an answer arrives.
void HttpHelper::PostAsync(const std::string& url, const std::string& strJson) {
    try {
        HttpRequest request{.url = url, .body = CompressUtil::Deflate(strJson), .timeOut = patience()};
        request.limit = longestAnswer;
        Http::send(std::move(request), whileAlive([this, sent = Clock::sinceStart()](const HttpReply& reply) {
            arrived = read(reply, Clock::sinceStart() - sent);
        }));
    } catch (const std::exception& error) {
        LogHelper::LogError("A command can't be sent: " + std::string(error.what()));
        arrived = networkFailure();
    }
}

void HttpHelper::RaiseResult(const NetPacket& packet, const RespVo& answer) {
    if (answer.ts > 0) serverTSDiff = answer.ts - Clock::unixSeconds();
    if (isGivenUp(packet)) return;
    if (ErrCode::isLost(answer.err)) noteLost(packet);
    if (answer.err == ErrCode::ok)
        handle(packet, answer);
    else if (packet.onFail && packet.onFail(answer.err))
        LogHelper::Log("onFail 处理, 逻辑跳过.");
    else
        tellFailure(packet, answer);
}

// What the client asks by itself and without arguments is a question: it is asked anew.
void HttpHelper::noteLost(const NetPacket& packet) {
    const ReqVo& request = packet.request;
    if (packet.tap || !request.paras.empty()) unanswered[request.cmd][wordsOf(request)] = request.ts;
}

// A fight goes on without the network, and so do the commands that the client sends by itself.
static bool failsQuietly(int cmd) {
    return HttpHelper::isFightStarted() || cmd == CmdCode::sysem_Heartbeat || cmd == CmdCode::system_Message;
}

void HttpHelper::handle(const NetPacket& packet, const RespVo& answer) {
    if (answer.DN < mDN) LogHelper::LogWarning("DN版本低, 丢弃数据.");
    mDN = std::max(mDN, answer.DN);
    if (packet.request.cmd == CmdCode::user_loginuserinfo) unanswered.clear(); // it may be somebody else now
    try {
        const auto afterwards = anyResult(packet.request.cmd, answer.result);
        if (packet.handler) packet.handler(answer);
        afterwards();
    } catch (const std::exception& error) {
        LogHelper::LogError("The answer to command " + std::to_string(packet.request.cmd) + ": " + error.what());
        if (dynamic_cast<const DataError*>(&error) && !failsQuietly(packet.request.cmd))
            MainThreadDispatcher::RunInMainThread(
                [] { UI_TipsWindow::InitFloatWaringDialog("服务器数据异常，请稍后再试！"); });
        // An answer that can't be used is a failure too, for whoever waits for it.
        if (packet.onFail) packet.onFail(ErrCode::err_innerfault);
    }
}

// Boxes are opened from the queue of the main thread, so that none opens in the midst of an answer.
static void openBox(const std::string& content, const std::string& title, E_DialogType type, const std::string& left,
    const std::string& right, const UI_CueDialog::Done& cancel = {}) {
    MainThreadDispatcher::RunInMainThread([=] {
        if (UI_CueDialog::mInstance)
            UI_CueDialog::mInstance->Open(content, title, type, EngineHelper::ExitGame, cancel, left, right);
    });
}

void HttpHelper::tellFailure(const NetPacket& packet, const RespVo& answer) {
    const auto& [err, result, ts, errmsg, DN] = answer;
    if (ErrCode::isLost(err)) return offerRetry(packet);

    const auto oneButton = E_DialogType::OneButton;
    if (!GameConfigData::IsReady()) {
        LogHelper::Log("Err[" + std::to_string(err) + "]:" + errmsg + ".");
        if (!errmsg.empty()) openBox(errmsg, "后台错误", oneButton, "退出游戏", "取消");
        return;
    }
    const sm_errmsg* row = GameConfigData::Ins().GeterrmsgMo(err);
    if (!row) return openBox(errmsg, "未处理错误!", E_DialogType::TwoBntton, "重启游戏", "取消");
    const std::string text = errmsg.empty() ? std::string(row->msg) : errmsg;
    if (row->type == 0) MainThreadDispatcher::RunInMainThread([text] { UI_TipsWindow::InitFloatWaringDialog(text); });
    if (row->type == 1) openBox(text, "严重错误", oneButton, "确定", "取消");
}

void HttpHelper::offerRetry(const NetPacket& packet) {
    if (failsQuietly(packet.request.cmd)) return;
    // What fails while the window is open is sent again by the same tap.
    const bool isOffered = PanelHelper::Instance().GetPanelShowState("UI_NetWorkErrorWindow");
    if (!isOffered && totalRetryNumber++ > MaxRetryNumber)
        return openBox("请检查网络后再次启动游戏", "重试次数过多", E_DialogType::OneButton, "退出游戏", "取消",
            EngineHelper::ExitGame);
    MainThreadDispatcher::RunInMainThread(whileAlive([this, packet] {
        OfferRetry("网络连接异常, 请重试.");
        lost.push_back(packet);
    }));
}

void HttpHelper::OfferRetry(const std::string& content) {
    // A window that went without an answer took its commands along.
    if (!PanelHelper::Instance().GetPanelShowState("UI_NetWorkErrorWindow")) lost.clear();
    UI_NetWorkErrorWindow::InitDialog(
        "", content, whileAlive([this] { retry(); }), whileAlive([this] { lost.clear(); }));
}

// Who has left meanwhile, or signed in anew, wants nothing of this any more.
void HttpHelper::retry() {
    for (NetPacket& packet : std::exchange(lost, {})) {
        const ReqVo& request = packet.request;
        if (isGivenUp(packet)) continue;
        if (!request.TK.empty() && giverOf(request) != session()) continue;
        unanswered[request.cmd].erase(wordsOf(request));
        mPacketQueue.push_back(std::move(packet.ReSetToTryAgain()));
    }
}
