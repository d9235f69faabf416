/*
 * Checks how a pet follows its hero, is struck down and revived, and casts its skills. The fixture
 * loads one motionless monster with a huge store of hit points, so damage can be read as what the
 * monsters have lost. A pet and its skills are brought in as plain request entities, and a short
 * pause lets the systems turn them into working ones. The cool-down of the skills and the hero's
 * invincibility are static, so they outlive a world and the tests have to reset them.
 */
#include "battle/pets/pet.h"

#include "battle/monsters_fixture.h"
#include "battle/pets/pet_skills.h"
#include "battle/world/templates.h"

#include <algorithm>

// A hero with a pet, among monsters that stand still and hardly ever die.
class PetTest : public MonstersTest {
protected:
    static constexpr int still = 1001;
    // It has to fit into an int, because the row takes it as one; the sums over many monsters are
    // 64 bits wide.
    static constexpr std::int64_t health = 1000000000;

    PetTest() {
        sm_monster row = monster(still);
        row.speed = 0;
        row.hp = int(health);
        // Without this, blows could push the monsters out of the places where a test has put them.
        row.repulse_distance = 0;
        fight(row);
        bringPet();
    }

    void bringPet() {
        // A cool-down left over from an earlier world would hold up the first cast here.
        PetSkillCreateSystem::skillCD = 0;
        world.create(EcsPet{.data = {.type = 101, .hp = 100, .hpMax = 100}});
        pass(0.04f);
    }
    PetData& pet() { return world.one<PetData>(); }
    Vec3 petPlace() { return world.get<Transform>(world.entityWith<PetData>())->position; }
    // Each call adds one more skill and replaces none. With the default cool-down of 100 seconds a
    // skill is cast just once in a short test.
    void teach(int typeId, int bullets = 1, float coolTime = 100) {
        world.create(EcsPetSkill{.damage = 100,
            .typeId = typeId,
            .bullet_num = bullets,
            .bullet_size = 1,
            .bullet_speed = 8,
            .bullet_sustainTime = 3,
            .bullet_explodeRange = 2,
            .coolTime = coolTime,
            .hitBoxDelay = 0.5f});
    }
    std::int64_t allLost() {
        std::int64_t all = 0;
        // Only monsters that still exist are counted; the loss of a destroyed one vanishes from
        // the sum.
        world.each([&](const MonsterData& monster) { all += health - monster.hp; });
        return all;
    }
};

TEST_F(PetTest, ItFollowsTheHeroAndRunsAboutWhileThatStands) {
    world.one<HeroActorData>().pos = {6, 0, 0};
    pass(1);
    EXPECT_EQ(pet().state, ePetState::Follow);
    pass(2);
    EXPECT_LT(distance(petPlace(), playerAttribute.pos), 2.1f);
    float farthest = 0, walked = 0;
    for (int i = 0; i < 600; ++i) {
        const Vec3 before = petPlace();
        tick();
        // The steps are added up one by one, because a pet that runs to and fro may end where it
        // began.
        walked += distance(before, petPlace());
        farthest = std::max(farthest, distance(petPlace(), playerAttribute.pos));
    }
    EXPECT_GT(walked, 1);
    EXPECT_LT(farthest, 2.3f);
}

TEST_F(PetTest, ABodyStrikesItDownAndTheHeroBringsItBack) {
    const Entity monster = bring(still, petPlace());
    // Two blows of 60 are needed for the 100 hit points, so the pet has to survive the first.
    data(monster).damage = 60;
    for (int i = 0; i < 300 && pet().state != ePetState::Die; ++i) {
        // The pet moves, so the monster is put on it again before every tick. Its place is kept in
        // two components, and both have to agree.
        data(monster).pos = world.get<Transform>(monster)->position = petPlace();
        tick();
    }
    ASSERT_EQ(pet().state, ePetState::Die);
    // Without the monster gone, it could strike again as soon as the pet gets up.
    world.destroy(monster);
    const Vec3 place = petPlace();
    world.one<HeroActorData>().pos = place + Vec3{5, 0, 0};
    pass(4);
    EXPECT_EQ(pet().state, ePetState::Die) << "the hero is too far away";
    EXPECT_EQ(petPlace(), place);
    world.one<HeroActorData>().pos = place;
    // Coming back takes about three seconds with the hero close by: at 2.9 the pet still lies
    // there, at 3.2 it is up with full hit points.
    pass(2.9f);
    EXPECT_EQ(pet().state, ePetState::Die);
    pass(0.3f);
    EXPECT_NE(pet().state, ePetState::Die);
    EXPECT_EQ(pet().data.hp, 100);
}

TEST_F(PetTest, BulletsHurtItWhileTheyHaveHitsLeft) {
    const struct {
        int hits;
        bool vanishes;
        int hpAfter;
    } shots[] = {{1, true, 60}, {0, true, 60}, {5, false, 20}, {1, true, -20}};
    // The flag is static and has to be cleared at the end, or the hero of later tests would keep
    // it.
    BattleSharedData::wudi = true; // the hero beside it takes none of them
    for (const auto& [hits, vanishes, hpAfter] : shots) {
        EXPECT_NE(pet().state, ePetState::Die);
        // The hit points go 100, 60, 60, 20, -20. A bullet with no hits left disappears without
        // harm, and one with five stays but strikes the pet only once. The last blow shows that
        // the value is not held at zero.
        MonsterBulletData shot{.liveTime = 9, .bMove = true, .damage = 40, .Immovable = true, .attackCount = hits};
        if (vanishes) shot.ecsMonsterSkill.bullet_hitType = EF_BulletHitType::Dispear;
        const Entity bullet = world.make(GeneralHelper::GetSkillEntity(0), Transform{petPlace()}, shot);
        pass(0.1f);
        EXPECT_EQ(pet().data.hp, hpAfter) << hits;
        EXPECT_NE(world.exists(bullet), vanishes) << hits;
    }
    BattleSharedData::wudi = false;
    EXPECT_EQ(pet().state, ePetState::Die);
}

