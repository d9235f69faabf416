/*
 * Drives the account layer through its panels against an HTTP server in the same process, and
 * checks what the game hears, what is on screen, what the server was asked and what is saved. The
 * fixture starts the server on its own thread and then the game. A test sets the answer, types and
 * taps, and lets settle() or pass() run before it looks at the results. Waiting is counted in
 * frames, not in real seconds. Singletons and global flags outlive a test, so TearDown and some
 * tests put them back.
 */
#include "account/panels/form_manager.h"
#include "account/resource_load_manager.h"
#include "account/sdk_call_back.h"
#include "account/soft_sdk_instance.h"
#include "account/tarvo_game_sdk.h"
#include "account/tarvo_game_sdk_call_back.h"
#include "account/user_manager.h"
#include "core/formats/digest.h"
#include "core/main_thread_dispatcher.h"
#include "engine/app/host.h"
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/http/http.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "shell/dialogs/message_box.h"
#include "shell/host/third_party_delegates.h"
#include "shell/resources/game_cfg.h"
#include "shell/settings/const.h"
#include "shell/settings/local_settings.h"
#include "shell/settings/settings.h"
#include "shell/windows/click.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/main_scene.h"
#include "support/settle.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <gtest/gtest.h>
#include <httplib.h>
#include <mutex>
#include <thread>

static const std::string form = "SoftCanvas/ActionLayer/LoginPanel",
                         welcome = "SoftCanvas/ActionLayer/LoginSueccesPanel",
                         busy = "SoftCanvas/LoadingLayer/LoadingPanel",
                         registration = "SoftCanvas/ActionLayer/RegisterPanel",
                         change = "SoftCanvas/ActionLayer/ResetPassPanel",
                         recovery = "SoftCanvas/ActionLayer/GetPassPanel",
                         realName = "SoftCanvas/ActionLayer/AuthenticationPanel",
                         question = "SoftCanvas/ActionLayer/ExitGamePanel", ball = "SoftCanvas/FloatLayer/FloatPanel";

// The account layer with its real panels, and an account server that answers as the test says.
class AccountTest : public testing::Test {
protected:
    const std::string data = testing::TempDir() + "account_test";
    std::string answer = R"({"err":0,"result":{"uid":77,"realname_verified":true}})";
    // Atomic because the test changes it while the server's thread spins on it. Who sets it must
    // clear it again, or the handler never returns and TearDown waits for the thread forever.
    std::atomic<bool> isStuck = false; // the server, while it has a request
    std::string heard;                 // by the game: "action msg data", one a line

