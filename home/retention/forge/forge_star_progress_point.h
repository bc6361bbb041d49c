#pragma once
#include "home/retention/forge/i_progress_point.h"

// A point between two levels.
class ForgeStarProgressPoint : public IProgressPoint {
public:
    Ref<SceneObject> blueStar;  // set by the scene

    void SetReached(int index, int accumulatedExp) override;
    void CheckPoint() override;
};
