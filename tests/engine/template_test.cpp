/*
 * Writes small window files into a temporary folder, has them made into widgets and compares
 * sizes, places, texts and behaviour with what was written. Text goes through a file on disk to
 * the template reader and comes back as a tree of objects, which the tests look into by path.
 * Further tests read the mistakes reported for wrong files, check the game's own windows and
 * follow animation states through frames of chosen length. The file folders and the clock are
 * shared by the whole process, so they are set before each test, and the scenes are shut down
 * before the folder is removed.
 */
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/layout.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace fs = std::filesystem;

// Writes templates into a game folder of their own. Each test has other names: what is read once is kept.
class TemplateTest : public testing::Test {
protected:
    void SetUp() override {
        folder = fs::temp_directory_path() / "template_test";
        fs::create_directories(folder / "windows");
        Files::setFolders(folder / "data", folder);
        Clock::drive(1'700'000'000'000);
        Clock::setTimeScale(1);
    }
    void TearDown() override {
        Scenes::shutDown();
        fs::remove_all(folder);
    }
    void write(const std::string& name, const std::string& text) const {
        // The stream is a temporary, so the file is closed at the end of this statement and
        // complete before anyone reads it.
        std::ofstream(folder / "windows" / (name + ".window")) << text;
    }
    // The name has to be both that of the file and that of the window written in it. The result
    // belongs to the scene and lives until the scenes are shut down.
    Widget& make(const std::string& name, const std::string& text) const {
        write(name, text);
        return *widgetOf(*Templates::make(name));
    }

    fs::path folder;
};

static Widget& at(const Widget& window, std::string_view path) { return window.find<Widget>(path); }

TEST_F(TemplateTest, AWindowIsMadeAsItIsWritten) {
    // The raw string needs its own delimiter, because the quoted name in it contains a bracket
    // followed by a quotation mark, which would end a plain one. Backslashes reach the template
    // reader untouched, and it is the reader that turns them into line breaks and quotation marks.
    const Widget& window = make("Letter", R"~(
# A letter.
window Letter order=toast
  node Panel size=600,400
    text "Text (1)" "第一行\n\"二\"" at=topleft pos=20,-10 size=300,80 font=30 color=#ff8000
    image Seal at=bottomright size=90 hidden tag="the seal"
    button Go "出发" at=bottom pos=0,20 size=200,80
  node Edge at=fill size=fill,100 pad=30,0
)~");
    EXPECT_EQ(window.size(), canvasSize);
    EXPECT_EQ(window.object().get<Canvas>()->order, Layer::toast);
    const Text& text = window.find<Text>("Panel/Text (1)");
    EXPECT_EQ(text.text(), "第一行\n\"二\"");
    EXPECT_EQ(text.style.size, 30);
    EXPECT_EQ(text.style.color, (Color{255, 128, 0}));
    EXPECT_EQ(text.style.across, Align::Start);
    const Widget &label = at(window, "Panel/Text (1)"), &seal = at(window, "Panel/Seal");
    // The panel reaches from -300 to 300 and from -200 to 200. The label's upper left corner is at
    // -300 + 20 and 200 - 10, and its lower edge lies 80 below that, at 110.
    EXPECT_EQ(label.placing()(label.box().min), (Vec2{-280, 110}));
    // One number for a size means both sides: from the lower right corner the seal reaches up to
    // -200 + 90.
    EXPECT_EQ(seal.placing()(seal.box().max), (Vec2{300, -110}));
    EXPECT_FALSE(seal.object().active());
    EXPECT_EQ(seal.object().tag, "the seal");
    EXPECT_EQ(window.find<Text>("Panel/Go/Text").text(), "出发");
    const Widget& button = at(window, "Panel/Go");
    // The lower edge is at -200 + 20, and half the height of 80 leads to -140. A world position is
    // that of the pivot, so the pivot is in the middle although the button is placed by its lower
    // edge.
    EXPECT_EQ(button.worldPosition(), (Vec2{0, -140})) << "it shrinks about its middle under the finger";
    // The padding is taken off on both sides: 1080 - 2 * 30.
    EXPECT_EQ(at(window, "Edge").size(), (Vec2{1020, 100}));
}

