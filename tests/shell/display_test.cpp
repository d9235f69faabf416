/*
 * Checks what moves on the screen: frame animations, repeating surfaces, snapping lists, figures
 * on paths and the callbacks of animated states. The windows are mostly built from short templates
 * written in the tests. pass() lets time run, after which the tests read positions, scales,
 * sprites or drawn pixels.
 */
#include "engine/draw/painter.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/pointer.h"
#include "engine/widgets/widget.h"
#include "shell/shell_fixture.h"
#include "shell/windows/display.h"
#include "shell/windows/frame_animations.h"

using namespace Developer::Animation;

TEST_F(ShellTest, FramesThatDoNotLoopStayOnTheLast) {
    Object* object = Object::create("Fire");
    object->add<Widget>();
    const Image* image = object->add<Image>();
    auto* animation = object->add<UIFramesAnimation>();
    // Four frames are shown in turn. The end is told once, although more than a second passes, and
    // Stop goes back to the first frame instead of leaving the last.
    animation->frames = {"star_off", "star_on", "lock", "heart"};
    animation->loop = false;
    int ends = 0;
    animation->OnLastFrame = [&] { ++ends; };
    pass(0.35);
    EXPECT_EQ(ends, 0);
    pass(1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(image->sprite, "heart");
    animation->Stop();
    EXPECT_EQ(image->sprite, "star_off");
}

TEST_F(ShellTest, TheCellsOfASheetFollowRowByRow) {
    Object* object = Object::create("Sheet");
    object->add<Widget>();
    const auto* surface = object->add<TextureSurface>();
    object->add<UVFramesAnimation>()->SetSourceFrames("heart", 2, 4);
    pass(0.55);
    // Two rows of four columns make a cell a quarter wide and half as high as the sheet. An offset
    // of 0.25 is therefore the second column.
    EXPECT_EQ(surface->scale, (Vec2{0.25f, 0.5f}));
    EXPECT_EQ(surface->offset, (Vec2{0.25f, 0.5f}));
}

TEST_F(ShellTest, ASurfaceRepeatsItsDrawingWithinItsWidget) {
    // Red on the left, blue on the right.
    Page page{8, 8, {}, {}};
    for (int i = 0; i < 64; ++i) page.pixels.push_back(i % 8 < 4 ? 0xffff0000 : 0xff0000ff);
    Sprites::add({.name = "two_halves", .page = Pages::add(std::move(page)), .size = {8, 8}, .pixels = {0, 0, 8, 8}});
    Templates::provide("Band", "window Band\n  node Cloth size=80,20 with=TextureSurface");
    // drawCanvases is not told which canvas to draw, so the standing scene is switched off to keep
    // the band alone in the picture.
    Scenes::find("ForeverUI")->setActive(false);
    auto& surface = *Templates::make("Band")->find("Cloth")->get<TextureSurface>();
    surface.mainTexture = "two_halves";
    // Every tenth pixel of the middle line, from beside the widget to beside it.
    const auto seen = [] {
        constexpr int width = 100, height = 20;
        Painter painter;
        // Puts the origin in the middle of the picture and turns the y axis round. The cloth, 80
        // wide, then covers the pixels from 10 to 90, so the samples at 5 and 95 fall beside it.
        painter.begin({1, 0, 0, -1, width / 2, height / 2}, width, height);
        drawCanvases(painter);
        std::vector<std::uint32_t> pixels(width * height, 0xff000000);
        rasterize(painter.picture(), {pixels.data(), width, height, width}, {0, 0, width, height});
        std::string colors;
        for (int x = 5; x < width; x += 10) {
            const std::uint32_t pixel = pixels[height / 2 * width + x];
            // The background is black, so a pixel with neither the red nor the blue bit was not
            // painted.
            colors += pixel & 0x800000 ? 'r' : pixel & 0x80 ? 'b' : '.';
        }
        return colors;
    };
    // A place on the cloth from 0 to 1 is multiplied by the scale, moved by the offset and wrapped
    // round. The first sample lies at 1/16: an offset of 0.25 makes it 5/16, still red, and -0.25
    // makes it -3/16, which wraps to 13/16 and is blue. A scale of 0.25 from 0.5 on stays within
    // the blue half.
    const struct {
        float offset, scale;
        const char* colors;
    } cases[] = {{0, 1, ".rrrrbbbb."}, {0, 2, ".rrbbrrbb."}, {0.25f, 1, ".rrbbbbrr."}, {-0.25f, 1, ".bbrrrrbb."},
        {0.5f, 0.25f, ".bbbbbbbb."}};
    for (const auto& [offset, scale, colors] : cases) {
        surface.offset.x = offset;
        surface.scale.x = scale;
        EXPECT_EQ(seen(), colors) << offset << " " << scale;
    }
}

TEST_F(ShellTest, AListSnapsItsNearestCardToTheMiddleAndShowsItLarger) {
    // Forward is the way the pointer goes to bring up the next card: to the left in a sideways
    // list, upwards in the other.
    const struct {
        ScrollDir dir;
        const char* words;
        Vec2 forward;
    } lists[] = {{ScrollDir::Horizontal, "sideways", {-1, 0}}, {ScrollDir::Vertical, "", {0, 1}}};
    for (const auto& list : lists) {
        SCOPED_TRACE(list.words);
        Templates::provide("Cards",
            std::string("window Cards\n  scroll List size=1000 gap=50 with=CenterOnBig ") + list.words +
                "\n    image Card{0..2} plain size=700");
        // The window is made switched off, so that Dir is set before the list comes to life.
        Object& window = *Templates::make("Cards", nullptr, false);
        CenterOnBig& cards = *window.find("List")->get<CenterOnBig>();
        cards.Dir = list.dir;
        window.setActive(true);
        // Waits for the snapping to end, then looks for the middle of the card at the origin. The
        // scale is checked for each card, so one that keeps its 1.1 after leaving the middle is
        // found too.
        const auto expectInTheMiddle = [&](const std::string& name) {
            pass(1);
            EXPECT_EQ(cards.CurCenterChildItem()->name, name);
            const Widget& middle = *widgetOf(*cards.CurCenterChildItem());
            const Vec2 at = middle.placing()(middle.box().center());
            EXPECT_NEAR(at.x, 0, 0.1) << name;
            EXPECT_NEAR(at.y, 0, 0.1) << name;
            for (const Object* card : middle.object().parent()->children())
                EXPECT_FLOAT_EQ(card->scale.x, card->name == name ? 1.1f : 0.9f) << card->name;
        };
        const auto drag = [&](float way) {
            // The way is split into ten moves, so the list sees a drag and not one jump.
            pointerDown(1, {});
            for (int step = 1; step <= 10; ++step) pointerMove(1, list.forward * (way * float(step) / 10));
            pointerUp(1, list.forward * way);
        };
        // The middles of the cards are 700 + 50 = 750 apart, so a card gives way after 375. A drag
        // of 500 goes on by one and 300 falls back. 2000 ends at the last card, and -1300, nearer
        // to two cards than to one, returns to the first.
        const std::pair<float, const char*> drags[] = {
            {500, "Card1"}, {300, "Card1"}, {2000, "Card2"}, {-1300, "Card0"}};
        for (const auto& [way, name] : drags) {
            drag(way);
            expectInTheMiddle(name);
        }
        if (list.dir == ScrollDir::Horizontal) {
            cards.SetCenterChildIndex(2);
            EXPECT_EQ(cards.CurCenterChildIndex(), 2);
        }
        // The next list is built in the same place, and its drags should meet one window only.
        window.destroy();
    }
}

TEST_F(ShellTest, AFigureFollowsItsPathOnceASecond) {
    Templates::provide("Way", R"(
window Way
  node Start pos=100,0 with=TweenPathPoint
  node Corner pos=300,0 with=TweenPathPoint
  node End pos=300,200 with=TweenPathPoint
  node Figure with=TweenPath
)");
    const Object& figure = *Templates::make("Way")->find("Figure");
    // The path is 200 + 200 = 400 long. The waits add up: after 0.25 seconds the figure is 100
    // along, after 0.75 it is 300 along and past the corner, and after 1.25 it has begun again and
    // is back at 100.
    const std::pair<double, Vec2> moments[] = {{0.25, {200, 0}}, {0.5, {300, 100}}, {0.5, {200, 0}}};
    for (const auto& [seconds, place] : moments) {
        pass(seconds);
        EXPECT_NEAR(figure.position.x, place.x, 10); // a frame's way
        EXPECT_NEAR(figure.position.y, place.y, 10);
    }
}

TEST_F(ShellTest, TheEndOfAStateIsToldOnce) {
    Templates::provide("Film", "window Film\n  node Reel with=AniEvent\n    state show secs=.5 alpha=0>1");
    Object& reel = *Templates::make("Film")->find("Reel");
    std::string heard;
    // Set before any time passes, since the state of half a second begins with the window. At its
    // end pfcb is called before closecb.
    reel.get<AniEvent>()->closecb = [&](Object*) { heard += "closed "; };
    reel.get<AniEvent>()->pfcb = [&](Object*) { heard += "finished "; };
    pass(0.4);
    EXPECT_EQ(heard, "");
    pass(0.2);
    EXPECT_EQ(heard, "finished closed ");
    // Playing the state a second time reaches its end again, but neither callback is called again.
    reel.get<Animator>()->play("show");
    pass(1);
    EXPECT_EQ(heard, "finished closed ");
}
