#pragma once

#include "engine/scene/object.h"

#include <string>
#include <string_view>
#include <vector>

// Windows and pieces are written as text in assets/windows; its README tells the format.
namespace Templates {

bool exists(std::string_view name);
// Makes the named window or piece below `parent` (none: at the top of the scene), with the component class that
// carries its name, if there is one. None and a logged error when it does not exist; lines with mistakes are logged
// and left out.
// One that is made inactive begins its life when it is activated.
Object* make(std::string_view name, Object* parent = nullptr, bool active = true);
// Takes a template from somewhere else than its file.
void provide(std::string_view name, std::string_view text);
// Everything that is wrong in a template file ("windows/UI_MailWindow.window"): "file:line: reason".
std::vector<std::string> check(const std::string& file);

// In a development build, files are read anew when they change. Counts up then: what was made before is outdated.
int edition();

}
