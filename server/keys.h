#pragma once

#include <string>

namespace StandIn {

// What these servers share with their client. Each key is made by chance when it is first needed, and kept where only
// its owner can read it.
namespace Keys {

std::string report();             // signs the reports of played time
std::string registrationCaller(); // who may ask for registration codes
std::string mailCode();           // opens the mailbox

// Writes the keys and where the mailbox is into "secrets/client.conf", which a client is given as "server_settings".
bool handOver(int mailPort);

}

}
