#pragma once

#include <cstdint>

// The first eight bytes of the client's own binary files: what kind of file it is, and the day of its form.
struct FileHeader {
    std::uint8_t mg[4] = {};
    std::uint8_t verYear = 0, verMonth = 0, verDate = 0, prereseved = 0;

    constexpr int MagicBytes() const { return int(mg[0] | mg[1] << 8 | mg[2] << 16 | std::uint32_t(mg[3]) << 24); }
    constexpr void setMagicBytes(int value) {
        for (int i = 0; i < 4; ++i) mg[i] = std::uint8_t(unsigned(value) >> 8 * i);
    }
    // All eight bytes as one number, the lowest first.
    constexpr std::int64_t asLong() const {
        const std::uint64_t version = verYear | verMonth << 8 | verDate << 16 | std::uint32_t(prereseved) << 24;
        return std::int64_t(version << 32 | std::uint32_t(MagicBytes()));
    }
    static constexpr FileHeader fromLong(std::int64_t value) {
        const auto byte = [value](int i) { return std::uint8_t(value >> 8 * i); };
        return {{byte(0), byte(1), byte(2), byte(3)}, byte(4), byte(5), byte(6), byte(7)};
    }
    constexpr bool operator==(const FileHeader&) const = default;
};

static_assert(sizeof(FileHeader) == 8);
