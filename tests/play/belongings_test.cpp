// What the client shows as the player's is what the server has, whichever command brought it.

#include "config/rows/settings.h"
#include "config/store.h"
#include "player/proxies/task_proxy.h"
#include "services/activities/active_proc.h"
#include "services/fights/fight_proxy.h"
#include "services/growth/hero_proxy.h"
#include "services/growth/store_proxy.h"
#include "services/mail/mail_proxy.h"
#include "services/shop/pay_proxy.h"
#include "services/shop/shop_proxy.h"
#include "signed_in_play.h"

#include <span>

namespace {

// A command is judged by two copies of the player: the one the client holds and the one saved()
// reads back from the server. ownedBy() turns possessions into one text, expectSameRecords()
// compares counters and tasks, and giveInTurn() applies both after each command. What one command
// leaves behind is the start of the next, so the order of a list matters.
class Belongings : public SignedInPlay {
protected:
    Player saved() const { return fromJson<Player>(Json::parse(servers->savedPlayer())["player"]); }

    // The text answers two questions: whether a command changed something, and whether both sides
    // agree afterwards. Tasks and counters are not in it, so a command that moves nothing but
    // those fails the first question in giveInTurn().
    static std::string ownedBy(const Player& player) {
        const Info_UserBase& base = player.baseInfo;
        return Json(JsonList{base.gold, base.cash, base.tili, base.tili_ts, base.level, base.xp, toJson(player.heros),
                        toJson(player.store)})
            .text();
    }

    // What is counted for the player, and the tasks.
    static void expectSameRecords(const Player& own, const Player& kept) {
        // The names to compare come from toJson itself, so a field that is added there is covered
        // without a change here.
        const Json state = toJson(own.privateState), keptState = toJson(kept.privateState);
        for (const auto& [name, value] : *state.object()) {
            // The client notes a new name by its own clock, and queues one guide by itself.
            if (name == "lastRenameTs" || name == "funUnlockRecord_3") continue;
            EXPECT_EQ(value.text(), keptState[name].text()) << name;
        }
        EXPECT_EQ(toJson(own.task).text(), toJson(kept.task).text());
    }

    using Command = std::pair<const char*, std::function<void()>>;
    // The text before must be taken ahead of give(), and settle() must run before either side is
    // read, or the comparison could catch a command whose answer is still under way.
    void giveInTurn(std::span<const Command> commands) const {
        for (const auto& [what, give] : commands) {
            SCOPED_TRACE(what);
            const std::string before = ownedBy(player);
            give();
            settle();
            const Player kept = saved();
            // Two sides that both stood still would agree as well; this rejects a command that was
            // refused or had no effect.
            EXPECT_NE(ownedBy(player), before);
            EXPECT_EQ(ownedBy(player), ownedBy(kept));
            expectSameRecords(player, kept);
            // EXPECT failures let the loop run on, so this is what ends it at the first command
            // that differs. HasFailure() also counts failures from earlier in the same test, and
            // the ASSERT leaves this function but not its caller.
            ASSERT_FALSE(HasFailure()) << "all that follow would differ too";
        }
    }
};

}

