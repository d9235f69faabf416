#include "server/commands/shop.h"

#include "config/rows/equipment.h"
#include "config/rows/gates.h"
#include "config/rows/items.h"
#include "config/rows/passes.h"
#include "config/rows/shops.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "engine/chance.h"
#include "player/rules/activity_rules.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

constexpr int freeOffer = 1;

static ItemVo cash(int count) { return {int(EnumItemType::Cash), count}; }

void dealDailyOffers(Info_PrivateState& state) {
    constexpr std::size_t places = 6;
    std::vector<const sm_shop_daily*> rest;
    state.dailyShopRandItems.clear();
    for (const sm_shop_daily& offer : GameConfigData::Ins().Shop_Daily())
        if (offer.type == freeOffer)
            state.dailyShopRandItems.push_back(offer.typeId);
        else if (offer.per > 0)
            rest.push_back(&offer);
    while (state.dailyShopRandItems.size() < places && !rest.empty()) {
        int weight = 0;
        for (const sm_shop_daily* offer : rest) weight += offer->per;
        int drawn = Chance::range(0, weight);
        const auto chosen = std::ranges::find_if(rest, [&](const auto* offer) { return (drawn -= offer->per) < 0; });
        state.dailyShopRandItems.push_back((*chosen)->typeId);
        rest.erase(chosen);
    }
}

static Won buyPack(Call& call, int id, int) {
    Info_PrivateState& state = call.player.privateState;
    const sm_shop_gategift* pack = GameConfigData::Getshop_gategiftMo(id);
    const sm_gate* gate = GameConfigData::GetgateMo(id);
    require(pack, ErrCode::paras_err);
    require(!gate || gate->gateNum <= call.player.gates.maxPassGateNumId(), ErrCode::ope_err);
    require(!contains(state.gateGiftReceived, id), ErrCode::user_shop_NotRepeatBuy);
    pay(call.record, cash(pack->price));
    state.gateGiftReceived.push_back(id);
    return grant(call.record, pack->reward);
}

// The free offer is given once for nothing, then for adverts with pauses between them.
static void takeFreeOffer(Info_PrivateState& state, const sm_shop_daily& offer) {
    if (!contains(state.dailyShopReceived, offer.typeId)) return state.dailyShopReceived.push_back(offer.typeId);
    require(state.dailyShop_GuangGaoNum < offer.num, ErrCode::user_shop_GuanggaoFreeNumLimit);
    require(serverNow() - state.dailyShop_GuangGaoTs >= offer.downTs, ErrCode::user_shop_DownTsLimit);
    ++state.dailyShop_GuangGaoNum;
    state.dailyShop_GuangGaoTs = serverNow();
}

static Won buyDailyOffer(Call& call, int id, int) {
    Info_PrivateState& state = call.player.privateState;
    const sm_shop_daily* offer = GameConfigData::Getshop_dailyMo(id);
    require(offer && contains(state.dailyShopRandItems, id), ErrCode::user_shop_activeExpire);
    if (offer->type == freeOffer) {
        takeFreeOffer(state, *offer);
    } else {
        require(!contains(state.dailyShopReceived, id), ErrCode::user_shop_NotRepeatBuy);
        pay(call.record, {offer->costType - 1, offer->costNum}); // 1 is free, gold and yuanbao follow
        state.dailyShopReceived.push_back(id);
    }
    count(call.record, Counted::DailyOffers);
    return grant(call.record, offer->reward);
}

// One line of the odds, "quality,percent" or "quality,rarity,percent", among those of at least a quality.
static std::vector<float> drawLine(const TextCell& odds, int leastQuality) {
    std::vector<std::vector<float>> lines;
    float all = 0;
    for (const std::string_view text : StrParser::Split(odds, ';')) {
        std::vector<float> line = StrParser::Explode<float>(text, ',');
        if (line.size() < 2 || int(line[0]) < leastQuality) continue;
        all += line.back();
        lines.push_back(std::move(line));
    }
    require(!lines.empty(), ErrCode::err_const_no);
    float drawn = Chance::range(0.f, all);
    for (const auto& line : lines)
        if ((drawn -= line.back()) < 0) return line;
    return lines.back();
}

// "every,quality": every so many draws one of at least this quality is sure. `draws` counts this one too.
static int sureQuality(const TextCell& promise, int draws) {
    const auto [every, quality] = Deconstruct<2>(StrParser::Parser(promise).CommaInt());
    return every > 0 && draws % every == 0 ? quality : 0;
}

