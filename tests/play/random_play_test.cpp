// A player who does anything at all. Whatever it does, nothing fails, a way leads home, and it owns what the server
// says. More of it by hand:
//
//     SEED=7 STEPS=5000 build/release/test_play --gtest_filter='*RandomPlay*'
//
// The same seed gives the same run; TRACE=1 prints each step of it.

#include "signed_in_play.h"

#include "battle/stage/gate_manager.h"
#include "core/dates.h"
#include "engine/app/loop.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "support/test_day.h"

#include <algorithm>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <map>
#include <random>
#include <set>

using namespace Driver;

namespace {

constexpr const char* loginForm = "SoftCanvas/ActionLayer/LoginPanel/";

struct Who {
    const char* name;
    int seed, stagesPassed;
    bool meetsFaults;
};

// The test framework finds this by its name and prints the player's name instead of the raw bytes.
void PrintTo(const Who& who, std::ostream* out) { *out << who.name; }

// A variable that is set but holds no number counts as 0, not as the default.
int asked(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

bool holdsAny(const std::string& path, std::initializer_list<const char*> words) {
    return std::ranges::any_of(words, [&](const char* word) { return path.find(word) != path.npos; });
}

// What ends the game or the account, or gives up a command whose answer was lost.
bool isHarmful(const Target& target) {
    const std::string path = target.object->path();
    return holdsAny(path, {"DelUserPanel/OKButton", "UI_NetWorkErrorWindow/Panel/CloseButton"}) ||
        (holdsAny(path, {"Confirm", "True"}) && findText("确定要退出游戏")) ||
        (holdsAny(path, {"ButtonCancel"}) && findText("战斗结果没有送达"));
}

std::vector<Target> harmlessTargets() {
    std::vector<Target> all = targets();
    std::erase_if(
        all, [](const Target& target) { return isHarmful(target) || holdsAny(target.object->path(), {"FloatPanel"}); });
    return all;
}

bool reaches(const std::vector<Target>& all, std::string_view window) {
    return std::ranges::any_of(all, [&](const Target& target) { return target.object->path().starts_with(window); });
}

class RandomPlay : public MainScenePlay, public testing::WithParamInterface<Who> {
protected:
    // The client keeps its clocks, its sources of chance and much of a battle for as long as its process lives, so a
    // run repeats only in a process in which nothing else has run.
    const bool isAlone = testing::UnitTest::GetInstance()->test_to_run_count() == 1 && Clock::frame() == 0;

    // A process that runs more than this one test signs nobody in: the body of the test only
    // starts a child process, which does the playing.
    void SetUp() override {
        if (isAlone) MainScenePlay::SetUp();
    }

    // Starts this same program with a filter for the current test alone, so that isAlone is true
    // in the child and the run does not recurse. The child inherits the environment, and with it
    // SEED, STEPS and TRACE. Its failure comes back as an exit status other than 0.
    static void runInANewProcess() {
        const auto* test = testing::UnitTest::GetInstance()->current_test_info();
        const std::string command = "'" + std::filesystem::read_symlink("/proc/self/exe").string() +
            "' --gtest_repeat=1 --gtest_brief=1 --gtest_filter=" + test->test_suite_name() + "." + test->name();
        // Buffered output is written out first, or it would appear after the child's.
        std::fflush(stdout);
        EXPECT_EQ(std::system(command.c_str()), 0);
    }

    // The grants and passed stages exist only on the servers until the login fetches them; the
    // scene is entered again to show them.
    void advance(int stages) {
        servers->order("pass?stages=" + std::to_string(stages));
        servers->order("grant?items=1,200000;2,6000;101,200;104,200;801,20;10301,20;10302,20;1104001,4;1402001,4");
        UserProxy::Instance().UserLogin(player.uid, player.zoneid, "", {});
        settle();
        enterAgain();
    }

    // One step of the player. In a fight it walks nine times in ten; at the login form it signs in
    // one time in three; with a field being edited it writes every other time. Otherwise kind
    // decides: below 3 it goes back, 3 to 11 drags, 12 to 25 taps twice and the remaining 74 of
    // 100 tap once. Each draw moves the dice on, so adding, removing or reordering one changes
    // every run of a given seed.
    void act() {
        const std::vector<Target> all = harmlessTargets();
        noteWindows(all);
        const int kind = below(100);
        if (isFighting() && below(10)) {
            walk();
        } else if (reaches(all, loginForm) && !below(3)) {
            note("sign in"); // chance would never find the password
            fillInLogin();
        } else if (InputField::edited() && below(2)) {
            write();
        } else if (kind < 3) {
            note("back");
            back();
        } else if (!all.empty()) {
            const Target& target = choose(all);
            const std::string path = target.object->path();
            if (kind < 12) {
                note("drag " + path);
                drag(target.spot, anyWay());
            } else {
                const bool isDouble = kind < 26;
                note((isDouble ? "tap twice " : "tap ") + path);
                touch(target.spot);
                // The second tap hits whatever the first has brought there.
                if (isDouble && std::ranges::none_of(targets(), isHarmful)) touch(target.spot);
            }
        }
        // Three times in four the windows get time to finish moving; otherwise the next step falls
        // into the middle of it.
        wait(below(4) ? 0.6 : 0.05);
    }

    // Only a few, since the client gives up after eleven.
    void orderAFault() {
        static constexpr const char* faults[] = {"refuse", "cut", "drop", "nonsense", "status"};
        const char* fault = faults[below(std::size(faults))];
        note(std::string("the server will ") + fault);
        order(fault);
    }

    void goToJustBeforeMidnight() {
        note("midnight");
        const std::int64_t now = Clock::unixSeconds();
        // Lands three seconds before the day ends, so the next steps cross midnight while playing.
        // From noon the jump is 12 hours less 3 seconds. The wait of 0 then hands the jump to the
        // servers' clock.
        Clock::jump(midnightBefore(now) + daySeconds - 3 - now);
        wait(0);
    }

    // As somebody who is lost: first whatever looks like a way out, and what has not been tried before what has.
    bool findTheWayHome() {
        std::map<std::string, int> tries;
        // At most 400 looks are taken, and wait runs after each of them, also after a continue.
        // Home means that the main window can be touched and no guide covers it.
        for (int step = 0; step < 400; ++step, wait(0.7)) {
            const std::vector<Target> all = harmlessTargets();
            if (reaches(all, "UI_BaseMainWindow/") && !find("ForeverUI/UI_GuidWindow/BG")) return true;
            if (reaches(all, loginForm)) {
                fillInLogin();
                continue;
            }
            const auto cost = [&](const Target& target) {
                const std::string path = target.object->path();
                const bool leadsOut = holdsAny(target.object->name,
                    {"Close", "Back", "Cancel", "OK", "Confirm", "Return", "Pause", "Skip", "Gate"});
                // A way out costs its number of tries, anything else two more. A Close that was
                // tried twice in vain therefore costs as much as an untried plain button, and
                // after a third try the plain one wins, so no single button can hold the player
                // forever.
                return tries[path] + (leadsOut ? 0 : 2);
            };
            const auto best = std::ranges::min_element(all, {}, cost);
            if (best == all.end()) continue;
            ++tries[best->object->path()];
            note("home by " + best->object->path());
            touch(best->spot);
        }
        return false;
    }

    // Stores and heroes are compared as JSON text, so a difference in any written field shows.
    void expectTheServersBelongings() {
        const auto onRecord = fromJson<Player>(Json::parse(servers->order("player")));
        EXPECT_EQ(player.baseInfo.gold, onRecord.baseInfo.gold);
        EXPECT_EQ(player.baseInfo.cash, onRecord.baseInfo.cash);
        EXPECT_EQ(player.CurTili(), onRecord.CurTili());
        EXPECT_EQ(toJson(player.store).text(), toJson(onRecord.store).text());
        EXPECT_EQ(toJson(player.heros).text(), toJson(onRecord.heros).text());
    }

    // The last steps and the picture are taken before the base class shuts the scenes down, since
    // afterwards there would be nothing to see.
    void TearDown() override {
        if (!isAlone) return;
        if (HasFailure()) {
            for (const std::string& step : lastSteps) std::printf("%s\n", step.c_str());
            picture(std::string("random_play_") + GetParam().name);
        }
        MainScenePlay::TearDown();
    }

    // A command that is under way comes first, however fast this machine is.
    void order(const std::string& what) {
        finishRequests();
        servers->order(what);
    }

    std::mt19937 dice;
    std::set<std::string> windowsSeen;

private:
    // A plain remainder, because the standard fixes the numbers of mt19937 but not those of its
    // distributions, which may differ between libraries. The bound must be above 0.
    int below(int bound) { return int(dice() % unsigned(bound)); }

    Vec2 anyWay() { return {float(below(800) - 400), float(below(1600) - 800)}; }

    // The less often it was tried, the likelier: or the ways out would end most visits at once.
    const Target& choose(const std::vector<Target>& all) {
        // The running sums turn weights into ranges. An untried target weighs 1 + 10000 / 1 =
        // 10001, one tried once 1 + 10000 / 4 = 2501, and none falls below 1. With these two the
        // sums are 10001 and 12502: a draw of 10000 picks the first, 10001 the second. The list
        // must not be empty, and the result refers into it.
        std::vector<int> sums;
        for (const Target& target : all) {
            const int times = 1 + timesTried[target.object->path()];
            sums.push_back((sums.empty() ? 0 : sums.back()) + 1 + 10000 / (times * times));
        }
        const Target& chosen = all[std::size_t(std::ranges::upper_bound(sums, below(sums.back())) - sums.begin())];
        ++timesTried[chosen.object->path()];
        return chosen;
    }

    // A fight that is paused does not count, as there is nobody to walk.
    static bool isFighting() {
        return find("UI_BattleMainWindow") && GateManager::startFight() && Clock::timeScale() > 0;
    }

    void walk() {
        note("walk");
        drag(Vec2{0, -300}, anyWay(), 3);
    }

    void write() {
        static constexpr const char* texts[] = {"", "7", "小桃", "<b>{0}%s\"\\", "99999999999999999999999999999999"};
        const std::string text = texts[below(std::size(texts))];
        note("type " + text);
        InputField::edited()->press(InputField::Key::All);
        InputField::edited()->type(text);
    }

    // Climbs from the target to the nearest ancestor whose name begins with UI_, or to the root
    // when there is none.
    void noteWindows(const std::vector<Target>& all) {
        for (const Target& target : all) {
            const Object* window = target.object;
            while (window->parent() && !window->name.starts_with("UI_")) window = window->parent();
            windowsSeen.insert(window->name);
        }
    }

    // The server's clock keeps step.
    void wait(double seconds) {
        pass(seconds);
        if (Loop::quitting()) fail("the client has ended");
        const std::int64_t now = Clock::unixSeconds();
        // Only whole seconds are passed on. A short wait often sends nothing, and what it leaves
        // over is caught up when the clock next turns.
        if (now > serverTime) order("clock?seconds=" + std::to_string(now - serverTime));
        serverTime = now;
    }

    // Nothing more is noted after a failure, so the 25 steps that are kept are those that led to
    // it.
    void note(std::string step) {
        if (HasFailure()) return;
        if (asked("TRACE", 0))
            std::fprintf(
                stderr, "frame %d, gold %d: %s\n", int(Clock::frame()), int(player.baseInfo.gold), step.c_str());
        if (lastSteps.size() == 25) lastSteps.pop_front();
        lastSteps.push_back(std::move(step));
    }

    // Starts at the moment to which PlayTest sets the client's clock. The time that signing in
    // took is therefore handed over at the first wait.
    std::int64_t serverTime = testNoon;
    std::map<std::string, int> timesTried;
    std::deque<std::string> lastSteps; // before the first failure
};

TEST_P(RandomPlay, BreaksNothing) {
    if (!isAlone) return runInANewProcess();
    const Who& who = GetParam();
    const int seed = asked("SEED", who.seed), steps = asked("STEPS", 300);
    // Both sources of chance are seeded, the player's and the game's; with one left out the run
    // would not repeat.
    dice.seed(unsigned(seed));
    Chance::seed(std::uint64_t(seed));
    if (who.stagesPassed) advance(who.stagesPassed);
    if (who.meetsFaults) allowLogged("No answer from the game server");

    for (int step = 0; step < steps && !HasFailure(); ++step) {
        if (step == steps / 2) goToJustBeforeMidnight();
        // With 300 steps the divisor is 51, so faults come at steps 10, 61, 112, 163, 214 and 265.
        // More steps spread them out but do not add to them: six at most.
        if (who.meetsFaults && step % (steps / 6 + 1) == 10) orderAFault();
        act();
    }
    // The faults are taken back before the way home is sought, and settle lets the last answers
    // arrive before both records are compared.
    order("well");
    ASSERT_TRUE(findTheWayHome()) << tappable();
    settle();
    expectTheServersBelongings();
    std::printf("It has been in %zu windows.\n", windowsSeen.size());
}

// Two players, a new one and one with twenty stages passed, each with and without faults, and each
// with its own seed.
INSTANTIATE_TEST_SUITE_P(, RandomPlay,
    testing::Values(Who{"new", 1, 0, false}, Who{"new_with_faults", 2, 0, true}, Who{"advanced", 3, 20, false},
        Who{"advanced_with_faults", 4, 20, true}));

}