    void SetUp() override {
        // An empty folder keeps a user.data left by an earlier test from changing how this one
        // begins.
        std::filesystem::remove_all(data);
        Files::setFolders(data, ASSETS_DIR);
        // In milliseconds. The tests below count on a start at 1700000000 seconds when they expect
        // a login time or set the end of a card.
        Clock::drive(1'700'000'000'000);
        useClickListeners();
        Templates::make("ForeverUI")->keep();
        MainThreadDispatcher::Instance();
        server.Post(".*", [this](const httplib::Request& request, httplib::Response& response) {
            while (isStuck) std::this_thread::yield();
            const std::lock_guard guard(mutex);
            requests.push_back(request.body);
            response.set_content(answer, "application/json");
        });
        server.set_tcp_nodelay(true);
        // The system picks a free port. It has to be bound here, before the thread listens,
        // because the setting needs its number.
        Settings::set("account_server", "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1")));
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
        startGame();
    }

    void TearDown() override {
        // The client's side ends before the server does, and join() comes after stop(), since the
        // thread stays in its listening until then.
        Scenes::shutDown();
        Http::shutDown();
        server.stop();
        thread.join();
        Host::connect({});
        // Global flags that startOn() or a test may have set; left alone they would choose the
        // variant of the next test's SDK.
        GlobalConfig::is_SDK = GlobalConfig::is_SandBox = false;
        TarvoGameSDK::forget();
    }

    // A new start on a phone of a channel. What its host is told stands in `called`, a call a line.
    std::string called;
    // Ends the running game and forgets its SDK, so that the next instance is chosen anew for the
    // platform. Init() is left to the test, unlike in startGame().
    TarvoGameSDK& startOn(const std::string& platform) {
        Scenes::shutDown();
        TarvoGameSDK::forget();
        GlobalConfig::is_SDK = true;
        // Each call becomes a line with bars before its arguments: loginSDK with qq is kept as
        // "loginSDK|qq". The answer true stands for a host that took the call.
        const auto call = [this](std::string_view method, const std::vector<std::string>& arguments) {
            called += method;
            for (const std::string& argument : arguments) called += "|" + argument;
            called += "\n";
            return true;
        };
        Host::connect({call, [](std::string_view) { return "17"; }, platform});
        // This creates the new instance, so the flag and the platform have to be set by now.
        listen();
        return TarvoGameSDK::Instance();
    }
    // Sends a message the way a host does and lets three frames pass, so that it has been dealt
    // with when the test goes on.
    static void hostSays(const std::string& message) {
        Host::say("(tarvosdk_callback)", "OnSDKCallBack", message);
        pass(0.05);
    }

    // Has to be called again for each new instance, as the callback belongs to the instance.
    void listen() {
        heard.clear();
        TarvoGameSDK::Instance().onSDKCallBack = [this](const TarvoGameCallbackData& message) {
            heard += message.action + " " + message.msg + " " + message.data + "\n";
        };
    }

    void startGame() {
        listen();
        TarvoGameSDK::Instance().Init();
        // The comparison is with the whole text, so a second message during the start would fail
        // here as well.
        EXPECT_EQ(heard, "initSuccees 初始化成功 tarvo\n");
        heard.clear();
    }

    // Gives a copy made under the lock, because the server's thread may add a request at any
    // moment.
    std::vector<std::string> asked() {
        const std::lock_guard guard(mutex);
        return requests;
    }

    static void pass(double seconds) {
        // The small allowance keeps rounding from adding a frame: 0.05 seconds are three frames,
        // even if three sixtieths add up to slightly less.
        for (double passed = 0; passed < seconds - 1e-6; passed += 1. / 60) Loop::frame(1. / 60);
    }
    // False both for a hidden object and for one that was never made, so it can ask about panels
    // that have not been opened yet.
    static bool sees(const std::string& path) {
        const Object* object = Scenes::find(path);
        return object && object->visible();
    }
    static InputField& field(const char* name, const std::string& panel = form) {
        return *Scenes::find(panel + "/BackPanel/" + name)->get<InputField>();
    }
    static std::string textOf(const std::string& path) { return Scenes::find(path)->get<Text>()->text(); }
    static std::string error(const std::string& panel = form) { return textOf(panel + "/BackPanel/ErrText"); }
    // Clicks go straight to the object's Touch parts, whatever may cover it. They are collected
    // first because a handler can change the scene while the list of components is being walked.
    static void tap(const std::string& path) {
        std::vector<Touch*> listeners;
        for (const auto& part : Scenes::find(path)->components())
            if (auto* touch = dynamic_cast<Touch*>(part.get())) listeners.push_back(touch);
        for (Touch* touch : listeners) touch->hear(TouchEvent::Click, {});
    }
    static void enter(const char* name, const std::string& text, const std::string& panel = form) {
        field(name, panel).set(text);
        // Setting a text does not by itself end the input, so the end is reported separately, as
        // when a player leaves the field.
        field(name, panel).ended(text);
    }
    // Goes through the form as a player would and returns once the answer has been handled. The
    // welcome is then still showing and the game has not been told yet.
    static void signIn(const std::string& account = "13800138000") {
        TarvoGameSDK::Instance().Login(false);
        enter("AccountInput", account);
        enter("PassWordInput", "taohua88");
        tap(form + "/BackPanel/LoginButton");
        settle();
    }

private:
    httplib::Server server;
    std::mutex mutex;
    std::vector<std::string> requests;
    std::thread thread;
};

TEST_F(AccountTest, ALoginIsRememberedWithoutItsPassword) {
    signIn();
    // The server gets the digest of the password, not its text.
    const std::string digest = Md5("taohua88"),
                      request = R"({"uid":"ebqcuigqcrue","ope":"600","cmd":"6001","paras":["13800138000",")" + digest +
        R"(","103"],"clientVer":"1.0.1","sign":""})";
    EXPECT_EQ(asked(), std::vector<std::string>{request});
    EXPECT_TRUE(sees(welcome));
    EXPECT_FALSE(sees(form) || sees(busy));
    Clock::jump(-3600); // somebody sets the device's clock right
    // The welcome lasts about two seconds: at 1.8 the game has heard nothing, at 2.1 it has. The
    // clock set back by an hour must not lengthen this.
    pass(1.8);
    EXPECT_EQ(heard, "");
    pass(0.3);
    EXPECT_EQ(heard, "loginSuccees 登录成功 77\n");
    pass(1);
    EXPECT_FALSE(sees(welcome));
    const std::string kept = Files::read("user.data").value_or("");
    // The saved time is eight hours ahead of the clock: 1700000000 + 28800 = 1700028800. Its last
    // two digits are left out of the comparison.
    EXPECT_TRUE(kept.starts_with(R"({"account":"13800138000","passWord":"","lastLoginTime":"17000288)")) << kept;

    // Next time it signs in by itself, until somebody touches the fields.
    Scenes::shutDown();
    startGame();
    TarvoGameSDK::Instance().Login(true);
    settle();
    // The second request equals the first although user.data holds no password.
    EXPECT_EQ(asked(), (std::vector<std::string>{request, request}));
    TarvoGameSDK::Instance().Login(false);
    // The field holds the digest instead of the typed text. It belongs to the remembered account,
    // so changing the account empties it.
    EXPECT_EQ(field("PassWordInput").text(), digest);
    field("AccountInput").set("13900139000");
    EXPECT_EQ(field("PassWordInput").text(), "");
    tap(form + "/BackPanel/LoginButton");
    EXPECT_EQ(error(), "密码不能为空");
}

