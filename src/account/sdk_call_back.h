#pragma once

#include "account/tarvo_game_callback_data.h"
#include "core/singleton.h"

#include <functional>
#include <string>

// Where the results of accounts and channels enter the game.
class SDKCallBack : public SingletonComponent<SDKCallBack> {
public:
    using sdkcallbackdelegate = std::function<void(const TarvoGameCallbackData& data)>;
    sdkcallbackdelegate InitCompelete, LoginCompelete, LogoutCompelete; // the login window's, while it is open

    static void init(const TarvoGameCallbackData& data);

    // Shows an advert. `callback` hears "PlayAdSuccess" once it was watched, or "chenggong" when none is needed for the
    // reward; nothing when it fails or is skipped.
    static void GuangGao(std::function<void(const std::string& result)> callback);

    static void ExitGame();
    static void ExitCalback(const TarvoGameCallbackData& data);

    // For channels whose results carry a code as their action, "0" when all went well. None of those is built in.
    void InitCompeletSDK(const TarvoGameCallbackData& data) const;
    void LoginCompeletSDK(const TarvoGameCallbackData& data) const;
    void LogoutCompeleteSDK(const TarvoGameCallbackData& data) const;
    void SwitchAccount() const; // away from the login window, the game begins anew

private:
    void hearAdvert(const std::string& result);
    void DoOnDestroy() override { InitCompelete = LoginCompelete = LogoutCompelete = {}; }

    std::function<void(const std::string&)> guanggaoCallback;
};
