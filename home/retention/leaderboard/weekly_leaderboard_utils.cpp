#include "home/retention/leaderboard/weekly_leaderboard_utils.h"

#include <array>
#include <functional>
#include <limits>

#include "engine/math/numbers.h"
#include "engine/math/random.h"

namespace {

constexpr int hoursOfWeek = 168;
using Week = std::array<float, hoursOfWeek>;

// How much of the week's play is done after each hour.
Week PlayedShares(const std::function<float()>& noise) {
    Week shares;
    float total = 0;
    for (int i = 0; i < hoursOfWeek; ++i) {
        total += Clamp01(WeeklyLeaderboardUtils::GetActivityLevelForHour(i % 24) + noise());
        shares[size_t(i)] = total;
    }
    for (float& share : shares) share /= total;
    return shares;
}

Curve Smooth(std::vector<Curve::Key> keys) {
    Curve curve(std::move(keys));
    curve.SmoothTangents();
    return curve;
}

Curve Through(const Week& shares, int keyCount) {
    std::vector<Curve::Key> keys;
    for (int k = 0; k < keyCount; ++k) {
        float time = float(k) / float(keyCount - 1);
        keys.push_back({time, shares[size_t(RoundToInt(time * (hoursOfWeek - 1)))]});
    }
    return Smooth(std::move(keys));
}

}  // namespace

float WeeklyLeaderboardUtils::GetActivityLevelForHour(int hour) {
    if (hour < 8) return 0.1f;
    if (hour < 12) return 0.6f;
    if (hour < 18) return 1;
    return hour < 22 ? 0.8f : 0.3f;
}

bool WeeklyLeaderboardUtils::AreAlike(float a, float b) {
    float size = std::max(std::abs(a), std::abs(b));
    return std::abs(a - b) < std::max(1e-6f * size, 8 * std::numeric_limits<float>::denorm_min());
}

Curve WeeklyLeaderboardUtils::GenerateHumanLikeCurve(RandomSource& rng, float headStartMin, float headStartMax,
                                                     int keyCount) {
    Week shares = PlayedShares([&] { return float(rng.NextDouble() * 0.1 - 0.05); });
    std::vector<Curve::Key> keys = Through(shares, std::max(keyCount, 2)).Keys();
    float headStart = headStartMin + (headStartMax - headStartMin) * Clamp01(float(rng.NextDouble()));
    float first = keys.front().value, span = std::max(1 - first, 1e-6f);
    for (Curve::Key& key : keys) key.value = headStart + (1 - headStart) * Clamp01((key.value - first) / span);
    return Smooth(std::move(keys));
}

Curve WeeklyLeaderboardUtils::GenerateHumanLikeCurve() {
    return Through(PlayedShares([] { return Random::Range(-0.05f, 0.05f); }), 6);
}
