#pragma once
#include <functional>
#include <vector>

#include "home/result/card_rewards_panel.h"

// Spreads pieces over cards where a purchase names none.
namespace CardRewardUtils {

// Every piece goes to any of the player's cards, so that one may get many and another none.
// The cards stand in the order in which they got their first.
std::vector<CardValuePair> RedistributeUniform(int totalCards);
// The same, and the more often the more a card weighs.
std::vector<CardValuePair> RedistributeWeighted(int totalCards, const std::function<float(const CardData&)>& weightOf);

}  // namespace CardRewardUtils
