/*
 * Builds small scenes of single-coloured surfaces, has the canvases drawn into a painter's list of
 * quads and checks which quads come out, in which order and with which colour or corners. Red
 * serves as the name of a surface, so a whole picture can be compared as one line of text. Nothing
 * needs a screen: the tests read the picture that was collected. The tests of particles and strips
 * also move the loop on, since these change with time.
 */
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/effect.h"

#include <gtest/gtest.h>

// Draws plain surfaces and looks at what has become of them.
class DrawingTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::drive(1'700'000'000'000);
        Clock::setTimeScale(1);
    }
    void TearDown() override { Scenes::shutDown(); }

    static Widget& surface(const char* name, Object* parent, std::uint8_t red, Vec2 size = {100, 100}) {
        Widget& made = *Object::create(name, parent)->add<Widget>();
        made.setSize(size);
        Image* image = made.object().add<Image>();
        image->set("plain");
        image->color = {red, 0, 0, 255};
        return made;
    }
    const std::vector<Quad>& draw() {
        // The canvas has its origin in the middle and y upwards, the picture in the upper left
        // corner and y downwards: x becomes 540 + x, and y becomes 1200 - y.
        painter.begin({1, 0, 0, -1, 540, 1200}, 1080, 2400);
        drawCanvases(painter);
        return painter.picture().quads;
    }
    // The red of each surface, back to front, or its alpha where it is not whole.
    std::string seen() {
        std::string all;
        for (const Quad& quad : draw()) {
            // The first corner stands for the whole quad, because a surface has one colour all
            // over.
            const Color color = quad[0].color;
            all += (color.a < 255 ? "@" + std::to_string(color.a) : std::to_string(color.r)) + " ";
        }
        return all;
    }

    Painter painter;
};

TEST_F(DrawingTest, ThePlayerSeesWhatIsShownInItsOrder) {
    Widget& page = surface("Page", nullptr, 10);
    page.object().add<Canvas>();
    Widget& button = surface("Button", &page.object(), 20);
    Widget& mark = surface("Mark", &button.object(), 30);
    Widget& other = surface("Other", &page.object(), 40);
    EXPECT_EQ(seen(), "10 20 30 40 ");
    button.object().get<Image>()->drawn = false;
    other.object().setActive(false);
    EXPECT_EQ(seen(), "10 30 ") << "an undrawn widget's children stay";
    other.object().setActive(true);
    // Further back among its siblings means drawn earlier, so it comes before the button's child.
    other.object().toBack();
    EXPECT_EQ(seen(), "10 40 30 ");

    Widget& popUp = surface("PopUp", nullptr, 50);
    popUp.object().add<Canvas>()->order = Layer::popUp;
    EXPECT_EQ(seen(), "10 40 30 50 ");
    Canvas* lifted = mark.object().add<Canvas>();
    lifted->order = Layer::lifted;
    // The mark is still a child of the button but is drawn with its own canvas, after the pop-up.
    // Taking the canvas off puts it back in its old turn.
    EXPECT_EQ(seen(), "10 40 50 30 ") << "the guide lifts its target over everything";
    mark.object().remove(*lifted);
    EXPECT_EQ(seen(), "10 40 30 50 ");
}

TEST_F(DrawingTest, AGroupFadesAllBelowItAlsoWhatIsLifted) {
    Widget& page = surface("Page", nullptr, 10);
    page.object().add<Canvas>();
    Widget& panel = surface("Panel", &page.object(), 20);
    Widget& icon = surface("Icon", &panel.object(), 30);
    panel.object().add<Group>()->alpha = 0.5f;
    setAlpha(icon.object(), 0.5f);
    // The panel has 255 * 0.5, rounded to 128. The icon has its own half and that of the group
    // above it, a quarter or 64.
    EXPECT_EQ(seen(), "10 @128 @64 ");
    icon.object().add<Canvas>()->order = Layer::lifted;
    // A canvas of its own changes when the icon is drawn, not which groups fade it.
    EXPECT_EQ(seen(), "10 @128 @64 ");
    setAlpha(panel.object(), 0);
    // The zero went to the group and not just to the panel's image, as the icon has gone too. What
    // cannot be seen gives no quad.
    EXPECT_EQ(seen(), "10 ");
}