TEST_F(Belongings, AreTheServersAfterEveryAnswer) {
    signIn("2,5000;601,2000;602,2000;801,20;802,10");
    // The stages are passed on the server's side; the sign-in that follows brings the changed
    // player over to the client.
    servers->order("pass?stages=10");
    signIn("");
    EXPECT_TRUE(FightProxy::isHasRedTip_Rank()) << "two milestones wait";
    const ActiveProc& active = ActiveProc::Instance();
    FightProxy& fight = FightProxy::Instance();
    const MailProxy& mail = MailProxy::Instance();
    const TaskProc& tasks = TaskProc::Instance();
    constexpr int stage = 110011001;
    const auto nothing = [] {};
    // Reports a failure if a command takes its error path. ReliveCost gets the empty callback
    // twice, so there the comparison alone decides.
    const auto failed = [](bool) { ADD_FAILURE(); };
    // Entries build on earlier ones: ten turns come before the box for ten, and the daily tasks
    // are collected once early and again after the fights. The lambdas hold locals by reference
    // and run while these are still alive.
    const Command commands[] = {
        {"stamina for signing in", [&] { active.Day7_DrawReward(1); }},
        {"a new player's first day", [&] { active.Day7_DrawReward_NewPlayer(1); }},
        {"ten turns of the wheel", [&] { active.Lottery_Tree(10); }},
        {"the box for them", [&] { active.LotteryNumBox_RewardReceived(10); }},
        {"a hero for the wheel's coins", [&] { active.LotteryExchangeItem(1); }},
        {"a flipped card, after which its window asks for the tasks",
            [&] {
                active.FlipCardLottery_DrawReward();
                tasks.RefreshTaskInfo();
            }},
        {"tickets for more", [&] { active.FlipCardLottery_BuyTickets(2); }},
        {"a hero for lucky bags", [&] { active.FlipCardLottery_Exchange(1); }},
        {"stamina for lucky bags", [&] { active.FlipCardLottery_Exchange(7); }},
        {"gold for all milestones", [&] { fight.ReceiveRankReward(1); }},
        {"the boxes of ten stages", [&] { fight.AllGateBoxReceive(); }},
        {"a sweep", [&] { fight.FightSweep({}); }},
        {"all daily tasks", [&] { tasks.TaskPrizesAllreceived(Enum_ActiveType::DailyTask); }},
        {"the story's task", [&] { tasks.ActiveTaskRewardSettle(TaskProc::GetTaskInfo()->uid); }},
        {"a stage that is won",
            [&] {
                fight.StartFight(stage, 0, E_FightModel::MainPlot);
                fight.FightSettle(
                    {.resultType = true, .gateId = stage, .gold = 300, .curTs = 200, .killMonsterNum = 900},
                    [](const FightSettle&) {}, failed);
            }},
        {"a harder tier of it",
            [&] {
                fight.PassMainTZ(stage, 1, 500, 1, nothing, failed);
                fight.GetMainTZReward(stage, 1);
            }},
        {"a climb of the tower",
            [&] {
                fight.StartFight(GameConfigData::Ins().globalsettings().TowerGateId, 0, E_FightModel::Tower);
                fight.GateTowerChallengeRewards(6, 500, 1, nothing, failed);
            }},
        {"damage to the world boss",
            [&] {
                fight.WorldBoss_settle(6000);
                fight.WorldBoss_ClaimRewards(5000);
            }},
        {"the daily tasks that these have done", [&] { tasks.TaskPrizesAllreceived(Enum_ActiveType::DailyTask); }},
        {"the boxes for their points", [&] { tasks.TaskBoxReceived(Enum_ActiveType::DailyTask); }},
        {"a revival in a fight that began unasked", [&] { fight.ReliveCost(0, nothing, nothing); }},
        {"a hero by letter",
            [&] {
                mail.SendTestingItems("50206", "1");
                mail.DrawAllMails();
            }},
    };
    // A fatal failure inside giveInTurn() would merely return here; the macro ends the test too,
    // so the heroes are not counted after a half-run list.
    ASSERT_NO_FATAL_FAILURE(giveInTurn(commands));
    // Three entries bring a hero: the wheel's coins, the lucky bags and the letter.
    EXPECT_EQ(HeroProxy::GetRoleCardUnlockHero().size(), 3u) << "they wait to be celebrated";
}

