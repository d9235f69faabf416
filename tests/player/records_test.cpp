#include "player/records/player.h"

#include <gtest/gtest.h>

static Player read(std::string_view text) { return fromJson<Player>(Json::parse(text)); }

// The bag, the rewards and the battle walk these maps, so their order is part of what the player sees.
TEST(PlayerRecords, KeepTheOrderOfTheReply) {
    const Player player = read(R"({"store": {"items": {"3001": 2, "12": 7, "1001": 5},
        "equip": {"9": {"uid": "9", "typeId": 1, "qual": 5, "isNew": 1, "gemSetSlot": {"2": 31, "1": 0}}},
        "equipLocation": {"4": 9, "1": 8}}})");
    std::vector<int> types;
    for (const auto& [type, count] : player.store.items) types.push_back(type);
    EXPECT_EQ(types, (std::vector{3001, 12, 1001}));
    EXPECT_EQ(player.store.equipLocation.begin()->first, E_EquipPositionNew::Breastplate);
    const Ins_Equip& piece = *player.store.equip.find(9);
    EXPECT_EQ(piece.isNew, 1);
    EXPECT_EQ(piece.gemSetSlot.begin()->second, 31);
}

TEST(PlayerRecords, StartWithTheirOwnValuesWhereAReplyIsSilent) {
    const Player player = read(R"({"privateState": {"oldLevel": 3, "unheardOf": [1]},
        "store": {"gemStore": {"5": {"typeId": 70101}}}})");
    EXPECT_EQ(player.ageRange, -1);
    EXPECT_EQ(player.privateState.day7_accumulate_loopNum, 1);
    EXPECT_EQ(player.privateState.oldLevel, 3);
    EXPECT_EQ(player.active.treasureHuntLottery_up_tag, 1);
    EXPECT_EQ(player.store.gemStore.find(5)->isShowToCompose, 1);
}

// The stand-in server writes what the client reads.
TEST(PlayerRecords, ComeBackAsTheyWereWritten) {
    Player player;
    player.baseInfo.name = "青云";
    player.store.items = {{3001, 2}, {1, 5}};
    player.store.fabao_star[101].star = 3;
    player.gates.GateList[10101].FirstReward = {3, 1};
    player.gates.TowerGate.skill_zhudong = {{5, 1}, {0, 2}};
    player.privateState.flipCard_RewardRecord = {"2-1-100"};
    const std::string text = toJson(player).text();
    EXPECT_EQ(toJson(read(text)).text(), text);
    EXPECT_NE(text.find(R"("items":{"3001":2,"1":5})"), std::string::npos);
}

