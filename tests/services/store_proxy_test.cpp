/*
 * Checks that the commands for equipment, gems and items change the shared player as their replies
 * say, and tell the fight power the right reason. A test prepares `result`, calls the proxy, and
 * lets `takeHeard` finish the exchange before it looks at the store. Callbacks and events share
 * one list, which shows that a caller hears of its success before the fight power does.
 */
#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/items.h"
#include "config/store.h"
#include "core/events/event_manager.h"
#include "net/game_server.h"
#include "player/proxies/user_proxy.h"
#include "services/growth/store_proxy.h"

// Owns pieces 5 and 6 for the head, wears 5, and has gem 8.
class StoreProxyTest : public GameServerTest {
protected:
    StoreProxyTest() : GameServerTest(ASSETS_DIR) {}

    const StoreProxy& proxy = StoreProxy::Instance();
    Info_Store& store = UserProxy::player.store;
    JsonObject result;
    std::vector<std::string> heard;

    void hear(const ChangeFightPowerEvent& event) { heard.push_back("power " + std::to_string(int(event.Reason))); }

    void SetUp() override {
        GameServerTest::SetUp();
        answer = [this](const ReqVo&) { return RespVo{0, result}; };
        // The row gives type 101001 its place on the head. Without it, nothing would tell the
        // proxy which slot piece 6 belongs in.
        sm_equip helmet;
        helmet.typeId = 101001, helmet.position = int(E_EquipPositionNew::Helmet);
        sm_predicate predicate;
        predicate.id = 31, predicate.desc = "攻击更高", predicate.actionParam1 = predicate.actionParam2 = "1";
        config::GameTables tables;
        tables.put(helmet);
        tables.put(predicate);
        GameConfigData::InitMsgp(config::writeDocument(tables));
        UserProxy::player = {};
        for (const int uid : {5, 6}) {
            store.equip[uid].typeId = 101001;
            store.equip[uid].isNew = 1;
        }
        store.equipLocation[E_EquipPositionNew::Helmet] = 5;
        // The gem starts with predicate 30, so that a washing that brings 31 shows as a change.
        store.gemStore[8].predicateId = 30;
        EventManager::Subscribe(this, &StoreProxyTest::hear);
    }
    void TearDown() override {
        EventManager::Unsubscribe(this, &StoreProxyTest::hear);
        GameServerTest::TearDown();
        GameConfigData::OnReload();
        UserProxy::player = {};
    }

    std::vector<std::string> takeHeard() {
        settle();
        return std::exchange(heard, {});
    }
};

// Putting on 6 frees the slot of 5 but keeps 5 in the store. The command for 99 still goes through
// and raises its event, yet the slot stays empty.
TEST_F(StoreProxyTest, PiecesAreWornAndTakenOff) {
    proxy.Equiped(6, [this] { heard.push_back("done"); });
    EXPECT_EQ(takeHeard(), (std::vector<std::string>{"done", "power 3"}));
    EXPECT_EQ(store.equipLocation.get(E_EquipPositionNew::Helmet), 6);
    EXPECT_TRUE(store.equip.contains(5));
    proxy.RemoveEquiped(6);
    proxy.Equiped(99);
    EXPECT_EQ(takeHeard(), (std::vector<std::string>{"power 4", "power 3"}));
    EXPECT_TRUE(store.equipLocation.empty()) << "and a piece that nobody owns is not worn";
}

