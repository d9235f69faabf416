#include "battle/battle_fixture.h"

#include "battle/world/damage_numbers.h"
#include "battle/world/field/battlefield.h"
#include "battle/world/field/map.h"
#include "config/rows/gates.h"
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "shell/resources/bundle.h"

#include <filesystem>
#include <set>

// The scene around the battle world: what the player steers and sees.
class BattlefieldTest : public BattleTest {
protected:
    BattlefieldTest() {
        Clock::drive(1'700'000'000'000);
        Clock::setTimeScale(1);
        clearBattleWorld();
        buildBattlefield();
        playerAttribute.MoveSpeed = 3;
    }
    ~BattlefieldTest() override {
        BattleSharedData::joystickInput = {};
        Scenes::shutDown();
        clearBattleWorld();
    }

    static void load(const char* name) {
        sm_gate gate;
        gate.mapRes = name;
        MapManager::pInit->InitMap(gate);
    }
    static void steer(Vec3 way, int frames) {
        BattleSharedData::joystickInput = way;
        for (int i = 0; i < frames; ++i) Loop::frame(1 / 60.0);
    }
};

TEST_F(BattlefieldTest, AMapThatIsMissingIsTheMeadow) {
    expectLogged("没有找到地图资源:nowhere_10x10");
    for (const char* name : {"forest", "nowhere_10x10"}) {
        load(name);
        EXPECT_EQ(MapManager::pInit->mapRange()->name, "huaguoshan_200x200") << name;
        EXPECT_EQ(battleWorld().count<MapBorderData>(), 1u);
    }
}

TEST_F(BattlefieldTest, AMapThatWasDownloadedIsPlayed) {
    const std::string name = "newfield_10x20";
    const std::string file = "Res/" + name + std::string(Bundle::suffix);
    Files::write(file, Bundle{name, {{name + ".txt", "stand 10 20\n"}}}.packed());
    load(name.c_str());
    Files::remove(file);
    EXPECT_EQ(MapManager::pInit->mapRange()->name, name);
    EXPECT_EQ(MapManager::pInit->GetMapBorder(true).Tborder, 10);
}

TEST_F(BattlefieldTest, EveryMapShowsItsPlanWhereverOneStandsAndHidesNobody) {
    // All walk over the plan. What is not drawn from above is about as high as the hero, or they would stand on its
    // top.
    const std::set<std::string> flat{"bamboo_canes", "barber_mat", "bridge", "broken_bridge", "candy_cloth", "carpet",
        "chopping_board", "cloud", "cobweb", "cut_robe", "dripstones", "drying_mat", "echo_rings", "embroidery_hoop",
        "fallen_banner", "fallen_leaves", "firecracker_string", "flower_bed", "game_board", "guild_mat", "horn_slab",
        "lotus_tile", "melon_mat", "melon_patch", "moon_floor", "music_scroll", "open_books", "patch", "path",
        "pavilion_floor", "peach_blossoms", "pine_needles", "pond", "pool", "puddle", "river", "rock_slabs", "rockets",
        "rug", "scrolls", "seal", "shears", "sheaves", "snake_skins", "stepping_stones", "stone_hatch", "tea_mat",
        "village_square", "wallow", "wheat"};
    int maps = 0;
    for (const auto& file : std::filesystem::directory_iterator("assets/maps")) {
        if (file.path().extension() != ".txt") continue;
        ++maps;
        SCOPED_TRACE(file.path().string());
        MapRange map;
        ASSERT_TRUE(map.read(file.path().stem().string()));
        for (const Figure& figure : map.plan) {
            if (flat.contains(figure.sprite->name)) continue;
            EXPECT_LE(figure.sprite->size.y * figure.scale / unitsPerMeter, 1.75f) << figure.sprite->name;
        }
        map.scattered.clear();
        for (const Vec2 place : {Vec2{0, 0}, Vec2{9, 12}, Vec2{-61, 37}, Vec2{95, -90}}) {
            Field field;
            map.fill(field, Camera{.position = place}.view());
            EXPECT_GE(field.figures.size(), 3u);
            EXPECT_LE(field.figures.size(), 60u) << "drawing the place must stay cheap";
            for (const Figure& figure : field.figures) EXPECT_GT(figure.position.z, 0.3f) << "warnings lie at 0.3";
        }
    }
    EXPECT_GT(maps, 0);
}

