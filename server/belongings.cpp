#include "server/belongings.h"

#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/rows/treasures.h"
#include "config/store.h"
#include "engine/chance.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

void Won::add(const Won& more) {
    reward.insert(reward.end(), more.reward.begin(), more.reward.end());
    reward_Gem.insert(reward_Gem.end(), more.reward_Gem.begin(), more.reward_Gem.end());
    reward_equip.insert(reward_equip.end(), more.reward_equip.begin(), more.reward_equip.end());
}

int newUid(PlayerRecord& record) { return ++record.lastUid; }

void settleStamina(Player& player) {
    const int each = GameConfigData::Ins().globalsettings().tili_RecoverTS, now = serverNow();
    const int begun = each ? (now - player.baseInfo.tili_ts) % each : 0; // the next point is already on its way
    player.baseInfo.tili = player.CurTili();
    player.baseInfo.tili_ts = now - std::max(begun, 0);
}

void restStamina(Player& player, std::int64_t left) {
    int& stamina = player.baseInfo.tili;
    const int before = std::max(stamina, player.TiliAt(left));
    settleStamina(player);
    stamina = std::max(before, std::min(stamina, player.GetTili_RecoverrMax()));
}

static void addItem(Player& player, int type, int count) {
    const sm_item* row = GameConfigData::GetitemMo(type);
    const int most = row && row->pileNum > 0 ? row->pileNum : 9999;
    int& owned = player.store.items[type];
    owned = std::min(owned + count, most);
}

// Levels bring their rewards at once; the client celebrates them by their numbers.
static void addExperience(PlayerRecord& record, int amount) {
    Info_UserBase& base = record.player.baseInfo;
    Info_PrivateState& state = record.player.privateState;
    const int before = base.level;
    base.xp += amount;
    const int last = GameConfigData::Ins().globalsettings().Game_MaxPlayerLevel;
    while (base.xp >= base.maxXp) {
        const sm_player_level* next = base.level < last ? GameConfigData::Getplayer_levelMo(base.level + 1) : nullptr;
        if (!next) {
            base.xp = base.maxXp; // nothing more is gathered at the last level
            break;
        }
        base.xp -= base.maxXp;
        base.maxXp = int(next->xp_need);
        ++base.level;
        grant(record, next->reward);
    }
    if (base.level == before) return;
    if (!state.oldLevel) state.oldLevel = before;
    state.upLevel = base.level;
}

static void addPiece(PlayerRecord& record, int type, Won& won) {
    const sm_equip* row = GameConfigData::GetequipMo(type);
    if (!row) return;
    const int uid = newUid(record);
    Ins_Equip& piece = record.player.store.equip[uid];
    piece.uid = std::to_string(uid);
    piece.typeId = type;
    piece.count = piece.level = piece.isNew = 1;
    piece.qual = row->qual;
    openGemSlots(piece);
    won.reward_equip.push_back(piece.uid);
}

int rollPredicate(int gemType, int except) {
    const sm_gem* row = GameConfigData::GetgemMo(gemType);
    if (!row || row->isfixed_predicateId) return row ? row->predicateId : 0;
    std::vector<int> possible;
    for (const sm_predicate& attribute : GameConfigData::Ins().Predicate())
        if (attribute.attachTarget == "gem" && attribute.qual == row->qual && attribute.id != except &&
            std::ranges::count(attribute.AllowedPositions(), row->position))
            possible.push_back(attribute.id);
    return possible.empty() ? row->predicateId : Chance::oneOf(possible);
}

static void addGem(PlayerRecord& record, int type, Won& won) {
    if (!GameConfigData::GetgemMo(type)) return;
    const int uid = newUid(record);
    Ins_Gem& gem = record.player.store.gemStore[uid];
    gem.uid = std::to_string(uid);
    gem.typeId = type;
    gem.count = gem.isNew = 1;
    gem.predicateId = rollPredicate(type);
    won.reward_Gem.push_back(gem.uid);
}

