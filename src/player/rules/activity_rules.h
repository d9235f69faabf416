#pragma once

#include "core/texts/str_parser.h"
#include "player/records/player.h"

struct PassColumns;

// Rules of the activities that the client and the game server must see alike.

inline constexpr int seasonDays = 30;                     // of a battle pass
inline constexpr int cardsOnBoard = 25, flipTicket = 802; // the flip cards, and the item that turns one
inline constexpr int secondsBetweenAdverts = 300;         // those that give stamina
inline constexpr int letterDays = 7;                      // a letter is kept so long

// Is a row on at a moment? One whose times are no numbers never is.
template<class Row> bool isOn(const Row& row, std::int64_t now) {
    const auto start = StrParser::TryParse<std::int64_t>(row.startTs),
               end = StrParser::TryParse<std::int64_t>(row.endTs);
    return start && end && *start <= now && now < *end;
}

bool isPassStepReached(const Player& player, const PassColumns& step);
bool ownsPass(const Info_PrivateState& state, int pass);
// How a taken reward is remembered. Track 1 is for everybody, 2 for those who own the pass.
std::string passKey(const PassColumns& step, int track);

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
