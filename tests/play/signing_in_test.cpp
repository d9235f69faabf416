#include "play.h"
#include "servers.h"

#include "engine/app/loop.h"
#include "engine/http/http.h"
#include "player/task_proxy.h"
#include "player/user_proxy.h"
#include "player/vo_hero.h"
#include "services/store_proxy.h"
#include "start/game_data.h"

#include <thread>

// Frames pass until the servers have said all.
static void settle() {
    for (int quiet = 0; quiet < 4; quiet = Http::busy() ? 0 : quiet + 1) {
        Driver::frame();
        if (Http::busy()) std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
}

TEST_F(PlayTest, AFirstPieceMakesTheHeroStronger) {
    const Servers servers;
    bool isReady = false;
    GameCfg::Init([&] { isReady = true; });
    settle();
    ASSERT_TRUE(isReady);

    UserProxy& proxy = UserProxy::Instance();
    int zone = 0;
    proxy.GetZoneList("own-1", false, [&](const auto& ret) { zone = ret.userZoneInfo.lastZone.id; });
    settle();
    proxy.UserLogin("own-1", zone, "小桃", {});
    settle();
    const Player& player = UserProxy::player;
    ASSERT_EQ(player.baseInfo.name, "小桃");
    ASSERT_TRUE(player.CurHero());

    servers.order("grant?items=1101001,1");
    proxy.UserLogin("own-1", zone, "", {}); // brings what was given
    settle();
    ASSERT_EQ(player.store.equip.size(), 1u);
    const int attack = player.Atk(), power = player.FightPower();
    StoreProxy::Instance().Equiped(player.store.equip.begin()->first, {});
    settle();
    EXPECT_GT(player.Atk(), attack);
    EXPECT_GT(player.FightPower(), power);
    EXPECT_EQ(proxy.curFightPower, player.FightPower()); // the bar at the top has heard of it
}
