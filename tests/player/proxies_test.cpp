/*
 * Drives the proxies for user, tasks and system against a test server and checks both what they
 * send and what their answers do to the player. A test fills `result`, gives a command and calls
 * settle() before it looks, since answers arrive later. Config rows go through load, and signIn
 * makes the session that most commands need. Several proxies and switches are shared by the whole
 * process, which is why tests put them back.
 */
#include "config/rows/gifts.h"
#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/rows/tasks.h"
#include "config/rows/texts.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/events/event_manager.h"
#include "net/game_server.h"
#include "player/proxies/system_proxy.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "player/records/ins_rank.h"
#include "player/views/red_tips.h"

// A player who signs in and speaks with the game server.
class ProxiesTest : public GameServerTest {
protected:
    ProxiesTest() : GameServerTest(ASSETS_DIR) {}

    static constexpr std::int64_t now = 1'700'000'000;
    UserProxy& user = UserProxy::Instance();
    Player& player = UserProxy::player;
    JsonObject result; // of the next commands
    config::GameTables tables;

    void SetUp() override {
        GameServerTest::SetUp();
        player = {};
        // The lambda reads `result` when a command arrives, so a test can change the answer at any
        // time without setting this again. The server's time stays at `now` whatever the device's
        // clock says.
        answer = [this](const ReqVo&) { return RespVo{0, result, int(now)}; };
    }
    void TearDown() override {
        // The config, the player and the red tips live longer than the fixture, so they are
        // emptied here for the next test.
        GameServerTest::TearDown();
        GameConfigData::OnReload();
        player = {};
        RedTips::worldBoss = nullptr;
        RedTips::forget();
    }

    // Rows gather in `tables` and the whole document is written anew, so a second call adds to the
    // first. Without arguments it still gives the game its config.
    template<class... Rows> void load(Rows... rows) {
        (tables.put(rows), ...);
        GameConfigData::InitMsgp(config::writeDocument(tables));
    }
    void signIn(const std::string& account = "dev-1") {
        result = {{"TK", "token"}, {"uid", "somebody"}, {"baseInfo", JsonObject{{"name", "小明"}, {"cash", 500}}}};
        user.UserLogin(account, 3, "小明", {});
        settle();
        // Emptied again so that the login's data isn't repeated in the answers to later commands,
        // which would undo changes a test has made.
        result = {};
    }
};

TEST_F(ProxiesTest, ALoginBringsThePlayerWhoGivesAllLaterCommands) {
    result = *Json::parse(R"({"isNewUser":true,"zonelist":[{"zoneid":3,"name":"三区","status":3}],
        "userZoneInfo":{"playedZones":{"3":{"id":3,"level":9}},"lastZone":{"id":3}}})")
                  .object();
    UserProx_GetZoneListRetVo zones;
    user.GetZoneList("dev-1", false, [&](const UserProx_GetZoneListRetVo& ret) { zones = ret; });
    settle();
    ASSERT_EQ(zones.zonelist.size(), 1u);
    EXPECT_EQ(zones.zonelist[0].Status(), "hot");
    // JSON keys are text, but zones are looked up by number.
    EXPECT_EQ(zones.userZoneInfo.playedZones.get(3).level, 9);

    signIn();
    // The player goes by the account that was used, not by the "somebody" in the answer.
    EXPECT_EQ(player.uid, "dev-1");
    EXPECT_EQ(player.baseInfo.name, "小明");
    // Any later command would do; it is given to see what is sent along with it.
    TaskProc::Instance().RefreshTaskInfo();
    settle();
    const ReqVo command = lastCommand();
    EXPECT_EQ(command.uid, "dev-1");
    EXPECT_EQ(command.zoneid, 3);
    EXPECT_EQ(command.TK, "token");
}

