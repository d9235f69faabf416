/*
 * Read-only views of the tower and of a chapter's challenge stages. They keep ids and look up
 * config rows and the player's gate records at each call, so a view shows a change as soon as the
 * records have it. Whether a stage is passed is left to GateInfoVo.
 */
#include "services/fights/challenge_views.h"

#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "player/records/own.h"
#include "player/records/signed_in.h"
#include "services/fights/gate_views.h"

#include <algorithm>

static bool isPassed(int gateId) { return GateInfoVo{gateId}.isPass(); }

const sm_gate* ChallengeMainUIVo::Mo() const { return GameConfigData::GetgateMo(gateId); }
std::string ChallengeMainUIVo::name() const { return GateInfoVo{gateId}.name(); }
int ChallengeMainUIVo::CurLayer() const { return gates().TowerGate.CurLayer; }
int ChallengeMainUIVo::maxChanNum() const { return GameConfigData::Ins().globalsettings().tower_daily_chanceNum; }
int ChallengeMainUIVo::TodayChanNum() const { return gates().TowerGate.TodayChanNum; }
// The opening stage matters at layer 1 alone; from any other layer a remaining chance is enough.
bool ChallengeMainUIVo::isCanChallenge() const { return TodayChanNum() > 0 && (CurLayer() != 1 || isPassed(gateId)); }

const sm_gate* GateItem::gateMo() const { return GameConfigData::GetgateMo(gateId); }
bool GateItem::isPass() const { return isPassed(gateId); }
bool GateItem::isReceived() const { return std::ranges::count(gates().GatesChallengeRecord.get(zhangjieId), gateId); }

// False too for a stage without a row or without a stage that opens it.
bool GateItem::isUnlock() const {
    const sm_gate* gate = gateMo();
    return gate && gate->challengeUnlockId && !isPass() && !isPassed(gate->challengeUnlockId);
}

std::vector<ItemVo> GateItem::priceList() const {
    return ItemVo::ParsItemContentStr(columnOf(gateMo(), &sm_gate::reward_win));
}
