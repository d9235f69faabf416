#include "config/rows/texts.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "net/game_server.h"
#include "net/proxy_base.h"
#include "shell/dialogs/message_box.h"
#include "shell/dialogs/network_error_window.h"

#include <map>
#include <set>

static const std::string retryText = "UI_NetWorkErrorWindow/Panel/ContentText",
                         retryButton = "UI_NetWorkErrorWindow/Panel/OKButton",
                         closeButton = "UI_NetWorkErrorWindow/Panel/CloseButton";

struct Number_ret {
    int number = -1, other = 7;
    FIELDS(number, other)
};

// Speaks for nothing in particular.
struct TestProxy : ProxyBase<TestProxy> {
    void count(int number, std::function<void(const Number_ret&)> done = {}, OnFail onFail = {}) {
        Post<Number_ret>(CmdCode::shop_BuyGift, {number}, std::move(done), std::move(onFail));
    }
    void send(int cmd, JsonList args) { Post<Ret_null>(cmd, std::move(args)); }
    void beforeLogin(int cmd) { Post<Ret_null>(cmd, "dev-1", 1, {false}, {}); }
};

class TransportTest : public GameServerTest {
protected:
    TransportTest() : GameServerTest(ASSETS_DIR) {}

    static inline Session who;
    std::vector<int> heard;
    TestProxy& proxy = TestProxy::Instance();

    void SetUp() override {
        GameServerTest::SetUp();
        who = {"dev-1", 3, "secret"};
        HttpHelper::session = [] { return who; };
        HttpHelper::isFightStarted = [] { return false; };
        answer = [](const ReqVo& command) {
            return RespVo{0, JsonObject{{"number", Json(command.paras)[0]}, {"new", 1}}};
        };
    }
    void TearDown() override {
        GameServerTest::TearDown();
        GameConfigData::OnReload();
        LogHelper::SetLogger(nullptr);
        Settings::set("net_time_out", "");
    }

    void count(int number) {
        proxy.count(number, [this](const Number_ret& ret) { heard.push_back(ret.number); });
    }
    static bool failOn(const ReqVo& command, int number, httplib::Response& response) {
        if (command.paras[0] != Json(number)) return false;
        response.status = 503;
        return true;
    }
    static std::vector<int> numbers(const std::vector<std::string>& texts, const char* member) {
        std::vector<int> found;
        for (const std::string& text : texts) found.push_back(int(*Json::parse(text)[member].integer()));
        return found;
    }
};

TEST_F(TransportTest, ACommandSaysWhoWhatAndWhen) {
    HttpHelper::Instance();
    proxy.beforeLogin(CmdCode::user_getzonelist);
    proxy.send(
        CmdCode::user_setNewNickname, {"小\"明\"", 5, true, nullptr, toJson(OrderedMap<int, int>{{0, 12}, {1, 34}})});
    proxy.send(CmdCode::task_getInfo, {});
    settle();
    const std::vector<std::string> texts = asked();
    ASSERT_EQ(texts.size(), 3u);
    EXPECT_EQ(texts[0].substr(0, texts[0].find("\"clientVer")),
        R"({"uid":"dev-1","cmd":6000,"paras":[false],"ts":1700000000,"zoneid":1,"SN":0,"TK":"",)");
    EXPECT_EQ(texts[1].substr(0, texts[1].find("\"clientVer")),
        R"({"uid":"dev-1","cmd":6010,"paras":["小\"明\"",5,true,null,{"0":12,"1":34}],"ts":1700000000,"zoneid":3,)"
        R"("SN":1,"TK":"secret",)");
    EXPECT_NE(texts[2].find(R"("paras":[])"), std::string::npos);
    EXPECT_THROW(proxy.beforeLogin(CmdCode::user_gameconstinfo), std::invalid_argument);
}

TEST_F(TransportTest, AnswersFillRecordsAndComeInTheOrderOfTheCommands) {
    for (int i = 0; i < 5; ++i) count(i);
    Number_ret last;
    proxy.count(8, [&](const Number_ret& ret) { last = ret; });
    settle();
    EXPECT_EQ(heard, (std::vector{0, 1, 2, 3, 4}));
    EXPECT_EQ(last.number, 8);
    EXPECT_EQ(last.other, 7) << "what an answer leaves out stays as it was";
}

TEST_F(TransportTest, AnAnswerThatCantBeUsedHoldsNothingUp) {
    answer = [](const ReqVo& command) {
        const int number = int(*command.paras[0].integer());
        if (number == 0) return RespVo{0, Json()};
        if (number == 1) return RespVo{0, JsonObject{{"number", "many"}}};
        return RespVo{0, JsonObject{{"number", number}}};
    };
    for (int i = 0; i < 3; ++i) count(i);
    proxy.count(3, [](const Number_ret&) { throw std::runtime_error("a window's fault"); });
    count(4);
    settle();
    EXPECT_EQ(heard, (std::vector{2, 4}));
    EXPECT_FALSE(sees(retryText));
    EXPECT_TRUE(sees("UI_TipsWindow")) << "the player hears of it";
}

