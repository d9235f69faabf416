#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// The names of an enumeration, for the cells that hold them and for the log.
class EnumNames {
public:
    EnumNames(std::string_view members, bool areFlags);

    // A name as it is declared, several joined by "," whose bits are joined, or any number.
    std::optional<std::int64_t> parse(std::string_view text) const;
    std::string text(std::int64_t value) const;

private:
    std::vector<std::pair<std::string_view, std::int64_t>> members;
    bool areFlags;
};

// An enumeration whose names stand in the game's data: ENUM(Colour, int, red, green, blue = 7);
#define ENUM(Name, Width, ...)                                                                                         \
    enum class Name : Width { __VA_ARGS__ };                                                                           \
    inline const EnumNames& namesOf(Name) {                                                                            \
        static const EnumNames names(#__VA_ARGS__, false);                                                             \
        return names;                                                                                                  \
    }                                                                                                                  \
    static_assert(true)

// The same for values that are combined bit by bit.
#define FLAGS(Name, Width, ...)                                                                                        \
    enum class Name : Width { __VA_ARGS__ };                                                                           \
    constexpr Name operator|(Name a, Name b) { return Name(Width(a) | Width(b)); }                                     \
    constexpr Name operator&(Name a, Name b) { return Name(Width(a) & Width(b)); }                                     \
    constexpr Name& operator|=(Name& a, Name b) { return a = a | b; }                                                  \
    inline const EnumNames& namesOf(Name) {                                                                            \
        static const EnumNames names(#__VA_ARGS__, true);                                                              \
        return names;                                                                                                  \
    }                                                                                                                  \
    static_assert(true)

template<class Enum> constexpr bool has(Enum set, Enum flags) { return (set & flags) == flags; }

// None for a text that names nothing, or a number that the enumeration has no room for.
template<class Enum> std::optional<Enum> parseEnum(std::string_view text) {
    using Limits = std::numeric_limits<std::underlying_type_t<Enum>>;
    const std::optional<std::int64_t> value = namesOf(Enum()).parse(text);
    if (!value || *value < std::int64_t(Limits::min()) || *value > std::int64_t(Limits::max())) return {};
    return Enum(*value);
}

template<class Enum> std::string enumText(Enum value) { return namesOf(value).text(std::int64_t(value)); }
