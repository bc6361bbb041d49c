#include "engine/shape/triangulate.h"

#include <algorithm>
#include <numeric>

float SignedArea(std::span<const Vec2> polygon) {
    float area = 0;
    for (size_t i = 0; i < polygon.size(); ++i) area += Cross(polygon[i], polygon[(i + 1) % polygon.size()]);
    return area / 2;
}

namespace {

class EarClipper {
public:
    explicit EarClipper(std::span<const Vec2> polygon) : polygon(polygon), ring(polygon.size()) {
        std::iota(ring.begin(), ring.end(), uint16_t(0));
        if (SignedArea(polygon) < 0) std::reverse(ring.begin(), ring.end());
        // Only inward corners can lie in an ear; there are few of them.
        for (size_t i = 0; i < ring.size(); ++i)
            if (Turn(i) < 0) inward.push_back(ring[i]);
    }

    std::vector<uint16_t> Clip() {
        size_t at = 0, misses = 0;
        while (ring.size() > 3) {
            // After a whole round without an ear the polygon crosses itself: take any corner.
            if (IsEar(at) || misses > ring.size()) {
                Take(at);
                misses = 0;
            } else {
                ++misses;
                ++at;
            }
            at %= ring.size();
        }
        if (ring.size() == 3) Take(1);
        return std::move(triangles);
    }

private:
    size_t Before(size_t i) const { return (i + ring.size() - 1) % ring.size(); }
    size_t After(size_t i) const { return (i + 1) % ring.size(); }
    Vec2 At(size_t i) const { return polygon[ring[i]]; }
    float Turn(size_t i) const { return Cross(At(i) - At(Before(i)), At(After(i)) - At(i)); }

    bool IsEar(size_t i) const {
        if (Turn(i) < 0) return false;
        Vec2 a = At(Before(i)), b = At(i), c = At(After(i));
        return std::none_of(inward.begin(), inward.end(), [&](uint16_t index) {
            Vec2 p = polygon[index];
            if (p == a || p == b || p == c) return false;
            return Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 && Cross(a - c, p - c) >= 0;
        });
    }

    void Take(size_t i) {
        triangles.insert(triangles.end(), {ring[Before(i)], ring[i], ring[After(i)]});
        std::erase(inward, ring[i]);
        ring.erase(ring.begin() + long(i));
        if (ring.size() < 3) return;
        // Its neighbours may have become outward corners by it.
        for (size_t neighbour : {i % ring.size(), Before(i % ring.size())})
            if (Turn(neighbour) >= 0) std::erase(inward, ring[neighbour]);
    }

    std::span<const Vec2> polygon;
    std::vector<uint16_t> ring, inward, triangles;
};

}  // namespace

std::vector<uint16_t> Triangulate(std::span<const Vec2> polygon) {
    if (polygon.size() < 3) return {};
    return EarClipper(polygon).Clip();
}