TEST_F(TransportTest, AnAnswerIsReadAsAText) {
    const std::pair<std::string, const char*> cases[] = {
        {"\xEF\xBB\xBF{\"result\":{\"name\":\"小明\"}}", "小明"},
        {"{\"result\":{\"name\":\"小\xFF\"}}", "小\uFFFD"},
        {R"({"result":{"name":"小\ud83d"}})", "小\uFFFD"},
    };
    for (const auto& [text, name] : cases) {
        spoil = [bytes = CompressUtil::Deflate(text)](const ReqVo&, httplib::Response& response) {
            return response.set_content(bytes, "application/octet-stream"), true;
        };
        Json read;
        HttpHelper::Instance().SendMsg(who, CmdCode::task_getInfo, {}, [&](const RespVo& got) { read = got.result; });
        settle();
        EXPECT_EQ(read["name"], Json(name)) << text;
    }
}

TEST_F(TransportTest, TheClockFollowsTheServer) {
    answer = [](const ReqVo& command) {
        const int number = int(*command.paras[0].integer());
        return RespVo{
            number == 2 ? ErrCode::notenough_gold_msg : 0, JsonObject(), number == 1 ? 0 : 1'800'000'000 + number};
    };
    count(0);
    settle();
    EXPECT_NEAR(HttpHelper::serverTS(), 1'800'000'000, 2);
    count(1);
    settle();
    EXPECT_NEAR(HttpHelper::serverTS(), 1'800'000'000, 2) << "an answer without a time";
    count(100);
    settle();
    EXPECT_NEAR(HttpHelper::serverTS(), 1'800'000'100, 2);
    spoil = [](const ReqVo& command, httplib::Response& response) { return failOn(command, 5, response); };
    count(5);
    settle();
    EXPECT_NEAR(HttpHelper::serverTS(), 1'800'000'100, 2) << "no answer of the server";
}

// The server takes equal commands of one moment for one that was sent again.
TEST_F(TransportTest, DoingAThingTwiceInASecondIsNoRetry) {
    for (int i = 0; i < 3; ++i) count(1);
    count(2);
    settle();
    EXPECT_EQ(numbers(asked(), "ts"), (std::vector{1'700'000'000, 1'700'000'001, 1'700'000'002, 1'700'000'000}));
}

TEST_F(TransportTest, WhatACallerRepeatsKeepsItsMomentForSomeMinutesAndOneLogin) {
    answer = [](const ReqVo& command) {
        return RespVo{command.cmd == CmdCode::shop_BuyGift ? ErrCode::err_outtime : 0, JsonObject()};
    };
    const auto lose = [&] {
        proxy.count(1, {}, [](int) { return true; });
        settle();
        return lastCommand().ts;
    };
    const int first = lose();
    Clock::jump(200);
    EXPECT_EQ(lose(), first);
    Clock::jump(200);
    EXPECT_EQ(lose(), first + 400) << "being lost again doesn't make it younger";
    Clock::jump(10);
    proxy.beforeLogin(CmdCode::user_loginuserinfo);
    settle();
    EXPECT_EQ(lose(), first + 410);
}

// Whoever taps here and there while he waits wants each thing once.
TEST_F(TransportTest, AnEqualCommandOfAnotherTapIsSentOnceAndAnswersTheLaterOne) {
    const auto tapFor = [&](int number, int mark, int cmd = CmdCode::shop_BuyGift) {
        Object* control = Object::create("Control");
        auto& taps = EventTriggerListener::Get(*control, 0);
        taps.onClick = [&](Object&) {
            HttpHelper::Instance().SendMsg(who, cmd, {number}, [=, this](const RespVo&) { heard.push_back(mark); });
        };
        taps.hear(TouchEvent::Click, {});
        control->destroy();
    };
    tapFor(1, 10);
    Loop::frame(1. / 60); // it is under way
    tapFor(2, 20);
    tapFor(1, 11);
    tapFor(2, 21);
    who.TK = "another login";
    tapFor(2, 22);
    settle();
    EXPECT_EQ(heard, (std::vector{11, 21, 22}));
    tapFor(2, 23);
    settle();
    EXPECT_EQ(heard.back(), 23);
    EXPECT_EQ(numbers(asked(), "SN"), (std::vector{0, 1, 2, 3}));
    for (const int mark : {30, 31}) tapFor(3, mark, CmdCode::task_getInfo);
    settle();
    EXPECT_EQ(heard, (std::vector{11, 21, 22, 23, 30, 31})) << "each window that asks a question hears the answer";
}

TEST_F(TransportTest, OneOKSendsAgainAllThatWasLostInItsOrderAfterTheOthers) {
    spoil = [failures = 0](const ReqVo& command, httplib::Response& response) mutable {
        return (failOn(command, 1, response) || failOn(command, 3, response)) && ++failures < 3;
    };
    for (int i = 0; i < 5; ++i) count(i);
    settle();
    EXPECT_EQ(heard, (std::vector{0, 2, 4}));
    ASSERT_TRUE(sees(retryText));
    EXPECT_EQ(textOf(retryText), "网络连接异常, 请重试.");
    EXPECT_EQ(HttpHelper::Instance().totalRetryNumber, 1) << "one window is one of the player's retries";
    Loop::frame(5);
    spoil = {};
    tap(retryButton);
    count(5);
    settle();
    EXPECT_EQ(heard, (std::vector{0, 2, 4, 1, 3, 5}));
    EXPECT_FALSE(sees(retryText));
    EXPECT_EQ(numbers(asked(), "SN"), (std::vector{0, 1, 2, 3, 4, 5, 6, 7}));
    const std::vector<int> moments = numbers(asked(), "ts");
    EXPECT_EQ(moments[5], moments[1]) << "by its moment the server knows it again";
    EXPECT_GT(moments[7], moments[4]);
}

TEST_F(TransportTest, OnlyWhatThePlayerStillWantsIsSentAgain) {
    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 503, true; };
    count(1);
    settle();
    tap(closeButton);
    count(2);
    settle();
    spoil = {};
    tap(retryButton);
    settle();
    EXPECT_EQ(heard, (std::vector{2})) << "1 was given up";

    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 503, true; };
    count(3);
    settle();
    spoil = {};
    who.TK = "another login";
    tap(retryButton);
    settle();
    EXPECT_EQ(heard, (std::vector{2})) << "3 belongs to somebody who has left";
}

TEST_F(TransportTest, AfterElevenRetriesThereIsOnlyTheExit) {
    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 503, true; };
    count(1);
    for (int i = 0; i < 11; ++i) {
        settle();
        Loop::frame(1);
        ASSERT_TRUE(sees(retryText)) << i;
        tap(retryButton);
    }
    settle();
    EXPECT_FALSE(sees(retryText));
    ASSERT_TRUE(UI_CueDialog::mInstance->showing());
    EXPECT_EQ(textOf("ForeverUI/UI_CueDialog/CueDialog/Panel/title"), "重试次数过多");
}

TEST_F(TransportTest, FightsAndTheClientsOwnCommandsAreNotDisturbed) {
    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 503, true; };
    proxy.send(CmdCode::sysem_Heartbeat, {});
    proxy.send(CmdCode::system_Message, {1});
    settle();
    EXPECT_FALSE(sees(retryText));
    HttpHelper::isFightStarted = [] { return true; };
    count(1);
    settle();
    EXPECT_FALSE(sees(retryText));
    EXPECT_EQ(HttpHelper::Instance().totalRetryNumber, 0);
    HttpHelper::isFightStarted = [] { return false; };
    int told = 0;
    proxy.count(2, {}, [&](int err) { return told = err; });
    settle();
    EXPECT_EQ(told, ErrCode::bad_status);
    EXPECT_FALSE(sees(retryText)) << "whoever gave the command deals with it";
}

// What the player sees of a refusal.
TEST_F(TransportTest, RefusalsAreToldAsTheirTableSays) {
    answer = [](const ReqVo& command) {
        return RespVo{int(*command.paras[0].integer()), {}, 0, std::string(command.paras.size() > 1 ? "别的话" : "")};
    };
    const std::string box = "ForeverUI/UI_CueDialog/CueDialog/Panel/";
    const auto shown = [&](JsonList args) -> std::string {
        UI_CueDialog::mInstance->Close();
        proxy.send(CmdCode::shop_BuyGift, std::move(args));
        settle();
        if (!UI_CueDialog::mInstance->showing()) return "";
        return textOf(box + "title") + "/" + textOf(box + "content") + "/" + textOf(box + "ButtonConfirm/Text");
    };
    EXPECT_EQ(shown({3014}), "") << "before the tables are there, only the server's own words are shown";
    EXPECT_EQ(shown({3014, 1}), "后台错误/别的话/退出游戏");

    config::GameTables tables;
    sm_errmsg toast, fatal, silent;
    toast.no = 3014, toast.type = 0, toast.msg = "金币不足";
    fatal.no = 1301, fatal.type = 1, fatal.msg = "维护中";
    silent.no = 1302, silent.type = 2, silent.msg = "无";
    for (const auto& row : {toast, fatal, silent}) tables.put(row);
    GameConfigData::InitMsgp(config::writeDocument(tables));
    EXPECT_EQ(shown({1301}), "严重错误/维护中/确定");
    EXPECT_EQ(shown({1301, 1}), "严重错误/别的话/确定");
    EXPECT_EQ(shown({1302}), "");
    EXPECT_EQ(shown({4999, 1}), "未处理错误!/别的话/重启游戏");
    EXPECT_EQ(shown({3014}), "");
    EXPECT_TRUE(sees("UI_TipsWindow")) << "a short notice";
}

TEST_F(TransportTest, TokensNeverReachTheLog) {
    static std::string logged;
    logged.clear();
    LogHelper::SetLogger([](LogLevel, std::string_view text) { logged.append(text) += "\n"; });
    answer = [](const ReqVo&) { return RespVo{0, JsonObject{{"TK", "given\"today"}, {"uid", "dev-1234567890"}}}; };
    proxy.send(CmdCode::user_loginuserinfo, {std::string(2000, 'x')});
    settle();
    EXPECT_NE(logged.find("[SEND:]{\"uid\":\"dev-1\""), std::string::npos);
    EXPECT_NE(logged.find("xxx..."), std::string::npos) << "long commands are shortened";
    EXPECT_NE(logged.find(R"("TK":"************","uid":"dev-1234******")"), std::string::npos) << logged;
    for (const char* secret : {"secret", "given", "today", "567890"}) EXPECT_EQ(logged.find(secret), std::string::npos);
}

// One command in five meets trouble, on both sides of its being done. Whoever plays presses OK.
TEST_F(TransportTest, NothingIsLostDoubledOrOutOfOrderOnABadNetwork) {
    constexpr int all = 2'000;
    std::vector<int> first, done, refused;
    std::set<std::string> seen;
    std::map<std::string, RespVo> answered; // what was done before is answered again
    std::mt19937 chance(1);
    answer = [&](const ReqVo& command) {
        const int number = int(*command.paras[0].integer());
        const std::string key = std::to_string(number) + "/" + std::to_string(command.ts);
        if (seen.insert(key).second) first.push_back(number);
        const auto [known, isNew] = answered.try_emplace(key);
        if (!isNew) return known->second;
        known->second = {0, JsonObject{{"number", number}}, 1'700'000'000 + int(chance() % 1000)}; // the clock jumps
        if (chance() % 30 == 0) {
            refused.push_back(number);
            known->second.err = ErrCode::notenough_gold_msg;
        } else {
            done.push_back(number);
        }
        return known->second;
    };
    spoil = [&](const ReqVo&, httplib::Response& response) {
        const auto send = [&](const std::string& bytes) { return response.set_content(bytes, "text/plain"), true; };
        switch (chance() % 30) {
        case 0:
            return response.status = 500, true;
        case 1:
            return send("nonsense");
        case 2:
            return send(CompressUtil::Deflate("{\"err\":0,\"result\":[1]}"));
        case 3:
            return send(CompressUtil::Deflate("{\"err\":0,\"result\":{\"number\":").substr(0, 12));
        case 4: // the connection breaks, at once or after the client's patience
        case 5:
            response.set_content_provider(100, "text/plain", [late = chance() % 50 == 0](auto&&...) {
                if (late) std::this_thread::sleep_for(std::chrono::milliseconds(400));
                return false;
            });
            return true;
        default:
            return false;
        }
    };
    Settings::set("net_time_out", "300"); // a busy machine still answers within it
    LogHelper::SetLogger([](LogLevel, std::string_view) {});
    config::GameTables tables;
    sm_errmsg quiet;
    quiet.no = ErrCode::notenough_gold_msg, quiet.type = 2;
    tables.put(quiet);
    GameConfigData::InitMsgp(config::writeDocument(tables));

    int given = 0;
    settle([&] {
        if (given < all && given < int(heard.size()) + 300 + given / 20) count(given++);
        EXPECT_FALSE(UI_CueDialog::mInstance->showing());
        if (HasFailure() || !sees(retryText)) return given < all && !HasFailure();
        EXPECT_EQ(textOf(retryText), "网络连接异常, 请重试.");
        HttpHelper::Instance().totalRetryNumber = 0;
        tap(retryButton);
        return true;
    });

    EXPECT_TRUE(std::is_sorted(first.begin(), first.end())) << "commands arrive in the order in which they were given";
    const std::vector<int> serials = numbers(asked(), "SN");
    for (std::size_t i = 0; i < serials.size(); ++i) ASSERT_EQ(serials[i], int(i));
    EXPECT_GT(serials.size(), std::size_t(all) * 11 / 10);
    EXPECT_EQ(done.size() + refused.size(), std::size_t(all));
    std::sort(done.begin(), done.end());
    std::sort(heard.begin(), heard.end());
    EXPECT_EQ(heard, done) << "every command that was done was heard of once";
}
