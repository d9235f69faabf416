#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

// What the whole game asks of the platform it runs on. The account layer's own service answers these under its name.
struct HostQueries {
    // The distribution channel, such as "taptap" or "4399"; "dev" on a desktop, "tarvo" where the host has none.
    static const std::string& GetPlatStr();
    static const std::string& GetVersionName();

    struct Version {
        int major, minor, build;
    };
    // Two parts give the build -1, anything that is no version 999 three times.
    static Version ClientVer();
    // 99 when the host does not know.
    static int GetUserAge();
    // Calls a method of the phone's host with up to four texts; false everywhere else.
    static bool CallJavaFunction(std::string_view method, const std::vector<std::string>& arguments = {});

    static void forget(); // asks anew, as a new process would
};
