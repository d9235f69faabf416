#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/shared_data.h"
#include "config/rows/settings.h"
#include "config/rows/waves.h"
#include "config/store.h"
#include "core/events/event_manager.h"
#include "core/events/events.h"
#include "core/log_helper.h"
#include "player/records/signed_in.h"
#include "shell/dialogs/message_box.h"
#include "shell/host/stat_helper.h"
#include "shell/windows/level_manager.h"

// What a fight has brought, told to the server and to the window of its result.

using Settled = std::function<void(const FightSettle&)>;

static std::string textOf(const std::vector<ItemVo>& items) {
    std::string text;
    for (const ItemVo& item : items)
        text += (text.empty() ? "" : ";") + std::to_string(item.typeId) + "," + std::to_string(item.count);
    return text;
}

// The prizes of the tower's layers from one up to another, which is not among them.
static std::string layerPrizes(int from, int to) {
    std::string all;
    for (const sm_waves& wave : GameConfigData::GetwavesMo(GateManager::TowerGateId()))
        if (from <= wave.waveId && wave.waveId < to && !wave.rewards.empty())
            all += (all.empty() ? "" : ";") + wave.rewards;
    return textOf(ItemVo::ParsItemContentStr_zip(all));
}

static FightSettle localResult(bool isWon, int gateId) {
    return FightSettleTower(isWon, gateId, TimeManager::Instance().TotalSeconds);
}

// A stage that is only tried: what was found, without what the server would add.
static FightSettle shownWithoutServer(FightSettle result, const GateBattlingInfo& fighter) {
    result.gold = int(fighter.GoldNum);
    result.pickedUpItems = fighter.item_Cache;
    result._prizeList.reset();
    return result;
}

static FightReport reportOf(const GateBattlingInfo& fighter, bool isWon) {
    const WaveManager& waves = WaveManager::Instance();
    return {
        .resultType = isWon,
        .gateId = fighter.GateId,
        .gold = int(fighter.GoldNum),
        .curTs = TimeManager::Instance().TotalSeconds,
        .pickups = textOf(fighter.item_Cache),
        .finalLayer = isWon ? waves.curWave.waveId() : waves.LastLayer(),
        .finalHpPercent = int(std::max(fighter.hp, 0.0f) * 100 / fighter.hpMax()),
        .killMonsterNum = fighter.killedMonsterNum,
        .killBossNum = fighter.killedBossNum(),
        .finalLevel = fighter.CurrLevel,
        .reliveNum = fighter.reliveNum,
    };
}

// The player decides what a lost connection costs.
static void askToRepeat(bool tag, std::function<void()> repeat) {
    const auto leave = [tag] {
        GateManager::Instance().GetFightSettle(tag, {}); // perhaps only the answer was lost: it brings what was won
        if (LevelManager::pInit) LevelManager::pInit->toMain();
    };
    if (!UI_CueDialog::mInstance) return leave();
    UI_CueDialog::mInstance->OpenAndReplace(
        "战斗结果没有送达，是否重试？", "提示", E_DialogType::TwoBntton, std::move(repeat), leave, "重试", "离开");
}

void GateManager::GetFightSettle(bool tag, Settled settled, Action refused) {
    const Settled callback = [settled](const FightSettle& result) {
        if (!settled) return EventManager::Fire(LateResultEvent());
        SSR::Clear();
        settled(result);
    };
    const GateBattlingInfo& fighter = *m_GateBattlingInfo;
    const FightSettle local = localResult(tag, fighter.GateId);
    FightServer* server = FightServer::current;
    FightServer::Failure failed;
    if (settled)
        failed = [=, this](bool isLost) {
            if (isLost) return askToRepeat(tag, [=, this] { GetFightSettle(tag, settled, refused); });
            SSR::Clear();
            if (refused) refused();
        };

    if (fighter.IsTowerGate()) {
        const WaveState& wave = WaveManager::Instance().curWave;
        const int startLayer = SignedIn::player.gates.TowerGate.CurLayer; // the reply changes it
        const int reached = wave.waveId() + (wave.IsFinalWave() && wave.HasFinishWave(local.curTs));
        const int finalLayer = std::max(startLayer, reached); // the climb before may have been answered meanwhile
        const auto done = [=] {
            FightSettle result = local;
            result.settleType = true;
            result._prizeList = layerPrizes(startLayer, finalLayer);
            callback(result);
        };
        if (!server) return done();
        return server->GateTowerChallengeRewards(
            finalLayer, fighter.killedMonsterNum, fighter.killedBossNum(), done, failed);
    }
    if (BattleSharedData::IsPvPMode()) {
        callback(local);
        return LogHelper::Log(std::string("pvp  暂时没有奖励逻辑 - ") + (tag ? "胜利" : "失败"));
    }
    if (BattleSharedData::IsMainChallenge()) {
        if (!tag || !server) return callback(local);
        return server->PassMainTZ(
            fighter.GateId, currentFight.difficaultIndex, fighter.killedMonsterNum, fighter.killedBossNum(),
            [=] { callback(local); }, failed);
    }
    if (fighter.IsWorldBoss()) {
        FightSettle result = local;
        result.settleType = true;
        return callback(result);
    }
    const FightReport report = reportOf(fighter, tag);
    if (report.gateId == GameConfigData::Ins().globalsettings().FirstGateId)
        StatHelper::Gate0_settel(report.finalLayer);
    if (!server) return callback(shownWithoutServer(local, fighter));
    server->FightSettle(report, callback, failed);
}
