#pragma once

#include <functional>

// Does the parts of a job side by side on all processors, and returns when the last one is done.
void sideBySide(int parts, const std::function<void(int part)>& job);
int processors();
