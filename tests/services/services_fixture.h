/*
 * Shared ground for tests of the services: a game server that answers with `result`, tables to
 * fill and load, and a list of what was heard. Callbacks from `hears` and events of the fight
 * power write into the same list, so their order can be compared too.
 */
#pragma once

#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/events/event_manager.h"
#include "net/game_server.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/rewards.h"

// A game server that answers with `result`, and what the windows and the fight power hear of it.
class ServicesTest : public GameServerTest {
protected:
    using GameServerTest::GameServerTest;

    Player& player = UserProxy::player;
    config::GameTables tables;
    Json result = JsonObject();
    std::vector<std::string> heard;

    void SetUp() override {
        GameServerTest::SetUp();
        // Reads `result` when a command arrives, so `reply` may change it at any time before.
        answer = [this](const ReqVo&) { return RespVo{0, result}; };
        player = {};
        EventManager::Subscribe(this, &ServicesTest::hear);
    }
    void TearDown() override {
        // The player and the event manager outlive the test, so the subscription must go before
        // this object does, and the player is emptied again.
        EventManager::Unsubscribe(this, &ServicesTest::hear);
        GameServerTest::TearDown();
        GameConfigData::OnReload();
        player = {};
    }

    void load() { GameConfigData::InitMsgp(config::writeDocument(tables)); }
    void reply(const char* json) { result = Json::parse(json); }
    void hear(const ChangeFightPowerEvent& event) { heard.push_back("power " + std::to_string(int(event.Reason))); }
    auto hears(const std::string& what) {
        // Holds its own copy of the text, because the callback runs after this function has
        // returned.
        return [this, what] { heard.push_back(what); };
    }
    RewardAction hearsRewards() {
        return [this](const std::vector<ItemVo>& items) {
            std::string text = "won";
            for (const ItemVo& item : items) text += " " + (item.uid.empty() ? "" : item.uid + ":") + item.ToString();
            heard.push_back(text);
        };
    }
    std::vector<std::string> takeHeard() {
        // Requests still under way must finish first, or their callbacks would land in the next
        // list.
        settle();
        return std::exchange(heard, {});
    }
    std::string lastAsked() { return std::to_string(lastCommand().cmd) + Json(lastCommand().paras).text(); }
};

using Heard = std::vector<std::string>;
