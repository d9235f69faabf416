#pragma once

#include "stages/local_servers.h"

namespace Stages {

// The good automatic player on a new account, from the first stage to the last. It plays for an hour each noon, if its
// stamina lasts, and grows after each fight by what the game gives. It prints a line for each fight.
//
// True when it has won them all within seven days, the first three at once and none with more than five tries.
bool playCareer(const LocalServers& servers);

}
