#include "engine/destructible/polygon_tracer.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <utility>

namespace {

// A pixel is 256 units wide here: whole numbers can't round, so "inside" is always true or
// false and never nearly.
constexpr int Unit = 256;

struct Point {
    int64_t x = 0, y = 0;
    friend bool operator==(Point, Point) = default;
};

// Twice the area of the triangle; positive if it turns left.
int64_t Turn(Point a, Point b, Point c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

using Ring = std::vector<Point>;

int64_t DoubleArea(const Ring& ring) {
    int64_t area = 0;
    for (size_t i = 0; i < ring.size(); ++i) {
        Point a = ring[i], b = ring[(i + 1) % ring.size()];
        area += a.x * b.y - a.y * b.x;
    }
    return area;
}

// Follows the line between solid and empty through a block of pixel centres, first and
// last ones included. The solid area ends at the border of the block.
class BlockTracer {
public:
    BlockTracer(const AlphaMask& mask, PixelRect block)
        : block(block),
          width(block.Width() + 2),
          height(block.Height() + 2),
          alpha(size_t(width * height), 0),
          next(size_t(width * height * 2), None) {
        for (int y = 1; y < height - 1; ++y)
            for (int x = 1; x < width - 1; ++x)
                alpha[size_t(y * width + x)] = mask.At(block.left + x - 1, block.bottom + y - 1);
    }

    std::vector<Ring> Trace() {
        for (int y = 0; y < height - 1; ++y)
            for (int x = 0; x < width - 1; ++x) LinkSquare(y * width + x);
        std::vector<Ring> rings;
        for (int start : starts)
            if (next[size_t(start)] != None) rings.push_back(Follow(start));
        std::erase_if(rings, [](const Ring& ring) { return ring.size() < 3 || DoubleArea(ring) == 0; });
        return rings;
    }

private:
    static constexpr int None = -1;

    bool IsSolid(int place) const { return alpha[size_t(place)] >= AlphaMask::SolidFrom; }

    // Joins the edges around one square of four pixel centres: the line enters where the
    // way around the square leaves the solid and ends where that solid stretch began. Every
    // edge has a number: from each pixel centre an even one leads right and an odd one up.
    void LinkSquare(int place) {
        const int corners[4] = {place, place + 1, place + 1 + width, place + width};
        bool solid[4] = {IsSolid(corners[0]), IsSolid(corners[1]), IsSolid(corners[2]), IsSolid(corners[3])};
        if (solid[0] == solid[1] && solid[1] == solid[2] && solid[2] == solid[3]) return;
        const int edges[4] = {corners[0] * 2, corners[1] * 2 + 1, corners[3] * 2, corners[0] * 2 + 1};
        for (int i = 0; i < 4; ++i) {
            if (solid[i] || !solid[(i + 1) % 4]) continue;
            int end = i + 1;
            while (solid[(end + 1) % 4]) ++end;
            next[size_t(edges[end % 4])] = edges[i];
            starts.push_back(edges[end % 4]);
        }
    }

    Ring Follow(int start) {
        Ring ring;
        for (int edge = start; next[size_t(edge)] != None;) {
            Point point = Crossing(edge);
            if (ring.empty() || ring.back() != point) ring.push_back(point);
            edge = std::exchange(next[size_t(edge)], None);
        }
        if (ring.size() > 1 && ring.front() == ring.back()) ring.pop_back();
        return ring;
    }

    // Where the opacity passes one half between two pixel centres. Never quite at a centre,
    // so that no two lines can meet there. What lies beyond the border has no width.
    Point Crossing(int edge) const {
        int x = edge / 2 % width, y = edge / 2 / width, stepX = edge % 2 ? 0 : 1, stepY = 1 - stepX;
        int a = alpha[size_t(y * width + x)], b = alpha[size_t((y + stepY) * width + x + stepX)];
        int way = std::clamp((2 * a - 255) * Unit / (2 * (a - b)), Unit / 8, Unit - Unit / 8);
        if (!IsInBlock(x, y)) way = Unit;
        if (!IsInBlock(x + stepX, y + stepY)) way = 0;
        return {(x + block.left - 1) * Unit + Unit / 2 + stepX * way,
                (y + block.bottom - 1) * Unit + Unit / 2 + stepY * way};
    }

    bool IsInBlock(int x, int y) const { return x > 0 && y > 0 && x < width - 1 && y < height - 1; }

    PixelRect block;
    int width, height;  // with a rim of empty places
    std::vector<uint8_t> alpha;
    std::vector<int> next, starts;
};

// Takes points away that hardly matter, the least ones first, as long as no line would cross
// another by it. Points on the border of the block stay, or a gap to the next one would open.
class Simplifier {
public:
    Simplifier(std::vector<Ring>& rings, PixelRect block)
        : rings(rings),
          low{block.left * Unit + Unit / 2, block.bottom * Unit + Unit / 2},
          high{block.right * Unit - Unit / 2, block.top * Unit - Unit / 2} {}

    void Run() {
        // Twice the area that a point may add or take; the last is one square pixel.
        for (int64_t limit : {int64_t(0), Unit * Unit / 4L, Unit * Unit / 2L, Unit * Unit * 1L, Unit * Unit * 2L})
            for (Ring& ring : rings) Thin(ring, limit);
    }

private:
    void Thin(Ring& ring, int64_t limit) {
        for (size_t i = 0; i < ring.size() && ring.size() > 3;) {
            Point a = ring[(i + ring.size() - 1) % ring.size()], b = ring[i], c = ring[(i + 1) % ring.size()];
            int64_t area = std::abs(Turn(a, b, c));
            bool mayGo = area == 0 || (area <= limit && !IsOnBorder(b) && IsFree(a, b, c));
            if (mayGo) ring.erase(ring.begin() + long(i));
            // The next point stays for this round: a curve thins out evenly.
            if (!mayGo || area > 0) ++i;
        }
    }

    // Whether no other corner lies in the triangle that is cut off or filled.
    bool IsFree(Point a, Point b, Point c) const {
        if (Turn(a, b, c) < 0) std::swap(a, c);
        auto [left, right] = std::minmax({a.x, b.x, c.x});
        auto [bottom, top] = std::minmax({a.y, b.y, c.y});
        for (const Ring& ring : rings)
            for (Point p : ring) {
                if (p.x < left || p.x > right || p.y < bottom || p.y > top || p == a || p == b || p == c) continue;
                if (Turn(a, b, p) >= 0 && Turn(b, c, p) >= 0 && Turn(c, a, p) >= 0) return false;
            }
        return true;
    }

    bool IsOnBorder(Point p) const { return p.x == low.x || p.x == high.x || p.y == low.y || p.y == high.y; }

    std::vector<Ring>& rings;
    Point low, high;
};

// A polygon with a hole can't be a collider: the block is cut through the hole instead.
void TraceBlock(const AlphaMask& mask, PixelRect block, std::vector<PolygonTracer::Polygon>& polygons) {
    std::vector<Ring> rings = BlockTracer(mask, block).Trace();
    auto hole = std::find_if(rings.begin(), rings.end(), [](const Ring& ring) { return DoubleArea(ring) < 0; });
    if (hole != rings.end()) {
        auto [left, right] =
            std::minmax_element(hole->begin(), hole->end(), [](Point a, Point b) { return a.x < b.x; });
        int middle = int((left->x + right->x) / 2 / Unit);
        TraceBlock(mask, {block.left, block.bottom, middle + 1, block.top}, polygons);
        TraceBlock(mask, {middle, block.bottom, block.right, block.top}, polygons);
        return;
    }
    Simplifier(rings, block).Run();
    for (const Ring& ring : rings) {
        PolygonTracer::Polygon& polygon = polygons.emplace_back();
        for (Point p : ring) polygon.push_back({float(p.x) / Unit, float(p.y) / Unit});
    }
}

}  // namespace

PolygonTracer::PolygonTracer(const AlphaMask& mask, int cellSize)
    : mask(mask),
      cellSize(cellSize),
      columns((mask.Width() + cellSize - 1) / cellSize),
      rows((mask.Height() + cellSize - 1) / cellSize) {}

// Two neighbours share the line of pixel centres between them; see Trace.
std::vector<int> PolygonTracer::CellsTouchedBy(PixelRect changed) const {
    std::vector<int> cells;
    if (changed.IsEmpty()) return cells;
    for (int row = changed.bottom / cellSize; row <= std::min(changed.top / cellSize, rows - 1); ++row)
        for (int column = changed.left / cellSize; column <= std::min(changed.right / cellSize, columns - 1); ++column)
            cells.push_back(row * columns + column);
    return cells;
}

std::vector<PolygonTracer::Polygon> PolygonTracer::Trace(int cell) const {
    int column = cell % columns, row = cell / columns;
    // The outermost cells reach one empty pixel beyond the mask, to close the outline there.
    PixelRect block{column * cellSize - 1, row * cellSize - 1,
                    column + 1 == columns ? mask.Width() + 1 : (column + 1) * cellSize,
                    row + 1 == rows ? mask.Height() + 1 : (row + 1) * cellSize};
    std::vector<Polygon> polygons;
    TraceBlock(mask, block, polygons);
    return polygons;
}
