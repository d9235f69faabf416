#pragma once

#include "config/record.h"

// When a button of the main screen opens, and where it stands. Either of two conditions is enough.
struct sm_fun_unlock : Row<sm_fun_unlock> {
    int id = 0, unlockType1 = 0, unlockType2 = 0, unlockIndex = 0, unlockTip = 0;
    TextCell name, iconName, moduleName, cmptPath, unlockParas1, unlockParas2;

    COLUMNS(id, name, iconName, moduleName, cmptPath, unlockType1, unlockParas1, unlockType2, unlockParas2, unlockIndex,
        unlockTip)
};

// When a tab of an activity opens.
struct sm_subfun_unlock : Row<sm_subfun_unlock> {
    int id = 0, funTypeId = 0, type = 0, unlockIndex = 0;
    TextCell name, startTs, endTs, ts, icon, desc;

    COLUMNS(id, name, funTypeId, type, startTs, endTs, ts, icon, desc, unlockIndex)
};

// A step of a newbie guide. type 0 points at btnPath, 1 at the skill card that guidParameter names.
struct sm_guide : Row<sm_guide> {
    int id = 0, type = 0, stepId = 0, forceSave = 0, notGoOn = 0, ignoreClickEvent = 0, floatWindowType = 0;
    float arrAngle = 0, delayTime = 0;
    TextCell btnPath, arrOffsetPos, tipsOffsetPos, tips, guidParameter, lightPath, paras0;

    COLUMNS(id, type, stepId, btnPath, arrOffsetPos, tipsOffsetPos, tips, arrAngle, guidParameter, forceSave, delayTime,
        notGoOn, lightPath, ignoreClickEvent, paras0, floatWindowType)
};
