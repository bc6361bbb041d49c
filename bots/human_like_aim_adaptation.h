#pragma once
#include "core/mono_singleton.h"

namespace Ravelok::HumanLikeBots {

// Learns from misses like a person does.
class HumanLikeAimAdaptation : public MonoSingleton<HumanLikeAimAdaptation> {
protected:
    void OnInitialized() override {}
};

}  // namespace Ravelok::HumanLikeBots
