#include "player/purse/economy_controller.h"

#include "player/purse/economy_scaler.h"

void EconomyController::OnInitialized() {
    if (economyScalingConfig)
        EconomyScaler::Initialize(economyScalingConfig);
    else
        TesLog::LogWarning("[EconomyController] No EconomyScalingConfigSO assigned. Economy scaling will not work.",
                           *this);
    if (!iapArenaScalingConfig)
        TesLog::LogWarning("[EconomyController] No IAPArenaScalingConfigSO assigned. IAP arena scaling will not work.",
                           *this);
}
