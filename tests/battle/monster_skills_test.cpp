/*
 * Lets a monster cast one row of the skill table in the running battle and checks at chosen
 * moments what has become of it. cast() writes the tables, starts the fight and brings the caster;
 * pass() moves time on; then bullets, places and reports are counted. The moments hang together: a
 * volley leaves about half a second after the cast begins, so most checks lie just before or after
 * that. Some tests skip the caster and put a bullet or a fire into the world themselves.
 */
#include "battle/monsters_fixture.h"
#include "battle/world/monsters/monster_acts.h"
#include "battle/world/templates.h"
#include "core/formats/compress.h"
#include "engine/files/read_whole.h"
#include "support/test_day.h"

// What monsters cast. The caster stands at (3, 0) unless it moves itself; the hero in the middle.
class MonsterSkills : public MonstersTest {
protected:
    // The range of 20 covers the 3 units to the hero, so the monster casts instead of walking up,
    // and its hit points keep it alive. Further rows are those the skill refers to, such as its
    // sub-skill.
    template<class... Rows> Entity cast(sm_monster_Skill skill, Rows... others) {
        sm_monster caster = monster(1);
        caster.skill = std::to_string(skill.skillId);
        caster.atkRange = 20;
        caster.hp = 100'000;
        fight(caster, skill, others...);
        return bring(1, {3, 0, 0});
    }
    std::vector<float> anglesOfBullets() {
        std::vector<float> angles;
        world.each([&](const MonsterBulletData& bullet) { angles.push_back(bullet.angle); });
        return angles;
    }
};

TEST_F(MonsterSkills, AFanHasAnOddNumberOfBulletsThatLeaveOneByOne) {
    sm_monster_Skill skill = fan(10, 4);
    skill.bullet_ejectAngle = 15;
    skill.bullet_ejectInterval = 0.1f;
    cast(skill);
    pass(0.4);
    EXPECT_EQ(count<MonsterBulletData>(), 0) << "the first volley takes its time";
    pass(0.15);
    const std::vector<float> angles = anglesOfBullets();
    ASSERT_EQ(angles.size(), 5u);
    // Four bullets were asked for and five come, so that one flies straight at the hero. At 15
    // degrees apart around 90 they point to 60, 75, 90, 105 and 120.
    for (int i = 0; i < 5; ++i) EXPECT_NEAR(angles[i], 90 + 15 * (i - 2), 0.5f);
    int seen = 0;
    pass(0.15);
    // All five exist from the start, but those whose turn has not come wait far behind the stage,
    // at a z of -50 or less.
    world.each([&](const MonsterBulletData&, const Transform& place) { seen += place.position.z > -50; });
    EXPECT_EQ(seen, 2);
}

TEST_F(MonsterSkills, VolleysAreCastThenItWalksWhileTheSkillCoolsDown) {
    sm_monster_Skill skill = fan(10);
    skill.waves = 3;
    skill.bullet_sustainTime = 20;
    // Bullets that hardly move and live for 20 seconds stay countable, so their number is the
    // number of volleys so far.
    skill.bullet_speed = 0.01f;
    skill.coolTime = 1.5f;
    const Entity caster = cast(skill);
    // With half a second between them the volleys leave at about 0.5, 1 and 1.5. Then come 1.5
    // seconds of cool-down and half a second of preparation, so the fourth is due at about 3.5,
    // between the checks at 3.4 and 3.7.
    pass(1.9);
    EXPECT_EQ(count<MonsterBulletData>(), 3);
    const float stood = placeOf(caster).x;
    EXPECT_NEAR(stood, 3, 0.05f);
    pass(1.5);
    EXPECT_EQ(count<MonsterBulletData>(), 3);
    EXPECT_LT(placeOf(caster).x, stood - 1);
    pass(0.3);
    EXPECT_EQ(count<MonsterBulletData>(), 4);
}

