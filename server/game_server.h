#pragma once

#include "net/envelopes.h"
#include "server/command.h"

#include <mutex>

namespace StandIn {

// The game server: one command after the other, each done wholly or not at all.
class GameServer {
public:
    GameServer();

    RespVo answer(const ReqVo& request);

    // For trying things out: changes whoever signed in last, or the named account. False when there is nobody.
    bool change(const std::string& uid, const std::function<void(PlayerRecord&)>& change);

private:
    Json obey(const ReqVo& request);
    Json listZones(const std::string& uid) const;
    Json signIn(const ReqVo& request);
    PlayerRecord& sessionOf(const ReqVo& request);

    std::mutex mutex;
    Commands commands;
    std::map<std::string, PlayerRecord> sessions; // who is signed in, by account
    std::string lastUid;
};

// The parts of a player that an answer names. Throws a DataError for a name that is none.
Json render(const Player& player, const Answer& answer);

}
