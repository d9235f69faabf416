/*
 * Reckons angles and rotations from double arithmetic and short power series. Sine and cosine
 * share one reduction to a small angle, and both inverses go through one arc tangent. The rotation
 * functions build on these: `turned` measures the angle that is left and hands `slerp` a fraction
 * of it.
 */
#include "engine/world/numbers.h"

#include <climits>
#include <cmath>

// Sums and products of doubles are the same everywhere, and their error is far below what a float can show.
static double sineNearZero(double a) {
    const double s = a * a;
    return a * (1 + s * (-1.0 / 6 + s * (1.0 / 120 + s * (-1.0 / 5040 + s * (1.0 / 362880 - s / 39916800)))));
}
static double cosineNearZero(double a) {
    const double s = a * a;
    return 1 +
        s * (-0.5 + s * (1.0 / 24 + s * (-1.0 / 720 + s * (1.0 / 40320 + s * (-1.0 / 3628800 + s / 479001600)))));
}

// The angle is brought within an eighth of a turn of 0 by quarter turns.
static float sineAfter(double radians, int quarters) {
    constexpr double quarter = 1.5707963267948966;
    // Written so that no number at all fails it too; the bound also keeps the cast below in range.
    // Cosine gives 0 here as well.
    if (!(std::fabs(radians) < 1e9)) return 0;
    const double turns = std::nearbyint(radians / quarter);
    const double rest = radians - turns * quarter;
    // 2 radians make 1 quarter with 0.429 left, and the cosine of 0.429 is 0.909, the sine of 2.
    // Below 0 the mask still holds: -1 & 3 is 3.
    switch ((static_cast<long long>(turns) + quarters) & 3) {
    case 0:
        return float(sineNearZero(rest));
    case 1:
        return float(cosineNearZero(rest));
    case 2:
        return float(-sineNearZero(rest));
    default:
        return float(-cosineNearZero(rest));
    }
}

float sine(float radians) { return sineAfter(radians, 0); }
float cosine(float radians) { return sineAfter(radians, 1); }

static double arcTangentOfFraction(double t) {
    constexpr double root3 = 1.7320508075688772, sixth = 0.5235987755982989, tangentOfTwelfth = 0.2679491924311227;
    double start = 0;
    // The series converges slowly near 1, so beyond 15 degrees the angle is measured from 30: t =
    // 1 becomes 0.268, again within the bound.
    if (t > tangentOfTwelfth) {
        t = (root3 * t - 1) / (t + root3);
        start = sixth;
    }
    const double s = t * t;
    return start + t * (1 + s * (-1.0 / 3 + s * (1.0 / 5 + s * (-1.0 / 7 + s * (1.0 / 9 + s * (-1.0 / 11 + s / 13))))));
}

static double arcTangent(double y, double x) {
    constexpr double half = 3.141592653589793;
    const double width = std::fabs(x), height = std::fabs(y);
    if (!(width + height > 0)) return 0;
    // The smaller over the larger keeps the fraction at most 1, and the signs then choose the
    // quadrant: y = 1, x = -1 gives first 45, then 135 degrees.
    double angle =
        height > width ? half / 2 - arcTangentOfFraction(width / height) : arcTangentOfFraction(height / width);
    if (x < 0) angle = half - angle;
    return y < 0 ? -angle : angle;
}

// The casts choose the overload for doubles; without them this would call itself.
float arcTangent(float y, float x) { return float(arcTangent(double(y), double(x))); }

float arcCosine(float cosine) {
    const double c = clamped(double(cosine), -1.0, 1.0);
    return float(arcTangent(std::sqrt((1 - c) * (1 + c)), c));
}

// The bounds lie one beyond the range of int because the cast cuts towards 0: 2147483647.5 still
// fits.
int truncated(double value) { return value > -2147483649.0 && value < 2147483648.0 ? int(value) : INT_MIN; }
int rounded(double value) { return truncated(std::nearbyint(value)); }

Vec2 unit(Vec2 v) {
    const float size = length(v);
    return size > 0 ? v / size : Vec2{};
}

Vec3 unit(Vec3 v) {
    const float size = length(v);
    return size > 0 ? v / size : Vec3{};
}

Vec3 direction(float degrees) {
    const float radians = degrees * degreesToRadians;
    return {cosine(radians), sine(radians), 0};
}

// The angle is measured in space, but its sign comes from x and y alone; from (1, 0, 0) to (-1, 0,
// 0) it is +180.
float signedAngle(Vec3 from, Vec3 to) {
    const float sizes = length(from) * length(to);
    if (!(sizes > 0)) return 0;
    const float angle = arcCosine(dot(from, to) / sizes) * radiansToDegrees;
    return from.x * to.y - from.y * to.x < 0 ? -angle : angle;
}

Rotation Rotation::operator*(Rotation b) const {
    return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y - x * b.z + y * b.w + z * b.x,
        w * b.z + x * b.y - y * b.x + z * b.w, w * b.w - x * b.x - y * b.y - z * b.z};
}

// `t` is twice the cross product of (x, y, z) and `v`. This short form holds only for a rotation
// of length 1.
Vec3 Rotation::operator*(Vec3 v) const {
    const Vec3 t{2 * (y * v.z - z * v.y), 2 * (z * v.x - x * v.z), 2 * (x * v.y - y * v.x)};
    return {v.x + w * t.x + y * t.z - z * t.y, v.y + w * t.y + z * t.x - x * t.z, v.z + w * t.z + x * t.y - y * t.x};
}

Rotation aboutZ(float degrees) {
    const float half = degrees * degreesToRadians * 0.5f;
    return {0, 0, sine(half), cosine(half)};
}

static float likeness(Rotation a, Rotation b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

Rotation slerp(Rotation from, Rotation to, float t) {
    float cosineOfHalf = likeness(from, to);
    if (cosineOfHalf < 0) { // the same rotation the short way round
        to = {-to.x, -to.y, -to.z, -to.w};
        cosineOfHalf = -cosineOfHalf;
    }
    float a = 1 - t, b = t;
    // Less than about 3.6 degrees apart, the sine to divide by nears 0, so the plain weights stay
    // and the division by `size` mends the length.
    if (cosineOfHalf < 0.9995f) {
        const float angle = arcCosine(cosineOfHalf), whole = sine(angle);
        a = sine(angle * (1 - t)) / whole;
        b = sine(angle * t) / whole;
    }
    const Rotation sum{a * from.x + b * to.x, a * from.y + b * to.y, a * from.z + b * to.z, a * from.w + b * to.w};
    const float size = root(likeness(sum, sum));
    return {sum.x / size, sum.y / size, sum.z / size, sum.w / size};
}

Rotation turned(Rotation from, Rotation goal, float mostDegrees) {
    const float same = std::fabs(likeness(from, goal));
    // Within about 0.16 degrees the goal itself is returned, so repeated turning ends exactly on
    // it.
    if (same > 0.999999f) return goal;
    const float degrees = 2 * arcCosine(same) * radiansToDegrees;
    return slerp(from, goal, mostDegrees < degrees ? mostDegrees / degrees : 1);
}
