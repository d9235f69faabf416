#include "battle/battle_fixture.h"

#include "battle/world/helper.h"

static std::string text(const sEcsSkillDamageInfo& info) {
    static constexpr const char* names[] = {"plain", "healing", "heavy", "holy", "instant"};
    const auto one = [](eDamageType type, int damage) {
        return std::string(names[int(type)]) + " " + std::to_string(damage);
    };
    return one(info.damageType, info.damage) + ", bosses " + one(info.bossDamageType, info.bossDamage);
}

// A state whose first draw is near the middle: 50 of 100 and 50 of 101.
static constexpr std::uint32_t middle = 0x80000000;

TEST_F(BattleTest, ARollIsInstantHolyHeavyOrPlain) {
    const auto roll = [](sPlayerAttribute hero, int damage, int typeId = 6012) {
        Random random;
        random.state = middle;
        return text(GeneralHelper::GetDamageInfo({.damage = damage, .typeId = typeId}, hero, random));
    };
    EXPECT_EQ(roll({}, 7), "plain 7, bosses plain 7");
    EXPECT_EQ(roll({.instantKillMonsterRate = 51}, 7), "instant 999999999, bosses plain 7");
    EXPECT_EQ(roll({.instantKillMonsterRate = 50}, 7), "plain 7, bosses plain 7");
    EXPECT_EQ(roll({.santHitRate = 0.51f}, 7), "holy 70, bosses holy 70");
    EXPECT_EQ(roll({.bigHitRate = 0.5f, .bigHitVal = 1.5f}, 7), "heavy 10, bosses heavy 10");
    EXPECT_EQ(roll({.instantKillMonsterRate = 100}, 7, 6003), "plain 7, bosses plain 7") << "some skills never roll";
    EXPECT_EQ(roll({.santHitRate = 1}, 300000000), "holy 2147483647, bosses holy 2147483647") << "never wraps round";
    EXPECT_EQ(roll({.bigHitRate = 1, .bigHitVal = 10}, 300000000), "heavy 2147483647, bosses heavy 2147483647");
}

TEST_F(BattleTest, ASumOfDamageIsShort) {
    for (const auto& [value, shown] : std::vector<std::pair<double, std::string>>{{0, "0"}, {9999, "9999"},
             {10000, "10K"}, {12345, "12.3K"}, {999999, "1000K"}, {1e6, "1M"}, {1.5e6, "1.5M"}, {2e9, "2B"},
             {2e12, "2T"}, {-35, "-35"}, {-100000, "-100000"}, {-3e6, "-3000000"}, {-1e300, "-1e+300"}})
        EXPECT_EQ(GeneralHelper::GetStringHurt(value), shown);
}

TEST_F(BattleTest, LayersOfAShieldTakeWholeHitsBeforeHitPointsGo) {
    const Entity shield = world.create();
    const Entity demon = monster({.hp = 100, .shieldLayers = 2, .shieldEntity = shield});
    hit(demon, 30);
    EXPECT_EQ(at(demon).shieldLayers, 1);
    hit(demon, 30);
    tick();
    EXPECT_FALSE(world.exists(shield));
    EXPECT_EQ(at(demon).hp, 100);
    hit(demon, 30);
    EXPECT_EQ(at(demon).hp, 70);
}

TEST_F(BattleTest, WhoIsBeingBornIsHitWhenItStands) {
    const Entity demon = monster({.hp = 100, .birthTime = 0.1f});
    hit(demon, 30);
    EXPECT_EQ(at(demon).hp, 100);
    world.get<MonsterData>(demon)->birthTime = 0;
    tick();
    EXPECT_EQ(at(demon).hp, 70);
}

TEST_F(BattleTest, TheHeroHurtsBigAndSmallOnesByItsOwnShares) {
    playerAttribute.mulDamageOnBoss = 0.5f;
    playerAttribute.mulDamageOnMonster = 1.2f;
    const Entity big = monster({.hp = 1000, .monsterType = MonsterKind::Big});
    const Entity small = monster({.hp = 1000});
    hit(big, 100);
    hit(small, 100);
    EXPECT_EQ(at(big).hp, 850);
    EXPECT_EQ(at(small).hp, 780);
    hit(small, 999999999);
    EXPECT_LT(at(small).hp, 0) << "an instant kill never heals";
}

TEST_F(BattleTest, AKillIsReportedOnceAndLeavesWhatTheMonsterCarried) {
    const Entity demon = monster({.monsterTypeID = 1001, .hp = 10, .DropId = int(eDroppedItemType::ExpGem2)});
    hit(demon, {.skillDamageInfo = {.damage = 10}, .skillType = eSkillType::BingZhui});
    hit(demon, 10);
    tick(3);
    EXPECT_EQ(heard(), "killed 1001 by 6012; ");
    EXPECT_EQ(items(), std::vector{int(eDroppedItemType::ExpGem2)});
    EXPECT_LT(at(demon).hp, 0);
    EXPECT_TRUE(world.has<MonsterDieData>(demon));
}

TEST_F(BattleTest, DuelsGiveExperienceAndTowersNoDrops) {
    BattleSharedData::GameMode = E_FightModel::PvP;
    hit(monster({.hp = 1, .DropId = 7}), {.skillDamageInfo = {.damage = 1}, .playerID = 1});
    tick(2);
    EXPECT_EQ(heard(), "exp 3 of 1; ");
    BattleSharedData::GameMode = E_FightModel::Tower;
    hit(monster({.monsterTypeID = 5, .hp = 1, .DropId = 7}), 1);
    tick(3);
    EXPECT_EQ(heard(), "killed 5 by 0; ");
    EXPECT_TRUE(items().empty());
}

