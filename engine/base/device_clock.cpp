/*
 * Gives the time in UTC and turns it into the device's zone and back, by the zone rules of the C
 * library. Two shared values bend what UtcNow gives: a standing moment replaces the system's
 * clock, and otherwise the lead is added to it.
 */
#include "engine/base/device_clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <ctime>

#include "engine/base/format.h"

DateTime DeviceClock::UtcNow() {
    if (!standing.IsNone()) return standing;
    auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>;
    return DateTime::FromUnix(0) + TimeSpan(std::chrono::duration_cast<Ticks>(sinceEpoch).count()) + lead;
}

void DeviceClock::GoOnFrom(DateTime utc) {
    // Has to come first: UtcNow then gives the real time, so the difference is the whole lead.
    LetGo();
    lead = utc - UtcNow();
}

TimeSpan DeviceClock::OffsetAt(DateTime utc) {
    // Rounds down before 1970 too: -0.5 becomes -1, not 0.
    auto seconds = std::time_t(std::floor(utc.ToUnix()));
    std::tm parts{};
    localtime_r(&seconds, &parts);
    return TimeSpan(parts.tm_gmtoff * TimeSpan::TicksPerSecond);
}

DateTime DeviceClock::ToUtc(DateTime local) {
    std::tm parts{};
    parts.tm_year = local.Year() - 1900;
    parts.tm_mon = local.Month() - 1;
    parts.tm_mday = local.Day();
    parts.tm_hour = local.Hour();
    parts.tm_min = local.Minute();
    parts.tm_sec = local.Second();
    parts.tm_isdst = -1;
    // mktime counts whole seconds, so the fraction is added again.
    return DateTime::FromUnix(double(std::mktime(&parts))) + TimeSpan(local.Ticks() % TimeSpan::TicksPerSecond);
}

std::string DeviceClock::ToIso(DateTime utc) {
    int minutes = int(OffsetAt(utc).TotalMinutes());
    return ToLocal(utc).ToIso() +
           Format("{0}{1:D2}:{2:D2}", minutes < 0 ? "-" : "+", std::abs(minutes) / 60, std::abs(minutes) % 60);
}

DateTime DeviceClock::UtcFromIso(std::string_view text) {
    DateTime reading = DateTime::FromIso(text);
    if (text.ends_with('Z')) return reading;
    // A date has hyphens of its own, so a sign counts only behind index 10: in
    // "2026-07-01T10:00+02:00" it stands at 16, and two hours come off.
    size_t sign = text.find_last_of("+-");
    bool hasOffset = text.size() > 10 && sign > 10 && sign != text.npos;
    if (!hasOffset) return ToUtc(reading);
    TimeSpan offset = DateTime::FromIso("0001-01-01T" + std::string(text.substr(sign + 1))).TimeOfDay();
    // No date lies before the first one, in whichever zone it was written.
    return std::max(text[sign] == '-' ? reading + offset : reading - offset, DateTime());
}
