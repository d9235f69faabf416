/*
 * Answers questions about the player's progress by joining the saved stage records with their
 * config rows. The highest stage passed is found by one shared search, on which the preview also
 * builds. Apart from setMaxSeconds, nothing here changes a value.
 */
#include "player/records/info_gates.h"

#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/store.h"

#include <algorithm>

const sm_gate* Ins_GateInfo::Mo() const { return GameConfigData::GetgateMo(GateId); }
void Ins_GateInfo::setMaxSeconds(int ts) { MaxSeconds = std::max(MaxSeconds, ts); }

const Ins_GateInfo* Info_Gates::CurrentGate() const { return GateList.find(CurrentGateId); }
Ins_GateInfo* Info_Gates::CurrentGate() { return GateList.find(CurrentGateId); }

bool Info_Gates::isExistGateTs(int gateId, int ts) const {
    const Ins_GateInfo* gate = GateList.find(gateId);
    // Passing outweighs the time: a passed stage with a best of 120 seconds still satisfies a ts
    // of 180.
    return gate && gate->GateId == gateId && (gate->pass == 1 || gate->MaxSeconds >= ts);
}

bool Info_Gates::isReceivedGateTs(int gateId, int index) const {
    const Ins_GateInfo* gate = GateList.find(gateId);
    return gate && std::ranges::count(gate->FirstReward, index);
}

static const sm_gate* lastPassed(const Info_Gates& gates) {
    const sm_gate* last = nullptr;
    for (const auto& [id, gate] : gates.GateList) {
        // A passed stage whose config row is gone cannot be ranked and is skipped.
        const sm_gate* row = gate.pass >= 1 ? gate.Mo() : nullptr;
        if (row && (!last || row->gateNum > last->gateNum)) last = row;
    }
    return last;
}

int Info_Gates::maxPassGateNumId() const {
    const sm_gate* last = lastPassed(*this);
    return last ? std::max(last->gateNum, 0) : 0;
}

int Info_Gates::maxPassGateId() const {
    const sm_gate* last = lastPassed(*this);
    return last ? last->gateId : 0;
}

int Info_Gates::GetPreviewGateId() const {
    const int passed = maxPassGateNumId();
    // Takes the first match in table order, not the one with the lowest gateNum; 0 means none is
    // left.
    for (const sm_gate& gate : GameConfigData::Ins().Gate())
        if (gate.preview == 1 && gate.gateNum > passed) return gate.gateId;
    return 0;
}

bool Info_Gates::IsFirstFight() const {
    const Ins_GateInfo* first = GateList.find(GameConfigData::Ins().globalsettings().FirstGateId);
    // Without a record of the first stage the answer is false.
    return first && first->fightNum < 1;
}

bool Info_Gates::TowerGate_SkillRefershRedTip() const {
    return TowerGate.RefreshSkillTimes < GameConfigData::Ins().globalsettings().tower_daily_refreshChanceNum;
}
