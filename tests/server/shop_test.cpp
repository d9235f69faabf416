/*
 * Plays the shop's commands against a running GameServer and checks the error codes, balances and
 * stock they leave. Tests set up money with give or change, buy through shop_BuyGift and then read
 * the player again, since state and cash take a new copy on each call. Clock::jump carries the
 * player over pauses and day ends, so the order of jumps and purchases matters. Yuanbao packs and
 * month cards are booked straight into the record, as the buying command refuses their sections.
 */
#include "server_fixture.h"

#include "config/rows/shops.h"
#include "core/dates.h"
#include "server/commands/shop.h"

// The numbers that shop_BuyGift takes as its first parameter.
constexpr int pack = 1, daily = 2, armament = 3, supplies = 4, yuanbao = 5, gold = 6, gems = 7, card = 8, pieces = 9;

class ShopServer : public ServerTest {
protected:
    int buy(int section, int id, int number) { return send(CmdCode::shop_BuyGift, {section, id, number}).err; }
    Info_PrivateState state() { return player().privateState; }
    int cash() { return player().baseInfo.cash; }
    void change(const std::function<void(PlayerRecord&)>& change) { server->change(uid, change); }
};

TEST_F(ShopServer, TheFreeOfferComesOnceAndThenForAdvertsWithPauses) {
    const sm_shop_daily& offer = *GameConfigData::Getshop_dailyMo(10001);
    ASSERT_EQ(state().dailyShopRandItems.at(0), 10001);
    EXPECT_EQ(buy(daily, 10001, 0), ErrCode::ok);
    EXPECT_EQ(buy(daily, 10001, 0), ErrCode::ok);
    EXPECT_EQ(buy(daily, 10001, 0), ErrCode::user_shop_DownTsLimit);
    // Exactly downTs seconds are enough to end the pause. The second advert then succeeds and the
    // next try hits the day's limit: one free and two adverts.
    Clock::jump(offer.downTs);
    EXPECT_EQ(buy(daily, 10001, 0), ErrCode::ok);
    Clock::jump(offer.downTs);
    EXPECT_EQ(buy(daily, 10001, 0), ErrCode::user_shop_GuanggaoFreeNumLimit);
    Clock::jump(86400);
    EXPECT_EQ(buy(daily, 10001, 0), ErrCode::ok) << "a new day";

    // Moves to the last second of the current day. The advert taken there would start a pause
    // reaching into the next day, yet one second later both the free offer and an advert must
    // work.
    Clock::jump(midnightBefore(serverNow()) + daySeconds - 1 - serverNow());
    EXPECT_EQ(buy(daily, 10001, 0), ErrCode::ok);
    Clock::jump(1);
    for (const char* how : {"free", "for an advert"})
        EXPECT_EQ(buy(daily, 10001, 0), ErrCode::ok) << how << ": the pause ended with its day";
}

TEST_F(ShopServer, DailyOffersAreSoldOnceForTheirPrice) {
    const std::vector<int> offers = state().dailyShopRandItems;
    ASSERT_EQ(offers.size(), 6u);
    EXPECT_EQ(std::set(offers.begin(), offers.end()).size(), 6u);
    // Index 0 is the free offer 10001, which has no price to test.
    for (std::size_t i = 1; i < offers.size(); ++i) {
        const sm_shop_daily& offer = *GameConfigData::Getshop_dailyMo(offers[i]);
        const bool isGold = offer.costType == 2;
        // Leaves the player one short in the offer's own currency and with none of the other, so
        // the error must name the right one.
        change([&](PlayerRecord& record) {
            record.player.baseInfo.gold = isGold ? offer.costNum - 1 : 0;
            record.player.baseInfo.cash = isGold ? 0 : offer.costNum - 1;
        });
        EXPECT_EQ(buy(daily, offers[i], 0), isGold ? ErrCode::notenough_gold_msg : ErrCode::notenough_cash_msg);
        // One more unit makes exactly the price. The second purchase is then refused as a repeat
        // although that money is gone, so the repeat check has to come before the price check.
        give(isGold ? "1,1" : "2,1");
        EXPECT_EQ(buy(daily, offers[i], 0), ErrCode::ok);
        EXPECT_EQ(buy(daily, offers[i], 0), ErrCode::user_shop_NotRepeatBuy);
    }
}