TEST_F(AccountTest, AnOlderFileGivesItsPasswordAway) {
    Scenes::shutDown();
    Files::write("user.data", R"({"account":"13800138000","passWord":"0123abcd"})");
    // Reading the saved user is what rewrites the file, so this line has to come before the check
    // of the file.
    EXPECT_EQ(UserManager::GetInstance().GetSaveUser().passWord, "0123abcd");
    EXPECT_EQ(Files::read("user.data")->find("0123abcd"), std::string::npos);
}

TEST_F(AccountTest, WithoutAReadableFileNothingIsRemembered) {
    signIn();
    // A broken object, two valid texts that are no object, and no file at all.
    for (const char* file : {"{\"account\":", "[]", "null", static_cast<const char*>(nullptr)}) {
        SCOPED_TRACE(file ? file : "no file");
        Scenes::shutDown();
        file ? Files::write("user.data", file) : Files::remove("user.data");
        startGame();
        TarvoGameSDK::Instance().Login(true);
        settle();
        EXPECT_EQ(field("PassWordInput").text(), "");
        // Still the one request of the first login: without a saved user, Login(true) leaves the
        // form waiting and sends nothing.
        ASSERT_EQ(asked().size(), 1u);
    }
}

TEST_F(AccountTest, WhoLogsOutDuringTheWelcomeIsNotReported) {
    signIn();
    TarvoGameSDK::Instance().Logout();
    settle();
    // Longer than the welcome, so a login report that was still on its way would have been heard.
    pass(3);
    EXPECT_EQ(heard, "logoutSuccees 登出成功 \n");
    EXPECT_FALSE(sees(welcome) || sees(ball));
}

TEST_F(AccountTest, AnotherAccountCanBeChosenDuringTheWelcome) {
    signIn();
    pass(1);
    EXPECT_TRUE(pressBack()); // does nothing here
    EXPECT_TRUE(sees(welcome));
    tap(welcome + "/BackPanel/SwitchButton");
    // The welcome would have ended within this time; the switch has to cancel its report.
    pass(3);
    EXPECT_EQ(heard, "");
    EXPECT_TRUE(sees(form));
    // The account stays for convenience, but its password has to be typed again.
    EXPECT_EQ(field("AccountInput").text(), "13800138000");
    EXPECT_EQ(field("PassWordInput").text(), "");
    EXPECT_TRUE(pressBack());
    EXPECT_EQ(heard, "loginCancle 登录取消 \n");
    EXPECT_FALSE(sees(form));

    signIn();
    // Past the two seconds the login has been reported, and the button no longer takes it back.
    pass(2.1);
    tap(welcome + "/BackPanel/SwitchButton"); // while the welcome slides away
    EXPECT_FALSE(sees(form));
    EXPECT_TRUE(UserManager::GetInstance().GetCurUser()) << "the game has let this player in";
}

// A stored fight survives a new login of the same account and is removed when another account
// signs in or a channel logs the player out.
TEST_F(AccountTest, TheFightThatWaitsLeavesWithItsPlayer) {
    const char* fight = Const::StatusStorageRecordFileName;
    signIn();
    struct Case {
        const char* leaves;
        std::function<void()> happens;
    };
    for (const auto& [leaves, happens] :
        {Case{"", [] { signIn(); }}, Case{"another account", [] { signIn("13900139000"); }},
            Case{"a channel's logout", [] { hostSays(R"({"action":"SDK","msg":"logoutSuccees"})"); }}}) {
        Files::write(fight, "a fight");
        happens();
        // An empty text marks the case in which the file must remain; the other texts name the
        // reason for its removal.
        EXPECT_EQ(Files::read(fight).has_value(), !*leaves) << leaves;
    }
    // The channel's logout has set this global flag, which later tests must not find.
    GameCfg::isRelog = false;
}

