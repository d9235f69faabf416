#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/layout.h"

#include <gtest/gtest.h>

static std::string diary;
static std::string read() { return std::exchange(diary, {}); }

class ControlsTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::drive(1'700'000'000'000);
        Clock::setTimeScale(1);
        Clock::advance(1); // taps of the test before don't go on
        diary.clear();
        window = make("Window", nullptr, {}, canvasSize);
        window->add<Canvas>();
    }
    void TearDown() override { Scenes::shutDown(); }

    static Object* make(const char* name, Object* parent, Vec2 at, Vec2 size) {
        Object* object = Object::create(name, parent);
        auto* widget = object->add<Widget>();
        widget->setAnchoredPosition(at);
        widget->setSize(size);
        object->add<Image>();
        return object;
    }

    static Touch* noting(Object* object) {
        auto* touch = object->get<Touch>() ? object->get<Touch>() : object->add<Touch>();
        const auto note = [object](const char* what) {
            return [object, what](const Pointer&) { diary += object->name + what + " "; };
        };
        touch->pressed = note("+");
        touch->released = note("-");
        touch->clicked = note("!");
        return touch;
    }

    static void pass(double seconds) {
        for (int i = 0; i < int(seconds * 60 + 0.5); ++i) Loop::frame(1.0 / 60);
    }

    static void tap(Vec2 at) {
        pointerDown(1, at);
        pointerUp(1, at);
    }

    // A list of `count` rows, 100 high and 400 wide, in a view of 400 x 400 in the middle of the screen.
    ScrollView* makeList(int count) {
        Object* list = make("List", window, {}, {400, 400});
        Object* view = make("Viewport", list, {}, {400, 400});
        view->add<Clip>();
        Object* content = make("Content", view, {}, {400, 400});
        content->get<Widget>()->setAnchor({0.5f, 1});
        content->get<Widget>()->setPivot({0.5f, 1});
        content->add<Layout>()->fitsHeight = true;
        for (int i = 0; i < count; ++i) noting(make(("Row" + std::to_string(i)).c_str(), content, {}, {400, 100}));
        return list->add<ScrollView>();
    }

    Object* window;
};

TEST_F(ControlsTest, APressAndAReleaseOnOneWidgetAreAClick) {
    noting(make("A", window, {-200, 0}, {200, 200}));
    noting(make("B", window, {200, 0}, {200, 200}));
    const struct {
        const char* what;
        Vec2 down, moved, up;
        const char* heard;
    } cases[] = {
        {"still", {-200, 0}, {-200, 0}, {-200, 0}, "A+ A- A! "},
        {"a trembling finger", {-200, 0}, {-190, 8}, {-188, 5}, "A+ A- A! "},
        {"away and back", {-200, 0}, {0, 500}, {-200, 0}, "A+ A- A! "},
        {"released elsewhere", {-200, 0}, {100, 0}, {200, 0}, "A+ A- "},
        {"beside everything", {0, 500}, {0, 500}, {0, 500}, ""},
    };
    for (const auto& each : cases) {
        pointerDown(1, each.down);
        pointerMove(1, each.moved);
        pointerUp(1, each.up);
        EXPECT_EQ(read(), each.heard) << each.what;
    }
}

TEST_F(ControlsTest, AButtonThatIsTappedWithinOneFrameIsItsOldSize) {
    Object* button = make("Button", window, {}, {200, 100});
    button->add<Button>();
    tap({0, 0});
    pass(0.2);
    EXPECT_FLOAT_EQ(button->scale.x, 1);
}

TEST_F(ControlsTest, TheNearestListenerHearsWhatHappensBelowIt) {
    Object* panel = make("Panel", window, {}, {600, 600});
    Object* row = make("Row", panel, {}, {400, 100});
    Object* icon = make("Icon", row, {}, {80, 80});
    noting(panel);
    noting(row);
    tap({0, 0});
    EXPECT_EQ(read(), "Row+ Row- Row! ");
    icon->get<Image>()->drawn = false;
    row->get<Image>()->takesHits = false;
    pass(0.4);
    tap({0, 0});
    EXPECT_EQ(read(), "Panel+ Panel- Panel! ");
}

TEST_F(ControlsTest, TheTopmostCanvasIsHitFirst) {
    Object* low = make("Low", window, {}, {300, 300});
    Object* high = make("High", window, {}, {300, 300});
    EXPECT_EQ(hit({0, 0}), high);
    low->add<Canvas>()->order = Layer::lifted;
    EXPECT_EQ(hit({0, 0}), low) << "as the guide does";
    low->get<Canvas>()->takesHits = false;
    EXPECT_EQ(hit({0, 0}), high);
    window->add<Clip>()->inset = {540, 0};
    EXPECT_EQ(hit({0, 0}), nullptr);
}

