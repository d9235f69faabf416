// What the client shows as the player's is what the server has, whichever command brought it.

#include "player/proxies/task_proxy.h"
#include "services/activities/active_proc.h"
#include "services/fights/fight_proxy.h"
#include "services/growth/hero_proxy.h"
#include "services/growth/store_proxy.h"
#include "services/mail/mail_proxy.h"
#include "signed_in_play.h"

namespace {

class Belongings : public SignedInPlay {
protected:
    Player saved() const { return fromJson<Player>(Json::parse(servers->savedPlayer())["player"]); }

    static std::string ownedBy(const Player& player) {
        const Info_UserBase& base = player.baseInfo;
        return Json(JsonList{base.gold, base.cash, base.tili, base.tili_ts, base.level, base.xp, toJson(player.heros),
                        toJson(player.store)})
            .text();
    }
};

}

TEST_F(Belongings, AreTheServersAfterEveryAnswer) {
    signIn("2,5000;601,2000;602,2000;801,20;802,10");
    servers->order("pass?stages=10");
    signIn("");
    EXPECT_TRUE(FightProxy::isHasRedTip_Rank()) << "two milestones wait";
    const ActiveProc& active = ActiveProc::Instance();
    FightProxy& fight = FightProxy::Instance();
    const MailProxy& mail = MailProxy::Instance();
    const auto nothing = [] {};
    const std::pair<const char*, std::function<void()>> commands[] = {
        {"stamina for signing in", [&] { active.Day7_DrawReward(1); }},
        {"a new player's first day", [&] { active.Day7_DrawReward_NewPlayer(1); }},
        {"ten turns of the wheel", [&] { active.Lottery_Tree(10); }},
        {"the box for them", [&] { active.LotteryNumBox_RewardReceived(10); }},
        {"a hero for the wheel's coins", [&] { active.LotteryExchangeItem(1); }},
        {"a flipped card", [&] { active.FlipCardLottery_DrawReward(); }},
        {"tickets for more", [&] { active.FlipCardLottery_BuyTickets(2); }},
        {"a hero for lucky bags", [&] { active.FlipCardLottery_Exchange(1); }},
        {"stamina for lucky bags", [&] { active.FlipCardLottery_Exchange(7); }},
        {"gold for all milestones", [&] { fight.ReceiveRankReward(1); }},
        {"the boxes of ten stages", [&] { fight.AllGateBoxReceive(); }},
        {"a sweep", [&] { fight.FightSweep({}); }},
        {"all daily tasks", [&] { TaskProc::Instance().TaskPrizesAllreceived(Enum_ActiveType::DailyTask, {}); }},
        {"a revival in a fight that began unasked", [&] { fight.ReliveCost(0, nothing, nothing); }},
        {"a hero by letter",
            [&] {
                mail.SendTestingItems("50206", "1");
                mail.DrawAllMails();
            }},
    };
    for (const auto& [what, give] : commands) {
        const std::string before = ownedBy(player);
        give();
        settle();
        EXPECT_NE(ownedBy(player), before) << what;
        ASSERT_EQ(ownedBy(player), ownedBy(saved())) << what;
    }
    EXPECT_EQ(HeroProxy::GetRoleCardUnlockHero().size(), 3u) << "they wait to be celebrated";
}

TEST_F(Belongings, CountsAreAnsweredWithNumbers) {
    signIn("");
    int stamina = 0, letters = 0;
    StoreProxy::Instance().ComsumeTili(7, [&](int left) { stamina = left; });
    MailProxy::Instance().SendTestingItems("101", "3");
    MailProxy::Instance().QueryMyMailsNotHandledNum([&](int number) { letters = number; });
    settle();
    EXPECT_EQ(stamina, player.baseInfo.tili - 7);
    EXPECT_EQ(letters, 2) << "the welcome is one";
}
