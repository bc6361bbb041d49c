#pragma once
#include <vector>

#include "core/global_events.h"
#include "core/mono_singleton.h"
#include "engine/destructible/destructible_sprite.h"

// Leaves soot on a castle where a blast has cut it. There is a fixed number of marks; the oldest moves on.
class ProjectileDamageShowController : public MonoSingleton<ProjectileDamageShowController> {
public:
    // Set by the scene.
    Ref<SceneObject> damageIndicator;
    int poolSize = 40;

    std::vector<Ref<SceneObject>> spawnedIndicators;
    std::vector<Vec2> spawnedPositions;
    std::vector<bool> positionUsed;
    int loopingPoolIndex = 0;

    // On the castle of the other side.
    void SpawnIndicator(Vec2 position, float radius, PlayingSide playingSide);

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    static constexpr float POSITION_THRESHOLD_SQR = 0.05f;
    bool IsMarkedAt(Vec2 position) const;

    // What has been cut off takes a moment to fall, and its soot goes with it.
    void SettleSoon(Ref<DestructibleSprite> walls, const std::vector<int>& pixels);
    static constexpr int untilAllHasFallen = 20;
    int unsettledFrames = 0;
};
