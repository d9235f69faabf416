/*
 * Checks the number helpers against the standard library in double precision, and pins down their
 * edge cases: ties, values out of range, vectors without length and the exact steps of the random
 * generator.
 */
#include "engine/world/numbers.h"

#include "engine/world/random.h"
#include <climits>
#include <cmath>
#include <gtest/gtest.h>

TEST(Numbers, AnglesAreAsExactAsAFloatCanBe) {
    // 40000 * 0.0157 is 628 radians, so the angles cover about a hundred turns either way. The
    // reference takes the float that is already rounded, so the rounding of the product is not
    // held against the functions.
    for (int i = -40000; i <= 40000; ++i) {
        const float a = i * 0.0157f;
        // 6e-8 is about half the spacing of floats just below 2, and the 2.4e-7 used below is the
        // spacing between 2 and 4, where the largest angles lie.
        ASSERT_NEAR(sine(a), std::sin(double(a)), 6e-8) << a;
        ASSERT_NEAR(cosine(a), std::cos(double(a)), 6e-8) << a;
        // The radius runs from 2 to 14 and is never 0, since i % 7 is at least -6 for a negative
        // i.
        const float x = std::cos(double(a)) * (8 + i % 7), y = std::sin(double(a)) * (8 + i % 7);
        ASSERT_NEAR(arcTangent(y, x), std::atan2(double(y), double(x)), 2.4e-7) << a;
        const float c = i / 40000.0f;
        ASSERT_NEAR(arcCosine(c), std::acos(double(c)), 2.4e-7) << c;
    }
    EXPECT_EQ(arcTangent(0, 0), 0);
    EXPECT_EQ(arcTangent(0, -1), pi);
    // Beyond 1 the result is held at 0, where std::acos would give NaN.
    EXPECT_EQ(arcCosine(1.5f), 0);
}

TEST(Numbers, WholeNumbersAreCutOffOrRoundedToEven) {
    EXPECT_EQ(truncated(2.9), 2);
    EXPECT_EQ(truncated(-2.9), -2);
    EXPECT_EQ(truncated(2147483647.5), INT_MAX);
    // For these a plain cast to int is undefined in C++. INT_MIN is the fixed answer, the same
    // that the x86 conversion gives.
    for (double wide : {double(INFINITY), -double(INFINITY), double(NAN), 3e9, -3e9})
        EXPECT_EQ(truncated(wide), INT_MIN);
    // Ties go to the even neighbour: 0.5 to 0, 1.5 to 2 and -2.5 to -2. 2.51 is no tie.
    EXPECT_EQ(rounded(0.5), 0);
    EXPECT_EQ(rounded(1.5), 2);
    EXPECT_EQ(rounded(-2.5), -2);
    EXPECT_EQ(rounded(2.51), 3);
}

TEST(Numbers, VectorsWithoutLengthHaveNoDirection) {
    EXPECT_EQ(unit(Vec3{}), Vec3{});
    EXPECT_EQ(unit(Vec3{0, -4, 0}), (Vec3{0, -1, 0}));
    EXPECT_EQ(signedAngle({0, 1, 0}, {}), 0);
    // Counterclockwise is positive: from up to left is 90, from up to right -90, whatever the
    // lengths.
    EXPECT_NEAR(signedAngle({0, 1, 0}, {-1, 0, 0}), 90, 1e-4);
    EXPECT_NEAR(signedAngle({0, 1, 0}, {3, 0, 0}), -90, 1e-4);
}

TEST(Numbers, RotationsTurnTheShortWayAndNoFartherThanAllowed) {
    const auto heading = [](Rotation rotation) { return angleOf(rotation.right()); };
    EXPECT_NEAR(heading(aboutZ(30)), 30, 1e-4);
    EXPECT_NEAR(angleOf(aboutZ(30).up()), 120, 1e-4);
    EXPECT_NEAR(heading(aboutZ(20) * aboutZ(30)), 50, 1e-4);
    EXPECT_NEAR(heading(turned(aboutZ(170), aboutZ(-170), 5)), 175, 1e-3);
    EXPECT_NEAR(heading(turned(aboutZ(10), aboutZ(40), 90)), 40, 1e-4);
    EXPECT_NEAR(heading(slerp(aboutZ(0), aboutZ(40), 0.25f)), 10, 1e-4);
    EXPECT_NEAR(heading(slerp(aboutZ(0), aboutZ(40), 2)), 80, 1e-3) << "it goes on beyond the goal";
    EXPECT_NEAR((halfTurn * Vec3{1, 2, 0}).x, -1, 1e-6);
}

TEST(Random, DrawsFromTheStateBeforeItsStep) {
    Random random;
    random.state = 0x80000000;
    Random same = random;
    // 0x80000000 is half of 2^32, so the draw below 100 gives 50 and the fraction 0.5. Both then
    // step the state in the same way.
    EXPECT_EQ(random.below(100), 50u);
    EXPECT_EQ(same.fraction(), 0.5f);
    EXPECT_EQ(random.state, same.state);
    random.state = 1;
    // Even a draw with one possible result steps the state: 1 ^ (1 << 13) is 8193, 8193 >> 17 adds
    // nothing, and 8193 ^ (8193 << 5) is 270369.
    random.below(1);
    EXPECT_EQ(random.state, 270369u) << "shifts 13, 17 and 5";
}

TEST(Random, ASeedOfNothingStillGivesChance) {
    // Shifts and xors keep a state of 0 at 0 for good, so this seed must be replaced by another
    // state.
    Random random(0);
    EXPECT_NE(random.below(1000000), random.below(1000000));
}