TEST_F(ProxiesTest, CommandsGiveTheirArgumentsInTheOrderThatTheServerExpects) {
    load();
    signIn();
    // Writes the last command as its number followed by its arguments, such as "6009[1,9]", so
    // that order and types are checked together.
    const auto sent = [this] {
        settle();
        const ReqVo command = lastCommand();
        return std::to_string(command.cmd) + Json(command.paras).text();
    };
    const TaskProc& tasks = TaskProc::Instance();
    const auto weekly = Enum_ActiveType::WeekTask;
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { user.SetAnimation(1); }, "6004[1]"},
        {[&] { user.ReplaceHeadImg("langIcon"); }, R"(6005["langIcon"])"},
        {[&] { user.DelUserUid(); }, "6006[]"},
        {[&] { user.RemoveNewHeadImgTip(); }, "6007[]"},
        {[&] { user.ReadAnnouncement(4); }, "6008[4]"},
        {[&] { user.ResetUnlockInfo(1, 9); }, "6009[1,9]"},
        {[&] { user.SetUserNickName("小红"); }, R"(6010["小红"])"},
        {[&] { user.CompleteNewbieGuide(5, true); }, "6011[5,true]"},
        {[&] { user.ResetGuideInfo(6); }, "6012[6]"},
        {[&] { tasks.ActiveTaskRewardSettle(17, {}); }, "6204[17]"},
        {[&] { tasks.ReceiveActivePointBoxReward(weekly, 40, {}); }, "6205[3,40]"},
        {[&] { tasks.TaskPrizesAllreceived(weekly, {}); }, "6206[3]"},
        {[&] { tasks.LookGuangGao({}); }, "6207[]"},
        {[&] { tasks.TaskBoxReceived(weekly, {}); }, "6208[3]"},
    };
    // One command at a time, each settled before the next, because just the last one is looked at.
    for (const auto& [give, words] : cases) {
        give();
        EXPECT_EQ(sent(), words);
    }
}

struct PowerListener {
    std::vector<FightPowerChangedEvent> heard;
    void hear(const FightPowerChangedEvent& event) { heard.push_back(event); }
};

TEST_F(ProxiesTest, AChangedFightPowerIsAnnouncedOnceHoweverOftenOneSignsIn) {
    load();
    signIn();
    // Signing in twice must not subscribe the proxy twice, or the single change below would be
    // announced two times.
    signIn();
    PowerListener listener;
    EventManager::Subscribe(&listener, &PowerListener::hear);
    EventManager::Fire(ChangeFightPowerEvent{E_FightPowerChangeReason::Gem_Set});
    settle();
    // The event merely asks for a new count. As the power is still the same, nobody is told.
    EXPECT_TRUE(listener.heard.empty());
    // The remembered power is set 7 too high while `before` keeps the true one. The next count
    // finds the true power again and reports a change of -7.
    const int before = std::exchange(user.curFightPower, user.curFightPower + 7);
    EventManager::Fire(ChangeFightPowerEvent{E_FightPowerChangeReason::Gem_Set});
    settle();
    ASSERT_EQ(listener.heard.size(), 1u);
    EXPECT_EQ(listener.heard[0].ChangedValue(), -7);
    EXPECT_EQ(listener.heard[0].NewFightPower, before);
    // The listener is a local object and the event manager is not, so it has to be taken off
    // before it goes away.
    EventManager::Unsubscribe(&listener, &PowerListener::hear);
}

TEST_F(ProxiesTest, ANewNameCostsMoreEachTimeAndHasToWait) {
    sm_globalsettings settings;
    // One price for each renaming in turn, and the last one holds from then on: 500 - 0, - 100, -
    // 200 and - 200 again.
    settings.Rename_Cost = "0,100,200";
    settings.Rename_Cooldown = 60;
    load(settings);
    signIn();
    std::vector<int> cash;
    for (const char* name : {"一", "二", "三", "四"}) {
        EXPECT_TRUE(UIvo_SetNewName::CanRename());
        // The callback runs after the price is paid, so it records the new balance.
        user.SetUserNickName(name, [&] { cash.push_back(player.baseInfo.cash); });
        settle();
        // A little time may pass while settling, hence the tolerance of one second.
        EXPECT_NEAR(double(UIvo_SetNewName::CountDownSeconds()), 60, 1);
        // One second more than the wait, so that the next name is allowed.
        Loop::frame(61);
    }
    EXPECT_EQ(cash, (std::vector{500, 400, 200, 0}));
    EXPECT_EQ(player.baseInfo.name, "四");
    EXPECT_EQ(player.privateState.HistoryNames.size(), 4u);
}

