#pragma once
#include "core/mono_singleton.h"

namespace Ravelok::HumanLikeBots {

// Plays the turns of an opponent that feels like a person.
class HumanLikeAimController : public MonoSingleton<HumanLikeAimController> {
protected:
    void OnInitialized() override {}
};

}  // namespace Ravelok::HumanLikeBots
