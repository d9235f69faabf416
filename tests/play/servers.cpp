#include "servers.h"

#include "engine/app/driver.h"
#include "engine/clock.h"
#include "engine/http/http.h"
#include "support/test_day.h"

#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

static LocalServers::Setup atTestNoon(bool storySeen) {
    Clock::drive(testNoon * 1000);
    return {testing::TempDir() + "servers-" + std::to_string(getpid()), testGameFile(), storySeen};
}

Servers::Servers(bool storySeen) : LocalServers(atTestNoon(storySeen)) {}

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

std::string Servers::savedPlayer() const {
    std::ifstream file(std::filesystem::directory_iterator(dataFolder() + "/players")->path());
    return {std::istreambuf_iterator<char>(file), {}};
}
