#pragma once
#include <vector>

#include "core/global_events.h"
#include "core/mono_singleton.h"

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

protected:
    void OnInitialized() override;

private:
    static constexpr float POSITION_THRESHOLD_SQR = 0.05f;
    bool IsMarkedAt(Vec2 position) const;
};
