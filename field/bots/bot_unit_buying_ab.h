#pragma once
#include <string>
#include <vector>

#include "engine/object/ref.h"

struct UnitData;
namespace Ravelok::HumanLikeBots {
struct HumanLikeBotProfile;
}

// Where players may buy units of later arenas, opponents have done so too.
class BotUnitBuyingAB {
public:
    using Deck = std::vector<Ref<UnitData>>;

    static bool IsEnabled();
    // May replace some of the first four.
    static void TryApplyToRegularBotDeck(Deck& deck);
    static void TryApplyToRegularBotDeck(Deck& deck, int currentArena, std::vector<int>* boughtIndicesOut = nullptr);
    // Adds what was bought to the units the opponent may choose from, and gives it.
    static Deck TryAugmentHumanLikeAvailableUnits(Deck& availableUnits,
                                                  Ravelok::HumanLikeBots::HumanLikeBotProfile& profile);
};
