/*
 * Checks what lives on the main thread: the dispatcher's queue, singleton components, events with
 * their handlers, logging and windows. The fixture Managers catches the log in a string and shuts
 * the scenes down after each test; Events adds a logger and the record of what its readers heard.
 * Actions and events are only queued when they are handed in, and Scenes::frame() is what runs
 * them. So the tests queue something, run a frame and then compare a story that the taking part
 * objects wrote in the order of their calls.
 */
#include "core/events/event_manager.h"
#include "core/game_behavior.h"
#include "core/log_helper.h"
#include "core/main_thread_dispatcher.h"

#include <gtest/gtest.h>
#include <thread>

static std::string logged;

// Every test has a scene tree of its own and reads the log.
class Managers : public testing::Test {
protected:
    void SetUp() override {
        logged.clear();
        setLogSink([](LogLevel level, std::string_view text) {
            // The level's number stands directly before the text, so a search for "2the queue"
            // checks the level as well.
            logged += std::to_string(int(level)) + std::string(text) + "\n";
        });
    }
    void TearDown() override {
        // The scenes end while the sink is still set, so what is logged on the way goes to the
        // string. The logger is reset because a test may have chosen another one.
        Scenes::shutDown();
        setLogSink(nullptr);
        LogHelper::SetLogger(nullptr);
    }
};

TEST_F(Managers, RunActionsOfAllThreadsInOrder) {
    MainThreadDispatcher::InitAfterLoad();
    std::string done;
    // Joined at once, so "a" is in the queue before "b".
    std::thread([&] { MainThreadDispatcher::RunInMainThread([&] { done += "a"; }); }).join();
    MainThreadDispatcher::RunInMainThread([&] {
        done += "b";
        // Queued while b runs, so it stands behind the failing action and d, which are already
        // waiting.
        MainThreadDispatcher::RunInMainThread([&] { done += "e"; });
    });
    MainThreadDispatcher::RunInMainThread([&] { throw std::runtime_error("c failed"); });
    MainThreadDispatcher::RunInMainThread([&] { done += "d"; });
    Scenes::frame();
    // The exception is logged and ends the work of this frame. Neither d nor e is lost: both run
    // in the next one.
    EXPECT_EQ(done, "ab");
    EXPECT_NE(logged.find("c failed"), logged.npos);
    Scenes::frame();
    EXPECT_EQ(done, "abde");
}

TEST_F(Managers, DoNotHangOnWorkThatNeverEnds) {
    MainThreadDispatcher::InitAfterLoad();
    // A local struct cannot use an automatic variable of the function, so the switch is static. It
    // is set anew below in case the test is repeated in one process.
    static bool goOn;
    goOn = true;
    struct Again {
        void operator()() const {
            if (goOn) MainThreadDispatcher::RunInMainThread(Again());
        }
    };
    MainThreadDispatcher::RunInMainThread(Again());
    // Each run queues the next, so without a bound in the dispatcher this call would not return.
    Scenes::frame();
    EXPECT_NE(logged.find("2the queue of the main thread never ends"), logged.npos);
    goOn = false;
    // Lets the action that is still waiting run without queuing another, so that none is left for
    // later tests.
    Scenes::frame();
}

struct Keeper : SingletonComponent<Keeper> {
    // Static, so that it can still be read when the component is gone.
    static inline std::string story;
    void OnAwake() override { story += "awake "; }
    void DoOnDestroy() override { story += "gone "; }
    // Tells whether the instance still counts as valid while it is being hidden.
    void hidden() override { story += IsInstanceValid() ? "hidden " : "lost "; }
};

TEST_F(Managers, LiveOnceUntilTheyAreDestroyed) {
    EXPECT_FALSE(Keeper::IsInstanceValid());
    Keeper& keeper = Keeper::Instance();
    EXPECT_EQ(&Keeper::Instance(), &keeper);
    EXPECT_EQ(keeper.object().path(), "SingletonComponent/Keeper");
    // Takes effect at once: hidden comes first, with the instance still valid, and DoOnDestroy
    // after it.
    keeper.object().destroy();
    EXPECT_EQ(Keeper::story, "awake hidden gone ");
    EXPECT_FALSE(Keeper::IsInstanceValid());
    Keeper::Instance();
    EXPECT_TRUE(Keeper::IsInstanceValid());
}