// An answer that is given again, or the first of a day, brings more than was asked for.
TEST_F(ProxiesTest, WhatAnAnswerBringsBesideItsOwnHoldsAndCountsOnce) {
    sm_globalsettings settings;
    settings.Rename_Cost = "100";
    load(settings);
    signIn();
    result = *Json::parse(R"({"player":{"baseInfo":{"name":"后来","cash":370},"store":{"items":{"101":7}}}})").object();
    // By itself this would give the name asked for and 500 - 100 = 400 cash. The answer's own
    // player data has the last word, and the price is not taken from its 370 as well.
    user.SetUserNickName("先前");
    settle();
    EXPECT_EQ(player.baseInfo.name, "后来");
    EXPECT_EQ(player.baseInfo.cash, 370);
    EXPECT_EQ(player.store.items.get(101), 7);
    EXPECT_EQ(player.uid, "dev-1") << "the rest stays";
}

TEST_F(ProxiesTest, StaminaGrowsByTheServersClock) {
    sm_globalsettings settings;
    settings.tili_RecoverTS = 300;
    settings.tili_RecoverrMax = 60;
    load(settings);
    for (const int hoursFast : {-8, 0, 5}) {
        // The device's clock is set before signing in, since the login's answer is what tells the
        // difference to the server's time.
        Clock::drive((now + hoursFast * 3600) * 1000);
        signIn();
        player.baseInfo.tili = 50;
        // 600 seconds at 300 each make 2 points. Counted by the device, 5 hours fast would give 62
        // steps instead.
        player.baseInfo.tili_ts = int(now) - 600;
        EXPECT_EQ(player.CurTili(), 52) << "a device that is " << hoursFast << " hours fast";
    }
}

TEST_F(ProxiesTest, WhatWasReachedIsCelebratedOnceInItsOrder) {
    sm_fun_unlock first, second, third;
    first.id = 9, first.unlockIndex = 3;
    second.id = 4, second.unlockIndex = 1;
    third.id = 7, third.unlockIndex = 3;
    sm_player_level level4, level5, level6;
    level4.level = 4, level4.reward = "1,10;2,5";
    level5.level = 5, level5.reward = "2,1;1,20";
    level6.level = 6, level6.reward = "1,1000";
    // The levels are loaded in reverse, so the result can't depend on the order of the rows.
    load(first, second, third, level6, level5, level4);
    signIn();
    EXPECT_FALSE(UserProxy::GetLevelUpgradeVo());
    // The old level is left out and the new one included: levels 4 and 5 count, 6 doesn't. Equal
    // items are added up, 10 + 20 = 30.
    player.privateState.oldLevel = 3;
    player.privateState.upLevel = 5;
    const auto levels = UserProxy::GetLevelUpgradeVo();
    ASSERT_TRUE(levels);
    ASSERT_EQ(levels->reward.size(), 2u);
    EXPECT_EQ(levels->reward[0].ToString(), "1,30");
    player.privateState.funUnlockRecord = {9, 4, 7};
    EXPECT_EQ(UserProxy::GetFunUnlockList().size(), 3u);
    // Asking for the list also sorts the record itself by unlockIndex. 9 and 7 share an index and
    // keep the order they had.
    EXPECT_EQ(player.privateState.funUnlockRecord, (std::vector{4, 9, 7}));
    // Kind 1 takes one function off the record, and kind 3 ends the celebration of the levels.
    // Both are given before either is answered.
    user.ResetUnlockInfo(1, 9);
    user.ResetUnlockInfo(3, 0);
    settle();
    EXPECT_EQ(player.privateState.funUnlockRecord, (std::vector{4, 7}));
    EXPECT_FALSE(UserProxy::GetLevelUpgradeVo());
}

