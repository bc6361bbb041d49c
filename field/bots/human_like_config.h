#pragma once

namespace Ravelok::HumanLikeBots {

// How opponents that feel like people think and play. "Easy" ones are meant to lose, "hard"
// ones to win.
struct HumanLikeConfig {
    static HumanLikeConfig& Instance() {
        static HumanLikeConfig config;
        return config;
    }

    // New players meet weaker explosions.
    int explosionFactorNerfBattles = 3;
    float firstBattleExplosionFactor = 0.5f;
    float arena1And2ExplosionFactor = 0.75f;

    float easyBotAimOffset = 3.5f, hardBotAimOffset = 0.5f;
    float easyBotAimAdaptationChance = 0.6f, hardBotAimAdaptationChance = 0.1f;
    float easyBotInitialAimMultiplier = 2, hardBotInitialAimMultiplier = 1.2f;
    float easyBotAimCorrectionRate = 0.3f, hardBotAimCorrectionRate = 0.8f;
    int aimAdaptationMaxReuse = 3;
    float easyBotCastleDestructionModeChance = 0.1f, hardBotCastleDestructionModeChance = 0.7f;
    float maxPowerUpWaitTime = 7;

    float leftSideThreshold = -2;
    float winningBotRightSideChunkChance = 0.3f;
    float easyBotBottomChunkPriority = 0.1f, hardBotBottomChunkPriority = 0.8f;
    int highValueUnitThreshold = 15;

    int maxSpecialWidth = 5;
    float dominationMinBlockReduction = 0.1f, dominationMaxBlockReduction = 0.3f;
    float easyUnitPositionFactor = 0.1f, hardUnitPositionFactor = 0.85f;

    // After a purchase; in dollars.
    float midPriceThreshold = 10, highPriceThreshold = 30;
    int lowPriceBoostGames = 3, midPriceBoostGames = 5, highPriceBoostGames = 10;
    float purchaseBoostNerfMultiplier = 0.15f;

    float easyBotTerrainAwarenessChance = 0.05f, hardBotTerrainAwarenessChance = 0.7f;
    float minHillHeightAdvantage = 1.5f;
    float terrainCheckDistance = 50;
    float easyBotMoveChance = 0.3f, hardBotMoveChance = 0.85f;

    bool enableDebugLogging = true;
    bool enableAimLogging = true;
    bool humanLikeBotsAdvancedDebug = false;
};

}  // namespace Ravelok::HumanLikeBots
