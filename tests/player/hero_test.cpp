/*
 * Checks how the fighting figures, stars, fragments and role cards of heroes follow from config
 * rows and the player's records. A test loads its rows, changes the fixture's shared `player`,
 * often through own and wear, and compares what the player or a Vo_Hero reports. The figures are
 * asked for again after each change and must have followed it without any refresh call. Many
 * expected numbers lie on or near a half, so they also pin down the rounding.
 */
#include "player/player_fixture.h"

#include "player/records/battle_hero_base.h"
#include "player/rules/vo_hero.h"

TEST_F(PlayerTest, AHeroIsMadeStrongerByWhatItWears) {
    sm_hero row = hero();
    row.mul_atk = 0.15f;
    // The factors add up instead of multiplying: 0.15 of the hero's row and 0.1 of predicate 101
    // make 1.25. Both evolve rows name predicate 102, yet its 5 attack is expected once while
    // evolveMaxId_left is 1.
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
    // The second parameter of predicate 101 works on hit points: 1000 x 1.2.
    EXPECT_EQ(player.Hp(), 1200);
    EXPECT_EQ(player.BattleHero().atk, 202);
}

TEST_F(PlayerTest, AHeroTakesAllItsBonusesIntoBattle) {
    sm_hero row = hero();
    row.speed = 2, row.pickup_radius = 2, row.dec_demage = 3, row.instantKillMonsterRate = 0.03f;
    row.bigHit_rate = 0.25f, row.bigHit_Val = 1.5f, row.sentHit_rate = 0.125f, row.recover_Hp = 10;
    // The second number of each pair is a predicate's id. 9 is left out here because it has to
    // come by the evolution instead.
    load(row, equip(1, 1, 0, "4,1;4,2;4,3;4,4;4,5;4,6;4,7;4,8;4,10;4,11"), predicate(1, "addMoveSpeed", "1"),
        predicate(2, "mulMoveSpeed", "0.5"), predicate(3, "addHeroCollectRadius", "1"),
        predicate(4, "mulHeroCollectRadius", "0.5"), predicate(5, "addBigHitRateAndVal", "0.5", "2"),
        predicate(6, "addSantHitRate", "0.25"), predicate(7, "addDecDamage", "4"),
        predicate(8, "recoverHpPerSecs", "1"), predicate(9, "extraReliveTime", "1"), predicate(10, "addHpRecover", "5"),
        predicate(11, "mulHpRecover", "0.5"), sm_evolve{.typeId = 1, .specificEvolveId = 1, .specificPredicateId = 9});
    own(11, 1);
    wear(11);
    player.gates.evolveMaxId_right = 1;
    // A Vo_Hero made from a bare record still gets the bonuses of the worn piece: (10 + 5) x 1.5 =
    // 22.5.
    EXPECT_EQ(Vo_Hero({101, 1, 0}).recoverHp(), 22) << "22.5, and halves go to the even number";
    const Battle_HeroBase base = player.BattleHero();
    EXPECT_EQ(base.HeroId, 101);
    EXPECT_EQ(base.hp, 1000);
    // Additions come before the factor: (2 + 1) x 1.5 = 4.5, where the other order would give 4.
    EXPECT_EQ(base.speed, 4.5f);
    EXPECT_EQ(base.collectRadius, 4) << "4.5, and halves go to the even number";
    EXPECT_EQ(base.dec_damage, 7);
    EXPECT_EQ(base.hevHit_rate, 0.75f);
    EXPECT_EQ(base.hevHit_multy, 3.5f);
    EXPECT_EQ(base.sentHit_rate, 0.375f);
    EXPECT_EQ(base.instantKillMonsterRate, 0.03f);
    EXPECT_EQ(base.BaseBuff.addDecDamage, 4);
    // Predicates 8 and 9 are not folded into the figures above. They go into battle as instances,
    // in a list for the place they came from.
    ASSERT_EQ(base.PredicateInss_Equip.size(), 1u);
    EXPECT_EQ(base.PredicateInss_Equip[0].tid, 8);
    ASSERT_EQ(base.PredicateInss_EnvovleR.size(), 1u);
    EXPECT_EQ(base.PredicateInss_EnvovleR[0].tid, 9);
}

