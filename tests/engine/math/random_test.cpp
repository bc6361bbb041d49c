/*
 * Checks the random number source and the free and static helpers built on it. The statistical
 * tests fix a seed, draw many times and compare counts or sums with what an even spread predicts,
 * so a run gives the same result each time. The last two tests go through the shared Random
 * functions instead, where a script can replace chance with listed values.
 */
#include "engine/math/random.h"

#include <gmock/gmock.h>

#include <set>
#include <stdexcept>

namespace {

TEST(RandomSource, WholeNumbersReachAllButTheSecondEnd) {
    struct Case {
        int a, b;
        std::set<int> possible;
    };
    // The second end stays out in either direction: from -35 to -38 the draws are -35, -36 and
    // -37. Equal ends are the exception and give that one value.
    const Case cases[] = {{0, 3, {0, 1, 2}}, {-35, -38, {-35, -36, -37}}, {2, -1, {2, 1, 0}}, {7, 7, {7}}};
    RandomSource random(1);
    for (const Case& c : cases) {
        std::set<int> drawn;
        for (int i = 0; i < 200; ++i) drawn.insert(random.Range(c.a, c.b));
        EXPECT_EQ(drawn, c.possible) << c.a << " to " << c.b;
    }
    // The distance between these ends is 2^32 - 1, which an int cannot hold.
    for (int i = 0; i < 100; ++i) EXPECT_LT(random.Range(INT32_MIN, INT32_MAX), INT32_MAX);
}

TEST(RandomSource, SpreadsEvenly) {
    RandomSource random(2);
    int counts[10] = {};
    double sum = 0;
    for (int i = 0; i < 100000; ++i) {
        ++counts[random.Range(0, 10)];
        sum += random.Range(-1.f, 3.f);
    }
    // A count strays by about 95 (the root of 100000 * 0.1 * 0.9), so 400 is more than four times
    // the usual error.
    for (int count : counts) EXPECT_NEAR(count, 10000, 400);
    EXPECT_NEAR(sum / 100000, 1, 0.02);
}

TEST(RandomSource, FillsTheDiscEvenly) {
    RandomSource random(3);
    int inner = 0;
    Vec2 sum;
    for (int i = 0; i < 20000; ++i) {
        Vec2 point = random.InsideUnitCircle();
        ASSERT_LE(point.Length(), 1.00001f);
        inner += point.Length() < 0.5f;
        sum += point;
    }
    EXPECT_NEAR(inner, 5000, 300);  // half the radius is a quarter of the area
    EXPECT_LT(sum.Length() / 20000, 0.02f);
}

TEST(RandomSource, EqualSeedsGiveEqualDraws) {
    RandomSource a(42), b(7);
    b.Seed(42);
    for (int i = 0; i < 10; ++i) EXPECT_EQ(a.Range(0, 1000000), b.Range(0, 1000000));
    EXPECT_NE(RandomSource().NextDouble(), RandomSource().NextDouble());
}

TEST(RandomSource, BeginsSeriesThatForgetHowMuchWasDrawn) {
    RandomSource a(42), b(42);
    // Puts a one draw ahead of b; the new series must start alike all the same.
    a.Value();
    for (auto* source : {&a, &b}) source->BeginSeries();
    const float first = a.Value();
    EXPECT_EQ(b.Value(), first);
    a.BeginSeries();
    EXPECT_NE(a.Value(), first) << "each battle like the one before";
}

TEST(RandomSource, DrawsByWeight) {
    RandomSource random(4);
    int counts[5] = {};
    // A negative weight counts as none, so the weights add up to 4 and index 1 gets a quarter of
    // the draws.
    for (int i = 0; i < 10000; ++i) ++counts[random.Weighted({0, 1, -2, 3, 0})];
    EXPECT_NEAR(counts[1], 2500, 200);
    EXPECT_EQ(counts[1] + counts[3], 10000);
    std::set<size_t> drawn;
    for (int i = 0; i < 100; ++i) drawn.insert(random.Weighted({0, 0, 0}));
    EXPECT_EQ(drawn.size(), 3u) << "without any weight, all are equal";
}

TEST(RandomSource, RefusesEndsInTheWrongOrder) {
    RandomSource random(1);
    // Unlike Range, Next does not count downwards.
    EXPECT_THROW(random.Next(3, 2), std::invalid_argument);
    EXPECT_EQ(random.Next(3, 3), 3);
}

TEST(Random, TakesAnyOfAList) {
    const std::vector<int> one{7}, none;
    EXPECT_EQ(GetRandom(one), 7);
    EXPECT_THROW(GetRandom(none), std::invalid_argument);
    std::vector<int> taken(4);
    // The result is a reference into the list, so the increment counts in place.
    for (int i = 0; i < 4000; ++i) ++GetRandom(taken);
    for (int times : taken) EXPECT_NEAR(times, 1000, 150);
}

TEST(Random, GivesWhatATestScripts) {
    Random::Script({4, 1, 0.25, -49});
    EXPECT_EQ(Random::Range(0, 5), 4);
    EXPECT_EQ(Random::Value(), 1);
    EXPECT_EQ(Random::Range(0.f, 0.5f), 0.25f);
    EXPECT_EQ(Random::Range(-35, -50), -49);

    Random::Script({5});
    // A scripted 5 lies outside 0 to 5, whose end is excluded, and is refused rather than
    // returned.
    EXPECT_THROW(Random::Range(0, 5), std::logic_error);
    Random::Script({3});
    Random::ForgetScript();
    EXPECT_LT(Random::Range(0, 2), 2);
}

}  // namespace
