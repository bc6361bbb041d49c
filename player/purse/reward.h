#pragma once
#include <optional>
#include <string>

#include "engine/base/enum_names.h"
#include "player/cards/chest_type.h"
#include "player/purse/currency_type.h"

// The kinds of things that can be won. Saves and files know the numbers.
enum class RewardType { None, Chest, Gem, CardPieces, Wood, Coin, WildCards };
constexpr RewardType LastNamed(RewardType) { return RewardType::WildCards; }

// None for what is no currency.
constexpr std::optional<CurrencyType> CurrencyOf(RewardType type) {
    switch (type) {
        case RewardType::Coin:
            return CurrencyType::Coin;
        case RewardType::Wood:
            return CurrencyType::Wood;
        case RewardType::Gem:
            return CurrencyType::Gems;
        case RewardType::WildCards:
            return CurrencyType::WildCard;
        case RewardType::None:
        case RewardType::Chest:
        case RewardType::CardPieces:
            break;
    }
    return {};
}

// What anything gives: a stretch of an arena, a quest, a day of coming back, a level of the forge,
// a purchase, a code. The Cashier hands it out.
struct Reward {
    RewardType type = RewardType::None;
    int amount = 0;
    std::string unit;  // whose pieces
    Chests::ChestType chest = Chests::ChestType::Bronze;
    int arena = 0;  // from which the chest is

    static Reward Of(CurrencyType currency, int amount) {
        constexpr RewardType types[] = {RewardType::Coin, RewardType::Wood, RewardType::Gem, RewardType::WildCards};
        return {EntryOf(types, currency), amount};
    }
    static Reward PiecesOf(const std::string& unit, int amount) { return {RewardType::CardPieces, amount, unit}; }
    static Reward ChestOf(Chests::ChestType chest, int arena) { return {RewardType::Chest, 1, "", chest, arena}; }
};
