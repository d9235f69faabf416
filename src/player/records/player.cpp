/*
 * Combines the player's records with the configuration into stamina, treasure values, predicates
 * and red tips. Stamina is not counted up by a timer but computed from the last saved amount and
 * its moment. The predicate methods each collect pointers to configured rows from one source:
 * evolution steps, treasures in slots, or worn equipment with its gems and suits. Nothing is
 * cached, so each call sees the records as they are now.
 */
#include "player/records/player.h"

#include "config/rows/equipment.h"
#include "config/rows/heroes.h"
#include "config/rows/settings.h"
#include "config/rows/treasures.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/records/signed_in.h"
#include "player/rules/equip_views.h"
#include "player/rules/vo_hero.h"

#include <algorithm>

int Player::GetTili_RecoverrMax() const {
    const sm_globalsettings& settings = GameConfigData::Ins().globalsettings();
    // The honour card is judged by the current time, even when TiliAt is asked about another
    // moment.
    return settings.tili_RecoverrMax +
        (privateState.isHonourCardValid() ? settings.tili_RecoverrMax_Add_HonourCard : 0);
}

int Player::CurTili() const { return TiliAt(SignedIn::GetCurrentUnixTimeStamp()); }

// Only what has grown since is limited.
int Player::TiliAt(std::int64_t moment) const {
    const int secondsEach = GameConfigData::Ins().globalsettings().tili_RecoverTS;
    // Only full intervals count, and an interval of 0 means no recovery and avoids a division by
    // zero.
    const int regained = secondsEach ? int((moment - baseInfo.tili_ts) / secondsEach) : 0;
    // With 50 saved, a limit of 100 and 300 seconds each, 3000 seconds later it is 60, and after a
    // very long time 150, not 100. A moment before tili_ts gives a negative gain, hence the floor
    // at 0.
    return std::max(baseInfo.tili + std::min(GetTili_RecoverrMax(), regained), 0);
}

static void append(Predicates& predicates, int id) {
    // Ids without a row are skipped, so the lists never hold a null pointer.
    if (const sm_predicate* predicate = GameConfigData::GetpredicateMo(id)) predicates.push_back(predicate);
}

Predicates Player::EnvovleLeft() const {
    Predicates predicates;
    for (const sm_evolve& step : GameConfigData::Ins().Evolve())
        if (step.typeId <= gates.evolveMaxId_left) append(predicates, step.predicateId);
    return predicates;
}

Predicates Player::EnvovleRight() const {
    Predicates predicates;
    // Rows with an id below 1 have to be skipped explicitly, as they would pass the upper limit as
    // well.
    for (const sm_evolve& step : GameConfigData::Ins().Evolve())
        if (step.specificEvolveId >= 1 && step.specificEvolveId <= gates.evolveMaxId_right)
            append(predicates, step.specificPredicateId);
    return predicates;
}

// Empty slots are visited too, and the treasure is null when the player has none of that type, so
// each visitor has to check.
template<class Visit> static void eachSlot(const Info_Store& store, Visit visit) {
    for (const auto* slots : {&store.fabao_equip_zhudong, &store.fabao_equip_beidong})
        for (const auto& [slot, type] : *slots) visit(type, store.fabao_star.find(type));
}

int Player::fabao_atk() const {
    int sum = 0;
    eachSlot(store, [&](int, const Ins_FaBao* owned) { sum += owned ? owned->atk() : 0; });
    return sum;
}

int Player::fabao_hp() const {
    int sum = 0;
    eachSlot(store, [&](int, const Ins_FaBao* owned) { sum += owned ? owned->hp() : 0; });
    return sum;
}

Predicates Player::EquipedFabaoPredicates() const {
    Predicates predicates;
    eachSlot(store, [&](int type, const Ins_FaBao* owned) {
        // A treasure in a slot without a record counts as star 1 here, while it adds nothing to
        // attack or health.
        const sm_fabao* row = type ? GameConfigData::GetfabaoMo(type, owned ? owned->star : 1) : nullptr;
        if (row) std::ranges::copy(row->skillPredicates(), std::back_inserter(predicates));
    });
    return predicates;
}

Predicates Player::EquipInlayPredicates(int equip_pos) const {
    Predicates predicates;
    for (const Ins_Equip* piece : store.worn()) {
        // Position 0 takes the gems of all worn pieces. The position narrows only the gems:
        // unlocked predicates of every worn piece and the suits are added in any case.
        if (!equip_pos || piece->posId() == equip_pos)
            for (const auto& [slot, uid] : piece->gemSetSlot)
                if (const Ins_Gem* gem = uid >= 2 ? store.gemStore.find(uid) : nullptr)
                    append(predicates, gem->predicateId);
        std::ranges::copy(piece->UnlockedPredicates(), std::back_inserter(predicates));
    }
    for (const Vo_Equip_Suit& suit : store.Equip_Suit_All())
        append(predicates, StrParser::number<int>(suit.Mo()->effect));
    return predicates;
}

std::string Player::GetItem_Gem_PredicateDesc(std::string_view uid) const {
    const Ins_Gem* gem = store.gemStore.find(StrParser::number<int>(uid));
    return gem ? gem->predicateDesc() : "";
}

bool Player::isHadRedTip_equip(int equipUid) const {
    const Ins_Equip* piece = store.equip.find(equipUid);
    // A uid that is not in the store gives false, so locations without a piece need no check of
    // their own.
    return piece && Vo_Equip_levelUpGrade(*piece, *this).isCanLevelUp();
}

bool Player::isHadRedTip_equip_all() const {
    return std::ranges::any_of(
        store.equipLocation, [this](const auto& slot) { return isHadRedTip_equip(slot.second); });
}

void Player::UpdateGuideTypeState(int guideType, int forceSave) {
    baseInfo.guide_type = guideType;
    baseInfo.guide_type_forceSave = forceSave;
}

int Player::isTriggerGuide() const {
    // The first entry is the guide to show; 0 means none.
    return privateState.funUnlockRecord_3.empty() ? 0 : privateState.funUnlockRecord_3[0];
}
