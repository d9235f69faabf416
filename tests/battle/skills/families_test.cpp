/*
 * Puts a table of skill families through the same battles, so that one rule is checked across
 * them. A test starts a battle with enter(), brings monsters that stand still, takes a row from
 * the fixture or from the sample game, teaches it through the family's learn function, lets time
 * pass and reads what the monsters have lost. Losses are read off the monsters in the world, so
 * each new measurement needs a new enter(). Tests that use the sample game's rows call
 * fightInSampleGame() before their first battle.
 */
#include "battle/skills/skills_fixture.h"

#include "battle/world/field/drawing.h"
#include "battle/world/field/view.h"
#include "config/rows/skills.h"
#include "core/formats/compress.h"
#include "engine/draw/field.h"
#include "engine/files/read_whole.h"
#include "support/test_day.h"

#include <algorithm>
#include <functional>
#include <map>

// What all families of skills have in common.
class Families : public SkillsTest {
protected:
    struct Family {
        const char* name;
        eSkillType type, seen; // and the family to which its damage is counted
        // Hides the slot's type, so that one loop can teach any family. The test comes in as an
        // argument and is not captured, because the table is static while each test runs on a
        // fixture object of its own.
        std::function<SkillSlot&(Families&, const EcsSkillMo&)> learn;
        // Goes into a row's bullet_speed. Straight fliers read it as units a second, wheels as
        // degrees a second, so their 360 is one turn a second.
        float speed = 10;
    };

    template<class Slot> static Family family(const char* name, eSkillType type, float speed = 10, int seen = 0) {
        return {name, type, seen ? eSkillType(seen) : type,
            [](Families& test, const EcsSkillMo& skill) -> SkillSlot& { return test.learn<Slot>(skill); }, speed};
    }

    static const std::vector<Family>& all() {
        using enum eSkillType;
        // Built at the first call and then shared. A family added here joins every loop over
        // all(), and the sample game must have its stars 1 to 6, since skills.at() throws for an
        // id that is not there.
        static const std::vector<Family> families{
            family<SkillBingZhuiMo>("ice cones", BingZhui),
            family<SkillFeiJianMo>("flying swords", Feijian),
            family<SkillZhongJiFengBaoCreate>("burst storm", QiangLiChongjibo),
            family<SkillJGBMo>("golden cudgels", JinGuBang),
            family<SkillNewJGBMo>("phased cudgels", NewJinGuBang, 10, int(Feijian)),
            family<SkillFengHuoLunMo>("wheels", FengHuoLun, 360),
            family<SkillQianKunQuanMo>("rings", QianKunQuan),
            family<SkillYaoHuYiHuoMo>("demon fires", YaoHuYiHuo, 360),
            family<SkillShanDianMo>("lightning", ShanDian),
            family<SkillShanDianLianMo>("chain lightning", ShanDianLian),
            family<SkillShenHuoZhaoMo>("fire aura", ShenHuoZhao),
            family<SkillYanHuoZhuMo>("flame pillars", YanHuoZhu),
            family<SkillHuoJianQiangMo>("fire spears", HuoJianQiang),
            family<SkillLiuShaManTianMo>("sandstorms", LiuShaManTian),
            family<SkillShuangDongXinXingMo>("frost stars", ShuangDongXinXing),
            family<SkillXiGuaZhaDanMo>("watermelons", XiGuaZhaDan),
            family<SkillQingZhuanMo>("bricks", QingZhuan),
            family<SkillNewQingYunJianMo>("sword volleys", NewQingYunJian),
            family<SkillZhanLongJueMo>("homing blades", ZhanLongJue),
            family<SkillZuanXinDingMo>("nails", ZuanXinDing),
            family<SkillXinYueFeiWuMo>("crescents", XinYueFeiWu),
            family<SkillMoZhangMo>("demon palms", MoZhang),
        };
        return families;
    }

