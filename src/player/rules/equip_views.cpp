/*
 * Works out what can be shown about equipment: stats, level costs, composing, bonuses by quality,
 * and what taking a piece apart returns. A Player hands out small views that hold a pointer to it
 * or a copy of a piece, and their methods read the config tables anew at each call. Nothing here
 * changes the player; composed and downgraded pieces are previews. Cost rows are keyed by the
 * level or quality a piece has before the step, and the refunds add up those same rows. A missing
 * cost row counts as 0.
 */
#include "player/rules/equip_views.h"

#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/records/player.h"

#include <algorithm>

constexpr int highestQual = 16;
constexpr int lastQualWithOwnTypes = 4; // up to here each quality of a piece is a type of its own

// This view, the level view and the compose view keep a pointer to the player and must not outlive
// it.
EquipInfo_UI Player::equipInfo_UI() const { return {this}; }
Vo_Equip_levelUpGrade Player::Equip_levelUpGradeVo(const Ins_Equip& eq) const { return {eq, *this}; }
Vo_Equip_Compose Player::equip_compose() const { return {this}; }
Vo_Equip_AttrAdd Player::Equip_AttrAdd(const Ins_Equip& eq) const { return {eq}; }

OrderedMap<E_EquipPositionNew, Ins_Equip> EquipInfo_UI::equipedDic() const { return player->store.GetEquipeds(); }
std::vector<Ins_Equip> EquipInfo_UI::ins_Equips(E_EquipSelecType type) const {
    return player->store.GetIns_Equips(type);
}
bool EquipInfo_UI::is_Equiped(int uid) const { return player->store.Equip_isEquipped(uid); }
int EquipInfo_UI::Atk() const { return player->Atk(); }
int EquipInfo_UI::Hp() const { return player->Hp(); }

Vo_Equip_levelUpGrade::Vo_Equip_levelUpGrade(const Ins_Equip& eq, const Player& player) : eq(eq), player(&player) {
    // The owned piece with the same uid replaces the one passed in, which may be out of date; a
    // piece that is not in the store stays as given. It is a copy, so a view made before a
    // level-up still shows the old level.
    if (const Ins_Equip* owned = player.store.equip.find(eq.uidNumber())) this->eq = *owned;
}

static int highestLevel(const Ins_Equip& eq) {
    const sm_equip_levelup* row = eq.levelupMp();
    // A cap of 0 makes isCanLevelUp false for a piece without a row.
    return row ? row->level_max : 0;
}

int Vo_Equip_levelUpGrade::maxLevel() const { return highestLevel(eq); }

const sm_equip_levelup* Vo_Equip_levelUpGrade::levelupMp() const {
    const sm_equip* row = equipMo();
    // The quality comes from the config row of the type, not from eq.qual. From quality 4 on
    // composing keeps the type, so a piece raised from 4 to 7 still reads the row it had at 4.
    return row ? GameConfigData::Getequip_levelupMo(row->rarity, row->qual, row->position) : nullptr;
}

const sm_equip_levelup_material* Vo_Equip_levelUpGrade::levelupmaterialMo() const {
    // Keyed by the present level: the row of level 3 is the price of going from 3 to 4.
    return GameConfigData::Getequip_levelup_materialMo(eq.level);
}

int Vo_Equip_levelUpGrade::Atk() const {
    // Odd positions give attack and even ones health, so one of Atk and Hp is 0 for any piece. The
    // base value belongs to level 1: base 100 with 10 for each level gives 140 at level 5.
    const sm_equip_levelup* values = eq.posId() % 2 ? levelupMp() : nullptr;
    return values ? values->base_attck + values->add_attck * (eq.level - 1) : 0;
}

int Vo_Equip_levelUpGrade::Hp() const {
    const sm_equip_levelup* values = eq.posId() % 2 ? nullptr : levelupMp();
    return values ? values->base_hp + values->add_hp * (eq.level - 1) : 0;
}

int Vo_Equip_levelUpGrade::self_Gold() const { return player->baseInfo.gold; }

int Vo_Equip_levelUpGrade::need_Gold() const {
    const sm_equip_levelup_material* cost = levelupmaterialMo();
    return cost ? cost->needGold : 0;
}

