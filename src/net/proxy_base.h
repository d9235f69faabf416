#pragma once

#include "core/callback.h"
#include "core/formats/data_error.h"
#include "core/log_helper.h"
#include "core/plain_singleton.h"
#include "net/cmd_code.h"
#include "net/err_code.h"
#include "net/http_helper.h"

// For commands whose answer says no more than that they were done.
struct Ret_null {
    FIELDS()
};

// Speaks for one part of the game with the game server. A command is one call:
//
//     Post<Compose_ret>(CmdCode::store_equip_compose, {uid, materials}, [done](const Compose_ret& ret) {
//         take(UserProxy::player.store, ret.store);
//         done();
//     });
//
// The last function runs once the server has done it. When it refuses, or the network fails, the player hears of it and
// nothing here runs, so no window may wait for it.
template<class Proxy> class ProxyBase : public Singleton<Proxy> {
protected:
    using OnFail = HttpHelper::OnFail;
    template<class Ret> using Handler = std::function<void(Ret& ret)>;

    // For a caller who wants to know of a failure too, whatever it was; the player hears of it as usual.
    static OnFail alsoTell(Callback<> failed) {
        return [failed = std::move(failed)](int) {
            failed();
            return false;
        };
    }

    // `onFail` hears the ErrCode of a failure first; when it gives true, the player hears nothing.
    template<class Ret> static void Post(int cmd, JsonList args, Handler<Ret> handler = {}, OnFail onFail = {}) {
        if (std::is_same_v<Ret, RespVo>)
            LogHelper::LogWarning("【" + std::to_string(cmd) + "】建议给回调返回值提供自定义结构.");
        send<Ret>(HttpHelper::session(), cmd, std::move(args), std::move(handler), std::move(onFail));
    }

    // Before anybody is signed in: only for the list of zones and for the login itself.
    template<class Ret> static void Post(
        int cmd, const std::string& uid, int zoneid, JsonList args, Handler<Ret> handler, OnFail onFail = {}) {
        if (cmd != CmdCode::user_getzonelist && cmd != CmdCode::user_loginuserinfo)
            throw std::invalid_argument("Not suported cmdcode " + std::to_string(cmd) +
                ". Please call the overrided method without parameter uid/zoneid/token.");
        send<Ret>(Session{uid, zoneid}, cmd, std::move(args), std::move(handler), std::move(onFail));
    }

private:
    template<class Ret> static Ret read(const RespVo& answer) {
        if constexpr (std::is_same_v<Ret, RespVo>) return answer;
        if (answer.result.isNull()) throw DataError("there is no result");
        return fromJson<Ret>(answer.result);
    }

    template<class Ret>
    static void send(const Session& by, int cmd, JsonList args, Handler<Ret> handler, OnFail onFail) {
        HttpHelper::Handler take;
        if (handler)
            take = [handler = std::move(handler)](const RespVo& answer) {
                Ret ret = read<Ret>(answer);
                handler(ret);
            };
        HttpHelper::Instance().SendMsg(by, cmd, std::move(args), std::move(take), std::move(onFail));
    }
};
