/*
 * Checks the skill families one by one: their aim, the number of their hits, and what changes at
 * the sixth star, where the super form begins. A test places motionless monsters, waits a moment
 * so that they are in the world, and then learns a skill, which casts by itself. Results come from
 * what the monsters have lost and from the bullets still flying. Where several cases run in one
 * test, enter starts a fresh world for each. Setting skillCD to 0 forces the next cast without
 * waiting for the cool-down.
 */
#include "battle/skills/fire_spears.h"
#include "battle/skills/skills_fixture.h"
#include "battle/skills/sword_volleys.h"

#include <algorithm>
#include <functional>

// What is special about single families: whom they hit, how often and how hard.
class Bullets : public SkillsTest {
protected:
    // The fan around a monster due east.
    std::vector<int> spears(int count, int star) {
        enter();
        bringStill({2, 0, 0});
        pass(0.1);
        EcsSkillMo row = skill(eSkillType::HuoJianQiang, star);
        row.bullet_num = count;
        learn<SkillHuoJianQiangMo>(row);
        tick();
        tick();
        // Super spears carry a different component, so the star decides which one is looked up.
        return star < 6 ? ways<HJQComponentData>() : ways<HJQLV6ComponentData>();
    }
};

TEST_F(Bullets, SpearsFanOutAroundTheNearestMonster) {
    // Spear i of n is turned by (i - n / 2) steps with whole-number division, so four spears start
    // two steps to one side and end one step to the other. A step is 5, and 10 for super spears.
    EXPECT_EQ(spears(1, 1), (std::vector{0}));
    EXPECT_EQ(spears(2, 1), (std::vector{-5, 0}));
    EXPECT_EQ(spears(4, 1), (std::vector{-10, -5, 0, 5}));
    EXPECT_EQ(spears(2, 6), (std::vector{-10, 0}));
    EXPECT_EQ(spears(4, 6), (std::vector{-20, -10, 0, 10}));
}

TEST_F(Bullets, ASpearBreaksWithItsLastHitASuperOneGoesThroughAll) {
    // A spear with two hits hurts two of the five in the row, and one with none still hurts the
    // first. The super one is given a single hit and goes through all five.
    for (const auto& [star, times, hurt] : {std::tuple{1, 2, 2}, {1, 0, 1}, {6, 1, 5}}) {
        enter();
        std::vector<Entity> row;
        for (int i = 0; i < 5; ++i) row.push_back(bringStill({0, 2 + 1.6f * float(i), 0}));
        pass(0.1);
        EcsSkillMo spear = skill(eSkillType::HuoJianQiang, star);
        spear.bullet_damageTimes = times;
        learn<SkillHuoJianQiangMo>(spear);
        pass(2);
        int victims = 0;
        // The loss has to be exactly 100, so a monster struck twice by the same spear would not
        // count.
        for (const Entity demon : row) victims += lost(demon) == 100;
        EXPECT_EQ(victims, hurt);
    }
}

TEST_F(Bullets, LightningPrefersWhoIsCloseAndWaitsForMonsters) {
    EcsSkillMo row = skill(eSkillType::ShanDian);
    row.bullet_num = 4;
    SkillSlot& slot = learn<SkillShanDianMo>(row);
    slot.skillCD = 0.5f;
    pass(1);
    // With no monster in the world the cool-down stands still, although twice its length has
    // passed.
    EXPECT_EQ(slot.skillCD, 0.5f);
    // The three distances stand for close by, in view and out of view. All four bolts go to the
    // close one, and the next is struck only when that is gone.
    const Entity close = bringStill({0, 2.5f, 0}), seen = bringStill({0, 6, 0}), unseen = bringStill({0, 20, 0});
    pass(1);
    EXPECT_GE(lost(close), 100);
    EXPECT_EQ(lost(seen), 0);
    world.destroy(close);
    slot.skillCD = 0;
    pass(0.5);
    EXPECT_GE(lost(seen), 100);
    EXPECT_EQ(lost(unseen), 0);
    world.destroy(seen);
    slot.skillCD = 0;
    pass(0.5);
    EXPECT_EQ(lost(unseen), 0);
    // A monster out of view is enough to let the skill cast, so the cool-down starts again even
    // though nobody is struck.
    EXPECT_GT(slot.skillCD, 50) << "the cast is spent";
}

