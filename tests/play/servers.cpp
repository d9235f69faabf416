#include "servers.h"

#include "engine/app/driver.h"
#include "engine/clock.h"
#include "engine/http/http.h"
#include "shell/settings.h"
#include "support/test_day.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <curl/curl.h>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

Servers::Servers(bool storySeen)
    : folder(testing::TempDir() + "servers-" + std::to_string(getpid()))
    , storySeen(storySeen) {
    Clock::drive(testNoon * 1000);
    start();
}

Servers::~Servers() {
    stop();
    std::filesystem::remove_all(folder);
}

void Servers::start() {
    const std::string now = std::to_string(Clock::unixMillis() / 1000), game = testGameFile();
    int in[2], out[2];
    if (pipe(in) || pipe(out)) throw std::runtime_error("no pipe");
    process = fork();
    if (!process) {
        dup2(in[0], 0);
        dup2(out[1], 1);
        for (const int end : {in[0], in[1], out[0], out[1]}) close(end);
        execl(ASSETS_DIR "/../game_server", "game_server", "--port", port.c_str(), "--data", folder.c_str(), "--game",
            game.c_str(), "--assets", ASSETS_DIR, "--words", SOURCE_DIR "/server/files/senswords.txt", "--now",
            now.c_str(), "--seed", "1", "--story", storySeen ? "seen" : "new", nullptr);
        _exit(127);
    }
    close(in[0]);
    close(out[1]);
    input = in[1];
    port.clear();
    for (char sign; read(out[0], &sign, 1) == 1 && sign != '\n';) port += sign;
    close(out[0]);
    address = "127.0.0.1:" + port;
    Settings::set("server_host", address);
    Settings::set("server_settings", folder + "/secrets/client.conf");
    for (const char* name : {"storage_base", "account_server"}) Settings::set(name, "http://" + address);
}

void Servers::stop() {
    if (input < 0) return;
    kill(process, SIGKILL); // open connections would hold them up for seconds
    close(input);
    input = -1;
    waitpid(process, nullptr, 0);
}

void Servers::holdBackAnswers(const std::function<void()>& steps) const {
    settle();
    kill(process, SIGSTOP);
    waitpid(process, nullptr, WUNTRACED);
    Driver::waitForRequests(false);
    EXPECT_NO_THROW(steps());
    Driver::waitForRequests(true);
    kill(process, SIGCONT);
    settle();
}

std::string Servers::order(const std::string& what) const {
    CURL* curl = curl_easy_init();
    curl_easy_setopt(curl, CURLOPT_URL, ("http://" + address + "/order/" + what).c_str());
    curl_easy_setopt(curl, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, "");
    std::string answer;
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &answer);
    curl_easy_setopt(
        curl, CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t, size_t count, void* answer) {
            static_cast<std::string*>(answer)->append(bytes, count);
            return count;
        });
    long status = 0;
    EXPECT_EQ(curl_easy_perform(curl), CURLE_OK);
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    EXPECT_EQ(status, 200) << what;
    curl_easy_cleanup(curl);
    return answer.substr(0, answer.find_last_not_of('\n') + 1);
}

std::string Servers::savedPlayer() const {
    std::ifstream file(std::filesystem::directory_iterator(folder + "/players")->path());
    return {std::istreambuf_iterator<char>(file), {}};
}

void settle() {
    for (int quiet = 0; quiet < 4; quiet = Http::busy() ? 0 : quiet + 1) {
        Driver::frame();
        if (Http::busy()) std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
}
