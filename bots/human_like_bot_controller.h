#pragma once
#include "core/mono_singleton.h"

namespace Ravelok::HumanLikeBots {

// Rolls the person that the next opponent is.
class HumanLikeBotController : public MonoSingleton<HumanLikeBotController> {
protected:
    void OnInitialized() override {}
};

}  // namespace Ravelok::HumanLikeBots