// Every name that the game server uses. The stand-in server shares the client's records, so it would follow a wrong
// one.
static constexpr const char* wholeLogin = R"({
    "uid":"dev-1", "zoneid":3, "TK":"token", "ageRange":8,
    "baseInfo":{"firstLogin":5000000002, "name":"t3", "shortId":"t4", "headImg":"t5", "imgBorderId":6, "img":"t7",
        "level":8, "xp":9, "maxXp":10, "tili":11, "tili_ts":12, "gold":13, "cash":14, "charge_amt":15,
        "accumulateYuanBao":16, "animation":17, "fRechargePriceReceived":18, "guide":19, "guide_type":20,
        "guide_type_forceSave":21},
    "privateState":{"gateGiftReceived":[22], "dailyShopReceived":[23], "dailyShopRandItems":[24],
        "goldShopReceived":[25], "cashShopReceived":[26], "LoginDays":[27], "day7_drawed":[28],
        "day7_accumulate":29, "day7_accumulate_loopNum":30, "day7_accumulateDrawed":[31],
        "lastFreeGetTs_ShopBoxCommon":5000000032, "lastFreeGetTs_ShopBoxBright":5000000033,
        "buyNum_ShopBoxCommon":34, "buyNum_ShopBoxBright":35, "dailyShop_GuangGaoNum":36, "dailyShop_GuangGaoTs":37,
        "goldShop_CoolDownTs_1":38, "goldShop_GuangGaoNum":39, "goldShop_CoolDownTs_2":40,
        "goldShop_CoolDownTs_3":41, "monthCardShop_ts":42, "honourCardShop_ts":43, "guanggaoGetTiliNum":44,
        "buyTiliNum":45, "guanggaoGetTili_ts":5000000046, "rankReward_drawed_MainGate":[47],
        "rankReward_drawed_fightPower":[48], "announcement_drawed":[49], "redTip_Mail":50,
        "redTip_RewardMainGateRank":51, "redTip_RewardFightPowerRank":52, "funUnlockRecord":[53],
        "skillUnlockRecord":[54], "skillLockerNumber":55, "skillReLocked":[56], "oldLevel":57, "upLevel":58,
        "challange_RedMask":59, "firstRecharge_receiveTag":60, "firstRechargeRewardRecord":[61],
        "HistoryNames":["62"], "lastRenameTs":63, "accumulateRechargeRewardRecord":[64],
        "firstRechargeUI_OpenTip":65, "lotteryNum":66, "lotteryNum_free":67, "activity_lottery_guanggaoTs":68,
        "lottery_qualGem_4":69, "lotteryNumRewardReceived":[70], "lotteryExchange":[71], "funUnlockRecord_2":[72],
        "funUnlockRecord_3":[73], "shop_gateGift_showGateId":74, "limitTsBuy_RandIds":[75],
        "limitTsBuy_RewardRecord":[76], "nextDayLogin":5000000077, "battlePassRewardReceived":["78"],
        "battlePass_gate_cost_ts":79, "battlePass_activePoint_cost_ts":80, "battlePass_tili_cost_ts":81,
        "battlePass_activePoint_refersh_ts":82, "battlePass_tili_refersh_ts":83, "battlePass_taskPoint":84,
        "battlePass_tili":85, "day7_drawed_newPlayer":[86], "day7_drawed_newPlayer_startTs":5000000087,
        "day7_drawed_newPlayer_LoginDays":[88], "buyNum_ShopBoxCommon_equip":89, "buyNum_ShopBoxBright_equip":90,
        "lastFreeGetTs_ShopBoxCommon_equip":5000000091, "lastFreeGetTs_ShopBoxBright_equip":5000000092,
        "onlineGiftts":5000000093, "onlineGiftIDs":[94], "YuanbaoBuy_RewardRecord":[95],
        "YuanbaoBuy_RefershTs":5000000096, "flipCard_RewardRecord":["97"], "flipCard_randGrandReward":[98],
        "flipCardNum_all":99, "flipCardNum_daily":100, "flipCardLottery_endTs":101,
        "flipCardLottery_AccumulateReward":[102], "flipCardLottery_exchange":[103], "flipCardNum_turnNum":104,
        "worldBoss_received":[105], "gateSettleGold_daily":106},
    "active":{"limitTime_treasure_hunt_lotteryNum":107, "treasureHuntLottery_startTs":108,
        "treasureHuntLottery_up_tag":109, "permanentTreasureHuntLotteryNum":110, "treasure_mianfeiRecord":[27],
        "limitTime_treasure_time":{"1":111}},
    "store":{"items":{"1":112}, "gemStore":{"5":{"uid":"5", "count":1, "typeId":113, "_itemType":114,
        "_itemName":"名", "_desc":"述", "predicateId":115, "isUnlock":116, "isNew":117, "isShowToCompose":118}},
        "equip":{"6":{"uid":"6", "count":1, "typeId":119, "_itemType":120, "_itemName":"名", "_desc":"述",
        "level":121, "qual":122, "isNew":123, "gemSetSlot":{"1":5}}}, "equipLocation":{"4":6},
        "equipPosition":{"2":{"typeId":124, "level":125, "tip":126}}, "gemEquip":{"1":{"2":{"3":{"uid":"7",
        "count":1, "typeId":127, "_itemType":128, "_itemName":"名", "_desc":"述", "predicateId":129, "isUnlock":130,
        "isNew":131, "isShowToCompose":132}}}}, "fabao_star":{"8":{"uid":"8", "count":1, "typeId":133,
        "_itemType":134, "_itemName":"名", "_desc":"述", "isNew":true, "type":135, "star":136}},
        "fabao_equip_zhudong":{"1":137}, "fabao_equip_beidong":{"1":138}},
    "gates":{"CurrentGateId":139, "UnlockedGatesMaxId":140, "GateList":{"11":{"GateId":11, "FirstReward":[3, 1],
        "MaxSeconds":141, "pass":142, "plotStart":143, "fightNum":144, "fightNum_fail":145, "tz_state":146,
        "tz_rewards":147}}, "GatesChallengeRecord":{"11":[1]}, "xunluo_StartTs":5000000148,
        "xunluo_quick_buyRecord":149, "evolveMaxId_left":150, "evolveMaxId_right":151, "fightSweepNum":152,
        "fightSweepTs":153, "TowerGate":{"CurLayer":154, "TodayChanNum":155, "RefreshSkillTimes":156,
        "skill_zhudong":{"1":157}, "skill_beidong":{"1":158}, "skill_zhudong_lockState":{"1":159},
        "skill_beidong_lockState":{"1":160}}, "lastStartFightTs":161, "oldChapterId":162, "newChapterId":163},
    "heros":{"CurrentHeroId":101, "Dic":{"101":{"Id":101, "isUnlock":1, "isNewHeadImgTip":1}},
        "roleCardUnlockHeroList":[101]},
    "task":{"activeTaskInfo":{"9":{"uid":9, "typeId":164, "cur":165, "state":166, "drawTs":167}},
        "activeTaskLength":168, "day7Point":169, "day7_startTs":170, "dailyTaskPoint":171, "weekTaskPoint":172,
        "activePointReceived":["2-20"]}
})";

TEST(PlayerRecords, KnowEveryMemberOfALoginByTheServersName) {
    const Json sent = Json::parse(wholeLogin), kept = toJson(read(wholeLogin));
    for (const auto& [name, record] : *sent.object()) EXPECT_EQ(kept[name].text(), record.text()) << name;
}
