#pragma once

#include "account/tarvo_game_callback_data.h"

#include <functional>
#include <string>
#include <vector>

// Who plays, for channels that want to know.
struct TarvoGameExtraData {
    std::string type, zoneid, zonename, roleid, rolename, rolecreatetime, rolelevel, power, vip, balance, partyid,
        partyname, gender, professionid = "0", profession = "无", professionroleid = "0", professionrolename = "无",
                           balancelist = "0", partyroleid = "0", partyrolename = "无", friendlist = "无",
                           ranking = "无";

    std::string GetSendCallString() const { return ""; }
};

namespace ZizovEzavSDK {
enum class Platform { Default, Android, IOS };
}

// The one way from the game to accounts and channels. Every result arrives later, as a message to `onSDKCallBack`.
//
// This is the variant of desktops and of channels that use the maker's own accounts.
class TarvoGameSDK {
public:
    using CallBackHandler = std::function<void(const TarvoGameCallbackData&)>;

    // What was chosen. Set before, it chooses for channels on a system that is no phone's.
    static inline ZizovEzavSDK::Platform platform = ZizovEzavSDK::Platform::Default;
    static constexpr const char* appid = "103";
    // Chosen at the first call, by GlobalConfig: set that before.
    static TarvoGameSDK& Instance();
    static void forget(); // chooses anew, as a new process would

    virtual ~TarvoGameSDK() = default;

    std::string plantName; // the channel, as the host named it; "tarvo": the maker's own accounts
    CallBackHandler onSDKCallBack;

    virtual void Init();
    virtual void Login(bool autoLogin);
    virtual void Login(const std::string& plant);
    virtual void Logout();
    virtual void SubmitGameData(const TarvoGameExtraData& extraData);
    virtual void ExitGame(const TarvoGameExtraData* extraData = nullptr);
    virtual void OpenUrl(const std::string& url);
    virtual void CallOther(const std::string& funcName, const std::vector<std::string>& param);
    virtual void Restar();
    virtual void FoceExit();

protected:
    bool hasOwnAccounts() const { return plantName == "tarvo"; }
};
using TarvoGameSDKDefault = TarvoGameSDK;

// Leaves accounts to the phone's host, but for the channel of the maker.
class TarvoGameSDKAndroid : public TarvoGameSDK {
public:
    void Init() override;
    void Login(bool autoLogin) override;
    void Login(const std::string& plant) override;
    void Logout() override;
    void ExitGame(const TarvoGameExtraData* extraData) override;
    void OpenUrl(const std::string& url) override;
    void CallOther(const std::string& funcName, const std::vector<std::string>& param) override;
    void Restar() override;
    void FoceExit() override;

    // A call that the host does not take is logged, and no result will come.
    static void SDKCall(const std::string& method, const std::vector<std::string>& param = {});
    // What one of the host's queries gives, as a text or a number; T's empty value when it fails.
    template<class T> static T SDKCall(const std::string& method);
};
template<> std::string TarvoGameSDKAndroid::SDKCall<std::string>(const std::string& method);
template<> int TarvoGameSDKAndroid::SDKCall<int>(const std::string& method);

// Has accounts of ours, and no host. What only a host could do throws.
class TarvoGameSDKIOS : public TarvoGameSDK {
public:
    void Init() override;
    void SubmitGameData(const TarvoGameExtraData& extraData) override;
    void ExitGame(const TarvoGameExtraData* extraData) override;
    void OpenUrl(const std::string& url) override;
    void CallOther(const std::string& funcName, const std::vector<std::string>& param) override;
    void Restar() override {}
    void FoceExit() override {}
};
