/*
 * Drives the scene engine by hand, frame after frame, and compares what its callbacks leave behind
 * with the expected order. Components, routines, tweens and scene builders append short words to
 * one shared string, which a test reads and empties between its steps. Time moves a tenth of a
 * second per frame unless a test says otherwise, so waits and tweens come to the same numbers on
 * each run. Clock, time scale, diary and scenes outlive a single test, which is why the fixture
 * sets the first three anew and shuts the scenes down afterwards.
 */
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scene/action.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"

#include <gtest/gtest.h>
#include <stdexcept>

static std::string diary;

// Time moves first, so that the callbacks, routines and tweens of this frame already reckon with
// the new time. The four scene steps have to keep this order, because the expected strings depend
// on it.
static void passFrame(double seconds = 0.1) {
    Clock::advance(seconds);
    Scenes::frame();
    Scenes::laterCalls();
    Scenes::afterFrame();
    Scenes::endFrame();
}

// Empties the diary as it hands it over, so the next check sees just what was written since this
// one.
static std::string read() { return std::exchange(diary, {}); }

// Writes each of its callbacks down.
struct Witness : Copied<Witness> {
    std::string name;
    explicit Witness(std::string name) : name(std::move(name)) {}
    void note(const char* what) { diary += name + what + " "; }
    void created() override { note("+"); }
    void shown() override { note("^"); }
    void started() override { note("!"); }
    void frame() override { note("."); }
    void hidden() override { note("_"); }
    void destroyed() override { note("x"); }
};

class SceneTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::drive(1'700'000'000'000);
        // The scale belongs to the clock and not to a test. Without this, a test that had stopped
        // game time would leave it stopped for the next.
        Clock::setTimeScale(1);
        diary.clear();
    }
    void TearDown() override { Scenes::shutDown(); }
};

TEST_F(SceneTest, ComponentsLiveTheirLifeInOrder) {
    Object* outer = Object::create("Outer");
    outer->setActive(false);
    Object* inner = Object::create("Inner", outer);
    outer->add<Witness>("a");
    inner->add<Witness>("b");
    passFrame();
    EXPECT_EQ(read(), "") << "nothing runs on an inactive object";
    outer->setActive(true);
    // Creating and showing happen inside setActive, with no frame in between. The outer component
    // has had both callbacks before the inner one gets its first.
    EXPECT_EQ(read(), "a+ a^ b+ b^ ");
    passFrame();
    // Both components are started before either has its first frame.
    EXPECT_EQ(read(), "a! b! a. b. ");
    outer->setActive(false);
    // Hiding goes from the inside out: the child hears of it before its parent does.
    EXPECT_EQ(read(), "b_ a_ ");
    outer->setActive(true);
    passFrame();
    // Being shown a second time brings neither created nor started again.
    EXPECT_EQ(read(), "a^ b^ a. b. ");
    outer->destroy();
    // Hiding runs through the whole tree, children first, before anything is destroyed. The
    // destroyed callbacks then come parent first.
    EXPECT_EQ(read(), "b_ a_ ax bx ");
}

TEST_F(SceneTest, ADestroyedObjectIsGoneAtOnceButMayDestroyItself) {
    struct Suicidal : Component {
        void frame() override {
            object().destroy();
            // The object has left the scene by now, yet it must stay readable until the callback
            // that destroyed it has returned.
            diary += object().name;
        }
    };
    Object* list = Object::create("List");
    Object* row = Object::create("Row", list);
    const Handle<Suicidal> component = row->add<Suicidal>();
    passFrame();
    EXPECT_EQ(read(), "Row");
    EXPECT_FALSE(component);
    EXPECT_TRUE(list->children().empty());
    EXPECT_EQ(Scenes::find("List/Row"), nullptr);
}

TEST_F(SceneTest, AFailingComponentStaysAliveAndDisturbsNobody) {
    struct Clumsy : Component {
        void frame() override {
            diary += "oops ";
            throw std::runtime_error("dropped the vase");
        }
    };
    // It is static so that the sink can reach it without capturing anything.
    static std::string logged;
    setLogSink([](LogLevel, std::string_view text) { logged = text; });
    Object* object = Object::create("Shelf");
    object->add<Clumsy>();
    object->add<Witness>("w");
    passFrame();
    // Throws away the first frame with its start callbacks. The second one then shows that the
    // failing component is still called and that its neighbour still gets its turn.
    read();
    passFrame();
    setLogSink(nullptr);
    EXPECT_EQ(read(), "oops w. ");
    EXPECT_EQ(logged, "Shelf, frame: dropped the vase");
}

