#pragma once
#include <algorithm>

#include "engine/math/vector.h"

// An upright rectangle: its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect FromCorners(Vec2 low, Vec2 high) { return {low.x, low.y, high.x - low.x, high.y - low.y}; }
    static constexpr Rect Around(Vec2 centre, Vec2 size) {
        return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
    }

    constexpr Vec2 Min() const { return {x, y}; }
    constexpr Vec2 Max() const { return {x + width, y + height}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    // The point in it that lies nearest to this one.
    constexpr Vec2 Nearest(Vec2 p) const { return {std::clamp(p.x, x, Max().x), std::clamp(p.y, y, Max().y)}; }
    constexpr bool Overlaps(Rect o) const {
        return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
    }
    // The smallest rectangle that holds both.
    constexpr Rect Joined(Rect o) const {
        return FromCorners({std::min(x, o.x), std::min(y, o.y)},
                           {std::max(x + width, o.x + o.width), std::max(y + height, o.y + o.height)});
    }
    // What lies in both; of no size when nothing does.
    constexpr Rect Common(Rect o) const {
        Vec2 low{std::max(x, o.x), std::max(y, o.y)};
        return FromCorners(low, {std::max(low.x, std::min(x + width, o.x + o.width)),
                                 std::max(low.y, std::min(y + height, o.y + o.height))});
    }
    friend constexpr bool operator==(Rect, Rect) = default;
};
