/*
 * Plays the client from its start against local servers and checks the way through sign-in, zone,
 * story, main scene and first fight, with lost connections, logouts, damaged saves and different
 * channels on the way. The fixture brings up the servers and then the client; the tests drive the
 * interface by widget paths and wait for what should appear. Signing in and entering are two
 * halves: the account form comes first, and the enter button follows once the account is accepted.
 * Host connections, cached host answers and settings are global, so a test changes them before it
 * starts the client anew.
 */
#include "play.h"
#include "servers.h"

#include "account/sdk_call_back.h"
#include "account/tarvo_game_sdk.h"
#include "battle/stage/battle_entry.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "core/events/event_manager.h"
#include "engine/app/host.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "shell/host/host_queries.h"
#include "shell/resources/game_cfg.h"
#include "shell/settings/settings.h"
#include "shell/windows/level_manager.h"
#include "start/scenes.h"
#include "start/sens_word_filter.h"
#include "support/test_day.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <optional>
#include <thread>

using namespace Driver;

// The paths must match the widgets letter for letter, so a spelling such as LoginSueccesPanel has
// to stay. Those that end in a slash are prefixes for several widgets; enterButton is a whole
// path.
static const std::string form = "SoftCanvas/ActionLayer/LoginPanel/BackPanel/",
                         welcome = "SoftCanvas/ActionLayer/LoginSueccesPanel/BackPanel/",
                         enterButton = "UI_LoginWindow/Panel/LoginPanel/Enter",
                         box = "ForeverUI/UI_CueDialog/CueDialog/Panel/", retry = "UI_NetWorkErrorWindow/Panel/";

// The client from its start on, with the game's servers beside it.
class Road : public PlayTest {
protected:
    // Creating the servers also sets the clock to the tests' day, so they come before the client,
    // which then starts at that time.
    void SetUp() override {
        PlayTest::SetUp();
        servers.emplace();
        startClient();
    }

    // The scenes are defined before the first is loaded by name. Callers wait for the widgets they
    // need, because UpdateRes leads on to the login scene in its own time.
    static void startClient() {
        defineScenes();
        defineBattleScene();
        Scenes::load("UpdateRes");
    }

    // Doesn't wait for an outcome, so it serves refused sign-ins too and the caller checks what
    // follows. The fields may still hold the last attempt, as after the password 123, so typing
    // has to replace what is there.
    static void signIn(const std::string& account, const std::string& password) {
        wait(form + "LoginButton");
        type(form + "AccountInput", account);
        type(form + "PassWordInput", password);
        tap(form + "LoginButton");
    }

    // Sets the toggle instead of tapping it: the agreement is remembered from one start to the
    // next, and a tap on a toggle that is already on would take it back.
    static void enterGame() {
        wait(enterButton);
        pass(0.5);
        find("UI_LoginWindow/Panel/BanHaoPanel/Toggle")->get<Toggle>()->set(true);
        tap(enterButton);
    }

    // The time scale belongs to the clock and not to a scene, so it is put back by hand before the
    // next run. The servers go on meanwhile and keep what they have saved.
    static void startAgain() {
        Scenes::shutDown();
        Clock::setTimeScale(1);
        startClient();
    }

    // How long the player waits for it, and how long this machine works on that.
    static void timed(const char* what, const std::string& path) {
        // Two clocks are read, the game's own and the machine's. The figures are printed and not
        // compared with a limit.
        const double from = Clock::sinceStart();
        const auto begin = std::chrono::steady_clock::now();
        wait(path);
        const std::chrono::duration<double> work = std::chrono::steady_clock::now() - begin;
        std::printf("%s: after %.2f s, with %.2f s of work\n", what, Clock::sinceStart() - from, work.count());
    }

    // The flag is static and would reach into the next test. The servers go last, after the base
    // class has finished its own work.
    void TearDown() override {
        PlayTest::TearDown();
        GameCfg::isRelog = false;
        servers.reset();
    }

    // Optional, because some tests end these servers and start others with the story unseen. The
    // folder is named after the process, so both would use the same one and must not run side by
    // side.
    std::optional<Servers> servers;
};

