#pragma once
#include <string>
#include <vector>

#include "core/known_things.h"
#include "player/purse/currency_type.h"

// Something that a day of the starter pack brings: some of a currency, or pieces of a unit's card.
struct StarterPackRewardData {
    std::string unitId;  // none: a currency
    CurrencyType currencyType = CurrencyType::Coin;
    int amount = 0;

    static void Fields(auto& field) {
        using D = StarterPackRewardData;
        field("unitId", &D::unitId, Known::Unit)("currencyType", &D::currencyType)("amount", &D::amount);
    }
};

struct StarterPackRewardSO {
    int day = 0;  // from the purchase on, which is day 0
    std::vector<StarterPackRewardData> rewards;

    static void Fields(auto& field) {
        field("day", &StarterPackRewardSO::day)("rewards", &StarterPackRewardSO::rewards);
    }
};

// config/starter_pack: what the pack hands out, day by day.
struct StarterPackConfig {
    std::vector<StarterPackRewardSO> days;

    static void Fields(auto& field) { field("days", &StarterPackConfig::days); }
};

// How far the player is with a day of it.
struct StarterPackRewardStatus {
    int day = 0;
    bool claimed = false;
    bool unlocked = false;

    static void Fields(auto& field) {
        using D = StarterPackRewardStatus;
        field("day", &D::day)("claimed", &D::claimed)("unlocked", &D::unlocked);
    }
};
