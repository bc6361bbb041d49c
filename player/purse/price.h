#pragma once
#include <array>
#include <utility>

#include "player/purse/currency_type.h"

// What something costs: purse->Pay({.coins = 400, .wood = 120}, PlacementType::Castle_Upgrade).
struct Price {
    int coins = 0, wood = 0, gems = 0, wildCards = 0;

    std::array<std::pair<CurrencyType, int>, 4> Parts() const {
        return {{{CurrencyType::Coin, coins},
                 {CurrencyType::Wood, wood},
                 {CurrencyType::Gems, gems},
                 {CurrencyType::WildCard, wildCards}}};
    }
};
