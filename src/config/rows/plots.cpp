/*
 * Finds a scene's line by its order value, not its place in the list; the first of duplicates
 * wins.
 */
#include "config/rows/plots.h"

#include "config/store.h"

const sm_plot* sm_plot::GetDialog(int gateId, int stageIndex, int num) {
    for (const sm_plot& line : GameConfigData::GetplotMo(gateId, stageIndex))
        if (line.order == num) return &line;
    return nullptr;
}
