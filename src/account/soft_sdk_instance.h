#pragma once

#include "account/tarvo_game_callback_data.h"
#include "shell/host/host_queries.h"

#include "engine/scene/object.h"

#include <functional>

// The maker's own accounts: opens their panels, and tells the game what came of it.
class SoftSDKInstance : public Component, public HostQueries {
public:
    static SoftSDKInstance& GetInstance(); // on an object of its own that outlives the scenes

    using SoftCallBackHandler = std::function<void(const std::string& message)>;
    SoftCallBackHandler OnCallBackHandler;
    void SetCallBack(SoftCallBackHandler callback) { OnCallBackHandler = std::move(callback); }
    void SendCallBackMsg(const std::string& datat) const;
    void SendCallBackMsg(const TarvoGameCallbackData& message) const { SendCallBackMsg(message.json()); }

    void InitSDK(const std::string& appId);
    void LoginSDK(bool autoLogin);
    void LogOutSDK();
    void ExitGame();
    void SubmitData() {}

private:
    void created() override;

    static inline Handle<SoftSDKInstance> instance;
};
