#pragma once

#include "engine/scene/object.h"

#include <cstdint>
#include <functional>
#include <string>

// Holds the place of the game centre of iOS. It is not connected to one: nothing is done, and nobody is called back.
class GameCenterManager : public Component {
public:
    static inline Handle<GameCenterManager> Instance;

    void AuthenticateUser(const std::function<void(const std::string& id)>& /*callback*/) {}
    void ReportScore(std::int64_t /*score*/, const std::string& /*leaderboardID*/) {}
    void UpdateAchievement(const std::string& /*achievementID*/, double /*progress*/) {}
    void ShowLeaderboardUI() {}

private:
    void created() override {
        if (Instance) return object().destroy();
        Instance = this;
        object().keep();
    }
};
