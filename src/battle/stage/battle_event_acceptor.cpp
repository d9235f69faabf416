/*
 * Queues what the battle world reports and hands it on to the gate and wave managers in batches.
 * While the component lives, battleReports points to a static receiver, which passes each call to
 * the static Receive functions, and these put the report into the queue of its kind. frame() goes
 * through the queues in a fixed order once an interval. The queues are shared between threads, so
 * their contents are reached only through put(), takeAll() and Clear(), which hold the lock.
 */
#include "battle/stage/battle_event_acceptor.h"

#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/requests.h"
#include "core/events/event_manager.h"
#include "core/events/events.h"
#include "engine/clock.h"
#include "shell/windows/panel_helper.h"

#include <algorithm>
#include <mutex>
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

    // Compares everything but the number, so that two reports which agree here can become one with
    // their numbers added.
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

// Ties the interface that the battle world knows to the static functions of the component. It
// holds nothing itself, and being static it outlives each acceptor that registers it.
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
static std::mutex queuesLock; // news may come from any thread
static Receiver receiver;

void BattleEventAcceptor::created() { battleReports = &receiver; }
void BattleEventAcceptor::destroyed() { battleReports = nullptr; }

void BattleEventAcceptor::Clear() {
    const std::lock_guard guard(queuesLock);
    queues = {};
}

template<class Report> static void put(std::vector<Report>& queue, const Report& report) {
    const std::lock_guard guard(queuesLock);
    queue.push_back(report);
}

// Empties the queue under the lock and lets go of it before anything is handled. A handler may
// therefore report something new without waiting for a lock that its own thread holds; such news
// stays queued for a later take.
template<class Report> static std::vector<Report> takeAll(std::vector<Report>& queue) {
    const std::lock_guard guard(queuesLock);
    return std::exchange(queue, {});
}

// Only hit points keep the player they belong to; experience, gold and the boss's hit points are
// queued without. ToEndWave is not queued but acts at once, in the caller's thread, and does
// nothing without a wave manager. Types that have no case are dropped.
void BattleEventAcceptor::ReceiveECSEvent(eBattleEventType type, std::int64_t val, int playerId) {
    switch (type) {
    case eBattleEventType::Exp:
        return put(queues.exp, val);
    case eBattleEventType::Gold:
        return put(queues.gold, val);
    case eBattleEventType::Hp:
        return put(queues.hp, {val, playerId});
    case eBattleEventType::BossHp:
        return put(queues.bossHp, val);
    case eBattleEventType::ToEndWave:
        if (WaveManager::IsInstanceValid()) WaveManager::Instance().GoToFinalWave();
        return;
    default:
        return;
    }
}

void BattleEventAcceptor::ReceiveECSItemEvent(int itemId, int num, int) { put(queues.items, {itemId, num}); }

void BattleEventAcceptor::ReceiveECSKillMonster(int monsterTypeId, int num, int skillid, bool isBoss, int playerId) {
    put(queues.kills, {monsterTypeId, num, skillid, isBoss, playerId});
}

static std::int64_t sumOf(const std::vector<std::int64_t>& values) {
    std::int64_t sum = 0;
    for (const std::int64_t value : values) sum += value;
    return sum;
}

// Experience waits while levels are being gained: until the last choice has been made, or its window has closed.
static void drainExp(GateManager& gate) {
    // While the flag is up the queue is left alone and goes on filling. The drain that finds the
    // window closed only lowers the flag, and the one after it takes the experience.
    if (gate.isDealingEXp) {
        gate.isDealingEXp = PanelHelper::Instance().GetPanelShowState("UI_BattleSelectSkillWindow");
        return;
    }
    const std::int64_t sum = sumOf(takeAll(queues.exp));
    // Raised for any gain, with or without a new level, and before AddExp() runs. Reports of 3 and
    // 4 go on as one gain of 7, and the next drain does no more than look at the window.
    gate.isDealingEXp = sum >= 1;
    if (sum >= 1) gate.AddExp(sum);
}

static void drainGold(GateManager& gate, EventSender bridge) {
    const std::int64_t sum = sumOf(takeAll(queues.gold));
    if (sum < 1) return;
    gate.AddGold(sum);
    // Gold is announced like a picked-up item, under the item id 2.
    EventManager::Fire(bridge, EcsPickItemEvent(2, sum));
}

// Reports are not added up but applied one by one, in the order they came. Player 0 is the hero,
// whose changes are also announced; those of others go to AddAIHp() without an event.
static void drainHp(GateManager& gate, EventSender bridge) {
    for (const HpReport& report : takeAll(queues.hp)) {
        if (report.playerId) {
            gate.AddAIHp(float(report.val));
            continue;
        }
        gate.AddHp(float(report.val));
        EventManager::Fire(bridge, EcsAddHeroHp(report.val));
    }
}

// Adds up kills that agree in all but number, in the order in which each sort first came: 2 of A,
// 1 of B and 3 of A become 5 of A and 1 of B. For each sum the gate hears of it before the waves
// do.
static void drainKills(GateManager& gate) {
    std::vector<KillReport> merged;
    for (const KillReport& report : takeAll(queues.kills)) {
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
    // Runs on each drain, also when nothing was killed.
    gate.spareRevive();
}

// The order counts: a boss's last blow is known as a kill before its hit points end the wave.
void BattleEventAcceptor::frame() {
    updateTime -= Clock::gameDelta();
    if (updateTime > 0) return;
    // Set anew rather than added to, so a long frame is followed by one drain and not by several
    // to catch up.
    updateTime = drainInterval;
    GateManager& gate = GateManager::Instance();
    drainExp(gate);
    drainGold(gate, this);
    drainHp(gate, this);
    for (const ItemReport& item : takeAll(queues.items)) {
        gate.AddItem(item.itemid, item.num);
        EventManager::Fire(this, EcsPickItemEvent(item.itemid, item.num));
    }
    drainKills(gate);
    const auto bossHp = takeAll(queues.bossHp);
    // Of several reports only the lowest counts. The check for an empty list has to come first, as
    // there would be no smallest element to read.
    if (!bossHp.empty()) gate.UpdateBossHp(*std::ranges::min_element(bossHp));
}
