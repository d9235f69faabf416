#pragma once

#include "engine/http/http.h"
#include "engine/scene/routine.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

// Downloads a bundle's file. `progress` hears each step, from 0 to 1. Without a step for 60 game seconds the download
// is given up, and there is no reply. The reply is shared, since it may come when nobody waits any more.
Routine downloadBundle(
    std::string file, std::function<void(float)> progress, std::shared_ptr<std::optional<HttpReply>> reply);
