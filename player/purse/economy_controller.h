#pragma once
#include <memory>

#include "core/mono_singleton.h"

struct EconomyScalingConfigSO;

namespace Ravelok {
struct IAPArenaScalingConfigSO;
}

// Brings the tables by which rewards and packs grow with the player.
class EconomyController : public MonoSingleton<EconomyController> {
public:
    // Set by the scene.
    std::shared_ptr<const EconomyScalingConfigSO> economyScalingConfig;
    std::shared_ptr<const Ravelok::IAPArenaScalingConfigSO> iapArenaScalingConfig;

protected:
    void OnInitialized() override;
};