    // Monsters all around, so that every way hits someone.
    void surround() {
        // The distances 1.2, 2.2 and 3.2 take turns every 15 degrees, so the fourth monster stands
        // at 45 degrees and 1.2 again, and each circle holds eight.
        for (int i = 0; i < 24; ++i) bringStill(direction(float(i) * 15) * (1.2f + float(i % 3)));
        pass(0.1);
    }
    // Adds up what the monsters in the world lack of their full health. One that has been removed
    // adds nothing, so they must outlive the battle for the sum to be right.
    std::int64_t allLost() {
        std::int64_t all = 0;
        world.each([&](const MonsterData& monster) { all += health - monster.hp; });
        return all;
    }

    // The sample game's own skills at 100 attack, against monsters that only stand there.
    static constexpr int boss = still + 1;
    static int idOf(const Family& family, int star) { return int(family.type) * 1000 + star; }
    std::map<int, EcsSkillMo> fightInSampleGame() {
        GameConfigData::InitMsgp(CompressUtil::GZipDecode(Files::readWhole(testGameFile()).value()));
        std::map<int, EcsSkillMo> skills;
        for (const sm_skills& row : GameConfigData::Ins().Skills()) {
            EcsSkillMo& skill = skills[row.skillId] = EcsSkillMo::of(row);
            // A rate of 1.5 becomes 150 damage. The buff is emptied below, so that no buff of the
            // row adds to the losses.
            skill.damage = rounded(100 * row.atkRate);
            skill.buffId = {};
        }
        sm_monster small = monster(still);
        small.speed = small.repulse_distance = 0;
        small.attack = 0;
        small.hp = int(health);
        sm_monster large = small;
        large.id = boss;
        large.scale = 2.4f;
        fight(small, large);
        return skills;
    }
};

TEST_F(Families, EachHurtsMonstersInBothFormsAndIsCountedForIt) {
    for (const Family& family : all())
        for (const int star : {1, 6}) {
            SCOPED_TRACE(std::string(family.name) + ", star " + std::to_string(star));
            enter();
            surround();
            SkillHitSystem::statisticsHurts.clear();
            SkillHitSystem::statisticsHurtState = 1;
            EcsSkillMo row = skill(family.type, star);
            row.bullet_speed = family.speed;
            family.learn(*this, row);
            pass(4);
            // Switched off before the checks: the state is static, and an ASSERT that fails leaves
            // the test at once, with counting still on for the next.
            SkillHitSystem::statisticsHurtState = 0;
            EXPECT_GE(allLost(), 100);
            ASSERT_TRUE(SkillHitSystem::statisticsHurts.find(int(family.seen)));
        }
}

TEST_F(Families, LargeEffectsThatFallOnOnePlaceLeaveItToBeSeen) {
    const Vec3 place{0, 2, 0};
    // How much of a warning there shows through all drawings that are more than two heroes wide.
    const auto showsThrough = [&] {
        const float warnings = world.get<Look>(world.one<EffectConfigData>().WarningSphereEntity)->drawing->depth;
        // Each covering drawing lets 1 - alpha through, and the shares multiply: two at alpha 0.5
        // leave 0.25, which just passes the check below.
        float left = 1;
        world.each([&](Entity self, const Look& look) {
            const Drawing& drawing = *look.drawing;
            const Transform at = worldPlace(world, self);
            const Vec2 size = drawing.rows[0].sprite->size * (drawing.scale * at.scale / unitsPerMeter);
            const float width = std::min(size.x, size.y);
            if (width > 2.7f && drawing.depth <= warnings && length(at.position - place) < width / 2)
                left *= 1 - look.alpha;
        });
        return left;
    };
    for (const Family& family : all())
        for (const int star : {5, 6}) {
            SCOPED_TRACE(std::string(family.name) + ", star " + std::to_string(star));
            enter();
            bringStill(place);
            pass(0.1);
            EcsSkillMo row = skill(family.type, star);
            row.bullet_num = 3;
            row.bullet_size = 1.7f;
            row.bullet_speed = family.speed;
            family.learn(*this, row);
            float least = 1;
            for (int i = 0; i < 40; ++i) {
                pass(0.05);
                least = std::min(least, showsThrough());
            }
            EXPECT_GE(least, 0.25f);
        }
}

