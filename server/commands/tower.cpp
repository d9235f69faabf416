// The commands of the tower: the skills that it lends, and the end of a climb.

#include "config/rows/settings.h"
#include "config/rows/waves.h"
#include "config/store.h"
#include "player/rules/prices.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

// Each layer that was left behind gives its reward.
static Answer settleClimb(Call& call) {
    const int towerGate = GameConfigData::Ins().globalsettings().TowerGateId, reached = call.arg(0);
    int& layer = call.player.gates.TowerGate.CurLayer;
    const auto waves = GameConfigData::GetwavesMo(towerGate);
    require(!waves.empty() && reached >= layer && reached <= waves.back().waveId + 1, ErrCode::tower_layerNum);
    endFight(call.record, towerGate);
    for (const sm_waves& wave : waves)
        if (wave.waveId >= layer && wave.waveId < reached) grant(call.record, wave.rewards);
    layer = reached;
    count(call.record, Counted::Monsters, std::max(call.arg(1), 0));
    count(call.record, Counted::Bosses, std::max(call.arg(2), 0));
    return {{"store", "gold", "cash", "task"}};
}

using Skills = OrderedMap<int, int>; // by their place on offer

static Skills skillsFrom(const Call& call, std::size_t index) {
    constexpr int places = 6;
    const auto skills = call.arg<Skills>(index);
    for (const auto& [place, skill] : skills)
        require(place >= 0 && place < places && GameConfigData::Ins().Skills().find(skill), ErrCode::paras_err);
    return skills;
}

// The client draws the skills on offer; the server keeps them.
static void keepSkills(Call& call, std::size_t first) {
    Ins_TowerGateInfo& tower = call.player.gates.TowerGate;
    tower.skill_zhudong = skillsFrom(call, first);
    tower.skill_beidong = skillsFrom(call, first + 1);
    tower.skill_zhudong_lockState = call.arg<Skills>(first + 2);
    tower.skill_beidong_lockState = call.arg<Skills>(first + 3);
}

// The first set is a gift. Later ones are free some times a day, then they cost something.
static Answer refreshSkills(Call& call) {
    const sm_globalsettings& settings = GameConfigData::Ins().globalsettings();
    Ins_TowerGateInfo& tower = call.player.gates.TowerGate;
    if (!tower.skill_zhudong.empty() || !tower.skill_beidong.empty()) {
        if (call.arg<bool>(0)) {
            require(tower.RefreshSkillTimes < settings.tower_daily_refreshChanceNum, ErrCode::tower_refreshNo);
        } else {
            pay(call.record, towerSkillsPrice());
        }
        ++tower.RefreshSkillTimes;
    }
    keepSkills(call, 1);
    return {{"task"}};
}

static Answer lockSkills(Call& call) {
    keepSkills(call, 0);
    return {};
}

void addTowerCommands(Commands& commands) {
    commands[CmdCode::fight_gateChallengeRewards] = settleClimb;
    commands[CmdCode::fight_tower_RefreshSkills] = refreshSkills;
    commands[CmdCode::fight_tower_ChangeTowerGateSkillLock] = lockSkills;
}

}