TEST_F(MonsterSkills, WhoIsRootedStandsStillWhateverItCasts) {
    for (const int kind : {SkillKind::BulletFan, SkillKind::Charge, SkillKind::JumpAttack}) {
        sm_monster_Skill skill = fan(10);
        skill.skillType = kind;
        skill.warning_show = skill.bullet_canTrack = 1;
        skill.bullet_size = skill.bullet_speed = 2;
        const Entity caster = cast(skill);
        pass(0.1);
        // The root comes when the cast has already begun, so it has to hold a charge or a jump
        // that is under way.
        world.add(caster, ImmovableBuffData{.liveTime = 5});
        pass(4.9);
        EXPECT_NEAR(distance(placeOf(caster), {3, 0, 0}), 0, 0.01f) << kind;
        // The root has run out after 5 seconds. Without this check a caster that never moves would
        // pass as well.
        pass(2);
        EXPECT_GT(distance(placeOf(caster), {3, 0, 0}), 0.3f) << kind;
    }
}

TEST_F(MonsterSkills, ACasterThatIsShovedFiresFromWhereItStandsNow) {
    const Entity caster = cast(fan(10));
    pass(0.3);
    // Moves the entity between the start of the cast and its volley. The monster's data holds a
    // place of its own, which has to follow.
    world.get<Transform>(caster)->position = {3, 4, 0};
    pass(0.1);
    EXPECT_NEAR(data(caster).pos.y, 4, 0.01f) << "there the hero aims, and there it drops what it carries";
    pass(0.2);
    EXPECT_NEAR(distance(placeOf(world.entityWith<MonsterBulletData>()), {3, 4, 0}), 0, 0.2f);
}

TEST_F(MonsterSkills, ABulletFliesToTheHeroHurtsItOnceAndIsGone) {
    cast(fan(10));
    pass(0.55 + 0.5);
    float x = 0;
    world.each([&](const MonsterBulletData&, const Transform& place) { x = place.position.x; });
    EXPECT_NEAR(x, 3 - 1.5f, 0.15f) << "three units a second";
    // In 1.3 seconds it would fly 3.9 units, more than the 3 to the hero, so it must have hit. The
    // attack of 10 at a rate of 1 makes the 10 hit points.
    pass(0.8);
    EXPECT_EQ(countReports(eBattleEventType::Hp), 1);
    EXPECT_EQ(reports.back().val, -10);
    EXPECT_EQ(count<MonsterBulletData>(), 0);
}

TEST_F(MonsterSkills, BulletsTrackReboundAndTurnAsTheTableSays) {
    // Flies a single bullet without a caster, in a new fight, and returns a copy of its place,
    // which stays good when the next flight begins.
    const auto fly = [&](auto change, Vec3 pos, float angle, double seconds) {
        fight(monster(1));
        MonsterBulletData bullet{.liveTime = 30, .pos = pos, .attackCount = 1};
        bullet.ecsMonsterSkill.bullet_speed = 1;
        bullet.moveDir = direction(angle);
        change(bullet);
        const Entity made = world.make(GeneralHelper::GetSkillEntity(11001), bullet, Transform{pos});
        pass(seconds);
        return *world.get<Transform>(made);
    };
    const auto straight = [](MonsterBulletData&) {};
    const auto tracks = [](MonsterBulletData& bullet) { bullet.ecsMonsterSkill.bullet_canTrack = 1; };
    const auto rebounds = [](MonsterBulletData& bullet) {
        bullet.ecsMonsterSkill.bullet_hitType = EF_BulletHitType::ReboundOnEdge;
    };
    EXPECT_NEAR(fly(straight, {4, 3, 0}, 0, 1).position.x, 7, 0.1f) << "it leaves the screen";
    // The camera ends at 4.5. Of the 3 units flown in a second, half a unit leads to the edge and
    // 2.5 back again, to x = 2.
    EXPECT_NEAR(fly(rebounds, {4, 3, 0}, 0, 1).position.x, 2, 0.15f);
    // It starts upwards and yet covers 1.5 units to the left in half a second, so it turns to the
    // hero at once.
    const Transform tracking = fly(tracks, {4, 0, 0}, 90, 0.5);
    EXPECT_NEAR(tracking.position.x, 2.5f, 0.1f);
    EXPECT_NEAR(tracking.rotation.up().x, -1, 0.01f) << "its tip points at the hero";
}

TEST_F(MonsterSkills, AVanishingCasterLeavesAfterOneVolleyWithoutAKill) {
    sm_monster caster = monster(5, MonsterKind::Caster);
    caster.skill = "10";
    caster.atkRange = 5;
    sm_monster_Skill skill = fan(10, 3);
    // Four volleys are in the table, but this kind leaves after the first, so three bullets remain
    // and not twelve.
    skill.waves = 4;
    fight(caster, skill);
    bring(5, {3, 0, 0});
    pass(0.7);
    EXPECT_EQ(count(5), 0);
    EXPECT_EQ(count<MonsterBulletData>(), 3);
    EXPECT_TRUE(kills.empty());
}

