#include "server/rivals.h"

#include "config/equipment.h"
#include "config/heroes.h"
#include "config/store.h"
#include "server/belongings.h"

namespace {

struct Sketch {
    const char* name;
    int heroId, level;
    int suit, quality; // of all six pieces
    double bossDamage;
};

}

static constexpr Sketch sketches[] = {{"今晚不加班", 605, 38, 3, 4, 860000}, {"灯火阑珊", 105, 35, 2, 4, 640000},
    {"猴年马月", 204, 31, 1, 4, 480000}, {"狐说八道", 304, 28, 3, 3, 350000}, {"扫地僧的扫把", 403, 25, 2, 3, 260000},
    {"龙虾不是龙", 702, 22, 1, 3, 190000}, {"书读百遍", 502, 19, 3, 2, 130000}, {"别打脸", 602, 16, 2, 2, 90000},
    {"路过的包子", 401, 13, 1, 2, 60000}, {"我先溜了", 201, 10, 3, 1, 35000}, {"新手上路", 101, 7, 2, 1, 15000},
    {"手滑了", 301, 5, 1, 1, 6000}};

// With other tables than the sample's, a rival has what these know of.
static Rival makeRival(const Sketch& sketch, int number) {
    Rival rival{{}, sketch.bossDamage};
    Player& player = rival.record.player;
    player.uid = "rival-" + std::to_string(number);
    player.baseInfo.name = sketch.name;
    player.baseInfo.shortId = std::to_string(20'480'000 + 7919 * number);
    player.baseInfo.level = sketch.level;
    if (const sm_hero* hero = GameConfigData::GetheroMo(sketch.heroId)) {
        player.heros.Dic[hero->id] = {hero->id, true, 0};
        player.heros.CurrentHeroId = hero->id;
        player.baseInfo.headImg = hero->headImg;
    }
    for (const sm_equip& piece : GameConfigData::Ins().Equip())
        if (piece.suitId == sketch.suit && piece.qual == sketch.quality) grant(rival.record, {ItemVo(piece.typeId, 1)});
    for (const auto& [uid, piece] : player.store.equip)
        player.store.equipLocation[E_EquipPositionNew(piece.posId())] = uid;
    return rival;
}

std::vector<Rival> rivals() {
    std::vector<Rival> all;
    for (const Sketch& sketch : sketches) all.push_back(makeRival(sketch, int(all.size()) + 1));
    return all;
}
