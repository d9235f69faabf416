#pragma once

#include "engine/scene/object.h"

#include <string>
#include <string_view>
#include <vector>

// Windows and pieces are written as text in assets/windows; its README tells the format.
namespace Templates {

bool exists(std::string_view name);
// Makes the named window or piece below `parent` (none: at the top of the scene), with the component class that
// carries its name, if there is one. None and a logged error when it does not exist or is broken.
Object* make(std::string_view name, Object* parent = nullptr);
// Everything that is wrong in a template file: "file:line: reason".
std::vector<std::string> check(const std::string& file);

}
