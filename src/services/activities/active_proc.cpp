/*
 * Sends the player's claims and purchases in activities to the game server and copies the reply
 * into the records of who is signed in. Most methods go through claim, which is told which parts
 * of the reply to take over and which list should remember the claimed id. Those with a reply of
 * another shape post by themselves. In each case the records are updated first and the callback
 * runs last, so a window that redraws in it reads the new state.
 */
#include "services/activities/active_proc.h"

#include "player/proxies/user_proxy.h"
#include "player/records/own.h"

namespace {

// The shared reply of the commands that go through claim. The store and the private state are
// optional because a reply need not carry them.
struct Active_ret {
    int gold = 0, cash = 0;
    std::optional<Info_Store> store;
    std::optional<Info_PrivateState> privateState;
    std::vector<std::string> reward, reward_Gem, reward_equip;

    FIELDS(gold, cash, store, privateState, reward, reward_Gem, reward_equip)
};

}

// Cash and store are taken over for every command; gold and private state only when parts holds
// their flag. A record is a pointer to a list member of the private state, to which the first
// argument is appended. The callers here pass either State or a record, not both: the server's
// state replaces the need for local bookkeeping.
void ActiveProc::claim(int cmd, JsonList args, int parts, RewardAction done, Record record) {
    // Read before args is moved into the request. Commands without arguments get 0, which goes
    // nowhere as long as they pass no record.
    const int id = args.empty() ? 0 : fromJson<int>(args[0]);
    Post<Active_ret>(cmd, std::move(args), [=](const Active_ret& ret) {
        Info_UserBase& base = player().baseInfo;
        base.cash = ret.cash;
        // Without the flag the player's gold stays as it is, whatever number the reply holds.
        if (parts & Gold) base.gold = ret.gold;
        take(player().store, ret.store);
        if (parts & State) take(state(), ret.privateState);
        // Comes after the private state is taken over, so that the id is added to the list that
        // remains.
        if (record) (state().*record).push_back(id);
        done(rewards(ret));
    });
}

void ActiveProc::Day7_DrawReward(int day, RewardAction done) const {
    // The private state is not taken from this reply, so the day is noted here: claiming day 3
    // appends 3 to day7_drawed. Without that the day would still look unclaimed.
    claim(CmdCode::active_day7_drawreward, {day}, Gold, std::move(done), &Info_PrivateState::day7_drawed);
}

void ActiveProc::Day7_AccumulateDrawReward(int id, RewardAction done) const {
    claim(CmdCode::active_day7_accumulateDrawreward, {id}, Gold | State, std::move(done));
}

void ActiveProc::Day7_AccumulateDrawReward_All(RewardAction done) const {
    claim(CmdCode::active_Day7_AccumulateDrawreward_All, {}, Gold | State, std::move(done));
}

void ActiveProc::Day7_DrawReward_NewPlayer(int day, RewardAction done) const {
    // The newcomers' days go into a list of their own, since the same day numbers occur in both
    // sign-ins.
    claim(CmdCode::active_day7_drawreward_newPlayer, {day}, Gold, std::move(done),
        &Info_PrivateState::day7_drawed_newPlayer);
}

namespace {

struct DrawPackageByCode_ret {
    int gold = 0, cash = 0;
    std::optional<Info_Store> store;
    FIELDS(gold, cash, store)
};

}

// The callback learns only that the code was accepted; what the package held is visible just
// through the changed store and money.
void ActiveProc::DrawPackageByCode(int activeId, const std::string& code, Callback<bool> done) const {
    Post<DrawPackageByCode_ret>(
        CmdCode::active_drawPackageByCode, {activeId, code}, [=](const DrawPackageByCode_ret& ret) {
            take(player().store, ret.store);
            takeMoney(player().baseInfo, ret);
            done(true);
        });
}

void ActiveProc::GetOnlineInfo(Callback<const OnlineGiftInfo_RetVo&> done) const {
    Post<OnlineGiftInfo_RetVo>(CmdCode::active_getTodayOnlineInfos, {}, [=](const OnlineGiftInfo_RetVo& ret) {
        // Kept in the private state as well as handed to the callback, so that later readers need
        // not ask the server again.
        state().onlineGiftts = ret.onlineGiftts;
        state().onlineGiftIDs = ret.onlineGiftIDs;
        done(ret);
    });
}

