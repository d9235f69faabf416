/*
 * Builds lists of ItemVo copies from the player's counts, gems and equipment. Stacked items carry
 * a type and a count, while won gems and pieces are looked up by uid and listed one by one.
 */
#include "player/records/info_store.h"

#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "config/store.h"
#include "core/texts/str_parser.h"

#include <algorithm>

int Info_Store::GetHeroDebrisCount(int HeroId) const {
    const sm_hero* hero = GameConfigData::GetheroMo(HeroId);
    if (!hero) return 0;
    // Only the type before the first comma is used: "205,30" asks how many of item 205 are owned.
    // Text that is no number gives 0.
    const auto type = StrParser::TryParse<int>(StrParser::Split(hero->heroDebris_need, ',')[0]);
    return type ? GetItemNum(*type) : 0;
}

static void sortByType(std::vector<ItemVo>& items) { std::ranges::stable_sort(items, std::greater(), &ItemVo::typeId); }

std::vector<ItemVo> Info_Store::GetAllItems() const {
    std::vector<ItemVo> all;
    all.reserve(items.size());
    for (const auto& [type, count] : items) all.emplace_back(type, count);
    sortByType(all);
    return all;
}

std::vector<ItemVo> Info_Store::GetTuzhiList() const {
    std::vector<ItemVo> blueprints = GetAllItems();
    std::erase_if(blueprints, [](const ItemVo& item) { return item.ItemType() != EnumItemType::Tuzhi; });
    return blueprints;
}

std::vector<ItemVo> Info_Store::GetStoreItems_All() const {
    std::vector<ItemVo> all = GetItems_Store();
    std::ranges::move(GetGems_Store(), std::back_inserter(all));
    // Sorted again because the gems were appended behind the items. The sort is stable, so within
    // a type the items stay first.
    sortByType(all);
    return all;
}

template<class Owned> static std::vector<ItemVo> named(const OrderedMap<int, Owned>& owned, std::string_view uids) {
    std::vector<ItemVo> items;
    for (const std::string_view uid : StrParser::Split(uids, ',')) {
        const auto number = StrParser::TryParse<int>(uid);
        const Owned* found = number ? owned.find(*number) : nullptr;
        // Uids that are no number or are not owned are left out; the rest keep the order of the
        // text, each with a count of 1.
        if (found) items.emplace_back(found->typeId, 1).uid = uid;
    }
    return items;
}

std::vector<ItemVo> Info_Store::ParsItemContentStr_gem_zip(std::string_view reward_Gem) const {
    return named(gemStore, reward_Gem);
}

std::vector<ItemVo> Info_Store::ParsItemContentStr_equip_zip(std::string_view reward_equip) const {
    return named(equip, reward_equip);
}