static int anyOf(const std::vector<int>& types) {
    require(!types.empty(), ErrCode::err_const_no);
    return Chance::oneOf(types);
}

static int anyGem(int quality) {
    std::vector<int> types;
    for (const sm_gem& gem : GameConfigData::Ins().Gem())
        if (gem.qual == quality) types.push_back(gem.typeId);
    return anyOf(types);
}

static int anyPiece(int quality, int mostRarity, int leastRarity = 1) {
    std::vector<int> types;
    for (const sm_equip& piece : GameConfigData::Ins().Equip())
        if (piece.qual == quality && piece.rarity >= leastRarity && piece.rarity <= mostRarity)
            types.push_back(piece.typeId);
    return anyOf(types);
}

// Supplies and armament say how rare a piece is; where the game has none that rare, it is the rarest there is.
static Won drawPiece(Call& call, const TextCell& odds, int sure, bool isRarest = false) {
    const std::vector<float> line = drawLine(odds, sure);
    int rarest = 1;
    for (const sm_equip& piece : GameConfigData::Ins().Equip())
        if (piece.qual == int(line[0])) rarest = std::max(rarest, piece.rarity);
    const int rarity = line.size() > 2 && !isRarest ? std::min(int(line[1]), rarest) : rarest;
    return grant(call.record, {{anyPiece(int(line[0]), rarity, rarity), 1}});
}

// Each kind of limited draw has its own limit for a day.
static int countDraw(PlayerRecord& record, int section, int id, int limit) {
    const int key = section * 1000 + id;
    require(record.drawsToday.get(key) < limit, ErrCode::user_shop_LimitNum);
    ++record.drawsToday[key];
    return ++record.draws[key];
}

static Won drawArmament(Call& call, int id, int number) {
    const sm_shop_junbei* pool = GameConfigData::Getshop_junbeiMo(id);
    require(pool && (number == 1 || number == 10), ErrCode::paras_err);
    require(isOn(*pool, serverNow()), ErrCode::user_shop_activeExpire);
    const auto [key, keys] = Deconstruct<2>(StrParser::Parser(pool->cost_item).CommaInt());
    const bool hasKeys = call.player.store.GetItemNum(key) >= keys * number;
    pay(call.record, hasKeys ? ItemVo(key, keys * number) : cash(number == 1 ? pool->cost_one : pool->cost_ten));
    Won won;
    for (int i = 0; i < number; ++i) {
        const int draws = countDraw(call.record, 3, id, pool->limitNum);
        const int rarest = sureQuality(pool->bichu_2, draws); // the second promise is of the rarest kind
        won.add(drawPiece(call, pool->percent, std::max(sureQuality(pool->bichu_1, draws), rarest), rarest));
    }
    count(call.record, Counted::Boxes, number);
    return won;
}

static Won openSupplies(Call& call, int id, int) {
    const sm_shop_supply* box = GameConfigData::Getshop_supplyMo(id);
    require(box, ErrCode::paras_err);
    const auto [key, keys] = Deconstruct<2>(StrParser::Parser(box->cost).CommaInt());
    pay(call.record, {key, keys});
    const int draws = countDraw(call.record, 4, id, box->limitNum);
    Won won = grant(call.record, {{int(EnumItemType::Gold), box->gold}});
    won.add(drawPiece(call, box->percent, sureQuality(box->bichu, draws)));
    count(call.record, Counted::Boxes);
    return won;
}

static Won buyGold(Call& call, int id, int number) {
    Info_PrivateState& state = call.player.privateState;
    const sm_shop_gold* offer = GameConfigData::Getshop_goldMo(id);
    require(offer, ErrCode::paras_err);
    if (number) {
        pay(call.record, cash(offer->price));
    } else if (std::ranges::count(state.goldShopReceived, id) >= offer->freeNum) {
        require(id == 1 && state.goldShop_GuangGaoNum < offer->guanggaoNum, ErrCode::user_shop_GuanggaoFreeNumLimit);
        require(serverNow() - state.goldShop_CoolDownTs_1 >= offer->downTs, ErrCode::user_shop_DownTsLimit);
        ++state.goldShop_GuangGaoNum;
        state.goldShop_CoolDownTs_1 = serverNow();
    }
    state.goldShopReceived.push_back(id);
    return grant(call.record, offer->reward);
}