// Asks for a manager when everything ends.
struct LateCaller : Component {
    void destroyed() override { Keeper::Instance(); }
};

TEST_F(Managers, NoneComesToLifeWhileTheProcessEnds) {
    Object::create("Caller")->add<LateCaller>();
    // The story is shared by the whole process and may still hold what an earlier Keeper wrote.
    Keeper::story.clear();
    // TearDown shuts down once more, so a second call has to be harmless.
    Scenes::shutDown();
    EXPECT_FALSE(Keeper::IsInstanceValid());
    EXPECT_EQ(Keeper::story, "");
}

struct News : GameEvent<News> {
    explicit News(int number) : number(number) {}
    int number;
};

// Writes down what it hears, and does something about it.
struct Reader {
    // The subscription is tied to this address, so a Reader must stay where it was made.
    explicit Reader(char name) : name(name) { EventManager::Subscribe(this, &Reader::read); }
    ~Reader() {
        // A test may have unsubscribed it already, and unsubscribing an unknown handler is logged
        // as a mistake.
        if (EventManager::Check(this, &Reader::read)) EventManager::Unsubscribe(this, &Reader::read);
    }
    void read(const News& news) {
        heard += name + std::to_string(news.number) + " ";
        // Taken out before it runs, so it happens once, even if it throws, and it may itself set a
        // new one.
        if (const auto action = std::exchange(then, nullptr)) action();
    }

    char name;
    std::function<void()> then;
    static inline std::string heard;
};

class Events : public Managers {
protected:
    void SetUp() override {
        // Has to come first, as it empties the log and sets the sink.
        Managers::SetUp();
        Reader::heard.clear();
        LogHelper::SetLogger(LogHelper::DefaultLogger);
    }
    std::string deliver(int number) {
        // Fire only queues; the frame delivers. Emptying the record lets each call return just its
        // own event.
        EventManager::Fire(News{number});
        Scenes::frame();
        return std::exchange(Reader::heard, "");
    }
};

TEST_F(Events, ReachTheirHandlersInOrderOnceAFrame) {
    Reader a('a'), b('b');
    EventManager::Fire(News{1});
    EventManager::Fire(News{2});
    EXPECT_EQ(Reader::heard, "");
    // Fired while event 1 is delivered, 3 lines up behind 2 but still goes out in the same frame.
    // An event reaches all its handlers before the next one starts.
    a.then = [] { EventManager::Fire(News{3}); };
    Scenes::frame();
    EXPECT_EQ(Reader::heard, "a1 b1 a2 b2 a3 b3 ");
}

TEST_F(Events, MayLoseAndGainHandlersOnTheirWay) {
    Reader a('a'), b('b'), c('c');
    // b is dropped before its turn and must not be called any more.
    a.then = [&] { EventManager::Unsubscribe(&b, &Reader::read); };
    EXPECT_EQ(deliver(1), "a1 c1 ");
    a.then = [&] { EventManager::Unsubscribe(&a, &Reader::read); };
    EXPECT_EQ(deliver(2), "a2 c2 ");
    c.then = [&] { EventManager::Subscribe(&a, &Reader::read); };
    EXPECT_EQ(deliver(3), "c3 ") << "who comes during the last handler has missed the event";
    // Now a stands behind c, so c is not the last handler and b, added during its call, is still
    // reached.
    c.then = [&] { EventManager::Subscribe(&b, &Reader::read); };
    EXPECT_EQ(deliver(4), "c4 a4 b4 ");
}

