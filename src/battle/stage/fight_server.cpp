#include "battle/stage/fight_server.h"

#include "config/rows/gates.h"
#include "config/store.h"
#include "player/records/signed_in.h"

const sm_gate* FightSettle::mo() const { return GameConfigData::GetgateMo(gateId); }

std::string FightSettle::gateName() const {
    const sm_gate* gate = mo();
    return gate ? gate->gateName : TextCell();
}

int FightSettle::dailyGold() { return SignedIn::player.privateState.gateSettleGold_daily; }

int FightSettle::dailyGoldMax() { return SignedIn::player.privateState.stageGoldOfDay(); }

std::vector<ItemVo> FightSettle::prizeList() const {
    if (_prizeList) return ItemVo::ParsItemContentStr(*_prizeList);
    if (!mo()) return {};
    std::vector<ItemVo> prizes = pickedUpItems;
    prizes.emplace_back(int(EnumItemType::Gold), gold);
    return prizes;
}
