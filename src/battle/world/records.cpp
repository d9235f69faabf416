#include "battle/world/records.h"

#include "battle/world/bullet_count.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_seed.h"
#include "battle/world/static_tool.h"
#include "config/rows/battle_items.h"
#include "config/rows/buffs.h"
#include "config/rows/monsters.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/rows/treasures.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "core/texts/enum_names.h"
#include "core/texts/str_parser.h"

#include <cmath>

// "101:30,102:100": buffs and their chances. A record has room for four.
static void readBuffs(const std::string& text, Int4& ids, Int4& percents) {
    const auto& pairs = StrParser::Parser(text).ColonIntTuplesSeperatedWithComma();
    if (pairs.size() > 4) LogHelper::LogWarning("only four of these buffs fit: " + text);
    for (std::size_t i = 0; i < pairs.size() && i < 4; ++i) {
        ids[int(i)] = pairs[i].first;
        percents[int(i)] = pairs[i].second;
    }
}

static bool addBuff(Int4& ids, Int4& percents, int id, int percent) {
    for (int i = 0; i < 4; ++i) {
        if (ids[i] == id) return true;
        if (ids[i] >= 1) continue;
        ids[i] = id;
        percents[i] = percent;
        return true;
    }
    return false;
}

// What skills of heroes and of pets have in common.
template<class Record, class Row> static void readSkill(Record& record, const Row& row) {
    record.skillId = row.skillId;
    record.typeId = row.typeId;
    record.bullet_num = boundedBullets(row.bullet_num);
    record.bullet_size = row.bullet_size;
    record.emit_number = Int6::FromList(StrParser::Parser(row.emit_number).CommaInt());
    record.bullet_speed = row.prime_bullet_speed * row.bullet_speed;
    record.bullet_rotationSpeed = row.bullet_rotationSpeed;
    record.bullet_sustainTime = row.bullet_sustainTime;
    record.bullet_ejectInterval = row.bullet_ejectInterval;
    record.bullet_hitType = parseAsBulletHitType(row.bullet_hitType);
    record.bullet_explodeRange = row.bullet_explodeRange;
    record.repulse_distance = row.repulse_distance;
    record.bullet_damageTimes = row.bullet_damageTimes;
    record.aim_type = row.aim_type;
    record.coolTime = row.coolTime;
    readBuffs(row.buffId, record.buffId, record.buffPercent);
    record.can_passwall = row.can_passwall != 0;
    record.intervalDependsOnDuration = row.intervalDependsOnDuration != 0;
    record.hitBoxDelay = row.hitBoxDelay;
}

EcsSkillMo EcsSkillMo::of(const SkillColumns& row) {
    EcsSkillMo skill;
    readSkill(skill, row);
    skill.extraSkillId = Int6::FromList(StrParser::Parser(row.extraSkillId).CommaInt());
    skill.extraHeroId = row.extraHeroId;
    skill.starLv = row.starLv;
    skill.supperLv = row.supperLv;
    skill.immediate_gold = row.immediate_gold;
    skill.immediate_hp = row.immediate_hp;
    return skill;
}

bool EcsSkillMo::AddBuffId(int newBuffId, int percent) { return addBuff(buffId, buffPercent, newBuffId, percent); }

EcsPetSkill EcsPetSkill::of(const sm_pet_skills& row) {
    EcsPetSkill skill;
    readSkill(skill, row);
    return skill;
}

bool EcsPetSkill::AddBuffId(int newBuffId, int percent) { return addBuff(buffId, buffPercent, newBuffId, percent); }

EcsMonsterSkill EcsMonsterSkill::of(const sm_monster_Skill& row) {
    return {
        .skillId = row.skillId,
        .warning_size = row.warning_size,
        .warning_show = row.warning_show,
        .subSkill = row.subSkill,
        .skillType = row.skillType,
        .atkRate = row.atkRate,
        .bullet_res = row.bullet_res,
        .bullet_num = boundedBullets(row.bullet_num),
        .bullet_size = row.bullet_size,
        .bullet_speed = row.bullet_speed,
        .bullet_rotationSpeed = row.bullet_rotationSpeed,
        .bullet_ejectInterval = row.bullet_ejectInterval,
        .bullet_ejectAngle = row.bullet_ejectAngle,
        .bullet_sustainTime = row.bullet_sustainTime,
        .bullet_hitType = row.getBulletHitType(),
        .bullet_explodeRange = row.bullet_explodeRange,
        .bullet_destructible = row.bullet_destructible,
        .repulse_distance = row.repulse_distance,
        .bullet_damageTimes = row.bullet_damageTimes,
        .bullet_RotateToDirection = row.bullet_RotateToDirection,
        .bullet_canTrack = row.bullet_canTrack,
        .waves = row.waves,
        .waveAngle = row.waveAngle,
        .waveInterval = row.waveInterval,
        .aim_type = row.aim_type,
        .coolTime = row.coolTime,
        .buffId = row.buffId,
        .damageDelay = row.damageDelay,
    };
}

EcsMonsterSkill EcsMonsterSkill::of(int skillId) {
    const sm_monster_Skill* row = GameConfigData::Getmonster_SkillMo(skillId);
    return row ? of(*row) : EcsMonsterSkill{};
}

EcsBuff EcsBuff::of(const sm_buff& row) {
    return {
        .id = row.id,
        .attachTarget = parseEnum(row.attachTarget, E_BuffTagetType::none),
        .actionType = parseEnum(row.actionType, E_BuffEffectType::none),
        .displayType = parseEnum(row.displayType, E_BuffDisplayType::none),
        .actionParam1 = row.actionParam1,
        .actionParam2 = row.actionParam2,
        .lifeTime = row.lifeTime,
        .effectInterval = row.effectInterval,
    };
}

