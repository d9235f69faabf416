/*
 * Runs the game server as a child process for as long as the object lives and sends it orders over
 * HTTP. start must have read the port from the child before order can reach it, and it also points
 * the client's settings there.
 */
#include "stages/local_servers.h"

#include "engine/clock.h"
#include "shell/settings/settings.h"

#include <csignal>
#include <curl/curl.h>
#include <filesystem>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

namespace Stages {

LocalServers::LocalServers(Setup setup) : setup(std::move(setup)) { start(); }

LocalServers::~LocalServers() {
    stop();
    // The folder goes last, when the process that uses it has ended.
    std::filesystem::remove_all(setup.folder);
}

void LocalServers::start() {
    const std::string now = std::to_string(Clock::unixSeconds()), seed = std::to_string(setup.seed);
    int in[2], out[2];
    if (pipe(in) || pipe(out)) throw std::runtime_error("no pipe");
    process = fork();
    if (!process) {
        dup2(in[0], 0);
        dup2(out[1], 1);
        // If the child kept in[1], its own input would never end.
        for (const int end : {in[0], in[1], out[0], out[1]}) close(end);
        execl(BUILD_DIR "/game_server", "game_server", "--port", port.c_str(), "--data", setup.folder.c_str(), "--game",
            setup.gameFile.c_str(), "--assets", BUILD_DIR "/assets", "--words",
            SOURCE_DIR "/server/files/senswords.txt", "--now", now.c_str(), "--seed", seed.c_str(), "--story",
            setup.storySeen ? "seen" : "new", nullptr);
        // Reached when execl fails; _exit skips the exit handlers and buffers copied from the
        // parent.
        _exit(127);
    }
    close(in[0]);
    // With this end open, the read below would wait for ever on a child that died without a word.
    close(out[1]);
    input = in[1];
    port.clear();
    for (char sign; read(out[0], &sign, 1) == 1 && sign != '\n';) port += sign;
    close(out[0]);
    address = "127.0.0.1:" + port;
    Settings::set("server_host", address);
    Settings::set("server_settings", setup.folder + "/secrets/client.conf");
    for (const char* name : {"storage_base", "account_server"}) Settings::set(name, "http://" + address);
}

void LocalServers::stop() {
    // A negative `input` marks stopped servers, so a second stop does nothing.
    if (input < 0) return;
    kill(process, SIGKILL); // open connections would hold them up for seconds
    close(input);
    input = -1;
    waitpid(process, nullptr, 0);
}

std::string LocalServers::order(const std::string& what) const {
    CURL* curl = curl_easy_init();
    curl_easy_setopt(curl, CURLOPT_URL, ("http://" + address + "/order/" + what).c_str());
    curl_easy_setopt(curl, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, "");
    std::string answer;
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &answer);
    // The plus turns the lambda into the plain function pointer that curl needs; returning less
    // than `count` would break off the transfer.
    curl_easy_setopt(
        curl, CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t, size_t count, void* answer) {
            static_cast<std::string*>(answer)->append(bytes, count);
            return count;
        });
    // It stays 0 when the transfer fails, so the one check below covers that too.
    long status = 0;
    if (curl_easy_perform(curl) == CURLE_OK) curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_cleanup(curl);
    if (status != 200) throw std::runtime_error("the servers did not take the order " + what);
    // An answer of nothing but line ends gives npos + 1 = 0 and so an empty string.
    return answer.substr(0, answer.find_last_not_of('\n') + 1);
}

}
