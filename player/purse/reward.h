#pragma once
#include <string>

#include "player/cards/chest_type.h"

// The kinds of things that can be won. Saves and files know the numbers.
enum class RewardType { None, Chest, Gem, CardPieces, Wood, Coin, WildCards };

// What anything gives: a stretch of an arena, a quest, a day of coming back, a level of the forge,
// a step of an offer. The Cashier hands it out.
struct Reward {
    RewardType type = RewardType::None;
    int amount = 0;
    std::string unit;  // whose pieces
    Chests::ChestType chest = Chests::ChestType::Bronze;
    int arena = 0;  // from which the chest is

    static Reward ChestOf(Chests::ChestType chest, int arena) { return {RewardType::Chest, 1, "", chest, arena}; }
};
