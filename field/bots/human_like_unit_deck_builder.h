#pragma once
#include "field/bots/human_like_bot_profile.h"
#include "player/cards/card_data.h"

namespace Ravelok::HumanLikeBots {

// Chooses which units an opponent that feels like a person brings along.
class HumanLikeUnitDeckBuilder {
public:
    // The cards with their levels; their ids and levels are also kept in the profile.
    static std::vector<std::shared_ptr<CardData>> BuildDeck(HumanLikeBotProfile& profile);
    static bool IsUnitOwnedByPlayer(const std::string& cardID);
};

// Gives an opponent's units levels that suit the player's own.
class HumanLikeUnitLevelAssigner {
public:
    // One for each id, from 0.
    static std::vector<int> AssignLevels(HumanLikeBotProfile& profile, const std::vector<std::string>& unitIds);
    static int GetPlayerTop4AverageLevel();
    static int GetPlayerEquippedAverageLevel();
};

}  // namespace Ravelok::HumanLikeBots
