#include "engine/math/numbers.h"

#include <gtest/gtest.h>

#include "engine/math/color.h"
#include "engine/math/vector.h"

namespace {

TEST(Numbers, RoundHalfToEven) {
    const double cases[][2] = {{0.5, 0}, {1.5, 2}, {2.5, 2}, {-0.5, 0}, {-1.5, -2}, {2.51, 3}, {-2.49, -2}};
    for (const auto& [value, rounded] : cases) {
        EXPECT_EQ(RoundToInt(value), rounded) << value;
        EXPECT_EQ(Round(float(value)), rounded) << value;
    }
}

TEST(Numbers, RemapGoesBeyondBothRanges) {
    EXPECT_FLOAT_EQ(Remap(5, 0, 10, 100, 200), 150);
    EXPECT_FLOAT_EQ(Remap(15, 0, 10, 100, 200), 250);
    EXPECT_FLOAT_EQ(Remap(2, 10, 0, 0, 1), 0.8f);
}

TEST(Numbers, LerpStopsAtItsEnds) {
    EXPECT_EQ(Lerp(2, 4, 1.5f), 4);
    EXPECT_EQ(Lerp(2, 4, 0.25f), 2.5f);
    EXPECT_EQ(Lerp(Vec2(0, 0), Vec2(2, 4), -1), Vec2(0, 0));
    EXPECT_EQ(Lerp(Color::Black(), Color::White(), 2), Color::White());
}

TEST(Numbers, MoveTowardsNeverPassesTheTarget) {
    EXPECT_EQ(MoveTowards(0, 10, 3), 3);
    EXPECT_EQ(MoveTowards(0, -10, 3), -3);
    EXPECT_EQ(MoveTowards(9, 10, 3), 10);
    EXPECT_EQ(MoveTowards(Vec2(0, 0), Vec2(6, 8), 5), Vec2(3, 4));
    EXPECT_EQ(MoveTowards(Vec2(1, 1), Vec2(1, 1), 0), Vec2(1, 1));
}

TEST(Numbers, WrapAround) {
    struct Case {
        float value, repeat, pingPong;
    };
    for (Case c : {Case{0, 0, 0}, {1, 1, 1}, {3, 0, 3}, {4, 1, 2}, {-1, 2, 1}, {7, 1, 1}}) {
        EXPECT_FLOAT_EQ(Repeat(c.value, 3), c.repeat) << c.value;
        EXPECT_FLOAT_EQ(PingPong(c.value, 3), c.pingPong) << c.value;
    }
    EXPECT_LT(Repeat(-1e-9f, 360), 360);
}

TEST(Numbers, AnglesTakeTheShorterWay) {
    const float cases[][3] = {{10, 350, -20}, {350, 10, 20}, {0, 180, 180}, {0, -180, 180}, {-720, 90, 90}, {5, 5, 0}};
    for (const auto& [from, to, turn] : cases) EXPECT_FLOAT_EQ(DeltaAngle(from, to), turn) << from << " to " << to;
}

}  // namespace
