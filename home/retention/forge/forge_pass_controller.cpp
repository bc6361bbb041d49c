#include "home/retention/forge/forge_pass_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/app/application.h"
#include "home/retention/forge/forge_controller.h"
#include "home/store/iap/store_controller.h"
#include "sdk/network_date_time.h"

using Mistvale::NetworkDateTime;

namespace {

constexpr const char* modeKey = "TemporaryPassInfo";
constexpr const char* dataKey = "MainData";

bool IsOwnedForEver() {
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    return store && store->DidPurchaseItem("ravelok.pass.forge");
}

// The text of the time left changes with every full hour, minute or second of the clock.
double SecondsToNextTick(TimeSpan left) {
    int64_t unit = TimeSpan::TicksPerSecond;
    if (left >= TimeSpan::FromHours(1)) unit *= 60;
    if (left >= TimeSpan::FromDays(1)) unit *= 60;
    int64_t rest = unit - NetworkDateTime::Now().Ticks() % unit;
    return std::max(TimeSpan(rest).TotalSeconds(), 0.05);
}

}  // namespace

void ForgePassController::OnInitialized() {
    LoadFromSave();
    _wasActiveLastCheck = false;
    EvaluateForgePassStateNow(true);
    Application::onFocus.Add(this, [this](bool isThere) {
        if (isThere) EvaluateForgePassStateNow(true);
    });
}

void ForgePassController::OnDestroyed() {
    _timerRoutine.Stop();
    MonoSingleton::OnDestroyed();
}

void ForgePassController::LoadFromSave() {
    auto save = SaveController::Instance();
    if (!save) return;
    if (save->Exists(modeKey)) {
        _temporaryForgePass = save->Load<bool>(modeKey, false);
    } else {
        _temporaryForgePass = Ravelok::ForgeFeatures::GetConfig()->isPassTemporary && !IsOwnedForEver();
        save->Save(modeKey, false, _temporaryForgePass);
    }
    _forgePassData.reset();
    if (!_temporaryForgePass) return;
    _forgePassData = save->Load<ForgePassData::SaveData>(dataKey, false);
    if (!save->Exists(dataKey)) SaveMainData();
    EvaluateForgePassStateNow(false);
}

void ForgePassController::SaveMainData() const {
    if (auto save = SaveController::Instance()) save->Save(dataKey, false, *_forgePassData);
}

bool ForgePassController::IsForgePassActive() const {
    if (!_temporaryForgePass) return IsOwnedForEver();
    return _forgePassData && _forgePassData->expirationDateTime > NetworkDateTime::Now();
}

bool ForgePassController::IsEligibleForPassReward(int rewardLevel) const {
    return IsForgePassActive() || (_forgePassData && _forgePassData->lastDRForgeLevel >= rewardLevel);
}

void ForgePassController::UpdateForgePassLastDRForgeLevel(int level) {
    if (!_forgePassData || !IsForgePassActive() || _forgePassData->lastDRForgeLevel >= level) return;
    _forgePassData->lastDRForgeLevel = level;
    SaveMainData();
}

TimeSpan ForgePassController::GetTimeLeft() const {
    if (!_temporaryForgePass) return TimeSpan::Max();
    return IsForgePassActive() ? _forgePassData->expirationDateTime - NetworkDateTime::Now() : TimeSpan();
}

void ForgePassController::OnForgePassPurchased() {
    if (_temporaryForgePass) Extend();
    EvaluateForgePassStateNow(true);
}

// The purchase itself has paid out the forge's bank.
void ForgePassController::Extend() {
    ForgePassData now = _forgePassData.value_or(ForgePassData());
    DateTime start = std::max<DateTime>(now.expirationDateTime, NetworkDateTime::Now());
    auto forge = ForgeController::Instance();
    if (forge) forge->MarkClaimableAsClaimed();
    now.expirationDateTime = start + TimeSpan::FromDays(Ravelok::ForgeFeatures::GetConfig()->passDayDuration);
    if (forge) now.lastDRForgeLevel = std::max(now.lastDRForgeLevel, forge->GetCurrentLevel());
    _forgePassData = now;
    if (forge) {
        forge->ClearCollectedRewards();
        forge->ClearCollectedPastPassRewards();
        forge->ResetForgePassRewardLimitAlert();
    }
    SaveMainData();
}

void ForgePassController::EvaluateForgePassStateNow(bool notifyTimeTick) {
    if (!Evaluate(notifyTimeTick))
        _timerRoutine.Stop();
    else if (!_timerRoutine.IsRunning() && IsActiveAndEnabled())
        _timerRoutine = Start(TellTimeLeft());
}

bool ForgePassController::Evaluate(bool notifyTimeTick) {
    bool isActive = IsForgePassActive();
    if (_temporaryForgePass && !isActive && _wasActiveLastCheck) {
        _forgePassData->expirationDateTime = {};
        SaveMainData();
    }
    if (isActive != _wasActiveLastCheck) OnPassActiveChanged(_wasActiveLastCheck = isActive);
    if (notifyTimeTick && isActive) OnTimeLeftTick(GetTimeLeft());
    return isActive;
}

Routine ForgePassController::TellTimeLeft() {
    while (Evaluate(false)) {
        TimeSpan left = GetTimeLeft();
        OnTimeLeftTick(left);
        co_await RealSeconds(SecondsToNextTick(left));
    }
}

void ForgePassController::Debug_SetExpiresInSeconds(int seconds) {
    if (!_forgePassData) return;
    _forgePassData->expirationDateTime = NetworkDateTime::Now() + TimeSpan::FromSeconds(seconds);
    SaveMainData();
    _timerRoutine.Stop();
    EvaluateForgePassStateNow(true);
}