TEST_F(TemplateTest, PiecesAreReusedAndChangedInPlace) {
    // The window uses a piece that is written further down, so the order within the file does not
    // matter. A range in braces makes one row per number, here Row3 to Row5, and empty braces in a
    // text stand for that number.
    const Widget& window = make("Shop", R"(
style .red color=#ff0000 font=50
style .stamp
  text Mark "新" .red at=topright
window Shop
  node List layout=column gap=10
    use ShopRow First
    use ShopRow Second .stamp
      text Name "灵药"
      image Extra
    use ShopRow Row{3..5}
      text Name "第{}件"
piece ShopRow node size=400,100
  text Name "名字" .red
)");
    EXPECT_EQ(window.find<Text>("List/First/Name").text(), "名字");
    EXPECT_EQ(window.find<Text>("List/Second/Name").text(), "灵药");
    // The line below the use changed the words of the piece's own Name, which keeps the size it
    // has from its style.
    EXPECT_EQ(window.find<Text>("List/Second/Name").style.size, 50);
    EXPECT_EQ(window.find<Text>("List/Second/Mark").text(), "新");
    // Name from the piece, Mark from the style and the added Extra. A second Name would make it
    // four.
    EXPECT_EQ(at(window, "List/Second").object().children().size(), 3u);
    EXPECT_EQ(window.find<Text>("List/Row4/Name").text(), "第4件");
    EXPECT_EQ(at(window, "List").height(), 5 * 100 + 4 * 10);
}

TEST_F(TemplateTest, AListScrollsWhatStandsInIt) {
    const Widget& window = make("Bag", R"(
window Bag
  scroll Items size=400,500 gap=10 stretch
    node Row{1..9} size=100,90
    node Viewport/Model hidden
  scroll Tabs size=400,100 sideways gap=5
    node Tab{1..9} size=100,90
  scroll Map bothways size=400,400 content=900,1200
    image House at=topleft pos=500,-700
)");
    // Nine rows of 90 with eight gaps of 10 make 890.
    EXPECT_EQ(at(window, "Items/Viewport/Content").size(), (Vec2{400, 9 * 100 - 10}));
    // Stretching overrules the written width of 100.
    EXPECT_EQ(at(window, "Items/Viewport/Content/Row1").width(), 400);
    // A path that starts with Viewport puts the node beside the content, so it does not count as a
    // row of the list.
    EXPECT_TRUE(window.has("Items/Viewport/Model"));
    EXPECT_EQ(at(window, "Tabs/Viewport/Content").size(), (Vec2{9 * 105 - 5, 100}));
    EXPECT_TRUE(window.find<ScrollView>("Tabs").horizontal);
    EXPECT_FALSE(window.find<ScrollView>("Tabs").vertical);
    const Widget &map = at(window, "Map/Viewport/Content"), &house = at(window, "Map/Viewport/Content/House");
    EXPECT_EQ(map.size(), (Vec2{900, 1200}));
    EXPECT_EQ(house.localPosition(), (Vec2{500, -700})) << "a map is no list";
}

TEST_F(TemplateTest, AWindowAndItsPiecesHaveTheClassesOfTheirNames) {
    struct Heavy : Component {
        std::string found;
        // Panel/Star is found only if the whole window stands before its class is created, so the
        // text tells which of the two came first.
        void created() override { found = object().find("Panel/Star") ? "all is there" : "too early"; }
    };
    struct Star : Component {};
    // The names must be known before the window is made, because making it is what looks for them.
    const ClassName<Heavy> heavy("Heavy");
    const ClassName<Star> star("Star");
    const Widget& window = make("Heavy", "window Heavy\n  node Panel\n    node Other\n    use Star\npiece Star\n");
    ASSERT_TRUE(window.object().get<Heavy>());
    EXPECT_EQ(window.object().get<Heavy>()->found, "all is there");
    EXPECT_TRUE(at(window, "Panel/Star").object().get<Star>());
    EXPECT_FALSE(at(window, "Panel/Other").object().get<Star>());
}

