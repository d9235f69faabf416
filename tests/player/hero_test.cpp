#include "player/player_fixture.h"

#include "player/battle_hero_base.h"
#include "player/vo_hero.h"

TEST_F(PlayerTest, AHeroIsMadeStrongerByWhatItWears) {
    sm_hero row = hero();
    row.mul_atk = 0.15f;
    load(row, equip(1, 1), values(4, 1, 50, 0), predicate(101, "mulEquipBasicProps", "0.1", "0.2"),
        predicate(102, "addAtk", "5"), treasure(1, 1, 1, "101"), sm_evolve{{}, 1, 102}, sm_evolve{{}, 2, 102});
    EXPECT_EQ(player.Atk(), 115);
    own(11, 1);
    wear(11);
    EXPECT_EQ(player.Atk(), 172); // 150 and 15% are 172.5, and halves go to the even number
    player.gates.evolveMaxId_left = 1;
    player.store.fabao_star[1] = {};
    player.store.fabao_star[1].type = player.store.fabao_star[1].star = 1;
    player.store.fabao_equip_zhudong[1] = 1;
    EXPECT_EQ(player.Atk(), 202); // 100 + 50 + 5 + 7, a quarter more: 202.5
    EXPECT_EQ(player.Hp(), 1200);
    EXPECT_EQ(player.BattleHero().atk, 202);
}

TEST_F(PlayerTest, FightPowerWeighsEverything) {
    sm_globalsettings settings;
    settings.fightPower_MulAtk = 1;
    settings.fightPower_MulHp = 0.2f;
    sm_glc2 more;
    more.fightPower_bitHitParas = 0.5f;
    load(settings, more, hero(), equip(1, 1), sm_equip_power{{}, 1, 1, 1, 4, 0.5f}, treasure(1, 1, 1, "101"),
        predicate(101, "addDecDamage", "100"), predicate(102, "addDecDamage", "100"), sm_evolve{{}, 1, 102});
    EXPECT_EQ(player.FightPower(), 300); // 100 + 200 + 0.5
    own(11, 1);
    wear(11);
    EXPECT_EQ(player.FightPower(), 451); // half as much again: 450.75
    player.store.fabao_star[1].type = player.store.fabao_star[1].star = 1;
    player.store.fabao_equip_zhudong[1] = 1;
    EXPECT_EQ(player.FightPower(), 461); // 7 attack; its protection doesn't count
    player.gates.evolveMaxId_left = 1;
    EXPECT_EQ(player.FightPower(), 491); // that of the evolution does
    player.heros.CurrentHeroId = 999;
    EXPECT_EQ(player.FightPower(), 0);
}

TEST_F(PlayerTest, FragmentsUnlockHeroesAndRaiseTheirStars) {
    sm_hero first = hero(101, 1), top = hero(105, 5);
    first.heroDebris_need = "501,30";
    top.heroDebris_need = "501,1";
    sm_heroType_typeId next;
    next.id = 102;
    next.typeID = 1;
    next.starLv = 2;
    next.heroDebris_need = "501,40";
    load(first, top, next);
    player.store.items[501] = 30;
    EXPECT_TRUE(Vo_Hero({101, 0, 0}).isCanUnlock());
    EXPECT_FALSE(Vo_Hero({101, 0, 0}).isCanStrengthenStar());
    EXPECT_FALSE(Vo_Hero({101, 1, 0}).isCanStrengthenStar());
    player.store.items[501] = 40;
    EXPECT_TRUE(player.heros.isHasRedTip_heroLock_strengthen());
    EXPECT_FALSE(Vo_Hero({105, 1, 0}).isCanStrengthenStar());
}
