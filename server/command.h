#pragma once

// What a command of the game server is, and how it refuses.

#include "core/formats/data_error.h"
#include "net/cmd_code.h"
#include "net/err_code.h"
#include "server/records.h"

#include <functional>
#include <map>

namespace StandIn {

// A command that the rules forbid: nothing of it stays done. The client knows a text for each ErrCode.
struct Refusal {
    int code;
    std::string text = {};
};

inline void require(bool holds, int code) {
    if (!holds) throw Refusal{code};
}

template<class T> T argument(const JsonList& paras, std::size_t index) {
    require(index < paras.size(), ErrCode::parasnotenough_msg);
    try {
        return fromJson<T>(paras[index]);
    } catch (const DataError&) {
        throw Refusal{ErrCode::paras_err};
    }
}

// A command on its way: whose it is, and what it brings along.
struct Call {
    PlayerRecord& record;
    const JsonList& paras;
    Player& player = record.player;

    template<class T = int> T arg(std::size_t index) const { return argument<T>(paras, index); }
};

// Each command is one function. It changes the player or throws a Refusal; tasks, unlocks and the file follow by
// themselves.
using Command = Answer (*)(Call&);
using Commands = std::map<int, Command>;

void addUserCommands(Commands& commands);
void addSystemCommands(Commands& commands);
void addActivityCommands(Commands& commands);
void addTaskCommands(Commands& commands);
void addEquipmentCommands(Commands& commands);
void addGemCommands(Commands& commands);
void addTreasureCommands(Commands& commands);
void addTreasureHuntCommands(Commands& commands);
void addFightCommands(Commands& commands);
void addDuelCommands(Commands& commands);
void addStageCommands(Commands& commands);
void addTowerCommands(Commands& commands);
void addWorldBossCommands(Commands& commands);
void addGrowthCommands(Commands& commands);
void addMailCommands(Commands& commands);
void addPurchaseCommands(Commands& commands);
void addShopCommands(Commands& commands);
void addTopUpCommands(Commands& commands);
void addRankingCommands(Commands& commands);
void addPassCommands(Commands& commands);
void addLotteryCommands(Commands& commands);

}
