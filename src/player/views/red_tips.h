#pragma once

struct Ins_rank;

// What only the proxies of shops, activities and battles can tell of the red dots. Each puts its answers here; until
// then there is no dot.
namespace RedTips {

using Answer = bool (*)();
inline bool no() { return false; }

inline Answer shop = no;               // something is free, or costs an advert
inline Answer accumulateRecharge = no; // a reward for what was bought so far
inline Answer signIn = no;             // a day of the sign-in, or one of its milestones
inline Answer onlineGift = no;         // one can be drawn
inline Answer onlineGiftLeft = no;     // one was not drawn yet: the tab stays open
inline Answer yuanBaoItem = no;        // a free one
inline Answer lotteryTree = no, lotteryBox = no, lotteryExchange = no;
inline Answer flipCardBox = no, flipCardExchange = no;
inline Answer rank = no;        // a milestone of a ranking has a reward to take
inline Answer skillRelock = no; // one more skill could be sealed
inline bool (*battlePass)(int kind) = [](int) { return false; };

// Does this rank in the world boss's ranking have a reward to take? Only the game server knows one's rank: it is asked
// at times, and the dot follows its last answer.
inline bool (*worldBoss)(const Ins_rank& own) = nullptr;

void forget(); // another player signs in

}
