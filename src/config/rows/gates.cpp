/*
 * Works out a stage's kind from its id, picks the affixes and rewards of its challenge tiers, and
 * draws what a secret box holds. Stage lookups walk the gate table, while box draws share one
 * random generator that lives as long as the program.
 */
#include "config/rows/gates.h"

#include "config/rows/buffs.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "engine/clock.h"
#include "engine/log.h"

#include <algorithm>
#include <random>

// Strips digits from the right until one is left: 11000 becomes 1100, 110, 11 and then 1.
int sm_gate::gateType() const {
    int digits = gateId;
    while (digits >= 10) digits /= 10;
    return digits;
}

std::vector<const sm_predicate*> sm_gate::tierPredicates(int tier) const {
    switch (tier) {
    case 1:
        return predicatesIn(tz_predicates1);
    case 2:
        return predicatesIn(tz_predicates2);
    case 3:
        return predicatesIn(tz_predicates3);
    }
    return {};
}

std::string_view sm_gate::tierReward(int tier) const {
    switch (tier) {
    case 1:
        return tz_reward1;
    case 2:
        return tz_reward2;
    case 3:
        return tz_reward3;
    }
    return {};
}

std::string sm_gate::derived() const {
    return ", tz1_词条 = " + tz_predicates1 + ", tz2_词条 = " + tz_predicates2 + ", tz3_词条 = " + tz_predicates3 +
        ", gateType = " + std::to_string(gateType());
}

const sm_gate* sm_gate::GetMoByGateNum(int num) {
    for (const sm_gate& gate : GameConfigData::Ins().Gate())
        if (gate.gateType() == int(E_FightModel::MainPlot) && gate.gateNum == num) return &gate;
    return nullptr;
}

int sm_gate_sbox::DropId() const {
    StrParser::IntPairs weights;
    int total = 0;
    for (const std::string_view entry : StrParser::Split(sboxId, ',')) {
        const std::vector<std::string_view> parts = StrParser::Split(entry, ':');
        const auto id = StrParser::TryParse<int>(parts[0]);
        const auto weight = parts.size() > 1 ? StrParser::TryParse<int>(parts[1]) : std::nullopt;
        if (!id || !weight) continue;
        // The first entry of an id wins; a repeated one adds nothing to the total.
        if (std::ranges::count(weights, *id, &std::pair<int, int>::first)) {
            logError("秘宝掉落数据错误: 出现重复ID!");
            continue;
        }
        // A negative weight counts as 0, as it would otherwise shrink the total and shift the
        // later shares.
        weights.emplace_back(*id, std::max(*weight, 0));
        total += weights.back().second;
    }
    // Boxes have a generator of their own, as even printing a row draws.
    static std::mt19937 source{std::uint32_t(Clock::unixMillis() + 3)};
    // With "5:30,7:70" the total is 100. A draw of 45 passes the 30 of id 5, leaving 15, which is
    // below 70, so id 7 is returned.
    int drawn = total > 0 ? int(source() % std::uint32_t(total)) : 0;
    for (const auto& [id, weight] : weights) {
        if (drawn < weight) return id;
        drawn -= weight;
    }
    return 0;
}

// This is a draw of its own, so the id printed needn't match what a later DropId returns.
std::string sm_gate_sbox::derived() const { return ", DropId = " + std::to_string(DropId()); }
