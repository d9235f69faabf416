#include "battle/stage/battle_screen.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/strength/affix.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "engine/world/numbers.h"
#include "shell/settings/const.h"
#include "shell/windows/panel_helper.h"

#include <algorithm>
#include <cmath>

// The hero's hit points: blows and heals, death, and the ways back to life.

using enum E_PredicateActionType;

static constexpr const char* reviveWindow = "UI_ResurrectionWindow";

static void logHp(const std::string& text) {
    if (Config_Debug::ShowHeroHPMsg) LogHelper::Log(text);
}

// What is left of a blow.
float GateManager::reduced(float num) {
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    float share = fighter.HeroBase().BaseBuff.mulDecDamage;
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        const int times = affix.ins.effectedTimes;
        if (affix.action == mulDecDamageWhenHpLittleThanX && fighter.hp / fighter.hpMax() < affix.f1())
            share += affix.f2();
        if (affix.action == addDecDamageOnKillNumber && times >= 1)
            share += std::min(affix.f2() * float(times), affix.f3());
        if (affix.action == mulDecDamageWhenNoBoss && !InBoss) share += affix.f1();
    });
    const ECSAttrBuffInfo dynamic = fighter.dynamicBuffInfo();
    const float most = float(GameConfigData::Ins().glc2().mulDecDamage_maxlimit) / 100;
    share = std::min(dynamic.mulDecDamage + share, most);
    const int reduction = rounded(fighter.HeroBase().dec_damage + share * std::abs(num) + dynamic.addDecDamage);
    logHp("玩家扣血" + std::to_string(num) + ", 伤害减免" + std::to_string(reduction) + ".");
    num = std::min(0.0f, num + float(reduction));
    if (num == 0) return 0;
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        if (affix.action == addBuffAfterHurt)
            for (const int id : Affix::ids(affix.row.actionParam1)) fighter.AddBuff(id);
        if (affix.action == releaseSkillAfterHurt) fighter.releaseSkill(affix.i1(), "受伤释放新技能");
    });
    return num;
}

float GateManager::healed(float num) {
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        if (affix.action == releaseSkillAfterRecoverHP) fighter.releaseSkill(affix.i1(), "回血后释放新技能");
        if (affix.action != mulRecoverHpAfterEatMeat) return;
        const float bonus = std::min(affix.f1() * float(affix.ins.effectedTimes), affix.f2());
        num += bonus * num;
        LogHelper::Log("吃鸡腿后获得回血加成" + std::to_string(bonus));
    });
    logHp("玩家回血" + std::to_string(num) + ".");
    return num;
}

// Every extra life that is left is spent at once. True when there was one.
static bool reviveForFree(GateBattlingInfo& fighter) {
    bool isRevived = false;
    const auto revive = [&](const Affix& affix) {
        if (affix.action != extraReliveTime || affix.ins.effectedTimes >= affix.i1()) return;
        ++affix.ins.effectedTimes;
        fighter.hp = fighter.hpMax() * affix.f2();
        for (const int id : Affix::ids(affix.row.actionParam3)) fighter.AddBuff(id);
        isRevived = true;
    };
    eachAffix(fighter.PredicateInss, revive);
    eachAffix(fighter.SkillPredicateInss, revive);
    return isRevived;
}

void GateManager::AddHp(float num) {
    if (!startFight() || isOfferingRelive) return;
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    const auto affixes = fighter.affixesByHp();
    num = num < 0 ? reduced(num) : healed(num);
    fighter.hp = std::min(fighter.hp + num, fighter.hpMax());
    fighter.hpChange = num;
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        if (affix.action != extraRecoverHpOnNearDeath || affix.ins.effectedTimes > 0 ||
            fighter.hp >= fighter.hpMax() * affix.f1())
            return;
        fighter.hp += fighter.hpMax() * affix.f2();
        ++affix.ins.effectedTimes;
    });
    logHp("玩家血量变化" + std::to_string(fighter.hp) + "(" + (num > 0 ? "+" : "") + std::to_string(num) +
        ") max:" + std::to_string(fighter.hpMax()));
    if (fighter.hp >= 1) {
        fighter.followHp(affixes);
        return pushHero();
    }
    if (reviveForFree(fighter)) return Relive(0);
    const sm_gate* gate = fighter.GateMo();
    if (!gate || fighter.reliveNum >= gate->reliveLimit) return Die();
    pushHero();
    if (!WaveManager::Instance().isWon()) offerRevive();
}