// Every tenth box of the better kind holds at least a gem of quality 4; keys are spent before yuanbao.
TEST_F(ShopServer, BoxesKeepTheirPromise) {
    const sm_shop_box& box = *GameConfigData::Getshop_boxMo(2);
    give("10302,10;10304,10;2," + std::to_string(box.cost_ten));
    const int before = cash();
    for (int round = 0; round < 2; ++round) {
        const Json reply = result(CmdCode::shop_BuyGift, {gems, 2, 10});
        const auto uids = fromJson<std::vector<std::string>>(reply["reward_Gem"]);
        ASSERT_EQ(uids.size(), 10u);
        // Each round draws ten, so the promised gem is the last uid. The pointer from find points
        // into the temporary copy of the player, which lives only until the end of this statement.
        EXPECT_GE(player().store.gemStore.find(std::stoi(uids.back()))->qual(), 4);
        // Round 0 is paid with the ten keys 10304 and leaves the balance at before; round 1 has no
        // keys left and costs cost_ten.
        EXPECT_EQ(cash(), before - round * box.cost_ten);
    }
    EXPECT_EQ(player().store.GetItemNum(10302), 10) << "keys for equipment are not spent on gems";
    // The number 0 asks for the free draw, which then pauses for this box alone.
    EXPECT_EQ(buy(gems, 2, 0), ErrCode::ok);
    EXPECT_EQ(buy(gems, 2, 0), ErrCode::user_shop_DownTsLimit);
    EXPECT_EQ(buy(pieces, 3, 0), ErrCode::ok) << "each box has its own free draw";
}

TEST_F(ShopServer, LimitedDrawsEndForTheDay) {
    const sm_shop_supply& box = *GameConfigData::Getshop_supplyMo(1);
    give("10301,99;2,50000");
    for (int i = 0; i < box.limitNum; ++i) EXPECT_EQ(buy(supplies, 1, 1), ErrCode::ok);
    // Counted after the last allowed draw, to show that the refused one takes no key.
    const int keys = player().store.GetItemNum(10301);
    EXPECT_EQ(buy(supplies, 1, 1), ErrCode::user_shop_LimitNum);
    EXPECT_EQ(player().store.GetItemNum(10301), keys);
    // startTs is text in seconds, and jump takes a distance, so the current time is subtracted. At
    // that moment box 1 is on sale and box 2 is not.
    Clock::jump(std::stoll(GameConfigData::Getshop_junbeiMo(1)->startTs) - serverNow());
    const Json reply = result(CmdCode::shop_BuyGift, {armament, 1, 10});
    EXPECT_EQ(fromJson<std::vector<std::string>>(reply["reward_equip"]).size(), 10u);
    EXPECT_EQ(buy(armament, 2, 1), ErrCode::user_shop_activeExpire);
}

TEST_F(ShopServer, PacksOpenWithTheirStage) {
    give("2,1000");
    EXPECT_EQ(buy(pack, 110011003, 1), ErrCode::ope_err);
    // The pack carries the number of the third stage and opens once that stage is won. The stages
    // are won in order.
    for (const int stage : {110011001, 110011002, 110011003}) {
        give("3,50");
        fight(stage, true);
    }
    EXPECT_EQ(buy(pack, 110011003, 1), ErrCode::ok);
    EXPECT_EQ(buy(pack, 110011003, 1), ErrCode::user_shop_NotRepeatBuy);
}

