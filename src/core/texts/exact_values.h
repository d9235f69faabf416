#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Values that a cell can hold and no built-in type does. StrParser reads them; nothing uses them yet.

// A whole number of any length.
struct BigInteger {
    bool isNegative = false;
    std::string digits = "0"; // without zeros in front

    static std::optional<BigInteger> TryParse(std::string_view text);
    bool operator==(const BigInteger&) const = default;
};

// A fraction as it was written: 12.50 is 1250 units with a scale of 2. Units have 96 bits and the scale goes up to 28;
// further places are rounded off.
struct Decimal {
    BigInteger units;
    int scale = 0;

    static std::optional<Decimal> TryParse(std::string_view text);
    bool operator==(const Decimal&) const = default;
};

// 32 hexadecimal digits, plain or in groups of 8-4-4-4-12, which may stand in braces or parentheses.
struct Guid {
    std::array<std::uint8_t, 16> bytes{}; // in the order of the text

    static std::optional<Guid> TryParse(std::string_view text);
    bool operator==(const Guid&) const = default;
};
