#pragma once
#include <optional>

#include "core/mono_singleton.h"
#include "home/retention/forge/forge_pass_data.h"

// The forge pass, with which every level of the forge gives more. It is bought for two weeks at
// a time; players who own one from former days keep it for ever.
class ForgePassController : public MonoSingleton<ForgePassController> {
public:
    bool _temporaryForgePass = false;
    std::optional<ForgePassData> _forgePassData;  // none while the pass is for ever
    Event<bool> OnPassActiveChanged;
    Event<TimeSpan> OnTimeLeftTick;
    float DEBUG_ExpiresIn = 30;  // seconds, for developers

    bool TemporaryForgePass() const { return _temporaryForgePass; }
    const ForgePassData* GetForgePassData() const { return _forgePassData ? &*_forgePassData : nullptr; }
    bool IsForgePassActive() const;
    // Also true for levels that were earned while the pass was on.
    bool IsEligibleForPassReward(int rewardLevel) const;
    void UpdateForgePassLastDRForgeLevel(int level);
    TimeSpan GetTimeLeft() const;

    void OnForgePassPurchased();
    void EvaluateForgePassStateNow(bool notifyTimeTick);

    void Debug_SetExpiresInSeconds() { Debug_SetExpiresInSeconds(int(DEBUG_ExpiresIn)); }
    void Debug_SetExpiresInSeconds(int seconds);

    void OnDestroyed() override;

protected:
    void OnInitialized() override;

private:
    void LoadFromSave();
    void SaveMainData() const;
    void Extend();
    bool Evaluate(bool notifyTimeTick);
    Routine TellTimeLeft();

    bool _wasActiveLastCheck = false;
    RoutineHandle _timerRoutine;
};
