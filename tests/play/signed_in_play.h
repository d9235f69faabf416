#pragma once

#include "play.h"
#include "player/user_proxy.h"
#include "servers.h"

// A player of the real servers, signed in without windows and given what a test needs.
class SignedInPlay : public PlayTest {
protected:
    void signIn(const std::string& belongings);
    static void enterMainScene();

    const Player& player = UserProxy::player;
    const Servers servers;
};