// Each case is a whole file and the first mistake expected in it, without the file's name. Lines
// count from 1 and empty ones count too, as the third case shows. A state that moves something
// missing is reported at the line of the widget that has the state.
TEST_F(TemplateTest, MistakesNameFileLineAndReason) {
    struct Case {
        std::string text;
        const char* mistake;
    };
    const Case cases[] = {
        {"window X\n  text Title \"open", "2: a quoted text does not end"},
        {"window X\n  label Title", "2: there is no kind of widget called label"},
        {"window X\n  node A\n\n  node B size=12,x", "4: size: \"x\" is no number"},
        {"window X\n  node A at=above", "2: at: \"above\" is no place like top, bottomleft or fill"},
        {"window X\n  node A colour=#ffffff", "2: colour: there is no such word"},
        {"window X\n  node A font=3", "2: font: a node has no such thing"},
        {"window X\n  node A color=#ffffff", "2: color: a node has no such thing"},
        {"window X\n  text A .nowhere", "2: there is no style .nowhere"},
        {"window X\n  use Nowhere", "2: there is no piece Nowhere"},
        {"window X\n  use Ring\npiece Ring\n  use Ring A\n  use Ring B", "4: Ring uses itself"},
        {"window X\n  node A\n    state open\n      B scale=1", "2: state open moves B, which is not there"},
        {"window X\n  node A\n    state open ease=soft",
            "3: \"soft\" is none of quad, cubic, quart, sine, back, bounce"},
        {"  node A", "1: this line stands below nothing"},
        {"button A", "1: a file holds windows, pieces and styles, no button"},
    };
    int number = 0;
    for (const Case& c : cases) {
        // Every case gets a file of its own, because a file that has been read is kept.
        const std::string name = "Wrong" + std::to_string(++number);
        write(name, c.text);
        const auto mistakes = Templates::check("windows/" + name + ".window");
        // Stops here if there is no mistake, since the next line reads the first one.
        ASSERT_FALSE(mistakes.empty()) << c.text;
        EXPECT_EQ(mistakes[0], "windows/" + name + ".window:" + c.mistake);
    }
}

TEST_F(TemplateTest, EveryWindowOfTheGameIsWrittenRight) {
    // Looks at the real windows in place of the temporary folder. The next SetUp sets the folders
    // back.
    Files::setFolders(folder / "data", ASSETS_DIR);
    for (int i = 0; i < 2; ++i) Loop::frame(0.6); // what other tests have read is forgotten
    ASSERT_TRUE(Sprites::open(ASSETS_DIR "/art/index.txt"));
    int count = 0;
    for (const auto& file : fs::directory_iterator(ASSETS_DIR "/windows")) {
        if (file.path().extension() != ".window") continue;
        for (const std::string& mistake : Templates::check(file.path().filename())) ADD_FAILURE() << mistake;
        ++count;
    }
    // Without this the test would also pass if the folder held no windows at all.
    EXPECT_GT(count, 2);
}

TEST_F(TemplateTest, AChangedFileIsReadAnew) {
    make("Fresh", "window Fresh\n  text Title \"old\"\n");
    write("Fresh", "window Fresh\n  text Title \"new\"\n");
    // Both versions are written within moments and could carry the same time. Five seconds ahead,
    // the second is surely newer.
    fs::last_write_time(folder / "windows/Fresh.window", fs::file_time_type::clock::now() + std::chrono::seconds(5));
    for (int i = 0; i < 2; ++i) Loop::frame(0.6);
    EXPECT_EQ(widgetOf(*Templates::make("Fresh"))->find<Text>("Title").text(), "new");
}

class AnimatorTest : public TemplateTest {};

