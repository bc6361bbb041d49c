#include "engine/physics/convex.h"

#include <gmock/gmock.h>

#include "engine/math/angle.h"

using testing::FloatNear;

namespace {

MATCHER_P(IsNear, expected, "") { return Distance(arg, expected) < 1e-4f; }

float Area(const std::vector<Vec2>& polygon) {
    float area = 0;
    for (size_t i = 0; i < polygon.size(); ++i) area += Cross(polygon[i], polygon[(i + 1) % polygon.size()]) / 2;
    return area;
}

const Convex square = Convex::Box({0, 0}, {2, 2});
const Convex disc = Convex::Circle({0, 0}, 1);

TEST(Convex, FindsTheClosestPoint) {
    struct {
        Convex shape;
        Vec2 point, closest;
    } cases[] = {
        {square, {0.5f, 0.2f}, {0.5f, 0.2f}}, {square, {3, 0.5f}, {1, 0.5f}},     {square, {3, 4}, {1, 1}},
        {square, {-3, -0.5f}, {-1, -0.5f}},   {disc, {0.5f, 0.5f}, {0.5f, 0.5f}}, {disc, {3, 4}, {0.6f, 0.8f}},
    };
    for (auto& c : cases) EXPECT_THAT(c.shape.ClosestPoint(c.point), IsNear(c.closest));
}

TEST(Convex, OverlapsExactlyWhatItReaches) {
    struct {
        Convex a, b;
        bool overlap;
    } cases[] = {
        {square, Convex::Circle({1.9f, 0}, 1), true},
        {square, Convex::Circle({1.9f, 1.9f}, 1), false},  // the corner is farther than the side
        {square, Convex::Circle({0, 0}, 0), true},
        {square, Convex::Box({2.3f, 0}, {2, 2}), false},
        {square, Convex::Box({2.3f, 0}, {2, 2}, 45), true},
        {square, Convex::Box({2, 2}, {1, 1}, 45), false},
        {disc, Convex::Box({0, 0}, {8, 8}), true},  // wholly inside
    };
    for (auto& c : cases) {
        EXPECT_EQ(c.a.Overlaps(c.b), c.overlap);
        EXPECT_EQ(c.b.Overlaps(c.a), c.overlap);
    }
}

TEST(Convex, IsMetByRaysAndMovingCircles) {
    struct {
        Convex shape;
        Vec2 from;
        float radius, distance;
        Vec2 point, normal;
    } cases[] = {
        {square, {-5, 0}, 0, 4, {-1, 0}, {-1, 0}},
        {square, {-5, 0.5f}, 1, 3, {-1, 0.5f}, {-1, 0}},
        {square, {-5, 1.6f}, 1, 3.2f, {-1, 1}, {-0.8f, 0.6f}},  // only its corner
        {disc, {-5, 0.6f}, 0, 4.2f, {-0.8f, 0.6f}, {-0.8f, 0.6f}},
        {disc, {-5, 0}, 1, 3, {-1, 0}, {-1, 0}},
        {square, {0.5f, 0}, 0, 0, {0.5f, 0}, {0, 0}},  // begins inside
    };
    for (auto& c : cases) {
        auto hit = c.shape.Sweep(c.from, {1, 0}, 10, c.radius);
        ASSERT_TRUE(hit);
        EXPECT_THAT(hit->distance, FloatNear(c.distance, 1e-4f));
        EXPECT_THAT(hit->point, IsNear(c.point));
        EXPECT_THAT(hit->normal, IsNear(c.normal));
    }
    EXPECT_FALSE(square.Sweep({-5, 0}, {1, 0}, 3.9f));
    EXPECT_FALSE(square.Sweep({-5, 2.1f}, {1, 0}, 100, 1));
    EXPECT_FALSE(square.Sweep({5, 0}, {1, 0}, 100, 1));
}

TEST(ConvexPieces, CoverThePolygonAndSuitTheSolver) {
    std::vector<Vec2> comb, star;
    for (int i = 0; i < 6; ++i)
        comb.insert(comb.end(), {{i * 2.f, 0}, {i * 2.f, -3}, {i * 2.f + 1, -3}, {i * 2.f + 1, 0}});
    comb.insert(comb.end(), {{11, 1}, {0, 1}});
    for (int i = 0; i < 40; ++i) {
        float angle = float(i) * Pi / 20, radius = i % 2 ? 2.f : 5.f;
        star.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    std::vector<Vec2> clockwise(star.rbegin(), star.rend());
    for (const auto& polygon : {comb, star, clockwise}) {
        float covered = 0;
        auto pieces = ConvexPieces(polygon);
        for (const Convex& piece : pieces) {
            ASSERT_LE(piece.corners.size(), size_t(Convex::MostCorners));
            for (size_t i = 0, n = piece.corners.size(); i < n; ++i) {
                Vec2 a = piece.corners[i], b = piece.corners[(i + 1) % n], c = piece.corners[(i + 2) % n];
                EXPECT_GT(Cross(b - a, c - b), 0);
            }
            covered += Area(piece.corners);
        }
        EXPECT_NEAR(covered, std::abs(Area(polygon)), 1e-3f);
        EXPECT_LT(pieces.size(), polygon.size() - 2);
    }
}

}  // namespace
