/*
 * Works out what a window shows of hatching slots, eggs and pet areas. The views hold ids and a
 * few numbers, and look up the config row again on each call. Mo() and mo() return null when there
 * is no such row; the other methods turn that into an empty text, zero or no item.
 */
#include "player/views/pet_views.h"

#include "config/rows/pets.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/records/signed_in.h"

#include <algorithm>
#include <cmath>

constexpr int cash = 2;
constexpr int blockSeconds = 600; // the price of haste falls every ten minutes

const sm_pet_egg* Vo_Pet_BreedInfo::Mo() const { return GameConfigData::Getpet_eggMo(eggId); }

ItemVo Vo_Pet_BreedInfo::buySlotCost() const {
    // With the pairs (2, 100) and (3, 200), slot 3 costs 200; a slot that is not listed costs 0.
    const TextCell& prices = GameConfigData::Ins().glc2().Pet_BreedLocationUnlockInfo;
    for (const auto& [slot, price] : StrParser::Parser(prices).CommaSemicolon_IntTuples())
        if (slot == slotId) return {cash, price};
    return {cash, 0};
}

// The egg is checked first, because an empty slot with endTs 0 would otherwise count as complete.
bool Vo_Pet_BreedInfo::isCompleteBreed() const { return eggId >= 1 && SignedIn::GetCurrentUnixTimeStamp() >= endTs; }

std::string Vo_Pet_BreedInfo::eggIcon() const { return Mo() ? Mo()->icon : ""; }

int Vo_Pet_BreedInfo::GetFastBreedCash() const {
    const sm_pet_egg* egg = Mo();
    const int left = endTs - int(SignedIn::GetCurrentUnixTimeStamp());
    if (!egg || left <= 0) return 0;
    const int cost = StrParser::number<int>(egg->fastBreed_cost);
    // Whole blocks only. With cost 60 and breedTs 3600 there are 6 blocks of 10 each; at 1500
    // seconds left, 2100 have passed, which is 3 blocks, so the price is 60 - 30 = 30. An egg that
    // hatches in under 600 seconds has 0 blocks and keeps its full price.
    const int blocks = egg->breedTs / blockSeconds;
    const int spent = (egg->breedTs - left) / blockSeconds * (blocks ? cost / blocks : 0);
    return std::max(cost - spent, 0);
}

const sm_pet_egg* Vo_Pet_BreedPreviewInfo::Mo() const { return GameConfigData::Getpet_eggMo(eggId); }

std::optional<ItemVo> Vo_Pet_BreedPreviewInfo::reward() const {
    const auto items = ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_pet_egg::reward));
    return items.empty() ? std::nullopt : std::optional(items[0]);
}

std::optional<ItemVo> Vo_Pet_BreedPreviewInfo::perCardItem() const {
    return Mo() ? std::optional(ItemVo(Mo()->perItemId, 1)) : std::nullopt;
}

int Vo_Pet_BreedPreviewInfo::breedTs() const { return Mo() ? Mo()->breedTs / 60 : 0; }

// Each entry is "rarity,quality,type,weight".
std::vector<Vo_PetAttr> Vo_Pet_BreedPreviewInfo::per() const {
    std::vector<Vo_PetAttr> kinds;
    double sum = 0;
    for (const std::string_view entry : StrParser::Split(Mo() ? std::string_view(Mo()->per) : "", ';')) {
        const std::vector<int>& fields = StrParser::Parser(entry).CommaInt();
        // A malformed entry is left out of the sum too, so the remaining chances still share the
        // whole 100 percent.
        if (fields.size() != 4) continue;
        kinds.push_back({fields[0], fields[1], fields[2], double(fields[3])});
        sum += fields[3];
    }
    // Rounds to two decimals of a percent: weights 1 and 2 become 33.33 and 66.67. Weights that
    // sum to 0 give 0 rather than a division by zero.
    for (Vo_PetAttr& kind : kinds) kind.per = sum > 0 ? std::nearbyint(kind.per / sum * 10'000) / 10'000 * 100 : 0;
    return kinds;
}

const sm_pet_area_level* Vo_Pet_Output::mo() const { return GameConfigData::Getpet_area_levelMo(areaId, 1); }
std::string Vo_Pet_Output::areaName() const { return mo() ? mo()->name : ""; }
