#pragma once
#include "engine/base/date_time.h"

namespace Mistvale {

// The clock of all timers of the game: the date of the makers' last reply, in the device's
// local time, and the time that has passed since. Changing the device's clock does not move
// it. Until the first reply it is the device's clock.
class NetworkDateTime {
public:
    static DateTime Now();
    static DateTime UtcNow();
    // The HTTP client tells the date in UTC, and tests in local time.
    static void TakeUtc(DateTime serverTime);
    static void UpdateNetworkDateTime(DateTime serverTime);

    // While the app is hidden the clock stands still, until a fresh date has come or five
    // seconds of the game have passed after its return.
    static void OnHide();
    static void OnShow();
};

}  // namespace Mistvale