// Each position has its own blueprints.
static int blueprintOf(const Ins_Equip& eq) {
    const sm_equip_position* slot = GameConfigData::Getequip_positionMo(eq.posId());
    return slot ? slot->costTuzhiId : 0;
}

ItemVo Vo_Equip_levelUpGrade::self_ItemVo() const {
    const int blueprint = blueprintOf(eq);
    return {blueprint, player->store.GetItemNum(blueprint)};
}

ItemVo Vo_Equip_levelUpGrade::need_ItemVo() const {
    const sm_equip_levelup_material* cost = levelupmaterialMo();
    return {blueprintOf(eq), cost ? cost->needItem : 0};
}

bool Vo_Equip_levelUpGrade::isCanLevelUp() const {
    // The cost row is tested by itself because need_Gold and need_ItemVo report 0 without one,
    // which would make the level look free.
    return eq.level < maxLevel() && levelupmaterialMo() && self_Gold() >= need_Gold() &&
        self_ItemVo().count >= need_ItemVo().count;
}

std::vector<Ins_Equip> Vo_Equip_Compose::equips() const { return player->store.GetIns_Equips_Compose(); }
std::vector<Ins_Equip> Vo_Equip_Compose::equips_compose(const Ins_Equip& eq) const {
    return player->store.equips_compose(eq);
}
std::vector<Ins_Equip> Vo_Equip_Compose::equips_noCompose(const Ins_Equip& eq) const {
    return player->store.equips_noCompose(eq);
}
bool Vo_Equip_Compose::is_Equiped(int uid) const { return player->store.Equip_isEquipped(uid); }
bool Vo_Equip_Compose::isRedTip(const Ins_Equip& eq) const { return player->store.isCanCompose(eq); }

bool Vo_Equip_Compose::isCanCompose() const {
    // Unlike next_Onekey, this looks at pieces of every quality, worn ones included.
    return std::ranges::any_of(player->store.equip, [this](const auto& owned) { return isRedTip(owned.second); });
}

// Low qualities that nobody wears.
int Vo_Equip_Compose::next_Onekey() const {
    // The first match in the order of the store wins. Only qualities below 4 qualify, and since 0
    // means none, isCanCompose_Onekey can use the uid itself as its answer.
    for (const auto& [uid, piece] : player->store.equip)
        if (piece.qual < lastQualWithOwnTypes && !is_Equiped(uid) && isRedTip(piece)) return uid;
    return 0;
}

// Type, quality and number of what a piece of this quality is composed of.
static sm_equip_compose::Materials materials(int qual) {
    const sm_equip_compose* row = GameConfigData::Getequip_composeMo(qual);
    // A missing row and a row without materials both end as default Materials, so callers need not
    // tell them apart.
    return (row ? row->materials() : std::nullopt).value_or(sm_equip_compose::Materials());
}

int Vo_Equip_Compose::composeCostNum(const Ins_Equip& eq) { return materials(eq.qual).count; }

// The ids of equipment end in "0", the quality, "00" and the rarity.
std::optional<Ins_Equip> Vo_Equip_Compose::Equip_NewCompose(const Ins_Equip& eq) {
    if (eq.qual >= highestQual) return {};
    // Only uid, level, type and quality are set; other fields, such as gemSetSlot, keep their
    // defaults. This is a preview, not the stored piece.
    Ins_Equip composed;
    composed.uid = eq.uid;
    composed.level = eq.level;
    composed.typeId = eq.typeId;
    composed.qual = eq.qual + 1;
    const sm_equip* row = eq.Mo();
    // From quality 4 on only the quality rises and the type stays. A piece whose type has no row
    // also keeps its type, as the rarity for the new id is unknown.
    if (eq.qual >= lastQualWithOwnTypes || !row) return composed;
    const std::string id = std::to_string(eq.typeId);
    // The last five digits are replaced. With typeId 1102002 and rarity 2, going from quality 2 to
    // 3 keeps "11" and appends "03002", which makes 1103002. The quality has one digit here
    // because it is at most 4, so the length stays the same. The min keeps an id shorter than five
    // digits from wrapping round in the subtraction.
    const std::string next = id.substr(0, id.size() - std::min<std::size_t>(id.size(), 5)) + "0" +
        std::to_string(composed.qual) + "00" + std::to_string(row->rarity);
    composed.typeId = StrParser::Parse<int>(next);
    return composed;
}