// The server's own words are shown if it sent any. Every other unusable answer gives the general
// network text: no JSON, a success without a result, an error without a message, an empty body.
TEST_F(AccountTest, ARefusalIsReadOnTheForm) {
    struct Case {
        const char *answer, *error;
    };
    for (const Case& c : {Case{R"({"err":"5","tag":{"errmsg":"账号或密码错误！"}})", "账号或密码错误！"},
             Case{"<html>", "网络出错，请稍候再试！"}, Case{R"({"err":0})", "网络出错，请稍候再试！"},
             Case{R"({"err":"5"})", "网络出错，请稍候再试！"}, Case{"", "网络出错，请稍候再试！"}}) {
        answer = c.answer;
        signIn();
        EXPECT_EQ(error(), c.error) << c.answer;
        // A refusal leaves the form open for another try, and the loading panel must be gone, too.
        EXPECT_TRUE(sees(form));
        EXPECT_FALSE(sees(busy));
    }
    EXPECT_FALSE(UserManager::GetInstance().GetCurUser());
}

TEST_F(AccountTest, ALogoutNeedsNobodysLeave) {
    TarvoGameSDK::Instance().Logout();
    settle();
    // Without a user there is nothing to tell the server.
    EXPECT_EQ(asked().size(), 0u) << "nobody was signed in";
    signIn();
    pass(2.1);
    heard.clear();
    EXPECT_TRUE(sees(ball));
    // The server's reply is now unusable, and the logout has to finish all the same.
    answer = "";
    TarvoGameSDK::Instance().Logout();
    settle();
    EXPECT_FALSE(sees(ball) || sees(busy));
    EXPECT_EQ(heard, "logoutSuccees 登出成功 \n");
    EXPECT_FALSE(UserManager::GetInstance().GetCurUser());
    // A logout forgets the password and keeps the account for the next form.
    EXPECT_EQ(UserManager::GetInstance().GetSaveUser().account, "13800138000");
    EXPECT_EQ(UserManager::GetInstance().GetSaveUser().passWord, "");
}

// Checks the translation of a host's message: its msg becomes the action and its action, the
// channel, becomes the msg. A number as data arrives as text.
TEST_F(AccountTest, MessagesOfChannelsReachTheGameInOneForm) {
    struct Case {
        const char *message, *heard;
    };
    // An advert's result passes just from the channel SDK. A message without msg is reported by
    // its action with two empty fields, one without action is dropped, and so is a text that is no
    // JSON.
    for (const Case& c :
        {
            Case{R"({"action":"SDK","msg":"loginSuccees","data":"u1"})", "loginSuccees SDK u1\n"},
            Case{R"({"action":"huawei","msg":"loginSuccees","data":5})", "loginSuccees huawei 5\n"},
            Case{R"({"action":"SDK","msg":"guanggaoCalback","data":"PlayAdSkip"})", "guanggaoCalback SDK PlayAdSkip\n"},
            Case{R"({"action":"huawei","msg":"guanggaoCalback","data":"PlayAdSkip"})", ""},
            Case{R"({"action":"exitSuccees"})", "exitSuccees  \n"},
            Case{R"({"msg":"loginSuccees"})", ""},
            Case{"nonsense", ""},
        }) {
        heard.clear();
        Host::say("(tarvosdk_callback)", "OnSDKCallBack", c.message);
        pass(0.05);
        EXPECT_EQ(heard, c.heard) << c.message;
    }
    heard.clear();
    MainScene::chooseTab = ETabEnum::tapFabao;
    Host::say("(tarvosdk_callback)", "OnSDKCallBack", R"({"action":"SDK","msg":"logoutSuccees"})");
    pass(0.05);
    // A logout by the channel is not passed on as a message. It sets the flag for a new login and
    // returns the main scene to its first tab.
    EXPECT_EQ(heard, "");
    // The exchange reads the flag and clears it for the tests that follow.
    EXPECT_TRUE(std::exchange(GameCfg::isRelog, false));
    EXPECT_EQ(MainScene::chooseTab, ETabEnum::tapGate);
}

TEST_F(AccountTest, TheGameEndsWhenTheAccountLayerHasLeft) {
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // a client that has quit stays so
    // The exit code is the answer of Loop::quitting(), so 1 means that the message has asked the
    // loop to end. _Exit leaves without running destructors or exit handlers.
    EXPECT_EXIT((SDKCallBack::init({"exitSuccees"}), std::_Exit(Loop::quitting())), testing::ExitedWithCode(1), "");
}

TEST_F(AccountTest, FilesAndDrawingsAreFetchedAsTheirKindAndKeptWhenAsked) {
    const std::string list = "texts/NameQianZhui", other = "texts/NameHouZhui";
    ResourLoadMananger& resources = ResourLoadMananger::GetInstance();
    // The second argument asks for the text to be kept. The other file is loaded without it, and
    // this makes the difference once the folder is changed.
    const auto text = resources.LoadResource<std::string>(list, true);
    EXPECT_EQ(text, Files::readGame(list));
    EXPECT_TRUE(resources.LoadResource<std::string>(other, false));
    Files::setFolders(data, data); // which has neither
    // Comes from what was kept, since the new folder has no such file. The one loaded without
    // keeping is no longer found.
    EXPECT_EQ(resources.LoadResource<std::string>(list, false), text);
    EXPECT_FALSE(resources.LoadResource<const Sprite*>(list, false)) << "it is no drawing";
    EXPECT_FALSE(resources.LoadResource<std::string>(other, false));
}

