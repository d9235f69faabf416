/*
 * Small helpers that fill shared window parts and format spans of time as text.
 */
#include "shell/pieces.h"

#include "core/dates.h"
#include "engine/widgets/controls.h"

#include <algorithm>
#include <cstdio>

void showOnly(Object& parent, std::string_view child) {
    // If no child has the name, they are all hidden.
    for (Object* object : parent.children()) object->setActive(object->name == child);
}

void setProgress(const Ui& window, std::string_view bar, double now, double most) {
    const std::string path(bar);
    // The bar is clamped but the text is not: 12 of 10 fills the bar and reads "12/10". Fractions
    // are cut off, so 7.9 reads 7.
    window.find<Image>(path + "/Fill").amount = most > 0 ? float(std::clamp(now / most, 0., 1.)) : 0;
    window.text(path + "/Text", std::to_string(std::int64_t(now)) + "/" + std::to_string(std::int64_t(most)));
}

std::string countdown(std::int64_t seconds) {
    seconds = std::max<std::int64_t>(seconds, 0);
    char clock[16];
    // 93784 seconds are one day and 7384 seconds, which gives "1天02:03:04".
    std::snprintf(
        clock, sizeof clock, "%02d:%02d:%02d", int(seconds / 3600 % 24), int(seconds / 60 % 60), int(seconds % 60));
    return seconds < daySeconds ? clock : std::to_string(seconds / daySeconds) + "天" + clock;
}

std::string minutesAndSeconds(int seconds) {
    char clock[16];
    // Hours are dropped: 3675 seconds are 61 minutes and 15 seconds, shown as "01:15".
    std::snprintf(clock, sizeof clock, "%02d:%02d", seconds / 60 % 60, seconds % 60);
    return clock;
}

std::string timeLeft(std::int64_t seconds, std::string_view units) {
    seconds = std::max<std::int64_t>(seconds, 0);
    std::string text;
    const auto add = [&](std::int64_t number, const char* unit) {
        char digits[24];
        std::snprintf(digits, sizeof digits, "%02lld", static_cast<long long>(number));
        text.append(digits).append(unit);
    };
    // The order of the letters is the order of the text. A larger unit that is not asked for is
    // lost, not carried over: 90000 seconds with "hm" give "01小时00分".
    for (const char unit : units) {
        if (unit == 'd') add(seconds / daySeconds, "天");
        if (unit == 'h') add(seconds / 3600 % 24, "小时");
        if (unit == 'm') add(seconds / 60 % 60, "分");
        if (unit == 's') add(seconds % 60, "秒");
    }
    return text;
}
