#pragma once

#include <string>

// What goes to the game server and comes back, in the log while Config_Debug::ShowNetWorkMsg is on. Tokens are stars
// there, and accounts are cut short.
void logCommand(const std::string& json);
void logAnswer(const std::string& json, double seconds);
