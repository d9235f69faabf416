#include "core/platform.h"

#include "core/log_helper.h"
#include "engine/app/loop.h"
#include "engine/files/files.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <memory>
#include <net/if.h>
#include <netinet/in.h>
#include <regex>

std::string EngineHelper::GetUserDataPath() {
    const std::string& folder = Files::dataFolder();
    return folder.ends_with('/') ? folder : folder + "/";
}

void EngineHelper::ExitGame() {
    LogHelper::Log("Exiting");
    Loop::quit();
}

// Tunnels and the bridges of virtual machines are up, too, but nobody reaches the device through them.
static bool isReal(const ifaddrs& network) {
    if (!(network.ifa_flags & IFF_UP) || network.ifa_flags & (IFF_LOOPBACK | IFF_POINTOPOINT)) return false;
    const std::string name = network.ifa_name;
    for (const char* made : {"docker", "veth", "virbr", "vmnet", "vboxnet", "br-", "tun", "tap"})
        if (name.starts_with(made)) return false;
    return true;
}

std::string Utils::GetActiveNetworkIPv4() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first)) return "127.0.0.1";
    const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> networks(first, freeifaddrs);
    for (const ifaddrs* network = first; network; network = network->ifa_next) {
        if (!network->ifa_addr || network->ifa_addr->sa_family != AF_INET || !isReal(*network)) continue;
        char text[INET_ADDRSTRLEN];
        const auto& address = reinterpret_cast<const sockaddr_in*>(network->ifa_addr)->sin_addr;
        if (inet_ntop(AF_INET, &address, text, sizeof text)) return text;
    }
    return "127.0.0.1";
}

std::string Utils::RegReplace(const std::string& text, const std::string& pattern, const std::string& replacement) {
    return std::regex_replace(text, std::regex(pattern), replacement);
}
