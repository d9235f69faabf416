/*
 * Checks where widgets stand and how large they are, alone, turned and inside layouts, and then
 * what is built on that: texts that grow, rows made from a list of values, the order of canvases,
 * fading and the way from the battle to the canvas. Most tests build a tree, change it and read it
 * at once with no frame in between, because a layout has to be right within the same call.
 * Positions count from the middle of the parent unless its pivot is moved, with y upwards. One
 * test compares a tree with a long random history with a fresh copy of it.
 */
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/draw/field.h"
#include "engine/log.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/layout.h"

#include <gtest/gtest.h>

static Widget& widget(const char* name, Object* parent = nullptr, Vec2 size = {100, 100}) {
    Widget& made = *Object::create(name, parent)->add<Widget>();
    made.setSize(size);
    return made;
}

static void expectAt(Vec2 found, Vec2 expected, const char* what) {
    EXPECT_NEAR(found.x, expected.x, 0.01f) << what;
    EXPECT_NEAR(found.y, expected.y, 0.01f) << what;
}

class WidgetTest : public testing::Test {
protected:
    void TearDown() override { Scenes::shutDown(); }
};

TEST_F(WidgetTest, RectanglesFollowAnchorsAndPivots) {
    Widget& panel = widget("Panel", nullptr, {400, 200});
    panel.setAnchoredPosition({100, 50});
    struct Case {
        const char* what;
        // The size is the parent's share between low and high plus delta. The position leads from
        // the anchor to the pivot.
        Vec2 low, high, pivot, position, delta;
        Vec2 size, world, middle;
    };
    // The panel reaches from -100 to 300 and from -50 to 150. In the corner case the pivot is at
    // 300 - 20 and 150 - 10, and the middle lies half of 60 by 40 further in. In the margin case
    // 400 - 40 and 200 - 20 make the size.
    const Case cases[] = {
        {"in the middle", {.5f, .5f}, {.5f, .5f}, {.5f, .5f}, {10, 20}, {60, 40}, {60, 40}, {110, 70}, {110, 70}},
        {"in the corner", {1, 1}, {1, 1}, {1, 1}, {-20, -10}, {60, 40}, {60, 40}, {280, 140}, {250, 120}},
        {"filling with a margin", {0, 0}, {1, 1}, {.5f, .5f}, {0, 0}, {-40, -20}, {360, 180}, {100, 50}, {100, 50}},
        {"a bar along the top", {0, 1}, {1, 1}, {.5f, 1}, {0, 0}, {0, 30}, {400, 30}, {100, 150}, {100, 135}},
    };
    for (const Case& c : cases) {
        Widget& child = widget("Child", &panel.object());
        child.setAnchors(c.low, c.high);
        child.setPivot(c.pivot);
        child.setSizeDelta(c.delta);
        child.setAnchoredPosition(c.position);
        expectAt(child.size(), c.size, c.what);
        expectAt(child.worldPosition(), c.world, c.what);
        expectAt(child.placing()(child.box().center()), c.middle, c.what);
    }
}

TEST_F(WidgetTest, TurnedAndScaledWidgetsAreFoundWhereTheyAreSeen) {
    Widget& panel = widget("Panel", nullptr, {400, 200});
    panel.object().rotation = 90;
    panel.object().scale = {2, 2};
    Widget& child = widget("Child", &panel.object(), {40, 20});
    child.setAnchoredPosition({100, 0});
    // 100 to the right in the panel is 200 after scaling, and the quarter turn makes that 200 up.
    expectAt(child.worldPosition(), {0, 200}, "a quarter turn leads up");
    // On the canvas the child is 80 by 40 and stands upright, from -20 to 20 and from 160 to 240.
    // The second point would lie inside if the turn were forgotten.
    EXPECT_TRUE(child.holds({15, 235}));
    EXPECT_FALSE(child.holds({35, 215}));
    child.setWorldPosition({-50, 20});
    expectAt(child.worldPosition(), {-50, 20}, "moved in canvas units");
    // Going back, the turn makes (-50, 20) into (20, 50), and the scale of 2 halves that.
    expectAt(child.anchoredPosition(), {10, 25}, "in the panel's own units");
}