// The price of the next revive; none when the table has no more.
static std::optional<int> relivePrice(int reliveNum) {
    const auto& prices = StrParser::Parser(GameConfigData::Ins().globalsettings().Relive_cost).CommaInt();
    if (std::size_t(reliveNum) < prices.size()) return prices[std::size_t(reliveNum)];
    LogHelper::LogError("Relive_cost has no price for revive " + std::to_string(reliveNum + 1));
    return {};
}

// The battle stands still until the player has chosen. When the server does not take the payment, the player is asked
// again.
void GateManager::offerRevive() {
    const int reliveNum = m_GateBattlingInfo->reliveNum;
    const auto price = relivePrice(reliveNum);
    TimeManager::Instance().Pause(false);
    ReviveOffer* offer = nullptr;
    PanelHelper::Instance().ShowPanel(reviveWindow, [&](Object& window) { offer = window.get<ReviveOffer>(); });
    isOfferingRelive = offer;
    if (!offer) {
        TimeManager::Instance().Resume(false);
        return Die();
    }
    const auto giveUp = [this] {
        if (!isOfferingRelive) return;
        LogHelper::Log("玩家放弃复活!");
        isOfferingRelive = false;
        Fail(false);
        TimeManager::Instance().Resume(false);
    };
    const auto askAgain = [this] {
        if (isOfferingRelive) offerRevive();
    };
    const auto pay = [this, reliveNum, askAgain] {
        const auto paid = [this] {
            if (!isOfferingRelive) return;
            LogHelper::Log("玩家花费元宝复活!");
            Relive(m_GateBattlingInfo->hpMax());
        };
        if (!isOfferingRelive) return;
        if (!FightServer::current) return askAgain();
        FightServer::current->ReliveCost(reliveNum, paid, askAgain);
    };
    const auto watch = [this] {
        if (!isOfferingRelive) return;
        LogHelper::Log("玩家看广告复活!");
        Relive(m_GateBattlingInfo->hpMax() * 0.5f);
    };
    offer->Show(price ? std::to_string(*price) : "", giveUp, price ? Action(pay) : Action(), watch);
}

void GateManager::withdrawRevive() {
    if (!std::exchange(isOfferingRelive, false)) return;
    PanelHelper::Instance().ClosePanel(reviveWindow);
    TimeManager::Instance().Resume(false);
}

// Hero and last enemy may fall together. The wave ends with the clock's next second, so no boss holds that any more.
void GateManager::spareRevive() {
    if (!isOfferingRelive || !WaveManager::Instance().isWon()) return;
    withdrawRevive();
    TimeManager::Instance().Resume(true);
}

// Without hit points it is a free revive: those are there already, and it counts as none.
void GateManager::Relive(float hp) {
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    const bool haveWavesWaited = std::exchange(isOfferingRelive, false);
    if (hp > 0) {
        ++fighter.reliveNum;
        fighter.hp = hp;
    }
    clearBomb();
    EcsPlayerProps props = fighter.EcsPlayer();
    props.isReliveIng = true;
    UpdateEcsPlayerProps(props);
    fighter.UpdateEcsPlayerSkills();
    if (!BattleSharedData::IsPvPMode()) fighter.save();
    TimeManager::Instance().Resume(false);
    if (haveWavesWaited && InBoss) WaveManager::Instance().CheckWaves(TimeManager::Instance().TotalSeconds);
}

void GateManager::Die() {
    Fail(true);
    pushHero();
}

void GateManager::AddAIHp(float num) {
    if (!startFight() || !opponent) return;
    GateBattlingInfo& fighter = *ai_BattleInfo;
    const ECSAttrBuffInfo dynamic = fighter.dynamicBuffInfo();
    const auto affixes = fighter.affixesByHp();
    if (num < 0) {
        const float reduction =
            fighter.HeroBase().dec_damage + std::abs(num) * dynamic.mulDecDamage + dynamic.addDecDamage;
        logHp("AI 玩家扣血" + std::to_string(num) + ", 伤害减免" + std::to_string(reduction) + ".");
        num = std::min(0.0f, num + reduction);
    }
    fighter.hp = std::min(fighter.hp + num, fighter.hpMax());
    fighter.hpChange = num;
    logHp("AI 玩家血量变化" + std::to_string(fighter.hp) + "(" + (num > 0 ? "+" : "") + std::to_string(num) +
        ") max:" + std::to_string(fighter.hpMax()));
    const bool isRevived = fighter.hp < 1 && reviveForFree(fighter);
    if (isRevived) clearBomb();
    fighter.hp < 1 ? Win() : fighter.followHp(affixes);
    EcsPlayerProps props = fighter.EcsPlayer();
    props.isReliveIng = isRevived;
    UpdateEcsPlayerProps(props);
    if (isRevived) TimeManager::Instance().Resume(false);
}