TEST_F(PetTest, EachOfItsSkillsHurtsMonsters) {
    const std::pair<int, const char*> skills[] = {{10101, "lotus"}, {10102, "icicles"}, {10103, "growl"},
        {10201, "whirlwind"}, {10202, "roar"}, {10203, "peach"}, {10301, "hole"}, {10302, "venom"},
        {10303, "somersault"}, {90101, "seal"}, {90201, "spikes"}, {90301, "leaf"}};
    for (const auto& [type, name] : skills) {
        SCOPED_TRACE(name);
        // Each skill gets a fresh world, so monsters, bullets and losses of the one before can't
        // enter its sum.
        enter();
        bringPet();
        // The monsters stand in a ring at distances of 0.6, 1.1, 1.6 and 2.1, so both close and
        // wider skills find someone.
        for (int i = 0; i < 24; ++i) bring(still, direction(float(i) * 15) * (0.6f + 0.5f * float(i % 4)));
        pass(0.1f);
        PetSkillCreateSystem::skillCD = 0;
        teach(type, 3);
        pass(5);
        EXPECT_GE(allLost(), 100);
        EXPECT_EQ(allLost() % 100, 0) << "its damage is never rolled";
    }
}

TEST_F(PetTest, ItsSkillsShareOneCoolDownThatRestsWhileItLiesThere) {
    bring(still, {4, 0, 0});
    teach(10201, 1, 4);
    teach(10303, 1, 4);
    int casts = 0;
    float before = 0;
    for (int i = 0; i < 480; ++i) {
        tick();
        // Between casts the cool-down can only fall, so a rise marks a cast. Two skills of 4
        // seconds share it as 4 / 2 = 2 seconds, which makes four casts in the 8 seconds of 480
        // ticks.
        casts += PetSkillCreateSystem::skillCD > before;
        before = PetSkillCreateSystem::skillCD;
    }
    EXPECT_EQ(casts, 4) << "every two seconds";
    pet().state = ePetState::Die;
    // The hero goes out of reach, or he would revive the pet during the pause.
    world.one<HeroActorData>().pos = {9, 9, 0};
    pass(0.04f);
    before = PetSkillCreateSystem::skillCD;
    pass(1);
    EXPECT_EQ(PetSkillCreateSystem::skillCD, before);
}

TEST_F(PetTest, ItsHoleStaysWithItAndClosesWhileItLiesThere) {
    bring(still, petPlace() + Vec3{0.5f, 0, 0});
    pass(0.2f);
    teach(10301);
    pass(0.3f);
    const Entity hole = world.entityWith<PetSkillHeiDongData>();
    EXPECT_EQ(world.get<Transform>(hole)->position, pet().pos);
    pet().state = ePetState::Die;
    world.one<HeroActorData>().pos = {9, 9, 0};
    pass(0.04f);
    // The time left is read after the pet has fallen. It has to be the same a second later,
    // because a closed hole is paused and not used up.
    const float left = world.get<PetSkillHeiDongData>(hole)->liveTime;
    pass(1);
    EXPECT_EQ(world.get<Transform>(hole)->scale, 0);
    EXPECT_EQ(world.get<PetSkillHeiDongData>(hole)->liveTime, left);
}

TEST_F(PetTest, AKnifeGoesThroughMonstersFromItsSixthLevelOn) {
    for (const auto& [level, lost] : {std::pair(5, 100), {6, 200}}) {
        enter();
        bringPet();
        for (const float away : {2.0f, 4.0f}) bring(still, pet().pos + Vec3{0, -away, 0});
        // The skill is cast directly, outside the schedule, with a step of no length.
        Step step{world, world.next, world.afterSimulation, 0, world.time};
        CreateTestSkill(
            step, {.damage = 100, .bullet_num = 1, .bullet_size = 1, .bullet_speed = 8, .bullet_sustainTime = 3}, 270);
        // Playing the recorded commands at once creates the knife, so that its level can be set
        // before it moves.
        world.next.play();
        world.one<FeiDaoData>().skillLV = level;
        // At speed 8 it passes both monsters, at 2 and at 4. Level 5 stops at the first for 100,
        // level 6 hurts both for 200.
        pass(1);
        EXPECT_EQ(allLost(), lost) << level;
    }
}

TEST_F(PetTest, WhirlwindLeafAndSealStandUprightWhereverTheyAreAimed) {
    bring(still, petPlace() + Vec3{0, -4, 0});
    // The second argument only carries its type, from which the template parameter is deduced; its
    // value is not used.
    const auto turnOf = [&]<class Bullet>(int type, Bullet) {
        PetSkillCreateSystem::skillCD = 0;
        teach(type);
        pass(0.1f);
        // The skill is removed so that the next call casts the new one and not this one again.
        world.destroy(world.entityWith<EcsPetSkill>());
        return world.get<Transform>(world.entityWith<Bullet>())->rotation.z;
    };
    EXPECT_EQ(turnOf(10201, PetSkillXuanFengData{}), 0);
    EXPECT_EQ(turnOf(90301, PetSkillCXBYData{}), 0);
    EXPECT_EQ(turnOf(90101, PetSkillFGJSData{}), 0);
    // The last skill is the counterpart: it turns towards the monster, which shows that there was
    // something to aim at.
    EXPECT_NE(turnOf(10303, PetSkillLYCJData{}), 0);
}
