#pragma once

#include "core/singleton.h"
#include "net/envelopes.h"

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <unordered_map>

// Who gives a command.
struct Session {
    std::string uid;
    int zoneid = 0;
    std::string TK;

    bool operator==(const Session&) const = default;
};

// The one way to the game server, and to the files that it lays out for the client.
//
// Commands leave one at a time in the order in which they were given, each after the answer to the one before has been
// dealt with. When the network fails, the player may send again what was lost.
class HttpHelper : public SingletonComponent<HttpHelper> {
public:
    using Handler = std::function<void(const RespVo& answer)>;
    using OnFail = std::function<bool(int err)>; // true: the failure is dealt with, and the player hears nothing

    // What later rooms know: who is signed in, and whether a fight runs, which no failure may disturb.
    static inline Session (*session)() = [] { return Session(); };
    static inline bool (*isFightStarted)() = [] { return false; };
    // Sees the result of every command that was done, before its handler does. What it gives back runs after that.
    static inline std::function<void()> (*anyResult)(
        int cmd, const Json& result) = [](int, const Json&) -> std::function<void()> { return [] {}; };

    // The clock of the game's timed rules, in Unix seconds: the device's, set right by each answer of the server.
    static std::int64_t serverTS();

    // The handler gets the answer only if the command was done.
    void SendMsg(const Session& by, int cmd, JsonList paras, Handler handler, OnFail onFail = {});

    // An equal start or result belongs to another fight from now on, also when the last one was lost.
    void forgetLastFight();

    // A login that has no answer yet is not sent any more, and nobody hears what became of it.
    void giveUpLogin();

    // Says that the network fails. The OK of the window sends again all that was lost since it opened.
    void OfferRetry(const std::string& content);

    // How often the network has failed, as the player sees it. Eleven times a retry is offered, then only the exit.
    int totalRetryNumber = 0;

    // Files of the storage. An unchanged one comes from the device; none and damaged ones are empty.
    using Download = std::function<void(const std::string& bytes)>;
    static void DownLoadWithCache(const std::string& url, Download done);
    static void Get(const std::string& url, Download done);
    // Is there a good copy on this device? The tag is "0" without one.
    static bool FileExist(const std::string& url, std::string& etag);
    // Keeps a copy under its tag, which comes in quotes. Throws a DataError when there is no place for it.
    static void UpdateFile(const std::string& url, const std::string& eTag, const std::string& data);

private:
    struct NetPacket {
        ReqVo request;
        Handler handler;
        OnFail onFail;
        std::shared_ptr<void> tap; // the control that gave it takes no second tap while this lives

        NetPacket& ReSetToTryAgain() { return request.ResetForRetry(), *this; }
    };

    void OnAwake() override;
    void DoOnDestroy() override { serverTSDiff = ReqVo::sNbr = 0; }
    void frame() override;
    void Request(NetPacket packet);
    void PostAsync(const std::string& url, const std::string& strJson);
    void RaiseResult(const NetPacket& packet, const RespVo& answer);
    void noteLost(const NetPacket& packet);
    void handle(const NetPacket& packet, const RespVo& answer);
    void tellFailure(const NetPacket& packet, const RespVo& answer);
    void offerRetry(const NetPacket& packet);
    void retry();
    NetPacket* sameWish(const NetPacket& wish);
    int moment(const ReqVo& request);
    bool isGivenUp(const NetPacket& packet) const;

    static inline std::int64_t serverTSDiff = 0;

    std::string m_url;
    int mDN = -1;
    int firstWantedLogin = 0; // as an SN
    std::deque<NetPacket> mPacketQueue;
    std::optional<NetPacket> underWay;
    std::optional<RespVo> arrived;
    std::vector<NetPacket> lost;                          // those that the network window offers to send again
    std::set<std::pair<std::int64_t, std::string>> given; // the moments and words of the last minutes' commands
    // The lost ones of each command that may be given again: their words, and their moments.
    std::unordered_map<int, std::map<std::string, int>> unanswered;
};