const sm_equip_compose* Vo_Equip_AttrChange::Mo() const {
    // Null without an old piece or at the highest quality. The three material getters below rely
    // on this test before they dereference _Equip_Old.
    return _Equip_Old && _Equip_Old->qual < highestQual ? GameConfigData::Getequip_composeMo(_Equip_Old->qual)
                                                        : nullptr;
}

int Vo_Equip_AttrChange::materialType() const { return Mo() ? materials(_Equip_Old->qual).type : 0; }
int Vo_Equip_AttrChange::materialQual() const { return Mo() ? materials(_Equip_Old->qual).qual : 0; }
int Vo_Equip_AttrChange::materialNum() const { return Mo() ? materials(_Equip_Old->qual).count : 0; }

std::string Vo_Equip_AttrChange::addNum() const {
    const TextCell& steps = GameConfigData::Ins().globalsettings().equipQualAdd;
    // The pairs are searched by the quality of the material, not of the piece: the pair 5 and 1
    // gives "+1" for material of quality 5.
    for (const auto& [qual, step] : StrParser::Parser(steps).CommaSemicolon_IntTuples())
        if (qual == materialQual()) return "+" + std::to_string(step);
    return "";
}

std::string Vo_Equip_AttrChange::materialName() const {
    // Only material of type 1 is tied to the same equipment and so has a name to show.
    const sm_equip* row = materialType() == 1 ? _Equip_Old->Mo() : nullptr;
    return row ? row->name : "";
}

int Vo_Equip_AttrChange::materialPosId() const { return materialType() == 2 ? _Equip_Old->posId() : 1; }

std::vector<AttrVo> Vo_Equip_AttrChange::attrs() const {
    if (!_Equip_Old || !_Equip_New) return {};
    const auto line = [](E_AttrType type, int before, int after) {
        return AttrVo{type, std::to_string(before), std::to_string(after)};
    };
    // The old piece's position decides whether the second line compares attack or health.
    return {line(E_AttrType::Level_MaxLimit, highestLevel(*_Equip_Old), highestLevel(*_Equip_New)),
        _Equip_Old->posId() % 2 ? line(E_AttrType::Attck, _Equip_Old->Atk(), _Equip_New->Atk())
                                : line(E_AttrType::Hp, _Equip_Old->Hp(), _Equip_New->Hp())};
}

// The qualities of a piece and the predicate that each unlocks.
static const StrParser::IntPairs& predicatesByQual(const Ins_Equip& eq) {
    const sm_equip* row = eq.Mo();
    return StrParser::Parser(row ? std::string_view(row->qual_predicateId) : "").CommaSemicolon_IntTuples();
}

std::string Vo_Equip_AttrChange::predicateDesc() const {
    if (!_Equip_New) return "";
    // Only an exact match counts, so the text stays empty when the new quality itself unlocks
    // nothing.
    for (const auto& [qual, predicate] : predicatesByQual(*_Equip_New))
        if (qual == _Equip_New->qual) return sm_predicate::getPredicateDesc(predicate);
    return "";
}

OrderedMap<int, std::string> Vo_Equip_AttrAdd::qualPredicateDesc() const {
    OrderedMap<int, std::string> texts;
    for (const auto& [qual, predicate] : predicatesByQual(_Equip))
        texts[qual] = sm_predicate::getPredicateDesc(predicate);
    return texts;
}

OrderedMap<int, bool> Vo_Equip_AttrAdd::qualPredicateUnlock() const {
    OrderedMap<int, bool> unlocked;
    // Bonuses add up: a piece of quality 5 has those listed for 3 and 5 unlocked, but not the one
    // for 6.
    for (const auto& [qual, predicate] : predicatesByQual(_Equip)) unlocked[qual] = _Equip.qual >= qual;
    return unlocked;
}

