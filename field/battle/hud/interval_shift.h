#pragma once

namespace Util {

// Where a value lies between the first two bounds, found again between the last two. It may lie outside of both.
struct IntervalShift {
    static constexpr float Shift(float val, float min1, float max1, float min2, float max2) {
        return min2 + (val - min1) * ((max2 - min2) / (max1 - min1));
    }
};

}  // namespace Util
