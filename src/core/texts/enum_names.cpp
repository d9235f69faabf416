/*
 * Splits a declaration into names and values once, then searches that list in both directions. The
 * names are views, so the declared text must outlive the object.
 */
#include "core/texts/enum_names.h"

#include "core/texts/str_parser.h"

#include <algorithm>

// A member without a value follows the one before it: "A, B = 5, C" gives 0, 5 and 6.
EnumNames::EnumNames(std::string_view declared, bool areFlags) : areFlags(areFlags) {
    std::int64_t value = 0;
    for (const std::string_view member : StrParser::Split(declared, ',')) {
        const std::vector<std::string_view> parts = StrParser::Split(member, '=');
        if (parts.size() == 2) value = StrParser::Parse<std::int64_t>(parts[1]);
        members.emplace_back(StrParser::Trim(parts[0]), value++);
    }
}

std::optional<std::int64_t> EnumNames::parse(std::string_view text) const {
    if (const auto number = StrParser::TryParse<std::int64_t>(text)) return number;
    std::int64_t value = 0;
    for (const std::string_view part : StrParser::Split(text, ',')) {
        const auto named = std::ranges::find(members, StrParser::Trim(part), &decltype(members)::value_type::first);
        if (named == members.end()) return {};
        // With A = 1 and B = 2, "A, B" gives 3; one unknown name fails the whole text.
        value |= named->second;
    }
    return value;
}

std::string EnumNames::text(std::int64_t value) const {
    for (const auto& [name, named] : members)
        if (named == value) return std::string(name);
    std::string text;
    std::int64_t rest = value;
    // Goes from the last member to the first and puts each name in front, so the text is in
    // declared order: 3 gives "A, B".
    for (auto member = members.rbegin(); areFlags && member != members.rend(); ++member) {
        if (!member->second || (rest & member->second) != member->second) continue;
        rest &= ~member->second;
        text = std::string(member->first) + (text.empty() ? "" : ", ") + text;
    }
    // Bits that no member covers turn the whole value into a number.
    return rest || !areFlags ? std::to_string(value) : text;
}