TEST_F(Belongings, AreTheServersAfterEveryPurchase) {
    signIn("1,900000;2,90000;4,3000;103,900;10301,2;50101,900;50102,900;1304001,1;1101001,3");
    servers->order("pass?stages=10");
    servers->order("topup?yuanbao=300");
    signIn("");
    const ActiveProc& active = ActiveProc::Instance();
    const ShopProxy& shop = ShopProxy::Instance();
    const StoreProxy& store = StoreProxy::Instance();
    FightProxy& fight = FightProxy::Instance();
    // Looks the uid up anew at each call, in the store as it is then; the first sign-in hands over
    // the piece 1304001.
    const auto gloves = [&] {
        for (const auto& [uid, piece] : player.store.equip)
            if (piece.typeId == 1304001) return uid;
        return 0;
    };
    using enum EnumShopGift;
    // ShopUIData() is asked inside the lambdas, when a command runs, so positions 0 and 1 refer to
    // the day's list as the earlier purchases left it.
    const Command commands[] = {
        {"the day's free offer", [&] { shop.BuyGift(Daily_Shop, ShopUIData().shopUIData_DailyList()[0].typeId, 0); }},
        {"an offer of the day", [&] { shop.BuyGift(Daily_Shop, ShopUIData().shopUIData_DailyList()[1].typeId, 0); }},
        {"a stage's pack", [&] { shop.BuyGift(GateGift_Shop, 110011003, 1); }},
        {"supplies", [&] { shop.BuyGift(BujiBox_Shop, 1, 1); }},
        {"armament", [&] { shop.BuyGift(SJunBeiBox_Shop, ShopUIData().ShopUIData_JunBeiList()[0].typeId, 10); }},
        {"boxes of gems", [&] { shop.BuyGift(GemBox_Shop, 1, 10); }},
        {"a box of equipment", [&] { shop.BuyGift(EquipBox_Shop, 3, 1); }},
        {"gold in the shop", [&] { shop.BuyGift(Gold_Shop, 2, 1); }},
        {"gold for yuanbao", [&] { shop.gold_exchange(2000); }},
        {"stamina", [&] { shop.BuyTili(0); }},
        {"stamina in the little shop", [&] { active.YanBaoBuyItemActive_DrawReward(2); }},
        {"tickets for the wheel", [&] { active.Lottery_cashExchange(10); }},
        {"a hunt", [&] { active.TreasureHunt_LotteryReward(E_FunUnlockType::LimitTime_TreasureHunt, 10); }},
        {"the standing hunt", [&] { active.PermanentTreasureHunt_LotteryReward(10); }},
        {"thanks for the first top-up", [&] { PayProxy::Instance().m_GetFirstPayGift(); }},
        {"thanks for all top-ups", [&] { PayProxy::Instance().m_accumulateRecharge(60); }},
        {"a level of a piece", [&] { store.EquipLevelUpgrade(gloves()); }},
        {"all its levels", [&] { store.EquipLevelUpgrade_MaxLevel(gloves()); }},
        {"its levels given back", [&] { store.Equip_DownGradingLevel(gloves()); }},
        {"composing all", [&] { store.Equip_OnekeyCompose(); }},
        {"a hero for fragments", [&] { HeroProxy::Instance().UnlockHero(201); }},
        {"a hero's star", [&] { HeroProxy::Instance().StrengthenStar(player.heros.CurrentHeroId); }},
        {"a lamp", [&] { fight.EvolveUnlock(1, 1); }},
        {"a seal", [&] { fight.BuySkillLockerCount(1); }},
        {"a new name, and another",
            [&] {
                UserProxy::Instance().SetUserNickName("小梨");
                settle();
                // The wait is worked out after the first name has settled, and one second is added
                // to get past it: a countdown of 600 moves the clock by 601. As the last entry,
                // the jump in time disturbs no other command.
                servers->order("clock?seconds=" + std::to_string(UIvo_SetNewName::CountDownSeconds() + 1));
                signIn(""); // it is another day by then
                UserProxy::Instance().SetUserNickName("小杏");
            }},
    };
    giveInTurn(commands);
}

TEST_F(Belongings, CountsAreAnsweredWithNumbers) {
    signIn("");
    int stamina = 0, letters = 0;
    StoreProxy::Instance().ComsumeTili(7, [&](int left) { stamina = left; });
    MailProxy::Instance().SendTestingItems("101", "3");
    MailProxy::Instance().QueryMyMailsNotHandledNum([&](int number) { letters = number; });
    settle();
    // The answer carries what is left, while the client's own stamina is expected to stand
    // undiminished: with 30 held, the callback gets 23 and tili still says 30.
    EXPECT_EQ(stamina, player.baseInfo.tili - 7);
    EXPECT_EQ(letters, 2) << "the welcome is one";
}
