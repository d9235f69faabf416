#pragma once

#include "play.h"
#include "player/proxies/user_proxy.h"
#include "servers.h"

#include <optional>

// A new player of the real servers, whom the test signs in.
class SignedInPlay : public PlayTest {
protected:
    void SetUp() override;
    void TearDown() override;

    void signIn(const std::string& belongings); // without windows, and given what the test needs
    static void enterMainScene();

    static void signInByHand(); // from the first screen through the login to the main scene
    static void fillInLogin();
    static void enterAgain(); // as one does after a battle

    const Player& player = UserProxy::player;
    std::optional<Servers> servers;
};

// The same, who has just come to the main scene by hand.
class MainScenePlay : public SignedInPlay {
protected:
    void SetUp() override {
        SignedInPlay::SetUp();
        signInByHand();
    }
};