// Bullets that lie on one another hit as one, and a super form may fly past a lone boss: a row's numbers don't tell.
TEST_F(Families, EachStarOfTheSampleGameHurtsACrowdMoreAndABossNoLess) {
    const auto skills = fightInSampleGame();
    for (const Family& family : all()) {
        std::int64_t crowdBefore = 0, bossBefore = 0;
        for (int star = 1; star <= 6; ++star) {
            const int id = idOf(family, star);
            const auto dealt = [&] {
                pass(0.1);
                family.learn(*this, skills.at(id));
                pass(20);
                return allLost();
            };
            enter();
            // Steps of 137.5 degrees keep the 30 monsters from standing in lines, from 1 to about
            // 4.3 units away (1 + 29 * 0.115).
            for (int i = 0; i < 30; ++i) bringStill(direction(float(i) * 137.5f) * (1 + float(i) * 0.115f));
            const std::int64_t toCrowd = dealt();
            std::int64_t toBoss = 0;
            for (int i = 0; i < 4; ++i) {
                enter();
                bring(boss, direction(10 + float(i) * 100) * (1.5f + float(i) * 0.5f));
                toBoss += dealt();
            }
            // std::exchange hands back the loss at the star before and stores this one for the
            // next. After 1000, a crowd must lose more than 1050 and the boss at least 950. The
            // first star is held against 0, so it must hurt the crowd, while the boss may lose
            // nothing.
            EXPECT_GT(toCrowd, std::exchange(crowdBefore, toCrowd) * 105 / 100) << id;
            EXPECT_GE(toBoss, std::exchange(bossBefore, toBoss) * 95 / 100) << id;
        }
    }
}

TEST_F(Families, RingsOfTheSampleGameStandEvenlyAroundTheHero) {
    const auto skills = fightInSampleGame();
    for (const Family& family : all())
        for (int star = 1; star <= 6; ++star) {
            const EcsSkillMo& row = skills.at(idOf(family, star));
            if (family.type != eSkillType::FengHuoLun && family.type != eSkillType::YaoHuYiHuo) continue;
            enter();
            family.learn(*this, row);
            pass(1);
            std::vector<float> ways;
            for (const Transform& place : flying()) ways.push_back(angleOf(place.position));
            // The gaps are taken between neighbours, so the angles must be in order. With four
            // bullets, three gaps of 90 leave 90 for the one across the ends, which needs no
            // check.
            std::ranges::sort(ways);
            ASSERT_EQ(int(ways.size()), row.bullet_num) << idOf(family, star);
            for (std::size_t i = 1; i < ways.size(); ++i)
                EXPECT_NEAR(ways[i] - ways[i - 1], 360 / float(row.bullet_num), 1) << idOf(family, star);
        }
}

// They turn only so fast: a quick one would circle a small monster beside the hero for good.
TEST_F(Families, BladesOfTheSampleGameReachWhoeverStandsStill) {
    const auto skills = fightInSampleGame();
    for (int star = 1; star <= 5; ++star)
        for (int i = 0; i < 36; ++i) {
            // Twelve directions at 1.5 units, then the same at 2 and 2.5: i = 13 gives 30 degrees
            // and 2 units.
            const float way = float(i % 12) * 30, away = 1.5f + float(i / 12) * 0.5f;
            enter();
            bringStill(direction(way) * away);
            pass(0.1);
            learn<SkillZhanLongJueMo>(skills.at(6006000 + star));
            pass(4);
            EXPECT_GT(allLost(), 0) << "star " << star << ", " << away << " away at " << way;
        }
}

