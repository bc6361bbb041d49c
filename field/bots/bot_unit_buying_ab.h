#pragma once
#include <vector>

#include "engine/object/ref.h"

struct UnitData;
namespace Ravelok::HumanLikeBots {
struct HumanLikeBotProfile;
}

// Where players may buy units of later arenas, opponents have done so too. Tools can have it either way.
class BotUnitBuyingAB {
public:
    using Deck = std::vector<Ref<UnitData>>;

    static bool IsEnabled();
    // May replace some of the first four.
    static void TryApplyToRegularBotDeck(Deck& deck);
    static void TryApplyToRegularBotDeck(Deck& deck, int currentArena, std::vector<int>* boughtIndicesOut = nullptr);
    static void TryApplyToRegularBotDeckForDebug(Deck& deck, int currentArena, bool enabled,
                                                 std::vector<int>* boughtIndicesOut);
    // Adds what was bought to the units the opponent may choose from, and gives it.
    static Deck TryAugmentHumanLikeAvailableUnits(Deck& availableUnits,
                                                  Ravelok::HumanLikeBots::HumanLikeBotProfile& profile);
    static Deck TryAugmentHumanLikeAvailableUnitsForDebug(Deck& availableUnits,
                                                          Ravelok::HumanLikeBots::HumanLikeBotProfile& profile,
                                                          bool enabled);
};
