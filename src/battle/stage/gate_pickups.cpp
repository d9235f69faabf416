#include "battle/stage/battle_event_acceptor.h"
#include "battle/stage/battle_screen.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/strength/affix.h"
#include "battle/world/stage_requests.h"
#include "battle/world/stage_seed.h"
#include "config/rows/battle_items.h"
#include "config/rows/gates.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "engine/chance.h"
#include "engine/world/numbers.h"
#include "shell/settings/const.h"

// What the hero collects: experience, gold, and what lies on the ground.

using enum E_PredicateActionType;

static void logExp(const std::string& text) {
    if (Config_Debug::ShowExpChangeInfo) LogHelper::Log(text);
}

static const sm_gate_levelexp* levelRow(int level) {
    const sm_gate_levelexp* row = GameConfigData::Getgate_levelexpMo(level);
    if (!row) LogHelper::LogError("英雄升级经验数据未找到!!!");
    return row;
}

void GateManager::levelUp() {
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    ++fighter.CurrLevel;
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        if (affix.action == recoverHPOnLevelUP)
            BattleEventAcceptor::ReceiveECSEvent(
                eBattleEventType::Hp, truncated(affix.f1() * fighter.hpMax()), fighter.PlayerId());
        if (affix.action != extraBulletNum || Chance::range(0, 100) >= affix.i2()) return;
        const auto& steps = Affix::ids(affix.row.actionParam3);
        if (steps.size() >= 2) affix.ins.effectedTimes = std::min(affix.ins.effectedTimes + steps[0], steps[1]);
    });
}

void GateManager::AddExp(std::int64_t num, bool isRecursion) {
    if (!startFight() || m_GateBattlingInfo->IsTowerGate()) return void(isDealingEXp = false);
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    const ECSAttrBuffInfo more = fighter.fullBuff() + PredicateAndBuffExtensions::Buffs(fighter.PredicateInss);
    const int bonus = isRecursion ? 0 : truncated(more.mulGainExp * float(num));
    const std::int64_t gain = num + bonus;
    logExp("当前经验" + std::to_string(fighter.ExpNum) + ", 获得经验" + std::to_string(gain) + "(含经验加成" +
        std::to_string(bonus) + "). ");

    const sm_gate_levelexp* row = levelRow(fighter.CurrLevel);
    if (row && row->level >= 99) {
        logExp("等级已达上限: " + std::to_string(fighter.CurrLevel));
        takeExpAgain();
    } else {
        gainExp(gain, row);
    }
    logExp("函数结尾经验值: " + std::to_string(fighter.ExpNum) + ". ");
    pushHero();
}

void GateManager::takeExpAgain() {
    isDealingEXp = false;
    logExp("恢复拾取经验处理逻辑");
}

// Each level that is gained asks for one skill; experience waits until the last one is chosen.
void GateManager::gainExp(std::int64_t gain, const sm_gate_levelexp* row) {
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    int levels = 0;
    while (row && gain > 0 && fighter.ExpNum + gain >= row->requiredExp) {
        gain -= row->requiredExp - fighter.ExpNum;
        fighter.ExpNum = row->requiredExp;
        levelUp();
        ++levels;
        logExp("升级(" + std::to_string(fighter.CurrLevel) + ")结算后经验值: " + std::to_string(fighter.ExpNum) + ". ");
        row = levelRow(fighter.CurrLevel);
    }
    fighter.ExpNum += gain;
    logExp("不升级结算后经验值: " + std::to_string(fighter.ExpNum) + ". ");

    if (!levels) {
        BattleScreen::Instance().IncreasesExp(gain);
        return takeExpAgain();
    }
    const auto left = std::make_shared<int>(levels);
    for (int i = 0; i < levels; ++i)
        BattleScreen::Instance().UpGradeExp(fighter.CurrLevel, [this, left] {
            if (--*left > 0) return logExp("拾取经验嵌套回调尚未结束");
            takeExpAgain();
        });
}

void GateManager::AddGold(std::int64_t num) {
    const auto amount = float(num);
    m_GateBattlingInfo->GoldNum += rounded(amount * m_GateBattlingInfo->fullBuff().mulGainGold + amount);
}

// What the last boss drops reaches the hero when the fight is won already. After the result nothing counts any more.
void GateManager::AddItem(int itemId, int num) {
    if (!startFight() && !isWaitingFor("LateWin")) return;
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    const auto keep = [&](int id, int count) { fighter.item_Cache.emplace_back(id, count); };
    if (itemId >= 1000) return keep(itemId, 1); // a piece of equipment
    switch (eDroppedItemType(itemId)) {
    case eDroppedItemType::Bomb:
        BattleScreen::Instance().BoomFlash();
        return eachAffix(fighter.PredicateInss, [](const Affix& affix) {
            if (affix.action == mulExpOnPickupMeatOrBoomb) ++affix.ins.innerCounter;
        });
    case eDroppedItemType::ChickenLeg:
        return eatChickenLeg(num);
    case eDroppedItemType::GoldBox:
        return BattleScreen::Instance().PickupNormalBox();
    case eDroppedItemType::SkillBox:
        return BattleScreen::Instance().PickupSkillBox();
    case eDroppedItemType::BlueprintBag: {
        const sm_battleBox* bag = GameConfigData::GetbattleBoxMo(itemId);
        for (int i = 0; i < num; ++i) {
            const int blueprint = bag ? bag->GetEquipBoxItem() : 0;
            blueprint ? keep(blueprint, 1) : LogHelper::LogWarning("the blueprint bag has drawn nothing");
        }
        return;
    }
    default:
        if (itemId < int(eDroppedItemType::WeaponBag) || itemId > int(eDroppedItemType::BootsBag)) keep(itemId, num);
    }
}