EcsBuff EcsBuff::GetMoById(int buffId) {
    const EcsBuff* buff = SharedStaticTool::buffInfo.find(buffId);
    return buff ? *buff : EcsBuff{};
}

// "7:85,1_2:10": items and their chances in percent. Of several joined by "_" one is chosen for the whole run.
static void readDrops(const sm_monster& row, MonsterComponent& monster) {
    if (row.droplist.empty()) return;
    const std::uint64_t choice = GUtls::Instance().Random; // not drawn: all monsters choose alike
    for (const std::string_view entry : StrParser::Split(row.droplist, ',')) {
        const auto parts = StrParser::Split(entry, ':');
        if (parts.size() < 2) continue;
        const auto ids = StrParser::Split(parts[0], '_');
        const auto id = StrParser::TryParse<int>(ids[std::size_t(choice * ids.size() >> 32)]);
        const auto percent = StrParser::TryParse<int>(parts[1]);
        if (!id || !percent || monster.dropCount == 20) {
            LogHelper::LogError("monster " + std::to_string(row.id) + " cannot drop \"" + std::string(entry) + "\"");
            continue;
        }
        monster.DropItems[monster.dropCount++] = {*id, *percent};
    }
}

MonsterComponent MonsterComponent::of(const sm_monster& row) {
    MonsterComponent monster{
        .level = row.level,
        .monsterResID = row.monsterResID,
        .scale = row.scale,
        .displayEffect = parseEnum(row.displayEffect, E_MonsterDisplayEffect::none),
        .monsterType = row.monsterType,
        .attack = row.attack,
        .atkRange = row.atkRange,
        .speed = row.speed,
        .hp = row.hp,
        .isVarHp = row.isVarHp,
        .repulse_distance = row.repulse_distance,
        .death_repulse_distance = row.death_repulse_distance,
        .shieldLayers = row.shieldLayers,
        .hasCollider = row.hasCollider,
        .damageByPercent = row.damageByPercent,
        .skill_freq_min = row.skill_freq_min,
        .skill_freq_max = row.skill_freq_max,
        .varHp_Max = GameConfigData::Ins().glc2().gateVarHp_Max,
        .varHp_Min = GameConfigData::Ins().glc2().gateVarHp_Min,
    };
    int slot = 0;
    for (const std::string_view id : StrParser::Split(row.skill, ','))
        if (slot < 4) monster.skillIds[slot++] = StrParser::number<int>(id);
    readDrops(row, monster);
    return monster;
}

// Halves go to the even neighbour.
static std::int64_t multiplied(std::int64_t value, float rate) { return std::llrint(float(value) * rate); }

std::int64_t MonsterComponent::GetHp(int heroLevel) const {
    std::int64_t all = hp;
    if (isVarHp) {
        const int level = heroLevel < varHp_Min ? varHp_Min : heroLevel;
        all *= level > varHp_Max ? varHp_Max : level;
    }
    return multiplied(all, BattleSharedData::gatewave_MonsterRate.hpRate);
}

std::int64_t MonsterComponent::GetAtk(std::int64_t heroHpMax) const {
    if (damageByPercent) return heroHpMax * damageByPercent / 100;
    return multiplied(attack, BattleSharedData::gatewave_MonsterRate.atkRate);
}

float MonsterComponent::GetSpeed() const { return speed + speed * BattleSharedData::gateBuff_Monster.MulMonsterSpeed; }
int MonsterComponent::GetShieldLayers() const {
    return shieldLayers + BattleSharedData::gateBuff_Monster.AddMonsterShields;
}
float MonsterComponent::GetScale() const { return scale + BattleSharedData::gateBuff_Monster.MulMonsterSize; }

EcsMonsterDrop MonsterComponent::GetDropItems(Random random) const {
    DropChance candidates[20] = {};
    int count = 0;
    const auto collect = [&](const DropChance& drop) {
        if (count < 20 && drop.id && drop.percent >= 1) candidates[count++] = drop;
    };
    for (int i = 0; i < dropCount; ++i) collect(DropItems[i]);
    for (const DropChance& drop : SharedStaticTool::waveDropList) collect(drop);

    EcsMonsterDrop drops;
    int dropped = 0;
    for (const DropChance& candidate : candidates) {
        if (int(random.below(100)) >= candidate.percent) continue;
        drops.set(++dropped, candidate.id);
        if (monsterType == MonsterKind::Normal) break;
    }
    return drops;
}

GateBuff_Monster GateBuff_Monster::operator+(const GateBuff_Monster& other) const {
    return {
        AddMonsterShields + other.AddMonsterShields,
        MulMonsterAtk + other.MulMonsterAtk,
        MulMonsterHp + other.MulMonsterHp,
        MulMonsterSpeed + other.MulMonsterSpeed,
        MulMonsterSize + other.MulMonsterSize,
        MulMonsterNum_min + other.MulMonsterNum_min,
        MulMonsterNum_max + other.MulMonsterNum_max,
    };
}

MonsterComponent GateBuff_Monster::Effect(MonsterComponent monster) const {
    monster.shieldLayers += AddMonsterShields;
    monster.hp = std::int64_t(float(monster.hp) * (1 + MulMonsterHp));
    monster.attack = std::int64_t(float(monster.attack) * (1 + MulMonsterAtk));
    monster.speed *= 1 + MulMonsterSpeed;
    monster.scale += MulMonsterSize;
    return monster;
}