TEST_F(Road, LeadsFromTheTitleIntoTheMainScene) {
    timed("The login form is there", form + "LoginButton");
    pass(0.5);
    picture("road_1_account");
    // Nothing is typed yet, so the check of the account answers first. Then the password is
    // judged: 123 has 3 characters where 6 to 20 are asked for, while taohua88 has 8 and passes.
    tap(form + "LoginButton");
    EXPECT_EQ(read(form + "ErrText"), "手机号不能为空");
    signIn("13800138000", "123");
    EXPECT_EQ(read(form + "ErrText"), "密码格式错误，请输入6～20位非空字符！");
    picture("road_2_refused");
    signIn("13800138000", "taohua88");
    wait(welcome + "UserText");
    EXPECT_EQ(read(welcome + "UserText"), "13800138000");
    pass(0.5);
    picture("road_3_welcome");
    wait(enterButton);
    pass(0.5);
    picture("road_4_zone");
    // The toggle is still off at a first start, so this tap may bring nothing but the notice. For
    // the same reason a plain tap is enough to agree below.
    tap(enterButton);
    waitText("请同意用户协议与隐私政策后再登录!");
    picture("road_5_agreement");
    tap("UI_LoginWindow/Panel/BanHaoPanel/Toggle");
    pass(0.5);
    tap(enterButton);
    timed("The main scene is there", "UI_BottomTabWindow/Panel");
    // The tabs can be there while the loading window still covers them, so the picture waits until
    // it has gone.
    gone("ForeverUI/UI_LoadingWindow/Root/LoadScene");
    EXPECT_EQ(read("UI_TopMessageWindow/Panel/TopPanel/Role/LVText"), "1");
    pass(1);
    picture("road_6_main");

    // The next start signs in by itself, with the agreement as it was left.
    Scenes::shutDown();
    startClient();
    wait(welcome + "UserText");
    wait(enterButton);
    EXPECT_TRUE(find("UI_LoginWindow/Panel/BanHaoPanel/Toggle")->get<Toggle>()->on());

    // Another account: the last one stays filled in, without its password.
    tap("UI_LoginWindow/Panel/AccountButton");
    wait(form + "LoginButton");
    pass(0.5);
    EXPECT_EQ(read(form + "AccountInput"), "13800138000");
    EXPECT_EQ(read(form + "PassWordInput"), "");
    gone(enterButton);
    // The servers don't know this account. The refusal must leave the form usable, since the known
    // account signs in through it right after.
    signIn("13900139000", "taohua88");
    waitText("账号不存在，请先注册！");
    signIn("13800138000", "taohua88");
    wait(enterButton);
    pass(0.5);
    tap(enterButton);
    wait("UI_BottomTabWindow/Panel");

    // A logout leads back to the form, which still knows the way in.
    Host::say("(tarvosdk_callback)", "OnSDKCallBack", R"({"action":"SDK","msg":"logoutSuccees"})");
    wait(form + "LoginButton");
    pass(0.5);
    // Nothing is typed here: after a logout by the channel the form keeps the password, unlike
    // after the account button above. The agreement stays given too, so the enter button needs no
    // toggle.
    tap(form + "LoginButton");
    wait(enterButton);
    tap(enterButton);
    wait("UI_BottomTabWindow/Panel");
}

TEST_F(Road, GoesOnAfterTheNetworkWasGone) {
    expectLogged("Couldn't connect to server");
    wait(form + "LoginButton");
    // The form is already there when the servers stop, so the sign-in is the request that fails.
    servers->stop();
    signIn("13800138000", "taohua88");
    waitText("网络出错，请稍候再试！");
    pass(0.5);
    picture("road_offline_1_account");
    servers->start();
    tap(form + "LoginButton");
    wait(welcome + "UserText");

    servers->stop(); // before the zones are asked for
    wait(retry + "OKButton");
    pass(0.5);
    picture("road_offline_2_zones");
    servers->start();
    tap(retry + "OKButton");
    wait(enterButton);

    // This time the retry window is closed and not used, which must leave the enter button working
    // for the tap below.
    servers->stop();
    tap("UI_LoginWindow/Panel/BanHaoPanel/Toggle");
    tap(enterButton);
    wait(retry + "CloseButton");
    pass(0.5);
    tap(retry + "CloseButton");
    servers->start();
    // The servers run again but spoil one answer to this command, so the next tap on the enter
    // button ends at the retry window although the connection is fine.
    servers->order("status?cmd=6001&value=503");
    tap(enterButton); // it works again

    // Who doesn't wait for a slow retry enters once: each login voids the token of the one before.
    struct Logins {
        int count = 0;
        void hear(const UserLoginEvent&) { ++count; }
    } logins;
    EventManager::Subscribe(&logins, &Logins::hear);
    wait(retry + "OKButton");
    pass(0.5);
    // With the answers held back, the retried login is still open when the enter button is tapped.
    // Two logins would make the count 2 and leave the first with a void token, so the second tap
    // must start none.
    servers->holdBackAnswers([] {
        tap(retry + "OKButton");
        tap(enterButton);
    });
    wait("UI_BottomTabWindow/Panel");
    EXPECT_EQ(logins.count, 1);
}

