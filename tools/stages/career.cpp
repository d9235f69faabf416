/*
 * Plays an account through the stages in their order and judges whether they were fair. For each
 * stage, pass repeats a round of sleeping if need be, growing and fighting, with sweeps after a
 * defeat, until the stage is won or the days have run out. The client's clock leads: after a fight
 * or a night tellTime moves the servers on by the same span.
 */
#include "stages/career.h"

#include "battle/world/static_tool.h"
#include "config/rows/gates.h"
#include "config/store.h"
#include "core/dates.h"
#include "engine/app/driver.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "shell/windows/level_manager.h"
#include "stages/growing.h"
#include "stages/stage_player.h"
#include "start/game_data.h"

#include <cstdio>

namespace Stages {

namespace {

// Running out of days ends the career; too many tries merely spoil the verdict, and play goes on.
constexpr int mostDays = 7, mostTries = 5, easyStages = 3;
// How long after noon a try may still begin; a fight under way is not cut short.
constexpr int secondsADay = 3600;

class Career {
public:
    explicit Career(const LocalServers& servers) : servers(servers) {}

    bool play() {
        Scenes::define("Home", [] {});
        goHome();
        bool isReady = false;
        GameCfg::Init([&] { isReady = true; });
        Driver::waitUntil([&] { return isReady; }, "the game's data");
        SharedStaticTool::Build();
        signIn();
        bool isFair = true;
        std::string allTries;
        for (const GateInfoVo& stage : FightProxy::GetGateVo()) {
            const sm_gate& gate = *stage.gateMo();
            const int tries = pass(gate);
            if (!tries) return std::printf("Stage %d was not won in %d days.\n", gate.gateNum, mostDays), false;
            // Stage 2 won at the second try is unfair, stage 4 won at the fifth is still fair.
            isFair &= tries <= (gate.gateNum <= easyStages ? 1 : mostTries);
            allTries += " " + std::to_string(tries);
        }
        std::printf("All stages are won on day %d%s. Tries:%s\n", day(), isFair ? "" : ", but some were too hard",
            allTries.c_str());
        return isFair;
    }

private:
    int day() const { return tsDay(Clock::unixSeconds()) - firstDay + 1; }

    // An empty scene in place of the main one, whose guides would want to be followed.
    static void goHome() {
        Scenes::load("Home");
        awaitAnswers();
    }

    static void signIn() {
        UserProxy& proxy = UserProxy::Instance();
        int zone = 0;
        proxy.GetZoneList("career", false, [&](const auto& ret) { zone = ret.userZoneInfo.lastZone.id; });
        // The answer writes to the local `zone`, so it must be there before the login uses it. A
        // name is given only while the player has no uid.
        awaitAnswers();
        proxy.UserLogin("career", zone, UserProxy::player.uid.empty() ? "小桃" : "", {});
        awaitAnswers();
    }

    // The servers' clock catches up with the client's.
    void tellTime() {
        // Only the time since the last call is sent: 90 seconds after it the order says 90, and a
        // second call at once says 0.
        const std::int64_t passed = Clock::unixSeconds() - std::exchange(serverTime, Clock::unixSeconds());
        servers.order("clock?seconds=" + std::to_string(passed));
    }

    void sleep() {
        // On to noon of the next day; at 13:10 that is 22 hours and 50 minutes. The servers must
        // know the new time before the player signs in again.
        Clock::jump(noonOf(Clock::unixSeconds()) + daySeconds - Clock::unixSeconds());
        tellTime();
        signIn();
    }

    PlayedStage fight(int gateId) {
        FightProxy::Instance().selectGate(gateId, [gateId](const GateInfoVo&) {
            LevelManager::pInit->toBattle();
            FightProxy::Instance().StartFight(gateId, 0, E_FightModel::MainPlot);
        });
        Driver::wait("UI_BattleMainWindow");
        const PlayedStage played = playStage({.thinks = true, .rises = true});
        Driver::wait(std::string(played.won ? "UI_BattleWinWindow" : "UI_BattleFailedWindow") + "/Panel/OKButton");
        tellTime();
        goHome();
        return played;
    }

    // The tries that it took; 0 when the days have run out.
    int pass(const sm_gate& gate) {
        const Player& player = UserProxy::player;
        for (int tries = 1;; ++tries) {
            // Too little stamina or too late an hour puts the try off to the next noon. The day is
            // checked after that, as the sleep may have used up the last one.
            if (player.CurTili() < gate.cost_tili || Clock::unixSeconds() - noonOf(Clock::unixSeconds()) > secondsADay)
                sleep();
            if (day() > mostDays) return 0;
            if (gate.gateNum > 1) grow();
            std::printf("stage %d, try %d, day %d, player level %d, attack %d, hit points %d: ", gate.gateNum, tries,
                day(), player.baseInfo.level, player.Atk(), player.Hp());
            const PlayedStage played = fight(gate.gateId);
            std::printf("%s\n", played.text().c_str());
            // The stage's own record decides here, not `played.won`.
            if (GateInfoVo{gate.gateId}.isPass()) return tries;
            // What the sweeps bring is put to use by grow() in the next round.
            sweep();
        }
    }

    // Held by reference, so the servers must outlive the career.
    const LocalServers& servers;
    std::int64_t serverTime = Clock::unixSeconds();
    const int firstDay = tsDay(Clock::unixSeconds());
};

}

bool playCareer(const LocalServers& servers) { return Career(servers).play(); }

}