TEST_F(DrawingTest, AListShowsOnlyWhatLiesInItsWindow) {
    Widget& page = surface("Page", nullptr, 10);
    page.object().add<Canvas>();
    Widget& view = surface("Viewport", &page.object(), 20, {200, 200});
    // Takes 10 off above and below, which leaves 90 of the 100 on either side of the middle.
    view.object().add<Clip>()->inset = {0, 10};
    Widget& content = surface("Content", &view.object(), 30, {200, 1000});
    // Reaches from 400 to 500, far outside the 90 that can be seen, so it gives no quad and three
    // remain.
    surface("Far", &content.object(), 40).setAnchoredPosition({0, 450});
    const auto& quads = draw();
    ASSERT_EQ(quads.size(), 3u);
    // Both start at the opposite edge of the picture, so that any corner replaces them.
    float top = 2400, bottom = 0;
    for (const Vertex& corner : quads[2]) {
        top = std::min(top, corner.at.y);
        bottom = std::max(bottom, corner.at.y);
    }
    EXPECT_EQ(top, 1200 - 90);
    EXPECT_EQ(bottom, 1200 + 90);
}

TEST_F(DrawingTest, EffectsBeginAnewWhenTheyAreShown) {
    Widget& page = surface("Page", nullptr, 10);
    page.object().add<Canvas>();
    Object* sparks = Object::create("Sparks", &page.object());
    sparks->add<Widget>();
    Particles& particles = *sparks->add<Particles>();
    particles.sprite = "plain";
    particles.burst = 5;
    particles.rate = 0;
    particles.life = {0.4f, 0.5f};
    // One quad is the page itself, the others are particles.
    const auto count = [&] { return draw().size() - 1; };
    Loop::frame(0.1);
    EXPECT_EQ(count(), 5u);
    // One second is longer than the longest life of 0.5, and with a rate of 0 no new ones follow
    // the burst.
    for (int i = 0; i < 10; ++i) Loop::frame(0.1);
    EXPECT_EQ(count(), 0u);
    EXPECT_TRUE(particles.over());
    sparks->setActive(false);
    // Showing starts the burst again, even while game time stands still.
    sparks->setActive(true);
    Clock::setTimeScale(0);
    Loop::frame(0.1);
    EXPECT_EQ(count(), 5u);
    for (int i = 0; i < 10; ++i) Loop::frame(0.1);
    EXPECT_EQ(count(), 5u) << "they stand still while the game pauses";
    runInRealTime(page.object());
    for (int i = 0; i < 10; ++i) Loop::frame(0.1);
    EXPECT_EQ(count(), 0u);
}

TEST_F(DrawingTest, AStripRunsOnceOrForEver) {
    Sprite drawing = *Sprites::find("plain");
    drawing.name = "four frames";
    drawing.frames = 4;
    drawing.nextFrame = 1;
    drawing.pixels.right = 1;
    Sprites::add(drawing);
    Widget& flame = surface("Flame", nullptr, 10);
    Image& image = *flame.object().get<Image>();
    image.set("four frames");
    Strip& strip = *flame.object().add<Strip>();
    strip.framesPerSecond = 10;
    int ends = 0;
    strip.ended = [&] { ++ends; };
    Loop::frame(0.25);
    // 2.5 frames have passed, and the begun one is shown.
    EXPECT_EQ(image.frame, 2);
    for (int i = 0; i < 5; ++i) Loop::frame(0.1);
    EXPECT_EQ(image.frame, 3) << "the last one stays";
    EXPECT_EQ(ends, 1);
    strip.loops = true;
    strip.restart();
    // 5.5 frames have passed, and the fifth after the start is number 1 in the second round of
    // four.
    Loop::frame(0.55);
    EXPECT_EQ(image.frame, 1);
}