// Each would write over what the other has saved.
TEST_F(Road, HasOneServerForTheSamePlayers) {
    const std::string program = std::filesystem::path(testGameFile()).replace_filename("game_server");
    // The first folder is in use by the running servers, so the program must refuse it with code
    // 1. The folder below it belongs to nobody, so there it starts and ends with 0 as soon as its
    // input is at an end.
    for (const auto& [folder, code] : {std::pair(servers->dataFolder(), 1), {servers->dataFolder() + "/others", 0}}) {
        const std::string start = program + " --data " + folder + " --game " + testGameFile();
        const int ended =
            std::system((start + " </dev/null >/dev/null 2>&1").c_str()); // at once: nobody holds its input
        // std::system returns a wait status and not the exit code: on Linux a program that ends
        // with 1 gives 256, which WEXITSTATUS turns back into 1.
        EXPECT_EQ(WEXITSTATUS(ended), code) << folder;
    }
}

TEST_F(Road, StaysOpenToOthersWhenAPlayersFileIsDamaged) {
    signIn("13800138000", "taohua88");
    enterGame();
    wait("UI_BottomTabWindow/Panel");
    settle(); // each command that is still under way would save it whole again
    // One player plays here, so the first entry is the file. The path is copied, because the
    // iterator is gone at the end of the line.
    const auto file = std::filesystem::directory_iterator(servers->dataFolder() + "/players")->path();
    // Has to be read before the next line, since opening the stream for writing empties the file.
    const std::string saved = servers->savedPlayer();
    std::ofstream(file) << "{";
    startAgain();
    waitText("角色数据损坏了，请联系客服");
    EXPECT_FALSE(find(box + "ButtonConfirm")) << "it would end the game";
    // The servers keep running while the file is mended, so the sign-in below also shows that the
    // damage isn't remembered.
    std::ofstream(file) << saved;
    tap("UI_LoginWindow/Panel/AccountButton"); // for any account that can be read
    signIn("13800138000", "taohua88");
    enterGame();
    wait("UI_BottomTabWindow/Panel");
}

TEST_F(Road, LetsNobodyInAsTheAccountThatHasLeft) {
    expectLogged("No answer from the game server");
    signIn("13800138000", "taohua88");
    // Two seconds give a late answer time to do harm: the login window must still be there, with
    // no retry on offer. The assertion leaves just this lambda, so the caller wraps it to end the
    // test as well. The new sign-in prepares the next round, or the part after the loop.
    const auto expectToBeOutside = [] {
        pass(2);
        ASSERT_TRUE(find("UI_LoginWindow/Panel"));
        EXPECT_FALSE(find(retry + "OKButton"));
        signIn("13800138000", "taohua88");
    };
    // Once the login that was left behind succeeds, and once its answer can't be used. Neither may
    // reach the player.
    for (const char* answer : {"well", "nonsense?cmd=6001"}) {
        SCOPED_TRACE(answer);
        wait(enterButton);
        servers->order(answer);
        // The account is left while its login is still unanswered, so the answer arrives when
        // nobody waits for it any more.
        servers->holdBackAnswers([] {
            enterGame();
            tap("UI_LoginWindow/Panel/AccountButton");
        });
        ASSERT_NO_FATAL_FAILURE(expectToBeOutside());
    }

    // Its retry is on offer when the channel logs out.
    wait(enterButton);
    servers->order("nonsense?cmd=6001");
    enterGame();
    wait(retry + "OKButton");
    SDKCallBack::Instance().LogoutCompeleteSDK({"1"});
    wait(enterButton); // the form knows the password
    pass(1);
    // This window still belongs to the login from before the logout. Repeating that login now
    // would lead into the game, so the login window must still be there after the pause.
    tap(retry + "OKButton");
    pass(2);
    ASSERT_TRUE(find("UI_LoginWindow/Panel"));

    enterGame();
    wait("UI_BottomTabWindow/Panel");
}

