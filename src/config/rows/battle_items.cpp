#include "config/rows/battle_items.h"

#include "core/texts/str_parser.h"
#include "engine/chance.h"

using StrParser::Split;

// The entries of a drop text that have so many numbers; others are passed over.
static std::vector<std::vector<int>> entriesOf(std::string_view text, std::size_t count) {
    std::vector<std::vector<int>> entries;
    for (const std::string_view entry : Split(text, ',')) {
        std::vector<int> numbers;
        for (const std::string_view part : Split(entry, ':')) {
            const auto number = StrParser::TryParse<int>(part);
            if (!number || numbers.size() == count) break;
            numbers.push_back(*number);
        }
        if (numbers.size() == count) entries.push_back(std::move(numbers));
    }
    return entries;
}

// Draws an entry by its second number, a chance in percent. None when the chances leave something over.
static const std::vector<int>* draw(const std::vector<std::vector<int>>& entries) {
    const int drawn = Chance::range(1, 101);
    long long sum = 0;
    for (const std::vector<int>& entry : entries) {
        if (sum < drawn && sum + entry[1] >= drawn) return &entry;
        sum += entry[1];
    }
    return nullptr;
}

int sm_battleBox::rollDropstr(std::string_view str) {
    const auto entries = entriesOf(str, 2);
    const std::vector<int>* drawn = draw(entries);
    return drawn ? (*drawn)[0] : 0;
}

int sm_battleBox::GetWoodBoxBoomItems(std::string_view dropStr) const {
    return rollDropstr(dropStr.empty() ? std::string_view(extends) : dropStr);
}

int sm_battleBox::GetEquipBoxItem() const { return rollDropstr(extends); }

// Entries are "skills:chance:least gold:most gold"; the most is never reached.
sm_battleBox::SkillBoxBoomResult sm_battleBox::GetSkillBoxBoomIds() const {
    const auto entries = entriesOf(extends, 4);
    const std::vector<int>* drawn = draw(entries);
    if (!drawn) return {};
    return {(*drawn)[0], Chance::range((*drawn)[2], (*drawn)[3])};
}

// Two drop texts, joined by "|": how many items there are, and what each of them is.
std::vector<int> sm_battleBox::GetGoldBoxBoomItems() const {
    std::vector<int> items;
    const std::vector<std::string_view> parts = Split(extends, '|');
    if (parts.size() < 2) return items;
    for (int left = rollDropstr(parts[0]); left > 0; --left) items.push_back(rollDropstr(parts[1]));
    return items;
}
