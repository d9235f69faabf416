#include "server_fixture.h"

#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/rows/tasks.h"
#include "config/rows/world_boss.h"
#include "config/tables.h"
#include "core/dates.h"
#include "core/formats/compress.h"
#include "engine/files/read_whole.h"
#include "player/rules/vo_hero.h"
#include "server/progress.h"
#include "server/rivals.h"

#include <algorithm>

TEST_F(ServerTest, ANewPlayerCanGoAtOnce) {
    const Player me = player();
    EXPECT_EQ(me.baseInfo.name, "小桃");
    EXPECT_EQ(me.CurTili(), GameConfigData::Ins().globalsettings().tili_RecoverrMax);
    ASSERT_TRUE(me.CurHero());
    EXPECT_GT(me.Atk(), 0);
    EXPECT_TRUE(me.gates.GateList.contains(me.gates.CurrentGateId));
    EXPECT_TRUE(std::ranges::any_of(me.task.activeTaskInfo,
        [](const auto& task) { return task.second.typeId == GameConfigData::Ins().globalsettings().FirstMainTaskId; }));
    uid = "own-100002"; // somebody else with the same wish
    signIn();
    EXPECT_NE(player().baseInfo.name, "小桃");
    const std::string rival = rivals()[0].record.player.baseInfo.name; // stands in the rankings
    EXPECT_EQ(send(CmdCode::user_setNewNickname, {rival}).err, ErrCode::user_nicknameexist);
    uid = "own-100003";
    signIn(rival);
    EXPECT_NE(player().baseInfo.name, rival);
    EXPECT_EQ(send(CmdCode::fight_rank_uidEquipInfo, {"own-gone"}).err, ErrCode::user_interact_no_err);
}

TEST_F(ServerTest, AWonStageOpensTheNext) {
    EXPECT_EQ(send(CmdCode::fight_startFight, {secondStage, 0}).err, ErrCode::gate_GateNoUnlock);
    EXPECT_EQ(send(CmdCode::fight_settle, {true, firstStage, 0, 200, "", 8, 90, 300, 1, 9, 0}).err, ErrCode::ope_err);
    const Player before = player();
    fight(firstStage, false, 70);
    EXPECT_EQ(player().gates.CurrentGateId, firstStage);
    const Json reply = fight(firstStage, true, 200, 30, "101,2;2,1000");
    const Player after = player();
    EXPECT_EQ(after.gates.CurrentGateId, secondStage);
    EXPECT_EQ(after.gates.GateList.find(firstStage)->MaxSeconds, 200);
    EXPECT_EQ(after.gates.GateList.find(firstStage)->fightNum_fail, 1);
    EXPECT_EQ(after.baseInfo.tili, before.baseInfo.tili - 10);
    EXPECT_EQ(after.baseInfo.cash, before.baseInfo.cash); // nobody finds money of this kind in a fight
    EXPECT_EQ(*reply["gold"].integer(), 450 + 30);
    EXPECT_EQ(after.store.GetItemNum(101), 2 + 2);
    EXPECT_FALSE(after.privateState.funUnlockRecord.empty());

    fight(secondStage, true);
    result(CmdCode::fight_selectGate, {firstStage});
    const int gold = player().baseInfo.gold;
    result(CmdCode::fight_sweep);
    EXPECT_GT(player().baseInfo.gold, gold + 450) << "the highest stage is swept";
    signIn();
    EXPECT_GT(player().baseInfo.animation, before.baseInfo.animation) << "the opening story has led here";
}