TEST_F(ProxiesTest, AnnouncementsAreNewUntilTheyAreRead) {
    const auto row = [](int id, std::int64_t start, std::int64_t end) {
        sm_announcement row;
        row.id = id, row.startTs = std::to_string(start), row.endTs = std::to_string(end);
        return row;
    };
    // One is over, one is running and one is still to come, so a single announcement is listed.
    load(row(1, now - 10, now - 5), row(2, now - 10, now + 500), row(3, now + 500, now + 900));
    signIn();
    ASSERT_EQ(UserProxy::GetAnnouncement().size(), 1u);
    EXPECT_TRUE(UserProxy::isExistRed_Announcement());
    user.ReadAnnouncement(2);
    // Reading it again must not add a second entry to the record.
    user.ReadAnnouncement(2);
    settle();
    EXPECT_FALSE(UserProxy::isExistRed_Announcement());
    EXPECT_EQ(player.privateState.announcement_drawed, (std::vector{2}));
}

TEST_F(ProxiesTest, TaskRewardsAreListedFromTheNewStore) {
    load();
    signIn();
    player.privateState.upLevel = 3;
    // The equipment and the gem exist only in the store of this answer. The store has to be taken
    // over before the rewards are listed, or their uids would lead nowhere. 99 is in neither store
    // and is left out.
    result = *Json::parse(R"({"gold":90,"cash":80,"tili":12,"store":{"equip":{"5":{"uid":"5","typeId":101001}},
        "gemStore":{"6":{"uid":"6","typeId":201001}}},"reward":["1,10","2,3","1,5"],"reward_equip":["5","99"],
        "reward_Gem":["6"],"privateState":{"upLevel":4}})")
                  .object();
    std::string listed;
    const auto list = [&](const std::vector<ItemVo>& rewards) {
        listed.clear();
        for (const ItemVo& item : rewards) listed += item.ToString() + ";";
    };
    player.task.day7Point = 40;
    TaskProc::Instance().TaskPrizesAllreceived(Enum_ActiveType::DailyTask, list);
    settle();
    EXPECT_EQ(listed, "1,15;2,3;101001,1;201001,1;");
    EXPECT_EQ(lastCommand().paras, JsonList{2});
    EXPECT_EQ(player.baseInfo.gold, 90);
    EXPECT_EQ(player.task.day7Point, 40) << "the reply has no tasks, so the old ones stay";
    EXPECT_EQ(player.baseInfo.tili, 12);
    EXPECT_EQ(player.privateState.upLevel, 4);
    // Set back so that it shows whether the next answer changes it. The same `result` is used for
    // all three commands, so a difference comes from the command.
    player.privateState.upLevel = 3;
    TaskProc::Instance().TaskBoxReceived(Enum_ActiveType::DailyTask, list);
    settle();
    EXPECT_EQ(player.privateState.upLevel, 3) << "boxes leave the state as it is";
    TaskProc::Instance().ActiveTaskRewardSettle(17, list);
    settle();
    EXPECT_EQ(player.privateState.upLevel, 4);
}

TEST_F(ProxiesTest, TheHeartBeatsInRealTimeWhileSomebodyIsSignedIn) {
    signIn();
    result = {{"onlineGiftts", 77}, {"onlineGiftIDs", JsonList{1, 2}}};
    auto& heart = SystemProxy::HearbeatBehavor::Instance();
    heart.Start();
    // Counted after the start, so the two below are beats that came with the passing time.
    const std::size_t before = asked().size();
    // Game time stands still, as in a pause, and the beats must come nevertheless.
    Clock::setTimeScale(0);
    for (int i = 0; i < 65; ++i) {
        Loop::frame(1);
        // Each answer is taken in before time goes on.
        settle();
    }
    EXPECT_EQ(asked().size(), before + 2);
    EXPECT_EQ(lastCommand().cmd, CmdCode::sysem_Heartbeat);
    EXPECT_EQ(player.privateState.onlineGiftts, 77);
    heart.Stop();
    for (int i = 0; i < 65; ++i) Loop::frame(1);
    settle();
    EXPECT_EQ(asked().size(), before + 2);
}

