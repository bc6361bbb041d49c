#pragma once
#include <algorithm>
#include <vector>

#include "engine/object/component.h"
#include "field/combat/power_ups/power_up_types.h"

// A portal that gives every projectile which flies through it more damage or a bigger blast.
class GroundBoostPowerUp : public Component {
public:
    GroundBoostPowerUpType type = GroundBoostPowerUpType::DamageIncrease;

    std::vector<Ref<SceneObject>> poweredUp;  // have passed it already

    // Whether it is the first time for this one.
    bool CheckPowerUp(Ref<SceneObject> projectile) {
        if (std::find(poweredUp.begin(), poweredUp.end(), projectile) != poweredUp.end()) return false;
        poweredUp.push_back(projectile);
        return true;
    }
};
