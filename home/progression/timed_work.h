#pragma once
#include <algorithm>

#include "core/save/save_controller.h"
#include "engine/data/instant.h"
#include "engine/math/numbers.h"
#include "sdk/network_date_time.h"

// What works on the castle and trainings of units have in common: they take their time.
namespace TimedWork {

// Whoever is twice as fast needs half of it.
inline float SecondsAt(float speed, float seconds) { return float(RoundToInt(seconds * Remap(speed, 1, 2, 1, 0.5f))); }

// Whoever learns something while at work saves a quarter of what is left.
inline void Hasten(DateTime& end, DateTime now) {
    if (end > now) end = now + TimeSpan::FromSeconds(0.75 * (end - now).TotalSeconds());
}

// Those that were under way. None has more left than the longest of today takes: it may have begun when works took
// longer, or by a clock that told something else.
template <class Job>
std::vector<Job> Load(const char* key, Instant Job::*end, const std::vector<float>& durations) {
    auto save = SaveController::Instance();
    auto jobs = save->Load<std::vector<Job>>(key, false);
    if (jobs.empty() || durations.empty()) return jobs;
    const DateTime latest = Mistvale::NetworkDateTime::Now() + TimeSpan::FromSeconds(std::ranges::max(durations));
    const auto isLate = [&](const Job& job) { return job.*end > latest; };
    if (std::ranges::none_of(jobs, isLate)) return jobs;
    for (Job& job : jobs) job.*end = std::min<DateTime>(job.*end, latest);
    save->Save(key, false, jobs);  // or the next start would grant as much again
    return jobs;
}

// So many gems are a tidy price.
constexpr int RoundUpTo5(int gems) { return (gems + 4) / 5 * 5; }

}  // namespace TimedWork