TEST_F(SceneTest, PathsFindTheFirstMatchOnEachLevel) {
    Object* window = Object::create("UI_Test (1)");
    Object* panel = Object::create("Panel", window);
    Object* first = Object::create("Item", panel);
    Object* second = Object::create("Item", panel);
    // Deep stands below the second Item. A search follows the first Item and does not turn back
    // when it finds nothing there, so this one stays out of reach by path.
    Object::create("Deep", second);
    panel->setActive(false);
    EXPECT_EQ(Scenes::find("UI_Test (1)/Panel/Item"), first);
    EXPECT_EQ(window->find("Panel/Item/Deep"), nullptr) << "only the first one of a name is searched";
    EXPECT_EQ(window->find("panel"), nullptr);
}

TEST_F(SceneTest, ACopyHasEverythingButTheHandlers) {
    struct Bell : Copied<Bell> {
        int size = 0;
        Action<> rung;
    };
    Object* model = Object::createTemplate("Bell");
    model->add<Bell>()->size = 7;
    model->get<Bell>()->rung = [] { diary += "ding"; };
    Object::create("Tongue", model);
    Object* copy = model->copy(Object::create("Tower"));
    ASSERT_TRUE(copy->find("Tongue"));
    EXPECT_EQ(copy->get<Bell>()->size, 7);
    // The copy's action has no handler, and calling it does nothing. The size beside it was
    // copied.
    copy->get<Bell>()->rung();
    EXPECT_EQ(read(), "");
    model->destroy();
}

TEST_F(SceneTest, ASceneChangeDestroysAllButWhatIsKept) {
    Scenes::define("Garden", [] { Object::create("Tree")->add<Witness>("t"); });
    Object* kept = Object::create("Music");
    kept->keep();
    const Handle<Object> old = Object::create("Old");
    // Two loads are asked for before a frame passes. Afterwards the second one's scene is the
    // current one.
    Scenes::load("Nowhere");
    Scenes::load("Garden", [] { diary += "done "; });
    passFrame();
    // The builder's objects are there before the load's own callback runs, and they are started
    // and get a frame after it.
    EXPECT_EQ(read(), "t+ t^ done t! t. ");
    EXPECT_FALSE(old);
    EXPECT_EQ(Scenes::current(), "Garden");
    EXPECT_EQ(Scenes::find("Music"), kept);
}

struct Teller : Component {
    Routine pause() {
        diary += "pause ";
        co_await seconds(0.25);
    }
    Routine tell() {
        diary += "once ";
        co_await nextFrame();
        diary += "upon ";
        // The inner routine begins in the same step, without waiting for a frame, and this one
        // goes on when it has ended.
        co_await pause();
        diary += "a ";
        co_await until([this] { return ready; });
        diary += "time ";
        co_await realSeconds(0.1);
        throw std::runtime_error("lost the thread");
    }
    bool ready = false;
};

TEST_F(SceneTest, RoutinesWaitAndEndWithTheirOwner) {
    Object* object = Object::create("Teller");
    auto* teller = object->add<Teller>();
    RoutineRef story = teller->run(teller->tell());
    EXPECT_EQ(read(), "once ");
    passFrame();
    EXPECT_EQ(read(), "upon pause ") << "it began outside of a frame, so this is its next one";
    Clock::setTimeScale(0);
    for (int i = 0; i < 10; ++i) passFrame();
    EXPECT_EQ(read(), "") << "game time stands still";
    Clock::setTimeScale(1);
    // The pause takes 0.25 seconds of game time and four frames bring 0.4, so it ends here. The
    // routine then stands at its wait for ready.
    for (int i = 0; i < 4; ++i) passFrame();
    EXPECT_EQ(read(), "a ");
    EXPECT_TRUE(story.running());
    // Hiding the owner ends the routine for good. Showing it again and setting ready therefore
    // wakes nothing, and "time" is not written.
    object->setActive(false);
    object->setActive(true);
    teller->ready = true;
    passFrame();
    EXPECT_EQ(read(), "");
    EXPECT_FALSE(story.running());
}

TEST_F(SceneTest, DelayedCallsSurviveHidingButNotDeath) {
    Object* object = Object::create("Clock");
    auto* component = object->add<Teller>();
    component->later(
        0.15f, [] { diary += "tick "; }, "tick");
    component->later(
        0.15f, [] { diary += "never "; }, "tock");
    component->cancel("tock");
    object->setActive(false);
    // 0.1 of the 0.15 seconds have passed, so the call is still pending. The next frame makes it
    // 0.2 and the call comes, although the object is hidden.
    passFrame();
    EXPECT_TRUE(component->isWaitingFor("tick"));
    EXPECT_FALSE(component->isWaitingFor("tock"));
    passFrame();
    EXPECT_EQ(read(), "tick ");
    // Even a delay of zero waits for a frame. The object is destroyed before one passes, so this
    // call is dropped.
    component->later(0, [] { diary += "late "; });
    // The wrapped function can be kept longer than its component: it runs while the component
    // lives and does nothing after that.
    const auto callback = component->whileAlive([] { diary += "reply "; });
    callback();
    object->destroy();
    callback();
    passFrame();
    EXPECT_EQ(read(), "reply ");
}

