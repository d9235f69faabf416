/*
 * Sets up the servers of a test on the tests' day and can freeze their process while steps are
 * played.
 */
#include "servers.h"

#include "engine/app/driver.h"
#include "engine/clock.h"
#include "engine/files/read_whole.h"
#include "support/test_day.h"

#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

static Servers::Setup atTestNoon(bool storySeen) {
    Clock::drive(testNoon * 1000);
    return {testing::TempDir() + "servers-" + std::to_string(getpid()), testGameFile(), storySeen};
}

Servers::Servers(bool storySeen) : LocalServers(atTestNoon(storySeen)) {}

void Servers::holdBackAnswers(const std::function<void()>& steps) const {
    settle();
    kill(process, SIGSTOP);
    // With WUNTRACED this returns once the process has stopped, so no step can still get an
    // answer.
    waitpid(process, nullptr, WUNTRACED);
    Driver::waitForRequests(false);
    // An exception is caught here, or the process would stay stopped.
    EXPECT_NO_THROW(steps());
    Driver::waitForRequests(true);
    kill(process, SIGCONT);
    settle();
}

std::string Servers::savedPlayer() const {
    return Files::readWhole(std::filesystem::directory_iterator(dataFolder() + "/players")->path()).value();
}