TEST_F(StoreProxyTest, ComposedPiecesAreShownBestFirst) {
    // Piece 9 is composed but missing from the store, so it isn't shown; 2 comes before 1 for its
    // quality of 7 against 4. The 9 cash must be ignored, as this command takes gold alone.
    result = *Json::parse(R"({"gold":70,"cash":9,"composeEquip":[1,2,9],
        "store":{"equip":{"1":{"uid":"1","qual":4},"2":{"uid":"2","qual":7}}}})")
                  .object();
    const auto list = [this](const std::vector<Ins_Equip>& composed) {
        heard.push_back("composed");
        for (const Ins_Equip& piece : composed) heard.push_back(piece.uid);
    };
    proxy.Equip_OnekeyCompose(list);
    EXPECT_EQ(takeHeard(), (std::vector<std::string>{"composed", "2", "1", "power 5", "power 0"}));
    EXPECT_EQ(UserProxy::player.baseInfo.gold, 70);
    EXPECT_EQ(UserProxy::player.baseInfo.cash, 0);
    result = {};
    proxy.Equip_OnekeyCompose(list);
    // Power 0 came with the store in the first reply, and is absent now that the reply has none.
    EXPECT_EQ(takeHeard(), (std::vector<std::string>{"composed", "power 5"}));
    // The two are 1 and 2, which took the place of 5 and 6 with the first reply.
    EXPECT_EQ(store.equip.size(), 2u) << "a reply without a store leaves the old one";
}

TEST_F(StoreProxyTest, WashingAGemTakesStones) {
    store.items[301] = 5;
    const auto wash = [&](int stones) {
        // The reply names the stones that are left, not those spent: 5 in the store and a 4 here
        // leave 4. The text handed to the caller is the description of predicate 31.
        result = {{"xilianStone", stones}, {"xilianStoneId", 301}, {"predicateId", 31}};
        proxy.GemXiLian(8, [this](const std::string& text) { heard.push_back(text); });
        EXPECT_EQ(takeHeard(), (std::vector<std::string>{"攻击更高", "power 12"}));
    };
    wash(4);
    EXPECT_EQ(store.items.get(301), 4);
    EXPECT_EQ(store.gemStore.get(8).predicateId, 31);
    // With none left the entry itself goes, instead of staying with a count of 0. A later reply of
    // 3 doesn't bring it back.
    wash(0);
    EXPECT_FALSE(store.items.contains(301));
    wash(3);
    EXPECT_FALSE(store.items.contains(301));
}

TEST_F(StoreProxyTest, MarksOfNewPiecesGoOneByOneOrTogether) {
    proxy.RemoveNewEquipTip(1, 5);
    settle();
    // Puts two marks into one number: 1 for piece 5 and 2 for piece 6. A 2 says that the first is
    // gone and the second still there.
    EXPECT_EQ(store.equip.get(5).isNew + 2 * store.equip.get(6).isNew, 2);
    // Kind 2 clears the marks of all pieces, so the uid is 0 here.
    proxy.RemoveNewEquipTip(2, 0);
    settle();
    EXPECT_EQ(store.equip.get(6).isNew, 0);
    store.gemStore[8].isNew = store.gemStore[9].isNew = 1;
    proxy.NewGemTip(8);
    settle();
    EXPECT_EQ(store.gemStore.get(8).isNew + 2 * store.gemStore.get(9).isNew, 2);
}

TEST_F(StoreProxyTest, OnlyKeysAndBlueprintsAreItems) {
    config::GameTables tables;
    for (const EnumItemType type : {EnumItemType::Tuzhi, EnumItemType::ComposeMaterial_Equip, EnumItemType::YaoShi}) {
        sm_item row;
        // The type's number is also the row's id, so the list below tells directly which types got
        // through. The material doesn't, and 103 stands before 100, so the list isn't in ascending
        // order of ids.
        row.typeId = row.itemType = int(type);
        tables.put(row);
        store.items[row.typeId] = 2;
    }
    GameConfigData::InitMsgp(config::writeDocument(tables));
    std::string listed;
    for (const ItemVo& item : StoreProxy::GetItems_Item()) listed += item.ToString() + " ";
    EXPECT_EQ(listed, "103,2 100,2 ");
}

