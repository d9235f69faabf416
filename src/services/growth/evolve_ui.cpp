/*
 * Builds the rows of the evolve path from the config and the player's progress, and sends the
 * request that unlocks a step. Progress is two ids, evolveMaxId_left for the main steps and
 * evolveMaxId_right for the specific ones; a step is taken when its id is not above the matching
 * mark. GetEvolveUIs also reads level, gold and stored items, and the buttons and marks it sets
 * are a snapshot. EvolveUnlock changes those sources, so the list must be built again after its
 * reply.
 */
#include "services/growth/evolve_ui.h"

#include "config/rows/buffs.h"
#include "config/rows/heroes.h"
#include "config/store.h"
#include "core/events/event_manager.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "services/fights/fight_proxy.h"

const sm_evolve* EvolveUI::evolveMo() const { return GameConfigData::GetevolveMo(typeId); }
int EvolveUI::citiaoId() const { return evolveMo() ? evolveMo()->predicateId : 0; }
const sm_predicate* EvolveUI::predicateMo() const { return GameConfigData::GetpredicateMo(citiaoId()); }

std::string EvolveUI::citiaoName() const { return columnOf(predicateMo(), &sm_predicate::name); }
std::string EvolveUI::citiaoDesc1() const { return columnOf(predicateMo(), &sm_predicate::desc); }
std::string EvolveUI::citiaoDesc2() const { return columnOf(predicateMo(), &sm_predicate::desc2); }
bool EvolveUI::isUnlock() const { return player().gates.evolveMaxId_left >= typeId; }
int EvolveUI::unlockNeedGold() const { return evolveMo() ? evolveMo()->needGold_unlock : 0; }
bool EvolveUI::isCanUnlock() const { return player().baseInfo.level >= level_unlock; }

// A result other than 0 also proves that the config row exists. The functions below rely on this
// when they dereference evolveMo() after asking here.
int EvolveUI::specifcEvolveId() const { return evolveMo() ? evolveMo()->specificEvolveId : 0; }

const sm_predicate* EvolveUI::specificPredicateMo() const {
    return specifcEvolveId() ? GameConfigData::GetpredicateMo(evolveMo()->specificPredicateId) : nullptr;
}

std::string EvolveUI::specifcEvolveName() const { return columnOf(specificPredicateMo(), &sm_predicate::name); }
std::string EvolveUI::specifcEvolveDesc1() const { return columnOf(specificPredicateMo(), &sm_predicate::desc); }
std::string EvolveUI::specifcEvolveDesc2() const { return columnOf(specificPredicateMo(), &sm_predicate::desc2); }

bool EvolveUI::isUnlock_specifcEvolve() const {
    return specifcEvolveId() && player().gates.evolveMaxId_right >= specifcEvolveId();
}

std::optional<ItemVo> EvolveUI::specifcEvolveCost() const {
    if (!specifcEvolveId()) return {};
    const std::vector<int>& cost = StrParser::Parser(evolveMo()->specificEvolveCost).CommaInt();
    // The price is written as an item id and a count: "5001,20" becomes 20 of item 5001. With
    // fewer than two numbers there is no price.
    if (cost.size() < 2) return {};
    return ItemVo(cost[0], cost[1]);
}

std::optional<ItemVo> EvolveUI::QiLingStone_storeNum() const {
    std::optional<ItemVo> item = specifcEvolveCost();
    // The price item is reused with its count replaced by what the player owns. So this has a
    // value exactly when specifcEvolveCost has one.
    if (item) item->count = player().store.GetItemNum(item->typeId);
    return item;
}

// The first row that can have a mark gets it.
static bool give(bool& mark, bool isDue) { return isDue && std::exchange(mark, false); }

