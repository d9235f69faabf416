#include "config/rows/equipment.h"

#include "config/store.h"
#include "core/texts/str_parser.h"

#include <algorithm>

// A piece that is passed over would move the later ones into its place.
std::optional<sm_equip_compose::Materials> sm_equip_compose::materials() const {
    StrParser::ParseableString& cell = StrParser::Parser(compose_condition);
    const std::vector<int>& numbers = cell.CommaInt();
    if (numbers.size() < 3 || numbers.size() != cell.CommaString().size()) return {};
    return Materials{numbers[0], numbers[1], numbers[2]};
}

std::map<int, const sm_gem*> sm_gem::GetGemConfInfo(int posId) {
    std::map<int, const sm_gem*> gems;
    for (const sm_gem& gem : GameConfigData::Ins().Gem())
        if (gem.position == posId && !gem.synthesis.empty()) gems.emplace(gem.qual, &gem);
    return gems;
}

// Gems have the qualities 1 to 7. The positions of any other stay in the order of the table.
std::map<int, OrderedMap<int, const sm_gem*>> sm_gem::GetGemConfInfo() {
    std::vector<const sm_gem*> rows;
    for (const sm_gem& gem : GameConfigData::Ins().Gem())
        if (!gem.synthesis.empty()) rows.push_back(&gem);
    std::ranges::stable_sort(
        rows, {}, [](const sm_gem* gem) { return gem->qual >= 1 && gem->qual <= 7 ? gem->position : 0; });
    std::map<int, OrderedMap<int, const sm_gem*>> gems;
    for (const sm_gem* gem : rows)
        if (const sm_gem*& first = gems[gem->qual][gem->position]; !first) first = gem;
    return gems;
}
