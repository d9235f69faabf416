#pragma once

// A colour with its opacity.

#include <cstdint>
#include <optional>
#include <string_view>

struct Color {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    constexpr bool operator==(const Color&) const = default;
    constexpr Color withAlpha(float alpha) const { return {r, g, b, std::uint8_t(alpha * 255 + 0.5f)}; }
    // Tints: white leaves the other colour as it is.
    constexpr Color operator*(Color o) const {
        return {std::uint8_t(r * o.r / 255), std::uint8_t(g * o.g / 255), std::uint8_t(b * o.b / 255),
            std::uint8_t(a * o.a / 255)};
    }

    // "#rrggbb" or "#rrggbbaa"
    static std::optional<Color> parse(std::string_view text);
};

inline constexpr Color white{}, black{0, 0, 0, 255}, transparent{0, 0, 0, 0};
