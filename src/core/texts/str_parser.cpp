/*
 * Turns text into single values, lists and pairs. TryParse chooses the reader for a type, and
 * Parse, Explode and TuplesX build on it. Bad text gives an empty optional there, an exception in
 * Parse, and is left out of lists and pairs. ParseableString keeps each result after its first
 * use, and Parser keeps one such object for each text and thread.
 */
#include "core/texts/str_parser.h"

#include "core/date_time.h"
#include "core/formats/data_error.h"
#include "core/texts/exact_values.h"
#include "engine/split.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstdint>
#include <type_traits>
#include <unordered_map>

namespace StrParser {

// The result is a view into the given text; it is empty when there is nothing but white space.
std::string_view Trim(std::string_view text) {
    constexpr std::string_view white = " \t\n\v\f\r";
    const std::size_t begin = text.find_first_not_of(white);
    return begin == text.npos ? std::string_view() : text.substr(begin, text.find_last_not_of(white) - begin + 1);
}

std::vector<std::string_view> Split(std::string_view text, const Separator& separator) {
    return split(text, separator.text);
}

// Upper and lower case count the same, so "TRUE" is true; "1" and "0" are no truth values.
static std::optional<bool> parseTruth(std::string_view text) {
    const auto is = [&](std::string_view word) {
        return std::ranges::equal(text, word, {}, [](char letter) { return char(std::tolower(letter)); });
    };
    if (is("true")) return true;
    if (is("false")) return false;
    return {};
}

template<class T> static std::optional<T> parseNumber(std::string_view text) {
    // "+-5" keeps its plus and fails; without it, the rest would be read as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1); // the library knows no "+"
    const char* end = text.data() + text.size();
    T number{};
    const auto read = std::from_chars(text.data(), end, number);
    // All of the text must be used and the value must fit the type: "12a" is no number, nor is
    // "300" for a std::uint8_t.
    return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

// Fractions may have "," between the digits before their point. Words such as "nan" are none.
template<class T> static std::optional<T> parseFraction(std::string_view text) {
    // from_chars alone would accept "nan" and "inf".
    if (text.find_first_not_of("+-.,eE0123456789") != text.npos) return {};
    std::string digits(text);
    const auto point = std::ranges::find(digits, '.');
    // Without a point the whole text is searched. "1,234.5" gives 1234.5, while the comma in
    // "1.2,3" stays and makes the reading fail.
    digits.erase(std::remove(digits.begin(), point, ','), point);
    return parseNumber<T>(digits);
}

// The order of the cases matters: std::string is a class too but has no TryParse, and bool has no
// from_chars. A string is the one type that is taken untrimmed and can't fail.
template<class T> std::optional<T> TryParse(std::string_view text) {
    if constexpr (std::is_same_v<T, std::string>)
        return std::string(text);
    else if constexpr (std::is_same_v<T, bool>)
        return parseTruth(Trim(text));
    else if constexpr (std::is_class_v<T>)
        return T::TryParse(Trim(text));
    else if constexpr (std::is_floating_point_v<T>)
        return parseFraction<T>(Trim(text));
    else
        return parseNumber<T>(Trim(text));
}

template<class T> T Parse(std::string_view text) {
    if (const std::optional<T> value = TryParse<T>(text)) return *value;
    throw DataError("\"" + std::string(text) + "\" is no number of the right kind");
}

// Pieces that can't be read are skipped, so "1,x,3" gives 1 and 3, and an item's index need not be
// its place in the text.
template<class T> std::vector<T> Explode(std::string_view text, const Separator& separator) {
    std::vector<T> items;
    if (text.empty() || separator.text.empty()) return items;
    for (const std::string_view piece : Split(text, separator))
        if (std::optional<T> item = TryParse<T>(piece)) items.push_back(std::move(*item));
    return items;
}

template<class T>
Pairs<T> TuplesX(std::string_view text, const Separator& outerSeperator, const Separator& innerSeperator) {
    Pairs<T> pairs;
    for (const std::string_view piece : Split(text, outerSeperator)) {
        const std::vector<std::string_view> parts = Split(piece, innerSeperator);
        // Exactly two parts make a pair: "1,2;3;4,5" gives (1,2) and (4,5).
        if (parts.size() != 2) continue;
        auto first = TryParse<T>(parts[0]), second = TryParse<T>(parts[1]);
        if (first && second) pairs.emplace_back(std::move(*first), std::move(*second));
    }
    return pairs;
}

// The templates are defined here, out of sight of their users, so each type must be listed below
// or its use won't link.
#define FOR_TYPE(T)                                                                                                    \
    template std::optional<T> TryParse(std::string_view);                                                              \
    template T Parse(std::string_view);                                                                                \
    template std::vector<T> Explode(std::string_view, const Separator&);                                               \
    template Pairs<T> TuplesX(std::string_view, const Separator&, const Separator&);
FOR_TYPE(bool)
FOR_TYPE(std::int8_t)
FOR_TYPE(std::uint8_t)
FOR_TYPE(std::int16_t)
FOR_TYPE(std::uint16_t)
FOR_TYPE(std::int32_t)
FOR_TYPE(std::uint32_t)
FOR_TYPE(std::int64_t)
FOR_TYPE(std::uint64_t)
FOR_TYPE(float)
FOR_TYPE(double)
FOR_TYPE(std::string)
FOR_TYPE(BigInteger)
FOR_TYPE(Decimal)
FOR_TYPE(DateTime)
FOR_TYPE(Guid)

template<class T, class Read> static const T& once(std::unique_ptr<const T>& known, Read read) {
    // A null pointer means not read yet. An empty result is stored as well, so it isn't computed
    // again. The reference stays good as long as the pointer's owner.
    if (!known) known = std::make_unique<const T>(read());
    return *known;
}

const std::vector<int>& ParseableString::CommaInt() {
    return once(commaInts, [&] { return Explode<int>(str, ','); });
}

const std::vector<float>& ParseableString::CommaFloat() {
    return once(commaFloats, [&] { return Explode<float>(str, ','); });
}

const std::vector<int>& ParseableString::UnderScore_int() {
    return once(underscoreInts, [&] { return Explode<int>(str, '_'); });
}

// Reads "1,2;3,4" as (1,2) and (3,4).
const IntPairs& ParseableString::CommaSemicolon_IntTuples() {
    return once(commaPairs, [&] { return TuplesX<int>(';', ','); });
}

// Reads "1:2,3:4" as the same pairs.
const IntPairs& ParseableString::ColonIntTuplesSeperatedWithComma() {
    return once(colonPairs, [&] { return TuplesX<int>(',', ':'); });
}

const std::vector<float>& ParseableString::UnderScore_float() {
    return once(underscoreFloats, [&] { return Explode<float>(str, '_'); });
}

// Copies every piece as it stands. An empty text is split as well, whereas Explode returns at
// once.
static std::vector<std::string> allPieces(std::string_view text, char separator) {
    const auto pieces = Split(text, separator);
    return {pieces.begin(), pieces.end()};
}

const std::vector<std::string>& ParseableString::CommaString() {
    return once(commaTexts, [&] { return allPieces(str, ','); });
}

const std::vector<std::string>& ParseableString::UnderScore_str() {
    return once(underscoreTexts, [&] { return allPieces(str, '_'); });
}

// Strings always parse, so a piece is dropped only for its count of parts, as "a,b,c" is.
const Pairs<std::string>& ParseableString::CommaSemicolon_StringTuples() {
    return once(textPairs, [&] { return TuplesX<std::string>(';', ','); });
}

// Equal texts share one object within a thread, which needs no lock for it. Entries are never
// removed, so the reference is good until the thread ends, and memory grows with each new text.
ParseableString& Parser(std::string_view text) {
    // The texts that the keys point at stand in the cells themselves.
    static thread_local std::unordered_map<std::string_view, std::unique_ptr<ParseableString>> known;
    if (const auto found = known.find(text); found != known.end()) return *found->second;
    auto cell = std::make_unique<ParseableString>(text);
    // The key must view the cell's own copy, as the caller's text may be gone later. It is taken
    // before the pointer is moved; the cell itself stays at its address, even when the map grows.
    const std::string_view key = cell->str;
    return *known.emplace(key, std::move(cell)).first->second;
}

} // namespace StrParser