TEST_F(ServerTest, TheBoxesAndTiersOfAStageOpenInTurn) {
    const struct {
        bool isWon;
        int box, err, cash;
    } boxes[] = {{false, 1, ErrCode::ok, 0}, {false, 1, ErrCode::gate_GatePriceHasReceive, 0},
        {false, 2, ErrCode::ope_err, 0}, {false, 3, ErrCode::ope_err, 0}, {true, 2, ErrCode::ok, 10},
        {true, 3, ErrCode::ok, 25}};
    for (const auto& [isWon, box, err, cash] : boxes) {
        fight(firstStage, isWon, 70);
        const int before = player().baseInfo.cash;
        EXPECT_EQ(send(CmdCode::fight_passGateTsPrizeReceive, {firstStage, box}).err, err) << box;
        EXPECT_EQ(player().baseInfo.cash, before + cash) << box;
    }
    result(CmdCode::fight_MainTZPass, {firstStage, 3, 0, 0});
    for (const int tier : {1, 2, 3}) {
        const int before = player().baseInfo.cash;
        result(CmdCode::fight_MainTZGetReward, {firstStage, tier});
        EXPECT_EQ(player().baseInfo.cash, before + 10 * tier);
    }
}

// One account may play on two devices, or go on with a fight that was cut off.
TEST_F(ServerTest, EachFightThatWasStartedCountsOnce) {
    const int tower = GameConfigData::Ins().globalsettings().TowerGateId;
    const auto settle = [&] {
        return send(CmdCode::fight_settle, {true, firstStage, 0, 200, "", 8, 90, 300, 1, 9, 0}).err;
    };
    const auto settleClimb = [&] { return send(CmdCode::fight_gateChallengeRewards, {2, 10, 1}).err; };
    result(CmdCode::fight_startFight, {tower, 1});
    result(CmdCode::fight_startFight, {firstStage, 0});
    const auto listed = fromJson<Info_Gates>(signIn().result["gates"]).GateList;
    EXPECT_TRUE(listed.contains(tower)) << "or the client drops the climb";
    for (const int err : {ErrCode::ok, ErrCode::ope_err}) {
        EXPECT_EQ(settle(), err);
        EXPECT_EQ(settleClimb(), err);
    }
}

TEST_F(ServerTest, LevelsBringTheirRewards) {
    const int gold = player().baseInfo.gold;
    const auto levels = GameConfigData::Ins().Player_Level();
    give("4," + std::to_string(levels[0].xp_need + levels[1].xp_need + 5));
    const Player me = player();
    EXPECT_EQ(me.baseInfo.level, 3);
    EXPECT_EQ(me.baseInfo.xp, 5);
    EXPECT_EQ(me.baseInfo.maxXp, levels[2].xp_need);
    int promised = 0;
    for (int level = 2; level <= 3; ++level)
        for (const ItemVo& item : ItemVo::ParsItemContentStr(GameConfigData::Getplayer_levelMo(level)->reward))
            if (item.typeId == 1) promised += item.count;
    EXPECT_EQ(me.baseInfo.gold, gold + promised);
    EXPECT_EQ(me.privateState.oldLevel, 1);
    EXPECT_EQ(me.privateState.upLevel, 3);
    give("4,1000000");
    EXPECT_EQ(player().baseInfo.xp, player().baseInfo.maxXp) << "nothing follows the last level";
}

TEST_F(ServerTest, ASecondCardOfAHeroTurnsIntoTokens) {
    give("50202,1");
    EXPECT_TRUE(player().heros.Dic.find(201)->isUnlock);
    EXPECT_EQ(player().store.GetItemNum(50102), 0);
    give("50202,1");
    EXPECT_EQ(player().store.GetItemNum(50102), 30);
    EXPECT_EQ(player().store.GetItemNum(50202), 0);
}

static const Ins_TaskStep_Active* find(const Player& player, int type) {
    for (const auto& [uid, task] : player.task.activeTaskInfo)
        if (task.typeId == type) return &task;
    return nullptr;
}