TEST_F(Bullets, SuperLightningStrikesTwice) {
    const Entity demon = bringStill({1, 0, 0});
    pass(0.1);
    learn<SkillShanDianMo>(skill(eSkillType::ShanDian, 6));
    pass(0.1);
    // The second strike falls between 0.1 and 0.4 seconds after learning. The long pause at the
    // end shows that there is no third.
    EXPECT_EQ(lost(demon), 100);
    pass(0.3);
    EXPECT_EQ(lost(demon), 200);
    pass(2);
    EXPECT_EQ(lost(demon), 200);
}

TEST_F(Bullets, AChainStrikesEachMonsterOnceSuperOnesTwiceAsMany) {
    // The number of hits is at least 1 and doubles for a super chain, so 3 becomes 6. With 9 it
    // could strike 18, but only eight monsters are there, and none is struck twice.
    for (const auto& [star, times, struck] : {std::tuple{1, 0, 1}, {1, 3, 3}, {6, 3, 6}, {6, 9, 8}}) {
        enter();
        std::vector<Entity> all;
        for (int i = 0; i < 8; ++i) all.push_back(bringStill({0, 1 + 1.1f * float(i), 0}));
        pass(0.1);
        EcsSkillMo row = skill(eSkillType::ShanDianLian, star);
        row.bullet_damageTimes = times;
        learn<SkillShanDianLianMo>(row);
        pass(1);
        for (int i = 0; i < 8; ++i) EXPECT_EQ(lost(all[i]), i < struck ? 100 : 0) << times << ", monster " << i;
    }
}

TEST_F(Bullets, AChainLightsUpWhomItStrikes) {
    bringStill({0, 2, 0});
    bringStill({0, 4, 0});
    pass(0.1);
    learn<SkillShanDianLianMo>(skill(eSkillType::ShanDianLian));
    pass(0.3);
    std::vector<int> lit;
    world.each([&](const DebugName& name, const Transform& place) {
        // The scale tells a lit mark from one that is not shown.
        if (std::string_view(name.text) == "ShanDianLianHitEntity" && place.scale == 1)
            lit.push_back(rounded(place.position.y));
    });
    // The order in which the world lists its entities should not matter here.
    std::ranges::sort(lit);
    EXPECT_EQ(lit, (std::vector{2, 4}));
}

