#include "battle/world/field/float_prefab_event.h"
#include "battle/world/field/sprite_renderer_animation.h"
#include "battle/world/hero/life_bar.h"
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/widgets/effect.h"
#include "engine/widgets/widget.h"

#include <gtest/gtest.h>

// A figure of the scene that stands in two pictures and strikes in five, ten of them a second.
class FigureTest : public testing::Test {
protected:
    Handle<Object> object;
    Handle<Image> image;
    Handle<SpriteRendererAnimation> figure;

    FigureTest() {
        Clock::drive(1'700'000'000'000);
        Clock::setTimeScale(1);
        Sprites::add({.name = "stands", .frames = 2});
        Sprites::add({.name = "strikes", .frames = 5});
        object = Object::create("Figure");
        object->add<Widget>();
        image = object->add<Image>();
        figure = object->add<SpriteRendererAnimation>();
        figure->idleFrames = "stands";
        figure->attackFrames = "strikes";
    }
    ~FigureTest() override { Scenes::shutDown(); }

    static void pass(double seconds) {
        for (int i = int(seconds * 60 + 0.5); i-- > 0;) Loop::frame(1 / 60.0);
    }
    std::string shown() const { return image->sprite + " " + std::to_string(image->frame); }
};

TEST_F(FigureTest, AMoveCallsAtItsFrameAndEndsOnItsLastOneOrGoesOnWithTheNext) {
    int blows = 0;
    figure->SetAnimation(eAnimationState::Attack, false, 2, [&] { ++blows; });
    pass(0.15);
    EXPECT_EQ(blows, 0);
    figure->SetAnimation(eAnimationState::Attack, false); // it is at it already
    pass(0.1);
    EXPECT_EQ(shown(), "strikes 2");
    figure->SetPause(true);
    pass(0.1);
    EXPECT_EQ(shown(), "strikes 2");
    figure->SetPause(false);
    pass(2);
    EXPECT_EQ(shown(), "strikes 4");
    EXPECT_EQ(blows, 1);

    figure->SetAnimation(eAnimationState::Move, true);
    pass(0.35);
    EXPECT_EQ(shown(), "stands 1") << "it has no pictures of a walk, and these come round again";
    figure->SetAnimation(eAnimationState::Attack, false, eAnimationState::Idle, true, 0, {}, 20);
    pass(0.3);
    EXPECT_EQ(shown(), "stands 0");
}

TEST_F(FigureTest, ItIsRedForAMomentAndNeverStaysSo) {
    figure->SetBeAttack(0.005f);
    EXPECT_EQ(image->color, white);
    figure->SetBeAttack(0.2f);
    pass(0.15);
    EXPECT_EQ(image->color, (Color{255, 0, 0}));
    pass(0.1);
    EXPECT_EQ(image->color, white);
    figure->SetBeAttack(5);
    object->setActive(false);
    EXPECT_EQ(image->color, white);
}

TEST_F(FigureTest, AFloatingEffectGoesWithItsLastPicture) {
    Handle<Object> effect = Object::create("Effect");
    effect->add<Widget>();
    effect->add<Image>()->sprite = "strikes";
    effect->add<Strip>();
    effect->add<FloatPrefabEvent>();
    pass(0.1);
    EXPECT_TRUE(effect);
    pass(1);
    EXPECT_FALSE(effect);
}

TEST(LifeBar, ItsPiecesFillFromTheLeftAndTurnRed) {
    Field field;
    LifeBar().Draw(field, {10, 0, 0}, 0.25f, 2, 2, 3);
    ASSERT_EQ(field.bars.size(), 2u);
    EXPECT_EQ(field.bars[0].position, (Vec3{9, 3, 0}));
    EXPECT_EQ(std::pair(field.bars[0].amount, field.bars[1].amount), std::pair(0.5f, 0.0f));
    EXPECT_EQ(field.bars[0].color, (Color{191, 64, 0}));
    LifeBar().Draw(field, {}, 1, 0, 0.1f, 0);
    EXPECT_EQ(field.bars.back().size.x, 1) << "it is never narrower";
}
