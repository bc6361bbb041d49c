#pragma once
#include "core/mono_singleton.h"

namespace Ravelok::HumanLikeBots {

// The games that are easier after a purchase, and how strong the player was when they began.
struct PurchaseBoostData {
    int boostGamesRemaining = 0;
    int boostTotalGames = 0;
    float lastUnitLevelAvg = 0;
    int lastCastleChunkCount = 0;
    int lastCastleTotalBlocks = 0;
    float lastCastleUpgradeAvg = 0;
    int lastForgeLevel = 0;

    static void Fields(auto& field) {
        using P = PurchaseBoostData;
        field("boostGamesRemaining", &P::boostGamesRemaining)("boostTotalGames", &P::boostTotalGames);
        field("lastUnitLevelAvg", &P::lastUnitLevelAvg)("lastCastleChunkCount", &P::lastCastleChunkCount);
        field("lastCastleTotalBlocks", &P::lastCastleTotalBlocks)("lastCastleUpgradeAvg", &P::lastCastleUpgradeAvg);
        field("lastForgeLevel", &P::lastForgeLevel);
    }
};

// After a purchase opponents stay for some won games as strong as the player was before it,
// and catch up step by step: what was bought can be felt.
class HumanLikePurchaseBoostTracker : public MonoSingleton<HumanLikePurchaseBoostTracker> {
public:
    struct Baseline {
        int blocks = 0;
        int chunks = 0;  // of the castle's bottom row
        float upgradeAverage = 0;
        int forgeLevel = 0;
    };

    void OnPurchaseComplete(float usdPrice);
    void OnGemPurchase(float gemAmount, float estimatedUsdValue);
    // After every won game.
    void ConsumeBoostGame();

    int BoostGamesRemaining() const { return data.boostGamesRemaining; }
    int GetBoostTotalGames() const { return data.boostTotalGames; }
    float GetSnapshotUnitLevelAvg() const { return data.lastUnitLevelAvg; }

    // 0 = opponents are as strong as the player was, 1 = as the player is now.
    float GetBoostInterpolationProgress(float winIndex, bool isWinnerBot) const;
    Baseline GetBoostInterpolatedBaseline(float winIndex, bool isWinnerBot) const;
    // How much has grown since, 0 to 1.
    float GetCurrentNerfFactor() const;
    static float GetCurrentCastleUpgradeAvg();

protected:
    void OnInitialized() override;

private:
    void ActivateBoost(float usdPrice);
    void TakeSnapshot();
    void Save() const;

    PurchaseBoostData data;
};

}  // namespace Ravelok::HumanLikeBots
