#pragma once

#include "services/fights/fight_proxy.h"
#include "shell/host/stat_helper.h"
#include "shell/windows/level_manager.h"

// From the main scene into a fight that is no stage of the story.
inline void startChallenge(int gateId, int waveId, E_FightModel model, int difficulty = 0) {
    if (LevelManager::pInit->mCurLevel == E_Level::Battle) return; // another fight was begun meanwhile
    FightProxy::Instance().StartFight(gateId, waveId, model, difficulty);
    LevelManager::pInit->toBattle();
}

// For the maker's statistics.
inline void countChallenge(const char* what, const std::string& which) { StatHelper::tell("TiaoZhan", what, which); }
