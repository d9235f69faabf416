/*
 * Puts the opponent's skills through the battle schedule and judges them by what the news says the
 * hero lost. As a rule a test clears the stage, places the opponent, builds a skill row, changes
 * what its rule is about and hands the row to a family's learn; then time passes and the wounds
 * are read back. The helpers share the world, the news and playerAttribute. Since clear() renews
 * all three, references into the world and changes to the hero's attributes have to come after it.
 */
#include "battle/battle_fixture.h"
#include "battle/mirror/mirror.h"
#include "battle/mirror/opponent.h"
#include "battle/mirror/palms.h"
#include "battle/mirror/spare_swords.h"
#include "battle/mirror/sword_volleys.h"
#include "engine/log.h"

#include <algorithm>
#include <functional>
#include <numeric>

// A duel: the hero stands still, and somebody a little to its right casts at it.
class Duel : public BattleTest {
protected:
    // Hides the component type of a slot behind a function, so that one loop can walk skills whose
    // slots are different types.
    struct Family {
        const char* name;
        eSkillType type;
        // The result refers to the slot in the world, so a test can watch its cool-down or change
        // its skill later, until the world is reset.
        std::function<SkillSlot&(Duel&, const EcsSkillMo&)> learn;
        Vec3 common, super; // where the opponent stands so that such bullets come by the hero
        float speed = 6;
    };

    // The skill table and the game mode are static and outlast a test, so both are set here. The
    // mode must stand before bringOpponent(), which already runs ticks.
    Duel() {
        addOpponent(schedule);
        addSkills(schedule);
        addMirrorSkills(schedule);
        SharedStaticTool::skillInfo.clear();
        BattleSharedData::GameMode = E_FightModel::PvP;
        bringOpponent();
    }

    template<class Slot> static Family family(
        const char* name, eSkillType type, Vec3 common = {2, 0, 0}, Vec3 super = {2, 0, 0}, float speed = 6) {
        return {name, type,
            [](Duel& duel, const EcsSkillMo& skill) -> SkillSlot& {
                // Player 1 is the opponent, the same number that bringOpponent() gives to its
                // props. The row is copied into the slot, so later changes to the caller's row
                // have no effect.
                Slot slot;
                slot.playerId = 1;
                slot.skillData = skill;
                return *duel.world.get<Slot>(duel.world.create(slot, MirrorTag{}, Transform{}));
            },
            common, super, speed};
    }

    static const std::vector<Family>& all() {
        using enum eSkillType;
        // The places follow from the reach of each skill. Wheels circle at twice their size, and
        // skill() gives a size of 2.5, so the opponent stands 5 away to put the hero on the
        // circle.
        static const std::vector<Family> families{
            family<PvpBingZhuiMo>("ice cones", BingZhui),
            family<PvpShanDianMo>("lightning", ShanDian),
            family<PvpFeiJianMo>("flying swords", Feijian),
            family<PvpSkillJGBMo>("cudgels", JinGuBang),
            family<PvPSkillFHLMo>("wheels", FengHuoLun, {5, 0, 0}, {5, 0, 0}, 360),
            family<PvpSkillLiuShaManTianMo>("sandstorms", LiuShaManTian),
            family<PvpNewQingYunJianMo>("sword volleys", NewQingYunJian),
            family<PvPSkillMoZhangMo>("palms", MoZhang),
            family<PvpSkillHuoJianQiangMo>("spears", HuoJianQiang),
            family<PvpQingZhuanMo>("bricks", QingZhuan, {0, -0.3f, 0}, {-2, 0, 0}),
            family<PvpSkillShuangDongXinXingMo>("frost stars", ShuangDongXinXing),
            family<PvpSkillShenHuoZhaoMo>("fire aura", ShenHuoZhao, {1, 0, 0}),
            family<PvpSkillYanHuoZhuMo>("flame pillars", YanHuoZhu),
            family<PvpSkillZhanLongJueMo>("blades", ZhanLongJue, {2, 0, 0}, {2.6f, 0, 0}),
        };
        return families;
    }
    // The type must be in the list, as the iterator is dereferenced without a look at the end.
    static const Family& of(eSkillType type) { return *std::ranges::find(all(), type, &Family::type); }

