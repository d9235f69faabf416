/*
 * Checks what the core asks of the platform: network addresses, folders, the end of the game and
 * replacing by patterns. Three functions of the system's network interface are defined here again,
 * so that Utils sees the adapters and names of the global device instead of the machine's. A test
 * fills device and then calls Utils, which comes back to these functions. The lists they hand out
 * are kept in static deques until the process ends.
 */
#include "core/platform.h"

#include "engine/app/loop.h"
#include "engine/files/files.h"

#include <arpa/inet.h>
#include <cerrno>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <gtest/gtest.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <regex>
#include <system_error>
#include <unistd.h>

namespace {

struct Adapter {
    const char *name, *address;
    // Up unless a test says otherwise; a null address is an adapter that has none.
    unsigned flags = IFF_UP;
};

struct Device {
    std::vector<Adapter> adapters;           // none: the system refuses to list them
    std::vector<std::string> namedAddresses; // none: nobody knows the device's name
};

Device device;

sockaddr* socketAddress(const char* dotted) {
    // A deque does not move its elements when it grows at the end, so the pointers handed out stay
    // valid.
    static std::deque<sockaddr_in> kept;
    sockaddr_in& address = kept.emplace_back(sockaddr_in{.sin_family = AF_INET});
    inet_pton(AF_INET, dotted, &address.sin_addr);
    return reinterpret_cast<sockaddr*>(&address);
}

}

// In this program these stand in for the system's own: the device is the test's, whatever network the machine has.
extern "C" {

int getifaddrs(ifaddrs** first) noexcept {
    static std::deque<ifaddrs> kept;
    // Matters only with the result -1, when callers look here for the reason.
    errno = EACCES;
    *first = nullptr;
    for (const Adapter& adapter : device.adapters) {
        *first = &kept.emplace_back(ifaddrs{.ifa_name = const_cast<char*>(adapter.name),
            .ifa_flags = adapter.flags,
            .ifa_addr = adapter.address ? socketAddress(adapter.address) : nullptr});
        // Always points to the link to be filled next. The last ifa_next stays null from the
        // initializer and ends the list.
        first = &(*first)->ifa_next;
    }
    return device.adapters.empty() ? -1 : 0;
}

// Name, service and hints are ignored: whatever is asked, the answer is the addresses in device.
int getaddrinfo(const char*, const char*, const addrinfo*, addrinfo** first) {
    static std::deque<addrinfo> kept;
    for (const std::string& address : device.namedAddresses) {
        *first = &kept.emplace_back(addrinfo{.ai_addr = socketAddress(address.c_str())});
        first = &(*first)->ai_next;
    }
    return device.namedAddresses.empty() ? EAI_NONAME : 0;
}

// Nothing to release, as the deques own the entries. Handing them to the system's own versions
// would free memory that it did not allocate.
void freeifaddrs(ifaddrs*) noexcept {}
void freeaddrinfo(addrinfo*) noexcept {}
}

