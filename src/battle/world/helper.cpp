/*
 * Picks places around a point and turns damage into short text. The random places lie on a circle
 * or an ellipse about the given point and may fall outside the map; GetSceenInPos brings a place
 * back inside. GetStringHurt keeps its last number and text in static storage, so the text behind
 * its pointer lasts only until a call with another number.
 */
#include "battle/world/helper.h"

#include <charconv>
#include <cmath>
#include <cstdio>

Vec3 GeneralHelper::GetSeenOutBoxPos(Vec3 pos, Random& random) {
    const float angle = random.fraction() * pi * 2, distance = random.fraction() * 8 + 12;
    return {pos.x + distance * cosine(angle), pos.y + distance * sine(angle), pos.z};
}

Vec3 GeneralHelper::GetSeenOutPos(Vec3 pos, const MainCameraData& camera, Random& random, float offsetDis) {
    const float angle = random.fraction() * pi * 2;
    const float wide = camera.mapHorizontal + offsetDis * random.fraction();
    const float high = camera.mapVertical + offsetDis * random.fraction();
    return {pos.x + wide * cosine(angle), pos.y + high * sine(angle), pos.z};
}

Vec3 GeneralHelper::GetSceenInPos(Vec3 pos, const MapBorderData& border, float zPos) {
    const Vec3 inside = border.GetMapPos(pos);
    return {inside.x, inside.y, zPos};
}

const char* GeneralHelper::GetStringHurt(double hurt) {
    static double lastHurt = 0;
    static char lastStringHurt[32] = "0";
    if (hurt == lastHurt) return lastStringHurt;
    lastHurt = hurt;
    static constexpr struct {
        double from, unit;
        char letter;
    } steps[] = {{1e12, 1e12, 'T'}, {1e9, 1e9, 'B'}, {1e6, 1e6, 'M'}, {1e4, 1e3, 'K'}};
    lastStringHurt[0] = 0;
    // NaN gets an empty text. It never equals lastHurt, so it is worked out again at each call.
    if (std::isnan(hurt)) return lastStringHurt;
    for (const auto& step : steps) {
        // The largest unit comes first. 12345 gives 123 tenths of a thousand and reads 12.3K;
        // 1000000 gives 10 tenths and drops the zero: 1M. Numbers below 10000, negative ones among
        // them, pass every step and are written without a letter.
        if (hurt < step.from) continue;
        const long long tenths = std::llround(hurt / step.unit * 10);
        if (tenths % 10)
            std::snprintf(lastStringHurt, sizeof lastStringHurt, "%lld.%lld%c", tenths / 10, tenths % 10, step.letter);
        else
            std::snprintf(lastStringHurt, sizeof lastStringHurt, "%lld%c", tenths / 10, step.letter);
        return lastStringHurt;
    }
    char* const end = lastStringHurt + sizeof lastStringHurt - 1;
    auto written = std::to_chars(lastStringHurt, end, hurt, std::chars_format::fixed);
    if (written.ec != std::errc()) written = std::to_chars(lastStringHurt, end, hurt); // with an exponent all fit
    *written.ptr = 0;
    return lastStringHurt;
}
