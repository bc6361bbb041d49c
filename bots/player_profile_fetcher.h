#pragma once
#include "core/mono_singleton.h"

namespace Ravelok::HumanLikeBots {

// Asks the service for a real player's profile to be played by a bot.
class PlayerProfileFetcher : public MonoSingleton<PlayerProfileFetcher> {
protected:
    void OnInitialized() override {}
};

}  // namespace Ravelok::HumanLikeBots