TEST_F(Bullets, AWatermelonBouncesAsOftenAsItCan) {
    const Entity near = bringStill({2, 0, 0}), next = bringStill({6, 0, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::XiGuaZhaDan);
    // The first hit is not one of the two bounces, so there are three hits in all: near, next and
    // near again.
    row.bullet_damageTimes = 2;
    row.bullet_sustainTime = 9;
    learn<SkillXiGuaZhaDanMo>(row);
    pass(5);
    EXPECT_EQ(lost(near), 200) << "there, and back again";
    EXPECT_EQ(lost(next), 100);
}

TEST_F(Bullets, VolleysAreCentredAndEveryFifthBringsABurst) {
    bringStill({2, 0, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::NewQingYunJian);
    row.bullet_num = 3;
    // No bullet may end during the test, because the new ones are counted as the difference to the
    // total before.
    row.bullet_size = row.bullet_sustainTime = 1000;
    SkillSlot& slot = learn<SkillNewQingYunJianMo>(row);
    std::vector<unsigned> made;
    unsigned before = 0;
    for (int i = 0; i < 10; ++i) {
        slot.skillCD = 0;
        tick();
        tick();
        if (i == 0) {
            // The middle bullet is made first, then one on each side at 10 degrees.
            EXPECT_EQ(ways<NewQYJComponentData>(), (std::vector{0, 350, 10}));
        }
        made.push_back(world.count<NewQYJComponentData>() - before);
        before = world.count<NewQYJComponentData>();
    }
    EXPECT_EQ(made, (std::vector<unsigned>{3, 3, 3, 3, 15, 3, 3, 3, 3, 15}));
}

TEST_F(Bullets, SuperVolleysComeTwiceAndBurstAfterFourAndSixInTurn) {
    EcsSkillMo row = skill(eSkillType::NewQingYunJian, 6);
    row.bullet_size = row.bullet_sustainTime = 1000;
    SkillSlot& slot = learn<SkillNewQingYunJianMo>(row);
    pass(0.1);
    // Both swords of a cast are created together, as the counts of 2 below show, but the second is
    // not flying until its wait is over.
    EXPECT_EQ(flying().size(), 1u);
    pass(0.2);
    EXPECT_EQ(flying().size(), 2u) << "the second one leaves a fifth of a second later";
    std::vector<int> bursts;
    // The cast above was the first, so the loop begins with the second. Bursts come at 4, then six
    // later at 10, then four later at 14.
    for (int cast = 2; cast <= 14; ++cast) {
        const unsigned before = world.count<NewQYJComponentData>();
        slot.skillCD = 0;
        pass(0.05);
        const unsigned made = world.count<NewQYJComponentData>() - before;
        if (made == 10) bursts.push_back(cast);
        EXPECT_TRUE(made == 2 || made == 10) << made;
    }
    EXPECT_EQ(bursts, (std::vector{4, 10, 14}));
}

TEST_F(Bullets, AFireAuraGrowsWithItsSkillUntilASuperOneTakesItsPlace) {
    const Entity near = bringStill({1, 0, 0}), far = bringStill({3, 0, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::ShenHuoZhao);
    // The aura would not end by itself within the test, so only the super one can remove it.
    row.bullet_sustainTime = 9999;
    SkillSlot& slot = learn<SkillShenHuoZhaoMo>(row);
    pass(1.2);
    EXPECT_GE(lost(near), 200);
    EXPECT_EQ(lost(far), 0);
    // The running aura follows the slot's data: with a size of 3 it reaches the far monster
    // without a new cast.
    slot.skillData.bullet_size = 3;
    pass(0.2);
    EXPECT_GE(lost(far), 100);
    slot.skillData.starLv = 6;
    slot.skillData.damage = 1;
    pass(0.2);
    const auto before = lost(far);
    pass(3);
    // The super aura strikes for 1. A single blow of the old one, for 100, would break this limit,
    // so it must be gone.
    EXPECT_LT(lost(far) - before, 20);
    EXPECT_GT(lost(far) - before, 3);
}

TEST_F(Bullets, SuperNailsAreCalledOnceAndLearn) {
    const Entity demon = bringStill({2, 0, 0});
    pass(0.1);
    SkillSlot& slot = learn<SkillZuanXinDingMo>(skill(eSkillType::ZuanXinDing, 6));
    // With this cool-down many casts would fit into a second, yet only one nail may fly.
    slot.skillData.coolTime = 0.1f;
    pass(1);
    EXPECT_EQ(flying().size(), 1u);
    const auto once = lost(demon);
    EXPECT_GE(once, 100);
    // The nail that is already flying has to take over the new damage and speed, because no other
    // is cast.
    slot.skillData.damage = 10000;
    slot.skillData.bullet_speed = 12;
    pass(1);
    EXPECT_GE(lost(demon) - once, 10000);
    EXPECT_EQ(flying().size(), 1u);
}

TEST_F(Bullets, SuperNailsGoOnStrikingInTurnsWhenTheirVictimHasMoved) {
    const Entity demon = bringStill({2, 0, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::ZuanXinDing, 6);
    row.bullet_num = 4;
    row.bullet_ejectInterval = 0.1f;
    learn<SkillZuanXinDingMo>(row);
    for (const Vec3 place : {Vec3{2, 0, 0}, {-2, 1, 0}, {1, -3, 0}}) {
        // Both copies of the place are changed, so that nails aim at the monster where it can be
        // hit.
        world.get<Transform>(demon)->position = data(demon).pos = place;
        pass(2);
        // Four nails with two blows a second make 32 in four seconds; 28 leaves some room for the
        // flight.
        EXPECT_GE(blows(demon, 4).size(), 28u) << "each of the four twice a second";
    }
}

TEST_F(Bullets, SuperNailsWaitUprightWhileNobodyIsInSight) {
    EcsSkillMo row = skill(eSkillType::ZuanXinDing, 6);
    row.bullet_num = 3;
    learn<SkillZuanXinDingMo>(row);
    pass(0.5);
    // No monster was brought, so the nails have no target. All three still have to be there and
    // point the same way.
    EXPECT_EQ(headings(), (std::vector{900, 900, 900}));
}

TEST_F(Bullets, AFrostStarBurstsWhenItLandsAndWeakerWhenItMelts) {
    const Entity demon = bringStill({2, 0, 0});
    pass(0.1);
    learn<SkillShuangDongXinXingMo>(skill(eSkillType::ShuangDongXinXing));
    pass(1.5);
    // The landing costs 100, and the melting within the next second another 40.
    EXPECT_EQ(lost(demon), 100);
    pass(1);
    EXPECT_EQ(lost(demon), 140);
}

TEST_F(Bullets, ASuperFrostStarSendsTwoMoreAfterTheFirstItHits) {
    const Entity first = bringStill({2, 0, 0});
    bringStill({2, 0.9f, 0});
    bringStill({2, -0.9f, 0});
    pass(0.1);
    learn<SkillShuangDongXinXingMo>(skill(eSkillType::ShuangDongXinXing, 6));
    // The two extra stars follow to the same monster and strike in full. Each of the three then
    // melts for 40, while the neighbours at 0.9 draw no star.
    EXPECT_EQ(blows(first, 1), (std::vector{100, 100, 100}));
    EXPECT_EQ(flying().size(), 3u) << "none goes to the third";
    EXPECT_EQ(blows(first, 2), (std::vector{40, 40, 40}));
}

TEST_F(Bullets, TheDragonPrinceAddsStarsOfHisOwn) {
    EcsSkillMo own = skill(eSkillType::ShuangDongXinXing);
    own.damage = 7;
    own.bullet_num = 2;
    own.bullet_ejectInterval = 0.2f;
    // The extra skill is looked up by this id in the shared table, so it has to be there before
    // the cast.
    SharedStaticTool::skillInfo[6117003] = own;
    // Extra stars need both the right hero, 7, and a star level with an entry, 3. If either
    // differs, only the ordinary 100 remains; otherwise two stars of 7 follow.
    for (const auto& [hero, star, landed] :
        {std::tuple{7, 3, std::vector{100, 7, 7}}, {7, 2, std::vector{100}}, {1, 3, std::vector{100}}}) {
        enter();
        playerAttribute.playerTypeID = hero;
        playerAttribute.starLV = star;
        const Entity demon = bringStill({2, 0, 0});
        pass(0.1);
        EcsSkillMo row = skill(eSkillType::ShuangDongXinXing);
        row.extraHeroId = 7;
        row.extraSkillId.set(3, 6117003);
        learn<SkillShuangDongXinXingMo>(row);
        EXPECT_EQ(blows(demon, 1), landed) << hero << ", star " << star;
    }
}

TEST_F(Bullets, ASkillsOwnHeroAddsBlastsByItsStars) {
    EcsSkillMo blast = skill(eSkillType::MoZhang);
    blast.damage = 7;
    SharedStaticTool::skillInfo[6110003] = blast;
    // Two families share this rule, and wrapping them as functions lets the same cases run for
    // both.
    const std::function<void(const EcsSkillMo&)> casts[] = {
        [&](const EcsSkillMo& palm) { learn<SkillMoZhangMo>(palm); },
        [&](const EcsSkillMo& fire) { learn<SkillYaoHuYiHuoMo>(fire); },
    };
    for (const auto& [hero, star, more] : {std::tuple{4, 3, 0}, {5, 3, 7}, {5, 2, 0}})
        for (const auto& cast : casts) {
            enter();
            playerAttribute.playerTypeID = hero;
            playerAttribute.starLV = star;
            const Entity demon = bringStill({0.5f, 0, 0});
            pass(0.1);
            EcsSkillMo row = skill(eSkillType::MoZhang);
            row.bullet_damageTimes = 1;
            row.extraHeroId = 5;
            row.extraSkillId.set(3, 6110003);
            cast(row);
            pass(1);
            // The extra blast adds exactly one blow of 7 to the 100, and nothing for another hero
            // or a lower star.
            EXPECT_EQ(lost(demon), 100 + more) << hero << ", star " << star;
        }
}

TEST_F(Bullets, TheMonkeysGiantCudgelComesAfterSoManySwings) {
    EcsSkillMo giant = skill(eSkillType::JinGuBang);
    giant.damage = 7;
    SharedStaticTool::skillInfo[5101001] = giant;
    playerAttribute.playerTypeID = 2;
    playerAttribute.starLV = 1;
    // The monster stands beyond the ordinary swings, so its loss comes from the giant cudgel
    // alone.
    const Entity demon = bringStill({4, 0, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::JinGuBang, 6);
    row.bullet_num = 2;
    row.coolTime = 1;
    row.extraHeroId = 2;
    // At star 1 the giant comes after six swings. Two swings for each cast and one cast a second
    // give 4 after 1.9 seconds; the third cast makes it 6, which sets the count back to 0.
    row.emit_number.set(1, 6);
    row.extraSkillId.set(1, 5101001);
    SkillSlot& slot = learn<SkillJGBMo>(row);
    pass(1.9);
    EXPECT_EQ(slot.skillCount, 4);
    pass(0.9);
    EXPECT_EQ(slot.skillCount, 0);
    EXPECT_EQ(lost(demon), 7);
}

TEST_F(Bullets, SwordsTurnToTheNextMonsterAfterEachHit) {
    const Entity one = bringStill({2, 0, 0}), other = bringStill({-2, 0, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::Feijian);
    row.bullet_damageTimes = 4;
    row.bullet_sustainTime = 9;
    learn<SkillFeiJianMo>(row);
    pass(6);
    // Four hits are shared between two monsters on opposite sides. The sum is fixed, but how it is
    // divided is left open.
    EXPECT_EQ(lost(one) + lost(other), 400);
    EXPECT_GE(lost(one), 100);
    EXPECT_GE(lost(other), 100);
}

TEST_F(Bullets, WhatBouncesStaysOnTheScreen) {
    const std::function<void()> casts[] = {
        [&] { learn<SkillQianKunQuanMo>(skill(eSkillType::QianKunQuan)); },
        [&] { learn<SkillZuanXinDingMo>(skill(eSkillType::ZuanXinDing)); },
        [&] { learn<SkillXinYueFeiWuMo>(skill(eSkillType::XinYueFeiWu)); },
    };
    for (const auto& cast : casts) {
        enter();
        cast();
        pass(0.1);
        float farthest = 0;
        for (int i = 0; i < 100; ++i) {
            tick();
            // Only entities with Triggers are looked at, which leaves out mere pictures.
            world.each([&](const Transform& place, const Triggers&) {
                EXPECT_TRUE(world.one<MainCameraData>().InScreen(place.position));
                farthest = std::max(farthest, length(place.position));
            });
        }
        // A bullet that stayed near the hero would pass the check above without ever reaching an
        // edge, so it has to get away from the middle.
        EXPECT_GT(farthest, 4);
    }
}

TEST_F(Bullets, SuperCrescentsScatterSmallOnes) {
    EcsSkillMo row = skill(eSkillType::XinYueFeiWu, 6);
    row.bullet_sustainTime = 5;
    learn<SkillXinYueFeiWuMo>(row);
    // This is counted before any time passes, so the crescent itself is not yet in it.
    const auto before = world.count<Triggers>();
    pass(1.9);
    EXPECT_EQ(world.count<Triggers>(), before + 1);
    pass(0.3);
    // Eight small ones appear after about two seconds and eight more two seconds later: 1 + 8 = 9,
    // then 1 + 16 = 17.
    EXPECT_EQ(world.count<Triggers>(), before + 9);
    pass(2);
    EXPECT_EQ(world.count<Triggers>(), before + 17);
}

TEST_F(Bullets, ASmallCrescentStillHitsInItsLastTick) {
    EcsSkillMo row = skill(eSkillType::XinYueFeiWu, 6);
    // The big crescent ends just after it has scattered once, so only small ones are left when
    // cast returns.
    row.bullet_sustainTime = 2.1f;
    const auto cast = [&] {
        enter();
        learn<SkillXinYueFeiWuMo>(row);
        pass(2.5);
    };
    cast();
    // The first run measures how long the small ones last. The second repeats it and stops two
    // ticks earlier, which works because both runs take the same course.
    int ticks = 0; // until the last one in which they are there
    for (; !flying().empty(); ++ticks) tick();
    cast();
    for (int i = 0; i < ticks - 2; ++i) tick();
    // The monster is put right on a crescent, so a hit depends only on the time left.
    const Entity demon = bringStill(flying().at(0).position);
    pass(0.1);
    EXPECT_EQ(lost(demon), 100);
}

TEST_F(Bullets, EachCastOfCrescentsShakesWhatTheCameraNames) {
    const Entity shaken = world.one<MainCameraData>().entity = world.create(Transform{});
    EcsSkillMo row = skill(eSkillType::XinYueFeiWu);
    // Even a cast that makes no crescents has to shake the entity.
    row.bullet_num = 0;
    learn<SkillXinYueFeiWuMo>(row);
    pass(0.1);
    ASSERT_TRUE(world.has<ShakeData>(shaken));
    EXPECT_EQ(world.get<ShakeData>(shaken)->Duration, 0.5f);
}

TEST_F(Bullets, FromTheFourthStarASandstormSplitsOnceIntoAWeakerAndShorterOne) {
    for (const int star : {3, 4}) {
        enter();
        const Entity demon = bringStill({2, 0, 0});
        pass(0.1);
        EcsSkillMo row = skill(eSkillType::LiuShaManTian, star);
        // The long delay keeps a storm from striking the same monster again, so each entry in the
        // list stands for a different storm.
        row.hitBoxDelay = 100;
        learn<SkillLiuShaManTianMo>(row);
        EXPECT_EQ(blows(demon, 0.5), star == 4 ? (std::vector{100, 30}) : std::vector{100});
        // A second victim would give the storms a chance to split again, but there may be no more
        // than two.
        bringStill({2, 0.7f, 0});
        pass(0.4);
        EXPECT_EQ(flying().size(), star == 4 ? 2u : 1u);
        pass(0.4);
        EXPECT_EQ(flying().size(), 1u) << "the small one has half of the time that was left";
    }
}

TEST_F(Bullets, ABurstStormHurtsOncePerEntryWithinTwiceItsSize) {
    const Entity inside = bringStill({1.9f, 0, 0}), outside = bringStill({-2.6f, 0, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::QiangLiChongjibo);
    // Five are asked for, yet this skill makes a single storm.
    row.bullet_num = 5;
    learn<SkillZhongJiFengBaoCreate>(row);
    // The monster stays inside for the whole time and is still hurt only once.
    EXPECT_EQ(blows(inside, 1.5), std::vector{100});
    EXPECT_EQ(flying().size(), 1u);
    EXPECT_EQ(lost(outside), 0);
}

TEST_F(Bullets, ASuperSandstormLeavesSandThatWearsDownWhoStandsInIt) {
    const Entity demon = bringStill({1, 0, 0});
    pass(0.1);
    learn<SkillLiuShaManTianMo>(skill(eSkillType::LiuShaManTian, 6));
    pass(2.2);
    const auto storm = lost(demon);
    // So far the storm itself has struck. What is lost from here on is counted apart, as the work
    // of the sand.
    EXPECT_GE(storm, 300);
    pass(3);
    const auto sand = lost(demon) - storm;
    EXPECT_GE(sand, 500);
    pass(4);
    const auto all = lost(demon);
    pass(2);
    // The sand has an end: after about nine seconds nothing more is lost.
    EXPECT_EQ(lost(demon), all);
}
