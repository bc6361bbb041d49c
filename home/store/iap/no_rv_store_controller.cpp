#include "home/store/iap/no_rv_store_controller.h"

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/data/instant.h"
#include "home/store/iap/store_controller.h"
#include "player/videos/rv_buttons_controller.h"
#include "sdk/network_date_time.h"

using Mistvale::NetworkDateTime;
using Tessaro::Internal::IAP::StoreController;

namespace {

constexpr const char* activeKey = "IsTemporaryNoRVActive";
constexpr const char* dateKey = "NoRVTempBoughtDate";

// Buttons with a video lose it, or have it back.
void TellEverybody() {
    if (auto buttons = RVButtonsController::Instance()) buttons->UpdateNoRVBought();
    if (auto store = StoreController::Instance()) store->UpdateUIItems();
}

}  // namespace

TimeSpan NoRV_StorePanel::TimeLeft() const { return NoRV_StoreController::Instance()->GetTimeLeft(); }

void NoRV_StoreController::OnInitialized() {
    const auto settings = Ravelok::NoRVsFeatures::GetConfig();
    auto store = StoreController::Instance();
    isTemporaryNoRV = settings->isNoRvsTemporary && !(store && store->IsPermanentNoRVBought());
    boughtDate = SaveController::Instance()->Load<Instant>(dateKey, true);
    durationDays = settings->passDayDuration;
    if (noRVPermanentPanel) noRVPermanentPanel->SetActive(!isTemporaryNoRV);
    if (noRVStorePanelTemporary) noRVStorePanelTemporary->Object()->SetActive(isTemporaryNoRV);
    if (!isTemporaryNoRV) return;
    isActive = IsActiveTemporary();
    Show();
    GetTimeLeft();
}

bool NoRV_StoreController::IsActiveTemporary() const { return SaveController::Instance()->Load<bool>(activeKey, true); }

void NoRV_StoreController::Show() {
    if (noRVStorePanelTemporary) noRVStorePanelTemporary->SetActive(isActive);
}

TimeSpan NoRV_StoreController::GetTimeLeft() {
    if (!isActive || !isTemporaryNoRV) return TimeSpan::Max();
    if (boughtDate == DateTime()) return {};
    const TimeSpan left = boughtDate + TimeSpan::FromDays(durationDays) - NetworkDateTime::Now();
    if (left < TimeSpan()) OnTimeOver();
    return std::max(left, TimeSpan());
}

void NoRV_StoreController::OnFrame() {
    if (!isActive || !isTemporaryNoRV || Time::UnscaledNow() < nextExpiryCheckTime) return;
    nextExpiryCheckTime = Time::UnscaledNow() + 1;
    GetTimeLeft();
}

void NoRV_StoreController::SaveNoRVData(bool isRunning, DateTime since) {
    boughtDate = since;
    SaveController::Instance()->Save(activeKey, true, isRunning);
    SaveController::Instance()->Save(dateKey, true, Instant(since));
}

void NoRV_StoreController::OnStoreOpen() { Show(); }

// Whoever has it still gets the days on top.
void NoRV_StoreController::OnNoRVPurchased() {
    const DateTime end = boughtDate + TimeSpan::FromDays(durationDays), now = NetworkDateTime::Now();
    SaveNoRVData(true, isActive ? std::max(end, now) : now);
    TellEverybody();
    isActive = true;
    Show();
}

void NoRV_StoreController::OnTimeOver() {
    if (!std::exchange(isActive, false)) return;
    SaveNoRVData(false, {});
    Show();
    TellEverybody();
}