TEST_F(StoreProxyTest, ARefusalChangesNothing) {
    // The refusal carries a gold of 1 on purpose: the error code must keep the proxy from merging
    // it, from calling back and from emptying the slot.
    answer = [](const ReqVo&) { return RespVo{ErrCode::notenough_gold_msg, JsonObject{{"gold", 1}}}; };
    UserProxy::player.baseInfo.gold = 50;
    proxy.EquipLevelUpgrade(5, [this] { heard.push_back("done"); });
    proxy.RemoveEquiped(5, [this] { heard.push_back("done"); });
    EXPECT_TRUE(takeHeard().empty());
    EXPECT_EQ(UserProxy::player.baseInfo.gold, 50);
    EXPECT_EQ(store.equipLocation.size(), 1u);
}

// Commands whose replies differ only in what they change: gold, cash or nothing beside the store.
TEST_F(StoreProxyTest, EachCommandTakesItsPartOfTheReply) {
    // A row holds the call, its command and parameters as sent, then the gold, cash and event
    // expected afterwards. A 0 under gold or cash means that the command must leave that part of
    // the reply alone; a 0 under power means no event of its own.
    struct {
        std::function<void()> give;
        int cmd;
        const char* paras;
        int gold, cash, power;
    } const cases[] = {
        {[&] { proxy.EquipLevelUpgrade(5); }, 6404, "[5]", 70, 0, 7},
        {[&] { proxy.EquipLevelUpgrade_MaxLevel(5); }, 6405, "[5]", 70, 0, 7},
        {[&] { proxy.Equip_Compose(5, "6,7", ""); }, 6417, "[5,\"6,7\",\"\"]", 70, 0, 5},
        {[&] { proxy.Equip_DownGradingLevel(5); }, 6419, "[5]", 70, 0, 8},
        {[&] { proxy.Equip_DownGradingQual(5); }, 6420, "[5]", 70, 0, 6},
        {[&] { proxy.Equip_GemSet(5, 8, 1, 2); }, 6402, "[5,8,1,2]", 0, 0, 9},
        {[&] { proxy.Equip_RemoveGem(8); }, 6403, "[8]", 0, 0, 10},
        {[&] { proxy.Gem_BuySlot(5, 3); }, 6416, "[5,3]", 0, 80, 0},
        {[&] { proxy.gemLockState(8); }, 6409, "[8]", 0, 0, 0},
        {[&] { proxy.FaBao_Equip(Enum_FaBaoCategory::beidong, 4, 1207); }, 6441, "[2,4,1207]", 0, 0, 0},
        {[&] { proxy.FaBao_Remove(Enum_FaBaoCategory::zhudong, 4); }, 6442, "[1,4]", 0, 0, 0},
        {[&] { proxy.FaBao_Replace(Enum_FaBaoCategory::zhudong, 4, 9); }, 6443, "[1,4,9]", 0, 0, 0},
    };
    // One reply with everything in it, so a command that takes too much is found out as well as
    // one that takes too little.
    result = {{"gold", 70}, {"cash", 80}, {"store", JsonObject{{"items", JsonObject{{"1", 2}}}}}};
    for (const auto& [give, cmd, paras, gold, cash, power] : cases) {
        // Back to zero before each command, or the gold and items of the one before would pass for
        // its own.
        UserProxy::player.baseInfo = {};
        store.items.clear();
        give();
        const auto events = takeHeard();
        EXPECT_EQ(lastCommand().cmd, cmd);
        EXPECT_EQ(Json(lastCommand().paras).text(), paras);
        EXPECT_EQ(store.items.get(1), 2) << cmd;
        EXPECT_EQ(UserProxy::player.baseInfo.gold, gold) << cmd;
        EXPECT_EQ(UserProxy::player.baseInfo.cash, cash) << cmd;
        std::vector<std::string> expected{"power 0"}; // with any store, as it may hold a new magic treasure
        // The command's own event comes before the one for the store: 6404 gives power 7, then
        // power 0.
        if (power) expected.insert(expected.begin(), "power " + std::to_string(power));
        EXPECT_EQ(events, expected) << cmd;
    }
}
