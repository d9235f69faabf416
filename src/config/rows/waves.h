#pragma once

#include "config/record.h"
#include "config/tables.h"

// A wave of a gate. Waves are played in the order of waveId; the highest is the last.
// frequency is in milliseconds; condition, when there is one, ends the wave.
struct sm_waves : Row<sm_waves> {
    int gateId = 0, waveId = 0, minnum = 0, maxnum = 0, frequency = 0, mechanism = 0, bossId = 0, bossId2 = 0,
        isBianshen = 0, rewardGold = 0, rewardExp = 0, warning = 0, boom = 0, minTs = 0;
    float cameraControl = 0, bornOffset = 0, monsterHpRate = 0, monsterAtkRate = 0;
    TextCell monsterIds, events, condition, rewards, rewardGem, rewardItem, rewardTuZhi, plots, droplist;

    COLUMNS(gateId, waveId, monsterIds, minnum, maxnum, frequency, mechanism, events, bossId, bossId2, isBianshen,
        condition, rewards, rewardGem, rewardItem, rewardGold, rewardExp, rewardTuZhi, cameraControl, warning,
        bornOffset, boom, plots, minTs, monsterHpRate, monsterAtkRate, droplist)

    static config::Rows<sm_waves> ofGate(int gateId); // those of gate 1 where it has none of its own
};

// Something that happens during a wave. delay is in milliseconds, chance in percent.
struct sm_wave_event : Row<sm_wave_event> {
    int eventId = 0, num = 0, delay = 0, repeat = 0, chance = 0, duration = 0;
    float radius = 0;
    TextCell eventType, monsterIds;

    COLUMNS(eventId, eventType, monsterIds, num, delay, repeat, chance, duration, radius)
};
