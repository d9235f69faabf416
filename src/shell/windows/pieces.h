#pragma once

#include "engine/widgets/ui.h"

#include <string>
#include <string_view>

// What windows do with the shared pieces of assets/windows/pieces.window.

// Shows the child with this name and hides its siblings: quality frames, states of a button.
void showOnly(Object& parent, std::string_view child);

// A bar that is full at `most`; without any room it is empty. Its text is "now/most".
void setProgress(const Ui& window, std::string_view bar, double now, double most);