TEST_F(ControlsTest, AWidgetThatGoesDropsItsPressQuietly) {
    Object* button = make("Button", window, {}, {200, 200});
    noting(button);
    pointerDown(1, {0, 0});
    button->setActive(false);
    button->setActive(true);
    pointerUp(1, {0, 0});
    EXPECT_EQ(read(), "Button+ ");
    pointerDown(1, {0, 0});
    button->destroy();
    pointerUp(1, {0, 0});
    EXPECT_EQ(read(), "Button+ ");

    Object* once = make("Once", window, {}, {200, 200});
    once->add<Touch>()->clicked = [once](const Pointer&) {
        diary += "gone";
        once->destroy();
    };
    pass(0.4);
    tap({0, 0});
    tap({0, 0});
    EXPECT_EQ(read(), "gone");
}

TEST_F(ControlsTest, WhoTapsOnInHasteHitsOnlyWhatHeSaw) {
    int bought = 0;
    Object* offer = make("Offer", window, {}, {600, 400});
    Object* under = make("Buy", window, {}, {400, 400});
    Object* reward = make("Reward", window, {}, {200, 200});
    Object* panel = make("Panel", window, {}, {400, 400});
    for (Object* buy : {under, panel}) buy->add<Touch>()->clicked = [&](const Pointer&) { ++bought; };
    reward->add<Touch>()->clicked = [&](const Pointer&) { reward->setActive(false); };
    offer->add<Touch>()->clicked = [&](const Pointer&) { panel->setActive(true); };
    const struct {
        const char* what;
        bool isReward; // that goes, else an offer over which a panel opens
        std::vector<double> pauses;
        Vec2 at;
        int bought;
    } cases[] = {
        {"he taps on", true, {0.1, 0.3, 0.3}, {}, 0},
        {"and on", true, {0.3, 0.3, 0.3}, {}, 1},
        {"he has waited", true, {0.4}, {}, 1},
        {"his finger doesn't hit the same place", true, {0.1}, {90, 0}, 0},
        {"he means something beside it", true, {0.1}, {150, 0}, 1},
        {"he taps an offer twice", false, {0.1}, {}, 0},
        {"he has seen what opened", false, {0.4}, {}, 1},
        {"he levels something up", false, {0.4, 0.1, 0.1}, {}, 3},
    };
    for (const auto& [what, isReward, pauses, at, expected] : cases) {
        panel->setActive(false);
        for (Object* part : {under, reward}) part->setActive(isReward);
        pass(1);
        tap({0, 0});
        bought = 0;
        for (const double pause : pauses) {
            pass(pause);
            tap(at);
        }
        EXPECT_EQ(bought, expected) << what;
    }
}

// A panel may be covered while it opens, and a celebration begins before it can be closed.
TEST_F(ControlsTest, ATapThatNobodyHearsNeitherOpensAPanelNorShowsIt) {
    Object* offer = make("Offer", window, {}, {400, 400});
    Object* buy = make("Buy", window, {}, {400, 400});
    Object* cover = make("Cover", window, {}, {400, 400});
    noting(buy);
    for (Object* part : {buy, cover}) part->setActive(false);
    offer->add<Touch>()->clicked = [&](const Pointer&) {
        for (Object* part : {buy, cover}) part->setActive(true);
    };
    pass(0.1);
    tap({0, 0});
    pass(0.2);
    tap({0, 0});
    cover->setActive(false);
    pass(0.2);
    tap({0, 0});
    EXPECT_EQ(read(), "Buy+ Buy- ");

    pass(1);
    buy->setActive(false);
    cover->setActive(true);
    tap({0, 0});
    buy->setActive(true);
    cover->setActive(false);
    pass(0.2);
    tap({0, 0});
    EXPECT_EQ(read(), "Buy+ Buy- Buy! ") << "it has come by itself";
}

TEST_F(ControlsTest, EachFingerIsAPointerOfItsOwn) {
    noting(make("A", window, {-200, 0}, {200, 200}));
    noting(make("B", window, {200, 0}, {200, 200}));
    pointerDown(1, {-200, 0});
    pointerDown(2, {200, 0});
    pointerLost(1);
    pointerUp(2, {200, 0});
    EXPECT_EQ(read(), "A+ B+ A- B- B! ");
}

