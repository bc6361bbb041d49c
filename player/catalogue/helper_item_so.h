#pragma once
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/ref.h"

struct Sprite;

enum class HelperItemType { Offensive, Defensive };
constexpr HelperItemType LastNamed(HelperItemType) { return HelperItemType::Defensive; }

// One kind of helper that a castle can carry: what it is called, how often it acts, and what it costs. The records
// stand in content/config/items.json, in the order in which the menu shows them.
//
// Levels count from 1 here.
struct HelperItemSO {
    std::string ID;
    std::string displayName, description;          // in English, for reports and developers
    std::string displayName_LOC, description_LOC;  // keys of the translations
    HelperItemType itemType = HelperItemType::Offensive;
    std::shared_ptr<const Sprite> sprite;
    int baseAmmo = 1, ammoIncPerLevel = 0;
    int baseTurnCooldown = 1, coolDownIncreasePerLevel = 0;  // in turns of its owner
    float baseDamage = 1, baseHealth = 1;
    int damageIncPerLevel = 0, healthIncPerLevel = 0;
    float baseStat = 1, statIncreasePerLevel = 0;  // its main number; each kind has its own use for it
    std::string statName, statName_LOC;

    int startingPricePieces = 0, piecesIncrease = 0;
    int startingPriceCoins = 0, startingPriceWood = 0, startingPriceGems = 0;
    float coinsIncreaseFactor = 0, woodIncreaseFactor = 0, gemsIncreaseFactor = 0;
    int unlocksAtForgeLevel = 0;

    // Steps above the first level.
    static int L(int level) { return std::max(level - 1, 0); }
    int GetCooldown(int level) const { return baseTurnCooldown + coolDownIncreasePerLevel * L(level); }

    struct Prices {
        int pieces, coins, wood, gems;
        friend bool operator==(const Prices&, const Prices&) = default;
    };
    // Of the step to this level. The first two cost the same.
    Prices GetPricesForLevel(int level) const;

    using List = std::vector<std::shared_ptr<HelperItemSO>>;
    // The whole catalogue; it lives as long as the game.
    static const List& All();
    // None when there is no such item.
    static std::shared_ptr<HelperItemSO> Find(const std::string& id);
};
