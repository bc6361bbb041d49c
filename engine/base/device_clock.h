#pragma once
#include <string>
#include <string_view>

#include "engine/base/date_time.h"

// The calendar, clock and time zone of the player's device. Players may set them as they
// like: what has to be fair asks the network instead.
class DeviceClock {
public:
    static DateTime UtcNow();
    static DateTime Now() { return ToLocal(UtcNow()); }

    // What the device's clock shows at a moment given in UTC, and back. An hour that the
    // change to winter time shows twice is taken as either of its two.
    static DateTime ToLocal(DateTime utc) { return utc + OffsetAt(utc); }
    static DateTime ToUtc(DateTime local);
    // How far the device's clock is ahead of UTC at that moment.
    static TimeSpan OffsetAt(DateTime utc);

    // Moments as texts that keep their meaning in every zone: "2026-07-01T10:00:00+02:00".
    // A text without a zone is the device's own time.
    static std::string ToIso(DateTime utc);
    static DateTime UtcFromIso(std::string_view text);

    // For tests: the clock stands at this moment until it is set again or let go.
    static void StandAt(DateTime utc) { standing = utc; }
    // It goes on from this moment.
    static void GoOnFrom(DateTime utc);
    static void LetGo() { standing = {}, lead = {}; }

private:
    static inline DateTime standing;
    static inline TimeSpan lead;  // before the real time
};
