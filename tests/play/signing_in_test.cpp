#include "signed_in_play.h"

#include "player/rules/vo_hero.h"
#include "services/growth/store_proxy.h"

TEST_F(SignedInPlay, AFirstPieceMakesTheHeroStronger) {
    signIn("1101001,1");
    ASSERT_EQ(player.baseInfo.name, "小桃");
    ASSERT_TRUE(player.CurHero());
    ASSERT_EQ(player.store.equip.size(), 1u);
    const int attack = player.Atk(), power = player.FightPower();
    StoreProxy::Instance().Equiped(player.store.equip.begin()->first, {});
    settle();
    EXPECT_GT(player.Atk(), attack);
    EXPECT_GT(player.FightPower(), power);
    EXPECT_EQ(UserProxy::Instance().curFightPower, player.FightPower()); // the bar at the top has heard of it
}