TEST_F(ShopServer, GoldIsFreeOnceAndThenHasItsPrice) {
    give("2,1000");
    const int before = cash(), owned = player().baseInfo.gold;
    EXPECT_EQ(buy(gold, 1, 0), ErrCode::ok); // the first is free
    // The number 0 asks for gold without paying and 1 pays. The free turn was used on offer 1, so
    // offer 2 is refused until it is bought for 100 yuanbao.
    EXPECT_EQ(buy(gold, 2, 0), ErrCode::user_shop_GuanggaoFreeNumLimit);
    EXPECT_EQ(buy(gold, 2, 1), ErrCode::ok);
    EXPECT_EQ(cash(), before - 100);
    EXPECT_EQ(player().baseInfo.gold, owned + 2000 + 12000);
}

TEST_F(ShopServer, NoCommandBuysWhatCostsMoney) {
    for (const int section : {yuanbao, card}) EXPECT_EQ(buy(section, 1, 1), ErrCode::paras_err);
}

TEST_F(ShopServer, TopUpsAreThankedFor) {
    // Before any payment the gift is refused with the same code as one already taken.
    EXPECT_EQ(send(CmdCode::pay_getfirstpaygift).err, ErrCode::active_hasgetted);
    const int before = cash();
    change([](PlayerRecord& record) { buyYuanbaoPack(record, 1); });
    EXPECT_EQ(cash(), before + 120) << "the first one counts twice";
    change([](PlayerRecord& record) { buyYuanbaoPack(record, 1); });
    EXPECT_EQ(cash(), before + 120 + 84);
    // The two packs reach the step of 60 but not that of 300. A step already taken and one not yet
    // reached give different errors.
    result(CmdCode::pay_accumulateRechargeRewardReceived, {60});
    EXPECT_EQ(send(CmdCode::pay_accumulateRechargeRewardReceived, {60}).err, ErrCode::active_hasgetted);
    EXPECT_EQ(send(CmdCode::pay_accumulateRechargeRewardReceived, {300}).err, ErrCode::ope_err);
    // One gift a day, for three days. The loop ends with a jump, so the last check falls on a
    // fourth day.
    for (int day = 1; day <= 3; ++day) {
        result(CmdCode::pay_getfirstpaygift);
        EXPECT_EQ(send(CmdCode::pay_getfirstpaygift).err, ErrCode::active_hasgetted);
        Clock::jump(86400);
    }
    EXPECT_EQ(send(CmdCode::pay_getfirstpaygift).err, ErrCode::active_hasgetted) << "there are three days";
}

TEST_F(ShopServer, AMonthCardGivesEachDayUntilItEnds) {
    const int before = cash();
    change([](PlayerRecord& record) { buyMonthCard(record, 1); });
    EXPECT_EQ(cash(), before + 300);
    int days = 0;
    // Counts the days on which drawing the mail adds yuanbao. The bound of 40 lies above the
    // expected 30, so a card that ran too long would show as a wrong count instead of an endless
    // loop.
    for (; days < 40; ++days) {
        const int then = cash();
        Clock::jump(86400);
        result(CmdCode::sysem_Heartbeat);
        ASSERT_EQ(cash(), then) << "this answer would not tell of it";
        send(CmdCode::mail_DrawAllRewards);
        if (cash() == then) break;
    }
    EXPECT_EQ(days, 30);

    // The second card starts after a gap. Nothing is sent for three days, and the one sign-in must
    // bring all of them: 3 * 60 = 180.
    Clock::jump(5 * 86400);
    change([](PlayerRecord& record) { buyMonthCard(record, 1); });
    const int then = cash();
    Clock::jump(3 * 86400);
    signIn();
    send(CmdCode::mail_DrawAllRewards);
    EXPECT_EQ(cash(), then + 3 * 60) << "also for the days without a sign-in";
}

TEST_F(ShopServer, TheLittleShopSellsSoManyADay) {
    EXPECT_EQ(send(CmdCode::active_YanBaoBuyItemActive_drawReward, {1}).err, ErrCode::ok);
    EXPECT_EQ(send(CmdCode::active_YanBaoBuyItemActive_drawReward, {1}).err, ErrCode::user_shop_LimitNum);
    Clock::jump(86400);
    EXPECT_EQ(send(CmdCode::active_YanBaoBuyItemActive_drawReward, {1}).err, ErrCode::ok);
}