    // A cool-down of 100 seconds is longer than a test lasts, so a skill is cast a single time
    // unless the test shortens it. Six stars make the super form.
    static EcsSkillMo skill(const Family& family, int star) {
        return {.damage = 100,
            .typeId = int(family.type),
            .starLv = star,
            .supperLv = 6,
            .bullet_num = 1,
            .bullet_size = 2.5f,
            .bullet_speed = family.speed,
            .bullet_sustainTime = 3,
            .bullet_explodeRange = 2.5f,
            .bullet_damageTimes = 1,
            .coolTime = 100,
            .hitBoxDelay = 0.5f};
    }

    // Without the opponent's own walk: it stands where a test puts it.
    void bringOpponent(int hp = 100000) {
        // Speed 0 takes away the walk, and the many hit points let it outlive whatever a test does
        // to it.
        EcsPlayerProps rival = strong();
        rival.playerId = 1;
        rival.hp = rival.hpMax = hp;
        rival.speed = 0;
        props(rival);
        // stand() looks the opponent's entity up without a check, so it has to be in the world
        // when this returns.
        tick(2);
    }
    void stand(Vec3 place) { world.get<Transform>(world.entityWith<OpponentData>())->position = place; }
    void clear() {
        world.reset();
        forgetHero();
        world.create(MainCameraData{-4.5f, 4.5f, -10, 10});
        world.create(MapBorderData{-20, 20, 20, -20});
        world.create(HeroActorData{});
        // The same seed after each clear() makes a duel repeatable, which the comparison to the
        // bit depends on.
        world.one<Random>() = Random(7);
        // The hero's attributes live outside the world, so the reset has not touched them.
        playerAttribute = {};
        props(strong());
        tick(3);
        bringOpponent();
        // Comes last, so that nothing reported while the stage was set up counts as a wound.
        news.clear();
    }
    // The hero's, in their order.
    std::vector<int> wounds() {
        std::vector<int> all;
        // A wound of the hero reads like "hp -7", and the number starts at the fifth character.
        // One with " of " in it, like "hp -2500 of 1", belongs to somebody else and is left out.
        for (const std::string& line : news)
            if (line.starts_with("hp -") && line.find(" of ") == line.npos) all.push_back(std::stoi(line.substr(4)));
        return all;
    }
    int lost() {
        const auto all = wounds();
        return std::accumulate(all.begin(), all.end(), 0);
    }

    // The opponent stands there, and the hero knows it.
    void face(Vec3 place) {
        clear();
        stand(place);
        tick(5);
    }
    // A bullet that no skill casts, leaving three units to the right of the hero.
    template<class Bullet> Bullet& shoot(eSkillType type) {
        Bullet bullet{plainBulletOf(skill(of(type), 1), 0, 1)};
        // From x = 3 an angle of 180 degrees leads straight to the hero, and at speed 6 the way
        // takes half a second. The caller gets the bullet in the world and may still change it
        // before the next tick.
        bullet.createPos = {3, 0, 0};
        bullet.scale = 10;
        bullet.aim(180);
        return *world.get<Bullet>(world.create(bullet, parked({})));
    }
};

TEST_F(Duel, EverySkillOfTheOpponentWoundsTheHeroInBothForms) {
    for (const Family& family : all())
        for (const int star : {1, 6}) {
            SCOPED_TRACE(std::string(family.name) + ", star " + std::to_string(star));
            clear();
            stand(star < 6 ? family.common : family.super);
            family.learn(*this, skill(family, star));
            pass(5);
            // A super frost star does not burst, it melts twice, and a melt takes four tenths of
            // the damage: 40 of 100, so 80 in all. With a damage of 7 the same melt takes 2.
            const bool onlyMelts = family.type == eSkillType::ShuangDongXinXing && star == 6;
            EXPECT_GE(lost(), onlyMelts ? 80 : 100);
            EXPECT_EQ(playerAttribute.HP, 100) << "hit points are the stage's affair";
        }
}

