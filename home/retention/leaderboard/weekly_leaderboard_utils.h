#pragma once
#include "engine/math/curve.h"

class RandomSource;

// Invents how a rival gathers points over a week: hardly at night, most in the afternoon.
class WeeklyLeaderboardUtils {
public:
    // From a head start at 0 to all of the points at 1.
    static Curve GenerateHumanLikeCurve(RandomSource& rng, float headStartMin, float headStartMax, int keyCount);
    // Without a head start, by the chance that the whole game shares.
    static Curve GenerateHumanLikeCurve();
    static float GetActivityLevelForHour(int hour);
    // But for what rounding leaves.
    static bool AreAlike(float a, float b);
};
