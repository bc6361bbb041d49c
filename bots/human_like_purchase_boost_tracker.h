#pragma once
#include "core/mono_singleton.h"

namespace Ravelok::HumanLikeBots {

// Easier games for a while after a purchase.
class HumanLikePurchaseBoostTracker : public MonoSingleton<HumanLikePurchaseBoostTracker> {
protected:
    void OnInitialized() override {}
};

}  // namespace Ravelok::HumanLikeBots