TEST_F(BattleTest, AFirstFormIsHeldAtItsShareAndTheWorldBossNeverTires) {
    MonsterWaveUpdateSystem::bossBianHpPer = 0.3f;
    const Entity boss = monster({.hp = 350, .maxHP = 1000, .bossBianshen = 1, .monsterType = MonsterKind::Boss});
    hit(boss, 100);
    tick();
    EXPECT_EQ(heard(), "boss 300; ");
    BattleSharedData::GameMode = E_FightModel::WorldBoss;
    SkillHitSystem::skillHurt = 0;
    const Entity worldBoss = monster({.hp = 50, .monsterType = MonsterKind::Boss});
    for (int i = 0; i < 3; ++i) hit(worldBoss, 40);
    EXPECT_EQ(at(worldBoss).hp, 50);
    EXPECT_EQ(SkillHitSystem::skillHurt, 120);
}

TEST_F(BattleTest, AMonsterTakesEachBuffOnceAndBigOnesTakeNone) {
    SharedStaticTool::buffInfo[101] = {.id = 101,
        .actionType = E_BuffEffectType::moderate,
        .displayType = E_BuffDisplayType::frozen,
        .actionParam1 = 0.3f,
        .lifeTime = 2};
    const SkillHitData cold{.damageBuff = {101}, .skillDamageInfo = {.damage = 1, .bossDamage = 1}};
    const Entity small = monster({.hp = 100}), boss = monster({.hp = 100, .monsterType = MonsterKind::Boss});
    for (const Entity demon : {small, boss, small}) hit(demon, cold);
    tick();
    EXPECT_EQ(world.get<ModerateBuffData>(small)->valPercentage, 0.3f);
    EXPECT_TRUE(world.exists(world.get<ModerateBuffData>(small)->effectEntity));
    EXPECT_FALSE(world.has<ModerateBuffData>(boss));
    int effects = 0;
    world.each([&](const Family& family) { effects += family.parent == small; });
    EXPECT_EQ(effects, 1);
}

TEST_F(BattleTest, AHitBringsItsBuffByItsChance) {
    using enum E_BuffEffectType;
    const Entity bullet = world.create(Transform{});
    const auto afflicted = [&](E_BuffEffectType action, int chance, int monsterType = MonsterKind::Normal) {
        SharedStaticTool::buffInfo[101] = {.id = 101,
            .actionType = action,
            .actionParam1 = 0.25f,
            .actionParam2 = 3,
            .lifeTime = 2,
            .effectInterval = 1};
        const Entity demon = monster({.hp = 100, .monsterType = monsterType});
        world.one<Random>().state = middle;
        hit(demon, {.skillEntity = bullet, .damageBuff = {0, 101}, .damageBuffPer = {0, chance}, .buffScale = 2});
        tick();
        return demon;
    };
    const BleedBuffData* bleeding = world.get<BleedBuffData>(afflicted(bleed, 50));
    ASSERT_TRUE(bleeding);
    EXPECT_EQ(std::tuple(bleeding->liveTime, bleeding->intervalTime, bleeding->damagePercentage),
        std::tuple(2.0f, 1.0f, 0.25f));
    EXPECT_FALSE(world.has<BleedBuffData>(afflicted(bleed, 49)));
    EXPECT_FALSE(world.has<BleedBuffData>(afflicted(bleed, 100, MonsterKind::Runner)));

    const ImmovableBuffData* roots = world.get<ImmovableBuffData>(afflicted(fixation, 100, MonsterKind::Runner));
    ASSERT_TRUE(roots);
    EXPECT_EQ(roots->liveTime, 2);

    const AttractBuffData* pull = world.get<AttractBuffData>(afflicted(attract, 100));
    ASSERT_TRUE(pull);
    EXPECT_EQ(std::pair(pull->attractSpeed, pull->attractRange), std::pair(0.25f, 6.0f));
    EXPECT_TRUE(world.has<AttractTag>(bullet));
}

TEST_F(BattleTest, AKillHealsTheHeroByTheChanceOfItsBuff) {
    const struct {
        E_BuffTagetType target;
        int chance;
        bool heals;
    } cases[] = {{E_BuffTagetType::hero, 50, true}, {E_BuffTagetType::hero, 49, false},
        {E_BuffTagetType::hero, 0, false}, {E_BuffTagetType::monster, 100, false}};
    for (const auto& [target, chance, heals] : cases) {
        SharedStaticTool::buffInfo[101] = {.id = 101,
            .attachTarget = target,
            .actionType = E_BuffEffectType::regainHP,
            .actionParam1 = 0.25f,
            .actionParam2 = 100};
        world.one<Random>().state = middle;
        hit(monster({.monsterTypeID = 5, .hp = 1}),
            {.damageBuff = {101}, .damageBuffPer = {chance}, .skillDamageInfo = {.damage = 1}});
        tick();
        EXPECT_EQ(heard(), heals ? "killed 5 by 0; hp 25; " : "killed 5 by 0; ") << chance;
    }
}

TEST_F(BattleTest, InACrowdOnlySomeHitsAreShown) {
    tick(70); // the last second's are forgotten
    for (int i = 0; i < 400; ++i) world.next.add(monster({.hp = 100}), SkillHitData{.skillDamageInfo = {.damage = 1}});
    tick();
    std::size_t numbers = 0, effects = 0;
    world.next.play();
    numbers = world.find<Buffer<DamageTextDataRequest>>()->size();
    effects = world.find<Buffer<EffectCreateRequest>>()->size();
    EXPECT_EQ(numbers, 300u);
    EXPECT_EQ(effects, 5u);
}
