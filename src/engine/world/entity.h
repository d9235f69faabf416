#pragma once

// A reference to something in the battle world; the default one names nothing. It outlives what it names: a reference
// to something gone is harmless, and the world tells whether it still exists.
struct Entity {
    unsigned index = 0, version = 0;

    explicit operator bool() const { return version != 0; }
    bool operator==(const Entity&) const = default;
};
