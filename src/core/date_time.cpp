/*
 * Turns Unix seconds into moments with a zone and reads dates from text. TryParse moves one
 * pointer along the text through date, time, fraction and zone, where each part after the date may
 * be absent. The pointer must finish at the very end, or there is no result.
 */
#include "core/date_time.h"

#include "core/dates.h"
#include "engine/clock.h"

#include <chrono>
#include <ctime>
#include <initializer_list>
#include <string>

DateTime DateTimeExtension::FromUnixStamp(std::uint32_t uiStamp) {
    return DateTime::fromUnixSeconds(uiStamp, Clock::zoneOffset());
}

// The day turns at midnight in Beijing, whatever offset dt carries.
int DateTimeExtension::tsDay(DateTime dt) { return ::tsDay(dt.unixSeconds()); }

// Reads what fits the first of these forms and moves on behind it.
static bool read(const char*& text, std::initializer_list<const char*> forms, std::tm& parts) {
    for (const char* form : forms) {
        // Each form works on a copy, so a failed attempt leaves no half-read fields in parts.
        std::tm tried = parts;
        const char* rest = strptime(text, form, &tried);
        if (!rest) continue;
        text = rest;
        parts = tried;
        return true;
    }
    return false;
}

static std::int64_t readFraction(const char*& text) {
    if (*text != '.') return 0;
    std::int64_t ticks = 0;
    // For ".25" the worth falls to 1,000,000 and then 100,000, giving 2,500,000 ticks. Beyond
    // seven digits it is 0, so further digits are skipped without effect.
    for (std::int64_t worth = DateTime::ticksPerSecond; *++text >= '0' && *text <= '9';)
        ticks += (*text - '0') * (worth /= 10);
    return ticks;
}

std::optional<DateTime> DateTime::TryParse(std::string_view text) {
    using namespace std::chrono;
    const std::string whole(text);
    const char* rest = whole.c_str();
    std::tm parts{}, zone{};
    if (!read(rest, {"%Y-%m-%d", "%Y/%m/%d"}, parts)) return {};
    const auto date = year(parts.tm_year + 1900) / (parts.tm_mon + 1) / parts.tm_mday;
    const bool hasSeconds = read(rest, {"T%H:%M:%S", " %H:%M:%S"}, parts);
    if (!hasSeconds) read(rest, {"T%H:%M", " %H:%M"}, parts);
    const std::int64_t fraction = hasSeconds ? readFraction(rest) : 0;
    const int offset = read(rest, {"%z"}, zone) ? int(zone.tm_gmtoff) : Clock::zoneOffset();
    // date.ok() turns away days that the month lacks, such as 30 February.
    if (rest != whole.c_str() + whole.size() || !date.ok() || date.year() < year(1)) return {};

    const sys_seconds shown = sys_days(date) + hours(parts.tm_hour) + minutes(parts.tm_min) + seconds(parts.tm_sec);
    // 08:05 at +08:00 loses 28,800 seconds and is stored as 00:05 UTC.
    DateTime moment = fromUnixSeconds(shown.time_since_epoch().count() - offset, offset);
    moment.ticks += fraction;
    return moment;
}
