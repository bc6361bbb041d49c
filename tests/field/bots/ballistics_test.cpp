#include "field/bots/ballistics.h"

#include <gtest/gtest.h>

#include "engine/math/random.h"

namespace {

constexpr float gravity = 9.81f;

Vec3 Flown(Vec3 start, Vec3 velocity, float x, float fall) {
    float time = (x - start.x) / velocity.x;
    return {x, start.y + velocity.y * time - 0.5f * fall * time * time};
}

TEST(Ballistics, FindBothWaysToATarget) {
    const Vec3 start(40, 3), target(5, 8);
    Vec3 low, high;
    ASSERT_TRUE(Ballistics::SolveArcAtFixedSpeed(start, target, 25, false, low, gravity));
    ASSERT_TRUE(Ballistics::SolveArcAtFixedSpeed(start, target, 25, true, high, gravity));
    EXPECT_NEAR(low.x, -22.528, 0.001);
    EXPECT_NEAR(low.y, 10.839, 0.001);
    EXPECT_NEAR(high.x, -7.544, 0.001);
    EXPECT_NEAR(high.y, 23.835, 0.001);
    EXPECT_FALSE(Ballistics::SolveArcAtFixedSpeed(start, target, 19, false, low, gravity));
    EXPECT_EQ(low, Vec3());
}

TEST(Ballistics, HitWhateverLiesInReach) {
    RandomSource chance;
    chance.Seed(7);
    int found = 0;
    for (int i = 0; i < 2000; ++i) {
        Vec3 start(40, 3), target(chance.Range(-20.f, 35.f), chance.Range(-10.f, 20.f)), velocity;
        bool isReversed = i % 2 == 1;
        if (!Ballistics::SolveArcAtFixedSpeedReversible(start, target, chance.Range(15.f, 30.f), i % 4 < 2, velocity,
                                                        gravity, isReversed))
            continue;
        ++found;
        EXPECT_NEAR(Flown(start, velocity, target.x, isReversed ? -gravity : gravity).y, target.y, 0.01);
    }
    EXPECT_GT(found, 500);
}

TEST(Ballistics, KnowWhenThereIsNoWay) {
    Vec3 velocity;
    EXPECT_FALSE(Ballistics::SolveArcAtFixedSpeed({}, Vec3(0, 5), 50, false, velocity, gravity)) << "right above";
    EXPECT_FALSE(Ballistics::SolveArcAtFixedSpeed({}, Vec3(10, 0), 0, false, velocity, gravity)) << "no speed";
    EXPECT_FALSE(Ballistics::SolveArcAtFixedSpeed({}, Vec3(10, 0), 9, false, velocity, 10)) << "out of reach";
    EXPECT_TRUE(Ballistics::SolveArcAtFixedSpeed({}, Vec3(10, 0), 10, false, velocity, 10)) << "just in reach";
    EXPECT_NEAR(velocity.x, 7.071, 0.01);
    EXPECT_TRUE(Ballistics::SolveArcAtFixedSpeed({}, Vec3(10, 0), 15, false, velocity, 0)) << "the world's gravity";
}

TEST(Ballistics, NeedNoMoreSpeedThanTheyMust) {
    const Vec3 start(40, 3), target(5, 8);
    Vec3 low, high;
    ASSERT_TRUE(Ballistics::SolveBallisticArcsMinSpeed(start, target, low, high, gravity));
    EXPECT_NEAR(low.Length(), 19.897, 0.001);
    EXPECT_NEAR(Flown(start, low, target.x, gravity).y, target.y, 0.01);
    ASSERT_TRUE(Ballistics::SolveBallisticArc(start, target, false, low, 30, gravity));
    EXPECT_NEAR(low.Length(), 30, 0.001);
}

TEST(Ballistics, GiveTheFlattestLaunchWithinTheSpeeds) {
    Vec2 direction;
    float speed;
    ASSERT_TRUE(Ballistics::TryGetLaunchData({40, 3}, {5, 8}, 10, 22, gravity, direction, speed));
    EXPECT_LT(direction.x, 0);
    EXPECT_LE(speed, 22);
    EXPECT_NEAR(Flown(Vec3(40, 3), direction * speed, 5, gravity).y, 8, 0.01);
    EXPECT_FALSE(Ballistics::TryGetLaunchData({40, 3}, {5, 8}, 10, 15, gravity, direction, speed));
    EXPECT_EQ(direction, Vec2());
}

}  // namespace
