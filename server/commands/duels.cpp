#include "config/rows/heroes.h"
#include "config/rows/treasures.h"
#include "config/store.h"
#include "server/command.h"

namespace StandIn {

// The opponents of duels are the server's own rivals, whom each player meets in turn. A rival is a hidden hero; its
// skills come from a treasure without a category, which no player sees, worn with as many stars as the rival's number.

static std::vector<const sm_hero*> rivalHeroes() {
    std::vector<const sm_hero*> heroes;
    for (const sm_hero& hero : GameConfigData::Ins().Hero())
        if (hero.is_hide) heroes.push_back(&hero);
    return heroes;
}

static void arm(Info_Store& store, int number) {
    for (const sm_fabao& row : GameConfigData::Ins().Fabao()) {
        if (Enum_FaBaoCategory(row.category) != Enum_FaBaoCategory::None || row.star != number) continue;
        Ins_FaBao& treasure = store.fabao_star[row.type];
        treasure.typeId = row.typeId;
        treasure.type = row.type;
        treasure.star = row.star;
        treasure.count = 1;
        store.fabao_equip_zhudong[int(store.fabao_star.size())] = row.type;
    }
}

static Answer nextRival(Call& call) {
    const auto heroes = rivalHeroes();
    require(!heroes.empty(), ErrCode::ope_err);
    const int turn = call.record.duels++ % int(heroes.size());
    const sm_hero& hero = *heroes[std::size_t(turn)];
    Player rival;
    rival.uid = "rival-" + std::to_string(hero.id);
    rival.zoneid = call.player.zoneid;
    rival.baseInfo.name = hero.name;
    rival.baseInfo.headImg = hero.headImg;
    rival.baseInfo.level = 1;
    rival.heros.CurrentHeroId = hero.id;
    rival.heros.Dic[hero.id] = {.Id = hero.id, .isUnlock = 1};
    arm(rival.store, turn + 1);
    return {{}, toJson(rival)};
}

void addDuelCommands(Commands& commands) { commands[CmdCode::fight_PvP_GetPlayerData] = nextRival; }

}
