#pragma once

// What the game asks of the device, its folders and its network, and a replacement in texts by pattern.

#include <string>
#include <vector>

namespace EngineHelper {

// Folders, each with one separator at its end.
std::string GetUserDataPath();  // where the game may write
std::string GetStreamingPath(); // the assets
std::string GetDataPath();      // the installation, in which the assets lie
inline std::string PlatDirectorySeparatorChar() { return "/"; }

void ExitGame();

}

// Nothing uses it yet.
namespace Utils {

// The addresses of the device's own name; "127.0.0.1" alone when they can't be had.
std::vector<std::string> GetAllIPv4Addresses();
std::string GetPreferredIPv4Address(); // one that others can reach, if there is any
// The first address of a real network that is up, else the preferred one.
std::string GetActiveNetworkIPv4();
// The address from which the internet would be reached. Throws a std::system_error when there is no way to it.
std::string GetLocalIPForExternal();
bool NetAvailable(); // is any network up?
bool IsWifi();       // is one up that is no mobile carrier's? A cable counts too.
// Every match of a regular expression replaced; $1 in the replacement is its first group.
std::string RegReplace(const std::string& text, const std::string& pattern, const std::string& replacement);

}
