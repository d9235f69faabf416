#pragma once

#include "player/records/player.h"

struct sm_activity_battlepass;

// Rules of the activities that the client and the game server must see alike.

bool isPassStepReached(const Player& player, const sm_activity_battlepass& step);
bool ownsPass(const Info_PrivateState& state, int pass);
// How a taken reward is remembered. Track 1 is for everybody, 2 for those who own the pass.
std::string passKey(const sm_activity_battlepass& step, int track);

// So many sign-ins in all earn a row of rewards. Every ten days have the same first four milestones; the fifth takes
// turns among six rewards.
struct SignInMilestone {
    int day = 0, id = 0;
};
std::vector<SignInMilestone> signInMilestones(const Info_PrivateState& state);

// The flip cards: a line is complete when all its cards are turned. Later boards pay more; which of a board's rewards a
// line pays was drawn when the board was laid out.
std::vector<int> cardsOfLine(int line);
bool isLineComplete(const Player& player, int line);
std::vector<ItemVo> lineReward(const Info_PrivateState& state, int line);
