#pragma once

#include "play.h"
#include "servers.h"

#include <optional>

// A new player of the real servers, who has just come to the main scene.
class MainScenePlay : public PlayTest {
protected:
    void SetUp() override;
    void TearDown() override;

    static void fillInLogin();
    static void enterAgain(); // as one does after a battle

    std::optional<Servers> servers;
};
