#pragma once

#include "engine/vec.h"

// Numbers as the battle reckons them. Every function gives the same bits on every machine: angles do not come from the
// C library, whose sine differs from one processor to the next. Angles are degrees, 0 along +x, counter-clockwise,
// unless a name says otherwise.

constexpr float pi = 3.1415927f;
constexpr float degreesToRadians = 0.017453292f, radiansToDegrees = 57.29578f;

float sine(float radians);
float cosine(float radians);
float arcCosine(float cosine);      // radians; beyond -1 and 1 it is that of the nearer one
float arcTangent(float y, float x); // radians, -pi to pi; 0 when both are 0
inline float root(float value) { return __builtin_sqrtf(value); }

// Fractions cut off to 32 bits; what does not fit, infinity and no number at all give -2147483648.
int truncated(double value);
// The nearest whole number, halves to the even neighbour.
int rounded(double value);

template<class T> constexpr T clamped(T value, T least, T most) {
    return value < least ? least : value > most ? most : value;
}

constexpr float dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline float length(Vec2 v) { return root(dot(v, v)); }
inline float length(Vec3 v) { return root(dot(v, v)); }
inline float distance(Vec2 a, Vec2 b) { return length(b - a); }
inline float distance(Vec3 a, Vec3 b) { return length(b - a); }

// The vector at length 1; zero stays zero.
Vec2 unit(Vec2 v);
Vec3 unit(Vec3 v);

inline float angleOf(Vec2 v) { return arcTangent(v.y, v.x) * radiansToDegrees; }
inline float angleOf(Vec3 v) { return angleOf(v.xy()); }
Vec3 direction(float degrees);
// From one vector to another about the view axis, counter-clockwise positive; 0 when either has no length.
float signedAngle(Vec3 from, Vec3 to);

// A rotation: a quaternion of length 1.
struct Rotation {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr bool operator==(const Rotation&) const = default;
    Rotation operator*(Rotation first) const; // what `first` does, then this
    Vec3 operator*(Vec3 v) const;
    Vec3 right() const { return *this * Vec3{1, 0, 0}; }
    Vec3 up() const { return *this * Vec3{0, 1, 0}; }
};

Rotation aboutZ(float degrees);
// The half turn about the upright axis by which a sprite looks the other way.
constexpr Rotation halfTurn{0, 1, 0, 0};
// Along the arc from one rotation to another; below 0 and above 1 it goes on beyond them.
Rotation slerp(Rotation from, Rotation to, float t);
// Turns towards a goal by at most so many degrees.
Rotation turned(Rotation from, Rotation goal, float mostDegrees);