// The first one is the treasure itself. Later ones are kept until they make its next star; at the last star they turn
// to gold, and only that is told.
static void addTreasure(PlayerRecord& record, const ItemVo& item, Won& won) {
    const int type = item.typeId;
    int count = item.count;
    const sm_fabao* first = sm_fabao::getFaBaoMoByTypeId(type);
    if (!first) return;
    Info_Store& store = record.player.store;
    if (!store.fabao_star.contains(first->type)) {
        Ins_FaBao& treasure = store.fabao_star[first->type];
        treasure.type = first->type;
        treasure.typeId = type;
        treasure.star = treasure.count = 1;
        --count;
    }
    Ins_FaBao& treasure = *store.fabao_star.find(first->type);
    while (count > 0) {
        const bool isLast =
            !GameConfigData::Ins().Fabao().find(std::to_string(first->type) + "-" + std::to_string(treasure.star + 1));
        if (isLast) break;
        addItem(record.player, type, 1);
        --count;
        const auto cost = treasure.upgradeCost();
        if (!cost || store.GetItemNum(type) < cost->count) continue;
        pay(record, *cost);
        ++treasure.star;
    }
    if (count < item.count) won.reward.push_back(ItemVo(type, item.count - count).ToString());
    const sm_fabao* row = treasure.Mo();
    for (; count > 0; --count) won.add(grant(record, row ? std::string_view(row->convert_golds) : ""));
}

// A card brings its hero; a second one turns into the tokens that the hero would have cost.
static void useRoleCard(Player& player, int card, int count) {
    for (const sm_hero& hero : GameConfigData::Ins().Hero()) {
        if (hero.roleCard != card) continue;
        for (auto& [id, owned] : player.heros.Dic) {
            const sm_hero* row = owned.Mo();
            if (!row || row->typeID != hero.typeID || owned.isUnlock) continue;
            owned.isUnlock = owned.isNewHeadImgTip = 1;
            player.heros.roleCardUnlockHeroList.push_back(id);
            --count;
        }
        for (const ItemVo& tokens : ItemVo::ParsItemContentStr(hero.heroDebris_need))
            if (count > 0) addItem(player, tokens.typeId, tokens.count * count);
        break;
    }
}

Won grant(PlayerRecord& record, const std::vector<ItemVo>& items) {
    Won won;
    Info_UserBase& base = record.player.baseInfo;
    for (const ItemVo& item : items) {
        const EnumItemType kind = item.ItemType();
        if (item.count < 1) continue;
        if (kind == EnumItemType::Equip || kind == EnumItemType::Gem) {
            for (int i = 0; i < item.count; ++i)
                (kind == EnumItemType::Gem ? addGem : addPiece)(record, item.typeId, won);
            continue;
        }
        switch (kind) {
        case EnumItemType::Gold:
            base.gold += item.count;
            break;
        case EnumItemType::Cash:
            base.cash += item.count;
            break;
        case EnumItemType::Tili:
            settleStamina(record.player);
            base.tili += item.count;
            break;
        case EnumItemType::Exp:
            addExperience(record, item.count);
            break;
        case EnumItemType::FaBao:
            addTreasure(record, item, won);
            continue;
        case EnumItemType::RoleCard:
            useRoleCard(record.player, item.typeId, item.count);
            break;
        default:
            addItem(record.player, item.typeId, item.count);
        }
        won.reward.push_back(item.ToString());
    }
    return won;
}

Won grant(PlayerRecord& record, std::string_view items) { return grant(record, ItemVo::ParsItemContentStr_zip(items)); }

void pay(PlayerRecord& record, const ItemVo& price) {
    Info_UserBase& base = record.player.baseInfo;
    const auto takeFrom = [&](int& owned, int code) {
        require(owned >= price.count, code);
        owned -= price.count;
    };
    if (price.count < 1) return;
    switch (price.typeId) {
    case int(EnumItemType::Gold):
        return takeFrom(base.gold, ErrCode::notenough_gold_msg);
    case int(EnumItemType::Cash):
        return takeFrom(base.cash, ErrCode::notenough_cash_msg);
    case int(EnumItemType::Tili):
        settleStamina(record.player);
        takeFrom(base.tili, ErrCode::notenough_tili);
        return count(record, Counted::StaminaSpent, price.count);
    }
    Info_Store& store = record.player.store;
    require(store.GetItemNum(price.typeId) >= price.count, ErrCode::notenough_item);
    if (!(store.items[price.typeId] -= price.count)) store.items.erase(price.typeId);
}

}