TEST_F(ServerTest, TheMainLineLeadsFromTaskToTask) {
    const int first = find(player(), 4001)->uid;
    EXPECT_EQ(send(CmdCode::task_receiveActiveTaskReward, {first}).err, ErrCode::task_CanotPriceReviced);
    fight(firstStage, true);
    const Json reply = result(CmdCode::task_receiveActiveTaskReward, {first});
    const auto pieces = fromJson<std::vector<std::string>>(reply["reward_equip"]);
    ASSERT_EQ(pieces.size(), 1u);
    EXPECT_EQ(send(CmdCode::task_receiveActiveTaskReward, {first}).err, ErrCode::task_NoExist);
    // The next one wants a piece to be worn.
    result(CmdCode::store_equiped, {std::stoi(pieces[0])});
    EXPECT_TRUE(find(player(), 4002)->isFinish());
}

TEST_F(ServerTest, WhatIsNewInTheTablesComesWithTheLoginAndOnce) {
    give("50202,1;50102,20");
    result(CmdCode::hero_strengthenStar, {201});
    fight(firstStage, true);
    server->change(uid, [](PlayerRecord& record) { // as if they had ended with the first stage, task and six heroes
        Player& me = record.player;
        me.gates.GateList.erase(secondStage);
        me.gates.CurrentGateId = me.gates.UnlockedGatesMaxId = firstStage;
        me.heros.Dic.erase(701);
        me.task.activeTaskInfo.find(find(me, 4001)->uid)->state = int(Enum_TaskCardStateType::drawed);
    });
    signIn();
    const Player me = player();
    EXPECT_EQ(me.gates.CurrentGateId, secondStage);
    EXPECT_TRUE(me.gates.GateList.contains(secondStage));
    EXPECT_TRUE(me.heros.Dic.contains(701));
    EXPECT_FALSE(me.heros.Dic.contains(201)) << "who has another star is there";
    EXPECT_TRUE(find(me, 4002) && !find(me, 4001));

    result(CmdCode::fight_selectGate, {firstStage});
    const Player before = player();
    signIn();
    const Player after = player();
    EXPECT_EQ(toJson(after.gates), toJson(before.gates));
    EXPECT_EQ(toJson(after.heros), toJson(before.heros));
    EXPECT_EQ(toJson(after.task), toJson(before.task));
}

TEST_F(ServerTest, ActivityPointsOpenBoxesUntilTheDayTurns) {
    constexpr int daily = int(Enum_ActiveType::DailyTask);
    result(CmdCode::task_prizesAllreceived, {daily}); // today's login
    EXPECT_EQ(player().task.dailyTaskPoint, 10);
    EXPECT_EQ(send(CmdCode::task_boxReceived, {daily}).err, ErrCode::task_CanotPriceReviced);
    server->change(uid, [](PlayerRecord& record) { record.player.task.dailyTaskPoint = 1000; });
    result(CmdCode::task_boxReceived, {daily});
    EXPECT_FALSE(player().task.activePointReceived.empty());

    Clock::advance(12 * 3600 - 1);
    result(CmdCode::task_getInfo);
    EXPECT_EQ(player().task.dailyTaskPoint, 1000);
    Clock::advance(1); // midnight in Beijing
    result(CmdCode::task_getInfo);
    EXPECT_EQ(player().task.dailyTaskPoint, 0);
    EXPECT_TRUE(player().task.activePointReceived.empty());
    EXPECT_EQ(player().privateState.LoginDays, (std::vector{1, 2}));
}

TEST_F(ServerTest, WhoHasClimbedTheWholeTowerIsNoLongerCalledThere) {
    const auto chancesAt = [&](int layer) {
        server->change(uid, [&](PlayerRecord& record) { record.player.gates.TowerGate.CurLayer = layer; });
        Clock::advance(24 * 3600);
        signIn();
        return player().gates.TowerGate.TodayChanNum;
    };
    EXPECT_EQ(chancesAt(40), 3);
    EXPECT_EQ(chancesAt(41), 0);
    using enum Enum_ActiveType;
    for (const auto kind : {DailyTask, WeekTask, FlipCardLotteryTask})
        for (const auto& task : GameConfigData::GetactiveTask_typeMo(int(kind)))
            EXPECT_NE(task.cmd, int(Counted::TowerFights)) << task.id << " comes again and again";
}