TEST_F(AccountTest, AnAdvertRewardsOnce) {
    std::string results;
    const auto reward = [&](const std::string& result) { results += result + " "; };
    SDKCallBack::GuangGao(reward);
    EXPECT_EQ(results, "chenggong ") << "nobody here could show one";
    // A host that accepts the advert and nothing else. The reward then has to wait for the result.
    Host::connect({[](std::string_view method, const auto&) { return method == "OnGuanggao"; }, {}});
    results.clear();
    SDKCallBack::GuangGao(reward);
    EXPECT_EQ(results, "");
    // The skip ends the waiting, so the success behind it finds nobody to reward.
    for (const char* result : {"PlayAdSkip", "PlayAdSuccess"}) SDKCallBack::init({"guanggaoCalback", "SDK", result});
    EXPECT_EQ(results, "") << "a skipped one is over";
    SDKCallBack::GuangGao(reward);
    for (const char* result : {"PlayAdStart", "PlayAdSuccess", "PlayAdSuccess"})
        SDKCallBack::init({"guanggaoCalback", "SDK", result});
    // The start gives nothing, the first success rewards, and the repeated one is ignored.
    EXPECT_EQ(results, "PlayAdSuccess ");
    // One second later than the clock, so the card is still running and the reward comes at once,
    // without an advert.
    UserProxy::player.privateState.honourCardShop_ts = 1'700'000'001;
    results.clear();
    SDKCallBack::GuangGao(reward);
    EXPECT_EQ(results, "chenggong ");
    UserProxy::player = {};
}

// A sent code blocks its button for 120 seconds, and the count runs on while the form is closed. A
// refused request starts no wait.
TEST_F(AccountTest, CodesAreSentTwoMinutesApart) {
    const std::string button = registration + "/BackPanel/CodeButton", caption = button + "/Text";
    TarvoGameSDK::Instance().Login(false);
    tap(form + "/BackPanel/ResigerButton");
    tap(button);
    EXPECT_EQ(error(registration), "手机号不能为空");
    enter("PhoneInput", "13800138000", registration);
    answer = R"({"err":"5","tag":{"errmsg":"该手机号已注册！"}})";
    tap(button);
    settle();
    EXPECT_EQ(error(registration), "该手机号已注册！");
    // The refusal leaves the button's caption as it was, so the player can ask again at once.
    EXPECT_EQ(textOf(caption), "获取验证码");
    answer = R"({"err":0,"result":{}})";
    tap(button);
    settle();
    EXPECT_EQ(textOf(caption), "重新获取(120)");
    EXPECT_FALSE(Scenes::find(button)->get<Button>()->interactable());
    pass(10);
    EXPECT_EQ(textOf(caption), "重新获取(110)");

    tap(registration + "/BackPanel/BackButton"); // the wait goes on
    EXPECT_TRUE(sees(form));
    // Together with the ten seconds before, this makes 121, just past the wait.
    pass(111);
    tap(form + "/BackPanel/ResigerButton");
    // Two frames, so that the form that has been opened again can update its caption.
    pass(0.02);
    EXPECT_EQ(textOf(caption), "获取验证码");
    EXPECT_TRUE(Scenes::find(button)->get<Button>()->interactable());
    EXPECT_EQ(field("PhoneInput", registration).text(), "") << "the fields begin anew";
}

TEST_F(AccountTest, OnlyTheOldPasswordIsSentAsItWasTyped) {
    signIn();
    UIFormManager::GetInstance().ShowUIForm("ResetPassPanel");
    pass(60); // the time of the login stays
    enter("OldPassInput", "taohua88", change);
    enter("PassInput", "lihua99", change);
    enter("PassAginInput", "lihua9", change);
    tap(change + "/BackPanel/SubmitButton");
    // The two entries differ by one letter and are compared before the change is accepted.
    EXPECT_EQ(error(change), "两次输入密码不一致");
    enter("PassAginInput", "lihua99", change);
    tap(change + "/BackPanel/SubmitButton");
    settle();
    // The time played is reported meanwhile, so it need not be the last one.
    const std::string paras = R"("paras":["13800138000",")" + Md5("lihua99") + R"(","taohua88"])";
    EXPECT_TRUE(
        std::ranges::any_of(asked(), [&](const std::string& request) { return request.find(paras) != request.npos; }));
    EXPECT_FALSE(sees(change));
    // The new digest replaces the saved one, so the next automatic login uses the changed
    // password.
    EXPECT_EQ(UserManager::GetInstance().GetSaveUser().passWord, Md5("lihua99"));
    // Still the time of the login, 1700000000 + 28800. Had the change written it anew, it would be
    // about a minute later.
    EXPECT_EQ(UserManager::GetInstance().GetSaveUser().lastLoginTime, "1700028800");
}