TEST_F(MonsterSkills, AChargeGoesWhereTheHeroStandsWhenItsWarningEnds) {
    sm_monster_Skill charge = fan(20);
    charge.skillType = 2;
    charge.bullet_size = 10;
    charge.bullet_speed = 5;
    charge.warning_show = 1;
    charge.subSkill = 21;
    charge.coolTime = 20;
    sm_monster_Skill ring = fan(21, 3);
    ring.waves = 2;
    ring.bullet_sustainTime = 30;
    const Entity caster = cast(charge, ring);
    pass(0.6);
    EXPECT_EQ(count<WarningData>(), 1);
    // The hero moves from the left of the caster to above it while the warning still shows. A
    // charge that kept its first aim would go left and change x.
    world.one<HeroActorData>().pos = {3, 9, 0};
    pass(0.5);
    // The fence is static and not part of the world; enter() switches it off for the next fight.
    // Its upper edge at 4 lies between the caster and the hero at 9.
    BossFenceSystem::FenceInfo = {true, -7, 7, -7, 4};
    pass(0.5);
    EXPECT_NEAR(placeOf(caster).x, 3, 0.1f);
    EXPECT_GT(placeOf(caster).y, 2);
    pass(0.8);
    // Two volleys of three from the sub-skill, whose bullets live long enough to be counted
    // together.
    EXPECT_EQ(count<MonsterBulletData>(), 6) << "it fires on its way";
    EXPECT_NEAR(placeOf(caster).y, 4, 0.2f) << "the fence stops it";
    pass(0.2);
    EXPECT_FALSE(data(caster).skilling);
}

TEST_F(MonsterSkills, AJumpIsOutOfReachAndLandsWithABlastOnItsMark) {
    sm_monster_Skill jump = fan(30);
    jump.skillType = 3;
    jump.warning_show = jump.bullet_canTrack = 1;
    jump.warning_size = 2;
    jump.subSkill = 31;
    jump.coolTime = 20;
    sm_monster_Skill blast = fan(31);
    blast.skillType = 7;
    blast.bullet_res = 11020;
    blast.bullet_explodeRange = 2;
    blast.atkRate = 3;
    const Entity caster = cast(jump, blast);
    // A copy, because the jump changes the body itself and the old mask is needed to see that it
    // comes back.
    const Body before = *world.get<Body>(caster);
    pass(1);
    EXPECT_GT(placeOf(caster).y, 1);
    EXPECT_GT(world.get<Transform>(caster)->scale, 1.2f);
    EXPECT_EQ(world.get<Body>(caster)->collidesWith, 0u);
    pass(0.9);
    EXPECT_EQ(world.get<Body>(caster)->collidesWith, before.collidesWith);
    pass(0.3);
    EXPECT_LT(length(placeOf(caster)), 1.2f);
    pass(0.3);
    // Searched for among all reports, since the landing monster may hurt the hero in other ways
    // too. An attack of 10 at a rate of 3 makes the 30.
    EXPECT_NE(std::find_if(reports.begin(), reports.end(), [](const Report& report) { return report.val == -30; }),
        reports.end());
}

TEST_F(MonsterSkills, LightningWarnsASecondAndMissesWhoHasMoved) {
    sm_monster_Skill lightning = fan(40, 1);
    lightning.skillType = 8;
    lightning.bullet_canTrack = 1;
    lightning.bullet_res = 11021;
    lightning.bullet_size = lightning.warning_size = 1;
    lightning.bullet_sustainTime = 0.5f;
    lightning.coolTime = 20;
    cast(lightning);
    // Half a second of preparation and one of warning put the strike at about 1.5, between the
    // checks at 1.4 and 1.7.
    pass(1.4);
    EXPECT_EQ(countReports(eBattleEventType::Hp), 0);
    pass(0.3);
    EXPECT_EQ(countReports(eBattleEventType::Hp), 1);

    reports.clear();
    cast(lightning);
    pass(1);
    // The mark is already on the ground at this moment and stays where it is.
    world.one<HeroActorData>().pos = {-4, 0, 0};
    pass(1);
    EXPECT_EQ(countReports(eBattleEventType::Hp), 0);
}

