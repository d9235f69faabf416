#pragma once

#include <functional>

// Frames pass until every request has had its answer and none has followed. Time waits for answers; `eachFrame` may
// act on them, and says whether it has more to do.
void settle(const std::function<bool()>& eachFrame = [] { return false; });
