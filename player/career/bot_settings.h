#pragma once
#include <string>
#include <vector>

#include "engine/math/vector.h"

// How strong a classic opponent is.
struct BotSettings {
    float eloRange = 0;          // the rows of a table rise by this
    float aimingOffset = 0;      // misses by up to this, in x and in y
    float botLevelIncrease = 0;  // added to the player's own average level
    Vec2 botLevelRandomness;
    float chooseWeightedUnitsFactor = 0;  // 0 = any units, 1 = the strongest
    float chooseWhichToFireWithPriority = 0;
    Vec2 castleBuiltRandomness;    // blocks more than the player's castle has
    Vec2 castleUpgradeRandomness;  // levels of blocks
    float explosionDistanceFakeFactor = 1;
    bool targetOnlyCastle = false;
    bool targetInGeneralDirectionOfCastle = false;
    bool targetBottomOfCastle = false;
    int randomToMove = 0;  // sides of the die that says whether its castle moves
    float unitsPositionFactor = 0;

    static void Fields(auto& field) {
        using B = BotSettings;
        field("eloRange", &B::eloRange)("aimingOffset", &B::aimingOffset)("botLevelIncrease", &B::botLevelIncrease);
        field("botLevelRandomness", &B::botLevelRandomness);
        field("chooseWeightedUnitsFactor", &B::chooseWeightedUnitsFactor);
        field("chooseWhichToFireWithPriority", &B::chooseWhichToFireWithPriority);
        field("castleBuiltRandomness", &B::castleBuiltRandomness);
        field("castleUpgradeRandomness", &B::castleUpgradeRandomness);
        field("explosionDistanceFakeFactor", &B::explosionDistanceFakeFactor);
        field("targetOnlyCastle", &B::targetOnlyCastle);
        field("targetInGeneralDirectionOfCastle", &B::targetInGeneralDirectionOfCastle);
        field("targetBottomOfCastle", &B::targetBottomOfCastle)("randomToMove", &B::randomToMove);
        field("unitsPositionFactor", &B::unitsPositionFactor);
    }
};

// Opponents of equal strength that play differently; one of them is drawn.
struct BotSettingsHolder {
    std::string botsInfo;
    float maxElo = 0;
    std::vector<BotSettings> botSettings;

    static void Fields(auto& field) {
        using H = BotSettingsHolder;
        field("botsInfo", &H::botsInfo)("maxElo", &H::maxElo)("botSettings", &H::botSettings);
    }
};

// All classic opponents: Assets<BotTables>::Load("config/bots").
struct BotTables {
    std::vector<BotSettings> botSettings;
    std::vector<BotSettingsHolder> botSettingsHolder;

    static void Fields(auto& field) {
        field("botSettings", &BotTables::botSettings)("botSettingsHolder", &BotTables::botSettingsHolder);
    }
};
