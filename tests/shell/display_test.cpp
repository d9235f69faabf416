#include "engine/widgets/widget.h"
#include "shell/shell_fixture.h"
#include "shell/windows/frame_animations.h"

using namespace Developer::Animation;

TEST_F(ShellTest, FramesThatDoNotLoopStayOnTheLast) {
    Object* object = Object::create("Fire");
    object->add<Widget>();
    const Image* image = object->add<Image>();
    auto* animation = object->add<UIFramesAnimation>();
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
    EXPECT_EQ(surface->scale, (Vec2{0.25f, 0.5f}));
    EXPECT_EQ(surface->offset, (Vec2{0.25f, 0.5f}));
}
