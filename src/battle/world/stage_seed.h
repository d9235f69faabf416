#pragma once

#include "core/singleton.h"

#include <cstdint>

// The seed of the stage's random numbers.
class GUtls : public SingletonComponent<GUtls> {
public:
    std::uint32_t Random = 0;

private:
    void OnAwake() override;
};
