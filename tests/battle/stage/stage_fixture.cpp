/*
 * Sets up the small stage the battle tests share, and takes care that nothing of one test reaches
 * the next. SetUp() resets the player, clock, snapshot and screen; enter() then gathers rows
 * through putUsual(), and play() writes them out as a document, loads it and starts the battle
 * scene. Time moves just when pass() or leave() runs frames of 1/60 second. The row builders give
 * neutral values, so that a test changes the one field it is about.
 */
#include "battle/stage/stage_fixture.h"

#include "battle/world/static_tool.h"
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/draw/sprite.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"

void StageTest::SetUp() {
    LoadedConfig::SetUp();
    Files::setFolders(testing::TempDir() + "stage_test", ASSETS_DIR);
    // Opened once for the whole run, since the sprites outlast a single test.
    if (!Sprites::any()) Sprites::open(ASSETS_DIR "/art/index.txt");
    // A snapshot left behind would make the next fight go on from it instead of beginning anew.
    SSR::Clear();
    Clock::drive(1'700'000'000'000);
    Clock::setTimeScale(1);
    defineBattleScene();
    Scenes::define("elsewhere", [] {});
    // A reference to the global signed-in player, so it has to be emptied for each test.
    player = {};
    player.heros.CurrentHeroId = heroId;
    player.heros.Dic[heroId] = {heroId, 1, 0};
    player.gates.CurrentGateId = gateId;
    player.gates.GateList[gateId] = {.GateId = gateId, .fightNum = 1};
    currentFight = {.gateId = gateId, .model = E_FightModel::MainPlot};
    gate.gateId = gateId;
    gate.mapRes = "huaguoshan_200x200";
    gate.gateName = "桃花村口";
    gate.monsterAtkRate = gate.monsterHpRate = 1;
    waves = {waveRow(1), waveRow(2), waveRow(3)};
    BattleScreen::current = &screen;
}

void StageTest::TearDown() {
    // The battle is left while its tables are still loaded.
    leave();
    LoadedConfig::TearDown();
}

// Copies gate and waves as they are at this moment; a test that wants others has to change them
// before it enters.
void StageTest::putUsual(config::GameTables& tables) const {
    sm_hero hero;
    hero.id = heroId;
    hero.attack = 100;
    hero.hp = 1000;
    hero.speed = 1;
    sm_globalsettings settings;
    settings.ClosedMapSmallBoxFreq = settings.OpenMapSmallBoxFreq = "90,3";
    settings.Relive_cost = "50,100";
    settings.TowerGateId = 940011999;
    settings.skillRefreshNum_Limit = 1;
    settings.skillRefreshNum_Limit_Guanggao = 1;
    sm_glc2 more;
    // In percent: at most 60% of a blow can be turned away.
    more.mulDecDamage_maxlimit = 60;
    tables.put(hero);
    tables.put(settings);
    tables.put(more);
    tables.put(gate);
    for (const sm_waves& row : waves) tables.put(row);
}

void StageTest::play(const config::GameTables& tables) {
    GameConfigData::InitMsgp(config::writeDocument(tables));
    // Derived from the tables just loaded, and needed before the scene starts.
    SharedStaticTool::Build();
    enterAgain();
}

void StageTest::enterAgain() {
    Scenes::load("3Battle");
    // Lets the scene run its first frames, so that the manager is there when the fight starts.
    pass(0.1);
    manager().StartFight(); // as the battle screen does
}

void StageTest::leave() {
    Scenes::load("elsewhere");
    Loop::frame(1 / 60.0);
}

void StageTest::pass(double seconds) {
    // Rounded to whole frames: 0.35 seconds are 21, and a product a hair below 21 would otherwise
    // be cut to 20.
    for (int i = int(seconds * 60 + 0.5); i-- > 0;) Loop::frame(1 / 60.0);
}

PredicateIns& StageTest::give(int predicateId) {
    // The row must be in the tables, as the lookup is dereferenced unchecked. The reference
    // returned holds until the list grows again.
    fighter().PredicateInss.push_back(PredicateIns::From_sm(*GameConfigData::GetpredicateMo(predicateId)));
    return fighter().PredicateInss.back();
}

sm_fabao StageTest::wornTreasure(TextCell predicateIds) {
    sm_fabao row;
    row.type = row.star = 1;
    row.skillIds = predicateIds;
    // Worn from the next enter() on, and the row returned has to be put into the tables as well.
    player.store.fabao_equip_zhudong[1] = row.type;
    return row;
}

sm_waves StageTest::waveRow(int waveId, TextCell condition) {
    sm_waves row;
    row.gateId = gateId;
    row.waveId = waveId;
    row.monsterAtkRate = row.monsterHpRate = 1;
    row.condition = condition;
    row.plots = "0,0,0";
    row.frequency = 1000;
    return row;
}

sm_waves StageTest::bossWaveRow(int waveId, int bossId) {
    // The wave lasts until this boss is killed, however much time passes.
    sm_waves row = waveRow(waveId, "KillMonsterId:" + std::to_string(bossId));
    row.bossId = bossId;
    return row;
}

sm_monster StageTest::bossRow(int id, int hp) {
    sm_monster row;
    row.id = id;
    row.monsterType = 3;
    row.monsterResID = 1100;
    row.scale = 1;
    row.hp = hp;
    return row;
}

sm_buff StageTest::buffRow(int id, TextCell overlap, float life, int predicate) {
    sm_buff row;
    row.id = id;
    row.actionType = "variable";
    // The id of the affix that the buff brings, carried as a float.
    row.actionParam1 = float(predicate);
    row.overlapType = overlap;
    row.lifeTime = life;
    return row;
}

sm_skills StageTest::skillRow(int skillId, int type, int star) {
    sm_skills row;
    row.id = row.skillId = skillId;
    // 6012001 belongs to type 6012 and leaves three digits for the star.
    row.typeId = skillId / 1000;
    row.skillType = type;
    row.starLv = star;
    // Above the stars used here, so a plain row is not taken for a super form.
    row.supperLv = 99;
    row.isTupo = 1;
    row.rarety = 10;
    row.atkRate = 1;
    row.coolTime = 1;
    row.bullet_num = 1;
    row.bullet_size = row.bullet_speed = row.prime_bullet_speed = row.bullet_sustainTime = 1;
    return row;
}

sm_predicate StageTest::predicateRow(int id, TextCell action, TextCell p1, TextCell p2, TextCell p3) {
    sm_predicate row;
    row.id = id;
    row.actionType = action;
    row.actionParam1 = p1;
    row.actionParam2 = p2;
    row.actionParam3 = p3;
    return row;
}