namespace {

// Carries the time and the ids of the online gifts as fields of its own instead of a whole private
// state, which is why claim cannot be used for it.
struct Onlinegift_DrawReward_ret {
    int gold = 0, cash = 0;
    std::optional<Info_Store> store;
    std::vector<std::string> reward, reward_Gem, reward_equip;
    std::int64_t onlineGiftts = 0;
    std::vector<int> onlineGiftIDs;

    FIELDS(gold, cash, store, reward, reward_Gem, reward_equip, onlineGiftts, onlineGiftIDs)
};

}

void ActiveProc::Draw_onlinegift(int typeId, RewardAction done) const {
    Post<Onlinegift_DrawReward_ret>(
        CmdCode::active_draw_onlinegift, {typeId}, [=](const Onlinegift_DrawReward_ret& ret) {
            takeMoney(player().baseInfo, ret);
            take(player().store, ret.store);
            // The server sends the full list, so it replaces the old one; appending typeId as well
            // would enter the gift twice.
            state().onlineGiftIDs = ret.onlineGiftIDs;
            state().onlineGiftts = ret.onlineGiftts;
            done(rewards(ret));
        });
}

void ActiveProc::BattlePass_DrawReward(int id, RewardAction done) const {
    claim(CmdCode::active_battlePassDrawReward, {id}, Gold | State, std::move(done));
}

void ActiveProc::LimitTsBuy_Drawreward(int typeId, RewardAction done) const {
    claim(CmdCode::active_limitTsBuy, {typeId}, Gold | State, std::move(done));
}

void ActiveProc::YanBaoBuyItemActive_DrawReward(int typeId, RewardAction done) const {
    claim(CmdCode::active_YanBaoBuyItemActive_drawReward, {typeId}, Gold, std::move(done),
        &Info_PrivateState::YuanbaoBuy_RewardRecord);
}

void ActiveProc::Lottery_cashExchange(int num, Callback<> done) const {
    // With no parts set, gold and private state stay untouched, while cash and store are still
    // updated. The small function drops the rewards, because this callback takes none.
    claim(CmdCode::active_lottery_Tree_cashExchange, {num}, 0, [=](const std::vector<ItemVo>&) { done(); });
}

void ActiveProc::LotteryNumBox_RewardReceived(int numId, RewardAction done) const {
    // The id is remembered locally, while gold is left alone.
    claim(CmdCode::active_lotteryNumBox_RewardReceived, {numId}, 0, std::move(done),
        &Info_PrivateState::lotteryNumRewardReceived);
}

void ActiveProc::LotteryExchangeItem(int id, RewardAction done) const {
    claim(CmdCode::active_LotteryExchangeItem, {id}, Gold, std::move(done), &Info_PrivateState::lotteryExchange);
}

// Tickets are plain items: whatever else the reply lists is not shown.
void ActiveProc::FlipCardLottery_BuyTickets(int num, RewardAction done) const {
    // Takes the list by value because it is filtered in place. Items that carry a uid are removed,
    // and the callback sees the rest.
    claim(CmdCode::active_FlipCardLottery_BuyTickets, {num}, 0, [=](std::vector<ItemVo> items) {
        std::erase_if(items, [](const ItemVo& item) { return !item.uid.empty(); });
        done(items);
    });
}

void ActiveProc::FlipCardLottery_DrawGrandReward(RewardAction done) const {
    // There is no id to send or remember, so what has been drawn is known only from the private
    // state in the reply.
    claim(CmdCode::active_FlipCardLottery_DrawGrandReward, {}, Gold | State, std::move(done));
}

void ActiveProc::FlipCardLottery_DrawAccumulateReward(RewardAction done) const {
    claim(CmdCode::active_FlipCardLottery_DrawAccumulateReward, {}, Gold | State, std::move(done));
}

void ActiveProc::FlipCardLottery_Exchange(int id, RewardAction done) const {
    // Appends the id on each exchange, so repeated exchanges of one offer leave the id in the list
    // several times.
    claim(CmdCode::active_FlipCardLottery_Exchange, {id}, Gold, std::move(done),
        &Info_PrivateState::flipCardLottery_exchange);
}

namespace {

struct Active_ResetInfo_ret {
    std::optional<Info_Active> active;
    FIELDS(active)
};

}

void ActiveProc::Active_ResetInfo(E_FunUnlockType type, Callback<> done) const {
    // Brings fresh activity info for one feature and touches neither money nor store.
    Post<Active_ResetInfo_ret>(CmdCode::active_dateResetInfo, {type}, [=](const Active_ResetInfo_ret& ret) {
        take(player().active, ret.active);
        done();
    });
}
