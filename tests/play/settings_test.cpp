/*
 * Plays the settings window of a signed-in player: the feedback letter, the switch for the music
 * and the language of the texts. Letters are judged by what the servers have stored in their data
 * folder, whether they were sent through the window or by calling MailProxy directly.
 */
#include "signed_in_play.h"

#include "engine/scene/scene.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "services/mail/feedback_mail.h"
#include "services/mail/mail_proxy.h"
#include "shell/resources/audio.h"
#include "shell/resources/game_cfg.h"
#include "shell/settings/settings.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/panel_helper.h"

#include <fstream>
#include <sstream>

using namespace Driver;

static const std::string settings = "UI_SettingWindow/Panel/", feedback = "UI_BugReportWindow/Panel/";

class SettingsPlay : public MainScenePlay {
protected:
    static void openSettings() {
        PanelHelper::Instance().ShowPanel("UI_SettingWindow");
        pass(0.5);
    }

    // A file that isn't there adds nothing to the stream, so a letter that never came reads as an
    // empty string. The tests use this to show that no further letter arrived.
    std::string letter(int number) const {
        std::ostringstream bytes;
        bytes << std::ifstream(servers->dataFolder() + "/letters/" + std::to_string(number) + ".eml").rdbuf();
        return bytes.str();
    }
};

TEST_F(SettingsPlay, ALetterArrivesAtTheMailbox) {
    openSettings();
    picture("settings");
    tap(settings + "BugReportButton");
    pass(0.5);
    type(feedback + "InputFieldContent", "妖怪太多了");
    tap(feedback + "SubmitButton");
    // The text alone isn't enough. It must survive the refusal, because it is not typed again
    // before the second try.
    waitText("请补充问题或者联系方式");
    type(feedback + "InputFieldEmail", "tao@example.com");
    pass(0.5);
    picture("settings_feedback");
    tap(feedback + "SubmitButton");
    waitText("问题已反馈.");
    EXPECT_EQ(letter(1),
        FeedbackMail::compose("game@localhost", "feedback@localhost",
            "青石回廊游戏玩家反馈 玩家账号为 - " + UserProxy::player.uid + " (dev)",
            "玩家邮箱/电话: tao@example.com\n反馈内容类型:0\n反馈内容:\n妖怪太多了"));
    EXPECT_EQ(letter(2), "");
}

TEST_F(SettingsPlay, NoLetterGoesWithoutAContactTheCodeAndATrustedServer) {
    const auto isSent = [](const std::string& contact) {
        // Stays empty until the callback has run, which tells a refusal from an answer still to
        // come. The callback writes to this local, so the wait must not end before it.
        std::optional<bool> outcome;
        MailProxy::SubmitFeedbackInfo("1", "", contact, [&](bool isSent) { outcome = isSent; });
        waitUntil([&] { return outcome.has_value(); }, "the letter's end");
        return *outcome;
    };
    EXPECT_FALSE(isSent(""));
    for (const auto& [name, wrong] : {std::pair("mail_authorization_code", "guess"), std::pair("mail_certificate", ""),
             std::pair("mail_recipient", "somebody@example.com"), std::pair("mail_server", "")}) {
        const std::string right = Settings::get(name);
        // One setting is wrong at a time and is put back afterwards, so each must stop the letter
        // by itself.
        Settings::set(name, wrong);
        EXPECT_FALSE(isSent("tao@example.com")) << name;
        Settings::set(name, right);
    }
    EXPECT_EQ(letter(1), "");
    setenv("all_proxy", "http://127.0.0.1:9", 1); // what stays on this machine takes no proxy
    EXPECT_TRUE(isSent("tao@example.com"));
    unsetenv("all_proxy");
}

TEST_F(SettingsPlay, EachSceneHasATuneThatTheSwitchSilences) {
    // Muted and playing are checked apart, since a silenced tune has to go on. The source is
    // looked up anew, as the scene may have changed.
    const auto expectTune = [](const std::string& clip, bool isMuted) {
        waitUntil(
            [&] { return Scenes::find("Music") && Scenes::find("Music")->get<AudioSource>()->clip == clip; }, clip);
        pass(0.2);
        const auto* source = Scenes::find("Music")->get<AudioSource>();
        EXPECT_TRUE(source->playing()) << clip;
        EXPECT_EQ(source->muted(), isMuted) << clip;
    };
    expectTune("music_main", false);
    openSettings();
    tap(settings + "Music");
    expectTune("music_main", true);

    FightProxy::Instance().StartFight(UserProxy::player.gates.CurrentGateId, 0, E_FightModel::MainPlot);
    LevelManager::pInit->toBattle();
    expectTune("music_battle", true);
    // Here 0 lifts the mute that the switch in the window has set and that lasted into the battle.
    SharedStaticAudioControl::SetMusicMute(0, true);
    expectTune("music_battle", false);

    // A tune needs none of the voices that all other sounds share.
    for (int i = 0; i < 100; ++i) UIAudioManager::PlayUISound("BossChuChang");
    LevelManager::pInit->LoadLevel(E_Level::Login, "1Login");
    expectTune("music_login", false);
}

TEST_F(SettingsPlay, TextsThatTheTablesKnowReplaceThoseOfAWindow) {
    GameCfg::mySettingLanguage = GameSeting_Language::en;
    openSettings();
    // The window has taken its texts on opening, so the language can be put back before they are
    // read. The title is in the tables and turns English; the other text isn't and stays.
    GameCfg::mySettingLanguage = GameSeting_Language::zh;
    EXPECT_EQ(read(settings + "Box/TitleText"), "Settings");
    EXPECT_EQ(read(settings + "Sound/Name"), "音效");
}
