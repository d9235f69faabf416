#pragma once

#include "config/record.h"

// A line of a story. dialogue is the speaker's name and the words, joined by ":".
struct PlotColumns {
    int gateId = 0, stage = 0, order = 0, position = 0, fireTs = 0, leftright = 0, shake = 0, AnimLoop = 0,
        nextOrder = 0, selectType = 0;
    float printTime = 0;
    bool isKeyOrder = false;
    TextCell icon, speakerRes, speakerAnim, backgroundRes, backgroundAnim, dialogue, presentItem, presentEffect,
        havingItem, recycleItem, recycleEffect, selectOrder, changeEffectStart, changeEffectEnd, enableSpawnerId;

    COLUMNS(gateId, stage, order, isKeyOrder, position, fireTs, leftright, icon, speakerRes, speakerAnim, backgroundRes,
        backgroundAnim, shake, dialogue, presentItem, presentEffect, havingItem, recycleItem, recycleEffect, printTime,
        AnimLoop, selectOrder, nextOrder, selectType, changeEffectStart, changeEffectEnd, enableSpawnerId)
};

// Scenes of a gate: 1 before the fight, 2 after a win, others when a wave asks for them. order counts from 1.
struct sm_plot : Row<sm_plot>, PlotColumns {
    // A line of a scene by its number; none after the last.
    static const sm_plot* GetDialog(int gateId, int stageIndex, int num);
};

// Short lines during a fight, due from wave fireTs on.
struct sm_plots : Row<sm_plots>, PlotColumns {
    int id = 0;

    COLUMNS(id, gateId, stage, order, isKeyOrder, position, fireTs, leftright, icon, speakerRes, speakerAnim,
        backgroundRes, backgroundAnim, shake, dialogue, presentItem, presentEffect, havingItem, recycleItem,
        recycleEffect, printTime, AnimLoop, selectOrder, nextOrder, selectType, changeEffectStart, changeEffectEnd,
        enableSpawnerId)
};
