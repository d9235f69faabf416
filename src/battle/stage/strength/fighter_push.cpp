/*
 * Turns the state of a fighter into the values that the battle world works with, and into a
 * snapshot from which a fight can be resumed. EcsPlayer fills the values from hero and fighter,
 * then lets affixes and running buffs change them in place. GetSSR and save write the state out,
 * and InitBySSR reads it back. EcsPlayer is not a plain getter: it also uses up the pending change
 * of hit points.
 */
#include "battle/stage/fight_server.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_battling_info.h"
#include "battle/stage/strength/affix.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/stage_requests.h"
#include "config/rows/heroes.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/log_helper.h"
#include "core/texts/str_parser.h"
#include "engine/files/files.h"
#include "engine/world/numbers.h"

#include <algorithm>

using enum E_PredicateActionType;

// The values of a fighter as the battle world knows them, and those that outlive the process.

static int superSkills(const std::vector<int>& skills) {
    // A skill counts as super when its star has reached supperLv; ids without a row are left out.
    return int(std::ranges::count_if(skills, [](int id) {
        const sm_skills* row = GameConfigData::GetskillsMo(id);
        return row && row->starLv == row->supperLv;
    }));
}

// What has been earned by kills, meals and wounds.
static void addAffixes(EcsPlayerProps& props, GateBattlingInfo& fighter) {
    // The affixes work on the same props one after another, so shares of speed compound: a speed
    // of 4 with two bonuses of 0.5 becomes 6 and then 9.
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        const auto times = float(affix.ins.effectedTimes);
        switch (affix.action) {
        case extraInvincibleOnDeath:
            props.extraInvincibleOnDeath = affix.i1();
            break;
        case mulBighitValueOnKillNumber:
            // The gain grows with each firing up to a cap: with 0.1 a time and a cap of 0.5, three
            // firings add 0.3 and seven add 0.5.
            if (times >= 1) props.bigHitVal += std::min(affix.f2() * times, affix.f3());
            break;
        case mulSpeedAfterEatMeat: {
            const float bonus = std::min(affix.f1() * times, affix.f2());
            LogHelper::Log("吃鸡腿后获得速度加成 " + std::to_string(bonus));
            props.speed += props.speed * bonus;
            break;
        }
        case setPlayerSheildProtectTime:
            props.sheildProtectTime = affix.f1();
            break;
        case mulSpeedWhenHpGreatThanX:
            if (float(props.hp) / float(props.hpMax) > affix.f1()) props.speed += props.speed * affix.f2();
            break;
        case mulSpeedOrBigHitDependOnResidualHpPercentage:
            // One of the two always applies: below the share the fighter is faster, at or above it
            // the big hits are stronger.
            if (fighter.hp / fighter.hpMax() < affix.f1())
                props.speed += props.speed * affix.f2();
            else
                props.bigHitVal += affix.f3();
            break;
        case mulSpecialAndBossDamage:
            props.mulDamageOnBoss += affix.f1();
            break;
        case mulDamageOnMonster:
            props.mulDamageOnMonster += affix.f1();
            break;
        case mulBigHitRateWhenSuperSkillNumberOverX:
            if (superSkills(fighter.skill_zhudong) > affix.i1()) props.bigHitVal += affix.f2();
            break;
        default:
            break;
        }
    });
}

static void addBuffs(EcsPlayerProps& props, const GateBattlingInfo& fighter) {
    for (const auto& [id, buff] : fighter.RunTimeExtraBuffs) {
        if (buff.effectType == E_BuffEffectType::invincible) props.isInvincible = true;
        // Of the variable buffs only those with a mulMoveSpeed predicate are handled here, because
        // they depend on the present share of hit points and so can't be a fixed sum.
        if (buff.effectType != E_BuffEffectType::variable) continue;
        const sm_predicate* row = GameConfigData::GetpredicateMo(int(buff.Mo()->actionParam1));
        if (!row || row->PredicateActionType() != mulMoveSpeed) continue;
        if (float(props.hp) / float(props.hpMax) > StrParser::number<float>(row->actionParam1))
            props.speed += props.speed * StrParser::number<float>(row->actionParam2);
    }
}

