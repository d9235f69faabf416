#include "battle/stage/battle_event_acceptor.h"

#include "battle/stage/gate_manager.h"
#include "battle/stage/wave_manager.h"
#include "battle/world/requests.h"
#include "core/events/event_manager.h"
#include "core/events/events.h"
#include "engine/clock.h"
#include "shell/panel_helper.h"

#include <algorithm>
#include <utility>
#include <vector>

static constexpr float drainInterval = 0.33f;

namespace {

struct HpReport {
    std::int64_t val;
    int playerId;
};
struct ItemReport {
    int itemid, num;
};
struct KillReport {
    int monsterTypeId, num, diedInSkillId;
    bool isBoss;
    int playerId;

    bool canMerge(const KillReport& other) const {
        return playerId == other.playerId && monsterTypeId == other.monsterTypeId &&
            diedInSkillId == other.diedInSkillId && isBoss == other.isBoss;
    }
};

struct Queues {
    std::vector<std::int64_t> exp, gold, bossHp;
    std::vector<HpReport> hp;
    std::vector<ItemReport> items;
    std::vector<KillReport> kills;
};

struct Receiver : BattleReports {
    void ReceiveECSEvent(eBattleEventType type, std::int64_t val, int playerID) override {
        BattleEventAcceptor::ReceiveECSEvent(type, val, playerID);
    }
    void ReceiveECSItemEvent(int id, int num, int playerID) override {
        BattleEventAcceptor::ReceiveECSItemEvent(id, num, playerID);
    }
    void ReceiveECSKillMonster(int id, int num, int skillType, bool isBoss, int playerID) override {
        BattleEventAcceptor::ReceiveECSKillMonster(id, num, skillType, isBoss, playerID);
    }
};

}

static Queues queues;
static Receiver receiver;

void BattleEventAcceptor::created() { battleReports = &receiver; }
void BattleEventAcceptor::destroyed() { battleReports = nullptr; }
void BattleEventAcceptor::Clear() { queues = {}; }

void BattleEventAcceptor::ReceiveECSEvent(eBattleEventType type, std::int64_t val, int playerId) {
    switch (type) {
    case eBattleEventType::Exp:
        return queues.exp.push_back(val);
    case eBattleEventType::Gold:
        return queues.gold.push_back(val);
    case eBattleEventType::Hp:
        return queues.hp.push_back({val, playerId});
    case eBattleEventType::BossHp:
        return queues.bossHp.push_back(val);
    case eBattleEventType::ToEndWave:
        return WaveManager::Instance().GoToFinalWave();
    default:
        return;
    }
}

void BattleEventAcceptor::ReceiveECSItemEvent(int itemId, int num, int) { queues.items.push_back({itemId, num}); }

void BattleEventAcceptor::ReceiveECSKillMonster(int monsterTypeId, int num, int skillid, bool isBoss, int playerId) {
    queues.kills.push_back({monsterTypeId, num, skillid, isBoss, playerId});
}

static std::int64_t sumOf(const std::vector<std::int64_t>& values) {
    std::int64_t sum = 0;
    for (const std::int64_t value : values) sum += value;
    return sum;
}

// Experience waits while levels are being gained: until the last choice has been made, or its window has closed.
static void drainExp(GateManager& gate) {
    if (gate.isDealingEXp) {
        gate.isDealingEXp = PanelHelper::Instance().GetPanelShowState("UI_BattleSelectSkillWindow");
        return;
    }
    const std::int64_t sum = sumOf(std::exchange(queues.exp, {}));
    gate.isDealingEXp = sum >= 1;
    if (sum >= 1) gate.AddExp(sum);
}

static void drainGold(GateManager& gate) {
    const std::int64_t sum = sumOf(std::exchange(queues.gold, {}));
    if (sum < 1) return;
    gate.AddGold(sum);
    EventManager::Fire(EcsPickItemEvent{2, int(sum)});
}

static void drainHp(GateManager& gate) {
    for (const HpReport& report : std::exchange(queues.hp, {})) {
        if (report.playerId) {
            gate.AddAIHp(float(report.val));
            continue;
        }
        gate.AddHp(float(report.val));
        EventManager::Fire(EcsAddHeroHp{report.val});
    }
}

static void drainKills(GateManager& gate) {
    std::vector<KillReport> merged;
    for (const KillReport& report : std::exchange(queues.kills, {})) {
        const auto same = std::ranges::find_if(merged, [&](const KillReport& other) { return other.canMerge(report); });
        if (same == merged.end())
            merged.push_back(report);
        else
            same->num += report.num;
    }
    for (const KillReport& kill : merged) {
        gate.KillMonster(kill.monsterTypeId, kill.num, kill.diedInSkillId, kill.isBoss);
        WaveManager::Instance().OnKillMonster(kill.monsterTypeId, kill.num, kill.diedInSkillId, kill.isBoss);
    }
}

// The order counts: a boss's last blow is known as a kill before its hit points end the wave.
void BattleEventAcceptor::frame() {
    updateTime -= Clock::gameDelta();
    if (updateTime > 0) return;
    updateTime = drainInterval;
    GateManager& gate = GateManager::Instance();
    drainExp(gate);
    drainGold(gate);
    drainHp(gate);
    for (const ItemReport& item : std::exchange(queues.items, {})) {
        gate.AddItem(item.itemid, item.num);
        EventManager::Fire(EcsPickItemEvent{item.itemid, item.num});
    }
    drainKills(gate);
    const auto bossHp = std::exchange(queues.bossHp, {});
    if (!bossHp.empty()) gate.UpdateBossHp(*std::ranges::min_element(bossHp));
}