// Reports the time played about every 15 seconds and shows the dialog once a minor's total reaches
// 5400 seconds, which is 90 minutes.
TEST_F(AccountTest, MinorsStopAfterAnHourAndAHalf) {
    Settings::set("report_key", "key");
    signIn();
    pass(2.1);
    const std::string query = "addTs=0&app=103&pid=13800138000";
    struct Case {
        const char* answer;
        bool isOver;
    };
    // 5399 is one second short. An answer with ret 1 does not count even with 6000 seconds, and
    // neither do missing or unreadable data.
    for (const Case& c : {Case{R"({"ret":0,"data":{"ageType":"01","todayGameTime":5399}})", false},
             Case{R"({"ret":1,"data":{"ageType":"01","todayGameTime":6000}})", false}, Case{R"({"ret":0})", false},
             Case{"nonsense", false}, Case{R"({"ret":0,"data":{"ageType":"01","todayGameTime":5400}})", true}}) {
        answer = c.answer;
        pass(15.1);
        settle();
        // The signature is the digest of the query with the key from the settings behind it.
        EXPECT_EQ(asked().back(), query + "&sign=" + Md5(query + "key"));
        EXPECT_EQ(UI_CueDialog::mInstance->showing(), c.isOver) << c.answer;
    }
    TarvoGameSDK::Instance().Login(false);
    // The login form was opened after the dialog, yet the dialog's canvas must remain the last in
    // order, which is the one on top.
    EXPECT_EQ(&canvasesInOrder().back()->object(), &UI_CueDialog::mInstance->object()) << "nothing covers it";
    pressBack();
    UI_CueDialog::mInstance->Close();
    answer = R"({"ret":0,"data":{"ageType":"00","todayGameTime":9000}})";
    pass(15.1);
    settle();
    const std::size_t count = asked().size();
    // Time for about four more reports, had the age type not ended them.
    pass(60);
    settle();
    EXPECT_EQ(asked().size(), count) << "grown-ups are left alone";
}

// Sends each form twice, once with an error that has no message and once with an empty object. The
// form stays open with the network text, and neither the saved password nor the user's real-name
// state changes.
TEST_F(AccountTest, ARefusalWithoutAReasonChangesNothing) {
    struct Case {
        std::string panel;
        const char* button;
        std::vector<std::pair<const char*, const char*>> typed;
    };
    const decltype(Case::typed) phoneForm{
        {"PhoneInput", "13900139000"}, {"PassInput", "lihua99"}, {"PassAginInput", "lihua99"}, {"CodeInput", "123456"}};
    // Not verified at the login, so a wrongly accepted real-name form would show in the last
    // check.
    answer = R"({"err":0,"result":{"uid":77,"realname_verified":false}})";
    signIn();
    for (const char* refusal : {R"({"err":"5"})", "{}"})
        for (const Case& c : {Case{registration, "RegisterButton", phoneForm},
                 Case{registration, "CodeButton", phoneForm}, Case{recovery, "SubmitButton", phoneForm},
                 Case{change, "SubmitButton",
                     {{"OldPassInput", "taohua88"}, {"PassInput", "lihua99"}, {"PassAginInput", "lihua99"}}},
                 Case{realName, "SubmitButton", {{"RealNameInput", "小桃"}, {"RealNumInput", "110101199003071233"}}}}) {
            SCOPED_TRACE(c.panel + " " + refusal);
            answer = refusal;
            // Forms are opened by the last part of their path: ".../RegisterPanel" becomes
            // "RegisterPanel".
            UIFormManager::GetInstance().ShowUIForm(c.panel.substr(c.panel.rfind('/') + 1));
            for (const auto& [name, text] : c.typed) enter(name, text, c.panel);
            tap(c.panel + "/BackPanel/" + c.button);
            settle();
            EXPECT_TRUE(sees(c.panel));
            EXPECT_EQ(error(c.panel), "网络出错，请稍候再试！");
            EXPECT_EQ(UserManager::GetInstance().GetSaveUser().passWord, Md5("taohua88"));
            EXPECT_FALSE(UserManager::GetInstance().GetCurUser()->authentication);
        }
}

