#pragma once
#include <cmath>
#include <utility>
#include <vector>

// A frequency that may change with time. Between its points it glides as the ear hears it,
// by equal ratios.
class Sweep {
public:
    using Point = std::pair<float, float>;  // seconds, value

    Sweep() = default;
    Sweep(float value) : points{{0.0f, value}} {}
    explicit Sweep(std::vector<Point> points) : points(std::move(points)) {}

    bool IsSet() const { return !points.empty(); }

    float At(float seconds) const {
        if (seconds <= points.front().first) return points.front().second;
        for (size_t i = 1; i < points.size(); i++) {
            auto [t0, a] = points[i - 1];
            auto [t1, b] = points[i];
            if (seconds < t1) return a * std::pow(b / a, (seconds - t0) / (t1 - t0));
        }
        return points.back().second;
    }

private:
    std::vector<Point> points;
};
