#include "sdk/network_date_time.h"

#include "engine/base/class_state.h"
#include "engine/base/device_clock.h"
#include "engine/base/log.h"
#include "engine/object/time.h"
#include "engine/object/waits.h"
#include "sdk/coroutine_runner.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"

namespace Mistvale {
namespace {

struct Clock {
    DateTime lastServerTime, lastOnHideTime;  // in UTC, which has no hour twice
    double lastUpdateTime = 0;
    bool isInitialized = false, isOnHide = false;
};
ClassState<Clock> clock;

Routine RefreshAfterShow() {
    co_await Http::Get<std::string>(Endpoints::Storage() + "/TimerRefresh_DontDelete.txt", Http::HeadersJson);
    clock->isOnHide = false;
}

Routine UpdateIsOnHideDelay(float delay) {
    co_await Seconds(delay);
    clock->isOnHide = false;
}

}  // namespace

DateTime NetworkDateTime::Now() { return DeviceClock::ToLocal(UtcNow()); }

DateTime NetworkDateTime::UtcNow() {
    if (!clock->isInitialized) {
        Log::Info("[NetworkDateTime] Network time is not initialized. Returning local time.");
        return DeviceClock::UtcNow();
    }
    if (clock->isOnHide) {
        Log::Info("[NetworkDateTime] waiting for network time to be updated after show");
        return clock->lastOnHideTime;
    }
    return clock->lastServerTime + TimeSpan::FromSeconds(Time::UnscaledNow() - clock->lastUpdateTime);
}

void NetworkDateTime::UpdateNetworkDateTime(DateTime serverTime) { TakeUtc(DeviceClock::ToUtc(serverTime)); }

void NetworkDateTime::TakeUtc(DateTime serverTime) {
    clock->isInitialized = true;
    clock->lastServerTime = serverTime;
    clock->lastUpdateTime = Time::UnscaledNow();
}

void NetworkDateTime::OnHide() {
    clock->lastOnHideTime = UtcNow();
    clock->isOnHide = true;
}

void NetworkDateTime::OnShow() {
    Log::Info("[NetworkDateTime] OnShow");
    CoroutineRunner::StartCoroutine(RefreshAfterShow());
    CoroutineRunner::StartCoroutine(UpdateIsOnHideDelay(5));
}

}  // namespace Mistvale
