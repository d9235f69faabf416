/*
 * Checks when local settings are written to Local.conf and what a reload makes of that file.
 */
#include "shell/settings/local_settings.h"
#include "shell/shell_fixture.h"

TEST_F(ShellTest, LocalSettingsReachTheFileWhenTheyAreSaved) {
    GameCfg::OnReload();
    EXPECT_EQ(LocalSettings::DefaultUserName(), "");
    EXPECT_EQ(LocalSettings::MusicVolume, 50);
    EXPECT_EQ(Files::read("Local.conf"), "{}");
    LocalSettings::setDefaultUserName("悟空");
    EXPECT_EQ(Files::read("Local.conf"), "{}");
    TapDbSwiches::FirstKill = true;
    GameCfg::OnReload();
    EXPECT_EQ(LocalSettings::DefaultUserName(), "悟空");
    EXPECT_TRUE(TapDbSwiches::FirstKill);
    // A wrong type, a root that is no object, cut JSON and an empty file each lead back to 50, the
    // default.
    for (const char* damaged : {R"({"MusicVolume": "loud"})", "[1]", "{", ""}) {
        Files::write("Local.conf", damaged);
        GameCfg::OnReload();
        EXPECT_EQ(LocalSettings::MusicVolume, 50) << damaged;
    }
}
