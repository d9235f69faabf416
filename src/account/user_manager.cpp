/*
 * Remembers the last account between runs and talks to the account server for the panels. The
 * account name and login time go into a file, the password's digest into `Secrets`, and `saveUser`
 * holds both in memory. `Request` wraps a command into a packet, and `read` turns whatever comes
 * back into an `AccountReply`, so callers get a reply and no exception for bad answers.
 */
#include "account/user_manager.h"

#include "account/account_config.h"
#include "account/panels/form_manager.h"
#include "account/tarvo_game_sdk_call_back.h"
#include "battle/stage/fight_snapshot.h"
#include "core/formats/data_error.h"
#include "core/log_helper.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "shell/settings/settings.h"

static constexpr const char *file = "user.data", *secret = "account_password";

Waiting::Waiting() {
    ++count;
    UIFormManager::GetInstance().ShowUIForm("LoadingPanel");
}

void UserManager::TakeOutUserByLocally() {
    const auto text = Files::read(file);
    if (!text) return;
    try {
        const Json saved = Json::parse(*text);
        // Thrown to the handler below, so text that is valid JSON but no object is treated like a
        // broken file, and `saveUser` stays as it was.
        if (!saved.object()) throw DataError("it is no object");
        saveUser = fromJson<SaveUserData>(saved);
    } catch (const DataError& error) {
        return LogHelper::LogError(std::string(file) + ": " + error.what());
    }
    // An older client wrote the digest into the file.
    if (!saveUser.passWord.empty()) {
        // Stored before the file is rewritten without it, so the digest is not lost in between.
        Secrets::set(secret, saveUser.passWord);
        SaveUserToLocally();
    }
    saveUser.passWord = Secrets::get(secret);
}

void UserManager::SaveUserToLocally() const {
    // Only the copy is blanked; the password in memory stays usable.
    SaveUserData written = saveUser;
    written.passWord.clear();
    if (!Files::write(file, toJson(written).text())) LogHelper::LogError("the account can't be remembered");
}

// An empty password removes the stored secret, which is how a logout keeps the name but forgets
// the password. The accounts are compared before `saveUser` is overwritten, so the same player
// logging in again keeps the waiting fight.
void UserManager::SetSaveUserData(
    const std::string& account, const std::string& passWord, const std::string& lastLoginTime) {
    if (account != saveUser.account) SSR::Clear(); // the fight that waits to go on is another player's
    saveUser = {account, passWord, lastLoginTime};
    if (passWord.empty())
        Secrets::clear(secret);
    else
        Secrets::set(secret, passWord);
    SaveUserToLocally();
}

// Local time, not UTC: 1000 seconds with an offset of 28800 give 29800.
std::string UserManager::localSeconds() { return std::to_string(Clock::unixSeconds() + Clock::zoneOffset()); }

void UserManager::NetRequest(const std::string& url, const std::string& packet, Callback callback) {
    TarvoGameSDKCallBack::NetRequest(url, packet, whileAlive(std::move(callback)));
}

static AccountReply read(const std::string& status, const std::string& text) {
    if (status != "succees") {
        LogHelper::LogError("网络通信出错！---" + text);
        return {false, {}, AccountReply::failure};
    }
    try {
        const Json answer = Json::parse(text);
        // Only err 0 is a success and carries the result. Any other value gives the server's
        // errmsg, or the general failure text when that is empty.
        if (fromJson<std::string>(answer["err"]) == "0") return {true, answer["result"], {}};
        const auto reason = fromJson<std::string>(answer["tag"]["errmsg"]);
        return {false, {}, reason.empty() ? AccountReply::failure : reason};
    } catch (const DataError& error) {
        LogHelper::LogError(std::string("the account server answers nonsense: ") + error.what());
        return {false, {}, AccountReply::failure};
    }
}

void UserManager::Request(const std::string& cmd, JsonList paras, std::function<void(const AccountReply&)> done) {
    const bool asksForCode = cmd == "4001" || cmd == "4002";
    // Commands 4001 and 4002 go out with ope 604, others such as 6008 with 600; only 4001 takes
    // its uid from the settings.
    const Json packet = JsonObject{
        {"uid", cmd == "4001" ? Settings::get("registration_caller") : "ebqcuigqcrue"},
        {"ope", asksForCode ? "604" : "600"},
        {"cmd", cmd},
        {"paras", std::move(paras)},
        {"clientVer", "1.0.1"},
        {"sign", ""},
    };
    // The packet's text starts with a brace, so it is posted as JSON.
    NetRequest(ZizovEzavSDK::Config::api_url(), packet.text(),
        [done = std::move(done)](const std::string& status, const std::string& text) { done(read(status, text)); });
}
