// When a wave is finished, and when it is lost.

#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "config/rows/waves.h"
#include "core/texts/enum_names.h"
#include "core/texts/str_parser.h"

using enum E_WaveConditionType;

// "KillBossIdInTime:60,2001"
static void readCondition(WaveState& wave, std::string_view text) {
    const auto colon = text.find(':');
    // Text without a colon, such as an empty one, leaves the condition at None, so the wave
    // neither finishes nor fails by these tests.
    if (colon == text.npos) return;
    wave.WaveConditionType = parseEnum(text.substr(0, colon), None);
    const auto& values = StrParser::Parser(text.substr(colon + 1)).CommaInt();
    // Places that the text leaves out read as 0: the example above gives 60, 2001 and 0.
    const auto value = [&](std::size_t place) { return place < values.size() ? values[place] : 0; };
    wave.ConditionValue = value(0);
    wave.ConditionValue2 = value(1);
    wave.ConditionValue3 = value(2);
}

WaveState WaveState::of(const sm_waves& row, int secs, int finalWaveId) {
    WaveState wave{.Mo = &row, .finalWaveId = finalWaveId, .startTs = secs};
    const auto& stages = StrParser::Parser(row.plots).CommaInt();
    const auto stage = [&](std::size_t place) { return place < stages.size() ? stages[place] : 0; };
    wave.startStage = stage(0);
    wave.middleStage = stage(1);
    wave.endStage = stage(2);
    // A scene that is not there counts as played from the start, so nothing has to wait for it.
    wave.startFinish = wave.startStage < 1;
    wave.middleFinish = wave.middleStage < 1;
    wave.endFinish = wave.endStage < 1;
    readCondition(wave, row.condition);
    return wave;
}

int WaveState::waveId() const { return Mo ? Mo->waveId : 0; }

bool WaveState::HasFinishWave(int secs) const {
    switch (WaveConditionType) {
    case KillMonsterNumber:
        return curKilledMonsterNums > ConditionValue;
    case CountSeconds:
        // A wave begun at second 100 with the value 30 is finished from second 130 on.
        return secs - startTs >= ConditionValue;
    case KillMonsterId:
    case KillBossIdInTime:
        return curKilldSpecifiedMonsterCount > 0;
    case BossHpLittleThanX: {
        // The bar itself: the question also comes when the fight is over.
        const GateBattlingInfo& fighter = *GateManager::Instance().m_GateBattlingInfo;
        // A bar without a maximum counts as 0 percent, which also avoids dividing by zero. With
        // 300 of 1000 left the share is 30.
        return (fighter.BossHpMax ? fighter.BossHp * 100 / fighter.BossHpMax : 0) <= ConditionValue;
    }
    default:
        return false;
    }
}

bool WaveState::IsWaveFail(int secs) const {
    // Kills are not looked at here: once the time is up, this and HasFinishWave can both be true,
    // and the caller's order of asking decides.
    return WaveConditionType == KillBossIdInTime && secs - startTs >= ConditionValue;
}

bool WaveState::hasBoss() const {
    // Hunting a monster by id counts as a boss wave only if the row names a boss.
    return WaveConditionType == KillBossIdInTime || WaveConditionType == BossHpLittleThanX ||
        (WaveConditionType == KillMonsterId && Mo && (Mo->bossId > 0 || Mo->bossId2 > 0));
}
