/*
 * Starts each test from an emptied data folder, a set time and a fresh ForeverUI.
 */
#include "shell/shell_fixture.h"

#include <filesystem>

void ShellTest::SetUp() {
    std::filesystem::remove_all(data);
    Files::setFolders(data, ASSETS_DIR);
    Clock::drive(1'700'000'000'000);
    Clock::setTimeScale(1);
    useClickListeners();
    Templates::make("ForeverUI")->keep();
}
