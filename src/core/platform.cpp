/*
 * Answers questions about folders and IPv4 networks with calls to the system, and replaces text by
 * regular expression. The questions about active networks list the interfaces that are up and
 * judge them by flags and name. An address is sought there first, then among those of the host
 * name, and in the end it is loopback. Nothing is kept between calls, so each answer is that of
 * the moment.
 */
#include "core/platform.h"

#include "core/log_helper.h"
#include "core/texts/utf16.h"
#include "engine/app/loop.h"
#include "engine/files/files.h"
#include "engine/utf8.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cerrno>
#include <cstdio>
#include <ifaddrs.h>
#include <memory>
#include <net/if.h>
#include <netdb.h>
#include <netinet/in.h>
#include <regex>
#include <system_error>
#include <unistd.h>

// Both "/data" and "/data/" give "/data/".
static std::string asFolder(const std::string& path) {
    const std::string separator = EngineHelper::PlatDirectorySeparatorChar();
    return path.ends_with(separator) ? path : path + separator;
}

std::string EngineHelper::GetUserDataPath() { return asFolder(Files::dataFolder()); }
std::string EngineHelper::GetStreamingPath() { return asFolder(Files::gameFolder()); }
// The assets' path already ends with a separator, so ".." can follow it directly; the result is
// "/game/assets/../", not a resolved path.
std::string EngineHelper::GetDataPath() { return asFolder(GetStreamingPath() + ".."); }

void EngineHelper::ExitGame() {
    LogHelper::Log("Exiting");
    Loop::quit();
}

namespace {

// One IPv4 address of an interface; an interface with two addresses gives two of these.
struct Network {
    std::string name, address;
    unsigned flags;

    // Compares beginnings because the system numbers its interfaces: "rmnet" also finds "rmnet0".
    bool isNamed(std::initializer_list<const char*> beginnings) const {
        return std::ranges::any_of(beginnings, [this](const char* beginning) { return name.starts_with(beginning); });
    }
    bool isCarriers() const { return isNamed({"rmnet", "ccmni", "pdp_ip", "ww"}); }
    // Tunnels and the bridges of virtual machines are up, too, but nobody reaches the device through them.
    bool isReal() const {
        // Asked first, since a carrier's link may be point-to-point and the test of the flags
        // would turn it down.
        if (isCarriers()) return true;
        return !(flags & (IFF_LOOPBACK | IFF_POINTOPOINT)) &&
            !isNamed({"docker", "veth", "virbr", "vmnet", "vboxnet", "br-", "tun", "tap"});
    }
};

}

static constexpr const char* loopback = "127.0.0.1";

// The address must be of the family AF_INET, as it is read as a sockaddr_in. The text stays empty
// if the conversion fails.
static std::string dotted(const void* socketAddress) {
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &static_cast<const sockaddr_in*>(socketAddress)->sin_addr, text, sizeof text);
    return text;
}

// Must be called right after the failure, before another call can change errno.
static std::string lastError() { return std::generic_category().message(errno); }

// A failure gives an empty list, which callers treat like a device without a network.
static std::vector<Network> networksThatAreUp() {
    std::vector<Network> found;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first)) {
        std::puts(("获取活动网络 IP 失败: " + lastError()).c_str());
        return found;
    }
    // Frees the list on every way out; what is found holds copies of the names and addresses.
    const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> networks(first, freeifaddrs);
    // An interface without an address has a null ifa_addr, so that is tested before the family.
    for (const ifaddrs* network = first; network; network = network->ifa_next)
        if (network->ifa_addr && network->ifa_addr->sa_family == AF_INET && (network->ifa_flags & IFF_UP))
            found.push_back({network->ifa_name, dotted(network->ifa_addr), network->ifa_flags});
    return found;
}

static std::vector<std::string> onlyLoopback(const std::string& why) {
    std::puts(("获取 IP 地址失败: " + why).c_str());
    return {loopback};
}

std::vector<std::string> Utils::GetAllIPv4Addresses() {
    char name[256] = "";
    // The last byte stays zero, because a name that is cut off need not be terminated.
    if (gethostname(name, sizeof name - 1)) return onlyLoopback(lastError());
    // With no socket type given, the same address could come once for each type.
    const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_DGRAM};
    addrinfo* first = nullptr;
    // This call returns codes of its own, which gai_strerror explains, not errno.
    if (const int error = getaddrinfo(name, nullptr, &wanted, &first)) return onlyLoopback(gai_strerror(error));
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> answers(first, freeaddrinfo);
    std::vector<std::string> addresses;
    for (const addrinfo* answer = first; answer; answer = answer->ai_next) addresses.push_back(dotted(answer->ai_addr));
    return addresses;
}

std::string Utils::GetPreferredIPv4Address() {
    for (const std::string& address : GetAllIPv4Addresses())
        if (address != loopback) return address;
    return loopback;
}

std::string Utils::GetActiveNetworkIPv4() {
    for (const Network& network : networksThatAreUp())
        if (network.isReal()) return network.address;
    return GetPreferredIPv4Address();
}

// Connecting a datagram socket sends nothing: it only chooses the route, here to a public name server.
std::string Utils::GetLocalIPForExternal() {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(65530)};
    inet_pton(AF_INET, "223.5.5.5", &address.sin_addr);
    auto* any = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    const int probe = socket(AF_INET, SOCK_DGRAM, 0);
    // The chain stops at the first call that fails, so errno is that call's. It is saved before
    // close() can change it. On success getsockname has replaced the remote address with the local
    // one.
    const int error = probe < 0 || connect(probe, any, size) || getsockname(probe, any, &size) ? errno : 0;
    if (probe >= 0) close(probe);
    if (error) throw std::system_error(error, std::generic_category(), "no way to the internet");
    return dotted(&address);
}

bool Utils::NetAvailable() { return std::ranges::any_of(networksThatAreUp(), &Network::isReal); }

bool Utils::IsWifi() {
    return std::ranges::any_of(
        networksThatAreUp(), [](const Network& network) { return network.isReal() && !network.isCarriers(); });
}

// Patterns speak of characters, not of their bytes.
static std::wstring charactersOf(const std::string& text) {
    // A 16-bit wchar_t could not hold a character above U+FFFF.
    static_assert(sizeof(wchar_t) == sizeof(char32_t));
    std::wstring characters;
    // Bytes that are no valid UTF-8 become the character for unknown ones instead of ending the
    // conversion.
    for (std::size_t at = 0; at < text.size();) characters += wchar_t(Utf8::take(text, at).value_or(Utf8::unknown));
    return characters;
}

// The "." of a pattern thus matches a whole "é", not one of its two bytes. The expression is
// compiled on each call, and a malformed one throws a std::regex_error.
std::string Utils::RegReplace(const std::string& text, const std::string& pattern, const std::string& replacement) {
    const std::wregex expression(charactersOf(pattern));
    std::u16string units;
    for (const wchar_t character : std::regex_replace(charactersOf(text), expression, charactersOf(replacement)))
        appendUnits(units, char32_t(character));
    return toUtf8(units);
}
