#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace Tables {

// Times in the tables are written relative to the day on which they are packed, so that events are on then:
// "today" is its midnight, "today+7" a week later, "today-1 20:00" yesterday evening. Plain Unix seconds stay as they
// are. `today` is that midnight in Unix seconds.
std::optional<std::int64_t> readMoment(std::string_view text, std::int64_t today);

}