TEST_F(WidgetTest, AListIsRightWithinTheSameCallAlsoWhileHidden) {
    Widget& list = widget("List", nullptr, {300, 500});
    // Hidden from the start, so nothing here can rely on a frame or on being shown to put the rows
    // in order.
    list.object().setActive(false);
    Layout& column = *list.object().add<Layout>();
    column.spacing = {0, 10};
    column.top = column.bottom = 20;
    column.fitsHeight = true;
    Widget& first = widget("First", &list.object(), {100, 50});
    Widget& second = widget("Second", &list.object(), {100, 70});
    Widget& third = widget("Third", &list.object(), {100, 30});
    EXPECT_EQ(list.height(), 20 + 50 + 10 + 70 + 10 + 30 + 20);
    // Counted down from the upper edge, which is half the height above the middle: 105 - 175 =
    // -70. The last 15 are half of the row itself.
    EXPECT_EQ(third.localPosition().y, list.height() / 2 - 20 - 50 - 10 - 70 - 10 - 15);

    second.object().setActive(false);
    EXPECT_EQ(list.height(), 20 + 50 + 10 + 30 + 20) << "a hidden row leaves no gap";
    first.setHeight(90);
    EXPECT_EQ(third.localPosition().y, list.height() / 2 - 20 - 90 - 10 - 15);
    third.object().toBack();
    EXPECT_EQ(third.localPosition().y, list.height() / 2 - 20 - 15);
    third.object().destroy();
    EXPECT_EQ(list.height(), 20 + 90 + 20);
}

TEST_F(WidgetTest, LayoutsInsideOfLayoutsGrowTogether) {
    Widget& outer = widget("Outer", nullptr, {600, 100});
    Layout& column = *outer.object().add<Layout>();
    column.fitsHeight = column.stretches = true;
    Widget& grid = widget("Grid", &outer.object());
    Layout& cells = *grid.object().add<Layout>();
    cells.kind = Layout::Kind::Grid;
    cells.cell = {190, 50};
    cells.spacing = {10, 10};
    cells.fitsHeight = true;
    for (int i = 0; i < 7; ++i) widget("Cell", &grid.object());
    EXPECT_EQ(grid.width(), 600);
    // Three cells of 190 with two gaps take 590 of the 600, so seven cells need three rows: 3 * 50
    // + 2 * 10.
    EXPECT_EQ(outer.height(), 170) << "three cells a row, three rows";
    // The new width has to go down to the grid, and the new height of the grid back up to the
    // column, before the next line reads it.
    outer.setWidth(400);
    EXPECT_EQ(outer.height(), 230) << "two cells a row, four rows";
    const Widget& last = *widgetOf(*grid.object().children().back());
    // Half the height of 230 is 115. Three rows with their gaps take 180, and 25 is half a cell.
    expectAt(last.localPosition(), {-200 + 95, 115 - 180 - 25}, "the seventh begins the fourth row");
}

TEST_F(WidgetTest, ARowOfAnyKindPutsItsChildrenWhereTheyBelong) {
    struct Case {
        const char* what;
        Layout layout;
        Vec2 first, last;
    };
    // Starts from a layout with its default values, so a case names just what it changes.
    const auto layout = [](Layout::Kind kind, auto change) {
        Layout made;
        made.kind = kind;
        change(made);
        return made;
    };
    using Kind = Layout::Kind;
    // The list is 400 by 300 and has three children of 100 by 100. In the first row the middle of
    // the last one is at -150 + 2 * 110. In the grid the third child begins the second row. Both
    // arcs run from right to left, and two steps of 90 degrees cover the same half circle as the
    // plain one.
    const Case cases[] = {
        {"a row from the left",
            layout(Kind::Row,
                [](Layout& l) {
                    l.spacing = {10, 0};
                }),
            {-150, 100}, {70, 100}},
        {"a row in the middle", layout(Kind::Row, [](Layout& l) { l.across = l.down = Align::Middle; }), {-100, 0},
            {100, 0}},
        {"a column at the lower right", layout(Kind::Column, [](Layout& l) { l.across = l.down = Align::End; }),
            {150, 50 - 150 + 200}, {150, -100}},
        {"a grid of two columns", layout(Kind::Grid, [](Layout& l) { l.columns = 2; }), {-150, 100}, {-150, 0}},
        {"a half circle", layout(Kind::Arc, [](Layout& l) { l.radius = 80; }), {80, 0}, {-80, 0}},
        {"a fan about the top", layout(Kind::Arc, [](Layout& l) { l.radius = 80, l.angleStep = 90; }), {80, 0},
            {-80, 0}},
    };
    for (const Case& c : cases) {
        Widget& list = widget("List", nullptr, {400, 300});
        list.object().add<Layout>(c.layout);
        std::vector<Widget*> children;
        // The children come after the layout, so each one added must move those before it to their
        // final places.
        for (int i = 0; i < 3; ++i) children.push_back(&widget("Child", &list.object()));
        expectAt(children.front()->localPosition(), c.first, c.what);
        expectAt(children.back()->localPosition(), c.last, c.what);
    }
}

