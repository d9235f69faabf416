#pragma once

#include <optional>
#include <string>

namespace Files {

// A file by its path, which must not come from outside; none when it cannot be read.
std::optional<std::string> readWhole(const std::string& path);

}