TEST_F(Families, ADeadHeroCastsNothingAndItsSkillsWaitWhereTheyWere) {
    for (const Family& family : all()) {
        if (family.type == eSkillType::ShenHuoZhao) continue; // it is lit once, without a cooldown
        SCOPED_TRACE(family.name);
        enter();
        surround();
        EcsSkillMo row = skill(family.type);
        row.coolTime = 2;
        SkillSlot& slot = family.learn(*this, row);
        tick();
        EXPECT_EQ(slot.skillCD, 2) << "a new skill is cast at once";
        pass(0.5);
        const float left = slot.skillCD;
        EXPECT_NEAR(left, 1.5f, 0.02f);
        playerAttribute.HP = 0;
        // Twice the time that was left, so a cooldown that went on running would have ended and
        // changed the value.
        pass(3);
        EXPECT_EQ(slot.skillCD, left);
        playerAttribute.HP = 1000;
        pass(1);
        EXPECT_NEAR(slot.skillCD, 0.5f, 0.04f);
    }
}

TEST_F(Families, TheSameChanceGivesTheSameBattleToTheBit) {
    const auto play = [&] {
        enter();
        surround();
        // Rates between 0 and 1 let the random numbers decide, so that draws made in another order
        // can show in the losses.
        playerAttribute.bigHitRate = playerAttribute.santHitRate = 0.2f;
        playerAttribute.bigHitVal = 1.5f;
        for (const Family& family : all()) {
            EcsSkillMo row = skill(family.type, 5 + int(family.type) % 2);
            row.coolTime = 1;
            row.bullet_num = 3;
            row.bullet_speed = family.speed;
            family.learn(*this, row);
        }
        pass(5);
        // Raw bits are stricter than comparing floats: even 0 and -0 differ. The order in which
        // the world lists its entities counts as well.
        std::vector<std::uint32_t> bits{world.one<Random>().state};
        world.each([&](const MonsterData& monster) { bits.push_back(std::uint32_t(monster.hp)); });
        world.each([&](const Transform& place) {
            bits.push_back(__builtin_bit_cast(std::uint32_t, place.position.x));
            bits.push_back(__builtin_bit_cast(std::uint32_t, place.rotation.z));
        });
        return bits;
    };
    const auto first = play();
    // The random state and 24 monsters make 25 entries and each Transform adds two, so it takes 38
    // placed entities to pass. An empty battle would repeat itself too easily.
    EXPECT_GT(first.size(), 100u);
    EXPECT_EQ(play(), first);
}

// Only wheels and demon fires meet them, and break those that can break.
TEST_F(Families, BulletsOfMonstersTakeNoBlowsAwayFromThoseBehindThem) {
    for (const Family& family : all()) {
        SCOPED_TRACE(family.name);
        std::int64_t unhindered = 0;
        for (const int shots : {0, 40}) {
            enter();
            surround();
            for (int i = 0; i < shots; ++i) {
                // Forty bullets 9 degrees apart close a circle at 0.8, inside the nearest monsters
                // at 1.2, so they lie between the hero and its targets. They live for 9 seconds,
                // longer than the two that are played.
                const Vec3 place = direction(float(i) * 9) * 0.8f;
                world.make(GeneralHelper::GetSkillEntity(11001), Transform{place},
                    MonsterBulletData{.liveTime = 9, .bMove = true, .pos = place});
            }
            EcsSkillMo row = skill(family.type);
            // With one hit to spend, a bullet that spent it on a monster's shot would be missing
            // from the loss.
            row.bullet_damageTimes = 1;
            row.bullet_speed = family.speed;
            family.learn(*this, row);
            pass(2);
            if (!shots) unhindered = allLost();
        }
        EXPECT_EQ(allLost(), unhindered);
    }
    for (const int breakable : {0, 1}) {
        enter();
        // Lies 2 units from the hero, on the circle of the wheels, which at 360 degrees a second
        // go round one and a half times before the check.
        const Entity shot = world.make(GeneralHelper::GetSkillEntity(11001), Transform{{2, 0, 0}},
            MonsterBulletData{
                .ecsMonsterSkill = {.bullet_destructible = breakable}, .liveTime = 9, .bMove = true, .pos = {2, 0, 0}});
        EcsSkillMo row = skill(eSkillType::FengHuoLun);
        row.bullet_speed = 360;
        learn<SkillFengHuoLunMo>(row);
        pass(1.5);
        EXPECT_EQ(world.exists(shot), !breakable);
    }
}
