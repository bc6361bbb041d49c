#pragma once
#include "core/mono_singleton.h"
#include "player/career/bot_settings.h"

// How strong the opponent of this match is. The classic opponent takes its values from here;
// one that feels like a person gets a profile of its own.
class BotController : public MonoSingleton<BotController> {
public:
    float aimingOffset = 0;
    float botLevelIncrease = 0;
    Vec2 botLevelRandomness;
    float chooseWeightedUnitsFactor = 0;
    float chooseWhichToFireWithPriority = 0;
    Vec2 castleBuiltRandomness;
    Vec2 castleUpgradeRandomness;
    bool targetOnlyCastle = false;
    bool targetBottomOfCastle = false;
    bool targetInGeneralDirectionOfCastle = false;
    int randomToMove = 2;
    float unitsPositionFactor = 0;

    // Of the tables, config/bots unless they were set before: rising by strength.
    std::vector<BotSettings> botSettings;
    std::vector<BotSettingsHolder> botSettingsHolder;
    int botIndexToReachFinalBotsList = 10;
    int debugBotIndex = 0;

    // The next opponent shall feel like a person: one is needed for this arena.
    static inline Event<int> onPersonWanted;

    // Of the enemy's explosions; never above 1.13.
    float ExplosionDistanceFakeFactor() const { return explosionDistanceFakeFactor; }
    void SetExplosionDistanceFakeFactor(float factor);

    // Makes the opponent of the next match: the higher, the stronger.
    void SetBotIndex(int index);
    void SetBotData(float elo);
    void SetAdvancedBotData(float botElo, float factor);

protected:
    void OnInitialized() override;

private:
    void SetAdvancedBotIndex(int index);
    void SetClassicBotIndex(int index);
    void TakeStrength(const BotSettings& row);

    float explosionDistanceFakeFactor = 1;
};