// Walks both trees side by side. The second must have at least as many children at each level as
// the first, which a copy has.
static void expectSame(const Object& a, const Object& b) {
    const Widget &one = *widgetOf(a), &other = *widgetOf(b);
    expectAt(one.size(), other.size(), "size");
    expectAt(one.localPosition(), other.localPosition(), "place");
    for (std::size_t i = 0; i < a.children().size(); ++i) expectSame(*a.children()[i], *b.children()[i]);
}

TEST_F(WidgetTest, ALongHistoryLeavesNoTraceInALayout) {
    // A fixed seed makes a failing round come back on the next run.
    Chance::seed(7);
    Widget& window = widget("Window", nullptr, {600, 900});
    std::vector<Object*> all{&window.object()};
    // The upper end of a range of whole numbers is left out, so the size is a fitting bound here,
    // as 7 is for the cases below. Nothing is taken out of the list or destroyed, so its pointers
    // stay valid.
    const auto any = [&]() -> Object& { return *all[std::size_t(Chance::range(0, int(all.size())))]; };
    for (int round = 0; round < 400; ++round) {
        Object& object = any();
        Widget& changed = *widgetOf(object);
        switch (Chance::range(0, 7)) {
        case 0: {
            if (all.size() > 60) break;
            Widget& child = widget("Child", &object, {Chance::range(10.f, 90.f), Chance::range(10.f, 90.f)});
            // One in three is stretched over its parent's width, so that its size hangs on what
            // happens above it.
            if (Chance::range(0, 3) == 0) child.setAnchors({0, 0}, {1, 0});
            all.push_back(&child.object());
            break;
        }
        case 1:
            if (object.get<Layout>()) break;
            object.add<Layout>()->kind = Layout::Kind(Chance::range(0, 4));
            object.get<Layout>()->fitsHeight = Chance::range(0, 2);
            object.get<Layout>()->stretches = Chance::range(0, 2);
            break;
        case 2:
            // The window itself stays shown, since the comparison starts from it.
            if (&object != all[0]) object.setActive(!object.active());
            break;
        case 3:
            changed.setSize({Chance::range(10.f, 300.f), Chance::range(10.f, 300.f)});
            break;
        case 4:
            object.toFront();
            break;
        case 5:
            if (Layout* layout = object.get<Layout>()) layout->setSpacing({Chance::range(0.f, 9.f), 4});
            break;
        case 6:
            changed.setPivot({Chance::fraction(), Chance::fraction()});
            break;
        }
        // Reads a size somewhere in the tree, which may bring a part of it up to date before the
        // next change. Different mixtures of fresh and stale layouts come up this way.
        any().get<Widget>()->size();
        Object* fresh = window.object().copy(nullptr);
        // The copy is laid out anew from its values, so it shows what the tree should look like
        // without its history.
        for (Layout* layout : fresh->all<Layout>()) layout->rebuild();
        expectSame(window.object(), *fresh);
        fresh->destroy();
        // Ends at the first bad round. Later ones would only repeat its failures.
        ASSERT_FALSE(HasFailure()) << "in round " << round;
    }
}

TEST_F(WidgetTest, ATextGrowsWithItsWordsAndPushesTheNextRowDown) {
    Widget& list = widget("List", nullptr, {300, 500});
    list.object().add<Layout>()->stretches = true;
    Widget& letter = widget("Letter", &list.object());
    Text& text = *letter.object().add<Text>();
    // With a text on the same object the layout takes its height from the text, whose lines break
    // at the width given by the list.
    letter.object().add<Layout>()->fitsHeight = true;
    Widget& next = widget("Next", &list.object());
    text.set("你好");
    const float oneLine = letter.height(), before = next.localPosition().y;
    EXPECT_GT(oneLine, 0);
    text.set("路漫漫其修远兮，吾将上下而求索。路漫漫其修远兮，吾将上下而求索。");
    EXPECT_GE(letter.height(), 2 * oneLine);
    EXPECT_EQ(letter.height(), text.preferredHeight());
    // The list keeps its own height, so its middle stays put and the next row moves down by the
    // whole growth.
    EXPECT_FLOAT_EQ(next.localPosition().y, before - (letter.height() - oneLine));
}

