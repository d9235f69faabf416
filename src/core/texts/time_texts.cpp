#include "core/texts/time_texts.h"

#include "core/dates.h"

#include <algorithm>

namespace {

struct Units {
    explicit Units(std::int64_t span)
        : days(std::max<std::int64_t>(span, 0) / daySeconds)
        , seconds(std::max<std::int64_t>(span, 0) % daySeconds) {}

    std::string hour() const { return twoDigits(seconds / hourSeconds); }
    std::string minute() const { return twoDigits(seconds / 60 % 60); }
    std::string second() const { return twoDigits(seconds % 60); }

    std::int64_t days, seconds;
};

}

std::string twoDigits(std::int64_t number) { return (number >= 0 && number < 10 ? "0" : "") + std::to_string(number); }

std::string minutesAndSeconds(std::int64_t seconds) {
    const Units span(seconds);
    return span.minute() + ":" + span.second();
}

std::string timeOfDay(std::int64_t seconds) { return Units(seconds).hour() + ":" + minutesAndSeconds(seconds); }

std::string countdown(std::int64_t seconds) {
    return (seconds < daySeconds ? "" : std::to_string(seconds / daySeconds) + "天") + timeOfDay(seconds);
}

std::string shortCountdown(std::int64_t seconds) {
    return seconds < hourSeconds ? minutesAndSeconds(seconds) : countdown(seconds);
}

std::string timeLeft(std::int64_t seconds, std::string_view units) {
    const Units span(seconds);
    std::string text;
    for (const char unit : units) {
        if (unit == 'd') text += twoDigits(span.days) + "天";
        if (unit == 'h') text += span.hour() + "小时";
        if (unit == 'm') text += span.minute() + "分";
        if (unit == 's') text += span.second() + "秒";
    }
    return text;
}
