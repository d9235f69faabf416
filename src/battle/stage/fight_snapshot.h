#pragma once

#include "core/fixed_arrays.h"
#include "core/formats/file_header.h"

#include <cstdint>
#include <string_view>

// A fight as it was when its wave began, kept in "SSR.data" so that it goes on after the game was killed. The file is
// this record, byte by byte.
struct SSR {
    FileHeader header;
    std::int64_t cfgVer = 0;
    int ClientVer[3] = {};
    float hp = 0;
    int exp = 0, gold = 0;
    std::uint8_t level = 0, unused[3] = {};
    int gateId = 0;
    std::int16_t waveId = 0;
    std::uint8_t model = 0, difficult = 0;
    std::int16_t seconds = 0, unusedToo = 0;
    int killNum = 0;
    Int6 skillZhudong, skillBeidong;
    std::uint8_t SkillRandomNum = 0, reliveNum = 0, unusedAtEnd[2] = {};

    // A stage that is only tried has none, and leaves that of the player's own fight as it is.
    static inline bool isSetAside = false;

    // Is there one that this client can go on with? Any other is deleted: of another version, damaged, or naming what
    // the game's data no longer have.
    static bool Exist();
    static SSR Value(); // all zeros when there is none
    static void Clear();
    static SSR FromBytes(std::string_view bytes); // what is missing is zeros
    // A climb of the tower has no snapshot while its skills are chosen, only this mark, which goes with `Clear`.
    static void BeginClimb();
    static bool IsClimbBegun();
    void InitHeader();
    void Save() const;
};

static_assert(sizeof(SSR) == 112);
