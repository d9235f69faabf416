#include "engine/app/client.h"
#include "engine/app/screen.h"

#include <gtest/gtest.h>

static std::optional<Client::Options> read(std::vector<const char*> words, int& code) {
    words.insert(words.begin(), "game");
    return Client::options(int(words.size()), words.data(), code);
}

TEST(Client, refusesOptionsThatItDoesNotUnderstand) {
    const std::vector<const char*> cases[] = {{"--size", "540"}, {"--size", "0x0"}, {"--size", "1x99999999"},
        {"--script"}, {"--set", "server"}, {"--colour", "red"}, {"picture"}};
    for (const auto& words : cases) {
        int code = 0;
        EXPECT_FALSE(read(words, code)) << words[0];
        EXPECT_EQ(code, 2) << words[0];
    }
}

TEST(Client, takesItsOptions) {
    int code = -1;
    const auto options = read({"--size", "1080x2400", "--hidden", "--set", "server=http://127.0.0.1:80/?a=b"}, code);
    ASSERT_TRUE(options);
    EXPECT_EQ(code, 0);
    EXPECT_EQ(options->width, 1080);
    EXPECT_EQ(options->height, 2400);
    EXPECT_TRUE(options->isSizeGiven);
    EXPECT_TRUE(options->hidden);
    ASSERT_EQ(options->settings.size(), 1u);
    EXPECT_EQ(options->settings[0].second, "http://127.0.0.1:80/?a=b");
    EXPECT_FALSE(read({"--help"}, code));
    EXPECT_EQ(code, 0) << "help is no mistake";
}

TEST(Client, itsWindowFitsTheDisplay) {
    const std::pair<Vec2, Vec2> cases[] = {{{1920, 1080}, {432, 960}}, {{1366, 728}, {288, 640}},
        {{3840, 2160}, {873, 1940}}, {{600, 2000}, {540, 1200}}, {{320, 200}, {180, 400}}};
    for (const auto& [display, window] : cases) EXPECT_EQ(Screen::windowFor(display), window) << display.x;
}
