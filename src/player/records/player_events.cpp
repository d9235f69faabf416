// How a player stands in the events.

#include "player/records/player.h"

#include "config/rows/activities.h"
#include "config/rows/tasks.h"
#include "config/rows/treasure_hunts.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/records/signed_in.h"
#include "player/rules/activity_rules.h"

#include <algorithm>

// Each card that was turned is kept as "card-type-count".
std::optional<ItemVo> Player::GetReward(int id) const {
    for (const std::string& card : privateState.flipCard_RewardRecord) {
        const auto parts = StrParser::Split(card, '-');
        // The size check comes first because the next line reads the second and third part. With
        // id 3 the record "3-1001-5" gives five of type 1001, and the first record that fits ends
        // the search.
        if (parts.size() < 3 || StrParser::Parse<int>(parts[0]) != id) continue;
        return ItemVo(StrParser::Parse<int>(parts[1]), StrParser::Parse<int>(parts[2]));
    }
    return {};
}

// Rewards that wait to be taken come first.
std::vector<Ins_TaskStep_Active> Player::GetFlipCardTask() const {
    std::vector<Ins_TaskStep_Active> tasks;
    for (const auto& [uid, task] : this->task.activeTaskInfo)
        if (const sm_activeTask* row = task.Mo(); row && row->type == int(Enum_ActiveType::FlipCardLotteryTask))
            tasks.push_back(task);
    // A finished task gets -1 and any other 0, so finished ones come first; within each group the
    // lower typeId leads.
    std::ranges::stable_sort(tasks, {},
        [](const Ins_TaskStep_Active& task) { return std::pair(-FlipCardTask_Sort(task.state), task.typeId); });
    return tasks;
}

// The first row of the type that is on at this moment wins, and null means that none is. The
// contains check keeps a type without rows from reaching Getactivity_timeMo.
const sm_activity_time* Player::GetOrderMo(int type) {
    if (!type || !GameConfigData::Ins().Activity_Time().contains(type)) return nullptr;
    const std::int64_t now = SignedIn::GetCurrentUnixTimeStamp();
    for (const sm_activity_time& time : GameConfigData::Getactivity_timeMo(type))
        if (isOn(time, now)) return &time;
    return nullptr;
}

std::vector<E_FunUnlockType> Player::limitTs_active() {
    std::vector<E_FunUnlockType> types;
    for (const sm_limitedtime_treasurehunt& hunt : GameConfigData::Ins().Limitedtime_Treasurehunt()) {
        const auto type = E_FunUnlockType(hunt.type);
        // Several hunts may share a type. Looking in the list first keeps it free of duplicates
        // and saves asking the activity times again.
        if (!std::ranges::count(types, type) && GetOrderMo(hunt.type)) types.push_back(type);
    }
    return types;
}
