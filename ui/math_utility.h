#pragma once
#include <cmath>
#include <utility>

#include "engine/math/numbers.h"
#include "engine/math/random.h"

// How prices and strengths grow with a level, and a fair shuffle.
namespace MathUtility {

template <class List>
void Shuffle(List& list, RandomSource& source = Random::Shared()) {
    for (int last = int(list.size()) - 1; last > 0; --last)
        std::swap(list[size_t(source.Range(0, last + 1))], list[size_t(last)]);
}

inline float RoundedToCents(float value) { return Round(value * 100) / 100; }

inline float GetLinearValue(float baseValue, float coefficient, int level) {
    return RoundedToCents(baseValue + coefficient * float(level - 1));
}
inline float GetPolynomialValue(float baseValue, float coefficient, int level) {
    float steps = float(level - 1);
    return RoundedToCents(baseValue * (coefficient * steps + coefficient * steps * steps));
}
inline float GetExponentialValue(float baseValue, float coefficient, int level) {
    return RoundedToCents(baseValue * std::pow(coefficient, float(level - 1)));
}
// Each level adds more than the one before.
inline double GetPelherinPrice(int level, double startValue, float startIncrement, float incrementStep) {
    for (int i = 2; i <= level; ++i, startIncrement += incrementStep) startValue += double(startIncrement);
    return Round(startValue);
}

}  // namespace MathUtility