OrderedMap<int, std::string> Vo_Equip_AttrAdd::gemPredicate() const {
    OrderedMap<int, std::string> texts;
    if (_Equip.qual < Vo_Equip_GemSet::firstQualWithGems) return texts;
    for (const auto& [id, slot] : gemSlot)
        if (slot.isUnlock && slot.isSetGem) texts[slot.ins_gem.qual()] = slot.ins_gem.predicateDesc();
    return texts;
}

std::vector<Vo_Equip_DownGrading> Player::Equip_DownGrading(const Ins_Equip& eq) const {
    // At level 1 and a quality of at most 4 there is nothing to give back. Otherwise both options
    // are returned, and isNotDownGrading marks one that is closed.
    if (eq.level == 1 && eq.qual <= lastQualWithOwnTypes) return {};
    return {Equip_DownGrading_Vo(eq, E_DownGradingType::DownGrading_Level),
        Equip_DownGrading_Vo(eq, E_DownGradingType::DownGrading_Qual)};
}

Vo_Equip_DownGrading Player::Equip_DownGrading_Vo(const Ins_Equip& eq, E_DownGradingType type) {
    // Both options return the full cost of the levels, so it is worked out before they part ways.
    const auto [gold, blueprints] = GetCostGold(eq);
    Vo_Equip_DownGrading option;
    option.type = type;
    option.gold = {1, gold};
    option.tuzhiItem = {blueprintOf(eq), blueprints};
    option.equip.typeId = eq.typeId;
    option.equip.level = eq.level;
    option.equip.qual = eq.qual;
    if (type == E_DownGradingType::DownGrading_Level) {
        option.isNotDownGrading = eq.level == 1;
        option.equip.level = std::min(eq.level, 1);
        return option;
    }
    const TextCell& closed = GameConfigData::Ins().globalsettings().equipQual_NotDownGrading;
    option.isNotDownGrading = std::ranges::count(StrParser::Parser(closed).CommaInt(), eq.qual);
    // A closed option leaves here with the piece's own level and quality and no material, though
    // the gold and blueprints are already filled in.
    if (option.isNotDownGrading) return option;
    option.equip.level = 1;
    option.composeMaterial = ComposeMaterial_Fallback(eq);
    option.equip.qual = Qual_Fallback(eq.qual);
    return option;
}

std::pair<int, int> Player::GetCostGold(const Ins_Equip& eq) {
    int gold = 0, blueprints = 0;
    // Stops before the present level, whose row is the price of a step not yet taken. A piece of
    // level 4 gets back rows 1, 2 and 3; one of level 1 gets nothing.
    for (int level = 1; level < eq.level; ++level)
        if (const sm_equip_levelup_material* cost = GameConfigData::Getequip_levelup_materialMo(level)) {
            gold += cost->needGold;
            blueprints += cost->needItem;
        }
    return {gold, blueprints};
}

// Qualities come in groups; taking a piece apart leads back to the first of its group. 0 when no group has it.
int Player::Qual_Fallback(int curQual) {
    // With the groups "4,5,6;7,8", quality 6 leads back to 4 and quality 8 to 7. A match proves
    // that the group is not empty, so quals[0] exists.
    for (const std::string_view group :
        StrParser::Split(GameConfigData::Ins().globalsettings().equipQualUnlockSkillId, ';'))
        if (const auto& quals = StrParser::Parser(group).CommaInt(); std::ranges::count(quals, curQual))
            return quals[0];
    return 0;
}

std::optional<ItemVo> Player::ComposeMaterial_Fallback(const Ins_Equip& eq) {
    const int first = Qual_Fallback(eq.qual);
    if (!first) return {};
    int count = 0;
    // Each row tells what leaving its quality took, so the present quality is left out. From 6
    // back to 4, with 1 piece taken at quality 4 and 2 at quality 5, the count is 3. At the first
    // quality of a group it is 0.
    for (int qual = first; qual < eq.qual; ++qual) count += materials(qual).count;
    return ItemVo(ItemVo::GetComposeMaterial(eq.posId(), first, 1), count);
}