TEST_F(MonsterSkills, LightningOfTheSampleGameFillsItsMark) {
    GameConfigData::InitMsgp(CompressUtil::GZipDecode(Files::readWhole(testGameFile()).value()));
    for (const sm_monster_Skill& row : GameConfigData::Ins().Monster_Skill()) {
        if (row.skillType != 8) continue;
        // What strikes is the body of the bullet's template scaled by the row, while the player
        // sees a mark of warning_size. The two come from different tables and must agree, or the
        // mark would mislead.
        const float reach = world.get<Body>(GeneralHelper::GetSkillEntity(row.bullet_res))->size.x * row.bullet_size;
        EXPECT_NEAR(reach, row.warning_size, 0.35f) << row.skillId << ", to the hero's own reach";
    }
}

TEST_F(MonsterSkills, AThrownBombRestsAndBurstsAsItsSubSkillSays) {
    struct {
        const char* name;
        int type, bullets;
        std::int64_t hurt;
    } const cases[] = {{"ring", 1, 3, 0}, {"shock", 6, 0, -15}, {"blast", 7, 1, -15}, {"nothing", 0, 0, 0}};
    for (const auto& [name, type, bullets, hurt] : cases) {
        sm_monster_Skill bomb = fan(50);
        bomb.skillType = 5;
        bomb.bullet_speed = 60;           // faster than what it needs to stop in one tick
        bomb.bullet_sustainTime = 0.035f; // it comes to rest 0.9 beside the hero
        bomb.coolTime = 20;
        bomb.subSkill = 51;
        sm_monster_Skill burst = fan(51, 3);
        burst.skillType = type;
        if (type == 7) burst.bullet_res = 11020;
        burst.atkRate = 1.5f;
        // Just covers the 0.9 between the resting bomb and the hero. The damage is 10 * 1.5 = 15.
        burst.bullet_explodeRange = 1;
        // Keeps the bullets of the ring from reaching the hero in time, so that case hurts nobody.
        burst.bullet_speed = 0.01f;
        reports.clear();
        cast(bomb, burst);
        pass(0.7);
        EXPECT_EQ(count<MonsterSkillData_DelayBullet>(), 0) << name;
        EXPECT_EQ(count<MonsterBulletData>(), bullets) << name;
        // Stops here on a wrong number, because the last report is read next and there must be
        // one.
        ASSERT_EQ(countReports(eBattleEventType::Hp), hurt ? 1 : 0) << name;
        if (hurt) {
            EXPECT_EQ(reports.back().val, hurt) << name;
        }
    }
}

TEST_F(MonsterSkills, TheEndOfABossClearsWhatIsInTheAir) {
    cast(fan(10, 3));
    pass(0.6);
    ASSERT_EQ(count<MonsterBulletData>(), 3);
    // The tag is an order to the systems and has to disappear along with the bullets, or it would
    // clear later ones too.
    world.create(DestroyBulletTag{});
    pass(0.05);
    EXPECT_EQ(count<MonsterBulletData>() + count<DestroyBulletTag>(), 0);
}

TEST_F(MonsterSkills, FireFallsFromTheSkyOnceAndBurnsOn) {
    fight(monster(1));
    // For half a second it falls and does nothing, then it hurts by 20 * 1.5 = 30 and burns for
    // another half.
    MonsterTianHuoData fire{.liveTime = 0.5f, .delayTime = 0.5f, .damage = 20, .explodeRange = 1};
    fire.ecsMonsterSkill = {.atkRate = 1.5f, .bullet_res = 11020, .bullet_damageTimes = 1};
    const Entity made = world.create(fire, Transform{});
    pass(0.4);
    EXPECT_EQ(count<MonsterBulletData>(), 0);
    pass(0.3);
    ASSERT_EQ(countReports(eBattleEventType::Hp), 1);
    EXPECT_EQ(reports.back().val, -30);
    // Marked for removal but still there: the hit is over while the fire goes on burning, until
    // its time is up.
    EXPECT_TRUE(world.has<WaitDestroyTag>(made));
    pass(0.5);
    EXPECT_FALSE(world.exists(made));
}
