/*
 * Reads numbers as strings of digits, so that no built-in type limits or rounds them. BigInteger
 * and Decimal take the sign off first and share numberOf, which gives each value one form. Text
 * that doesn't fit the form gives an empty optional.
 */
#include "core/texts/exact_values.h"

#include <algorithm>
#include <charconv>

// True of an empty text too, so callers test for that themselves.
static bool isDigits(std::string_view text) { return text.find_first_not_of("0123456789") == text.npos; }

static bool takeSign(std::string_view& text) {
    const bool isNegative = text.starts_with('-');
    if (isNegative || text.starts_with('+')) text.remove_prefix(1);
    return isNegative;
}

// Zero loses its sign, so "-0" and "000" compare equal to "0".
static BigInteger numberOf(bool isNegative, std::string_view digits) {
    const std::size_t first = digits.find_first_not_of('0');
    return first == digits.npos ? BigInteger() : BigInteger{isNegative, std::string(digits.substr(first))};
}

std::optional<BigInteger> BigInteger::TryParse(std::string_view text) {
    const bool isNegative = takeSign(text);
    if (text.empty() || !isDigits(text)) return {};
    return numberOf(isNegative, text);
}

static bool fits96Bits(const BigInteger& number) {
    // This is 2^96 - 1. Without zeros in front, numbers of equal length compare as texts just as
    // they do by value.
    constexpr std::string_view most = "79228162514264337593543950335";
    return number.digits.size() < most.size() || (number.digits.size() == most.size() && number.digits <= most);
}

// The first digits of a number that begins with a 0; a rest of one half and more rounds them up.
static std::string rounded(const std::string& digits, std::size_t count) {
    std::string kept = digits.substr(0, count);
    if (count == digits.size() || digits[count] < '5') return kept;
    // The 0 in front ensures that a digit other than 9 is found: "0995" cut to three digits is
    // "099" and becomes "100".
    const std::size_t raised = kept.find_last_not_of('9');
    ++kept[raised];
    return kept.replace(raised + 1, count, count - raised - 1, '0');
}

std::optional<Decimal> Decimal::TryParse(std::string_view text) {
    constexpr std::size_t mostPlaces = 28;
    const bool isNegative = takeSign(text);
    const std::size_t point = std::min(text.find('.'), text.size());
    std::string whole(text.substr(0, point));
    // Commas are dropped before the point only; one behind it fails the test of the digits.
    std::erase(whole, ',');
    const std::string places(text.substr(std::min(point + 1, text.size())));
    const std::string digits = "0" + whole + places;
    if (digits.size() == 1 || !isDigits(digits)) return {};
    // Gives up one place after another until the units fit 96 bits. Each try rounds the original
    // digits, so no rounding builds on another. A whole part that is too large fails even at scale
    // 0.
    for (int scale = int(std::min(places.size(), mostPlaces)); scale >= 0; --scale) {
        const BigInteger units = numberOf(isNegative, rounded(digits, 1 + whole.size() + std::size_t(scale)));
        if (fits96Bits(units)) return Decimal{units, scale};
    }
    return {};
}

std::optional<Guid> Guid::TryParse(std::string_view text) {
    if (text.size() == 38 && ((text[0] == '{' && text[37] == '}') || (text[0] == '(' && text[37] == ')')))
        text = text.substr(1, 36);
    std::string digits(text);
    // From right to left, so that removing one dash doesn't shift the places of those still to
    // come. A missing dash leaves more than 32 characters.
    if (digits.size() == 36)
        for (const std::size_t dash : {23, 18, 13, 8})
            if (digits[dash] == '-') digits.erase(dash, 1);
    if (digits.size() != 32) return {};
    Guid guid;
    for (std::size_t i = 0; i < guid.bytes.size(); ++i) {
        const char* pair = digits.data() + 2 * i;
        // Both characters must be read, or "1g" would pass as 1.
        if (std::from_chars(pair, pair + 2, guid.bytes[i], 16).ptr != pair + 2) return {};
    }
    return guid;
}
