#pragma once

#include "server/accounts.h"
#include "server/faults.h"
#include "server/game_server.h"

#include <httplib.h>

namespace StandIn {

// All that a client asks for, and the orders of whoever tries things out.
struct Web {
    GameServer& game;
    Accounts& accounts;
    std::string gameData, words; // files: Client.msgp and senswords.txt
    Faults faults = {};

    void open(httplib::Server& server);

private:
    void command(const httplib::Request& request, httplib::Response& response);
    std::string order(const std::string& what, const httplib::Request& request);
};

}
