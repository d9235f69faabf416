#pragma once

#include <string_view>

// A few values that lie inside a record of the battle and are copied with it, byte for byte.
//
// Places count from 1. Any other place reads as 0, and what is written there is lost.
template<class T, int capacity> struct FixedArray {
    T arr[capacity] = {};

    static constexpr int Count = capacity;

    constexpr T operator[](int place) const { return place >= 1 && place <= capacity ? arr[place - 1] : T(); }
    constexpr void set(int place, T value) {
        if (place >= 1 && place <= capacity) arr[place - 1] = value;
    }
    constexpr const T* begin() const { return arr; }
    constexpr const T* end() const { return arr + capacity; }

    constexpr T Item1() const requires(capacity == 6) { return arr[0]; }
    constexpr T Item2() const requires(capacity == 6) { return arr[1]; }
    constexpr T Item3() const requires(capacity == 6) { return arr[2]; }
    constexpr T Item4() const requires(capacity == 6) { return arr[3]; }
    constexpr T Item5() const requires(capacity == 6) { return arr[4]; }
    constexpr T Item6() const requires(capacity == 6) { return arr[5]; }

    // The first items of a list; what it lacks stays 0.
    template<class List> static constexpr FixedArray FromList(const List& list) {
        FixedArray array;
        int place = 0;
        for (const auto& item : list) array.set(++place, T(item));
        return array;
    }
    static FixedArray Parse(std::string_view text); // only of Fixed16Int2s
    constexpr bool operator==(const FixedArray&) const = default;
};

struct Int2 {
    int x = 0, y = 0;

    constexpr Int2() = default;
    constexpr Int2(int x, int y) : x(x), y(y) {}
    template<class Pair> constexpr explicit Int2(const Pair& pair) : x(pair.first), y(pair.second) {}
    constexpr bool operator==(const Int2&) const = default;
};

using Int6 = FixedArray<int, 6>;
using Int100 = FixedArray<int, 100>;
using Int1000 = FixedArray<int, 1000>;
using Fixed16Ints = FixedArray<int, 16>;
using Fixed16Floats = FixedArray<float, 16>;
using Fixed16Int2s = FixedArray<Int2, 16>;

// "1001:30,1002:70": ids and their shares of 100. Ids without a share get equal parts, rounded down.
template<> Fixed16Int2s Fixed16Int2s::Parse(std::string_view text);