TEST_F(Road, BeginsWithAStoryThatCanBeSkipped) {
    // The fixture's servers treat the story as seen, so they are replaced. The client ends first
    // and thus has no servers taken away from under it.
    Scenes::shutDown();
    servers.reset();
    servers.emplace(false);
    startClient();
    signIn("13800138000", "taohua88");
    wait(enterButton);
    pass(0.5);
    tap("UI_LoginWindow/Panel/BanHaoPanel/Toggle");
    tap(enterButton);

    const std::string story = "ForeverUI/PIantou/UICanvas/";
    wait(story + "Button");
    pass(2);
    picture("road_story");
    // The dialog is opened twice, once to go on with the story and once to skip it, so both of its
    // buttons are tried.
    tap(story + "Button");
    pass(0.1);
    picture("road_story_skip");
    tap(story + "SkipDialog/continue_btn");
    gone(story + "SkipDialog");
    pass(0.5);
    tap(story + "Button");
    tap(story + "SkipDialog/skip_btn");
    wait("UI_BattleMainWindow");
    gone(story + "NoviceCG");
    pass(2);
    picture("road_story_battle");
}

TEST_F(Road, EachChannelHasItsOwnWayIn) {
    struct Case {
        std::string channel;
        const char *shown, *button; // none: the form comes by itself
    };
    for (const Case& c : {Case{"yyb", "UI_LoginWindow/TencentPanel/Btn_WX", "UI_LoginWindow/TencentPanel/Btn_QQ"},
             Case{"ios", "UI_LoginWindow/iOSPanel", "UI_LoginWindow/iOSPanel/Btn_Zizovezav"},
             Case{"mi", "UI_LoginWindow/Panel/16+", nullptr}, Case{"4399", "UI_LoginWindow/Panel", nullptr}}) {
        Scenes::shutDown();
        // The host names the channel and leaves other questions unanswered. The answers are
        // cached, so they must be forgotten after connecting and before the client starts, or it
        // would keep the channel of the round before.
        Host::connect({{}, [&](std::string_view method) -> std::optional<std::string> {
                           if (method == "GetPlatformName") return c.channel;
                           return std::nullopt;
                       }});
        HostQueries::forget();
        startClient();
        wait(c.shown);
        pass(0.5);
        picture("road_channel_" + c.channel);
        if (c.button) tap(c.button);
        wait(form + "LoginButton");
    }
    // The last host refers to a case of the loop, so it is disconnected at once. Its cached
    // answers go too and don't reach the next test.
    Host::connect({});
    HostQueries::forget();
}

TEST_F(Road, LeavesItToTheHostWhetherAnAccountMustBeChosenAnew) {
    Scenes::shutDown();
    // The SDK keeps its state from one start to the next, so it is forgotten before this host is
    // used and again at the end.
    TarvoGameSDK::forget();
    std::string logins;
    Host::connect({[&](std::string_view method, const std::vector<std::string>& arguments) {
                       if (method == "OnLogin") logins += arguments[0] + " ";
                       return true;
                   },
        [](std::string_view method) { return method == "GetPlatformName" ? "yyb" : "1"; }, "Android"});
    HostQueries::forget();
    startClient();
    wait("UI_LoginWindow/Panel");
    pass(0.5);
    Host::say("(tarvosdk_callback)", "OnSDKCallBack", R"({"action":"SDK","msg":"initSuccees","data":"yyb"})");
    tap("UI_LoginWindow/TencentPanel/Btn_WX");
    Host::say("(tarvosdk_callback)", "OnSDKCallBack", R"({"action":"SDK","msg":"loginSuccees","data":"u1"})");
    wait(enterButton);
    // Reading the record also empties it, so the next check sees just the logins asked for since
    // this one.
    EXPECT_EQ(std::exchange(logins, ""), "wx ");

    // With 1 the logout asks the channel for a login by the way chosen before, wx, and as no
    // success is reported the enter button stays away. With 2 no login is asked for and the button
    // is gone as well. With 0 the account stays known and the button remains.
    const struct {
        int needsLogin;
        const char* login;
        bool isKnown; // then it may enter again
    } cases[] = {{1, "wx ", false}, {2, "", false}, {0, "", true}};
    for (const auto& [needsLogin, login, isKnown] : cases) {
        Preferences::set("NeedLogin", needsLogin);
        SDKCallBack::Instance().LogoutCompeleteSDK({"1"});
        pass(1);
        EXPECT_EQ(std::exchange(logins, ""), login) << needsLogin;
        EXPECT_EQ(find(enterButton) != nullptr, isKnown) << needsLogin;
    }
    Host::connect({});
    HostQueries::forget();
    TarvoGameSDK::forget();
}

