#include "battle/battle_fixture.h"
#include "battle/mirror/mirror.h"
#include "battle/mirror/opponent.h"

#include <algorithm>
#include <functional>

// A duel: the hero stands still, and somebody a little to its right casts at it.
class Duel : public BattleTest {
protected:
    struct Family {
        const char* name;
        eSkillType type;
        std::function<SkillSlot&(Duel&, const EcsSkillMo&)> learn;
        Vec3 common, super; // where the opponent stands so that such bullets come by the hero
        float speed = 6;
    };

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
                Slot slot;
                slot.playerId = 1;
                slot.skillData = skill;
                return *duel.world.get<Slot>(duel.world.create(slot, MirrorTag{}, Transform{}));
            },
            common, super, speed};
    }

    static const std::vector<Family>& all() {
        using enum eSkillType;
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
    static const Family& of(eSkillType type) { return *std::ranges::find(all(), type, &Family::type); }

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
        EcsPlayerProps rival = strong();
        rival.playerId = 1;
        rival.hp = rival.hpMax = hp;
        rival.speed = 0;
        props(rival);
        tick(2);
    }
    void stand(Vec3 place) { world.get<Transform>(world.entityWith<OpponentData>())->position = place; }
    void clear() {
        world.reset();
        forgetHero();
        world.create(MainCameraData{-4.5f, 4.5f, -10, 10});
        world.create(MapBorderData{-20, 20, 20, -20});
        world.create(HeroActorData{});
        world.one<Random>() = Random(7);
        playerAttribute = {};
        props(strong());
        tick(3);
        bringOpponent();
        news.clear();
    }
    int lost() {
        int sum = 0;
        for (const std::string& line : news)
            if (line.starts_with("hp -") && line.find(" of ") == line.npos) sum += std::stoi(line.substr(4));
        return sum;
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
            EXPECT_GE(lost(), 100);
            EXPECT_EQ(playerAttribute.HP, 100) << "hit points are the stage's affair";
        }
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
        EXPECT_EQ(slot.skillCD, left);
    }
}

TEST_F(Duel, TheSameChanceGivesTheSameDuelToTheBit) {
    const auto play = [&] {
        clear();
        for (const Family& family : all()) {
            EcsSkillMo row = skill(family, 5 + int(family.type) % 2);
            row.coolTime = 1;
            row.bullet_num = 3;
            family.learn(*this, row);
        }
        pass(5);
        std::vector<std::uint32_t> bits{world.one<Random>().state, std::uint32_t(lost())};
        world.each([&](const Transform& place) {
            bits.push_back(__builtin_bit_cast(std::uint32_t, place.position.x));
            bits.push_back(__builtin_bit_cast(std::uint32_t, place.rotation.z));
        });
        return bits;
    };
    const auto first = play();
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
    EXPECT_EQ(lost(), 400);
}

TEST_F(Duel, TheHerosBlowsReachTheOpponentThroughTheStage) {
    clear();
    const Entity opponent = world.entityWith<OpponentData>();
    hit(opponent, 2500);
    tick(2);
    const std::string told = heard();
    EXPECT_NE(told.find("hp -2500 of 1; "), std::string::npos);
    EXPECT_NE(told.find("exp 6; "), std::string::npos) << "3 for each hundredth of its hit points";
    EXPECT_EQ(playerAttribute.HPMax, 100) << "its values are not the hero's";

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
    EXPECT_FALSE(world.has<MonsterData>(opponent)) << "nobody aims at the fallen";
    EXPECT_EQ(world.get<RoleAnimationData>(opponent)->animationIndex, 1);
}

TEST_F(Duel, TheOpponentComesUpToTheHeroAndCastsFromThere) {
    clear();
    EcsPlayerProps rival = strong();
    rival.playerId = 1;
    props(rival);
    const Entity hand = world.create(PvpBingZhuiMo{}, MirrorTag{}, Transform{});
    world.one<HeroActorData>().pos = {-6, 0, 0};
    pass(8);
    const Vec3 place = world.get<Transform>(world.entityWith<OpponentData>())->position;
    EXPECT_NEAR(distance(place, playerAttribute.pos), 1.4f, 0.1f);
    EXPECT_EQ(world.get<Transform>(hand)->position, place);
}
