#pragma once
#include <algorithm>

// A block of whole pixels, from (left, bottom) up to but without (right, top).
struct PixelRect {
    int left = 0, bottom = 0, right = 0, top = 0;

    constexpr int Width() const { return right - left; }
    constexpr int Height() const { return top - bottom; }
    constexpr bool IsEmpty() const { return right <= left || top <= bottom; }

    constexpr PixelRect Grown(int by) const { return {left - by, bottom - by, right + by, top + by}; }
    constexpr PixelRect Within(int width, int height) const {
        return {std::max(left, 0), std::max(bottom, 0), std::min(right, width), std::min(top, height)};
    }
    constexpr void Include(int x, int y) { *this = Joined({x, y, x + 1, y + 1}); }
    constexpr PixelRect Joined(PixelRect o) const {
        if (IsEmpty()) return o;
        if (o.IsEmpty()) return *this;
        return {std::min(left, o.left), std::min(bottom, o.bottom), std::max(right, o.right), std::max(top, o.top)};
    }
    friend constexpr bool operator==(PixelRect, PixelRect) = default;
};
