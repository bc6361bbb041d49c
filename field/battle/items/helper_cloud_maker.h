#pragma once
#include <vector>

#include "field/battle/items/helper_item.h"

class Agent;

// Sends a storm cloud when one of the opponent's units has lost its cover.
class HelperCloudMaker : public HelperItem {
public:
    Ref<SceneObject> helperGeneratedShieldPrefab;  // the cloud; set in the template
    int exposureChecksPerFrame = 2;
    RoutineHandle _exposureScanCo;

    void OnTurnEnded() override;
    Routine CheckExposureStaggered(std::vector<Ref<Agent>> pool, PlayingSide side);
    void GenerateCloud();
};
