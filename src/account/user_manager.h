#pragma once

#include "core/formats/fields.h"
#include "core/singleton.h"

#include <functional>
#include <optional>
#include <string>

// The account that is signed in, for this run.
struct UserData {
    std::string userId;          // as the game's servers know it
    std::string account;         // the mobile number
    bool authentication = false; // the real name is known

    const std::string& UserId() const { return userId; }
    const std::string& Account() const { return account; }
    bool Authentication() const { return authentication; }
};

// What the login form fills in next time. Of the password only the digest is known, and that lies in the system's
// protected store.
struct SaveUserData {
    std::string account, passWord;
    std::string lastLoginTime; // seconds on the device's own calendar

    FIELDS(account, passWord, lastLoginTime)
};

// What the account server says to a request.
struct AccountReply {
    static constexpr const char* failure = "网络出错，请稍候再试！"; // when the server gives no reason of its own

    bool accepted = false;
    Json result;
    std::string error; // for the error line of the panel
};

// Whoever waits for the account server has one of these. As long as anybody does, the busy panel shows.
struct Waiting {
    Waiting();
    Waiting(const Waiting&) = delete;
    ~Waiting() { --count; }

    static inline int count = 0;
};

// Speaks with the account server, and knows who is signed in and who was last.
class UserManager : public SingletonComponent<UserManager> {
public:
    static UserManager& GetInstance() { return Instance(); }

    void setNewUser(const std::string& userId, const std::string& account, bool authentication) {
        user = UserData{userId, account, authentication};
    }
    UserData* GetCurUser() { return user ? &*user : nullptr; }
    void ClearCurUser() { user.reset(); }

    const SaveUserData& GetSaveUser() const { return saveUser; }
    void SetSaveUserData(const std::string& account, const std::string& passWord, const std::string& lastLoginTime);
    static std::string localSeconds(); // now, as `lastLoginTime` counts

    // A command to the account server. The answer comes exactly once, also when the asking panel was closed meanwhile.
    void Request(const std::string& cmd, JsonList paras, std::function<void(const AccountReply&)> done);

    // The same one step lower: "succees" and what was answered, or "err" and why nothing was.
    using Callback = std::function<void(const std::string& status, const std::string& text)>;
    void NetRequest(const std::string& url, const std::string& packet, Callback callback);

private:
    void OnAwake() override { TakeOutUserByLocally(); }
    void TakeOutUserByLocally();
    void SaveUserToLocally() const;

    std::optional<UserData> user;
    SaveUserData saveUser;
};
