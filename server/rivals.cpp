#include "server/rivals.h"

#include "config/rows/equipment.h"
#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "server/belongings.h"
#include "server/progress.h"

namespace StandIn {

namespace {

struct Career {
    const char* name;
    int hero, stages;
    double bossDamage;
};

constexpr Career careers[] = {{"今晚不加班", 601, 14, 860000}, {"灯火阑珊", 101, 13, 640000},
    {"猴年马月", 201, 11, 480000}, {"狐说八道", 301, 10, 350000}, {"扫地僧的扫把", 401, 9, 260000},
    {"龙虾不是龙", 701, 8, 190000}, {"书读百遍", 501, 7, 130000}, {"别打脸", 601, 6, 90000},
    {"路过的包子", 401, 4, 60000}, {"我先溜了", 201, 3, 35000}, {"新手上路", 101, 2, 15000}, {"手滑了", 301, 1, 6000}};

}

// One more piece with every second stage, and a better quality with every fifth.
static void dress(PlayerRecord& record, int stages) {
    Info_Store& store = record.player.store;
    for (const sm_item& item : GameConfigData::Ins().Item()) {
        if (EnumItemType(item.itemType) != EnumItemType::Equip) continue;
        Ins_Equip piece;
        piece.typeId = item.typeId;
        const auto place = E_EquipPositionNew(piece.posId());
        const bool fits = piece.Mo() && piece.Mo()->qual == 1 + stages / 5 && piece.posId() <= (stages + 1) / 2;
        if (!fits || store.equipLocation.contains(place)) continue;
        const int uid = std::stoi(grant(record, {ItemVo(item.typeId, 1)}).reward_equip.at(0));
        store.equip[uid].level = (stages + 1) / 2;
        store.equipLocation[place] = uid;
    }
}

static Rival live(const Career& career, int number) {
    PlayerRecord record;
    Player& player = record.player;
    player.uid = "rival-" + std::to_string(number);
    player.baseInfo.name = career.name;
    player.baseInfo.shortId = std::to_string(20260000 + number);
    player.baseInfo.level = 1 + career.stages / 2;
    player.heros.Dic[career.hero] = {career.hero, 1, 0};
    player.heros.CurrentHeroId = career.hero;
    if (const sm_hero* hero = GameConfigData::GetheroMo(career.hero)) player.baseInfo.headImg = hero->headImg;
    const int first = GameConfigData::Ins().globalsettings().FirstGateId;
    player.gates.GateList[first].GateId = first;
    passStages(record, career.stages);
    player.gates.evolveMaxId_left = career.stages;
    dress(record, career.stages);
    reachMilestones(record, number);
    return {record, career.bossDamage};
}

const std::vector<Rival>& rivals() {
    static const std::vector<Rival> all = [] {
        std::vector<Rival> made;
        for (const Career& career : careers) made.push_back(live(career, int(made.size()) + 1));
        return made;
    }();
    return all;
}

}
