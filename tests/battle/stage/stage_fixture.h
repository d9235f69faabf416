#pragma once

#include "battle/stage/battle_entry.h"
#include "battle/stage/battle_event_acceptor.h"
#include "battle/stage/battle_screen.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "config/loaded.h"
#include "config/rows/battle_items.h"
#include "config/rows/buffs.h"
#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/rows/monsters.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/rows/treasures.h"
#include "config/rows/waves.h"
#include "player/records/signed_in.h"

#include <string>
#include <vector>

inline constexpr int gateId = 110011001, heroId = 101, coneId = 6012001;

// A stage of a small game: a hero with 1000 hit points and 100 attack, three waves of 10 seconds, and whatever rows a
// test adds. What the battle screen is told is written down.
class StageTest : public LoadedConfig {
protected:
    struct Screen : BattleScreen {
        std::string told;
        float progress = 0; // of the wave, where it is shown
        std::vector<Action> asked;
        bool waits = false; // a test answers itself

        void ask(const std::string& what, Action picked) {
            told += what + "; ";
            waits ? asked.push_back(std::move(picked)) : picked();
        }
        void IncreasesExp(std::int64_t addExp) override { told += "exp " + std::to_string(addExp) + "; "; }
        void UpGradeExp(int lv, Action picked) override { ask("level " + std::to_string(lv), std::move(picked)); }
        void ShowSelectOneSkill(Action picked) override { ask("first skill", std::move(picked)); }
        void PickupNormalBox() override {
            told += "box; ";
            TimeManager::Instance().Pause(false);
        }
        void EnterBoss() override { told += "boss; "; }
        void ExitBoss() override { told += "no boss; "; }
        void BossBianShen(Action done) override { ask("transformation", std::move(done)); }
        void UpdateTimeProgress(float value) override { progress = value; }
        void GameOver(bool win) override { told += win ? "won; " : "lost; "; }
    };
    Screen screen;
    Player& player = SignedIn::player;
    sm_gate gate;
    std::vector<sm_waves> waves;

    void SetUp() override;
    void TearDown() override;

    // Enters the battle scene and begins the fight.
    template<class... Rows> void enter(Rows... rows) {
        config::GameTables tables;
        putUsual(tables);
        (tables.put(rows), ...);
        play(tables);
    }
    void enterAgain(); // as after a start of the game
    void leave();
    static void pass(double seconds);
    std::string takeTold() { return std::exchange(screen.told, ""); }

    static GateManager& manager() { return GateManager::Instance(); }
    static GateBattlingInfo& fighter() { return *manager().m_GateBattlingInfo; }
    static int wave() { return WaveManager::Instance().curWave.waveId(); }
    // An affix with which the hero enters, by its treasure's or equipment's grace.
    static PredicateIns& give(int predicateId);
    // The row of a treasure with these affixes, which the player wears from now on.
    sm_fabao wornTreasure(TextCell predicateIds);

    static sm_waves waveRow(int waveId, TextCell condition = "CountSeconds:10");
    static sm_waves bossWaveRow(int waveId, int bossId);
    static sm_monster bossRow(int id, int hp); // it stands still and is harmless
    static sm_buff buffRow(int id, TextCell overlap, float life, int predicate = 1);
    static sm_skills skillRow(int skillId, int type, int star = 1);
    static sm_predicate predicateRow(int id, TextCell action, TextCell p1, TextCell p2 = "", TextCell p3 = "");
    static sm_gate_levelexp levelRow(int level, int required) { return {{}, level, level, 10, required}; }

    void putUsual(config::GameTables& tables) const;
    void play(const config::GameTables& tables);
};