// Whoever leaves the game open over midnight has the new day with its first answer.
TEST_F(ServerTest, TheFirstAnswerOfADayTellsWhatIsNew) {
    EXPECT_TRUE(result(CmdCode::sysem_Heartbeat)["player"].isNull());
    for (const auto& [cmd, paras] : {std::pair<int, JsonList>{CmdCode::sysem_Heartbeat, {}},
             {CmdCode::shop_BuyTili, {1}}, {CmdCode::fight_startFight, {firstStage, 0}}}) {
        Clock::advance(86400);
        const Json told = result(cmd, paras)["player"];
        const Player me = player();
        EXPECT_EQ(told["gates"], toJson(me.gates)) << cmd;
        EXPECT_EQ(told["privateState"], toJson(me.privateState)) << cmd;
        EXPECT_EQ(told["task"], toJson(me.task)) << cmd;
        EXPECT_EQ(told["active"], toJson(me.active)) << cmd;
        EXPECT_TRUE(result(CmdCode::sysem_Heartbeat)["player"].isNull());
    }
}

TEST_F(ServerTest, EqualPiecesBecomeABetterOne) {
    const int kept = giveOne("1101001"), other = giveOne("1101001"), worn = giveOne("1101001");
    result(CmdCode::store_equiped, {worn});
    const std::string both = std::to_string(other) + "," + std::to_string(worn);
    EXPECT_EQ(send(CmdCode::store_equip_compose, {kept, both, ""}).err, ErrCode::ope_err) << "worn";
    result(CmdCode::store_remove_equip, {worn});
    result(CmdCode::store_equip_compose, {kept, both, ""});
    const Info_Store store = player().store;
    ASSERT_EQ(store.equip.size(), 1u);
    EXPECT_EQ(store.equip.find(kept)->typeId, 1102001);
    EXPECT_EQ(store.equip.find(kept)->qual, 2);
}

TEST_F(ServerTest, OneTouchComposesAllThatCanBe) {
    const int worn = giveOne("1101001");
    result(CmdCode::store_equiped, {worn});
    for (int i = 0; i < 9; ++i) giveOne("1101001");
    for (int i = 0; i < 3; ++i) giveOne("1104001"); // too good to be used up unseen
    const Json reply = result(CmdCode::store_equip_OnekeyCompose);
    std::vector<int> quals;
    for (const auto& [uid, piece] : player().store.equip) quals.push_back(piece.qual);
    std::ranges::sort(quals);
    EXPECT_EQ(quals, (std::vector{1, 3, 4, 4, 4}));
    EXPECT_EQ(player().store.equip.find(worn)->qual, 1);
    EXPECT_EQ(reply["composeEquip"].size(), 1u);
}

TEST_F(ServerTest, AGemSitsInOnePieceOnly) {
    const int piece = giveOne("1104001"), other = giveOne("1104001"), gem = giveOne("20401"), belt = giveOne("20402");
    EXPECT_EQ(send(CmdCode::store_gemSet, {piece, belt, 1, 0}).err, ErrCode::user_store_GemCanotSet);
    result(CmdCode::store_gemSet, {piece, gem, 1, 0});
    EXPECT_EQ(player().store.equip.find(piece)->gemSetSlot.get(1), gem);
    EXPECT_EQ(send(CmdCode::store_gemSet, {other, gem, 1, 0}).err, ErrCode::user_store_GemCanotSet);
    result(CmdCode::store_gemRemove, {gem});
    result(CmdCode::store_gemSet, {other, gem, 1, 0});
}