EcsPlayerProps GateBattlingInfo::EcsPlayer() {
    // Stands in when the hero has no row, so that the fields below read default values and not a
    // null pointer.
    static const sm_hero nobody;
    const sm_hero& row = hero.Mo() ? *hero.Mo() : nobody;
    const sm_skills* skill = GameConfigData::GetskillsMo(row.skillId);
    const ECSAttrBuffInfo more = dynamicBuffInfo();
    // The attack is cut to a whole number after both modifiers: 105 with mulAtk 0.5 and addAtk 3
    // makes 160.5, which is sent as 160.
    const auto attack = float(hero.atk);
    EcsPlayerProps props{
        .playerId = PlayerId(),
        .ReseId = row.heroResID,
        .typeID = row.typeID,
        .Starlvl = row.starLv,
        .skillId = skill ? skill->typeId : 0,
        .atk = truncated(attack + attack * more.mulAtk + more.addAtk),
        .hp = rounded(hp),
        .hpChange = rounded(hpChange),
        .hpMax = rounded(hpMax()),
        .level = CurrLevel,
        .speed = speed(),
        .mulSkillAtkRange = mulSkillAtkRange(),
        .defaultCollectRadius = row.pickup_radius,
        .collectRadius = collectRadius(),
        .bigHitRate = bigHitRate(),
        .bigHitVal = bigHitVal(),
        .santHitRate = santHitRate(),
        .instantKillMonsterRate = instantKillMonsterRate(),
        .mulDamageOnBoss = hero.BaseBuff.mulSpecialAndBossDamage,
        .mulDamageOnMonster = hero.BaseBuff.mulDamageOnMonster,
    };
    // The change has just been copied into props. Clearing it here makes each change be reported
    // once, so a call whose result is thrown away loses it.
    hpChange = 0;
    addAffixes(props, *this);
    addBuffs(props, *this);
    return props;
}

SSR GateBattlingInfo::GetSSR() const {
    SSR snapshot;
    snapshot.hp = hp;
    snapshot.exp = int(ExpNum);
    snapshot.gold = int(GoldNum);
    // The narrow fields set the range that survives: a level, like the counts of draws and
    // revivals, fits up to 255.
    snapshot.level = std::uint8_t(CurrLevel);
    snapshot.gateId = GateId;
    snapshot.killNum = killedMonsterNum;
    snapshot.skillZhudong = Int6::FromList(skill_zhudong);
    snapshot.skillBeidong = Int6::FromList(skill_beidong);
    snapshot.SkillRandomNum = std::uint8_t(SkillRandomNum);
    snapshot.reliveNum = std::uint8_t(reliveNum);
    snapshot.waveId = std::int16_t(WaveManager::Instance().curWave.waveId());
    snapshot.model = std::uint8_t(currentFight.model);
    snapshot.difficult = currentFight.difficaultIndex;
    snapshot.seconds = std::int16_t(TimeManager::Instance().TotalSeconds);
    snapshot.InitHeader();
    return snapshot;
}

static constexpr const char* findsOfFight = "fight_finds";

void GateBattlingInfo::save() const {
    GetSSR().Save();
    // The finds are stored beside the snapshot under a key of their own. The separator must stay
    // the one that InitBySSR splits at.
    if (!SSR::isSetAside) Preferences::set(findsOfFight, Implode(item_Cache, ";"));
}

static void refill(std::vector<int>& skills, const Int6& stored) {
    skills.clear();
    // Ids below 1 are empty places of the fixed-size store and don't become skills.
    std::copy_if(stored.begin(), stored.end(), std::back_inserter(skills), [](int id) { return id >= 1; });
}

// Takes back the skills, the counters and the hit points. Gate, wave, model, difficulty and time
// are in the snapshot too, but are not restored here.
void GateBattlingInfo::InitBySSR(const SSR& snapshot) {
    refill(skill_zhudong, snapshot.skillZhudong);
    refill(skill_beidong, snapshot.skillBeidong);
    ExpNum = snapshot.exp;
    GoldNum = snapshot.gold;
    CurrLevel = snapshot.level;
    reliveNum = snapshot.reliveNum;
    killedMonsterNum = snapshot.killNum;
    SkillRandomNum = snapshot.SkillRandomNum;
    // The finds are appended to what item_Cache already holds.
    for (const auto& [type, count] : StrParser::TuplesX<int>(Preferences::getText(findsOfFight), ';', ','))
        item_Cache.emplace_back(type, count);
    // Needs the passive skills filled in above, from which it rebuilds their modifiers.
    RecalculateSkillInfo();
    // A snapshot without hit points leaves the present ones as they are.
    if (snapshot.hp > 0) hp = snapshot.hp;
}
