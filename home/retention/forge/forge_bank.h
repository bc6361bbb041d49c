#pragma once
#include "player/purse/currency_type.h"

// What the forge has kept for whoever buys its pass, in sum. Chests count by what will be in them.
struct ForgeBank {
    int coins = 0, wood = 0, gems = 0, cards = 0;

    // As it stands now.
    static ForgeBank Count();
    // Of everything that was ever missed, or of the last levels only.
    static bool IsEndless();

    bool IsEmpty() const { return coins + wood + gems + cards == 0; }
    int Of(CurrencyType type) const;
};
