/*
 * Joins a stage's config row with the player's record of it, for the stage map and the patrol. The
 * views hold ids and look both up at each call. A stage without a record is locked, so a missing
 * record reads as not passed, with zero seconds and no rewards taken.
 */
#include "services/fights/gate_views.h"

#include "config/rows/gates.h"
#include "config/store.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"

const sm_gate* GateInfoVo::gateMo() const { return GameConfigData::GetgateMo(gateId); }
const Ins_GateInfo* GateInfoVo::gateInfo() const { return gates().GateList.find(gateId); }
std::string GateInfoVo::name() const { return columnOf(gateMo(), &sm_gate::gateName); }
std::string GateInfoVo::desc() const { return columnOf(gateMo(), &sm_gate::desc); }
std::string GateInfoVo::icon() const { return columnOf(gateMo(), &sm_gate::icon); }
bool GateInfoVo::isPass() const { return gateInfo() && gateInfo()->pass > 0; }
int GateInfoVo::maxTs() const { return gateInfo() ? gateInfo()->MaxSeconds : 0; }
bool GateInfoVo::isCurSelected() const { return gates().CurrentGateId == gateId; }

// Empty when the stage has no row or needs no other; otherwise it names the stage to pass first.
std::string GateInfoVo::unlockDesc() const {
    const sm_gate* gate = gateMo();
    if (!gate || !gate->unlockGateId) return "";
    return "通过" + columnOf(GameConfigData::GetgateMo(gate->unlockGateId), &sm_gate::gateName) + "解锁";
}

std::array<GateBoxVo, 3> GateInfoVo::GetGateBoxVos() const { return {{{gateId, 1}, {gateId, 2}, {gateId, 3}}}; }

std::vector<const sm_predicate*> GateInfoVo::tz_citiao(int tier) const {
    const sm_gate* gate = gateMo();
    return gate ? gate->tierPredicates(tier) : std::vector<const sm_predicate*>();
}

std::vector<ItemVo> GateInfoVo::tz_jiangli(int tier) const {
    const sm_gate* gate = gateMo();
    return ItemVo::ParsItemContentStr(gate ? gate->tierReward(tier) : "");
}

// tz_state is the highest tier won, so 2 answers true for tiers 1 and 2. It stays true after the
// reward was taken. isPass() goes first because it also makes sure that there is a record to read.
bool GateInfoVo::tz_canGetReward(int tier) const { return isPass() && gateInfo()->tz_state >= tier; }
// The shift is done before the `&`. A value of 5 has bits 0 and 2 set: tiers 1 and 3 were taken,
// tier 2 wasn't. Tiers start from 1.
bool GateInfoVo::tz_rewarded(int tier) const { return isPass() && tz_rewards() >> (tier - 1) & 1; }
int GateInfoVo::tz_rewards() const { return gateInfo() ? gateInfo()->tz_rewards : 0; }

std::int64_t XunLuoDataUI::startTs() const { return gates().xunluo_StartTs; }
int XunLuoDataUI::gateId() const { return gates().UnlockedGatesMaxId; }
const sm_gate* XunLuoDataUI::gateMo() const { return GameConfigData::GetgateMo(gateId()); }
// Zero while the highest open stage has no row.
int XunLuoDataUI::bashGold() const { return gateMo() ? gateMo()->goldBujiBox : 0; }
// Looks at the stamina alone; `num` has to be checked apart from it.
bool XunLuoDataUI::xunluoQuick::isCanBuy() const { return UserProxy::player.CurTili() >= costTili; }