TEST_F(AccountTest, WhoLeavesTheFormIsNotSignedInByALateAnswer) {
    TarvoGameSDK::Instance().Login(false);
    enter("AccountInput", "13800138000");
    enter("PassWordInput", "taohua88");
    // Holds the answer back, so that the form can be left while the request is under way.
    isStuck = true;
    tap(form + "/BackPanel/LoginButton");
    EXPECT_TRUE(sees(busy));
    pressBack();
    pass(0.1);
    EXPECT_FALSE(sees(busy)) << "it would keep all taps";
    isStuck = false;
    // The late answer arrives here and must neither show the welcome nor set a user.
    settle();
    // The handler records a request after it has been released, so this proves that the answer was
    // really given.
    EXPECT_EQ(asked().size(), 1u);
    EXPECT_FALSE(sees(busy) || sees(welcome));
    EXPECT_FALSE(UserManager::GetInstance().GetCurUser());
}

TEST_F(AccountTest, TheBackKeyOpensOneQuestion) {
    signIn();
    pass(3);
    // The first press opens the account layer's question and the second closes it; the game's own
    // dialog stays away both times.
    for (const bool isAsked : {true, false}) {
        pressBack();
        EXPECT_EQ(sees(question), isAsked);
        EXPECT_FALSE(UI_CueDialog::mInstance->showing());
    }
    // Without the floating ball the account layer no longer claims the key, and the game's dialog
    // opens instead.
    UIFormManager::GetInstance().CloseUIForm("FloatPanel");
    pressBack();
    EXPECT_FALSE(sees(question));
    EXPECT_TRUE(UI_CueDialog::mInstance->showing());
}

TEST_F(AccountTest, NoticesAreSilentAndTheTestPanelAnswersInAChannelsPlace) {
    TarvoGameSDK::Instance().OpenUrl("https://example.com");
    EXPECT_FALSE(Scenes::find("SoftCanvas/LoadingLayer/MessagePanel"));

    const std::string panel = "SoftCanvas/ActionLayer/TestPanel";
    struct Case {
        const char *action, *button, *heard;
    };
    // The same buttons stand for different results, depending on the action the panel was opened
    // with. For Pay nothing is reported, but the panel closes as in the other cases.
    for (const Case& c :
        {Case{"Login", "TrueButton", "loginSuccees 登录成功！(data表示获取的用户ID) tarvtest001\n"},
            Case{"ExitGame", "CancelButton", "exitCancle 退出取消 \n"},
            Case{"Logout", "BackButton", "switchAccount 切换为新账号! tarvtest002\n"}, Case{"Pay", "TrueButton", ""}}) {
        heard.clear();
        UIFormManager::GetInstance().ShowUIForm("TestPanel", nullptr, {{"action", c.action}, {"title", "测试"}});
        tap(panel + "/BackPanel/" + c.button);
        EXPECT_EQ(heard, c.heard);
        EXPECT_FALSE(sees(panel));
    }
}

TEST_F(AccountTest, ANoticeThatIsShownGoesAfterTwoSeconds) {
    const std::string panel = "SoftCanvas/LoadingLayer/MessagePanel";
    UIFormManager::GetInstance().CloseUIForm("MessagePanel"); // makes it; the manager would never show it
    // Two rounds, since the second shows that the two seconds start again each time the notice is
    // displayed.
    for (const char* message : {"注册成功", "修改成功"}) {
        Scenes::find(panel)->get<BaseUIForm>()->Display(nullptr, {{"message", message}});
        pass(1.9);
        EXPECT_TRUE(sees(panel));
        EXPECT_EQ(textOf(panel + "/BackPanel/Text"), message);
        pass(0.6);
        EXPECT_FALSE(sees(panel));
    }
}

// On this platform the calls are handed to the host, until the host names the maker's own channel;
// from then on the panels of the account layer answer.
TEST_F(AccountTest, OnAndroidTheHostLooksAfterTheAccountsOfChannels) {
    TarvoGameSDK& sdk = startOn("Android");
    sdk.Init();
    hostSays(R"({"action":"SDK","msg":"initSuccees","data":"mi"})");
    // The host's own name for the channel is not passed on; the game hears the same text as
    // without a host.
    EXPECT_EQ(heard, "initSuccees 初始化成功 tarvo\n");
    const TarvoGameExtraData role;
    sdk.Login(true);
    sdk.Login(std::string("qq"));
    sdk.Logout();
    sdk.ExitGame();
    sdk.ExitGame(&role);
    sdk.OpenUrl("page");
    sdk.CallOther("share", {"a", "b"});
    sdk.Restar();
    sdk.FoceExit();
    // Login(true) passes no argument, while a named way is passed on. ExitGame() without a role
    // sends noLogin, and with a role that has no data an empty argument.
    EXPECT_EQ(called,
        "initSDK\nloginSDK\nloginSDK|qq\nlogoutSDK\nexitGame|noLogin\nexitGame|\nopenUrl|page\ndoAction|share|a|b\n"
        "restar\nfoceExit\n");
    EXPECT_EQ(TarvoGameSDKAndroid::SDKCall<int>("GetUserAge"), 17);

    // Its players' time is not ours to report.
    UserManager::GetInstance().setNewUser("77", "13800138000", true);
    hostSays(R"({"action":"SDK","msg":"loginSuccees","data":"u1"})");
    // Longer than the 15 seconds between two reports, with a user set, so a report would have been
    // sent by now.
    pass(16);
    settle();
    EXPECT_EQ(asked().size(), 0u);

    called.clear();
    hostSays(R"({"action":"soft","msg":"initSuccees","data":"tarvo"})");
    sdk.ExitGame();
    sdk.Login(false);
    EXPECT_TRUE(sees(question) && sees(form));
    EXPECT_EQ(called, "") << "the maker's channel needs no host";
}