TEST_F(Duel, EachFamilyWoundsInItsOwnWay) {
    using enum eSkillType;
    using Row = EcsSkillMo&;
    // Seven is the damage that the loop below gives to each row, so this is a number of full hits.
    const auto times = [](std::size_t count) { return std::vector(count, 7); };
    // The numbers follow from the row of skill(), whose size is 2.5 and whose bullets have one
    // hit. A cudgel reaches 2.5, hence 2.49 and 2.51 away; an aura reaches half of that, hence
    // 1.24 and 1.26. A cone of two stars wounds once itself, then each of its three shards twice:
    // 1 + 3 * 2 = 7. A cone of one star spends its four hits in pairs and wounds twice.
    const struct {
        const char* rule;
        eSkillType type;
        int star;
        float away; // to the right of the hero
        // In the order in which they come; an empty list means that the hero is missed.
        std::vector<int> wounds;
        // Turns the common row into the one the rule speaks of; by default the row stays as it is.
        void (*change)(Row) = [](Row) {};
    } cases[] = {
        {"a cone pays two hits for one", BingZhui, 1, 2, times(2), [](Row row) { row.bullet_damageTimes = 4; }},
        {"a risen cone breaks into three shards of two hits", BingZhui, 2, 2, times(7)},
        {"a cone of five stars does not break", BingZhui, 5, 2, times(4), [](Row row) { row.bullet_damageTimes = 4; }},
        {"lightning strikes once", ShanDian, 1, 9, {7}},
        {"super lightning twice", ShanDian, 6, 9, {7, 7}},
        {"a sword stays until its hits are used up", Feijian, 1, 4, times(5),
            [](Row row) { row.bullet_damageTimes = 5; }},
        {"a super sword breaks at once", Feijian, 6, 2, {7}, [](Row row) { row.bullet_damageTimes = 5; }},
        {"a cudgel wounds in each tick of its swing", JinGuBang, 1, 2.49f, times(2)},
        {"but not beyond its reach", JinGuBang, 1, 2.51f, {}},
        {"a super cudgel once, at any distance", JinGuBang, 6, 15, {7}},
        {"wheels circle at twice their size", FengHuoLun, 1, 5, times(3), [](Row row) { row.bullet_damageTimes = 3; }},
        {"and spare who stands inside", FengHuoLun, 1, 4, {}},
        {"a strong storm splits off a weak one", LiuShaManTian, 4, 0, {7, 7, 2, 7},
            [](Row row) { row.bullet_speed = 0, row.bullet_sustainTime = 1.9f; }},
        {"a super storm leaves sand", LiuShaManTian, 6, 3, times(10), [](Row row) { row.bullet_sustainTime = 0.5f; }},
        {"a sword of a volley flies as far as its size", NewQingYunJian, 1, 3.1f, {}},
        {"a super volley comes twice", NewQingYunJian, 6, 2, {7, 7}},
        {"palms all reach for the hero", MoZhang, 1, 8, times(3), [](Row row) { row.bullet_num = 3; }},
        {"of a fan of spears the outer ones pass", HuoJianQiang, 1, 8, {7}, [](Row row) { row.bullet_num = 3; }},
        {"unless they are close", HuoJianQiang, 1, 3, times(3), [](Row row) { row.bullet_num = 3; }},
        {"a super fan is wider", HuoJianQiang, 6, 3, {7}, [](Row row) { row.bullet_num = 3; }},
        {"a brick breaks at once", QingZhuan, 1, 0, {7}, [](Row row) { row.bullet_damageTimes = 5; }},
        {"one of four seals comes this way", QingZhuan, 6, 2, {7}, [](Row row) { row.bullet_num = 4; }},
        {"none of three", QingZhuan, 6, 2, {}, [](Row row) { row.bullet_num = 3; }},
        {"a star bursts, and melts weaker", ShuangDongXinXing, 1, 9, {7, 2}},
        {"a super star and its follower only melt, at the opponent", ShuangDongXinXing, 6, 2, {2, 2}},
        {"out of reach of a hero who keeps away", ShuangDongXinXing, 6, 3, {}},
        {"of later super stars only the followers reach it", ShuangDongXinXing, 6, 2, {2, 2, 2, 2, 2},
            [](Row row) { row.bullet_num = 4; }},
        {"an aura burns within half its size", ShenHuoZhao, 1, 1.24f, times(5),
            [](Row row) { row.bullet_sustainTime = 2.8f; }},
        {"and not beyond", ShenHuoZhao, 1, 1.26f, {}},
        {"a super aura within its range", ShenHuoZhao, 6, 2.99f, times(5),
            [](Row row) { row.bullet_explodeRange = 3, row.bullet_sustainTime = 2.8f; }},
        {"a pillar's fire burns at once and twice a second", YanHuoZhu, 1, 9, times(3),
            [](Row row) { row.bullet_sustainTime = 1.2f; }},
        {"four pillars fall around the hero", YanHuoZhu, 1, 9, {}, [](Row row) { row.bullet_num = 4; }},
        {"a blade turns back again and again", ZhanLongJue, 1, 2, times(3),
            [](Row row) { row.bullet_sustainTime = 5; }},
        {"but not in its last second", ZhanLongJue, 1, 2, {}, [](Row row) { row.bullet_sustainTime = 1; }},
    };
    for (const auto& [rule, type, star, away, expected, change] : cases) {
        face({away, 0, 0});
        EcsSkillMo row = skill(of(type), star);
        row.damage = 7;
        change(row);
        // The skill is cast in the next tick, so the place and the row have to be final by now.
        of(type).learn(*this, row);
        // Longer than the longest life given to a bullet above, which is 5 seconds, and far
        // shorter than the cool-down, so the wounds are those of one cast.
        pass(5.4f);
        EXPECT_EQ(wounds(), expected) << rule;
        // News about the opponent ends in its player number, so a match would be a wound of its
        // own.
        EXPECT_EQ(heard().find(" of 1"), std::string::npos) << rule << ": the opponent has hurt itself";
    }
}

