#pragma once
#include "engine/base/date_time.h"
#include "engine/math/numbers.h"

// What works on the castle and trainings of units have in common: they take their time.
namespace TimedWork {

// Whoever is twice as fast needs half of it.
inline float SecondsAt(float speed, float seconds) { return float(RoundToInt(seconds * Remap(speed, 1, 2, 1, 0.5f))); }

// Whoever learns something while at work saves a quarter of what is left.
inline void Hasten(DateTime& end, DateTime now) {
    if (end > now) end = now + TimeSpan::FromSeconds(0.75 * (end - now).TotalSeconds());
}

// So many gems are a tidy price.
constexpr int RoundUpTo5(int gems) { return (gems + 4) / 5 * 5; }

}  // namespace TimedWork
