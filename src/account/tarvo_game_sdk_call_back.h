#pragma once

#include "account/tarvo_game_callback_data.h"
#include "engine/app/host.h"
#include "engine/scene/object.h"

// Every message of the account layer, of channels and of the phone's host goes through here. Some are dealt with at
// once, the others reach the game.
class TarvoGameSDKCallBack : public Component, public HostListener {
public:
    static TarvoGameSDKCallBack& InitCallback();

    void OnSDKCallBack(const TarvoGameCallbackData& message);
    void OnSDKCallBack(const std::string& jsonData) { OnSDKCallBack(TarvoGameCallbackData::parse(jsonData)); }
    static void CloseLog(const std::string& msg); // "Close": only errors are logged from here on
    void hostSays(const std::string& method, const std::string& text) override;

    // Posts to the account server, and waits 25 seconds. Once, `callback` hears "succees" and what was answered, or
    // "err" and why nothing was.
    static void NetRequest(const std::string& url, const std::string& packet,
        std::function<void(const std::string& status, const std::string& text)> callback);

private:
    void startOwnAccounts(const std::string& channel, const std::string& appId);
    void hearChannel(const TarvoGameCallbackData& message);
    void reportPlayTime(bool isOn) const;
    static void leaveGame();

    bool istarvo = false; // accounts are ours, not a channel's
};
