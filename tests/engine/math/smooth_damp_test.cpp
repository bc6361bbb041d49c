/*
 * Steps a value, a vector, an angle and a rotation towards a goal and checks the path as well as
 * the end. The velocity belongs to the caller: each call reads and updates it, so it has to be
 * kept from one step to the next. Most tests use steps of a sixtieth of a second.
 */
#include "engine/math/smooth_damp.h"

#include <gtest/gtest.h>

#include "engine/math/numbers.h"

namespace {

constexpr float Frame = 1 / 60.f;

TEST(SmoothDamp, FollowsTheKnownSteps) {
    float value = 0, velocity = 0;
    for (float expected : {0.4446f, 1.4401f, 2.6386f}) {
        value = SmoothDamp(value, 10, velocity, 0.1f, Frame);
        EXPECT_NEAR(value, expected, 5e-5f);
    }
}

TEST(SmoothDamp, ArrivesWithoutSwingingPast) {
    float value = 0, velocity = 0;
    for (int i = 0; i < 120; ++i) {
        // The first step and each seventh after it last 0.3 s, three times the smoothing time,
        // where overshooting is most likely.
        value = SmoothDamp(value, 10, velocity, 0.1f, i % 7 ? Frame : 0.3f);
        ASSERT_LE(value, 10);
    }
    EXPECT_NEAR(value, 10, 1e-3f);
}

TEST(SmoothDamp, KeepsToTheSpeedLimit) {
    Vec2 place, velocity;
    for (int i = 0; i < 60; ++i) {
        Vec2 next = SmoothDamp(place, {300, 400}, velocity, 0.1f, Frame, 6);
        // Six units a second allow 0.1 a frame; the factor leaves room for rounding.
        ASSERT_LE(Distance(place, next), 6 * Frame * 1.001f);
        place = next;
    }
    EXPECT_NEAR(place.Length(), 6, 0.7f);
    // The limit shortens the step as a whole: limiting x and y separately would bend the path away
    // from 3 to 4.
    EXPECT_NEAR(place.y / place.x, 4 / 3.f, 1e-3f);
}

TEST(SmoothDamp, TurnsTheShorterWay) {
    float angle = 350, velocity = 0;
    for (int i = 0; i < 90; ++i) {
        angle = SmoothDampAngle(angle, 10, velocity, 0.1f, Frame);
        // The way from 350 to 10 leads up through 360, and the result is not wrapped, so it ends
        // at 370.
        ASSERT_GE(angle, 350);
    }
    EXPECT_NEAR(angle, 370, 0.01f);
}

TEST(SmoothDamp, TurnsARotationTheNearerWayAndKeepsItWhole) {
    auto target = Quaternion::AboutZ(30);
    // A quaternion and its negative are the same rotation, but heading for the negated numbers
    // directly would turn the long way round.
    auto sameTurn = Quaternion{-target.x, -target.y, -target.z, -target.w};
    auto rotation = Quaternion::AboutZ(-20);
    Vec4 velocity;
    for (int i = 0; i < 90; ++i) {
        rotation = SmoothDamp(rotation, sameTurn, velocity, 0.1f, Frame);
        float length =
            rotation.x * rotation.x + rotation.y * rotation.y + rotation.z * rotation.z + rotation.w * rotation.w;
        ASSERT_NEAR(length, 1, 1e-5f);
        ASSERT_GE(rotation.AngleZ(), -20.01f);
        ASSERT_LE(rotation.AngleZ(), 30.01f);
    }
    EXPECT_NEAR(rotation.AngleZ(), 30, 0.01f);
}

TEST(SmoothDamp, StandsStillWhenNoTimePasses) {
    float velocity = 3;
    EXPECT_EQ(SmoothDamp(1, 5, velocity, 0.1f, 0), 1);
    EXPECT_EQ(velocity, 3);
}

}  // namespace
