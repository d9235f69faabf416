/*
 * Works out a hero's values from its config row and from what the player owns. SelfBuff turns the
 * row's own bonuses into modifiers, BaseBuff adds evolution, treasures and equipment, and the
 * getters apply such a sum to the base values. Unlocking and raising stars compare the fragments
 * in the store with the needs in the rows, where each star of a hero type has a row of its own.
 */
#include "player/rules/vo_hero.h"

#include "config/rows/heroes.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/numbers.h"
#include "core/texts/str_parser.h"
#include "player/records/signed_in.h"

using PredicateAndBuffExtensions::Buffs;

constexpr int highestStar = 5;

const Player& Vo_Hero::player() const { return _p ? *_p : SignedIn::player; }
const sm_hero* Vo_Hero::Mo() const { return GameConfigData::GetheroMo(Id); }

std::string Vo_Hero::Name() const { return columnOf(Mo(), &HeroColumns::name); }
int Vo_Hero::starLv() const { return columnOf(Mo(), &HeroColumns::starLv); }
float Vo_Hero::size() const { return columnOf(Mo(), &HeroColumns::size, 1.f); }

int Vo_Hero::fightPower() const {
    const sm_hero* row = Mo();
    // The sum is cut, not rounded: attack 10, health 100 and 0.5 of dec_demage give 110. No
    // equipment or modifier enters.
    return row ? int(float(row->attack + row->hp) + row->dec_demage) : 0;
}

// Holds only the bonuses of the row. Base values such as attack, health and speed are left out
// because the getters read them directly, and adding them here too would count them twice.
ECSAttrBuffInfo Vo_Hero::SelfBuff() const {
    ECSAttrBuffInfo own;
    const sm_hero* row = Mo();
    if (!row) return own;
    own.mulAtk = row->mul_atk;
    own.mulBullet_speed = row->mul_bullet_speed;
    own.mulBullet_sustainTime = row->mul_bullet_sustainTime;
    own.addBullet_num = row->add_bulletnum;
    own.addReliveTimes = row->add_reliveTimes;
    own.mulCoolTime = row->mul_cooldown;
    own.mulAtkRange = row->mul_atk_range;
    own.mulGainExp = row->mul_gainExp;
    own.mulGainGold = row->mul_gainGold;
    return own;
}

// Affixes from SpecialPredicates() are not in this sum. Floats are added from left to right, so
// another order could change the last digit.
ECSAttrBuffInfo Vo_Hero::BaseBuff() const {
    const Player& p = player();
    return SelfBuff() + Buffs(p.EnvovleLeft()) + Buffs(p.EnvovleRight()) + Buffs(p.EquipedFabaoPredicates()) +
        Buffs(p.EquipInlayPredicates());
}

// The order of these sums decides the last digit.
static int strength(int base, int equipment, float add, int treasures, float mul) {
    // With a base of 10, equipment 50, add 5 and treasures 15 the sum is 80, and a mul of 0.25
    // makes it 100. The fraction thus raises everything, not just the base.
    const float sum = float(base) + float(equipment) + add + float(treasures);
    return MathHelper::Round_i4(sum + sum * mul);
}

// mulEquipAtk is added to mulAtk, so it too works on the whole sum and not on the equipment's
// share alone.
int Vo_Hero::atk(const ECSAttrBuffInfo& b) const {
    const Player& p = player();
    return strength(columnOf(Mo(), &HeroColumns::attack, 10), p.store.EquipExtraAtk(), b.addAtk, p.fabao_atk(),
        b.mulAtk + b.mulEquipAtk);
}

int Vo_Hero::hp(const ECSAttrBuffInfo& b) const {
    const Player& p = player();
    return strength(
        columnOf(Mo(), &HeroColumns::hp, 100), p.store.EquipExtraHp(), b.addHp, p.fabao_hp(), b.mulHp + b.mulEquipHp);
}

float Vo_Hero::speed(const ECSAttrBuffInfo& b) const {
    const float sum = columnOf(Mo(), &HeroColumns::speed, 1.f) + b.addHeroSpeed;
    return sum + sum * b.mulHeroSpeed;
}

// Rounded to a whole number, unlike speed, which keeps its fraction.
float Vo_Hero::collectRadius(const ECSAttrBuffInfo& b) const {
    const float sum = columnOf(Mo(), &HeroColumns::pickup_radius) + b.addHeroCollectRadius;
    return float(MathHelper::Round_i4(sum + sum * b.mulHeroCollectRadius));
}

int Vo_Hero::recoverHp(const ECSAttrBuffInfo& b) const {
    const float sum = float(columnOf(Mo(), &HeroColumns::recover_Hp)) + b.addHpRecover;
    return MathHelper::Round_i4(sum + sum * b.mulHpRecover);
}

// This getter and the three after it add without a fraction on top: a base of 0.05 and a modifier
// of 0.1 give 0.15.
float Vo_Hero::dec_damage(const ECSAttrBuffInfo& b) const {
    return columnOf(Mo(), &HeroColumns::dec_demage) + b.addDecDamage;
}