TEST_F(PlayerTest, FightPowerCountsHeavyHitsFoodAndTheHerosOwnFactor) {
    sm_hero row = hero();
    row.bigHit_rate = 0.5f, row.bigHit_Val = 3, row.mulFightPower = 0.5f;
    load(sm_globalsettings{.fightPower_MulHp = 0.25f, .fightPower_MulAtk = 2}, sm_glc2{.fightPower_bitHitParas = 10},
        row, equip(1, 1, 0, "4,1;4,2;4,3;4,4"), predicate(1, "addEatFood", "40"), predicate(2, "mulEatFood", "0.5"),
        predicate(3, "addDecDamage", "4"), predicate(4, "mulDecDamage", "2"));
    // The 1.5 and the 4 are one more than the rate 0.5 and the value 3. The sum is 570, and
    // mulFightPower raises it to 855.
    EXPECT_EQ(player.FightPower(), 855); // 200 + 250 + 10 x 2 x 1.5 x 4, and half as much again
    own(11, 1);
    wear(11);
    // 40 x 1.5 x 0.25 = 15 and 4 x 3 x 0.25 = 3. Both are added before the hero's own factor: 588
    // x 1.5 = 882.
    EXPECT_EQ(player.FightPower(), 882); // 15 for the food and 3 for the protection
}

TEST_F(PlayerTest, FightPowerWeighsEverything) {
    sm_globalsettings settings;
    settings.fightPower_MulAtk = 1;
    settings.fightPower_MulHp = 0.2f;
    sm_glc2 more;
    more.fightPower_bitHitParas = 0.5f;
    load(settings, more, hero(), equip(1, 1), sm_equip_power{{}, 1, 1, 1, 4, 0.5f}, treasure(1, 1, 1, "101"),
        predicate(101, "addDecDamage", "100"), predicate(102, "addDecDamage", "100"), sm_evolve{{}, 1, 102});
    // The 0.5 of the heavy hits counts even for a hero without any, and 300.5 goes to the even
    // 300.
    EXPECT_EQ(player.FightPower(), 300); // 100 + 200 + 0.5
    own(11, 1);
    wear(11);
    EXPECT_EQ(player.FightPower(), 451); // half as much again: 450.75
    player.store.fabao_star[1].type = player.store.fabao_star[1].star = 1;
    player.store.fabao_equip_zhudong[1] = 1;
    // (300.5 + 7) x 1.5 = 461.25. The treasure's predicate 101 would have brought another 100 x
    // 0.2 x 1.5 = 30.
    EXPECT_EQ(player.FightPower(), 461); // 7 attack; its protection doesn't count
    player.gates.evolveMaxId_left = 1;
    EXPECT_EQ(player.FightPower(), 491); // that of the evolution does
    // A hero id without a row gives no power at all instead of failing.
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
    // 30 fragments meet the need of the first row, but the next star is priced by its own row,
    // which asks for 40.
    player.store.items[501] = 30;
    EXPECT_TRUE(Vo_Hero({101, 0, 0}).isCanUnlock());
    EXPECT_FALSE(Vo_Hero({101, 0, 0}).isCanStrengthenStar());
    EXPECT_FALSE(Vo_Hero({101, 1, 0}).isCanStrengthenStar());
    player.store.items[501] = 40;
    EXPECT_TRUE(player.heros.isHasRedTip_heroLock_strengthen());
    // No row follows star 5, so 40 fragments don't help although its own row asks for just 1.
    EXPECT_FALSE(Vo_Hero({105, 1, 0}).isCanStrengthenStar());
    // This names the kind of fragment with a count of one, not the 30 that are needed. An unknown
    // hero gives an item with type 0.
    EXPECT_EQ(Vo_Hero({101, 0, 0}).heroDebris().ToString(), "501,1");
    EXPECT_EQ(Vo_Hero({999, 0, 0}).heroDebris().typeId, 0);
}

TEST_F(PlayerTest, ARoleCardTellsWhomItHasUnlocked) {
    sm_hero owned = hero(101), missing = hero(102), known = hero(103);
    owned.roleCard = 901, missing.roleCard = 902, known.roleCard = 903;
    load(owned, missing, known, item(901, EnumItemType::RoleCard), item(902, EnumItemType::RoleCard),
        item(903, EnumItemType::RoleCard), item(904, EnumItemType::RoleCard));
    player.heros.Dic[103] = {103, 1, 0};
    player.heros.roleCardUnlockHeroList = {101, 102};
    // The answer is the player's own record in Dic, not a copy of it.
    EXPECT_EQ(player.heros.GetRoleCardUnlockHero({901, 1}), player.heros.Dic.find(101));
    // Hero 102 is listed but has no record, 103 has a record but isn't listed, and no hero names
    // card 904.
    for (const int card : {902, 903, 904}) EXPECT_FALSE(player.heros.GetRoleCardUnlockHero({card, 1})) << card;
}
