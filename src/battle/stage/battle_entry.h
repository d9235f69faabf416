#pragma once

#include "engine/scene/object.h"

#include <vector>

// Says how the scene "3Battle" is built: the field, and who starts the stage there and ends it.
void defineBattleScene();

// For whoever works on the game: "game --set stage=110011001" goes straight into a stage, with a new player of the
// sample game who holds ice cones ("--set skills=6012003,6009001" others), without story and opening offer. False
// when nobody asked for a stage, or the game's data are not there.
bool tryStage();

class BattleEntry : public Component {
public:
    static inline std::vector<int> skillsInHand; // of a fight that is only tried

protected:
    void started() override;
    void destroyed() override;
};
