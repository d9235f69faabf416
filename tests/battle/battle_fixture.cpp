/*
 * Builds a small battle world for each test and turns what the battle reports into lines of text.
 * The constructor fills the schedule, resets shared state and places camera, border and hero; a
 * test then adds monsters and hits and moves time with tick. Reports arrive through the global
 * battleReports and gather in news, which heard() joins and empties.
 */
#include "battle/battle_fixture.h"

#include "battle/world/damage_numbers.h"
#include "engine/app/assets.h"
#include "engine/files/files.h"

BattleTest::BattleTest() {
    Files::setFolders(testing::TempDir(), ASSETS_DIR);
    // Static, so the assets are opened once per process, after the first fixture has set the
    // folders.
    [[maybe_unused]] static const bool hasSprites = Assets::open();
    prepareWorld(world);
    addHero(schedule);
    addHits(schedule);
    addArena(schedule);
    addItems(schedule);
    addFeedback(schedule);
    addNumbers(schedule);
    battleReports = this;
    // These globals outlive a test, so what an earlier one left has to go before the first tick.
    playerAttribute = {};
    BossFenceSystem::FenceInfo = {};
    BattleSharedData::GameMode = E_FightModel::MainPlot;
    BattleSharedData::gatewave_MonsterRate = {1, 1};
    DamageTextManager::clear();
    // A fixed seed gives each test the same random numbers on every run.
    world.one<Random>() = Random(7);
    world.create(MainCameraData{-4.5f, 4.5f, -10, 10});
    world.create(MapBorderData{-20, 20, 20, -20});
    world.create(HeroActorData{});
    props(strong());
    tick(3);
}

// The global outlives the fixture and must not keep pointing at it.
BattleTest::~BattleTest() { battleReports = nullptr; }

void BattleTest::tick(int times, float dt) {
    for (int i = 0; i < times; ++i) schedule.tick(world, dt);
}

void BattleTest::props(EcsPlayerProps props) { world.create(props); }

// Zero means not given: hp 50 alone makes maxHP 50, and a moveSpeed of 0 becomes 1. The data is
// added after the entity is made because it holds that entity itself.
Entity BattleTest::monster(MonsterData data, Vec3 place) {
    data.pos = place;
    if (!data.monsterType) data.monsterType = MonsterKind::Normal;
    if (!data.maxHP) data.maxHP = data.hp;
    if (!data.moveSpeed) data.moveSpeed = 1;
    const Entity made = world.make(GeneralHelper::GetEntityFormMonsterID(1100), Transform{place}, Look{});
    data.monsterEntity = made;
    world.add(made, data);
    return made;
}

void BattleTest::hit(Entity monster, SkillHitData hit) {
    world.next.add(monster, hit);
    tick();
}

std::vector<int> BattleTest::items() {
    std::vector<int> found;
    world.each([&](const DroppedItemData& item) { found.push_back(int(item.itemType)); });
    return found;
}

// The type is an index into names, so a value above 9 needs a new entry. Type 2 with val 5 reads
// "gold 5", and for player 3 "gold 5 of 3".
void BattleTest::ReceiveECSEvent(eBattleEventType type, std::int64_t val, int playerID) {
    static constexpr const char* names[] = {"", "exp", "gold", "item", "hp", "boss", "", "", "", "end"};
    news.push_back(std::string(names[int(type)]) + " " + std::to_string(val) +
        (playerID ? " of " + std::to_string(playerID) : ""));
}
void BattleTest::ReceiveECSItemEvent(int id, int num, int) {
    news.push_back("got " + std::to_string(num) + " x " + std::to_string(id));
}
void BattleTest::ReceiveECSKillMonster(int id, int, int skillType, bool isBoss, int) {
    news.push_back("killed " + std::to_string(id) + " by " + std::to_string(skillType) + (isBoss ? " (boss)" : ""));
}