float Vo_Hero::hevHit_multy(const ECSAttrBuffInfo& b) const {
    return columnOf(Mo(), &HeroColumns::bigHit_Val) + b.addBigHitVal;
}

float Vo_Hero::hevHit_rate(const ECSAttrBuffInfo& b) const {
    return columnOf(Mo(), &HeroColumns::bigHit_rate) + b.addBigHitRate;
}

float Vo_Hero::sentHit_rate(const ECSAttrBuffInfo& b) const {
    return columnOf(Mo(), &HeroColumns::sentHit_rate) + b.addSantHitRate;
}

float Vo_Hero::instantKillMonsterRate() const { return columnOf(Mo(), &HeroColumns::instantKillMonsterRate); }

// The fragments that a cell asks for: "type,count".
static ItemVo fragments(const TextCell& need) {
    // Only the first pair is used; an empty cell gives a default item.
    const auto& pairs = StrParser::Parser(need).CommaSemicolon_IntTuples();
    return pairs.empty() ? ItemVo() : ItemVo(pairs[0].first, pairs[0].second);
}

int Vo_Hero::heroDebris_self() const { return player().store.GetHeroDebrisCount(Id); }

int Vo_Hero::heroDebris_UnlockNeed() const { return fragments(columnOf(Mo(), &HeroColumns::heroDebris_need)).count; }

ItemVo Vo_Hero::heroDebris() const {
    const ItemVo need = fragments(columnOf(Mo(), &HeroColumns::heroDebris_need));
    // One single fragment, however many are needed, so the result tells the kind and not the
    // price. A typeId of 0 means that the cell names none.
    return need.typeId ? ItemVo(need.typeId, 1) : ItemVo();
}

int Vo_Hero::heroDebris_UpStarNeed() const {
    // Looks among the rows of the same hero type for the next star: at star 2 the need stands in
    // the row of star 3. Without such a row the answer is 0.
    for (const sm_heroType_typeId& other : GameConfigData::GetheroType_typeIdMo(columnOf(Mo(), &HeroColumns::typeID)))
        if (other.starLv == starLv() + 1) return fragments(other.heroDebris_need).count;
    return 0;
}

bool Vo_Hero::isCanUnlock() const { return isUnlock != 1 && heroDebris_self() >= heroDebris_UnlockNeed(); }

bool Vo_Hero::isCanStrengthenStar() const {
    // The star limit has to be tested as well: where no next star exists the need is 0, which even
    // a player without fragments meets.
    return isUnlock && starLv() < highestStar && heroDebris_self() >= heroDebris_UpStarNeed();
}

static std::string descriptions(const Predicates& predicates) {
    std::string text;
    // The line break goes before each text but the first, so none is left at the end.
    for (const sm_predicate* predicate : predicates) text += (text.empty() ? "" : "\r\n") + predicate->desc;
    return text;
}

Predicates Vo_Hero::SpecialPredicates() const {
    const sm_hero* row = Mo();
    return row ? row->SpecialPredicates() : Predicates();
}

std::string Vo_Hero::spectialPredicateDesc() const { return descriptions(SpecialPredicates()); }

// Covers all stars of the hero's type, not just the current one. The map sorts by star whatever
// the order of the rows, and of two rows with the same star the later one stays.
std::map<int, std::string> Vo_Hero::GetHeroStarPredicateInfo() const {
    std::map<int, std::string> texts;
    for (const sm_heroType_typeId& row : GameConfigData::GetheroType_typeIdMo(columnOf(Mo(), &HeroColumns::typeID)))
        texts[row.starLv] = descriptions(predicatesIn(row.special_predicate));
    return texts;
}

// May be null, which the callers below turn into an empty icon or name.
static const sm_skills* ownSkill(const Vo_Hero& hero) {
    return GameConfigData::GetskillsMo(columnOf(hero.Mo(), &HeroColumns::specific_skillId));
}

std::string Vo_Hero::Specific_SkillDesc() const { return columnOf(Mo(), &HeroColumns::specific_skillDesc); }

std::string Vo_Hero::SpecificSkillIcon() const {
    const sm_skills* skill = ownSkill(*this);
    return skill ? skill->icon : "";
}

std::string Vo_Hero::SpecificSkillName() const {
    const sm_skills* skill = ownSkill(*this);
    return skill ? skill->name : "";
}

// A star whose skill has no row is missing from the map, so look it up with find rather than
// expect all stars.
std::map<int, std::string> Vo_Hero::GetSpecificSkillInfo() const {
    std::map<int, std::string> texts;
    for (const sm_heroType_typeId& row : GameConfigData::GetheroType_typeIdMo(columnOf(Mo(), &HeroColumns::typeID)))
        if (const sm_skills* skill = GameConfigData::GetskillsMo(row.specific_skillId)) texts[row.starLv] = skill->desc;
    return texts;
}
