#pragma once

#include "core/formats/fields.h"

// A command on its way to the game server: JSON in raw DEFLATE.
//
// Sent again, it keeps all but its serial number, so the server knows by uid, cmd, paras and ts what it has done before
// and answers that again. Equal commands that the player gives one after the other differ in ts.
struct ReqVo {
    std::string uid; // the account; for most commands the one that is signed in
    int cmd = 0;     // a CmdCode
    JsonList paras;
    int ts = 0; // Unix seconds on the server's clock
    int zoneid = 0;
    int SN = 0;     // counts from 0 while the client runs
    std::string TK; // the login's token; empty until then
    std::string clientVer;

    FIELDS(uid, cmd, paras, ts, zoneid, SN, TK, clientVer)

    static inline int sNbr = 0; // the next SN
    ReqVo ResetForRetry() { return SN = sNbr++, *this; }
};

// The answer, in the same form. Its result is an object whenever err is ErrCode::ok, also when there is nothing to
// tell.
struct RespVo {
    int err = 0;
    Json result;
    int ts = 0;
    std::string errmsg;
    int DN = 0; // the version of the server's data

    FIELDS(err, result, ts, errmsg, DN)
};