// Here the login goes through the account layer's own form and the host is not called. Opening a
// page and leaving the game are not offered and throw.
TEST_F(AccountTest, OnIOSAccountsAreOurs) {
    TarvoGameSDK& sdk = startOn("iOS");
    sdk.Init();
    signIn();
    pass(2.1);
    EXPECT_EQ(heard, "initSuccees 初始化成功 tarvo\nloginSuccees 登录成功 77\n");
    EXPECT_THROW(sdk.OpenUrl("page"), std::logic_error);
    EXPECT_THROW(sdk.ExitGame(), std::logic_error);
    tap(ball + "/ButtonPanel/Image0");
    EXPECT_EQ(called, "");
}

TEST_F(AccountTest, TheSandboxAndTheStoredPlatformChooseTheVariant) {
    GlobalConfig::is_SandBox = true;
    startOn("Android").Init();
    // The sandbox wins over the platform: nothing reaches the host, although it says Android.
    EXPECT_EQ(called, "");
    GlobalConfig::is_SandBox = false;
    startOn("");
    // startOn() has already made an instance for the empty platform. It has to go before the
    // stored platform can take effect.
    TarvoGameSDK::forget();
    TarvoGameSDK::platform = ZizovEzavSDK::Platform::Android;
    TarvoGameSDK::Instance().Init();
    EXPECT_EQ(called, "initSDK\n");
}

TEST_F(AccountTest, AChannelsCodedResultsBeginTheGameAnewUnlessTheLoginWindowListens) {
    LevelManager::create();
    Scenes::define("UpdateRes", [] {});
    // Reads the name of the level and clears it, so each call tells just what happened since the
    // one before.
    const auto beganAnew = [] { return std::exchange(LevelManager::pInit->mCurLevelResName, "") == "UpdateRes"; };
    SDKCallBack& game = SDKCallBack::Instance();
    int logins = 0, chatLogouts = 0;
    ThridDelegateHelper::Instance().TriggerLogOutChatEvent = [&] { ++chatLogouts; };
    game.LoginCompelete = [&](const auto&) { ++logins; };

    game.LoginCompeletSDK({"0", "", "u1"});
    // The result is ignored until InitCompeletSDK() has been called with a channel in the
    // preferences.
    EXPECT_EQ(logins, 0) << "no channel is known";
    Preferences::set("SDK", "yyb");
    Preferences::set("LoginSDK", "wx");
    game.InitCompeletSDK({"0"});
    game.LoginCompeletSDK({"1", "", "u1"});
    EXPECT_EQ(Preferences::getInt("NeedLogin"), 1);
    game.LoginCompeletSDK({"0", "", "u1"});
    // Both coded results reach the listener, the failed "1" and the successful "0". Just the
    // failure leaves NeedLogin at 1.
    EXPECT_EQ(logins, 2);
    // The user's name is the channel, a hyphen and the channel's id of the player, so equal ids of
    // two channels do not meet.
    EXPECT_EQ(UserProxy::Instance().userName, "yyb-u1");
    EXPECT_EQ(LocalSettings::DefaultUserName(), "yyb-u1");
    EXPECT_EQ(Preferences::getText("LoginYYBSDK"), "wx");
    EXPECT_EQ(Preferences::getInt("NeedLogin"), 0);
    game.LogoutCompeleteSDK({"0"});
    // The logout clears the stored way of login. As the login window is listening, the game goes
    // on without a new start.
    EXPECT_EQ(Preferences::getText("LoginYYBSDK"), "");
    EXPECT_FALSE(beganAnew());

    // From here nobody listens, as when the login window is closed: even a successful login then
    // asks for a new one and loads the first level again.
    game.LoginCompelete = {};
    game.LoginCompeletSDK({"0", "", "u2"});
    EXPECT_TRUE(beganAnew());
    EXPECT_EQ(Preferences::getInt("NeedLogin"), 1);
    game.LogoutCompeleteSDK({"0"});
    EXPECT_TRUE(beganAnew());
    // Two logouts took place in this test, but the chat was told once.
    EXPECT_EQ(chatLogouts, 1);
}