TEST(Platform, TellsTheAddressOfARealNetwork) {
    const Adapter own{"lo", "127.0.0.1", IFF_UP | IFF_LOOPBACK}, wifi{"wlan0", "192.168.1.5"};
    const Adapter carrier{"rmnet0", "10.9.8.7", IFF_UP | IFF_POINTOPOINT};
    const struct {
        const char* what;
        Device device;
        const char *preferred, *active;
        bool isOnline, isWifi;
    } cases[] = {
        {"at home", {{own, {"wlan0", nullptr}, wifi}, {"127.0.0.1", "192.168.1.5"}}, "192.168.1.5", "192.168.1.5", true,
            true},
        {"on the road", {{own, {"wlan0", "192.168.1.5", 0}, carrier}, {"127.0.0.1"}}, "127.0.0.1", "10.9.8.7", true,
            false},
        {"behind a virtual one", {{{"vmnet1", "172.16.0.1"}, wifi}, {}}, "127.0.0.1", "192.168.1.5", true, true},
        {"only a tunnel", {{own, {"tun0", "10.0.0.2"}}, {"10.1.1.1"}}, "10.1.1.1", "10.1.1.1", false, false},
        {"the system tells nothing", {}, "127.0.0.1", "127.0.0.1", false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        // The functions above read the global, so it must be set before Utils is asked.
        device = c.device;
        EXPECT_EQ(Utils::GetAllIPv4Addresses(),
            device.namedAddresses.empty() ? std::vector<std::string>{"127.0.0.1"} : device.namedAddresses);
        EXPECT_EQ(Utils::GetPreferredIPv4Address(), c.preferred);
        EXPECT_EQ(Utils::GetActiveNetworkIPv4(), c.active);
        EXPECT_EQ(Utils::NetAvailable(), c.isOnline);
        EXPECT_EQ(Utils::IsWifi(), c.isWifi);
    }
}

// This one asks the real machine, and sends nothing.
TEST(Platform, LeavesForTheInternetFromAnAddressOfItsOwnOrSaysThatThereIsNoWay) {
    try {
        const std::string address = Utils::GetLocalIPForExternal();
        const int probe = socket(AF_INET, SOCK_DGRAM, 0);
        // The port is zero, so any free one will do, and bind fails only if the address is not one
        // of this machine's.
        EXPECT_EQ(bind(probe, socketAddress(address.c_str()), sizeof(sockaddr_in)), 0) << address;
        close(probe);
    } catch (const std::system_error& error) {
        EXPECT_TRUE(std::string(error.what()).starts_with("no way to the internet")) << error.what();
    }
}

TEST(Platform, EndsItsFoldersWithOneSeparator) {
    // The folders are global, so they are remembered here and put back at the end for the other
    // tests.
    const std::string data = Files::dataFolder(), game = Files::gameFolder();
    Files::setFolders("/phone/data/", "/app/assets");
    EXPECT_EQ(EngineHelper::GetUserDataPath(), "/phone/data/");
    EXPECT_EQ(EngineHelper::GetStreamingPath(), "/app/assets/");
    // Normalized because the path may lead through the assets folder and back out of it.
    EXPECT_EQ(std::filesystem::path(EngineHelper::GetDataPath()).lexically_normal(), "/app/");
    Files::setFolders(data, game);
}

// In a process of its own, as nothing takes the wish back.
TEST(PlatformDeathTest, ExitGameEndsTheLoop) {
    // Runs in a child process. ExitGame must return, as the exit code is taken from
    // Loop::quitting() afterwards; _Exit then leaves without running destructors of globals.
    EXPECT_EXIT((EngineHelper::ExitGame(), std::_Exit(Loop::quitting() ? 0 : 1)), testing::ExitedWithCode(0), "");
}

TEST(Platform, ReplacesWholeCharactersByAPattern) {
    // Patterns work on characters, not bytes: a dot takes the three bytes of 悟 or the four of 😀 as
    // one, and stops at a line break. The star is greedy, so the first pattern removes everything
    // from the first bracket to the last.
    const struct {
        const char *text, *pattern, *replacement, *result;
    } cases[] = {
        {"牛魔王(三)阶(狂)", "\\(.*\\)", "", "牛魔王"},
        {"悟空😀\na", ".", "*", "***\n*"},
        {"悟空和悟净", "[空净]", "能", "悟能和悟能"},
        {"Lv3悟空", "[一-龥]", "", "Lv3"},
        {"哈哈哈！", "哈+", "😀", "😀！"},
        {"牛魔王", "(.)(.*)", "$2·$1", "魔王·牛"},
    };
    for (const auto& c : cases) EXPECT_EQ(Utils::RegReplace(c.text, c.pattern, c.replacement), c.result) << c.pattern;
    EXPECT_THROW(Utils::RegReplace("悟空", "(", ""), std::regex_error);
}
