#pragma once

#include <string>

// What the account layer or the phone's host tells the game: {"action": ..., "data": ..., "msg": ...}.
struct TarvoGameCallbackData {
    std::string action, msg, data;

    static TarvoGameCallbackData parse(const std::string& json); // missing members, and all of a bad text, are empty
    std::string json() const;
};