TEST_F(WidgetTest, AMissingWidgetCanBeUsedAndIsLoggedOnce) {
    static int warnings;
    warnings = 0;
    // Counts just this one message, so other warnings do not disturb the sum.
    setLogSink([](LogLevel, std::string_view text) { warnings += text == "there is no widget Window/Panel/Tilte"; });
    Widget& window = widget("Window");
    widget("Panel", &window.object());
    window.text("Panel/Tilte", "abc");
    // A path that leads nowhere still gives something to write to. It keeps its values between
    // calls, as the text read below shows, but does not join the window.
    window.find<Text>("Panel/Tilte").color = black;
    EXPECT_EQ(window.find<Text>("Panel/Tilte").text(), "abc");
    EXPECT_FALSE(window.has("Panel/Tilte"));
    setLogSink(nullptr);
    EXPECT_EQ(warnings, 1);
}

TEST_F(WidgetTest, RowsAreCopiedReusedAndHidden) {
    Widget& window = widget("Window");
    Widget& list = widget("List", &window.object());
    Widget& model = widget("Row", &list.object());
    widget("Name", &model.object()).object().add<Text>();
    const auto names = [&] {
        std::string all;
        for (const Object* row : list.object().children())
            if (row->active()) all += row->find("Name")->get<Text>()->text() + " ";
        return all;
    };
    const auto fill = [&](std::vector<std::string> values) {
        window.rows("List", values, [](Widget& row, const std::string& value, int number) {
            row.text("Name", std::to_string(number) + value);
        });
    };
    fill({"a", "b", "c"});
    EXPECT_EQ(names(), "0a 1b 2c ");
    const Object* second = list.object().children()[2];
    // Two values for three rows: the rows already there are filled again in place, and the one
    // left over is hidden, not destroyed.
    fill({"d", "e"});
    EXPECT_EQ(names(), "0d 1e ");
    EXPECT_EQ(list.object().children()[2], second);
    fill({});
    // With no values nothing is shown, not even the model.
    EXPECT_EQ(names(), "");
}

TEST_F(WidgetTest, CanvasesOfAllWindowsShareOneOrder) {
    Widget& page = widget("Page");
    Widget& popUp = widget("PopUp");
    Widget& button = widget("Button", &page.object());
    page.object().add<Canvas>()->order = Layer::page;
    popUp.object().add<Canvas>()->order = Layer::popUp;
    const auto names = [] {
        std::string all;
        for (const Canvas* canvas : canvasesInOrder()) all += canvas->object().name + " ";
        return all;
    };
    EXPECT_EQ(names(), "Page PopUp ");
    Canvas* lifted = button.object().add<Canvas>();
    EXPECT_EQ(names(), "Page Button PopUp ") << "an equal order keeps the scene's";
    // The order is a plain field that nobody is told about, so the list must look at it afresh
    // whenever it is asked for.
    lifted->order = Layer::lifted;
    EXPECT_EQ(names(), "Page PopUp Button ");
    button.object().remove(*lifted);
    popUp.object().setActive(false);
    EXPECT_EQ(names(), "Page ");
}

TEST_F(WidgetTest, FadingTakesTheDrawingOrTheWholeGroup) {
    Clock::drive(1'700'000'000'000);
    Clock::setTimeScale(1);
    Widget& icon = widget("Icon");
    Image& image = *icon.object().add<Image>();
    Widget& panel = widget("Panel");
    tweenAlpha(icon.object(), 0, 1);
    tweenAlpha(panel.object(), 0, 1);
    Clock::advance(0.5);
    // Steps the tweens directly. No frame of the scene is needed for them.
    stepTweens();
    EXPECT_NEAR(image.alpha(), 0.5f, 0.01f);
    // The panel has no drawing of its own to fade, so the tween gave it a group. The icon has an
    // image, and that is what fades there.
    ASSERT_TRUE(panel.object().get<Group>());
    EXPECT_NEAR(panel.object().get<Group>()->alpha, 0.5f, 0.01f);
}

TEST_F(WidgetTest, ThingsOfTheBattleAreFoundOnTheCanvas) {
    // It looks at the sum of the first two, (10, 21), and sees 12 up and 12 down from there. The
    // upper edge is 1200 on the canvas, so one unit of the battle is 100 of the canvas.
    const Camera camera{{10, 20}, {0, 1}, 12};
    expectAt(camera.toCanvas({10, 21}), {0, 0}, "what the camera looks at");
    expectAt(camera.toCanvas({10, 33}), {0, 1200}, "the upper edge");
    expectAt(camera.toWorld(camera.toCanvas({3, 4})), {3, 4}, "there and back");
    expectAt(camera.inView({10, 33}), {0.5f, 1}, "in shares of the view");
    expectAt(camera.inView(camera.view().min), {0, 0}, "the lower left corner");
}