TEST_F(Duel, ItsFrostConesAreItsOwnAndNotTheHeros) {
    const Family& cones = of(eSkillType::BingZhui);
    EcsSkillMo frost = skill(cones, 1), row = frost;
    SharedStaticTool::skillInfo[6013001] = frost;
    frost.damage = 7;
    // The hero's row keeps a damage of 100 and the mirrored one gets 7, so the size of a wound
    // tells which of the two was read.
    SharedStaticTool::skillInfo[mirrored(6013001)] = frost;
    // The skill itself casts no cone; what flies comes from the extra skill.
    row.bullet_num = 0;
    row.extraSkillId.set(1, 6013001);
    face({2, 0, 0});
    cones.learn(*this, row);
    pass(2);
    // One hit of the cone and two from each of three shards, although the row has one star, at
    // which a plain cone stays whole.
    EXPECT_EQ(wounds(), std::vector(7, 7)) << "a frost cone always breaks into shards";
}

TEST_F(Duel, ExtraFrostStarsComeByTheHerosTypeAndStars) {
    const Family& stars = of(eSkillType::ShuangDongXinXing);
    EcsSkillMo extra = skill(stars, 1), row = skill(stars, 6);
    extra.damage = 10;
    extra.bullet_ejectInterval = 0.5f;
    SharedStaticTool::skillInfo[mirrored(6117003)] = extra;
    // The extra star belongs to hero type 7 from three stars on.
    row.extraHeroId = 7;
    row.extraSkillId.set(3, 6117003);
    // The extra star bursts for 10 before the two melts of the super stars, 40 each, and melts for
    // 4 at the end. With two stars or another hero type it stays away, and from 3 units nothing
    // reaches the hero.
    for (const auto& [hero, star, away, expected] : {std::tuple{7, 3, 2.f, std::vector{10, 40, 40, 4}},
             {7, 2, 2.f, {40, 40}}, {1, 3, 2.f, {40, 40}}, {7, 3, 3.f, {}}}) {
        face({away, 0, 0});
        // Set after face(), because clear() inside it puts the attributes back to their defaults.
        playerAttribute.playerTypeID = hero;
        playerAttribute.starLV = star;
        stars.learn(*this, row);
        pass(5);
        EXPECT_EQ(wounds(), expected) << hero << ", star " << star << ", " << away << " away";
    }
}

TEST_F(Duel, ItsAuraStaysWhereItWasLitAndGrowsUntilASuperOneTakesItsPlace) {
    const Family& aura = of(eSkillType::ShenHuoZhao);
    EcsSkillMo row = skill(aura, 1);
    row.bullet_sustainTime = 9999;
    face({2, 0, 0});
    // A reference into the slot: the changes to size, stars and damage below reach an aura that is
    // already burning.
    EcsSkillMo& learnt = aura.learn(*this, row).skillData;
    // Gives the greatest wound of three quarters of a second, or nothing. The number of burns
    // would depend on the moment at which the count begins; their strength does not.
    const auto burns = [&] {
        tick(3);
        news.clear();
        pass(0.75f);
        return wounds().empty() ? std::vector<int>{} : std::vector{std::ranges::max(wounds())};
    };
    tick(3);
    // The aura was lit 2 away and reaches 1.25. Had it followed the opponent, it would burn the
    // hero now.
    stand({0, 0, 0});
    EXPECT_EQ(burns(), std::vector<int>{}) << "it has not come along";
    stand({9, 0, 0});
    // Half of 5 is 2.5, enough to cover the 2 units from where it was lit, while the opponent
    // itself is 9 away.
    learnt.bullet_size = 5;
    EXPECT_EQ(burns(), std::vector{100});
    stand({2, 0, 0});
    tick(2);
    learnt.starLv = 6;
    // The old aura would still burn for 100, so a greatest wound of 1 shows that it has gone.
    learnt.damage = 1;
    EXPECT_EQ(burns(), std::vector{1});
}