TEST_F(ProxiesTest, ASlowServerIsNoticedOutsideOfFights) {
    signIn();
    auto& heart = SystemProxy::HearbeatBehavor::Instance();
    // Feigns a slow answer by its timestamp, without any waiting. The 31 seconds are enough for
    // the next beat to be due.
    const auto beat = [&](int seconds) {
        answer = [=](const ReqVo& command) { return RespVo{0, JsonObject(), command.ts + seconds}; };
        Loop::frame(31);
        settle();
    };
    heart.Start();
    // 3 seconds are put up with and 5 are not, but during a fight even 5 bring no window.
    beat(3);
    EXPECT_FALSE(sees("UI_NetWorkErrorWindow"));
    HttpHelper::isFightStarted = [] { return true; };
    beat(5);
    EXPECT_FALSE(sees("UI_NetWorkErrorWindow"));
    HttpHelper::isFightStarted = [] { return false; };
    beat(5);
    EXPECT_EQ(textOf("UI_NetWorkErrorWindow/Panel/ContentText"), "网络连接异常,请重试.");
}

TEST_F(ProxiesTest, TheWorldHearsOfGoodLuck) {
    signIn();
    result = *Json::parse(R"({"redTip_mail":1,"sysMessage":[
        {"type":4,"datas":["小<color=#000000>明","红玉",6]},{"type":1,"datas":["小明","第3关","红玉",5]},
        {"type":100,"datas":["小明","商店","青衣"]},{"type":77,"datas":[]},{"type":2,"datas":[]}]})")
                  .object();
    std::vector<std::string> texts;
    bool hasMail = false;
    // The mail mark of the same answer must already be in the player's state when the callback
    // runs, which is why it is read inside.
    SystemProxy::Instance().Request(now, [&](const SystemProxyRetVo& ret) {
        hasMail = player.privateState.redTip_Mail;
        for (const auto& message : ret.sysMessage) texts.push_back(message.GetMsg());
    });
    settle();
    EXPECT_TRUE(hasMail);
    ASSERT_EQ(texts.size(), 5u);
    // The name holds a colour tag of its own. A control character after its "<" keeps it from
    // being read as one, while the tags of the sentence stay whole.
    EXPECT_EQ(texts[0],
        "恭喜玩家<color=#e68a5a>小<\1color=#000000>明</color> 通过璀璨宝箱获得了 <color=#d95e51>红玉</color>宝石！")
        << "a name can't colour the line";
    EXPECT_EQ(texts[1], "恭喜玩家<color=#e68a5a>小明</color>第3关,获得了<color=#e68a5a>红玉</color>宝石！");
    EXPECT_EQ(texts[2], "恭喜玩家<color=#e68a5a>小明</color>在商店中获得了<color=#02dcff>青衣</color>皮肤!");
    // Type 77 is unknown and gives an empty text, but it keeps its place in the list.
    EXPECT_EQ(texts[3], "");
}

TEST_F(ProxiesTest, WithoutBroadcastsNobodyIsAsked) {
    SystemProxy::BroadcastTag = false;
    bool isEmpty = false;
    SystemProxy::Instance().Request(now, [&](const SystemProxyRetVo& ret) { isEmpty = ret.sysMessage.empty(); });
    // The switch is shared by all tests, so it is put back before anything can fail.
    SystemProxy::BroadcastTag = true;
    // The callback has already run inside Request, with an empty list; settle() comes later and
    // just shows that nothing was sent.
    EXPECT_TRUE(isEmpty);
    settle();
    EXPECT_TRUE(asked().empty());
}

// When a function opens: its conditions against a player who has fought in stage 1001 and won two tiers there.
TEST_F(ProxiesTest, FunctionsOpenByEitherConditionOrTheServersWord) {
    struct {
        int kind;
        const char* cell;
        bool open;
    } const cases[] = {{1, "1001", true}, {1, "1002", false}, {1, "11000", true}, {2, "1001", false}, {3, "", false},
        {4, "5", true}, {4, "6", false}, {5, "1001,1", true}, {5, "1001,2", false}, {5, "1001", false}, {6, "", false},
        {7, "", false}, {999, "", true}, {1, "x", false}};
    int id = 100;
    // The cases get the ids 101 to 114 in turn. The rows are put into `tables` and reach the game
    // with the load below.
    for (const auto& [kind, cell, open] : cases) {
        sm_fun_unlock row;
        row.id = ++id, row.unlockType1 = kind, row.unlockParas1 = cell;
        tables.put(row);
    }
    sm_fun_unlock second;
    // The first condition is one that stays closed and the second asks for level 5, so the
    // function opens by the second alone.
    second.id = 200, second.unlockType1 = 7, second.unlockType2 = 4, second.unlockParas2 = "5";
    load(second);
    player.baseInfo.level = 5;
    Ins_GateInfo& gate = player.gates.GateList[1001];
    gate.fightNum = 1, gate.tz_state = 2;
    // The count starts again so that each case meets its own row.
    id = 100;
    for (const auto& [kind, cell, open] : cases)
        EXPECT_EQ(UserProxy::isUnlock_FunType(E_FunUnlockType(++id)), open) << kind << " " << cell;
    EXPECT_TRUE(UserProxy::isUnlock_FunType(E_FunUnlockType(200)));
    // 102 stayed closed by its condition above and opens now because the record names it.
    player.privateState.funUnlockRecord_2 = {102, 999};
    EXPECT_TRUE(UserProxy::isUnlock_FunType(E_FunUnlockType(102)));
    EXPECT_TRUE(UserProxy::isUnlock_FunType(E_FunUnlockType(999))) << "though no table knows it";
}

