#pragma once

// The names that players may have.

#include <string>

namespace StandIn {

// Words that no name may hold, as the client's own list.
void setForbiddenWords(const std::string& commaList);
// Refuses a name that is empty, too long, forbidden or taken.
void checkName(const std::string& name);
// A new player's name never fails: it gets a number when it must.
std::string freeName(std::string wish);

}
