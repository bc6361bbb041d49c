#include <gtest/gtest.h>

#include "engine/shape/limb.h"
#include "engine/shape/spline.h"
#include "engine/shape/triangulate.h"

namespace {

float AreaOf(const std::vector<Vec2>& polygon, const std::vector<uint16_t>& triangles) {
    float area = 0;
    for (size_t i = 0; i < triangles.size(); i += 3) {
        Vec2 corners[] = {polygon[triangles[i]], polygon[triangles[i + 1]], polygon[triangles[i + 2]]};
        EXPECT_GE(SignedArea(corners), -1e-5f);
        area += SignedArea(corners);
    }
    return area;
}

TEST(Shapes, TrianglesCoverThePolygonExactly) {
    std::vector<Vec2> comb{{0, 0}, {10, 0}, {10, 5}, {8, 1}, {6, 5}, {4, 1}, {4, 1}, {2, 5}, {1, 5}, {0, 5}};
    std::vector<Vec2> hills{{0, -5}};
    for (int i = 0; i <= 200; ++i) hills.push_back({i * 0.5f, std::sin(i * 0.3f) * 3});
    hills.push_back({100, -5});
    for (auto polygon : {comb, hills}) {
        float area = SignedArea(polygon);
        EXPECT_NEAR(AreaOf(polygon, Triangulate(polygon)), std::abs(area), 1e-2f);
        std::reverse(polygon.begin(), polygon.end());
        EXPECT_NEAR(AreaOf(polygon, Triangulate(polygon)), std::abs(area), 1e-2f);
    }
    std::vector<Vec2> crossed{{0, 0}, {4, 4}, {4, 0}, {0, 4}};
    EXPECT_EQ(Triangulate(crossed).size(), 6u);
}

TEST(Shapes, ASplinePassesItsPointsSmoothlyOrInCorners) {
    Spline ridge;
    for (float x : {0.f, 2.f, 4.f, 6.f}) ridge.Add({Vec2{x, x == 2 ? 1.f : 0.f}});
    EXPECT_EQ(ridge.Flatten(0.01f).size(), 4u);  // straight pieces need no more
    EXPECT_EQ(ridge.At(0, 0.5f), Vec2(1, 0.5f));

    for (int i = 0; i < 4; ++i) ridge.Smooth(i);
    std::vector<Vec2> normals;
    auto line = ridge.Flatten(0.001f, &normals);
    ASSERT_EQ(line.size(), normals.size());
    EXPECT_EQ(line.back(), Vec2(6, 0));
    for (size_t i = 1; i < line.size(); ++i) {
        EXPECT_GT(line[i].x, line[i - 1].x);
        EXPECT_GT(Dot(normals[i], normals[i - 1]), 0.98f);
    }
    ridge.isClosed = true;
    EXPECT_EQ(ridge.SegmentCount(), 4);
    EXPECT_EQ(ridge.At(3, 1), Vec2(0, 0));
}

TEST(Shapes, ALimbReachesItsTargetOrStretchesTowardsIt) {
    struct Case {
        Vec2 target, end;
    };
    for (Case c : {Case{{3, 1}, {3, 1}}, Case{{0, -10}, {0, -5}}, Case{{0.1f, 0}, {1, 0}}, Case{{0, 0}, {1, 0}}}) {
        for (bool bendsLeft : {true, false}) {
            LimbPose pose = SolveLimb({0, 0}, 3, 2, c.target, bendsLeft);
            EXPECT_NEAR(Distance(pose.end, c.end), 0, 1e-3f);
            EXPECT_NEAR(pose.joint.Length(), 3, 1e-3f);
            EXPECT_NEAR(Distance(pose.joint, pose.end), 2, 1e-3f);
        }
    }
    EXPECT_GT(SolveLimb({0, 0}, 3, 2, {4, 0}, true).joint.y, 0);
}

}  // namespace
