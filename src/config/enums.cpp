/*
 * Turns the texts of bullet hit columns into flags and gives the display names of attributes and
 * equipment slots.
 */
#include "config/enums.h"

#include "config/rows/bullet_hit_type.h"
#include "core/formats/data_error.h"
#include "core/texts/enum_names.h"
#include "core/texts/str_parser.h"

// An unknown first name makes the whole text mean Dispear, while an unknown later one throws.
// Known names are joined by or: Dispear and Repulse give 1 | 8 = 9.
EF_BulletHitType EF_BulletHitType_Extension::parseAsBulletHitType(std::string_view text) {
    const std::vector<std::string_view> names = StrParser::Split(text, ',');
    const auto first = parseEnum<EF_BulletHitType>(names[0]);
    if (!first) return EF_BulletHitType::Dispear;
    EF_BulletHitType type = *first;
    for (const std::string_view name : names) {
        const auto more = parseEnum<EF_BulletHitType>(name);
        if (!more) throw DataError("no bullet can do \"" + std::string(name) + "\"");
        type |= *more;
    }
    return type;
}

// Places count from 1, as 0 is None in these enums: place 2 reads names[1]. The names must keep
// the order of the enum.
template<int count> static const char* nameAt(const char* const (&names)[count], int place) {
    return place >= 1 && place <= count ? names[place - 1] : "未知";
}

const char* E_AttrTypeName::GetName(E_AttrType type) { return nameAt({"等级上限", "生命", "攻击"}, int(type)); }

const char* EEquipPositionExtension::GetName(E_EquipPosition position) {
    return nameAt({" 头盔", "铠甲", "靴子", "武器", "戒指", "腰带"}, int(position));
}

const char* EEquipPositionExtension_New::GetName(E_EquipPositionNew position) {
    return nameAt({"武器", " 头盔", "手套", "胸甲", "项链", "鞋子"}, int(position));
}