TEST_F(ServerTest, ATreasureRisesWithItsLikes) {
    give("10701,2");
    const Ins_FaBao* treasure = player().store.fabao_star.find(1);
    ASSERT_TRUE(treasure);
    result(CmdCode::store_fabao_equip, {1, 1, 1});
    EXPECT_EQ(send(CmdCode::store_fabao_equip, {1, 2, 1}).err, ErrCode::ope_err);
    EXPECT_EQ(send(CmdCode::store_fabao_equip, {2, 1, 1}).err, ErrCode::paras_err);
    result(CmdCode::store_fabao_remove, {1, 1});
    EXPECT_TRUE(player().store.fabao_equip_zhudong.empty());
    give("10701,99");
    const int gold = player().baseInfo.gold;
    EXPECT_EQ(give("10701,1").reward, std::vector<std::string>{"1,8000"}) << "it has all its stars";
    EXPECT_EQ(player().baseInfo.gold, gold + 8000);
}

TEST_F(ServerTest, HeroesComeForTokensAndRise) {
    EXPECT_EQ(send(CmdCode::hero_unlock, {201}).err, ErrCode::notenough_item);
    EXPECT_EQ(send(CmdCode::hero_switch, {201}).err, ErrCode::ope_err);
    give("50102,50"); // 30 to unlock, 20 for the second star
    result(CmdCode::hero_unlock, {201});
    result(CmdCode::hero_switch, {201});
    EXPECT_EQ(*result(CmdCode::hero_strengthenStar, {201})["newHeroId"].integer(), 202);
    const Player me = player();
    EXPECT_EQ(me.heros.CurrentHeroId, 202);
    EXPECT_EQ(me.store.GetItemNum(50102), 0);
}

TEST_F(ServerTest, TheEvolvePathIsWalkedStepByStep) {
    give("4,1000;1,100000");
    EXPECT_EQ(send(CmdCode::fight_evolveUnlock, {1, 2}).err, ErrCode::ope_err);
    const int gold = player().baseInfo.gold;
    const Json reply = result(CmdCode::fight_evolveUnlock, {1, 1});
    EXPECT_EQ(*reply["gold"].integer(), gold - 200);
    EXPECT_EQ(*reply["evolveMaxId_left"].integer(), 1);
    EXPECT_TRUE(reply["items"].object());
}

TEST_F(ServerTest, ThePlaceInTheLastTurnOfTheWorldBossIsRewardedByLetter) {
    const auto startOf = [](int turn) { return std::stoll(GameConfigData::Getworldboss_turnnumMo(turn)->startTs); };
    Clock::drive((startOf(1) + 3600) * 1000);
    result(CmdCode::fight_WorldBoss_settle, {2000000});
    result(CmdCode::fight_WorldBoss_ClaimRewards, {5000});
    const auto letters = [this] { return result(CmdCode::mail_getmaillist).text(); };
    EXPECT_EQ(letters().find("世界首领排名奖励"), std::string::npos);
    Clock::drive((startOf(2) + 3600) * 1000);
    result(CmdCode::fight_WorldBoss_getRankDamageVal);
    EXPECT_NE(letters().find("2,1000;804,5"), std::string::npos) << "for the first place";
    EXPECT_EQ(result(CmdCode::fight_WorldBoss_getRankDamageVal)["DamageVal"], Json(0));
}

static int bossPrizes(const Json& mailbox) {
    const auto letters = fromJson<std::vector<Letter>>(mailbox["mailQueue"]);
    return int(std::ranges::count(letters, "世界首领排名奖励", &Letter::title));
}

// The game's data with a world boss whose turns begin so many days later.
static std::string packedLater(const std::string& file, int days) {
    const auto tables = config::readDocument(CompressUtil::GZipDecode(Files::readWhole(file).value()));
    config::Table& turns = *tables->table("worldboss_turnnum");
    config::Table later(*turns.info);
    for (sm_worldboss_turnnum turn : GameConfigData::Ins().Worldboss_Turnnum()) {
        turn.startTs = std::to_string(std::stoll(turn.startTs) + days * daySeconds);
        turn.endTs = std::to_string(std::stoll(turn.endTs) + days * daySeconds);
        later.put(std::make_shared<sm_worldboss_turnnum>(turn));
    }
    turns = std::move(later);
    return config::writeDocument(*tables);
}

