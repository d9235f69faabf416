#include "player/player.h"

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