TEST_F(SceneTest, TweensRunToTheirEndUnlessStopped) {
    Object* object = Object::create("Leaf");
    tweenMove(*object, {10, 0}, 1).delay(0.1f).onEnd([] { diary += "there "; });
    Tween swing = tweenTurn(*object, 90, 0.2f).toAndFro(2);
    Tween stopped = tweenScale(*object, {3, 3}, 1);
    passFrame();
    // One frame of 0.1 seconds is a tenth of the way from 1 to 3, so the scale stays at 1.2. The
    // turn is halfway through its first 0.2 seconds, at 45 degrees.
    stopped.stop();
    EXPECT_FLOAT_EQ(object->rotation, 45);
    // Now 0.6 seconds have passed. Less its delay of 0.1, the move is halfway to 10, and the
    // swing, there and back in 0.4, is over and at 0 again.
    for (int i = 0; i < 5; ++i) passFrame();
    EXPECT_NEAR(object->position.x, 5, 1e-4);
    EXPECT_FALSE(swing.running());
    EXPECT_FLOAT_EQ(object->rotation, 0);
    EXPECT_NEAR(object->scale.x, 1.2f, 1e-4);
    for (int i = 0; i < 6; ++i) passFrame();
    EXPECT_EQ(read(), "there ");
    EXPECT_FLOAT_EQ(object->position.x, 10);
}

TEST_F(SceneTest, ATweenMayStartItselfAgainInAFrameThatIsLongerThanIt) {
    Object* object = Object::create("Leaf");
    // A tween started from an end callback must wait for the next frame. Stepped in the same one
    // it would end at once and start another without end. One call and two frames thus make three
    // turns.
    std::function<void()> turn = [&] {
        diary += "turn ";
        tweenTurn(*object, 90, 0.01f).onEnd(turn);
    };
    turn();
    for (int i = 0; i < 2; ++i) passFrame();
    EXPECT_EQ(read(), "turn turn turn ");
}

TEST(Ease, EveryCurveBeginsAtZeroAndEndsAtOne) {
    // The loop goes by the numbers of the curves up to BounceInOut, so a curve added behind that
    // one would not be checked.
    for (int i = 0; i <= int(Ease::BounceInOut); ++i) {
        EXPECT_NEAR(eased(Ease(i), 0), 0, 1e-5) << i;
        EXPECT_NEAR(eased(Ease(i), 1), 1, 1e-5) << i;
        // Looks for a jump in the middle, where curves that ease in and out pass from one half to
        // the other.
        EXPECT_LT(std::abs(eased(Ease(i), 0.49f) - eased(Ease(i), 0.51f)), 0.2f) << i;
    }
}

// Does something of its own in one of its callbacks.
struct Meddler : Witness {
    using Witness::Witness;
    // Both begin as empty functions, so a test sets just the one it needs and the other can still
    // be called.
    std::function<void()> whenHidden = [] {}, whenDestroyed = [] {};
    void hidden() override {
        Witness::hidden();
        whenHidden();
    }
    void destroyed() override {
        Witness::destroyed();
        whenDestroyed();
    }
};

TEST_F(SceneTest, WhatDestroysItselfWhenHiddenEndsOnce) {
    Object* popUp = Object::create("PopUp");
    // Destroying hides first, so this handler calls destroy on an object that is already being
    // destroyed.
    popUp->add<Meddler>("a")->whenHidden = [popUp] { popUp->destroy(); };
    read();
    popUp->destroy();
    passFrame();
    EXPECT_EQ(read(), "a_ ax ");
}

TEST_F(SceneTest, ASiblingThatIsDestroyedByADyingOneEndsOnce) {
    Object* parent = Object::create("Parent");
    Object *first = Object::create("First", parent), *second = Object::create("Second", parent);
    first->add<Meddler>("a")->whenDestroyed = [second] { second->destroy(); };
    second->add<Witness>("b");
    read();
    parent->destroy();
    passFrame();
    // Siblings are hidden in their order. The second is already dying when the first destroys it,
    // and still gets its destroyed callback once.
    EXPECT_EQ(read(), "a_ b_ ax bx ");
}

TEST_F(SceneTest, WhatAManagerShowsAgainGetsOneFrameAFrame) {
    struct Shower : Component {
        Object* shows = nullptr;
        bool isManager() const override { return true; }
        // Asks for it again in every frame, also when the window is already shown, which must not
        // earn the window a second frame callback.
        void frame() override { shows->setActive(true); }
    };
    Object* window = Object::create("Window");
    window->add<Witness>("a");
    window->setActive(false);
    Object::create("Manager")->add<Shower>()->shows = window;
    passFrame();
    passFrame();
    read();
    passFrame();
    EXPECT_EQ(read(), "a. ");
}