TEST_F(Road, ShowsTheSplashThatTheHostAsksForAtTheStart) {
    Host::say("LoginLauncher", "ShowSplash", "mi");
    wait("UI_SplashWindow");
    wait(form + "LoginButton");
    // Loads the login scene a second time within the same run, where the splash that the host
    // asked for must not come back.
    LevelManager::pInit->LoadLevel(E_Level::Login, "1Login");
    pass(0.5);
    EXPECT_FALSE(find("UI_SplashWindow")) << "once a run";
}

TEST_F(Road, LetsAStoryRunOutIntoTheFirstStage) {
    servers.reset();
    servers.emplace(false);
    startAgain();
    signIn("13800138000", "taohua88");
    enterGame();
    wait("ForeverUI/PIantou/UICanvas/Button");
    // The story must still run at 17.5 s and be over at 17.8 s, counted from when its button
    // appeared. A change to its length has to move both pauses.
    pass(17.5);
    EXPECT_TRUE(find("ForeverUI/PIantou/UICanvas/Button"));
    pass(0.3);
    EXPECT_FALSE(find("ForeverUI/PIantou/UICanvas/Button"));
    wait("UI_BattleMainWindow");
}

TEST_F(Road, BeginsNoFightOnceTheStoryHasLedHome) {
    servers.reset();
    servers.emplace(false);
    startAgain();
    const std::string story = "ForeverUI/PIantou/UICanvas/", network = "UI_NetWorkErrorWindow/Panel/OKButton";
    signIn("13800138000", "taohua88");
    enterGame();
    tap(story + "Button");
    // Spoils the answer that the skipped story waits for, so the client goes home with the retry
    // window still open. Using that retry from the main scene must not start the fight any more.
    servers->order("status?cmd=6803");
    tap(story + "SkipDialog/skip_btn");
    wait(network);
    wait("UI_BottomTabWindow/Panel");
    tap(network);
    pass(3);
    EXPECT_EQ(Scenes::current(), "2Main");
}

TEST_F(Road, EndsTheStoryOfWhoIsLoggedOut) {
    servers.reset();
    servers.emplace(false);
    startAgain();
    const std::string story = "ForeverUI/PIantou/UICanvas/";
    for (const bool isOver : {false, true}) { // true: the first stage is being asked for
        SCOPED_TRACE(isOver);
        signIn("13800138000", "taohua88");
        enterGame();
        tap(story + "Button");
        // Holding the answers back makes sure that, in the second round, the logout comes while
        // the first stage is still being asked for.
        servers->holdBackAnswers([&] {
            tap(story + (isOver ? "SkipDialog/skip_btn" : "SkipDialog/continue_btn"));
            Host::say("(tarvosdk_callback)", "OnSDKCallBack", R"({"action":"SDK","msg":"logoutSuccees"})");
            wait(form + "LoginButton");
        });
        ASSERT_FALSE(find(story + "NoviceCG"));
        // Longer than the whole story, which is over before 18 s in the test above. If a part of
        // it had outlived the logout, it would have changed the scene by now.
        pass(20);
        ASSERT_EQ(Scenes::current(), "1Login");
    }
}

TEST_F(Road, TakesUpAFightThatWasCutOffIfItWasThisPlayers) {
    signIn("13800138000", "taohua88");
    enterGame();
    wait("UI_BottomTabWindow/Panel");
    // The snapshot names the gate this player has reached, which makes it pass as the player's
    // own. The wave is checked later, to tell a resumed fight from a new one.
    const int gate = UserProxy::player.gates.CurrentGateId;
    SSR fight{.hp = 500, .level = 3, .gateId = gate, .waveId = 2, .model = std::uint8_t(E_FightModel::MainPlot)};
    fight.InitHeader();
    fight.Save();
    startAgain();
    enterGame();
    wait("UI_BattleMainWindow");
    waitUntil([] { return GateManager::startFight(); }, "the fight");
    EXPECT_EQ(currentFight.gateId, gate);
    EXPECT_EQ(currentFight.waveId, 2);

    // The client ends before the second snapshot is written, so the running fight can't save over
    // it.
    Scenes::shutDown();
    expectLogged("断点存档不匹配当前账号,清除!");
    // This gate doesn't fit the player, so the snapshot must be deleted and the way lead to the
    // main scene instead of a battle.
    fight.gateId = 110013010;
    fight.Save();
    ASSERT_TRUE(SSR::Exist());
    startAgain();
    enterGame();
    wait("UI_BottomTabWindow/Panel");
    EXPECT_FALSE(SSR::Exist());
}

