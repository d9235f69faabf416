/*
 * Opens one hidden client for the whole process and gives each test a new start on it: an emptied
 * data folder, the clock at a fixed noon and time at its normal speed. After each test the scenes
 * are shut down, while the client closes after the last one.
 */
#include "play.h"

#include "engine/app/assets.h"
#include "engine/app/client.h"
#include "engine/app/screen.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/widgets/widget.h"
#include "support/test_day.h"

#include <filesystem>

// When all has been played.
struct ClosesClient : testing::Environment {
    void TearDown() override { Client::close(); }
};
static const auto* closesClient = testing::AddGlobalTestEnvironment(new ClosesClient);

void PlayTest::SetUp() {
    Client::Options options;
    options.hidden = true;
    options.assets = ASSETS_DIR;
    // Tests run side by side: each has its own folder, empty at first.
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    options.data = testing::TempDir() + "play/" + test->test_suite_name() + "." + test->name();
    std::filesystem::remove_all(options.data);
    // The static is initialised once, so later tests reuse the client and setFolders moves it to
    // their own folder. If opening fails, isOpen stays false and each later SetUp stops here too.
    static const bool isOpen = [&] {
        Files::addGameFolder(SOURCE_DIR "/tests/play/assets");
        return Client::open(options);
    }();
    ASSERT_TRUE(isOpen);
    Files::setFolders(options.data, options.assets);
    Clock::drive(testNoon * 1000);
    Clock::setTimeScale(1);
}

void PlayTest::TearDown() { Scenes::shutDown(); }

void PlayTest::showOn(int width, int height) {
    ASSERT_TRUE(Screen::open({.width = width, .height = height, .hidden = true, .pixelsForPictures = true}));
    ASSERT_TRUE(Assets::open());
}

Vec2 PlayTest::middleOf(const Object& object) {
    const Widget& widget = *widgetOf(object);
    return widget.placing()(widget.box().center());
}

void PlayTest::picture(const std::string& name) const {
    const std::string folder = ASSETS_DIR "/../pictures";
    std::filesystem::create_directories(folder);
    Driver::frame();
    Screen::savePng(folder + "/" + name + ".png");
}