TEST_F(Events, RefuseDoubleAndUnknownHandlers) {
    Reader a('a');
    EventManager::Subscribe(&a, &Reader::read);
    EXPECT_NE(logged.find("Event '" + std::to_string(News::Id()) + "' not allow duplicate handler."), logged.npos);
    // Heard once, so the refused second subscription left the first one intact.
    EXPECT_EQ(deliver(1), "a1 ");
    EventManager::Unsubscribe(&a, &Reader::read);
    EventManager::Unsubscribe(&a, &Reader::read);
    EXPECT_NE(logged.find("not exists specified handler."), logged.npos);
    EventManager::Fire(&a, nullptr);
    EXPECT_NE(logged.find("Event is invalid."), logged.npos);
    EXPECT_EQ(EventManager::EventCount(), 0);
}

TEST_F(Events, GoOnAfterAHandlerThatFails) {
    Reader a('a'), b('b');
    a.then = [] { throw std::runtime_error("no"); };
    EXPECT_EQ(deliver(1), "a1 b1 ");
    EXPECT_NE(logged.find("': no"), logged.npos);
    // Changing the handlers in the middle of an event must still work after the failure before.
    a.then = [&] { EventManager::Unsubscribe(&b, &Reader::read); };
    EXPECT_EQ(deliver(2), "a2 ");
}

// Never unsubscribes.
struct CarelessReader : Component {
    void created() override { EventManager::Subscribe(this, &CarelessReader::read); }
    void read(const News&) { Reader::heard += object().name + " "; }
};

TEST_F(Events, ForgetComponentsThatHaveDied) {
    Reader a('a');
    Object *early = Object::create("early"), *late = Object::create("late");
    for (Object* object : {early, late}) object->add<CarelessReader>();
    Reader b('b');
    EXPECT_EQ(deliver(1), "a1 early late b1 ");
    early->destroy();
    // early dies before the event and late during it, just before its own turn. Neither may be
    // called, and afterwards just a and b are counted.
    a.then = [&] { late->destroy(); };
    EXPECT_EQ(deliver(2), "a2 b2 ");
    EXPECT_EQ(EventManager::Count(News::Id()), 2);
}

TEST_F(Managers, LogErrorsOnlyUntilTheyAreToldToLogAll) {
    LogHelper::Log("a");
    LogHelper::LogWarning("b");
    LogHelper::LogError("c");
    LogHelper::SetLogger(LogHelper::DefaultLogger);
    // Assert returns its condition and logs the text when it is false.
    EXPECT_FALSE(LogHelper::Assert(false, "d"));
    LogHelper::Log("e");
    std::string digits = logged;
    // The digits are masked, so just the form is compared: one for the level and five in brackets.
    for (char& letter : digits)
        if (letter >= '0' && letter <= '9') letter = '#';
    EXPECT_EQ(digits, "#[#####] c\n#[#####] d\n#[#####] e\n");
    LogHelper::SetLogger(LogHelper::ColorfulLogger);
    // The first pair is spelled out because it gives the list its type; bare braces alone would
    // not.
    for (const auto& [log, line] : {std::pair(&LogHelper::Log, "<color=#3cd070>f</color>\n"),
             {LogHelper::LogWarning, "<color=#FFC300>f</color>\n"},
             {LogHelper::LogError, "<color=#FF0000>f</color>\n"}}) {
        log("f");
        EXPECT_TRUE(logged.ends_with(line)) << logged;
    }
}

struct Panel : GameBehavior {
    std::string story;
    void registListeners() override { story += "listen "; }
    void distroyListeners() override { story += "stop "; }
};

TEST_F(Managers, WindowsListenFromEachRefreshUntilTheyAreHidden) {
    auto* panel = Object::create("Panel")->add<Panel>();
    panel->SetParameter(5);
    panel->enterAc = [&](Object& window) {
        // any_cast wants exactly the type that was stored, here int, and throws for any other.
        panel->story += window.name + std::to_string(std::any_cast<int>(panel->GetParameter())) + " ";
    };
    panel->BaseRefresh();
    panel->object().setActive(false);
    // The listeners are registered before enterAc runs, so that it already finds them in place.
    EXPECT_EQ(panel->story, "listen Panel5 stop ");
}