std::vector<EvolveUI> FightProxy::GetEvolveUIs() {
    constexpr int rowsPerLabel = 3;
    const int left = player().gates.evolveMaxId_left, right = player().gates.evolveMaxId_right;
    // Each flag stands for a mark that may appear once in the whole list. give spends a flag only
    // on a row that is due, so rows that are not due leave it for a later one.
    bool goldButton = true, goldRed = true, itemButton = true, itemRed = true;
    int lastSpecific = 0;
    std::vector<EvolveUI> list;
    for (const sm_evolve& row : GameConfigData::Ins().Evolve()) {
        // The reference points into the vector and holds only until the next emplace_back, so a
        // row must be finished within its own pass.
        EvolveUI& step = list.emplace_back();
        step.typeId = row.typeId;
        step.level_unlock = row.level;
        const bool isOpen = step.isCanUnlock();
        // All later open rows pass this test too. With left at 3 and rows 4, 5 and 6 open, each of
        // them is "next", and the spent flag keeps the button on row 4.
        const bool isNext = isOpen && left < row.typeId;
        step.redMark = give(goldRed, isNext && row.needGold_unlock < player().baseInfo.gold);
        step.isExistGoldUnlockButton = give(goldButton, isNext);
        if (isOpen && row.specificEvolveId && right < row.specificEvolveId) {
            const auto cost = step.specifcEvolveCost(), owned = step.QiLingStone_storeNum();
            // Testing cost covers owned as well, since the two are present or absent together.
            step.redMark_specifcEvolve = give(itemRed, cost && owned->count >= cost->count);
            step.isExistItemUnlockButton = give(itemButton, true);
        }
        // The highest specific id so far is carried along, so a row without one takes the state of
        // the rows above it. For specific ids 0, 1, 0 and 2 with right at 1, the line is dark,
        // lit, lit and dark.
        lastSpecific = std::max(lastSpecific, row.specificEvolveId);
        step.ShuTiao_brightState = lastSpecific > 0 && right >= lastSpecific;
        // The new row is already counted, so the third, sixth and ninth rows get the label. An
        // incomplete group at the end gets none.
        if (list.size() % rowsPerLabel == 0) step.level = row.level;
    }
    return list;
}

bool FightProxy::isHasRedTip_Qiling() {
    // The unlock test comes first, so the list is built only for a player who has the feature.
    return UserProxy::isUnlock_FunType(E_FunUnlockType::Qiling) &&
        std::ranges::any_of(GetEvolveUIs(), &EvolveUI::redMark);
}

namespace {

struct EvolveUnlock_Ret {
    int gold = 0;
    std::optional<OrderedMap<int, int>> items;
    int evolveMaxId_right = 0, evolveMaxId_left = 0;
    std::optional<Info_Task> task;

    FIELDS(gold, items, evolveMaxId_right, evolveMaxId_left, task)
};

}

// The very first step starts a guide.
static void startGuide() {
    constexpr int shopGuide = int(E_GuideTypeState::Shop_Guide);
    std::vector<int>& guides = player().privateState.funUnlockRecord_3;
    // The guide goes to the front of the record, and a repeated call adds no second entry.
    if (!std::ranges::count(guides, shopGuide)) guides.insert(guides.begin(), shopGuide);
}

void FightProxy::EvolveUnlock(int type, int id, Callback<> done) const {
    Post<EvolveUnlock_Ret>(CmdCode::fight_evolveUnlock, {type, id}, [=](const EvolveUnlock_Ret& ret) {
        // Both marks and the gold are set to the server's values instead of being counted here, so
        // they cannot drift from what the server holds.
        player().gates.evolveMaxId_left = ret.evolveMaxId_left;
        player().gates.evolveMaxId_right = ret.evolveMaxId_right;
        player().baseInfo.gold = ret.gold;
        take(player().store.items, ret.items);
        take(player().task, ret.task);
        if (type == 1 && ret.evolveMaxId_left == 1) startGuide();
        done();
        // Listeners run last, when marks, gold and items are already new, so a fight power worked
        // out in a handler includes the step.
        EventManager::Fire(&Instance(), ChangeFightPowerEvent{E_FightPowerChangeReason::QiLing_UpLevel});
    });
}
