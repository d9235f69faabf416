/*
 * Gives each server test a fresh GameServer over an emptied folder, with one player signed in.
 * send and result go through server->answer as a client would, with the last token and a rising
 * ts, while player, give and giveOne reach the record directly through server->change. SetUp
 * empties the folder and sets the clock before it creates the server.
 */
#pragma once

#include "config/store.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "server/belongings.h"
#include "server/game_server.h"
#include "support/test_day.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace StandIn;

// A game server with the sample game and an empty folder. The clock stands still until a test moves it.
class ServerTest : public testing::Test {
protected:
    static constexpr int firstStage = 110011001, secondStage = 110011002;
    std::optional<GameServer> server;
    std::string token;
    std::string uid = "own-100001";
    int ts = 0;

    void SetUp() override {
        loadSampleGame();
        const std::string folder = testing::TempDir() + "server_test";
        std::filesystem::remove_all(folder);
        Files::setFolders(folder, folder);
        Clock::drive(testNoon * 1000);
        server.emplace();
        ASSERT_EQ(signIn().err, ErrCode::ok);
    }

    static std::string gameData(); // its file
    static void loadSampleGame();

    RespVo signIn(const std::string& name = "小桃") {
        const RespVo reply = server->answer({uid, CmdCode::user_loginuserinfo, {name}, ++ts, 1});
        // A reply without a TK string leaves the earlier token in place.
        if (const std::string* sent = reply.result["TK"].string()) token = *sent;
        return reply;
    }
    RespVo send(int cmd, JsonList paras = {}) { return server->answer({uid, cmd, paras, ++ts, 1, 0, token}); }
    // What a command that must succeed replies.
    Json result(int cmd, JsonList paras = {}) {
        const RespVo reply = send(cmd, std::move(paras));
        EXPECT_EQ(reply.err, ErrCode::ok) << cmd;
        return reply.result;
    }

    Player player() {
        // A snapshot: what later commands change does not show in it, so call player again after
        // each.
        Player copy;
        server->change(uid, [&](PlayerRecord& record) { copy = record.player; });
        return copy;
    }
    Won give(const std::string& items) {
        Won won;
        server->change(uid, [&](PlayerRecord& record) { won = grant(record, items); });
        return won;
    }
    int giveOne(const std::string& item) { // the uid of a piece or a gem
        const Won won = give(item + ",1");
        // Gems are looked at only if no equipment came; at(0) throws if both lists are empty.
        return std::stoi((won.reward_equip.empty() ? won.reward_Gem : won.reward_equip).at(0));
    }

    Json fight(int stage, bool won, int seconds = 200, int gold = 0, const std::string& found = "") {
        result(CmdCode::fight_startFight, {stage, 0});
        return result(CmdCode::fight_settle, {won, stage, gold, seconds, found, 8, 90, 300, 1, 9, 0});
    }
};
