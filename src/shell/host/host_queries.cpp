/*
 * Answers questions about channel, version and age by asking the host once and keeping the reply,
 * with a fallback where the host gives none. An empty text or an age of -1 marks an answer not yet
 * fetched, and forget() restores these marks. The texts are returned as references to the kept
 * strings, so forget() also empties what a caller still holds by reference.
 */
#include "shell/host/host_queries.h"

#include "core/log_helper.h"
#include "engine/app/application.h"
#include "engine/app/host.h"

#include <charconv>

static std::string channel, version;
static int age = -1;

const std::string& HostQueries::GetPlatStr() {
    if (!channel.empty()) return channel;
    if (const auto answer = Host::ask("GetPlatformName")) {
        channel = *answer;
        LogHelper::Log("获取当前渠道__________________________" + channel);
    } else {
        channel = Application::isDevelopmentBuild() ? "dev" : "tarvo";
    }
    return channel;
}

const std::string& HostQueries::GetVersionName() {
    if (!version.empty()) return version;
    if (const auto answer = Host::ask("GetVersionName")) {
        version = *answer;
        LogHelper::Log("获取当前版本__________________________" + version);
    } else {
        version = Application::version();
    }
    return version;
}

HostQueries::Version HostQueries::ClientVer() {
    constexpr Version unknown{999, 999, 999};
    const std::string& text = GetVersionName();
    std::array<int, 4> parts{0, 0, -1, -1};
    std::size_t count = 0;
    for (const char* at = text.data(); count < parts.size();) {
        const char* const end = text.data() + text.size();
        const auto read = std::from_chars(at, end, parts[count]);
        if (read.ec != std::errc() || parts[count] < 0) return unknown;
        ++count;
        if (read.ptr == end) return count >= 2 ? Version{parts[0], parts[1], parts[2]} : unknown;
        if (*read.ptr != '.') return unknown;
        at = read.ptr + 1;
    }
    return unknown;
}

int HostQueries::GetUserAge() {
    if (age != -1) return age;
    const std::string answer = Host::ask("GetUserAge").value_or("");
    LogHelper::Log("获取当前年龄__________________________" + answer);
    const auto read = std::from_chars(answer.data(), answer.data() + answer.size(), age);
    // A failed read leaves age at -1, and "12x" would leave 12; both become 99, since the digits
    // must fill the whole answer.
    if (answer.empty() || read.ec != std::errc() || read.ptr != answer.data() + answer.size()) age = 99;
    return age;
}

bool HostQueries::CallJavaFunction(std::string_view method, const std::vector<std::string>& arguments) {
    if (Application::platform() == "iOS") return false; // its host takes no calls
    if (Host::call(method, arguments)) return true;
    if (Application::platform() == "Android")
        LogHelper::LogError("调用《" + std::string(method) + "》异常: the host does not take it");
    return false;
}

void HostQueries::forget() {
    channel.clear();
    version.clear();
    age = -1;
}
