#pragma once

#include <string>

namespace EngineHelper {

std::string GetUserDataPath(); // the writable data folder, with one "/" at its end
void ExitGame();

}

namespace Utils {

// The first address of a real network that is up, "127.0.0.1" without any.
std::string GetActiveNetworkIPv4();
// Every match of a regular expression replaced; $1 in the replacement is its first group.
std::string RegReplace(const std::string& text, const std::string& pattern, const std::string& replacement);

}
