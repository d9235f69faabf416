#pragma once

#include "engine/scene/object.h"

// Tells the account server every 15 seconds that its player plays. The server knows who is a minor, and how long they
// have played today: after an hour and a half the game ends for them.
//
// It stands still with the game's clock. For grown-ups it switches itself off.
class PlayTimeReport : public Component {
public:
    bool isLogged = false; // the answers are

private:
    void frame() override;
    void send();
    void hear(const std::string& answer);

    float curTime = 0;
};
