// The commands of heroes, of the evolve path and of the seals on skills.

#include "config/rows/heroes.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "server/belongings.h"
#include "server/progress.h"

namespace StandIn {

static Ins_Hero& heroOf(Player& player, int id) {
    Ins_Hero* hero = player.heros.Dic.find(id);
    require(hero && hero->Mo(), ErrCode::paras_err);
    return *hero;
}

static Answer switchHero(Call& call) {
    require(heroOf(call.player, call.arg(0)).isUnlock, ErrCode::ope_err);
    call.player.heros.CurrentHeroId = call.arg(0);
    return {};
}

static void payTokens(PlayerRecord& record, const sm_hero& row) {
    for (const ItemVo& price : ItemVo::ParsItemContentStr(row.heroDebris_need)) pay(record, price);
}

static Answer grown(int heroId) { return {{"heros", "store", "skillUnlockRecord"}, JsonObject{{"newHeroId", heroId}}}; }

static Answer unlockHero(Call& call) {
    Ins_Hero& hero = heroOf(call.player, call.arg(0));
    require(!hero.isUnlock, ErrCode::ope_err);
    payTokens(call.record, *hero.Mo());
    hero.isUnlock = hero.isNewHeadImgTip = 1;
    return grown(hero.Id);
}

// Each star is a row, and so an id, of its own. It costs what the row of the next star says.
static Answer addStar(Call& call) {
    const Ins_Hero hero = heroOf(call.player, call.arg(0));
    require(hero.isUnlock, ErrCode::ope_err);
    for (const sm_hero& next : GameConfigData::Ins().Hero()) {
        if (next.typeID != hero.Mo()->typeID || next.starLv != hero.Mo()->starLv + 1) continue;
        payTokens(call.record, next);
        Info_Heros& heroes = call.player.heros;
        heroes.Dic.erase(hero.Id);
        heroes.Dic[next.id] = {next.id, 1, hero.isNewHeadImgTip};
        if (heroes.CurrentHeroId == hero.Id) heroes.CurrentHeroId = next.id;
        return grown(next.id);
    }
    throw Refusal{ErrCode::ope_err};
}

static Answer heroShown(Call& call) {
    std::erase(call.player.heros.roleCardUnlockHeroList, call.arg(0));
    return {};
}

// The main path (1) takes gold, the side path (2) spirit stones; both go step by step.
static Answer evolve(Call& call) {
    const bool isMain = call.arg(0) == 1;
    Info_Gates& gates = call.player.gates;
    int& reached = isMain ? gates.evolveMaxId_left : gates.evolveMaxId_right;
    require(call.arg(1) == reached + 1, ErrCode::ope_err);
    for (const sm_evolve& step : GameConfigData::Ins().Evolve()) {
        if ((isMain ? step.typeId : step.specificEvolveId) != call.arg(1)) continue;
        require(call.player.baseInfo.level >= step.level, ErrCode::user_levelnotenough_msg);
        if (isMain)
            pay(call.record, {int(EnumItemType::Gold), step.needGold_unlock});
        else
            for (const ItemVo& price : ItemVo::ParsItemContentStr(step.specificEvolveCost)) pay(call.record, price);
        ++reached;
        count(call.record, Counted::EvolveSteps);
        return {{"gold", "items", "evolveMaxId_left", "evolveMaxId_right", "task"}};
    }
    throw Refusal{ErrCode::err_const_no};
}

// A sealed skill is no longer offered in fights. Seals are limited by their slots.
static Answer sealSkill(Call& call) {
    Info_PrivateState& state = call.player.privateState;
    const int type = call.arg(0);
    if (!std::erase(state.skillReLocked, type)) {
        if (int(state.skillReLocked.size()) >= state.skillLockerNumber)
            throw Refusal{ErrCode::ope_err, "封印点数不足，请先增加封印"};
        state.skillReLocked.push_back(type);
    }
    return {{"task", "privateState", "funUnlockRecord", "funUnlockRecord_2"}};
}

static Answer buySeal(Call& call) {
    int& slots = call.player.privateState.skillLockerNumber;
    const TextCell& prices = GameConfigData::Ins().globalsettings().Skill_LockBtn_BuyCount_Cost;
    for (const auto& [number, cash] : StrParser::Parser(prices).ColonIntTuplesSeperatedWithComma()) {
        if (number <= slots) continue;
        require(number == call.arg(0), ErrCode::ope_err);
        pay(call.record, {int(EnumItemType::Cash), cash});
        slots = number;
        return {};
    }
    throw Refusal{ErrCode::ope_err};
}

void addGrowthCommands(Commands& commands) {
    commands[CmdCode::hero_switch] = switchHero;
    commands[CmdCode::hero_unlock] = unlockHero;
    commands[CmdCode::hero_strengthenStar] = addStar;
    commands[CmdCode::hero_resetUnlockHero] = heroShown;
    commands[CmdCode::fight_evolveUnlock] = evolve;
    commands[CmdCode::fight_SkillLock] = sealSkill;
    commands[CmdCode::fight_BuySkillLockerCount] = buySeal;
}

}