TEST_F(ServerTest, DataThatArePackedAnewBeginAnotherTurnOfTheWorldBoss) {
    result(CmdCode::fight_WorldBoss_settle, {2000000});
    result(CmdCode::fight_WorldBoss_ClaimRewards, {5000});
    GameConfigData::InitMsgp(packedLater(gameData(), 3));
    Clock::advance(3 * 86400);
    EXPECT_EQ(result(CmdCode::fight_WorldBoss_getRankDamageVal)["DamageVal"], Json(0));
    EXPECT_EQ(send(CmdCode::fight_WorldBoss_ClaimRewards, {5000}).err, ErrCode::ope_err);
    EXPECT_EQ(bossPrizes(result(CmdCode::mail_getmaillist)), 1);
    result(CmdCode::fight_WorldBoss_settle, {4000});
    EXPECT_EQ(bossPrizes(result(CmdCode::mail_getmaillist)), 1) << "each turn is paid once";
    GameConfigData::OnReload();
}

// One fight, and turns of the world boss by their numbers.
TEST_F(ServerTest, APlayersFileOfAnEarlierVersionIsStillRead) {
    const std::string file = "players/" + Files::list("players").at(0);
    const int today = tsDay(serverNow());
    for (const bool wasHereToday : {true, false}) {
        JsonObject old = *Json::parse(Files::read(file).value()).object();
        std::erase_if(old, [](const auto& field) {
            return field.first == "fights" || field.first == "bossRound" || field.first == "bossDamage" ||
                field.first == "day" || field.first == "letters";
        });
        const JsonObject former{{"day", wasHereToday ? today : today - 3}, {"fightingGate", firstStage},
            {"bossTurn", 1}, {"bossHurt", JsonObject{{"1", 6000}}}};
        old.insert(old.end(), former.begin(), former.end());
        Files::write(file, Json(old).text());
        server.emplace();
        for (int login = 0; login < 2; ++login) {
            signIn();
            // Who wasn't here since the turn of that number began has fought in another one, which is over.
            EXPECT_EQ(result(CmdCode::fight_WorldBoss_getRankDamageVal)["DamageVal"], Json(wasHereToday ? 6000 : 0));
            EXPECT_EQ(bossPrizes(result(CmdCode::mail_getmaillist)), wasHereToday ? 0 : 1);
        }
        for (const int err : {ErrCode::ok, ErrCode::ope_err})
            EXPECT_EQ(send(CmdCode::fight_settle, {true, firstStage, 0, 200, "", 8, 90, 300, 1, 9, 0}).err, err);
    }
}

TEST_F(ServerTest, TheBestFightAgainstTheWorldBossCounts) {
    Clock::drive(std::stoll(GameConfigData::Getworldboss_turnnumMo(1)->startTs) * 1000);
    for (const int damage : {6000, 4000}) result(CmdCode::fight_WorldBoss_settle, {damage});
    EXPECT_EQ(result(CmdCode::fight_WorldBoss_getRankDamageVal)["DamageVal"], Json(6000));
    EXPECT_EQ(result(CmdCode::fight_WorldBoss_getSelfRank)["selfRank"]["rank"], Json(1));
    result(CmdCode::fight_WorldBoss_ClaimRewards, {5000});
    EXPECT_EQ(send(CmdCode::fight_WorldBoss_ClaimRewards, {5000}).err, ErrCode::active_hasgetted);
    EXPECT_EQ(send(CmdCode::fight_WorldBoss_ClaimRewards, {20000}).err, ErrCode::ope_err);
}

