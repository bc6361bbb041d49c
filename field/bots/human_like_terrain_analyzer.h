#pragma once
#include "core/mono_singleton.h"

namespace Ravelok::HumanLikeBots {

struct HumanLikeBotProfile;
struct HumanLikeConfig;

// Looks for hills that a castle could hide behind.
class HumanLikeTerrainAnalyzer : public MonoSingleton<HumanLikeTerrainAnalyzer> {
public:
    // Where to drive: -1 = left, +1 = right, 0 = no matter.
    int GetTerrainAwareMovementDirection(Vec3 currentPosition, float maxMoveDistance, bool isEnemySide) const;

    float GetTerrainHeight(float worldX) const;
    // How much ground rises on the side of the other castle: the nearer, the better.
    float EvaluateTerrainAdvantage(Vec3 position, bool isEnemySide) const;
    // Whether a hill would cover a castle there, and what that is worth: the more, the more it is hurt.
    bool WouldHaveHillCover(Vec3 position, bool isEnemySide) const;
    float GetPositionScore(Vec3 position, bool isEnemySide, float healthPercent) const;
    // 0 when there is none.
    float FindClosestHillPosition(float startX, float maxX) const;
    static float GetTerrainAwarenessChance(const HumanLikeBotProfile* profile, const HumanLikeConfig& config);

protected:
    void OnInitialized() override {}
};

}  // namespace Ravelok::HumanLikeBots
