/*
 * Traces masks into polygons, cell by cell, and checks them with plain geometry that doesn't rely
 * on the tracer. TraceAll gathers the polygons of all cells, Area and CrossesItself judge their
 * shape, and ConvexPieces splits them for hit tests against the mask's own pixels. The last test
 * compares cells before and after a shot, since only touched cells may change.
 */
#include "engine/destructible/polygon_tracer.h"

#include <gtest/gtest.h>

#include "engine/destructible/stamp.h"
#include "engine/physics/convex.h"
#include "tests/engine/destructible/test_castle.h"

namespace {

using Polygon = PolygonTracer::Polygon;

// Sums the cross products of neighbouring corners. The result is positive for a counter-clockwise
// polygon, so a check for more than zero also checks the direction.
double Area(const Polygon& polygon) {
    double area = 0;
    for (size_t i = 0; i < polygon.size(); ++i) area += Cross(polygon[i], polygon[(i + 1) % polygon.size()]) / 2.;
    return area;
}

// A point exactly on the line doesn't count as left.
bool IsLeft(Vec2 a, Vec2 b, Vec2 p) { return Cross(b - a, p - a) > 0; }

// Two segments cross if each has its ends on different sides of the other.
bool Cross(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    return IsLeft(a, b, c) != IsLeft(a, b, d) && IsLeft(c, d, a) != IsLeft(c, d, b);
}

bool CrossesItself(const Polygon& polygon) {
    size_t n = polygon.size();
    // Edges that share a corner are skipped: j starts two further on, and the modulo test leaves
    // out the last edge against the first. With four corners, edge 0 is compared with edge 2 but
    // not with 3. As j is below n, i + 1 needs no modulo.
    for (size_t i = 0; i < n; ++i)
        for (size_t j = i + 2; j < n; ++j)
            if ((j + 1) % n != i && Cross(polygon[i], polygon[i + 1], polygon[j], polygon[(j + 1) % n])) return true;
    return false;
}

std::vector<Polygon> TraceAll(const AlphaMask& mask, int cellSize) {
    PolygonTracer tracer(mask, cellSize);
    std::vector<Polygon> all;
    for (int cell = 0; cell < tracer.CellCount(); ++cell)
        for (Polygon& polygon : tracer.Trace(cell)) all.push_back(std::move(polygon));
    return all;
}

AlphaMask ShotCastle(int shots) {
    TestCastle castle = BuildTestCastle();
    Image blast = BlastShape(64);
    for (int i = 0; i < shots; ++i) {
        // Sizes run from 3 to 21 and from 3 to 19, and the centres wrap at the mask's 128 pixels,
        // so a number of shots gives the same castle each time. Shot 1 is 10 x 8 pixels at (37,
        // 53).
        Vec2 size{float(3 + i * 7 % 19), float(3 + i * 5 % 17)};
        Stamp::At(blast, {float(i * 37 % 128), float(i * 53 % 128)}, size, float(i * 31))
            .Press(castle.mask, castle.mask);
    }
    return castle.mask;
}

TEST(PolygonTracer, AFullMaskIsCoveredWithoutGaps) {
    AlphaMask full(70, 50, 255);
    // 70 x 50 is no multiple of 16 or 32, so the last cells are cut short. 100 puts the whole mask
    // into one cell.
    for (int cellSize : {16, 32, 100}) {
        double area = 0;
        for (const Polygon& polygon : TraceAll(full, cellSize)) {
            area += Area(polygon);
            EXPECT_LE(polygon.size(), 8u);
        }
        EXPECT_NEAR(area, 70 * 50, 2);  // the corners are cut a little
    }
}

TEST(PolygonTracer, FollowsARiddledCastleWithCleanPolygons) {
    for (int shots : {0, 5, 60}) {
        AlphaMask mask = ShotCastle(shots);
        for (int cellSize : {16, 32}) {
            std::vector<Polygon> polygons = TraceAll(mask, cellSize);
            std::vector<Convex> pieces;
            double area = 0, covered = 0;
            for (const Polygon& polygon : polygons) {
                ASSERT_GE(polygon.size(), 3u);
                ASSERT_FALSE(CrossesItself(polygon));
                ASSERT_GT(Area(polygon), 0);
                area += Area(polygon);
                for (Convex& piece : ConvexPieces(polygon)) {
                    covered += Area(piece.corners);
                    pieces.push_back(std::move(piece));
                }
            }
            // The outline needn't follow whole pixels, so its area may differ from the count by 3
            // percent.
            EXPECT_NEAR(area, mask.SolidCount(), mask.SolidCount() * 0.03);
            // If the convex pieces overlapped or left gaps, their sum would differ from the
            // polygons' area.
            EXPECT_NEAR(covered, area, 0.1);

            // Whatever lies a pixel or more inside is hit, whatever lies as far outside is not.
            auto isAllAround = [&](int x, int y, bool solid) {
                // At the rim this also asks for pixels outside the mask.
                for (int dy = -1; dy <= 1; ++dy)
                    for (int dx = -1; dx <= 1; ++dx)
                        if (mask.IsSolid(x + dx, y + dy) != solid) return false;
                return true;
            };
            for (int y = 0; y < mask.Height(); y += 3)
                for (int x = 0; x < mask.Width(); ++x) {
                    bool isInside = isAllAround(x, y, true);
                    // Pixels with mixed neighbours are left out, because the outline may pass on
                    // either side of their centre.
                    if (!isInside && !isAllAround(x, y, false)) continue;
                    bool isHit = false;
                    for (const Convex& piece : pieces)
                        isHit = isHit || piece.Contains({float(x) + 0.5f, float(y) + 0.5f});
                    ASSERT_EQ(isHit, isInside) << x << ", " << y;
                }
        }
    }
}

TEST(PolygonTracer, OnlyTouchedCellsChange) {
    AlphaMask before = ShotCastle(3);
    Image blast = BlastShape(64);
    // The first centre is a corner where four cells of 16 meet, the next two lie at cell borders,
    // and the last blast sticks out of the mask. Five pixels reach into two cells at most in each
    // direction, hence the limit of four.
    for (Vec2 centre : {Vec2{32, 32}, Vec2{62.5f, 20}, Vec2{95, 64}, Vec2{1, 1}}) {
        AlphaMask after = before;
        PixelRect changed = Stamp::At(blast, centre, {5, 5}).Press(after, before);
        PolygonTracer old(before, 16), now(after, 16);
        std::vector<int> touched = now.CellsTouchedBy(changed);
        EXPECT_LE(touched.size(), 4u);
        for (int cell = 0; cell < now.CellCount(); ++cell) {
            bool isTouched = std::find(touched.begin(), touched.end(), cell) != touched.end();
            // A touched cell may still trace to the same polygons; only an untouched one must.
            EXPECT_TRUE(isTouched || now.Trace(cell) == old.Trace(cell)) << cell;
        }
    }
}

}  // namespace