TEST_F(ServerTest, GuidesLeadOnlyThroughWindowsThatExist) {
    fight(firstStage, true);
    EXPECT_TRUE(player().privateState.funUnlockRecord_3.empty());
    for (const char* window : {"UI_BaseMainWindow", "UI_GateListPrizesWindow"})
        Files::write(std::string("windows/") + window + ".window", "window");
    result(CmdCode::task_getInfo);
    EXPECT_EQ(player().privateState.funUnlockRecord_3, std::vector{8}); // to the boxes
    result(CmdCode::fight_allGateBoxReceive);                           // found alone
    EXPECT_TRUE(player().privateState.funUnlockRecord_3.empty());
}

TEST_F(ServerTest, AMilestoneThatAnotherReachesLightsTheDotUntilItIsTaken) {
    const auto dot = [&] { return result(CmdCode::system_Message, {0})["redTip_MainGate"]; };
    EXPECT_EQ(dot(), Json(1)) << "rivals have reached the first ones";
    result(CmdCode::fight_rank_ReceiveRankReward, {1});
    EXPECT_EQ(dot(), Json(0));
    PlayerRecord other = newPlayer("own-2", 1, "阿牛");
    passStages(other, 15);
    noteMilestones(other);
    Players::save(other);
    EXPECT_EQ(dot(), Json(1));
    result(CmdCode::fight_rank_ReceiveRankReward, {1});
    EXPECT_EQ(dot(), Json(0));
}

TEST_F(ServerTest, StaminaGrowsToItsLimitWhileNobodyPlays) {
    const int most = player().GetTili_RecoverrMax();
    result(CmdCode::fight_startFight, {firstStage, 0});
    Clock::advance(10 * 86400);
    signIn();
    EXPECT_EQ(player().CurTili(), most);

    Clock::advance(3600); // with the game open
    result(CmdCode::sysem_Heartbeat);
    const int shown = player().CurTili();
    EXPECT_GT(shown, most);
    Clock::advance(86400);
    signIn();
    EXPECT_EQ(player().CurTili(), shown) << "what was there stays";
}

TEST_F(ServerTest, ALetterIsOpenedOnce) {
    EXPECT_EQ(player().privateState.redTip_Mail, 1); // the welcome
    const int letter = int(*result(CmdCode::mail_getmaillist)["mailQueue"][0]["mailId"].integer());
    const int gold = player().baseInfo.gold;
    const Json reply = result(CmdCode::mail_DrawReward, {letter});
    EXPECT_EQ(reply["reward"], Json("1,500;2,20"));
    EXPECT_EQ(player().baseInfo.gold, gold + 500);
    EXPECT_EQ(player().privateState.redTip_Mail, 0);
    EXPECT_EQ(send(CmdCode::mail_DrawReward, {letter}).err, ErrCode::email_appendix_drawed);
    EXPECT_EQ(result(CmdCode::mail_delMailReaded)["num"], Json(1));
    EXPECT_EQ(send(CmdCode::mail_readmail, {letter}).err, ErrCode::email_not_found);
}

TEST_F(ServerTest, ALetterGoesAfterAWeekAndItsDotWithIt) {
    const auto dot = [this] { return result(CmdCode::system_Message, {0})["redTip_mail"]; };
    Clock::advance(7 * 86400 - 1);
    EXPECT_EQ(dot(), Json(1));
    Clock::advance(1);
    EXPECT_EQ(dot(), Json(0));
    EXPECT_EQ(result(CmdCode::mail_getmaillist)["mailQueue"].size(), 0u);
}

TEST_F(ServerTest, StaminaCanBeBoughtSoOftenADay) {
    give("2,1000");
    const int before = player().CurTili();
    for (int i = 0; i < 5; ++i) result(CmdCode::shop_BuyTili, {0});
    EXPECT_EQ(player().CurTili(), before + 5 * 30);
    EXPECT_EQ(send(CmdCode::shop_BuyTili, {0}).err, ErrCode::user_shop_buyTiliNumLimit);
    result(CmdCode::shop_BuyTili, {1});
    EXPECT_EQ(send(CmdCode::shop_BuyTili, {1}).err, ErrCode::user_shop_DownTsLimit);
}
