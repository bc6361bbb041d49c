#include "sdk/analytics/first_revenue.h"

#include "engine/base/class_state.h"
#include "engine/base/device_clock.h"
#include "engine/data/preferences.h"
#include "engine/object/time.h"
#include "sdk/analytics/analytics.h"

namespace Mistvale {
namespace {

constexpr const char *playTimeKey = "Analytics.PlayTime", *loggedKey = "Analytics.FirstRevenueLogged",
                     *eachLoggedKey = "Analytics.FirstRevenueEachLogged";
ClassState<DateTime> shownSince;  // none while the game is away

bool IsFirst(const char* key) {
    if (Preferences::Device().GetInt(key) == 1) return false;
    Preferences::Device().SetInt(key, 1);
    return true;
}

}  // namespace

void FirstRevenue::StartCounting() { *shownSince = DeviceClock::Now(); }

void FirstRevenue::OnPaused(bool isAway) {
    if (Preferences::Device().GetInt(loggedKey) == 1) return;
    if (!isAway) return StartCounting();
    Preferences::Device().SetInt(playTimeKey, int(SecondsPlayed()));
    *shownSince = {};
}

double FirstRevenue::SecondsPlayed() {
    double now = shownSince->IsNone() ? 0 : (DeviceClock::Now() - *shownSince).TotalSeconds();
    return now + Preferences::Device().GetInt(playTimeKey);
}

void FirstRevenue::Tell(const std::string& type, const std::string& adLabel, const std::string& payReason) {
    auto tell = [&](const char* event, int seconds) {
        Analytics::LogGravityEvent(
            event, {{"type", type}, {"time", seconds}, {"ad_info", adLabel}, {"$pay_reason", payReason}, {"$ecpm", 0}});
    };
    if (IsFirst(loggedKey)) tell("FirstRevenue", int(SecondsPlayed()));
    if (IsFirst(eachLoggedKey)) tell("FirstRevenueEach", int(Time::UnscaledNow()));
}

}  // namespace Mistvale