TEST_F(Road, LeadsIntoTheZoneWhereTheAccountPlayedLast) {
    signIn("13800138000", "taohua88");
    wait(enterButton);
    // Puts a player into zone 2 without going through the window. The client's copy is emptied
    // once the requests have settled, so the zone and name checked at the end must come from the
    // servers.
    UserProxy::Instance().UserLogin("100001", 2, "小桃", {});
    settle();
    UserProxy::player = {};
    startAgain();
    waitText("桃花渡");
    enterGame();
    wait("UI_BottomTabWindow/Panel");
    EXPECT_EQ(UserProxy::player.zoneid, 2);
    EXPECT_EQ(UserProxy::player.baseInfo.name, "小桃");
}

TEST_F(Road, AsksAgainForZonesThatDidNotCome) {
    const std::string again = "UI_LoginWindow/Panel/LoginPanel/Retry";
    expectLogged("No answer from the game server");
    // The orders are used up one after the other: the sign-in meets the refusal, the first tap on
    // the button for another try meets the nonsense, and the second tap gets the zones.
    servers->order("refuse?cmd=6000");
    servers->order("nonsense?cmd=6000");
    signIn("13800138000", "taohua88");
    wait(again);
    pass(0.6);
    picture("road_no_zones");
    tap(again);
    wait(retry + "CloseButton");
    pass(0.6);
    tap(retry + "CloseButton");
    tap(again);
    wait(enterButton);
    EXPECT_FALSE(find(again));
}

TEST_F(Road, EndsWhereTheGamesDataCannotBeHad) {
    expectLogged("Client.msgp: ");
    allowLogged("/nowhere");
    const std::string storage = Settings::get("storage_base");
    // There is nothing below the first address; below the second the server has a list of words for any file.
    for (const std::string& wrong : {storage + "/nowhere", storage + "/kovu2026/senswords.txt?"}) {
        // The question mark at the end of the second address turns whatever is appended into a
        // query. The download then succeeds with the wrong content, while the first address gives
        // no file at all.
        Settings::set("storage_base", wrong);
        startAgain();
        waitText("游戏配置加载失败.");
        EXPECT_EQ(read(box + "ButtonConfirm"), "好的");
        pass(1);
        EXPECT_FALSE(find("UI_LoginWindow/Panel") || find(form + "LoginButton"));
    }
}

TEST_F(Road, BringsTheWordsThatNoNameMayHold) {
    wait(form + "LoginButton");
    // The result is read right after the call, so this relies on the callback running before
    // HasSenswords returns.
    const auto isForbidden = [](const std::string& name) {
        bool found = false;
        SensWordFilter::HasSenswords(name, [&](bool isFound) { found = isFound; });
        return found;
    };
    // The list is read on a thread of its own.
    waitUntil([&] { return std::this_thread::sleep_for(std::chrono::milliseconds(20)), isForbidden("我是管★理员"); },
        "the words");
    // A filter that forbids everything would pass the wait above, so a harmless name is tried too.
    // The forbidden one has a star within it, which the filter must see through.
    EXPECT_FALSE(isForbidden("小桃"));
}

TEST_F(Road, ALogoutOfTheChannelLeadsWhereItsCodeSays) {
    Host::connect({{}, [](std::string_view method) -> std::optional<std::string> {
                       if (method == "GetPlatformName") return "ios";
                       return std::nullopt;
                   }});
    HostQueries::forget();
    startAgain();
    pass(1);
    tap("UI_LoginWindow/iOSPanel/Btn_iOS"); // no game centre answers
    tap("UI_LoginWindow/iOSPanel/Btn_Zizovezav");
    wait(form + "LoginButton");
    back();
    // Code 0 leads to the account form without the channel's panel, code 1 back to that panel.
    // Both are tried in one run, so the second also has to leave the form.
    SDKCallBack::Instance().LogoutCompeleteSDK({"0"});
    wait(form + "LoginButton");
    EXPECT_FALSE(find("UI_LoginWindow/iOSPanel"));
    SDKCallBack::Instance().LogoutCompeleteSDK({"1"});
    wait("UI_LoginWindow/iOSPanel");
    Host::connect({});
    HostQueries::forget();
}
