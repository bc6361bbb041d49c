#include "engine/math/curve.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/math/gradient.h"
#include "engine/math/perlin.h"

namespace {

TEST(Curve, EasesInAndOut) {
    auto curve = Curve::EaseInOut(0, 0, 1, 1);
    for (float t : {0.f, 0.1f, 0.5f, 0.8f, 1.f}) EXPECT_NEAR(curve.At(t), t * t * (3 - 2 * t), 1e-6f);
    auto shifted = Curve::EaseInOut(2, 10, 6, 30);
    EXPECT_FLOAT_EQ(shifted.At(3), 10 + 20 * 0.15625f);
}

TEST(Curve, PassesThroughItsKeysWithTheirTangents) {
    Curve curve({{3, 5, -2, 0}, {0, 1, 0, 0.5f}, {1, 2, 4, -1}});
    for (auto& key : curve.Keys()) EXPECT_FLOAT_EQ(curve.At(key.time), key.value);
    constexpr float step = 1e-3f;
    EXPECT_NEAR((curve.At(step) - curve.At(0)) / step, 0.5f, 0.02f);
    EXPECT_NEAR((curve.At(1) - curve.At(1 - step)) / step, 4, 0.02f);
    EXPECT_NEAR((curve.At(1 + step) - curve.At(1)) / step, -1, 0.02f);
    EXPECT_EQ(curve.At(-9), 1);
    EXPECT_EQ(curve.At(9), 5);
    EXPECT_EQ(Curve().At(1), 0);
}

TEST(Curve, SmoothedKeysLieOnALineWhenTheLineIsStraight) {
    Curve curve = Curve::Through({{0, 0}, {1, 2}, {3, 6}});
    EXPECT_FLOAT_EQ(curve.At(0.3f), 0.6f);
    EXPECT_FLOAT_EQ(curve.At(2.2f), 4.4f);

    Curve bent({{0, 0}, {1, 1}, {2, 0}});
    bent.SmoothTangents();
    EXPECT_EQ(bent.Keys()[1].inTangent, 0);
    EXPECT_EQ(bent.Keys()[2].outTangent, -1);
}

TEST(Gradient, BlendsColourAndOpacityApart) {
    Gradient gradient({{1, Color(0, 0, 1)}, {0.5f, Color(1, 0, 0)}}, {{0, 0}, {1, 1}});
    EXPECT_EQ(gradient.At(0), Color(1, 0, 0, 0));
    EXPECT_EQ(gradient.At(0.75f), Color(0.5f, 0, 0.5f, 0.75f));
    EXPECT_EQ(gradient.At(2), Color(0, 0, 1, 1));
    EXPECT_EQ(Gradient().At(0.3f), Color::White());
}

TEST(PerlinNoise, IsSmoothAndUsesItsWholeRange) {
    // Far from zero, too: there a float would have no decimals left.
    for (double start : {-50.5, 40000000.25}) {
        double low = 1, high = 0, low2 = 1, high2 = 0;
        for (int i = 0; i < 40000; ++i) {
            double x = start + i * 0.01, y = i * 0.0031;
            double line = PerlinNoise(x), plane = PerlinNoise(x, y);
            ASSERT_NEAR(PerlinNoise(x + 0.001), line, 0.003);
            ASSERT_NEAR(PerlinNoise(x + 0.001, y - 0.001), plane, 0.005);
            low = std::min(low, line), high = std::max(high, line);
            low2 = std::min(low2, plane), high2 = std::max(high2, plane);
        }
        EXPECT_GE(std::min(low, low2), 0);
        EXPECT_LE(std::max(high, high2), 1);
        EXPECT_LT(std::max(low, low2), 0.2);
        EXPECT_GT(std::min(high, high2), 0.8);
    }
}

}  // namespace