TEST_F(Duel, WheelsAndBladesSetOutFromTheOpponentOnAllSides) {
    const Vec3 opponent{0, 6, 0};
    for (const eSkillType type : {eSkillType::FengHuoLun, eSkillType::ZhanLongJue}) {
        face(opponent);
        EcsSkillMo row = skill(of(type), 1);
        row.bullet_num = 4;
        row.bullet_size = 0.5f;
        of(type).learn(*this, row);
        int seen = 0;
        for (int i = 0; i < 4; ++i) {
            tick();
            Vec3 sum;
            world.each<PlayerData>([&](const Triggers&, const Transform& place) {
                if (place.scale == 0) return;
                ++seen;
                // Bullets spread evenly around the opponent cancel each other out: four offsets a
                // quarter turn apart add up to nothing.
                sum += place.position - opponent;
            });
            EXPECT_LT(length(sum), 0.2f) << of(type).name << ", tick " << i;
        }
        // Without bullets the sum would be zero too and prove nothing. Eight sightings are all
        // four bullets in two of the four ticks.
        EXPECT_GE(seen, 8) << of(type).name;
    }
}

TEST_F(Duel, APalmThatIsLockedFollowsTheHero) {
    for (const bool isLocked : {false, true}) {
        clear();
        auto& palm = shoot<PvPMoZhangData>(eSkillType::MoZhang);
        // At this speed the three units take 1.5 seconds, so the hero has stepped aside long
        // before the palm arrives.
        palm.speed = 2;
        palm.isLockTarget = isLocked;
        tick(2);
        world.one<HeroActorData>().pos = {0, 1, 0};
        pass(3);
        EXPECT_EQ(lost(), isLocked ? 100 : 0);
    }
}

TEST_F(Duel, SwordsOfEveryKindWoundAndTellWhyTheyGo) {
    // The sink captures nothing, so it can only write to something static, which also stays valid
    // if a line is logged after this test.
    static std::string told;
    told.clear();
    // Keeps the text before the full-width comma, which is the reason, and drops the details after
    // it. A line without a comma is kept whole.
    setLogSink([](LogLevel, std::string_view line) { told += std::string(line.substr(0, line.find("，"))) + " "; });
    const eSkillType swords = eSkillType::NewQingYunJian;
    shoot<PvpNewQYJComponentData>(swords).scale = 1;
    // In 0.3 seconds it covers 1.8 of the 3 units, so its time ends before it reaches the hero.
    shoot<PvpNewQYJComponentData>(swords).liveTime = 0.3f;
    shoot<PvpNewQYJ2ComponentData>(swords).scale = 1;
    shoot<PvpNewQYJ2ComponentData>(swords);
    shoot<PvpNewQYJSuperComponentData>(swords);
    pass(1);
    EXPECT_EQ(lost(), 200);
    // The reasons in order: one out of range, one out of time, two with their hits used up. Those
    // two account for the 200.
    EXPECT_EQ(told, "子弹超出范围 子弹生存时间用尽 子弹伤害次数用尽 子弹伤害次数用尽 ");
}

TEST_F(Duel, ItsSkillsAreSpacedByTheirCoolDownAndRestWhileTheHeroIsDead) {
    for (const Family& family : all()) {
        if (family.type == eSkillType::ShenHuoZhao) continue; // it is lit once, without a cool-down
        SCOPED_TRACE(family.name);
        clear();
        EcsSkillMo row = skill(family, 1);
        row.coolTime = 2;
        const SkillSlot& slot = family.learn(*this, row);
        tick();
        EXPECT_EQ(slot.skillCD, 2) << "a new skill is cast at once";
        pass(0.5f);
        const float left = slot.skillCD;
        EXPECT_NEAR(left, 1.5f, 0.02f);
        playerAttribute.HP = 0;
        pass(3);
        // Compared exactly, since nothing at all may be taken off while the hero has no hit
        // points.
        EXPECT_EQ(slot.skillCD, left);
    }
}