struct BoxState {
    int& draws;
    std::int64_t& lastFree;
};

static BoxState stateOf(Info_PrivateState& state, int type) {
    switch (type) {
    case 1:
        return {state.buyNum_ShopBoxCommon, state.lastFreeGetTs_ShopBoxCommon};
    case 2:
        return {state.buyNum_ShopBoxBright, state.lastFreeGetTs_ShopBoxBright};
    case 3:
        return {state.buyNum_ShopBoxCommon_equip, state.lastFreeGetTs_ShopBoxCommon_equip};
    default:
        return {state.buyNum_ShopBoxBright_equip, state.lastFreeGetTs_ShopBoxBright_equip};
    }
}

// Keys open a box before yuanbao do. Types 1 and 2 hold gems, 3 plain equipment, 4 also the rarest.
static Won openBox(Call& call, int id, int number) {
    const sm_shop_box* box = GameConfigData::Getshop_boxMo(id);
    require(box, ErrCode::paras_err);
    const auto [draws, lastFree] = stateOf(call.player.privateState, box->type);
    const auto [key, keys] = Deconstruct<2>(StrParser::Parser(box->cost_one_yaoshi).CommaInt());
    if (!number) {
        require(serverNow() - lastFree > std::int64_t(box->freeDownTs) * daySeconds, ErrCode::user_shop_DownTsLimit);
        lastFree = serverNow();
    } else {
        const bool hasKeys = call.player.store.GetItemNum(key) >= keys * number;
        pay(call.record, hasKeys ? ItemVo(key, keys * number) : cash(number == 1 ? box->cost_one : box->cost_ten));
    }
    Won won;
    for (int left = std::max(number, 1); left; --left) {
        const int quality = int(drawLine(box->percent, sureQuality(box->bichu1, ++draws))[0]);
        won.add(grant(call.record, {{box->type < 3 ? anyGem(quality) : anyPiece(quality, box->type == 3 ? 1 : 2), 1}}));
    }
    count(call.record, Counted::Boxes, std::max(number, 1));
    return won;
}

// Yuanbao and month cards cost money, which no command can pay.
static Won refuseWithoutPayment(Call&, int, int) { throw Refusal{ErrCode::paras_err}; }

static Answer buyGift(Call& call) {
    using Section = Won (*)(Call&, int id, int number);
    static constexpr Section sections[]{buyPack, buyDailyOffer, drawArmament, openSupplies, refuseWithoutPayment,
        buyGold, openBox, refuseWithoutPayment, openBox}; // from 1 on
    const int section = call.arg(0), number = call.arg(2);
    require(section >= 1 && section <= int(std::size(sections)), ErrCode::paras_err);
    require(number == 0 || number == 1 || number == 10, ErrCode::paras_err);
    const Won won = sections[section - 1](call, call.arg(1), number);
    return {{"gold", "cash", "tili", "tili_ts", "privateState", "store", "heros", "task"}, toJson(won)};
}

static Answer lookAtPack(Call& call) {
    require(GameConfigData::Getshop_gategiftMo(call.arg(0)), ErrCode::paras_err);
    call.player.privateState.shop_gateGift_showGateId = call.arg(0);
    return {};
}

// The little yuanbao shop: each of its goods so many times a day.
static Answer buyFromMall(Call& call) {
    std::vector<int>& bought = call.player.privateState.YuanbaoBuy_RewardRecord;
    const sm_activity_cashmall* offer = GameConfigData::Getactivity_cashmallMo(call.arg(0));
    require(offer, ErrCode::paras_err);
    require(std::ranges::count(bought, offer->typeId) < offer->limitNum, ErrCode::user_shop_LimitNum);
    const auto [currency, price] = Deconstruct<2>(StrParser::Parser(offer->cost).CommaInt());
    pay(call.record, {currency, price});
    bought.push_back(offer->typeId);
    return {{"gold", "cash", "tili", "tili_ts", "store"}, toJson(grant(call.record, offer->reward))};
}

void addShopCommands(Commands& commands) {
    commands[CmdCode::shop_BuyGift] = buyGift;
    commands[CmdCode::shop_GateGift_ShowGateId] = lookAtPack;
    commands[CmdCode::active_YanBaoBuyItemActive_drawReward] = buyFromMall;
}

}
