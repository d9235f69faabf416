#pragma once

// Enumerations whose names stand in the game's data. This header is light, as all of the battle includes it; texts are
// turned into values and back by core/texts/enum_names.h.

// ENUM(Colour, int, red, green, blue = 7);
#define ENUM(Name, Width, ...)                                                                                         \
    enum class Name : Width { __VA_ARGS__ };                                                                           \
    constexpr bool hasFlags(Name) { return false; }                                                                    \
    constexpr const char* membersOf(Name) { return #__VA_ARGS__; }                                                     \
    static_assert(true)

// The same for values that are combined bit by bit.
#define FLAGS(Name, Width, ...)                                                                                        \
    enum class Name : Width { __VA_ARGS__ };                                                                           \
    constexpr Name operator|(Name a, Name b) { return Name(int(a) | int(b)); }                                         \
    constexpr Name operator&(Name a, Name b) { return Name(int(a) & int(b)); }                                         \
    constexpr Name& operator|=(Name& a, Name b) { return a = a | b; }                                                  \
    constexpr bool hasFlags(Name) { return true; }                                                                     \
    constexpr const char* membersOf(Name) { return #__VA_ARGS__; }                                                     \
    static_assert(true)

// Does a set of flags hold all of these?
template<class Enum> constexpr bool has(Enum set, Enum flags) { return (set & flags) == flags; }