TEST_F(ControlsTest, AMouseHoversAndAFingerLeavesWhenItIsLifted) {
    Object* card = make("Card", window, {}, {200, 200});
    card->add<Touch>()->entered = [](const Pointer&) { diary += "in "; };
    card->get<Touch>()->left = [](const Pointer&) { diary += "out "; };
    pointerMove(mousePointer, {0, 0});
    pointerMove(mousePointer, {10, 0});
    pointerMove(mousePointer, {500, 0});
    EXPECT_EQ(read(), "in out ");
    tap({0, 0});
    EXPECT_EQ(read(), "in out ");
}

TEST_F(ControlsTest, OnePressOfTheBackKeyServesTheTopmostLayer) {
    const auto listen = [&](const char* name, int order) {
        Object* object = make(name, nullptr, {}, canvasSize);
        object->add<Canvas>()->order = order;
        object->add<BackKey>()->pressed = [object] {
            diary += object->name + " ";
            object->setActive(false);
        };
    };
    listen("Box", Layer::messageBox);
    listen("Page", Layer::page);
    listen("PopUp", Layer::popUp);
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(pressBack());
    EXPECT_FALSE(pressBack());
    EXPECT_EQ(read(), "Box PopUp Page ");
}

TEST_F(ControlsTest, ADeafButtonTakesTheTapAndSaysNothing) {
    noting(window);
    Object* object = make("Button", window, {}, {200, 200});
    auto* button = object->add<Button>();
    noting(object);
    pointerDown(1, {0, 0});
    pass(0.2);
    EXPECT_LT(object->scale.x, 1);
    pointerUp(1, {0, 0});
    pass(0.2);
    EXPECT_FLOAT_EQ(object->scale.x, 1);
    EXPECT_EQ(read(), "Button+ Button- Button! ");
    button->setInteractable(false);
    object->add<Touch>()->clicked = [](const Pointer&) { diary += "another listener"; };
    tap({0, 0});
    EXPECT_EQ(read(), "");
    button->setInteractable(true);
    pointerDown(1, {0, 0});
    button->setInteractable(false);
    pointerUp(1, {0, 0});
    EXPECT_EQ(read(), "Button+ Button- ") << "what has begun comes to its end";
}

TEST_F(ControlsTest, OneToggleOfAGroupIsOn) {
    Object* tabs = make("Tabs", window, {}, {900, 200});
    tabs->add<ToggleGroup>();
    Toggle* toggles[3];
    for (int i = 0; i < 3; ++i) {
        Object* tab = make("Tab", tabs, {float(i) * 300 - 300, 0}, {200, 200});
        make("On", tab, {}, {200, 200});
        toggles[i] = tab->add<Toggle>();
        toggles[i]->changed = [i](bool on) { diary += std::to_string(i) + (on ? "+ " : "- "); };
    }
    toggles[0]->set(true);
    tap({300, 0});
    tap({300, 0});
    EXPECT_EQ(read(), "0+ 0- 2+ ") << "the last one cannot be switched off";
    EXPECT_FALSE(toggles[0]->object().find("On")->active());
    EXPECT_TRUE(toggles[2]->object().find("On")->active());
    tabs->get<ToggleGroup>()->mayBeEmpty = true;
    tap({300, 0});
    EXPECT_EQ(read(), "2- ");
}

TEST_F(ControlsTest, ASliderFollowsTapsAndSidewaysDrags) {
    Object* object = make("Slider", window, {}, {400, 60});
    make("Knob", object, {}, {60, 60});
    auto* slider = object->add<Slider>();
    slider->least = 1;
    slider->most = 10;
    slider->wholeSteps = true;
    slider->changed = [](float value) { diary += std::to_string(int(value)) + " "; };
    slider->set(4.4f);
    slider->set(4);
    tap({190, 0});
    pointerDown(1, {0, 0});
    pointerMove(1, {-100, 10});
    pointerMove(1, {-900, 10});
    pointerUp(1, {-900, 10});
    EXPECT_EQ(read(), "4 10 3 1 ");
    EXPECT_FLOAT_EQ(object->find("Knob")->get<Widget>()->worldPosition().x, -200);
}

TEST_F(ControlsTest, ADragOnACellScrollsItsListAndCancelsTheClick) {
    ScrollView* list = makeList(10);
    pointerDown(1, {0, 150});
    pointerMove(1, {0, 180});
    pointerMove(1, {0, 280});
    EXPECT_EQ(read(), "Row0+ Row0- ");
    pointerUp(1, {0, 280});
    EXPECT_EQ(read(), "");
    EXPECT_FLOAT_EQ(list->position().y, 1 - 100.f / 600);
    tap({0, 150});
    EXPECT_EQ(read(), "Row1+ Row1- Row1! ");
}