// Several legs at once heal like one, but each counts.
void GateManager::eatChickenLeg(int num) {
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    fighter.eatChikenlegsNum += num;
    const sm_battleItem* leg = GameConfigData::GetbattleItemMo(int(eDroppedItemType::ChickenLeg));
    const ECSAttrBuffInfo buff = fighter.fullBuff();
    const float base = fighter.hpMax() * float(leg ? leg->extends : 0) / 100;
    const float bonus = base * buff.mulEatFood + buff.addEatFood;
    const int heal = rounded(base + bonus);
    if (Config_Debug::ShowHeroHPMsg)
        LogHelper::Log("[鸡腿]玩家加血" + std::to_string(heal) + " (肉食恢复效果加成" + std::to_string(bonus) + ").");
    AddHp(float(heal));
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        if (affix.action == releaseSkillAfterEatMeat) fighter.releaseSkill(affix.i1(), "吃鸡腿后释放新技能");
        if (affix.action == mulRecoverHpAfterEatMeat || affix.action == mulSpeedAfterEatMeat) ++affix.ins.effectedTimes;
        if (affix.action == mulExpOnPickupMeatOrBoomb) ++affix.ins.innerCounter;
    });
}

using Weights = StrParser::IntPairs;

// Draws an id by its weight in percent; 0 when the weights do not reach the draw.
static int GetRandNum(const Weights& list) {
    ::Random chance;
    chance.state = GUtls::Instance().Random;
    const int roll = int(chance.below(100));
    GUtls::Instance().Random = chance.state;
    int sum = 0;
    for (const auto& [id, weight] : list)
        if ((sum += weight) >= roll) return id;
    return 0;
}

GoldBoxVo GateManager::GetFightGoldBoxOpen() {
    GoldBoxVo box;
    const sm_battleBox* row = GameConfigData::GetbattleBoxMo(int(eDroppedItemType::GoldBox));
    const sm_gate* gate = m_GateBattlingInfo->GateMo();
    if (!row || !gate) return box;
    const auto parts = StrParser::Split(row->extends, '|');
    const auto weights = [&](std::size_t part) -> const Weights& {
        return StrParser::Parser(part < parts.size() ? parts[part] : "").ColonIntTuplesSeperatedWithComma();
    };
    const auto prize = [&](int id) -> std::optional<GoldBujiVo> {
        const sm_battleItem* item = GameConfigData::Ins().Battleitem().find(id);
        if (!item) return {};
        return GoldBujiVo{item->typeId, item->name, item->icon, gate->goldBujiBox * item->extends, item->desc};
    };
    for (const auto& [id, weight] : weights(1))
        if (const auto shown = prize(id)) box.boxList.push_back(*shown);
    for (int left = std::max(1, GetRandNum(weights(0))); left > 0; --left) {
        const auto won = prize(GetRandNum(weights(1)));
        if (!won) {
            LogHelper::LogError("the gold box has drawn nothing");
            continue;
        }
        AddGold(won->goldNum);
        box.prizeList.push_back(*won);
    }
    return box;
}

float GateManager::curExpPercent() const {
    if (!startFight()) return 0;
    const GateBattlingInfo& fighter = *m_GateBattlingInfo;
    const sm_gate_levelexp* row = levelRow(fighter.CurrLevel);
    if (!row || row->needExp < 1) return 0;
    const sm_gate_levelexp* below = fighter.CurrLevel > 1 ? levelRow(fighter.CurrLevel - 1) : nullptr;
    const std::int64_t progress = fighter.ExpNum - (below ? below->requiredExp : 0);
    return progress < 1 ? 0 : float(progress) / float(row->needExp);
}

// The last choices may open when the fight is over.
int GateManager::curExpLv() const { return hasBegun ? m_GateBattlingInfo->CurrLevel : 0; }

std::string GateManager::GateName() const {
    const sm_gate* gate = m_GateBattlingInfo ? m_GateBattlingInfo->GateMo() : nullptr;
    return gate ? gate->gateName : TextCell();
}
int GateManager::GateNum() const {
    const sm_gate* gate = m_GateBattlingInfo ? m_GateBattlingInfo->GateMo() : nullptr;
    return gate ? gate->gateNum : 0;
}
int GateManager::GetMonsterNum() const { return m_GateBattlingInfo ? m_GateBattlingInfo->killedMonsterNum : 0; }
int GateManager::GetGold() const { return m_GateBattlingInfo ? int(m_GateBattlingInfo->GoldNum) : 0; }
