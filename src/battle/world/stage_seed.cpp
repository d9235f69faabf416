#include "battle/world/stage_seed.h"

#include "engine/clock.h"

void GUtls::OnAwake() {
    const std::int64_t local = Clock::unixMillis() + std::int64_t(Clock::zoneOffset()) * 1000;
    const std::int64_t ticks = (local + 62'135'596'800'000) * 10'000; // of 100 ns, since the first day of the year 1
    Random = std::uint32_t(ticks) + 3;
    Random ^= Random << 13;
    Random ^= Random >> 17;
    Random ^= Random << 5;
}
