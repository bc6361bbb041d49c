/*
 * Counts watched videos for each id, saves after every change and sets all counts to zero when the
 * date has moved on. The date is checked once at the start and again whenever the daily timer
 * fires, both times through IsNewDay, which also stores the time for the next comparison.
 */
#include "player/videos/rewarded_ad_controller.h"

#include <algorithm>

#include "core/global_events.h"
#include "core/save/save_controller.h"
#include "player/videos/rv_buttons_controller.h"
#include "sdk/network_date_time.h"

namespace {

constexpr const char* countsKey = "RVWatchedData";
constexpr const char* lastStartKey = "LastSavedTime";

}  // namespace

void RewardedAdController::OnInitialized() {
    rvWatchedDatas = SaveController::Instance()->Load<std::vector<RVWatchedData>>(countsKey, false);
    const auto beginDay = [this] {
        if (IsNewDay()) ResetAllCnt();
    };
    // The counts must be loaded by now, as a reset would otherwise save an empty list over them.
    beginDay();
    GlobalEvents::OnDailyTimerReset.Add(this, beginDay);
}

bool RewardedAdController::IsNewDay() const {
    auto save = SaveController::Instance();
    DateTime now = Mistvale::NetworkDateTime::Now();
    // With no time stored yet, now stands in for it, so the very first start is not a new day.
    DateTime last = save->Load<DateTime>(lastStartKey, false, now);
    // Asking changes the answer: a second call on the same day gives false, so call this only
    // where the reset follows.
    save->Save(lastStartKey, false, now);
    // Dates are compared, not hours passed: 23:50 to 00:10 is a new day, 00:10 to 23:50 is not.
    return now.Date() > last.Date();
}

void RewardedAdController::ResetAllCnt() {
    for (RVWatchedData& data : rvWatchedDatas) data.count = 0;
    Save();
    if (auto buttons = RVButtonsController::Instance()) buttons->ResetAllRVButtons();
}

void RewardedAdController::IncreaseCounter(const std::string& id) {
    auto known = std::ranges::find(rvWatchedDatas, id, &RVWatchedData::id);
    if (known == rvWatchedDatas.end())
        rvWatchedDatas.push_back({id, 1});
    else
        ++known->count;
    Save();
}

int RewardedAdController::GetWatchedRVCnt(const std::string& id) const {
    auto known = std::ranges::find(rvWatchedDatas, id, &RVWatchedData::id);
    return known == rvWatchedDatas.end() ? 0 : known->count;
}

void RewardedAdController::Save() const { SaveController::Instance()->Save(countsKey, false, rvWatchedDatas); }