TEST_F(AnimatorTest, StatesPlayFromTheirStartAndTellOfTheirEnd) {
    // A value with > between its parts runs from one to the next over the state's seconds, and @
    // gives the share of that time at which a value sets in. An indented line below a state moves
    // the child it names.
    const Widget& window = make("Door", R"(
window Door
  node Panel pos=0,100
    state open secs=1 scale=0>1 pos=0,-200>0,0 next=rest
    state rest
    state shake secs=1 loop
      Knob turn=0>90>0 active=no@.5>yes@.8
    image Knob
)");
    Object& panel = at(window, "Panel").object();
    Animator& animator = *panel.get<Animator>();
    std::string ends;
    animator.ended = [&](const std::string& state) { ends += state + " "; };
    EXPECT_EQ(panel.scale.x, 0) << "nobody sees it otherwise before the first frame";
    // The first frame after a state begins does not count, however long it is. That is why other
    // tests here pass a frame of 0 before they measure.
    Loop::frame(3);
    EXPECT_EQ(panel.scale.x, 0) << "a long frame before it does not swallow the beginning";
    Loop::frame(0.25);
    EXPECT_FLOAT_EQ(panel.scale.x, 0.25f);
    // A state's position is added to the place of the widget. A quarter of the way from -200 to 0
    // is -150, on top of the 100 of the panel.
    EXPECT_FLOAT_EQ(panel.position.y, 100 - 150);
    EXPECT_FLOAT_EQ(animator.progress(), 0.25f);
    Loop::frame(0.8);
    Loop::frame(0.1);
    // 1.05 seconds end the state of one second and lead on to rest, which has no length and ends
    // as well.
    EXPECT_EQ(ends, "open rest ");
    EXPECT_EQ(panel.position.y, 100);

    const Object& knob = *panel.find("Knob");
    animator.play("shake");
    // An unknown name changes nothing, and shake goes on.
    animator.play("no such state");
    Loop::frame(0);
    Loop::frame(0.75);
    // Three quarters in, the second stretch from 90 back to 0 is half done. The knob is off
    // between 0.5 and 0.8.
    EXPECT_FLOAT_EQ(knob.rotation, 45);
    EXPECT_FALSE(knob.active());
    Loop::frame(1.75);
    // 2.5 seconds in all are half of the third round, where the turn is at its peak.
    EXPECT_FLOAT_EQ(knob.rotation, 90) << "it goes round";
    animator.play("rest");
    // The new state says nothing of the knob, so what the last one moved goes back to its place at
    // once, without a frame.
    EXPECT_EQ(knob.rotation, 0);
    EXPECT_TRUE(knob.active());
    panel.setActive(false);
    panel.setActive(true);
    EXPECT_EQ(animator.state(), "open") << "showing restarts it";
}

TEST_F(AnimatorTest, AWindowOverThePausedBattleMovesInRealTime) {
    const Widget& window = make("Paused", "window Paused\n  node Panel\n    state open secs=1 turn=0>90\n");
    Clock::setTimeScale(0);
    const Object& panel = at(window, "Panel").object();
    // Takes the frame that does not count, so that the stillness after the next one is due to the
    // stopped game time alone.
    Loop::frame(0);
    Loop::frame(0.5);
    EXPECT_EQ(panel.rotation, 0);
    runInRealTime(window.object());
    Loop::frame(0.5);
    EXPECT_EQ(panel.rotation, 45);
}

TEST_F(AnimatorTest, WhatMovesCanBePlacedAnewMeanwhile) {
    const Widget& window = make("Slide", "window Slide\n  node Panel\n    state open secs=1 pos=100,0>0,0\n");
    Object& panel = at(window, "Panel").object();
    Loop::frame(0);
    at(window, "Panel").setAnchoredPosition({0, 500});
    Loop::frame(0.5);
    // The animation's offset is halfway from 100 to 0 and is added to the new place. Had the old
    // place been remembered, the height would be 0.
    EXPECT_EQ(panel.position.xy(), (Vec2{50, 500}));
    Loop::frame(0.6);
    EXPECT_EQ(panel.position.xy(), (Vec2{0, 500}));
}