TEST_F(Duel, TheSameChanceGivesTheSameDuelToTheBit) {
    const auto play = [&] {
        clear();
        for (const Family& family : all()) {
            // Gives five stars to even types and six to odd ones, so common and super forms fly
            // together.
            EcsSkillMo row = skill(family, 5 + int(family.type) % 2);
            row.coolTime = 1;
            row.bullet_num = 3;
            family.learn(*this, row);
        }
        pass(5);
        // The state of the random numbers comes first: one draw more or less shows there even when
        // no bullet has moved differently.
        std::vector<std::uint32_t> bits{world.one<Random>().state, std::uint32_t(lost())};
        world.each([&](const Transform& place) {
            // Compared as bits, so the smallest difference in rounding counts.
            bits.push_back(__builtin_bit_cast(std::uint32_t, place.position.x));
            bits.push_back(__builtin_bit_cast(std::uint32_t, place.rotation.z));
        });
        return bits;
    };
    const auto first = play();
    // Two empty worlds would be equal as well. Two entries are fixed and each place adds two, so
    // this asks for at least 50 places.
    EXPECT_GT(first.size(), 100u);
    EXPECT_EQ(first, play());
}

TEST_F(Duel, WhoStepsAsideIsMissed) {
    for (const eSkillType type : {eSkillType::BingZhui, eSkillType::ShanDian, eSkillType::HuoJianQiang,
             eSkillType::MoZhang, eSkillType::NewQingYunJian, eSkillType::ShuangDongXinXing}) {
        SCOPED_TRACE(of(type).name);
        clear();
        stand({2, 0, 0});
        EcsSkillMo row = skill(of(type), 1);
        row.bullet_size = 1;
        of(type).learn(*this, row);
        // By now the skill has been cast at the hero's old place, and the long cool-down keeps it
        // from being cast again at the new one.
        tick(2);
        world.one<HeroActorData>().pos = {0, 3, 0};
        pass(5);
        EXPECT_EQ(lost(), 0);
    }
}

TEST_F(Duel, ABulletThatStaysOnTheHeroWoundsItTwiceASecond) {
    clear();
    stand({0, 0, 0});
    const Family& storms = of(eSkillType::LiuShaManTian);
    EcsSkillMo row = skill(storms, 1);
    row.bullet_speed = 0;
    storms.learn(*this, row);
    pass(2.4f);
    // Four wounds of 100, although the row allows its bullet one hit: that number does not end a
    // storm. Its life of 3 seconds covers the whole time.
    EXPECT_EQ(lost(), 400);
}

TEST_F(Duel, TheHerosBlowsReachTheOpponentThroughTheStage) {
    clear();
    const Entity opponent = world.entityWith<OpponentData>();
    hit(opponent, 2500);
    tick(2);
    const std::string told = heard();
    EXPECT_NE(told.find("hp -2500 of 1; "), std::string::npos);
    EXPECT_EQ(told.find("exp"), std::string::npos) << "its wounds pay nothing";
    EXPECT_EQ(playerAttribute.HPMax, 100) << "its values are not the hero's";

    // Props with player number 1 are the opponent's. They must move its progress bar and leave the
    // hero's attributes alone.
    EcsPlayerProps half = strong();
    half.playerId = 1;
    half.hp = 50;
    props(half);
    tick(2);
    EXPECT_EQ(world.one<HPProgressData>().progress, 0.5);
    EXPECT_EQ(playerAttribute.HP, 100);

    half.hp = 0;
    props(half);
    tick(2);
    // It loses what makes it a target, but its entity stays in the world and shows its fall.
    EXPECT_FALSE(world.has<MonsterData>(opponent)) << "nobody aims at the fallen";
    EXPECT_EQ(world.get<RoleAnimationData>(opponent)->animationIndex, 1);
}

TEST_F(Duel, TheOpponentComesUpToTheHeroAndCastsFromThere) {
    clear();
    EcsPlayerProps rival = strong();
    rival.playerId = 1;
    // Replaces the props of bringOpponent(), whose speed is 0, so this time it walks.
    props(rival);
    const Entity hand = world.create(PvpBingZhuiMo{}, MirrorTag{}, Transform{});
    world.one<HeroActorData>().pos = {-6, 0, 0};
    pass(8);
    const Vec3 place = world.get<Transform>(world.entityWith<OpponentData>())->position;
    EXPECT_NEAR(distance(place, playerAttribute.pos), 1.4f, 0.1f);
    // Exactly equal, because a slot is carried along with the opponent and casts from its own
    // place.
    EXPECT_EQ(world.get<Transform>(hand)->position, place);
}
