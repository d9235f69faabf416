/*
 * Builds the battle scene, brings a fight up in it and takes it down again. Whoever loads the
 * scene must have filled currentFight before, since started() reads the gate and the mode from it.
 * started() wipes what the last fight left, sets up map, time, gate and waves, and opens the
 * screen last; destroyed() drops the fight and clears the world. tryStage() is a second way in: it
 * makes up a player and a fight from the settings and fills skillsInHand, and a list that is not
 * empty marks the fight as a tried one.
 */
#include "battle/stage/battle_entry.h"

#include "battle/stage/battle_event_acceptor.h"
#include "battle/stage/battle_screen.h"
#include "battle/stage/fight_film.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/battle_world.h"
#include "battle/world/field/battlefield.h"
#include "battle/world/field/map.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/static_tool.h"
#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/formats/compress.h"
#include "core/formats/data_error.h"
#include "core/log_helper.h"
#include "core/texts/str_parser.h"
#include "engine/files/files.h"
#include "engine/files/read_whole.h"
#include "engine/scene/scene.h"
#include "player/records/signed_in.h"
#include "shell/resources/audio.h"
#include "shell/settings/settings.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/panel_helper.h"

void defineBattleScene() {
    Scenes::define("3Battle", [] {
        startBattleWorld();
        buildBattlefield().add<BattleEventAcceptor>();
        Object::create("BattleEntry")->add<BattleEntry>();
        // The setting does two things at once: when it is not empty the scene is filmed, and its
        // text is what the names of the pictures begin with.
        if (const std::string name = Settings::get("capture"); !name.empty())
            Object::create("Capture")->add<AnimFrame>()->animationName = name;
    });
}

// Nothing of an earlier fight may reach this one.
static void resetBattle() {
    // What follows is static and outlives the scene, so building the scene anew does not reset it.
    // Any further static that a fight changes needs its line here.
    clearBattleWorld();
    playerAttribute = {};
    BattleSharedData::bBattle = true;
    BattleSharedData::isFightStarted = false;
    BattleSharedData::joystickInput = {};
    BattleSharedData::GameMode = currentFight.model;
    BossFenceSystem::FenceInfo.bCreate = false;
    MonsterWaveUpdateSystem::waveInfo.Clear();
    SkillHitSystem::skillHurt = 0;
    PetSkillCreateSystem::skillCD = 0;
}

// A snapshot with gate 0 counts as none, and one of the present gate is kept for going on. One of
// another gate must be gone before the gate manager is set up and before openScreen() asks whether
// a snapshot exists.
static void dropForeignSnapshot() {
    const SSR snapshot = SSR::Value();
    if (!snapshot.gateId || snapshot.gateId == currentFight.gateId) return;
    LogHelper::LogError(
        "关卡id 匹配不上" + std::to_string(snapshot.gateId) + " != " + std::to_string(currentFight.gateId) + ", 清除!");
    SSR::Clear();
}

// Decides who begins the fight. A tower without a snapshot leaves it to the skill window; a tower
// with one, or whose window cannot be opened, starts at once. Other modes leave it to the opening
// that comes with the screen, and start here only when there is no screen. The gate may be null,
// and then no weather is shown.
static void openScreen(const sm_gate* gate) {
    const bool isTower = BattleSharedData::IsTowerMode();
    const bool hasScreen = PanelHelper::Instance().ShowPanel("UI_BattleMainWindow", [&](Object&) {
        if (gate) BattleScreen::Instance().ShowTianQi(gate->weather);
    });
    // The tower's player chooses skills first; closing that window starts the fight.
    if (isTower && !SSR::Exist() && PanelHelper::Instance().ShowPanel("UI_ChallengeSkillWindow"))
        return SSR::BeginClimb();
    if (isTower || !hasScreen) GateManager::Instance().StartFight();
}

static const char* tuneOf(E_FightModel model) {
    return model == E_FightModel::MainPlot || model == E_FightModel::Tower ? "music_battle" : "music_boss";
}