TEST_F(ControlsTest, AListRunsOutAndStopsUnderTheFinger) {
    ScrollView* list = makeList(60);
    const auto flick = [] {
        pointerDown(1, {0, -100});
        for (int i = 1; i <= 5; ++i) {
            pointerMove(1, {0, float(i) * 50 - 100});
            pass(1.0 / 60);
        }
        pointerUp(1, {0, 150});
        read();
    };
    flick();
    const float released = list->position().y;
    pass(0.2);
    const float running = list->position().y;
    EXPECT_LT(running, released - 0.01f);
    tap({0, 0});
    EXPECT_EQ(read(), "") << "the touch only stops it";
    pass(0.2);
    EXPECT_FLOAT_EQ(list->position().y, running);
    tap({0, 0});
    EXPECT_NE(read(), "");
    flick();
    pass(5);
    const float rest = list->position().y;
    pass(1);
    EXPECT_FLOAT_EQ(list->position().y, rest);
}

TEST_F(ControlsTest, SoftEndsGiveAndComeBack) {
    ScrollView* list = makeList(10);
    const Widget* content = list->object().find("Viewport/Content")->get<Widget>();
    const float top = content->worldPosition().y;
    pass(0.1);
    pointerDown(1, {0, 0});
    pointerMove(1, {0, -30});
    pointerMove(1, {0, -130});
    EXPECT_FLOAT_EQ(content->worldPosition().y, top - 40);
    EXPECT_FLOAT_EQ(list->position().y, 1);
    pointerUp(1, {0, -130});
    pass(1);
    EXPECT_FLOAT_EQ(content->worldPosition().y, top);
}

TEST_F(ControlsTest, AListTellsOfEveryMovement) {
    ScrollView* list = makeList(10);
    list->moved = [](Vec2 at) { diary += std::to_string(int(at.y * 100 + 0.5f)) + " "; };
    pass(0.1);
    EXPECT_EQ(read(), "");
    list->setVertical(0.5f);
    EXPECT_FLOAT_EQ(list->position().y, 0.5f);
    list->setVertical(-3);
    EXPECT_EQ(read(), "50 0 ");
    Widget* content = list->object().find("Viewport/Content")->get<Widget>();
    content->setAnchoredPosition({0, 300});
    pass(0.1);
    EXPECT_EQ(read(), "50 ");
    wheel({0, 0}, 1);
    pass(0.5);
    EXPECT_TRUE(read().ends_with(" 80 "));
}

TEST_F(ControlsTest, AnItemIsBroughtIntoViewAlsoWhileTheWindowOpens) {
    window->setActive(false);
    ScrollView* list = makeList(10);
    Object* content = list->object().find("Viewport/Content");
    list->scrollTo(*content->children()[7]);
    EXPECT_FLOAT_EQ(list->position().y, 1 - 400.f / 600);
    window->setActive(true);
    list->scrollTo(*content->children()[5]);
    pass(0.5);
    EXPECT_FLOAT_EQ(list->position().y, 1 - 400.f / 600) << "it is in view already";
    list->scrollTo(*content->children()[1]);
    pass(0.5);
    EXPECT_FLOAT_EQ(list->position().y, 1 - 100.f / 600);
    for (int i = 3; i < 10; ++i) content->children()[std::size_t(i)]->setActive(false);
    pass(0.1);
    EXPECT_FLOAT_EQ(content->get<Widget>()->worldPosition().y, 200) << "what has become short begins at the top";
}

TEST_F(ControlsTest, TheChosenOptionIsToldAndShown) {
    Object* object = make("Zone", window, {}, {400, 80});
    make("Label", object, {}, {300, 80})->add<Text>();
    auto* choice = object->add<DropDown>();
    choice->changed = [](int value) { diary += std::to_string(value) + " "; };
    choice->setOptions({"一区", "二区", "三区"});
    tap({0, 0});
    ASSERT_TRUE(choice->isOpen());
    tap(Scenes::find("Window/DropDownList/Frame/Viewport/Content/三区")->get<Widget>()->worldPosition());
    EXPECT_FALSE(choice->isOpen());
    EXPECT_EQ(object->find("Label")->get<Text>()->text(), "三区");
    tap({0, 0});
    EXPECT_TRUE(pressBack());
    tap({0, 0});
    tap({0, 900});
    EXPECT_FALSE(choice->isOpen());
    choice->setOptions({"一区"});
    EXPECT_EQ(read(), "2 0 ");
}
