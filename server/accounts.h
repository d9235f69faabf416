#pragma once

#include "core/formats/fields.h"

#include <mutex>

namespace StandIn {

// An account of the maker's own system. Of its password only a slow hash with a salt of its own is kept.
struct Account {
    std::string id, name, salt, hash;
    bool isNamed = false; // the real name was told
    int born = 0;         // the day, as 20150101; 0 when nobody has told it
    bool isTrial = false; // made at the first login: nobody is asked for a real name to try the game
    int day = 0, secondsToday = 0;
    std::int64_t reportedAt = 0;

    FIELDS(id, name, salt, hash, isNamed, born, isTrial, day, secondsToday, reportedAt)
};

// The account server. Codes for the phone are printed, since nobody sends them from here.
class Accounts {
public:
    Accounts();

    std::string answer(const std::string& request);  // JSON to JSON
    std::string report(const std::string& formText); // counts the time that was played
    std::string codeOf(const std::string& name);     // the last one that was sent

private:
    struct Code {
        std::string digits;
        std::int64_t until = 0;
        int triesLeft = 0;
    };

    Json obey(const std::string& cmd, const JsonList& paras);
    Json logIn(const JsonList& paras);
    void sendCode(const std::string& name, bool mustExist);
    void spendCode(const std::string& name, const std::string& digits);
    Account& known(const std::string& name);
    Account& create(const std::string& name, const std::string& digest);
    void save() const;

    std::mutex mutex;
    OrderedMap<std::string, Account> accounts; // by phone number
    OrderedMap<std::string, Code> codes;
};

}