TEST_F(BattlefieldTest, BordersLieAroundTheirMiddleAndNothingFallsIntoAWall) {
    const MapBorder border = MapBorder::around({1, 2}, {20, 10});
    EXPECT_EQ(border.clamp({50, -50, 3}), (Vec3{11, -3, 3}));
    EXPECT_EQ(border.clamp({-50, 50, 3}), (Vec3{-9, 7, 3}));

    static const Sprite stone;
    Tiles walls{.corner = {0, 0}, .columns = 30, .rows = 1};
    walls.sprites.assign(30, &stone);
    const MapBorderData map{0, 30, 30, 0, &walls};
    EXPECT_EQ(map.GetNoClliderPos({1, 0.5f, 0}, {0, 1}), (Vec3{1, 3, 0}));
    EXPECT_EQ(map.GetNoClliderPos({1, 0.5f, 0}, {1, 0}), (Vec3{26, 0.5f, 0})) << "after ten steps it stays";
    EXPECT_EQ(MapBorderData{}.GetNoClliderPos({1, 0.5f, 0}, {0, 1}), (Vec3{1, 0.5f, 0}));
}

TEST_F(BattlefieldTest, APlaceByChanceIsAnywhereOnTheMapAndOnlyItsEdgeIsTheEdge) {
    MapManager& map = *MapManager::pInit;
    const auto expectPlaces = [&](bool isCollider, float from, float to) {
        float least = 0, most = 0;
        for (int i = 0; i < 5000; ++i) {
            const Vec3 place = map.GetRandomMapPos(isCollider);
            least = std::min({least, place.x, place.y});
            most = std::max({most, place.x, place.y});
        }
        EXPECT_NEAR(least, from, 0.3f);
        EXPECT_NEAR(most, to, 0.3f);
    };
    expectPlaces(true, -10, 9);
    load("huaguoshan_200x200");
    expectPlaces(true, -100, 100);
    expectPlaces(false, -106, 106);
    for (const Vec3 edge : {Vec3{-100, 0, 0}, {100, 0, 0}, {0, -100, 0}, {0, 100, 0}})
        EXPECT_TRUE(map.IsMapColliderEdge(edge) && !map.IsMapColliderEdge(edge * 0.99f));
}

TEST_F(BattlefieldTest, TheHeroWalksUnderTheHandAndStopsAtTheFence) {
    load("huaguoshan_200x200");
    steer({1, 0, 0}, 60);
    EXPECT_NEAR(HeroActor::pInit->playPos.x, 3, 0.001f);
    EXPECT_TRUE(HeroActor::pInit->facesRight());
    BossFenceSystem::FenceInfo = {true, -1, 4, -1, 1};
    steer({1, 0, 0}, 60);
    EXPECT_EQ(HeroActor::pInit->playPos.x, 4);
    Clock::setTimeScale(0);
    steer({-1, 0, 0}, 60);
    EXPECT_EQ(HeroActor::pInit->playPos.x, 4) << "nobody moves while the game is paused";
}

TEST_F(BattlefieldTest, AFenceThatReachesOverTheEdgeLetsNobodyOffTheMap) {
    load("huaguoshan_200x200");
    HeroActor::pInit->playPos = {99, 0, 0};
    BossFenceSystem::FenceInfo = {true, 92, 106, -7, 7};
    steer({1, 0, 0}, 60);
    EXPECT_EQ(HeroActor::pInit->playPos.x, 100);
}

TEST_F(BattlefieldTest, TheCameraNeverLooksPastTheMap) {
    load("huaguoshan_200x200");
    HeroActor::pInit->playPos = {-100, 0, 0};
    steer({}, 120);
    const auto& seen = *battleWorld().find<MainCameraData>();
    EXPECT_NEAR(seen.screenLeft, -102, 0.01f);
    EXPECT_NEAR(seen.screenTop, 10, 0.01f);
    EXPECT_TRUE(seen.InScreen({seen.screenLeft, 0, 0}));
    EXPECT_FALSE(seen.InScreen({0, 0, 0}));
}

TEST_F(BattleTest, NumbersFlyAwayFromTheHeroAndAreGoneSoon) {
    showDamageText(world.next, {-2, 0, 0}, eDamageType::Common, 12345);
    showDamageText(world.next, {-2, 0, 0}, eDamageType::Common, 0);
    tick(10);
    ASSERT_EQ(DamageTextManager::shown().size(), 1u);
    EXPECT_LT(DamageTextManager::shown()[0]->position.x, -2);
    pass(0.6f);
    EXPECT_TRUE(DamageTextManager::shown().empty());
}

TEST_F(BattleTest, ANumberOfAnUnknownKindIsKeptForItsOwnKind) {
    const auto unknown = eDamageType(9);
    DamageTextActor& first = DamageTextManager::CreateDamageText({}, unknown, 5);
    DamageTextManager::DeleteDamageText(first);
    EXPECT_NE(&DamageTextManager::CreateDamageText({}, eDamageType::Common, 5), &first);
    EXPECT_EQ(&DamageTextManager::CreateDamageText({}, unknown, 5), &first);
}
