#pragma once

#include <string>
#include <vector>

namespace EngineHelper {

std::string GetUserDataPath(); // the writable data folder, with one "/" at its end
void ExitGame();

}

namespace Utils {

// The device's addresses, "127.0.0.1" alone when there is no other.
std::vector<std::string> GetAllIPv4Addresses();
std::string GetPreferredIPv4Address(); // one that others can reach, if there is any
// The first address of a real network that is up, else the preferred one.
std::string GetActiveNetworkIPv4();
bool NetAvailable(); // is any network up?
// Every match of a regular expression replaced; $1 in the replacement is its first group.
std::string RegReplace(const std::string& text, const std::string& pattern, const std::string& replacement);

}
