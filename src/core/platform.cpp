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

struct Network {
    std::string address;
    bool isReal;
};

// Tunnels and the bridges of virtual machines are up, too, but nobody reaches the device through them.
static bool isReal(const ifaddrs& network) {
    if (network.ifa_flags & (IFF_LOOPBACK | IFF_POINTOPOINT)) return false;
    const std::string name = network.ifa_name;
    for (const char* made : {"docker", "veth", "virbr", "vmnet", "vboxnet", "br-", "tun", "tap"})
        if (name.starts_with(made)) return false;
    return true;
}

static std::vector<Network> networksThatAreUp() {
    std::vector<Network> found;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first)) return found;
    const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> networks(first, freeifaddrs);
    for (const ifaddrs* network = first; network; network = network->ifa_next) {
        if (!network->ifa_addr || network->ifa_addr->sa_family != AF_INET || !(network->ifa_flags & IFF_UP)) continue;
        char text[INET_ADDRSTRLEN];
        const auto& address = reinterpret_cast<const sockaddr_in*>(network->ifa_addr)->sin_addr;
        if (inet_ntop(AF_INET, &address, text, sizeof text)) found.push_back({text, isReal(*network)});
    }
    return found;
}

static constexpr const char* loopback = "127.0.0.1";

std::vector<std::string> Utils::GetAllIPv4Addresses() {
    std::vector<std::string> addresses;
    for (const Network& network : networksThatAreUp()) addresses.push_back(network.address);
    return addresses.empty() ? std::vector<std::string>{loopback} : addresses;
}

std::string Utils::GetPreferredIPv4Address() {
    for (const std::string& address : GetAllIPv4Addresses())
        if (address != loopback) return address;
    return loopback;
}

std::string Utils::GetActiveNetworkIPv4() {
    for (const Network& network : networksThatAreUp())
        if (network.isReal) return network.address;
    return GetPreferredIPv4Address();
}

bool Utils::NetAvailable() { return GetPreferredIPv4Address() != loopback; }

std::string Utils::RegReplace(const std::string& text, const std::string& pattern, const std::string& replacement) {
    return std::regex_replace(text, std::regex(pattern), replacement);
}