TEST_F(ProxiesTest, TheFirstPurchaseIsThankedForDayByDay) {
    sm_fun_unlock function;
    // This condition is open by itself, so if the function closes below, the rewards are the
    // cause.
    function.id = int(E_FunUnlockType::FirstRecharge), function.unlockType1 = 999;
    sm_subfun_unlock tab;
    tab.id = int(E_SubFunUnlockType::FirstRecharge), tab.funTypeId = function.id, tab.type = 7;
    sm_firstrecharge_reward days[3];
    for (int i = 0; i < 3; ++i) days[i].id = days[i].day = i + 1;
    load(function, tab, days[0], days[1], days[2]);
    Info_PrivateState& state = player.privateState;
    const auto dot = [] { return UserProxy::isHasRedTip_Fun(E_FunUnlockType::FirstRecharge); };
    // Two days can be claimed and one was, so the dot is on. With both taken it goes out, while
    // the third day keeps the function open.
    state.firstRecharge_receiveTag = 2;
    state.firstRechargeRewardRecord = {1};
    EXPECT_TRUE(dot());
    state.firstRechargeRewardRecord = {1, 2};
    EXPECT_FALSE(dot());
    EXPECT_TRUE(UserProxy::isUnlock_FunType(E_FunUnlockType::FirstRecharge));
    state.firstRechargeRewardRecord = {1, 2, 3};
    EXPECT_FALSE(UserProxy::isUnlock_FunType(E_FunUnlockType::FirstRecharge)) << "nothing is left of it";
}

TEST_F(ProxiesTest, TheWorldBossIsAskedAboutNowAndThen) {
    sm_fun_unlock function;
    function.id = int(E_FunUnlockType::WorldBoss), function.unlockType1 = 999;
    load(function);
    signIn();
    const auto dot = [] { return UserProxy::isHasRedTip_Fun(E_FunUnlockType::WorldBoss); };
    const std::size_t before = asked().size();
    // Without a function to judge the answer there is no dot and no request either.
    EXPECT_FALSE(dot());
    settle();
    EXPECT_EQ(asked().size(), before) << "nobody could read the answer";

    RedTips::worldBoss = [](const Ins_rank& own) { return own.score > 100; };
    result = {{"selfRank", JsonObject{{"score", 500}}}};
    // The first look sends the request and the next four must not send more while it is under way.
    // Until the answer is there, the dot stays off.
    for (int i = 0; i < 5; ++i) EXPECT_FALSE(dot());
    settle();
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(dot());
    settle();
    EXPECT_EQ(asked().size(), before + 1);
    Loop::frame(31);
    // The comma sets the status first and then returns true.
    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 503, true; };
    // After 31 seconds a look asks again but doesn't wait: it returns what was known. The failure
    // stays quiet, as the player did nothing to cause it.
    EXPECT_TRUE(dot());
    settle();
    EXPECT_FALSE(sees("UI_NetWorkErrorWindow"));
    Loop::frame(31);
    EXPECT_TRUE(dot()) << "the last answer holds";
    settle();
    // One request for the first looks and one after each of the two pauses, the failed one
    // included.
    EXPECT_EQ(asked().size(), before + 3);
}