void BattleEntry::started() {
    resetBattle();
    BackgroundMusicControl::addToScene({tuneOf(currentFight.model)});
    const sm_gate* gate = GameConfigData::GetgateMo(currentFight.gateId);
    if (gate && MapManager::pInit) MapManager::pInit->InitMap(*gate);
    SharedStaticTool::StartFight(currentFight);
    dropForeignSnapshot();
    TimeManager::Instance().Init(0);
    // Skills in hand mean a tried stage, whose gate manager is set up with them instead of in the
    // usual way.
    if (skillsInHand.empty())
        GateManager::Instance().Init();
    else
        GateManager::Instance().Init_Debuging(skillsInHand);
    WaveManager::Instance().Init(currentFight.gateId);
    // Comes after all the managers have been set up, because it may start the fight on the spot.
    openScreen(gate);
    // Whoever tries a stage comes without the gate whose opening begins the fight.
    if (!skillsInHand.empty() && LevelManager::pInit && LevelManager::pInit->startFight)
        LevelManager::pInit->startFight();
}

// A game that is closed in the middle of a fight goes on with it when it comes back.
void BattleEntry::destroyed() {
    // When the whole game closes, none of the lines below run, DropFight() among them, so the
    // fight is left to be taken up again.
    if (Scenes::isShuttingDown()) return void(SSR::isSetAside = false);
    TimeManager::Instance().Resume(false);
    GateManager::Instance().DropFight();
    // Lowered only after DropFight(), so that a tried stage counts as set aside until its fight
    // has been dropped.
    SSR::isSetAside = false;
    GateManager::Instance().UnInit();
    BattleSharedData::wudi = BattleSharedData::bBattle = false;
    // Otherwise the next ordinary fight would be taken for a tried one.
    skillsInHand.clear();
    clearBattleWorld();
}

// The tables that were packed beside the program, and the battle's records of them.
static bool loadPackedData() {
    // Tables that are ready are not read a second time, but the battle's records are built on each
    // call. A missing or empty file just gives false; broken data are also logged.
    try {
        if (!GameConfigData::IsReady()) {
            const std::string bytes = Files::readWhole(Files::gameFolder() + "/../Client.msgp").value_or("");
            if (!bytes.empty()) GameConfigData::InitMsgp(CompressUtil::GZipDecode(bytes));
        }
        if (!GameConfigData::IsReady()) return false;
        SharedStaticTool::Build();
        return true;
    } catch (const DataError& error) {
        LogHelper::LogError(std::string("Client.msgp: ") + error.what());
        return false;
    }
}

// The least a stage needs: one hero, the default one of the settings, who is both listed and
// chosen, and one gate, likewise listed and current.
static Player newPlayer(int gateId) {
    const int heroId = GameConfigData::Ins().globalsettings().CreateUserGame_defaultHeroId;
    Player player;
    player.uid = "1";
    player.baseInfo.name = "悟空";
    player.baseInfo.level = 1;
    player.heros.CurrentHeroId = heroId;
    player.heros.Dic[heroId] = {heroId, 1, 0};
    player.gates.CurrentGateId = gateId;
    player.gates.GateList[gateId] = {.GateId = gateId, .fightNum = 1};
    return player;
}

bool tryStage() {
    const int gateId = StrParser::number<int>(Settings::get("stage"));
    // The order matters: tables are loaded only when a stage is asked for, and the gate can be
    // looked up only once they are there. Up to here no player or fight has been touched, so a
    // false answer leaves the game to start as usual.
    if (!gateId || !loadPackedData() || !GameConfigData::Ins().Gate().find(gateId)) return false;
    SignedIn::player = newPlayer(gateId);
    currentFight = {.gateId = gateId, .model = E_FightModel::MainPlot};
    FightServer::current = nullptr; // no server knows of this fight
    BattleEntry::skillsInHand = StrParser::Explode<int>(Settings::get("skills"), ',');
    // The list must not stay empty, or started() would treat this as an ordinary fight.
    if (BattleEntry::skillsInHand.empty()) BattleEntry::skillsInHand = {6012001};
    Scenes::load("3Battle", [] { SSR::isSetAside = true; }); // until this scene ends
    return true;
}
