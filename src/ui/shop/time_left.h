#pragma once

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <string>
#include <string_view>

// A span of time in the units that are asked for, each with two digits: "dhm" gives "01天02小时03分". Nothing is left
// of a moment that has passed.
inline std::string timeLeft(std::int64_t seconds, std::string_view units) {
    seconds = std::max<std::int64_t>(seconds, 0);
    std::string text;
    const auto add = [&](std::int64_t number, const char* unit) {
        char digits[24];
        std::snprintf(digits, sizeof digits, "%02lld", static_cast<long long>(number));
        text.append(digits).append(unit);
    };
    for (const char unit : units) {
        if (unit == 'd') add(seconds / 86400, "天");
        if (unit == 'h') add(seconds / 3600 % 24, "小时");
        if (unit == 'm') add(seconds / 60 % 60, "分");
        if (unit == 's') add(seconds % 60, "秒");
    }
    return text;
}
