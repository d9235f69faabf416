#pragma once

#include "core/enums.h"

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// The names of an enumeration and their values.
class EnumNames {
public:
    EnumNames(std::string_view members, bool areFlags);

    template<class Enum> static const EnumNames& of() {
        static const EnumNames names(membersOf(Enum()), hasFlags(Enum()));
        return names;
    }

    std::optional<std::int64_t> parse(std::string_view text) const;
    std::string text(std::int64_t value) const;

private:
    std::vector<std::pair<std::string_view, std::int64_t>> members;
    bool areFlags;
};

// A name as it is declared, several joined by "," whose bits are joined, or any number for which there is room.
template<class Enum> std::optional<Enum> parseEnum(std::string_view text) {
    using Limits = std::numeric_limits<std::underlying_type_t<Enum>>;
    const std::optional<std::int64_t> value = EnumNames::of<Enum>().parse(text);
    if (!value || *value < std::int64_t(Limits::min()) || *value > std::int64_t(Limits::max())) return {};
    return Enum(*value);
}

template<class Enum> Enum parseEnum(std::string_view text, Enum other) { return parseEnum<Enum>(text).value_or(other); }

// Its name, the names of its flags joined by ", ", or its number.
template<class Enum> std::string enumText(Enum value) { return EnumNames::of<Enum>().text(std::int64_t(value)); }

namespace Enum_Ext {

// Any number for which the enumeration has room, named or not; else the other value.
template<class Enum> constexpr Enum ToEnum(int v, Enum dv) {
    return std::in_range<std::underlying_type_t<Enum>>(v) ? Enum(v) : dv;
}
template<class Enum> constexpr int i4(Enum em) { return int(em); }
template<class Enum> constexpr std::int64_t i8(Enum em) { return std::int64_t(em); }

}
